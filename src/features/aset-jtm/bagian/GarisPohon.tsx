import { StyleSheet, View, type ViewStyle } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';

import type { GarisPohonBaris, TandaPohon } from '../pohon';

/** The distance from one level to the next, and from a row's top to the middle of its node. */
export const LANGKAH_POHON = 14;
export const Y_TITIK_POHON = 12;

const LEBAR_SIKU = 11;

const kolom = (tingkat: number) => 5 + LANGKAH_POHON * tingkat;

/** Where the texts of a row begin. */
export const jorokPohon = (tingkat: number): number => kolom(tingkat) + 11;

/** Around the texts of a row. Two lines then fill a target's height, and longer rows keep the same distance to the next. */
export const RUANG_POHON = { paddingTop: 4, paddingBottom: 11 } as const;

interface GarisPohonProps {
  garis?: GarisPohonBaris;
  tingkat: number;
  tanda: TandaPohon;
}

function ruasGaris({ melintas, masuk, keluar }: GarisPohonBaris, tingkat: number): ViewStyle[] {
  const tegak = (di: number, top = 0): ViewStyle => ({ left: kolom(di), width: 1, top, bottom: 0 });
  const kolomMasuk = masuk?.jenis === 'siku' ? tingkat - 1 : tingkat;
  const ruas = melintas.filter((di) => !masuk || di !== kolomMasuk).map((di) => tegak(di));
  if (masuk)
    ruas.push(
      masuk.terakhir ? { left: kolom(kolomMasuk), width: 1, top: 0, height: Y_TITIK_POHON } : tegak(kolomMasuk),
    );
  if (masuk?.jenis === 'siku') ruas.push({ left: kolom(kolomMasuk), width: LEBAR_SIKU, top: Y_TITIK_POHON, height: 1 });
  if (keluar) ruas.push(tegak(tingkat, Y_TITIK_POHON));
  return ruas;
}

/**
 * The connectors and the node of one row, drawn behind it. The row needs 4 points above a first line 16 points high, and
 * no gap to the next row.
 */
export function GarisPohon({ garis, tingkat, tanda }: GarisPohonProps) {
  const gaya = gayaPohon(useWarna());
  const sisi = tanda === 'ini' ? 11 : 7;
  const letak = {
    width: sisi,
    height: sisi,
    left: kolom(tingkat) - (sisi - 1) / 2,
    top: Y_TITIK_POHON - (sisi - 1) / 2,
  };
  return (
    <View style={gaya.lapisan}>
      {garis && ruasGaris(garis, tingkat).map((ruas, ke) => <View key={ke} style={[gaya.garis, ruas]} />)}
      <View style={[gaya.simpul, letak, tanda === 'ini' && gaya.ini, tanda === 'cabang' && gaya.cabang]} />
    </View>
  );
}

const gayaPohon = buatGaya((palet) =>
  StyleSheet.create({
    lapisan: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
    garis: { position: 'absolute', backgroundColor: palet.kontrol },
    simpul: { position: 'absolute', borderRadius: radius.full, backgroundColor: palet.redup },
    ini: { borderWidth: 2, borderColor: palet.permukaan, backgroundColor: palet.aksen },
    cabang: { borderWidth: 1, borderColor: palet.redup, backgroundColor: palet.permukaan },
  }),
);
