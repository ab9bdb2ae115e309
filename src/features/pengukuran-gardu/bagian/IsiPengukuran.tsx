import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { KartuLokasi } from '@/components/laporan/detail/KartuLokasi';
import { RingkasanGardu } from '@/components/laporan/detail/RingkasanGardu';
import { useTungguFoto } from '@/components/laporan/detail/use-tunggu-foto';
import { UnbalanceAnalysis } from '@/features/gardu/bagian/UnbalanceAnalysis';
import { useFotoAntrean } from '@/shared/foto-queue/hooks';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { angkaAtauNull } from '@/shared/util/nilai';

import { bacaanDari, faseBersatuan, fmtUkur } from '../aturan/fase';
import { jurusanBelumTermuat, jurusanLaporan } from '../aturan/jurusan';
import { garduLaporan, trafoGardu } from '../aturan/snapshot';
import { FOTO_UKUR } from '../form/isian';
import { denganFotoAntrean } from '../foto-antrean';
import { labelWaktu, susunFotoUkur } from '../rincian';
import { KabarJurusanBelumTermuat, KabarUnggah } from './KabarUkur';
import { CatatanFotoKurang, KisiFotoUkur } from './KisiFotoUkur';
import { RingkasanJurusan } from './RingkasanJurusan';

interface Props {
  laporan: PengukuranGardu;
}

/** The cards of a measurement: its substation, each reading with its photo, where it was taken, and what it means. */
export const IsiPengukuran = memo(function IsiPengukuran({ laporan }: Props) {
  const { titik, ...gardu } = garduLaporan(laporan);
  const jurusan = jurusanLaporan(laporan).map((baris) => ({ nomor: baris.nomor, ...bacaanDari(baris) }));
  const bacaan = bacaanDari(laporan);
  const { fasa, kapasitasKva } = trafoGardu(laporan.garduSnapshot);
  return (
    <>
      <RingkasanGardu {...gardu} />
      {jurusanBelumTermuat(laporan) && <KabarJurusanBelumTermuat />}
      <KartuFoto laporan={laporan} />
      <KartuLokasi {...titik} tanpaAlamat />
      {jurusan.length === 0 ? (
        <UnbalanceAnalysis {...bacaan} fasa={fasa} kapasitasKva={kapasitasKva} />
      ) : (
        <>
          <RingkasanJurusan
            jurusan={jurusan}
            fasa={fasa}
            kapasitasKva={kapasitasKva}
            total={{ ...bacaan, kvaTotal: angkaAtauNull(laporan.kvaTotal) }}
          />
          {/* It gets no capacity, because a load worked out from the totals would differ from the one above. */}
          <UnbalanceAnalysis title="Analisa Total Gardu" {...bacaan} fasa={fasa} />
          <KartuTotal laporan={laporan} />
        </>
      )}
    </>
  );
});

function KartuFoto({ laporan }: Props) {
  const bukaFoto = useBukaFoto();
  const antrean = useFotoAntrean('laporan_pengukuran_gardu', laporan.id);
  const { judul, keterangan, kelompok, galeri } = susunFotoUkur(denganFotoAntrean(laporan, FOTO_UKUR, antrean));
  useTungguFoto(kelompok.some(({ kurang }) => kurang > 0));
  return (
    <KartuDetail judul={judul} keterangan={keterangan}>
      <KabarUnggah laporanId={laporan.id} />
      {kelompok.map(({ nomor, sel, kurang }, posisi) => (
        <View key={posisi} style={gaya.kelompok}>
          {nomor !== null && <Text variant="label" warna="sekunder">{`Jurusan ${nomor}`}</Text>}
          <KisiFotoUkur
            sel={sel.map((satu) => ({ ...satu, onBuka: () => bukaFoto(galeri, satu.diGaleri) }))}
            konteks={nomor === null ? undefined : `jurusan ${nomor}`}
          />
          {!jurusanBelumTermuat(laporan) && <CatatanFotoKurang kurang={kurang} />}
        </View>
      ))}
    </KartuDetail>
  );
}

const KELOMPOK_TOTAL = [
  { judul: 'Arus (A)', satuan: 'A' },
  { judul: 'Tegangan (V)', satuan: 'V' },
] as const;

function KartuTotal({ laporan }: Props) {
  const bacaan = bacaanDari(laporan);
  return (
    <KartuDetail judul="Total pengukuran gardu" keterangan={labelWaktu(laporan)}>
      <Text variant="keterangan">Arus Σ jurusan · Tegangan jurusan terendah</Text>
      {KELOMPOK_TOTAL.map(({ judul, satuan }) => (
        <View key={judul} style={gaya.kelompok}>
          <Text variant="keterangan">{judul}</Text>
          <View style={gaya.deret}>
            {faseBersatuan(satuan).map((fase) => (
              <ValueInline key={fase} label={fase.toUpperCase()} value={bacaan[fase]} />
            ))}
          </View>
        </View>
      ))}
    </KartuDetail>
  );
}

function ValueInline({ label, value }: { label: string; value: number | null }) {
  return (
    <Text variant="subjudul" warna={value === null ? 'kontrol' : 'teks'} style={gaya.nilai}>
      <Text variant="label" warna="redup">{`${label}  `}</Text>
      {fmtUkur(value)}
    </Text>
  );
}

const gaya = StyleSheet.create({
  kelompok: { gap: spacing.sm },
  deret: { flexDirection: 'row' },
  nilai: { flex: 1, fontVariant: ['tabular-nums'] },
});
