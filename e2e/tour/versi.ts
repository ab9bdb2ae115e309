import type { Scene, Stop } from '../support/tour/stop';

/** All versions are far from the app's own, which is raised with each release. */
const terbitkan =
  (minVersion: string) =>
  ({ server }: Scene) => {
    const changelog =
      'Foto terkirim lebih cepat saat sinyal lemah\nPeta offline lebih ringan\nPerbaikan pada form Pengukuran';
    server.state.rilis = { latestVersion: '99.2.0', minVersion, changelog };
  };

export const stops: Stop[] = [
  {
    name: 'tersedia',
    address: '/',
    prepare: terbitkan('0.1.0'),
    steps: ({ page }) => page.getByText(/^Update tersedia/).waitFor(),
  },
  {
    name: 'wajib',
    address: '/',
    prepare: terbitkan('99.1.0'),
    steps: ({ page }) => page.getByText('Update Wajib').waitFor(),
  },
];
