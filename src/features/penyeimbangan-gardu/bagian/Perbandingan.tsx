import { Fragment, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail } from '@/components/detail/KartuDetail';
import { isSatuFasa } from '@/features/gardu/aturan/beban';
import { UnbalanceAnalysis } from '@/features/gardu/bagian/UnbalanceAnalysis';
import { FASE_KEYS, faseBersatuan, type BacaanUkur, type Fase } from '@/features/pengukuran-gardu/aturan/fase';
import { Lencana } from '@/shared/ui/Chip';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { LABEL_SISI, perSisi, SISI_SEIMBANG, type BarisBacaan, type PerSisi } from '../aturan/sisi';
import { keduaSisi, unbalancePerSisi, type JurusanSeimbang } from '../aturan/total';
import { BandingUnbalance, CompareRow, KelompokBanding } from './Banding';

const ARAH = 'Sebelum → Sesudah';

function barisBacaan(bacaan: PerSisi<BacaanUkur>, daftar: readonly Fase[]) {
  return daftar.map((fase) => (
    <CompareRow key={fase} label={fase.toUpperCase()} nilai={perSisi((sisi) => bacaan[sisi][fase])} />
  ));
}

/** The whole substation's readings before and after, and what the currents of each side say. */
export function PengukuranSection({ laporan, perJurusan }: { laporan: BarisBacaan; perJurusan: boolean }) {
  const bacaan = keduaSisi(laporan);
  return (
    <>
      <KartuDetail judul={perJurusan ? 'Total pengukuran gardu' : 'Pengukuran fasa'} keterangan={ARAH}>
        {perJurusan && <Text variant="keterangan">Arus Σ jurusan · Tegangan jurusan terendah</Text>}
        <KelompokBanding judul="Arus (A)">{barisBacaan(bacaan, faseBersatuan('A'))}</KelompokBanding>
        <KelompokBanding judul="Tegangan (V)">{barisBacaan(bacaan, faseBersatuan('V'))}</KelompokBanding>
      </KartuDetail>
      {SISI_SEIMBANG.map((sisi) => {
        const { r, s, t, n } = bacaan[sisi];
        const title = `Analisa ${perJurusan ? 'Total — ' : ''}${LABEL_SISI[sisi]}`;
        return <UnbalanceAnalysis key={sisi} r={r} s={s} t={t} n={n} title={title} unbalanceOnly />;
      })}
    </>
  );
}

/** The readings of each direction before and after, under a heading with its unbalance. */
export function JurusanSeimbangSection({
  jurusan,
  fasa,
}: {
  jurusan: readonly JurusanSeimbang[];
  fasa: number | null;
}) {
  return (
    <KartuDetail judul={`Pengukuran ${jurusan.length} jurusan`} keterangan={ARAH}>
      {jurusan.map((satu, ke) => {
        const bacaan = keduaSisi(satu);
        return (
          <Fragment key={ke}>
            {ke > 0 && <GarisDetail />}
            <View style={gaya.blok}>
              <JudulJurusan nomor={satu.nomor} diseimbangkan={satu.diseimbangkan === true}>
                {!isSatuFasa(fasa) && <BandingUnbalance pct={unbalancePerSisi(bacaan, fasa)} awalan="Unb " />}
              </JudulJurusan>
              {barisBacaan(bacaan, FASE_KEYS)}
            </View>
          </Fragment>
        );
      })}
    </KartuDetail>
  );
}

export function JudulJurusan({ nomor, diseimbangkan, children }: PropsWithChildren<JurusanSeimbang>) {
  return (
    <View style={gaya.judul}>
      <Text variant="subjudul">{`Jurusan ${nomor}`}</Text>
      {diseimbangkan && <Lencana label="Diseimbangkan" nada="aksen" />}
      {children}
    </View>
  );
}

const gaya = StyleSheet.create({
  blok: { gap: spacing.sm },
  judul: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
});
