import { fireEvent, screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';

import { keBarisRekap } from '../../aturan/rekap';
import { bacaPengajuan } from '../../rekaman';
import { DashboardPengajuan } from './DashboardPengajuan';

test('a chosen ULP leaves the shares in its table as they were', () => {
  const items = ['Kota', 'Kota', 'Kota', 'Tompeha'].map((ulp, ke) =>
    keBarisRekap(bacaPengajuan({ id: `p${ke}`, status: 'PENDING', ulp, createdAt: '2026-03-05T02:00:00Z' })),
  );
  const segar = { berjalan: false, mulai: () => {} };
  const periode = { label: 'Semua Periode', rentang: {} };
  renderPiece(<DashboardPengajuan daftar={{ mode: 'create', items, memuat: false, gagal: false, segar, periode }} />);
  fireEvent.press(screen.getByRole('button', { name: /^TOMPEHA/ }));
  expect(screen.getByText('ULP: TOMPEHA')).toBeTruthy();
  expect([screen.getByText('75%'), screen.getByText('25%')]).toHaveLength(2);
});
