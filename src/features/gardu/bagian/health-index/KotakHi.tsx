import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import type { NamaWarna } from '@/shared/ui/Text';

import type { KategoriHi } from '../../aturan/health-index';

/** The palette's colours for a category's shapes and for its scores. */
export const WARNA_HI = {
  BAIK: { isi: 'ok', teks: 'okTeks' },
  CUKUP: { isi: 'aksen', teks: 'aksen' },
  BURUK: { isi: 'pending', teks: 'pendingTeks' },
  KRITIS: { isi: 'bahaya', teks: 'bahayaTeks' },
  TIDAK_DINILAI: { isi: 'netral', teks: 'redup' },
} as const satisfies Record<KategoriHi, Record<'isi' | 'teks', NamaWarna>>;

export function KotakHi({ kategori }: { kategori: KategoriHi }) {
  return <View style={[gaya.kotak, { backgroundColor: useWarna()[WARNA_HI[kategori].isi] }]} />;
}

const gaya = StyleSheet.create({ kotak: { width: 10, height: 10, borderRadius: 2 } });
