import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { WilayahInputRow, WilayahPickerGroup } from '@/components/form/BarisForm';
import { PickerModal } from '@/components/form/PickerModal';
import { StepperInput, type StepperInputProps } from '@/components/form/StepperInput';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { potongTeks } from '@/shared/util/teks';

import { tingkatAlat, type UkurIsian } from '../../aturan/nilai-ukur';
import { statusUkur } from '../../aturan/teks-ukur';
import {
  BATAS_DB,
  BATAS_SUHU_C,
  LABEL_ALAT,
  LABEL_TINGKAT,
  SATUAN_ALAT,
  TINGKAT_UKUR,
  type AlatTier2,
  type AmbangTier2,
  type PengukuranTier2,
  type TingkatUkur,
} from '../../aturan/ukur';
import { SkalaTingkat } from './SkalaTingkat';

const MAKS_HURUF_ALASAN = 500;

type Langkah = Partial<StepperInputProps> & { kolom: 'suhuTitik' | 'nilaiDb' };

const LANGKAH: Readonly<Record<AlatTier2, Langkah>> = {
  THERMOVISION: {
    kolom: 'suhuTitik',
    step: 1,
    min: BATAS_SUHU_C.min,
    max: BATAS_SUHU_C.maks,
    startFrom: 30,
    placeholder: 'Suhu, mis. 72,5',
    'aria-label': 'Suhu titik',
  },
  PD: {
    kolom: 'nilaiDb',
    step: 0.1,
    min: BATAS_DB.min,
    max: BATAS_DB.maks,
    startFrom: 0,
    placeholder: 'Nilai, mis. 4',
    'aria-label': 'Nilai ultrasonik',
  },
};

interface BlokAlatProps {
  alat: AlatTier2;
  pertama: boolean;
  nilai: UkurIsian;
  onUbah: (ubah: (lama: UkurIsian) => UkurIsian) => void;
  ambang: AmbangTier2;
  tersimpan?: readonly PengukuranTier2[] | null;
  disabled?: boolean;
  /** The instrument's photos. */
  children: ReactNode;
}

/** One instrument: its value, the level that follows, and the officer's correction of that level. */
export function BlokAlat(props: BlokAlatProps) {
  const { alat, pertama, nilai, onUbah, ambang, tersimpan, disabled, children } = props;
  const gaya = gayaBlok(useWarna());
  const { kolom, ...langkah } = LANGKAH[alat];
  const { tingkatManual } = nilai.koreksi[alat];
  const [dibuka, setDibuka] = useState(false);
  const koreksiTerbuka = dibuka || tingkatManual !== '';

  const tingkat = tingkatAlat(nilai, alat, ambang, tersimpan);
  const hitungan = tingkatAlat(nilai, alat, ambang)?.otomatis ?? null;
  return (
    <View role="group" aria-label={LABEL_ALAT[alat]} style={[gaya.blok, !pertama && gaya.bergaris]}>
      <Text variant="label" style={gaya.judul}>
        {LABEL_ALAT[alat]}
      </Text>
      <StepperInput
        {...langkah}
        desimal={1}
        koma
        unit={SATUAN_ALAT[alat]}
        value={nilai[kolom]}
        onChangeText={(teks) => onUbah((lama) => ({ ...lama, [kolom]: teks }))}
        disabled={disabled}
      />
      <SkalaTingkat
        alat={alat}
        ambang={ambang}
        tingkat={tingkat?.berlaku ?? null}
        dikoreksi={tingkat !== null && tingkat.berlaku !== tingkat.otomatis}
      />
      <View style={gaya.status}>
        <Text variant="keterangan" numberOfLines={2} style={gaya.teksStatus}>
          {statusUkur({ tingkat, tingkatManual, hitungan })}
        </Text>
        {!disabled && !koreksiTerbuka && (
          <Tombol
            label="Koreksi tingkat"
            aria-label={`Koreksi tingkat ${LABEL_ALAT[alat]}`}
            rupa="polos"
            ukuran="kecil"
            onPress={() => setDibuka(true)}
            style={gaya.tautan}
          />
        )}
      </View>
      {koreksiTerbuka && (
        <KoreksiTingkat
          alat={alat}
          nilai={nilai}
          onUbah={onUbah}
          disabled={disabled}
          otomatis={tingkat?.otomatis ?? null}
        />
      )}
      {children}
    </View>
  );
}

interface KoreksiProps extends Pick<BlokAlatProps, 'alat' | 'nilai' | 'onUbah' | 'disabled'> {
  otomatis: TingkatUkur | null;
}

function KoreksiTingkat({ alat, nilai, onUbah, disabled, otomatis }: KoreksiProps) {
  const { tingkatManual, alasanKoreksi } = nilai.koreksi[alat];
  const ikut = `Ikut hitungan${otomatis ? ` (${LABEL_TINGKAT[otomatis]})` : ''}`;
  const ubah = (perubahan: Partial<UkurIsian['koreksi'][AlatTier2]>) =>
    onUbah((lama) => ({ ...lama, koreksi: { ...lama.koreksi, [alat]: { ...lama.koreksi[alat], ...perubahan } } }));
  return (
    <WilayahPickerGroup>
      <PickerModal
        variant="row"
        label="Koreksi tingkat"
        searchable={false}
        value={tingkatManual ? LABEL_TINGKAT[tingkatManual] : ikut}
        options={[ikut, ...Object.values(LABEL_TINGKAT)]}
        onChange={(label) =>
          ubah({ tingkatManual: TINGKAT_UKUR.find((tingkat) => LABEL_TINGKAT[tingkat] === label) ?? '' })
        }
        disabled={disabled}
      />
      {tingkatManual && otomatis && tingkatManual !== otomatis && (
        <WilayahInputRow
          label="Alasan"
          required
          placeholder="Mis. klem berubah warna"
          value={alasanKoreksi}
          onChangeText={(teks) => ubah({ alasanKoreksi: potongTeks(teks, MAKS_HURUF_ALASAN) })}
          disabled={disabled}
        />
      )}
    </WilayahPickerGroup>
  );
}

const gayaBlok = buatGaya((palet) =>
  StyleSheet.create({
    blok: { gap: spacing.md },
    bergaris: { paddingTop: spacing.lg, borderTopWidth: 1, borderTopColor: palet.garisHalus },
    judul: { fontWeight: '700' },
    status: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    teksStatus: { flex: 1 },
    tautan: { paddingHorizontal: 0 },
  }),
);
