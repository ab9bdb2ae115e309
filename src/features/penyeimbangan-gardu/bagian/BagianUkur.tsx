import Activity from 'lucide-react-native/icons/activity';
import Zap from 'lucide-react-native/icons/zap';
import { Fragment, memo, useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import { UnbalanceAnalysis } from '@/features/gardu/bagian/UnbalanceAnalysis';
import { bacaNilai } from '@/features/pengukuran-gardu/aturan/fase';
import { tepatSatuFasa, trafoGardu } from '@/features/pengukuran-gardu/aturan/snapshot';
import { DaftarJurusan } from '@/features/pengukuran-gardu/bagian/DaftarJurusan';
import { KartuMode } from '@/features/pengukuran-gardu/bagian/KartuMode';
import { PengukuranGrid } from '@/features/pengukuran-gardu/bagian/PengukuranGrid';
import { ubahJurusan } from '@/features/pengukuran-gardu/form/jurusan';
import { tempatUkur } from '@/features/pengukuran-gardu/form/slot-foto';
import { keteranganInduk } from '@/features/pengukuran-gardu/form/teks';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { buatGaya } from '@/shared/ui/gaya';
import { ShadowedSwitch } from '@/shared/ui/ShadowedSwitch';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { LABEL_SISI, SISI_SEIMBANG, type Sisi } from '../aturan/sisi';
import { hitungTotalSeimbang } from '../aturan/total';
import {
  MODEL_JURUSAN,
  susunJurusanSeimbangPayload,
  ubahNilai,
  ukuranTampil,
  type IsianJurusanSeimbang,
  type IsianSeimbang,
} from '../form/isian';
import { KotakUsulan } from './KotakUsulan';
import { RingkasanSeimbang } from './RingkasanSeimbang';

interface Props {
  form: Form<IsianSeimbang>;
}

interface JurusanProps extends Props {
  id: string;
  nomor: number;
}

const useSatuFasa = (form: Form<IsianSeimbang>) => useValue(form, ({ garduSnapshot }) => tepatSatuFasa(garduSnapshot));

const cariJurusan = ({ jurusan }: IsianSeimbang, id: string) => jurusan.find((satu) => satu.id === id);

/** The mode, and under it the readings before and after the work: at the busbar, or for each direction. */
export function BagianUkur({ form }: Props) {
  const modeUkur = useValue(form, (isian) => isian.modeUkur);
  return (
    <>
      <KartuMode form={form} model={MODEL_JURUSAN} keteranganJurusan="Sebelum & sesudah tiap jurusan">
        <KotakUsulan form={form} />
      </KartuMode>
      {modeUkur === 'INDUK' ? (
        SISI_SEIMBANG.map((sisi) => <KartuUkurInduk key={sisi} form={form} sisi={sisi} />)
      ) : (
        <>
          <DaftarJurusan
            form={form}
            model={MODEL_JURUSAN}
            description="Diukur di ujung jurusan · sebelum & sesudah"
            isiJurusan="Angka dan foto sebelum & sesudah"
          >
            {(id, nomor) => <IsiJurusan form={form} id={id} nomor={nomor} />}
          </DaftarJurusan>
          <PratinjauRingkasan form={form} />
        </>
      )}
    </>
  );
}

function KartuUkurInduk({ form, sisi }: Props & { sisi: Sisi }) {
  const satuFasa = useSatuFasa(form);
  return (
    <FormSection
      Icon={sisi === 'sebelum' ? Activity : Zap}
      title={`Pengukuran ${LABEL_SISI[sisi]}`}
      required
      description={keteranganInduk(satuFasa)}
    >
      <PengukuranGrid
        form={form}
        satuFasa={satuFasa}
        nama={LABEL_SISI[sisi]}
        nilai={({ induk }) => induk[sisi]}
        onUbahNilai={(fase, teks) => form.change(ubahNilai(null, { fase, sisi }, teks))}
        tempat={(fase) => tempatUkur(null, { fase, sisi })}
        awalanFoto={sisi.toUpperCase()}
      />
      <AnalisaInduk form={form} sisi={sisi} />
    </FormSection>
  );
}

function AnalisaInduk({ form, sisi }: Props & { sisi: Sisi }) {
  const { r, s, t, n } = useValue(form, (isian) => bacaNilai(ukuranTampil(isian).induk[sisi]));
  return <UnbalanceAnalysis r={r} s={s} t={t} n={n} title={`Analisa Ketidakseimbangan — ${LABEL_SISI[sisi]}`} />;
}

const IsiJurusan = memo(function IsiJurusan({ form, id, nomor }: JurusanProps) {
  const satuFasa = useSatuFasa(form);
  return (
    <>
      <SaklarDiseimbangkan form={form} id={id} />
      {SISI_SEIMBANG.map((sisi) => (
        <Fragment key={sisi}>
          <Text variant="label" warna={sisi === 'sebelum' ? 'bahayaTeks' : 'okTeks'} style={gayaSisi.judul}>
            {sisi.toUpperCase()}
          </Text>
          <PengukuranGrid
            form={form}
            satuFasa={satuFasa}
            nama={`Jurusan ${nomor} ${sisi}`}
            nilai={(isian) => cariJurusan(isian, id)?.[sisi]}
            onUbahNilai={(fase, teks) => form.change(ubahNilai(id, { fase, sisi }, teks))}
            tempat={(fase) => tempatUkur(id, { fase, sisi })}
            awalanFoto={`J${nomor} · ${sisi.toUpperCase()}`}
          />
        </Fragment>
      ))}
    </>
  );
});

function SaklarDiseimbangkan({ form, id }: Omit<JurusanProps, 'nomor'>) {
  const gaya = gayaSaklar(useWarna());
  const aktif = useValue(form, (isian) => cariJurusan(isian, id)?.diseimbangkan);
  const ubahDiseimbangkan = (diseimbangkan: boolean) =>
    form.change(ubahJurusan<IsianJurusanSeimbang>(id, (lama) => ({ ...lama, diseimbangkan })));
  return (
    <View style={[gaya.baris, aktif && gaya.aktif]}>
      <View style={gaya.teks}>
        <Text variant="label">Diseimbangkan</Text>
        <Keterangan>Beban jurusan ini dipindah antar fasa</Keterangan>
      </View>
      <ShadowedSwitch value={aktif} onValueChange={ubahDiseimbangkan} accessibilityLabel="Jurusan ini diseimbangkan" />
    </View>
  );
}

function PratinjauRingkasan({ form }: Props) {
  // The sums stand far below the field that is typed in, so they may follow a moment after it.
  const isian = useDeferredValue(
    useValue(form, ({ garduSnapshot, induk, jurusan }) => ({ garduSnapshot, induk, jurusan })),
  );
  return <RingkasanIsian {...isian} />;
}

const RingkasanIsian = memo(function RingkasanIsian(isian: Parameters<typeof ukuranTampil>[0]) {
  const jurusan = susunJurusanSeimbangPayload(ukuranTampil(isian).jurusan);
  const { fasa, kapasitasKva } = trafoGardu(isian.garduSnapshot);
  const total = hitungTotalSeimbang(jurusan, fasa);
  return <RingkasanSeimbang jurusan={jurusan} total={total} fasa={fasa} kapasitasKva={kapasitasKva} pratinjau />;
});

const gayaSisi = StyleSheet.create({ judul: { marginTop: spacing.xs, fontWeight: '800', letterSpacing: 0.6 } });

const gayaSaklar = buatGaya((palet) =>
  StyleSheet.create({
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingVertical: spacing.md,
      paddingHorizontal: spacing.lg,
      borderWidth: 1,
      borderColor: palet.garis,
      borderRadius: radius.lg,
      backgroundColor: palet.permukaanMuda,
    },
    aktif: { borderColor: palet.aksenGaris, backgroundColor: palet.aksenTint },
    teks: { flex: 1 },
  }),
);
