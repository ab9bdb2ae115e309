import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';

import { DeretFoto } from '@/components/detail/DeretFoto';
import { GarisDetail, KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { useTeksTanpaFoto, useTungguFoto } from '@/components/laporan/detail/use-tunggu-foto';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { FASE_KEYS, SPEK_UKUR } from '@/features/pengukuran-gardu/aturan/fase';
import { CatatanFotoKurang, KisiFotoUkur } from '@/features/pengukuran-gardu/bagian/KisiFotoUkur';
import { denganFotoAntrean } from '@/features/pengukuran-gardu/foto-antrean';
import { useFotoAntrean } from '@/shared/foto-queue/hooks';
import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';
import { spacing } from '@/shared/ui/token';

import { denganEvidenAntrean } from '../aturan/eviden';
import { LABEL_SISI, SISI_SEIMBANG, sisiJurusan, type Sisi } from '../aturan/sisi';
import { FIELD_FOTO_FASA } from '../form/isian';
import { fotoSeimbang, type BlokFotoUkur, type FotoSeimbang, type EntriFotoSeimbang } from '../foto';
import { KelompokBanding } from './Banding';
import { JudulJurusan } from './Perbandingan';

/** How many readings of one side lack the photo of their meter. */
function fotoKurang({ bacaan, foto }: BlokFotoUkur, sisi: Sisi): number {
  const nilai = sisiJurusan(bacaan, sisi);
  return FASE_KEYS.filter((fase, ke) => nilai[fase] !== null && !foto[sisi][ke]).length;
}

/** Every reading with the photo of its meter, and the evidence. */
export function KartuFotoSeimbang({ laporan }: { laporan: PenyeimbanganGardu }) {
  const antrean = useFotoAntrean('laporan_penyeimbangan_gardu', laporan.id);
  const kini = denganFotoAntrean(denganEvidenAntrean(laporan, antrean), FIELD_FOTO_FASA, antrean);
  const { blok, eviden, galeriUkur, galeriEviden, jumlah } = fotoSeimbang(kini);
  const ukurKurang = blok.some((satu) => SISI_SEIMBANG.some((sisi) => fotoKurang(satu, sisi) > 0));
  useTungguFoto(ukurKurang || eviden.some(({ foto }) => !foto));
  return (
    <KartuDetail judul="Foto" keterangan={`${jumlah} foto tersimpan`} kanan={<FotoQueueBadge laporanId={laporan.id} />}>
      {blok.map((satu, ke) => (
        <Fragment key={ke}>
          {satu.nomor !== null && <JudulJurusan nomor={satu.nomor} diseimbangkan={satu.diseimbangkan} />}
          {SISI_SEIMBANG.map((sisi) => (
            <FotoSisi key={sisi} blok={satu} sisi={sisi} galeri={galeriUkur} />
          ))}
          <GarisDetail />
        </Fragment>
      ))}
      <FotoGrid ubin={eviden} galeri={galeriEviden} />
    </KartuDetail>
  );
}

function FotoSisi({ blok, sisi, galeri }: { blok: BlokFotoUkur; sisi: Sisi; galeri: readonly FotoSeimbang[] }) {
  const bukaFoto = useBukaFoto();
  const bacaan = sisiJurusan(blok.bacaan, sisi);
  const sel = FASE_KEYS.map((fase, ke) => {
    const foto = blok.foto[sisi][ke];
    return {
      label: fase.toUpperCase(),
      unit: SPEK_UKUR[fase].satuan,
      nilai: bacaan[fase],
      uri: foto?.ubin ?? null,
      onBuka: foto ? () => bukaFoto(galeri, galeri.indexOf(foto)) : undefined,
    };
  });
  return (
    <KelompokBanding judul={LABEL_SISI[sisi]}>
      <KisiFotoUkur sel={sel} konteks={blok.nomor === null ? sisi : `jurusan ${blok.nomor} ${sisi}`} />
      <CatatanFotoKurang kurang={fotoKurang(blok, sisi)} />
    </KelompokBanding>
  );
}

interface FotoGridProps {
  ubin: readonly EntriFotoSeimbang[];
  galeri: readonly FotoSeimbang[];
}

/** Two in a row. A last one alone keeps the width of the others. */
function FotoGrid({ ubin, galeri }: FotoGridProps) {
  const bukaFoto = useBukaFoto();
  const kosong = useTeksTanpaFoto();
  const semua = ubin.map(({ label, foto }) => ({
    label,
    uri: foto?.ubin,
    kosong,
    onOpen: () => foto && bukaFoto(galeri, galeri.indexOf(foto)),
  }));
  const deret = Array.from({ length: Math.ceil(semua.length / 2) }, (_, ke) => semua.slice(ke * 2, ke * 2 + 2));
  return (
    <KelompokBanding judul="Eviden">
      {deret.map((foto, ke) => (
        <View key={ke} style={foto.length === 1 && gaya.separuh}>
          <DeretFoto foto={foto} />
        </View>
      ))}
    </KelompokBanding>
  );
}

const gaya = StyleSheet.create({ separuh: { width: '50%', paddingRight: spacing.sm / 2 } });
