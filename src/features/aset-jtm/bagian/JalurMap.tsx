import Maximize2 from 'lucide-react-native/icons/maximize-2';
import { createElement, useEffect, useState, type ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';

import { PetaDimuat, PetaTakTermuat } from '@/components/lokasi/KeadaanPeta';
import { ModalPeta } from '@/components/lokasi/ModalPeta';
import { TombolPeta } from '@/components/map/TombolPeta';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import type { TitikJalur } from '../jalur-peta';
import type { KanvasJalurProps } from './peta/KanvasJalur';

/** About as long as a screen needs to slide in. */
const JEDA_PETA_MS = 300;

/**
 * Gives a spinner first, and the map a moment later. Starting a map holds up everything else, so the screen around it is
 * drawn before.
 */
function useKanvas(): ComponentType<KanvasJalurProps> {
  const [kanvas, setKanvas] = useState<ComponentType<KanvasJalurProps>>(() => PetaDimuat);
  useEffect(() => {
    const muat = () =>
      import('./peta/KanvasJalur').then(
        (modul) => setKanvas(() => modul.KanvasJalur),
        () => setKanvas(() => PetaTakTermuat),
      );
    const timer = setTimeout(() => void muat(), JEDA_PETA_MS);
    return () => clearTimeout(timer);
  }, []);
  return kanvas;
}

function Kanvas(props: KanvasJalurProps) {
  return createElement(useKanvas(), props);
}

const TANPA_TITIK: readonly TitikJalur[] = [];

interface JalurMapProps extends Omit<KanvasJalurProps, 'titik'> {
  titik?: readonly TitikJalur[];
  height?: number;
  bisaPerbesar?: boolean;
  /** The title of the enlarged map. */
  judul?: string;
}

/** A small map of some lines and poles, which can be enlarged. Mount it once its data are there. */
export function JalurMap(props: JalurMapProps) {
  const { titik = TANPA_TITIK, height = 240, bisaPerbesar = true, judul = 'Peta Jalur', ...isi } = props;
  const gaya = gayaPeta(useWarna());
  const [besar, setBesar] = useState(false);

  return (
    <View style={[gaya.kotak, { height }]}>
      <Kanvas {...isi} titik={titik} />
      {bisaPerbesar && (
        <>
          <TombolPeta
            Icon={Maximize2}
            label="Perbesar peta"
            sisi={36}
            ukuranIkon={16}
            onPress={() => setBesar(true)}
            style={gaya.perbesar}
          />
          <PetaBesar {...isi} titik={titik} judul={judul} visible={besar} onTutup={() => setBesar(false)} />
        </>
      )}
    </View>
  );
}

interface PetaBesarProps extends KanvasJalurProps {
  judul: string;
  visible: boolean;
  onTutup: () => void;
}

function PetaBesar({ judul, visible, onTutup, onPilihGaris, onPilihTitik, ...isi }: PetaBesarProps) {
  const petunjuk = onPilihGaris
    ? 'Tap garis untuk membuka detail segmen'
    : onPilihTitik && 'Tap titik untuk membuka detail tiang';
  const tutupDulu = (pilih?: (id: string) => void) =>
    pilih &&
    ((id: string) => {
      onTutup();
      pilih(id);
    });

  return (
    <ModalPeta
      visible={visible}
      onClose={onTutup}
      judul={judul}
      keterangan={petunjuk && <Text variant="keterangan">{petunjuk}</Text>}
    >
      <Kanvas {...isi} onPilihGaris={tutupDulu(onPilihGaris)} onPilihTitik={tutupDulu(onPilihTitik)} />
    </ModalPeta>
  );
}

const gayaPeta = buatGaya((palet) =>
  StyleSheet.create({
    kotak: { overflow: 'hidden', borderRadius: 10, backgroundColor: palet.abu[200] },
    perbesar: { position: 'absolute', top: spacing.md, right: spacing.md },
  }),
);
