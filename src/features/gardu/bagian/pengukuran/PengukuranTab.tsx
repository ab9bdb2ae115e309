import { router } from 'expo-router';
import Ruler from 'lucide-react-native/icons/ruler';
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';

import { JarakKaca } from '@/components/daftar/LayarKaca';
import { TombolSegarkan } from '@/components/daftar/segar';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';

import { berlaku, pilihPuncakSebenarnya } from '../../aturan/beban';
import {
  garduLainSekode,
  pengukuranMilik,
  TEKS_TANPA_PENGUKURAN,
  teksSeriKosong,
  type BebanPengukuran,
  type Seri,
} from '../../aturan/pengukuran';
import { useSemuaPengukuran } from '../../data/pengukuran';
import { useGarduTerdaftar } from '../../data/replika';
import type { LocalGardu } from '../../rekaman';
import { GulirTab } from '../detail/GulirTab';
import { UnbalanceAnalysis } from '../UnbalanceAnalysis';
import { BebanPuncakHero } from './BebanPuncakHero';
import { PengukuranRow } from './PengukuranRow';
import { SiangMalam } from './SiangMalam';
import { PengukuranLineChart, SeriSelector } from './Tren';

const bukaLaporan = ({ laporanId }: BebanPengukuran) =>
  router.push({ pathname: '/pengukuran-gardu/[id]', params: { id: laporanId } });

/** The load measurements of one substation. They are picked from the list of all, which other screens have cached. */
export function PengukuranTab({ gardu }: { gardu: LocalGardu }) {
  const { laporan, bacaan, isLoading, gagal, isFetching, refetch } = useSemuaPengukuran();
  const { id, kodeGardu, kapasitas, fasa } = gardu;
  const sekode = useMemo(() => garduLainSekode({ id, kodeGardu }, laporan), [id, kodeGardu, laporan]);
  const lainnya = useGarduTerdaftar(sekode);
  const semua = useMemo(
    () => pengukuranMilik({ id, kodeGardu, kapasitas, fasa }, laporan, lainnya),
    [id, kodeGardu, kapasitas, fasa, laporan, lainnya],
  );
  const beban = semua.filter(berlaku);
  const puncak = pilihPuncakSebenarnya(beban);

  if (isLoading) {
    return (
      <JarakKaca>
        <KeadaanMemuat pesan="Memuat data pengukuran..." />
      </JarakKaca>
    );
  }
  if (semua.length === 0) {
    const segar = { berjalan: isFetching, mulai: () => refetch() };
    return (
      <GulirTab segar={segar}>
        <KartuDetail>
          <KeadaanKosong Icon={Ruler} judul={TEKS_TANPA_PENGUKURAN[bacaan]}>
            <Text variant="isi" warna="sekunderLembut" style={gaya.tengah}>
              <SebabKosong gagal={gagal} jumlah={laporan.length} kodeGardu={kodeGardu} />
            </Text>
          </KeadaanKosong>
        </KartuDetail>
        <TombolSegarkan segar={segar} />
      </GulirTab>
    );
  }

  return (
    <GulirTab>
      {puncak && <BebanGardu beban={beban} puncak={puncak} gardu={gardu} />}
      <TrenDanRiwayat semua={semua} beban={beban} />
    </GulirTab>
  );
}

interface BebanGarduProps {
  /** The measurements that make the load. */
  beban: readonly BebanPengukuran[];
  puncak: BebanPengukuran;
  gardu: LocalGardu;
}

function BebanGardu({ beban, puncak, gardu }: BebanGarduProps) {
  const { kapasitas, fasa } = gardu;
  const siang = beban.find(({ waktu }) => waktu === 'Siang');
  const malam = beban.find(({ waktu }) => waktu === 'Malam');
  const { r, s, t, n, vFF: ff, vFN: fn, sKva } = puncak;
  return (
    <>
      <BebanPuncakHero
        beban={puncak}
        kapasitas={kapasitas}
        adaPembanding={!!siang && !!malam}
        onOpen={() => bukaLaporan(puncak)}
      />
      <UnbalanceAnalysis
        title="Analisa Beban Puncak"
        r={r}
        s={s}
        t={t}
        n={n}
        ff={ff}
        fn={fn}
        sKva={sKva}
        fasa={fasa}
        kapasitasKva={kapasitas}
        tanpaKapasitas
      />
      <SiangMalam siang={siang} malam={malam} waktuPuncak={puncak.waktu} kapasitas={kapasitas} />
    </>
  );
}

function SebabKosong({ gagal, jumlah, kodeGardu }: { gagal: boolean; jumlah: number; kodeGardu: string }) {
  if (gagal && jumlah === 0) return 'Gagal memuat data pengukuran. Cek koneksi lalu tarik ke bawah untuk refresh.';
  if (jumlah === 0)
    return 'Belum ada laporan pengukuran di server. Buat laporan pengukuran dari modul Pengukuran Gardu.';
  return (
    <>
      Ada <Text style={gaya.tebal}>{jumlah}</Text>
      {' laporan pengukuran ter-load, tapi belum ada yang cocok dengan kode gardu '}
      <Text style={gaya.tebal}>{kodeGardu}</Text>.
    </>
  );
}

function TrenDanRiwayat({ semua, beban }: Record<'semua' | 'beban', readonly BebanPengukuran[]>) {
  const [seri, setSeri] = useState<Seri>('both');
  const tampil = semua.filter(({ waktu }) => seri === 'both' || waktu === seri);
  return (
    <>
      <KartuDetail judul="Tren pengukuran" keterangan="Arus puncak (A)">
        <SeriSelector value={seri} onChange={setSeri} />
        <PengukuranLineChart data={beban} mode={seri} />
      </KartuDetail>
      <KartuDetail
        judul="Riwayat pengukuran"
        keterangan={`${tampil.length} laporan${seri === 'both' ? '' : ` · ${seri}`}`}
      >
        {tampil.map((beban) => (
          <PengukuranRow key={beban.laporanId} beban={beban} onPress={() => bukaLaporan(beban)} />
        ))}
        {tampil.length === 0 && seri !== 'both' && <Text variant="keterangan">{teksSeriKosong(seri)}</Text>}
      </KartuDetail>
    </>
  );
}

const gaya = StyleSheet.create({ tengah: { textAlign: 'center' }, tebal: { fontWeight: '700' } });
