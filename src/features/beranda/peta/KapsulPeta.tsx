import { Fragment } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { Hitungan } from '@/shared/ui/Hitungan';
import type { Ikon } from '@/shared/ui/ikon';
import { GlassBg, GlassEdge, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';

import { BAYANGAN_BILAH, garisKapsul } from '../warna';
import { HintCallout } from './HintCallout';

export const SISI_KAPSUL = 44;
/** From one button to the next, with the line between them. */
export const JARAK_BARIS_KAPSUL = SISI_KAPSUL + 1;
const TEPI_KAPSUL = 12;
/** Between a button's edge and the box that its hint belongs to. */
export const TEPI_PETUNJUK = 3;

const SISI_PETUNJUK = SISI_KAPSUL - 2 * TEPI_PETUNJUK;

export type SisiKapsul = 'kiri' | 'kanan';

/** One button of a map capsule. */
export interface ItemKapsul {
  key: string;
  Icon: Ikon;
  label: string;
  onPress: () => void;
  /** Its work is under way: it shows a spinner and takes no taps. */
  memuat?: boolean;
  /** How many layers the button has switched on. */
  badge?: number;
  /** A hint beside the button, on the right side only. */
  petunjuk?: string;
}

interface KapsulPetaProps {
  items: readonly ItemKapsul[];
  sisi: SisiKapsul;
  /** From that edge of the screen. Without either, the capsule takes its place in its parent's layout. */
  top?: number;
  bottom?: number;
}

/** A column of buttons that floats over the map. */
export function KapsulPeta({ items, sisi, top, bottom }: KapsulPetaProps) {
  const garis = { backgroundColor: garisKapsul(useWarna()) };
  if (items.length === 0) return null;
  const letak = top !== undefined ? { top } : bottom !== undefined ? { bottom } : null;
  return (
    <View pointerEvents="box-none" style={[gaya.kapsul, letak && [gaya.lepas, letak, letakSisi(sisi)]]}>
      <GlassBg radius={RADIUS_MENGAMBANG} />
      <GlassEdge radius={RADIUS_MENGAMBANG} />
      {items.map(({ key, ...item }, urutan) => (
        <Fragment key={key}>
          {urutan > 0 && <View style={[gaya.garis, garis]} />}
          <View pointerEvents="box-none">
            <TombolKapsul {...item} />
            {item.petunjuk && sisi === 'kanan' ? (
              <PetunjukKapsul bottom={TEPI_PETUNJUK} text={item.petunjuk} onPress={item.onPress} />
            ) : null}
          </View>
        </Fragment>
      ))}
    </View>
  );
}

export const letakSisi = (sisi: SisiKapsul) => (sisi === 'kiri' ? gaya.kiri : gaya.kanan);

/** A hint whose tip points at the button that begins so far above the capsule's lower edge. */
export function PetunjukKapsul({ bottom, ...petunjuk }: { bottom: number; text: string; onPress: () => void }) {
  return (
    <View pointerEvents="box-none" style={[gaya.petunjuk, { bottom }]}>
      <HintCallout {...petunjuk} />
    </View>
  );
}

function TombolKapsul({ Icon, label, onPress, memuat, badge = 0 }: Omit<ItemKapsul, 'key'>) {
  const { aksen, aksenIsi } = useWarna();
  return (
    <Sentuh
      aria-label={badge ? `${label}, ${badge} aktif` : label}
      sibuk={memuat}
      onPress={onPress}
      style={gaya.tombol}
    >
      {memuat ? <ActivityIndicator size="small" color={aksen} /> : <Icon size={19} color={aksen} />}
      <Hitungan jumlah={badge} warna={aksenIsi} tinggi={16} style={gaya.badge} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  kapsul: { width: SISI_KAPSUL, borderRadius: RADIUS_MENGAMBANG, boxShadow: BAYANGAN_BILAH },
  lepas: { position: 'absolute' },
  kiri: { left: TEPI_KAPSUL },
  kanan: { right: TEPI_KAPSUL },
  garis: { height: 1, marginHorizontal: 9 },
  tombol: { height: SISI_KAPSUL, alignItems: 'center', justifyContent: 'center' },
  petunjuk: { position: 'absolute', right: TEPI_PETUNJUK, width: SISI_PETUNJUK, height: SISI_PETUNJUK },
  badge: { position: 'absolute', top: 4, right: 3 },
});
