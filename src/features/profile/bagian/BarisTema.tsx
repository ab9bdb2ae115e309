/*
 * Draws the theme setting as a row that describes the present choice, followed by a bar of radio
 * segments built from OPSI. Both the description and the chosen segment follow pilihan from
 * useTema, not the tap itself. A tap hands the segment's key to setTema, and a rejected call ends
 * in tampilkanGagalSimpan.
 */
import Moon from 'lucide-react-native/icons/moon';
import Smartphone from 'lucide-react-native/icons/smartphone';
import Sun from 'lucide-react-native/icons/sun';
import SunMoon from 'lucide-react-native/icons/sun-moon';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useTema, useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { tampilkanGagalSimpan } from '../aksi';
import { BAYANGAN_SEGMEN } from '../warna';
import { AWAL_JUDUL, SettingRow } from './Baris';

/**
 * The as const keeps each key a literal type, so setTema receives one of three known words and not
 * just a string. A new key also needs its own text in keterangan.
 */
const OPSI = [
  { key: 'terang', label: 'Terang', Icon: Sun },
  { key: 'gelap', label: 'Gelap', Icon: Moon },
  { key: 'sistem', label: 'Sistem', Icon: Smartphone },
] as const;

export function BarisTema() {
  const palet = useWarna();
  const gaya = gayaTema(palet);
  const { pilihan, skema, setTema } = useTema();
  // This can't be a module constant, because the text for sistem contains skema and has to be
  // built again when the scheme changes.
  const keterangan = {
    terang: 'Latar terang, paling terbaca di bawah matahari',
    gelap: 'Latar gelap, nyaman di ruang redup & malam hari',
    sistem: `Ikuti setelan HP — sekarang ${skema}`,
  };
  return (
    <>
      <SettingRow IconLeft={SunMoon} title="Tema" desc={keterangan[pilihan]} />
      <View role="radiogroup" aria-label="Tema" style={gaya.lintasan}>
        {OPSI.map(({ key, label, Icon }) => {
          const terpilih = key === pilihan;
          return (
            <Sentuh
              key={key}
              role="radio"
              aria-checked={terpilih}
              aria-label={`Tema ${label}`}
              onPress={() => setTema(key).catch(tampilkanGagalSimpan)}
              style={[gaya.segmen, terpilih && gaya.terpilih]}
            >
              <Icon size={15} color={terpilih ? palet.aksen : palet.redup} />
              <Text variant="label" warna={terpilih ? 'teks' : 'redup'} numberOfLines={1}>
                {label}
              </Text>
            </Sentuh>
          );
        })}
      </View>
    </>
  );
}

/**
 * The track's padding of 3 is taken off the segment's radius, so that the inner corners run
 * parallel to the outer ones. Each segment has a border in the track's own colour, which can't be
 * seen but takes up its 1 pixel, so choosing a segment changes colours and doesn't shift the
 * label.
 */
const gayaTema = buatGaya((palet) =>
  StyleSheet.create({
    lintasan: {
      flexDirection: 'row',
      padding: 3,
      marginLeft: AWAL_JUDUL,
      marginRight: spacing.xl,
      marginBottom: spacing.xl,
      borderRadius: radius.lg,
      backgroundColor: palet.kanvas,
    },
    segmen: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.sm,
      minHeight: 40,
      borderRadius: radius.lg - 3,
      borderWidth: 1,
      borderColor: palet.kanvas,
    },
    terpilih: { borderColor: palet.garis, backgroundColor: palet.permukaan, boxShadow: BAYANGAN_SEGMEN },
  }),
);
