import WifiOff from 'lucide-react-native/icons/wifi-off';

import { GulirDetail, KotakGagal, Memuat } from '@/components/detail/keadaan';
import { KeadaanGagal } from '@/shared/ui/Keadaan';

/** Why the full record of a segment isn't there. */
export interface KeadaanRincian {
  memuat: boolean;
  offline: boolean;
  /** The message of a failed read. */
  pesan?: string;
  onUlang: () => void;
}

/** Says that only the stored summary is shown. */
export function CatatanRincian({ offline, pesan, onUlang }: Omit<KeadaanRincian, 'memuat'>) {
  const teks = offline
    ? 'Rincian tiang, konduktor per bentang, dan percabangan butuh koneksi internet. Yang tampil adalah ringkasan tersimpan.'
    : `Rincian segmen gagal dimuat${pesan ? ` — ${pesan.replace(/\.$/, '')}` : ''}. Yang tampil adalah ringkasan dari daftar.`;
  return <KotakGagal nada="pending" Icon={WifiOff} pesan={teks} onUlang={onUlang} />;
}

/** Stands in for the poles while there is only the summary. */
export function ButuhRincian({ memuat, offline, onUlang }: KeadaanRincian) {
  if (memuat) return <Memuat />;
  return (
    <GulirDetail>
      <CatatanRincian offline={offline} onUlang={onUlang} />
    </GulirDetail>
  );
}

export function TidakDitemukan({ offline, pesan, onUlang }: KeadaanRincian) {
  const alasan = pesan ?? 'Segmen ini tidak ada di wilayah Anda — mungkin sudah diimpor ulang dengan nama lain.';
  return (
    <KeadaanGagal
      judul={offline ? 'Detail belum tersedia' : 'Segmen tidak ditemukan'}
      pesan={offline ? 'Hubungkan internet untuk memuat segmen ini.' : alasan}
      onCobaLagi={onUlang}
    />
  );
}
