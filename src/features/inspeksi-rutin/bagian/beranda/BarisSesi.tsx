import { memo } from 'react';
import { StyleSheet } from 'react-native';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { LaporanIdLabel } from '@/components/sync/LaporanIdLabel';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';

import { rentangJamSesi } from '../../aturan/kelompok';
import type { KirimSesi } from '../../aturan/status-kirim';
import { labelStatusSesi } from '../../aturan/teks-hasil';
import { labelTujuan } from '../../aturan/tujuan';
import { LABEL_ALAT_PENDEK } from '../../aturan/ukur';
import type { RingkasanSesi } from '../../rekaman-server';
import { WARNA_STATUS_REKAP, warnaTemuanRekap } from '../../warna';

interface BarisSesiProps {
  r: RingkasanSesi;
  /** Heads the row with the officer, and not with the target. */
  tampilPetugas?: boolean;
  /** Set while something of it has yet to reach the server, which gives the number as soon as it knows of the start. */
  kirim?: KirimSesi;
  onPress: (id: string) => void;
}

/** One patrol of the recap. */
export const BarisSesi = memo(function BarisSesi({ r, tampilPetugas = false, kirim, onPress }: BarisSesiProps) {
  const { slate, bahaya } = useWarna();
  const tujuan = namaRapi(labelTujuan(r)) || 'Semua penyulang';
  const petugas = namaRapi(r.createdByName) || (r.lokal ? 'Saya' : '—');
  const waktu = r.sumber === 'WEB' ? 'Susulan' : rentangJamSesi(r.mulaiAt, r.selesaiAt);
  const alat = r.tier === 2 && r.alat.map((satu) => LABEL_ALAT_PENDEK[satu]).join(', ');
  const rincian = gabungTeks(' · ', [tampilPetugas && tujuan, waktu, alat]);
  const nomor =
    kirim === 'ditolak' ? (
      <TeksStatus label="Ditolak server" warna={bahaya} />
    ) : (
      <LaporanIdLabel idLaporan={r.idLaporan} pending={kirim === 'menunggu'} style={gaya.kode} />
    );
  return (
    <KerangkaBaris onPress={() => onPress(r.id)}>
      <LajurBaris
        kanan={<TeksStatus label={labelStatusSesi(r.status)} warna={WARNA_STATUS_REKAP[r.status] ?? slate[500]} />}
      >
        <JudulBaris warna={r.status === 'DIBATALKAN' ? 'redup' : 'teks'}>{tampilPetugas ? petugas : tujuan}</JudulBaris>
      </LajurBaris>
      {rincian ? <TeksBaris>{rincian}</TeksBaris> : null}
      {/* The last list that the phone has read may lack a patrol that was sent. */}
      <LajurBaris kanan={r.lokal && nomor}>
        <Hitungan r={r} />
      </LajurBaris>
    </KerangkaBaris>
  );
});

function Hitungan({ r }: { r: RingkasanSesi }) {
  const { gelap } = useWarna();
  const { status, alasanBatal, jumlahSegmen, jumlahHasil, jumlahTemuan } = r;
  if (status === 'DIBATALKAN')
    return <TeksKecil>{alasanBatal ? `Batal: ${alasanBatal}` : 'Sesi dibatalkan'}</TeksKecil>;
  if (jumlahHasil === 0) return <TeksKecil>Belum ada hasil</TeksKecil>;
  return (
    <TeksKecil>
      {`${jumlahSegmen} segmen · ${jumlahHasil} hasil · `}
      <Text
        style={jumlahTemuan > 0 && [gaya.tebal, { color: warnaTemuanRekap(gelap) }]}
      >{`${jumlahTemuan} temuan`}</Text>
    </TeksKecil>
  );
}

const gaya = StyleSheet.create({
  kode: { fontSize: fontSize.tiny },
  tebal: { fontWeight: '700' },
});
