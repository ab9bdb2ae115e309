import { geolocation } from '@/platform/location';

/** The end of a warning of a rough position: what to switch on where only the permission keeps it rough. Else empty. */
export const saranLokasiAkurat = (): string =>
  geolocation.isApproximate()
    ? ' HP hanya memberi perkiraan lokasi: nyalakan “Gunakan lokasi akurat” untuk Dorirur di pengaturan HP.'
    : '';
