/*
 * Lays out the row of camera controls: the gallery button, the shutter and the button that
 * switches between front and back. BarisRana keeps no state: the caller passes in what is going on
 * and gets each press back through a callback. Both side buttons are drawn by TombolSisi, which
 * gives them the same size. While a photo is being taken, `busy` disables the two of them and is
 * shown on the shutter.
 */
import ImageIcon from 'lucide-react-native/icons/image';
import RefreshCcw from 'lucide-react-native/icons/refresh-ccw';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import type { Ikon } from '@/shared/ui/ikon';
import { Sentuh, type SentuhProps } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { WARNA_KAMERA } from '../warna';
import { ShutterButton } from './ShutterButton';

export interface Galeri {
  /** Several photos can be picked at once. */
  multi: boolean;
  /**
   * While true, the gallery button shows a spinner instead of its icon, and 'Memuat…' as its
   * label.
   */
  memuat: boolean;
  pilih: () => void;
}

interface BarisRanaProps {
  galeri: Galeri;
  /** A photo is being taken. */
  busy: boolean;
  onJepret: () => void;
  onBalik: () => void;
}

export function BarisRana({ galeri, busy, onJepret, onBalik }: BarisRanaProps) {
  return (
    <View style={gaya.baris}>
      <TombolSisi
        label={galeri.memuat ? 'Memuat…' : 'Galeri'}
        aria-label={galeri.multi ? 'Pilih dari galeri (multi)' : 'Pilih dari galeri'}
        Icon={ImageIcon}
        lencana={galeri.multi ? 'MULTI' : undefined}
        sibuk={galeri.memuat}
        disabled={busy}
        onPress={galeri.pilih}
      />
      <ShutterButton size={82} busy={busy} onPress={onJepret} />
      <TombolSisi
        label="Balik"
        aria-label="Ganti kamera depan/belakang"
        Icon={RefreshCcw}
        disabled={busy}
        onPress={onBalik}
      />
    </View>
  );
}

/**
 * Props other than the three named ones go on to Sentuh, and so does `sibuk`, which is also read
 * here to swap the icon for a spinner. The spread comes after `style`, so a `style` from a caller
 * would replace `gaya.sisi`, not add to it.
 */
function TombolSisi({
  label,
  Icon,
  lencana,
  ...sentuh
}: SentuhProps & { label: string; Icon: Ikon; lencana?: string }) {
  return (
    <Sentuh style={gaya.sisi} {...sentuh}>
      <View style={gaya.bulat}>
        {sentuh.sibuk ? <ActivityIndicator color={WARNA_KAMERA.teks} /> : <Icon size={24} color={WARNA_KAMERA.teks} />}
      </View>
      {lencana && <Text style={gaya.lencana}>{lencana}</Text>}
      <Text style={gaya.label}>{label}</Text>
    </Sentuh>
  );
}

/**
 * Shared by the label's line height, the room above the circle and the badge's offset, which have
 * to change together to keep the circle level.
 */
const TINGGI_LABEL = 16;

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-around' },
  // As much room above the circle as its label takes below, so that it stands level with the shutter.
  sisi: { width: 84, alignItems: 'center', gap: spacing.sm, paddingTop: TINGGI_LABEL + spacing.sm },
  bulat: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: WARNA_KAMERA.tombol,
  },
  label: { fontSize: 12, lineHeight: TINGGI_LABEL, fontWeight: '600', color: WARNA_KAMERA.teksLembut },
  lencana: {
    position: 'absolute',
    top: TINGGI_LABEL,
    right: 0,
    paddingHorizontal: 5,
    borderRadius: radius.full,
    fontSize: 9,
    lineHeight: 15,
    fontWeight: '800',
    color: WARNA_KAMERA.teksDiAktif,
    backgroundColor: WARNA_KAMERA.aktif,
  },
});
