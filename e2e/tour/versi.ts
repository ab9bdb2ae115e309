import type { Scene, Stop } from '../support/tour/stop';

const terbitkan =
  (minVersion: string) =>
  ({ server }: Scene) => {
    const changelog =
      'Foto terkirim lebih cepat saat sinyal lemah\nPeta offline lebih ringan\nPerbaikan pada form Pengukuran';
    server.state.rilis = { latestVersion: '1.2.0', minVersion, changelog };
  };

export const stops: Stop[] = [
  {
    name: 'tersedia',
    address: '/',
    prepare: terbitkan('1.0.0'),
    steps: ({ page }) => page.getByText(/^Update tersedia/).waitFor(),
  },
  {
    name: 'wajib',
    address: '/',
    prepare: terbitkan('1.1.0'),
    steps: ({ page }) => page.getByText('Update Wajib').waitFor(),
  },
];
