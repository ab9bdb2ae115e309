/*
 * Visits the summary for leaders, field staff, inspectors and another role. Most of its tabs
 * differ by nothing but label and role, so a function builds those stops and the rest are written
 * out.
 */
import type { Stop } from '../support/tour/stop';

const RINGKASAN = '/ringkasan';

/**
 * The overrides are spread last and so win over the defaults. The label Temuan & WO gives the name
 * temuan & wo; a tab shown twice needs a name of its own.
 */
const diTab = (label: string, lain: Partial<Stop> = {}): Stop => ({
  name: label.toLowerCase(),
  address: RINGKASAN,
  role: 'TL_UP3',
  long: true,
  steps: ({ page }) => page.getByRole('tab', { name: label }).tap(),
  ...lain,
});

export const stops: Stop[] = [
  { name: 'pimpinan', address: RINGKASAN, role: 'TL_UP3', long: true },
  diTab('Temuan & WO'),
  diTab('Pemeliharaan'),
  diTab('Jaringan'),
  diTab('Pemeliharaan', {
    name: 'pemeliharaan di layar sempit',
    alone: true,
    // These steps replace the default ones as a whole, so the tab has to be tapped here too. The
    // size is set first, so that the tab opens on the narrow screen.
    async steps({ page }) {
      await page.setViewportSize({ width: 360, height: 720 });
      await page.getByRole('tab', { name: 'Pemeliharaan' }).tap();
    },
  }),
  { name: 'tanpa sinyal', address: RINGKASAN, role: 'TL_ULP', offline: true },
  { name: 'kerja', address: RINGKASAN, role: 'YANTEK', long: true },
  diTab('Rencana tim', { role: 'HAR_KONSTRUKSI' }),
  diTab('Pemeliharaan', { name: 'pemeliharaan saya', role: 'HAR_KONSTRUKSI' }),
  { name: 'inspeksi', address: RINGKASAN, role: 'INSPEKSI', long: true },
  diTab('Temuan saya', { role: 'INSPEKSI' }),
  { name: 'peran lain', address: RINGKASAN, role: 'PEGAWAI' },
];
