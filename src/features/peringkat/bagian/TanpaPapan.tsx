import type { UseQueryResult } from '@tanstack/react-query';
import Trophy from 'lucide-react-native/icons/trophy';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { StyleSheet, View } from 'react-native';

import { EmptyState } from '@/components/daftar/EmptyState';
import { TEPI } from '@/components/daftar/ukuran';
import { normalizeError } from '@/shared/api/client';
import { useTerhubung } from '@/shared/network/net';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';

import { halanganPapan, type OpsiModul } from '../aturan';
import type { PapanPoin } from '../rekaman';

interface TanpaPapanProps {
  kueri: UseQueryResult<PapanPoin>;
  modul: OpsiModul;
  /** The period's name, as it stands within a sentence. */
  periode: string;
}

/** What stands in the board's place while there is none. */
export function TanpaPapan({ kueri: { data, isLoading, error, refetch }, modul, periode }: TanpaPapanProps) {
  const terhubung = useTerhubung();
  if (!terhubung) {
    return (
      <EmptyState
        Icon={WifiOff}
        title="Penilaian butuh koneksi"
        subtitle="Poin dihitung ulang dari laporan setiap kali dibuka, jadi papan ini tidak bisa dibaca tanpa sinyal."
      />
    );
  }
  if (isLoading) return <KeadaanMemuat />;
  if (!data) {
    const pesan = error ? `\n\n${normalizeError(error).message}` : '';
    return (
      <EmptyState
        variant="error"
        Icon={Trophy}
        title="Peringkat tidak bisa diambil"
        subtitle={`Ini BUKAN berarti tidak ada laporan — angkanya belum diketahui sampai permintaannya berhasil.${pesan}`}
        actionLabel="Coba lagi"
        onAction={() => void refetch()}
      />
    );
  }
  const halangan = halanganPapan(data, modul.key);
  if (halangan === 'modul-lain') {
    return (
      <Peringatan
        pesan={`Server menjawab untuk modul "${data.modul}", bukan "${modul.key}" — pertanda API versi terbaru belum naik. Angkanya sengaja tidak ditampilkan supaya tidak terbaca sebagai peringkat ${modul.label}.`}
      />
    );
  }
  if (halangan === 'tanpa-tarif') {
    return (
      <Peringatan
        pesan={`Tarif poin ${data.namaModul || modul.label} sedang nonaktif atau belum disetel, jadi belum ada yang bisa diperingkat. Penyetelannya ada di Master Poin Kinerja lewat web.`}
      />
    );
  }
  return (
    <EmptyState
      Icon={Trophy}
      title="Belum ada laporan"
      subtitle={`Tidak ada laporan berpoin pada ${periode}. Coba ubah periodenya.`}
    />
  );
}

function Peringatan({ pesan }: { pesan: string }) {
  return (
    <View style={gaya.peringatan}>
      <KotakPesan nada="pending" pesan={pesan} />
    </View>
  );
}

const gaya = StyleSheet.create({ peringatan: { padding: TEPI } });
