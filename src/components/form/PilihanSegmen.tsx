import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useSkalaHuruf } from '@/shared/ui/huruf';
import { teksDiAtas } from '@/shared/ui/kontras';
import type { Palet } from '@/shared/ui/palet';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';

import { gayaBaris, LabelBaris } from './BarisForm';

export interface PilihanSegmenProps<Opsi extends string> {
  options: readonly Opsi[];
  value: string | null;
  /** Is also called for a tap on the option that is chosen already. */
  onChange: (opsi: Opsi) => void;
  renderLabel?: (opsi: Opsi) => string;
  warna?: (opsi: Opsi) => string | undefined;
  disabled?: boolean;
  lebarOpsi?: number;
  /** The width of the whole control. The options share it equally. */
  lebar?: number | '100%';
  'aria-label'?: string;
}

const TINGKAT = [400, 500, 600, 700, 800, 900] as const;

/** The dark theme's text colours are too bright to fill a shape, so each has a darker one for that. */
function isiSegmen(palet: Palet, warna: string): string {
  if (!palet.gelap) return warna;
  const tingkat = (skala: Palet['hijau']) => TINGKAT.map((nomor) => skala[nomor]);
  const aturan: [isi: string, ...warna: string[]][] = [
    [palet.aksenIsi, palet.aksen],
    [palet.sorotIsi, palet.sorot],
    [palet.okIsi, palet.ok, ...tingkat(palet.hijau)],
    [palet.bahayaIsi, palet.bahaya, ...tingkat(palet.merah)],
    [palet.infoIsi, palet.info, ...tingkat(palet.biru)],
    [palet.pendingIsi, palet.pending, ...tingkat(palet.kuning)],
  ];
  return aturan.find(([, ...serupa]) => serupa.includes(warna))?.[0] ?? warna;
}

/** One of a few short options that stand side by side. */
export function PilihanSegmen<Opsi extends string>(props: PilihanSegmenProps<Opsi>) {
  const { options, value, onChange, renderLabel, warna, disabled, lebarOpsi, lebar } = props;
  const palet = useWarna();
  const gaya = gayaSegmen(palet);
  const dibagiRata = lebar !== undefined;
  // An enlarged label may become as small as any other.
  const skalaTerkecil = 0.8 / useSkalaHuruf();
  const rapat = dibagiRata && options.length > 3;
  return (
    <View
      // A form locks its fields and then closes, see `BadanForm`.
      collapsable={false}
      role="radiogroup"
      aria-label={props['aria-label']}
      style={[gaya.kendali, { width: lebar }, disabled && gaya.mati]}
    >
      <View style={gaya.jalur} />
      {options.map((opsi) => {
        const terpilih = opsi === value;
        const warnaOpsi = warna?.(opsi) ?? palet.aksen;
        const isi = isiSegmen(palet, warnaOpsi);
        const diAtasIsi = palet.gelap ? teksDiAtas(isi) : palet.teksDiAksen;
        return (
          <Sentuh
            key={opsi}
            role="radio"
            aria-checked={terpilih}
            aria-selected={terpilih}
            disabled={disabled}
            gayaMati={gaya.tetap}
            onPress={() => onChange(opsi)}
            style={[gaya.sentuh, dibagiRata ? gaya.rata : { width: lebarOpsi }]}
          >
            <View
              collapsable={false}
              style={[gaya.opsi, rapat && gaya.opsiRapat, terpilih && { backgroundColor: isi }]}
            >
              <Text
                variant="label"
                numberOfLines={1}
                adjustsFontSizeToFit={dibagiRata || lebarOpsi !== undefined}
                minimumFontScale={skalaTerkecil}
                style={[gaya.label, { color: terpilih ? diAtasIsi : warnaOpsi }]}
              >
                {renderLabel?.(opsi) ?? opsi}
              </Text>
            </View>
          </Sentuh>
        );
      })}
    </View>
  );
}

type BarisPilihanProps<Opsi extends string> = PilihanSegmenProps<Opsi> & { label: string; required?: boolean };

/** A row of a `WilayahPickerGroup` with a `PilihanSegmen` at its end. */
export function BarisPilihan<Opsi extends string>({ label, required, ...pilihan }: BarisPilihanProps<Opsi>) {
  const palet = useWarna();
  return (
    <View style={[gayaBaris(palet).baris, gayaSegmen(palet).baris]}>
      <LabelBaris label={label} required={required} melebar />
      <PilihanSegmen {...pilihan} />
    </View>
  );
}

const gayaSegmen = buatGaya((palet) =>
  StyleSheet.create({
    baris: { paddingVertical: 2, paddingRight: spacing.sm },
    kendali: { flexDirection: 'row', alignSelf: 'flex-start', paddingHorizontal: 2 },
    // The visible track is less tall than the options' touch areas.
    jalur: { ...StyleSheet.absoluteFill, top: 4, bottom: 4, borderRadius: 10, backgroundColor: palet.garisHalus },
    mati: { opacity: 0.5 },
    tetap: { opacity: 1 },
    sentuh: { minHeight: TARGET_SENTUH, minWidth: TARGET_SENTUH, paddingVertical: 6 },
    rata: { flex: 1 },
    opsi: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: spacing.md, borderRadius: radius.md },
    // Four of them name their whole option on a narrow phone.
    opsiRapat: { paddingHorizontal: 2 },
    label: { fontWeight: '700', textAlign: 'center' },
  }),
);
