import { router } from 'expo-router';
import { memo, useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KepalaTanggal } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import type { Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import { pasangGrid } from '@/shared/dashboard/seksi';
import { Chip, Lencana } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { formatTanggalLengkap } from '@/shared/util/wita';

import {
  alamatLaporan,
  fotoMiniPoin,
  kelompokPoin,
  penyumbang,
  ringkasRincian,
  teksAngka,
  type JenisEksekusi,
} from '../aturan';
import { BATAS_ENTRI } from '../data';
import type { LaporanBerpoin, RincianPoin as Rincian } from '../rekaman';
import { PetakRincian } from './PetakRincian';
import { Ringkas } from './Ringkas';

const SEBARIS = 3;
const LEBAR_FOTO = 300;

type Baris = LaporanBerpoin[];

interface Hari {
  title: string;
  data: Baris[];
  laporan: number;
  poin: number;
}

const kunciPetak = ({ itemId, idLaporan, id }: LaporanBerpoin) => itemId || idLaporan || id;
const kunciBaris = (baris: Baris) => baris.map(kunciPetak).join('|');

interface RincianPoinProps {
  rincian: Rincian;
  modul: string;
  /** The name of the ULP whose officers are listed, else null. */
  ulp: string | null;
  segar: Segar;
}

/** The entries that made somebody's points, by day. */
export function RincianPoin({ rincian, modul, ulp, segar }: RincianPoinProps) {
  const { laporan, perItem, fotoSlug } = rincian;
  const [jenis, setJenis] = useState<JenisEksekusi>('');
  const seksi = useMemo(
    () => kelompokPoin(laporan, jenis).map((sehari): Hari => ({ ...sehari, data: pasangGrid(sehari.data, SEBARIS) })),
    [laporan, jenis],
  );
  const bernama = ulp !== null;
  const baris = useCallback(
    (satuBaris: Baris) => <BarisPetak modul={modul} fotoSlug={fotoSlug} bernama={bernama} baris={satuBaris} />,
    [modul, fotoSlug, bernama],
  );
  return (
    <DaftarSeksi<Baris, Hari>
      seksi={seksi}
      kepala={kepalaHari}
      baris={baris}
      kunci={kunciBaris}
      terpisah
      saringan={jenis}
      segar={segar}
      ruangBawah={spacing['3xl']}
      ListHeaderComponent={<Atas rincian={rincian} ulp={ulp} jenis={jenis} perItem={perItem} onJenis={setJenis} />}
      ListEmptyComponent={
        <Text variant="isi" warna="sekunder" style={gaya.kosong}>
          {teksKosong(laporan.length > 0, ulp)}
        </Text>
      }
    />
  );
}

function teksKosong(adaLaporan: boolean, ulp: string | null): string {
  if (adaLaporan) return 'Tidak ada laporan untuk jenis ini.';
  return ulp === null
    ? 'Server menjawab: tidak ada laporan berpoin pada periode ini.'
    : `Server menjawab: tidak ada laporan berpoin dari petugas ULP ${ulp} pada periode ini yang bisa dibuka akun Anda — rincian tetap dibatasi wilayah akun, meski angka papannya se-UP3.`;
}

const kepalaHari = ({ title, laporan, poin }: Hari) => (
  <KepalaTanggal
    label={/^\d{4}-\d\d-\d\d$/.test(title) ? formatTanggalLengkap(title) : 'Tanpa tanggal'}
    jumlah={laporan}
    satuan={`laporan · ${teksAngka(poin)} poin`}
  />
);

interface AtasProps extends Pick<RincianPoinProps, 'rincian' | 'ulp'> {
  perItem: boolean;
  jenis: JenisEksekusi;
  onJenis: (jenis: JenisEksekusi) => void;
}

function Atas({ rincian, ulp, perItem, jenis, onJenis }: AtasProps) {
  const { permukaan } = useWarna();
  const { laporan, terpotong, versiTarif } = rincian;
  const jumlah = useMemo(() => ringkasRincian(rincian), [rincian]);
  const orang = useMemo(() => (ulp === null ? [] : penyumbang(laporan)), [ulp, laporan]);
  const pilihan: [JenisEksekusi, string, number][] = [
    ['', 'Semua', jumlah.laporan],
    ['PANGKAS', 'Pangkas', jumlah.pangkas],
    ['TEBANG', 'Tebang', jumlah.tebang],
  ];
  const catatan = `${terpotong ? `Hanya ${BATAS_ENTRI} laporan terbaru · ` : ''}${versiTarif === null ? '' : `tarif v${versiTarif}`}`;
  return (
    <View style={gaya.atas}>
      <View style={gaya.tepi}>
        <Ringkas
          angka={[
            { label: 'Laporan', nilai: jumlah.laporan },
            { label: perItem ? 'Item' : 'Batang', nilai: jumlah.jumlah },
            { label: 'Poin', nilai: jumlah.poin, tebal: true },
          ]}
        />
      </View>
      {!perItem && laporan.length > 0 && (
        <GulirSamping contentContainerStyle={gaya.chip}>
          {pilihan.map(([key, label, banyak]) => (
            <Chip
              key={key}
              label={`${label} · ${teksAngka(banyak)}`}
              terpilih={key === jenis}
              onPress={() => onJenis(key)}
            />
          ))}
        </GulirSamping>
      )}
      {orang.length > 0 && (
        <View style={[gaya.tepi, gaya.penyumbang]}>
          <Text variant="rubrik">{`PENYUMBANG · ${orang.length} PETUGAS`}</Text>
          <View style={gaya.orang}>
            {orang.map(({ nama, laporan: banyak, poin }) => (
              <Lencana
                key={nama}
                label={`${nama} · ${teksAngka(banyak)} lap · ${teksAngka(poin)}`}
                style={{ backgroundColor: permukaan }}
              />
            ))}
          </View>
        </View>
      )}
      {catatan !== '' && (
        <Text variant="keterangan" style={gaya.tepi}>
          {catatan}
        </Text>
      )}
    </View>
  );
}

interface BarisPetakProps {
  baris: Baris;
  modul: string;
  fotoSlug: string;
  bernama: boolean;
}

const BarisPetak = memo(function BarisPetak({ baris, modul, fotoSlug, bernama }: BarisPetakProps) {
  return (
    <View style={gaya.baris}>
      {baris.map((laporan) => {
        const alamat = alamatLaporan(modul, laporan.id);
        return (
          <PetakRincian
            key={kunciPetak(laporan)}
            laporan={laporan}
            foto={fotoMiniPoin(fotoSlug, laporan, LEBAR_FOTO)}
            bernama={bernama}
            onPress={alamat && (() => router.push(alamat))}
          />
        );
      })}
      {/* The tiles of a shorter last row keep their width. */}
      {Array.from({ length: SEBARIS - baris.length }, (_, nomor) => (
        <View key={nomor} style={gaya.sela} />
      ))}
    </View>
  );
});

const gaya = StyleSheet.create({
  atas: { gap: spacing.lg, paddingTop: spacing.lg, paddingBottom: spacing.md },
  tepi: { paddingHorizontal: TEPI },
  chip: { gap: spacing.md, paddingHorizontal: TEPI },
  penyumbang: { gap: spacing.sm },
  orang: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  kosong: { padding: spacing['3xl'], textAlign: 'center' },
  baris: { flexDirection: 'row', gap: spacing.md },
  sela: { flex: 1 },
});
