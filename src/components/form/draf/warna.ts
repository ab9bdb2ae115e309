import type { DraftModuleKey } from '@/shared/form/draft-id';
import { teksBerwarnaTema } from '@/shared/ui/kontras';

const WARNA_MODUL: Record<DraftModuleKey, { ikon: string; latar: string }> = {
  'eksekusi-row': { ikon: '#16A34A', latar: '#F0FDF4' },
  'eksekusi-p0': { ikon: '#DC2626', latar: '#FEF2F2' },
  'kms-row': { ikon: '#0066CC', latar: '#EFF6FF' },
  'penebangan-ekstra': { ikon: '#B45309', latar: '#FEF3C7' },
  'pemeliharaan-gardu': { ikon: '#0891B2', latar: '#ECFEFF' },
  'pemeliharaan-jtmr': { ikon: '#0284C7', latar: '#EFF6FF' },
  'pengukuran-gardu': { ikon: '#14B8A6', latar: '#F0FDFA' },
  'penyeimbangan-gardu': { ikon: '#8B5CF6', latar: '#F5F3FF' },
  temuan: { ikon: '#DC2626', latar: '#FEF2F2' },
};

export function warnaModul(modul: DraftModuleKey, { gelap }: { gelap: boolean }): { ikon: string; latar: string } {
  const { ikon } = WARNA_MODUL[modul];
  return gelap ? { ikon: teksBerwarnaTema(ikon, true), latar: `${ikon}26` } : WARNA_MODUL[modul];
}
