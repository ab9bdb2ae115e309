import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { StepperInput } from '@/components/form/StepperInput';
import { useBagianBernama } from '@/components/form/tuju-isian';
import type { Form } from '@/shared/form/form';
import { changePhotos, newPhoto, photosAt, type FormPhoto, type WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { SPEK_UKUR, faseBersatuan, faseDiukur, type Fase, type NilaiSisi } from '../aturan/fase';
import { FotoSlotBox } from './FotoSlotBox';

const KELOMPOK = [
  { judul: 'ARUS', satuan: 'A' },
  { judul: 'TEGANGAN', satuan: 'V' },
] as const;

interface PengukuranGridProps<Isian> {
  form: Form<Isian>;
  satuFasa: boolean;
  /** Finds this set of readings in the form. Undefined for a direction that has just been removed. */
  nilai: (isian: Isian) => NilaiSisi | undefined;
  onUbahNilai: (fase: Fase, teks: string) => void;
  /** Where the form keeps a reading's photo. */
  tempat: (fase: Fase) => string;
  /** Stands before the reading in the name of its photo, such as "J2". */
  awalanFoto?: string;
  /** The name of this set for a screen reader, such as "Jurusan 2". */
  nama?: string;
}

/** One set of readings, each with the photo of its meter. A keystroke redraws only its own row. */
export function PengukuranGrid<Isian extends WithPhotos>(props: PengukuranGridProps<Isian>) {
  const { form, satuFasa, tempat } = props;
  const gaya = gayaGrid(useWarna());
  // The reading is remembered after the camera has closed, because the photo is handed over only then.
  const [kamera, setKamera] = useState<{ fase: Fase; terbuka: boolean }>({ fase: 'r', terbuka: false });

  const setSlotFoto = (fase: Fase, foto: FormPhoto[]) =>
    (form as Form<WithPhotos>).change(changePhotos(tempat(fase), () => foto));

  return (
    <View style={gaya.grid}>
      {KELOMPOK.map(({ judul, satuan }) => (
        <KelompokUkur key={judul} judul={judul} satuan={satuan}>
          {faseBersatuan(satuan, faseDiukur(satuFasa)).map((fase) => (
            <PengukuranField
              key={fase}
              {...props}
              fase={fase}
              onKamera={() => setKamera({ fase, terbuka: true })}
              onHapusFoto={() => setSlotFoto(fase, [])}
            />
          ))}
        </KelompokUkur>
      ))}
      <InAppCameraModal
        visible={kamera.terbuka}
        onClose={() => setKamera({ ...kamera, terbuka: false })}
        onCapture={(dipilih) => setSlotFoto(kamera.fase, [newPhoto(dipilih)])}
      />
    </View>
  );
}

/** The currents or the voltages, each on a line of its own. */
function KelompokUkur({ judul, satuan, children }: { judul: string; satuan: string; children: ReactNode[] }) {
  const gaya = gayaGrid(useWarna());
  return (
    <View style={gaya.kelompok}>
      <Text variant="rubrik">{`${judul} · ${satuan}`}</Text>
      <View style={gaya.kotak}>
        {children.map((baris, posisi) => (
          <View key={posisi} style={posisi > 0 && gaya.garis}>
            {baris}
          </View>
        ))}
      </View>
    </View>
  );
}

interface PengukuranFieldProps<Isian> extends PengukuranGridProps<Isian> {
  fase: Fase;
  onKamera: () => void;
  onHapusFoto: () => void;
}

function PengukuranField<Isian extends WithPhotos>(props: PengukuranFieldProps<Isian>) {
  const { form, fase, nilai, onUbahNilai, tempat, awalanFoto, nama, onKamera, onHapusFoto } = props;
  const gaya = gayaGrid(useWarna());
  const teks = useValue(form, (isian) => nilai(isian)?.[fase] ?? '');
  const foto = useValue(form, (isian) => photosAt(isian, tempat(fase))[0]);
  const { label, satuan, tegangan } = SPEK_UKUR[fase];
  return (
    <View ref={useBagianBernama(gabungTeks(' ', [nama, label]))} role="group" aria-label={label} style={gaya.baris}>
      <Text variant="subjudul" style={gaya.fase}>
        {fase.toUpperCase()}
      </Text>
      <FotoSlotBox
        badge={gabungTeks(' · ', [awalanFoto, label.toUpperCase()])}
        foto={foto}
        onCamera={onKamera}
        onRemove={onHapusFoto}
      />
      <View style={gaya.angka}>
        <StepperInput
          aria-label={gabungTeks(' · ', [nama, label])}
          value={teks}
          onChangeText={(baru) => onUbahNilai(fase, baru)}
          unit={satuan}
          startFrom={tegangan?.nominal}
          min={tegangan?.min}
          max={tegangan?.max}
        />
      </View>
    </View>
  );
}

const gayaGrid = buatGaya((palet) =>
  StyleSheet.create({
    grid: { gap: spacing.lg },
    kelompok: { gap: spacing.xs },
    kotak: { borderWidth: 1, borderColor: palet.garis, borderRadius: radius.lg },
    garis: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
    fase: { minWidth: 26, textAlign: 'center' },
    angka: { flex: 1 },
  }),
);
