import type { UseQueryResult } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';

import { useTerhubung } from '@/shared/network/net';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { formatWita } from '@/shared/util/wita';

import { JARAK, TEPI } from './ukuran';

/** A good connection renews what is shown before anybody has read a notice. */
const TUNDA_MS = 1500;

type Kueri = Pick<UseQueryResult, 'dataUpdatedAt' | 'isRefetching' | 'isRefetchError'>;

/** Says from when the shown data of a register are, as long as they can't be read again: somebody may have changed them since. */
export function CatatanDataLama({ kueri: { dataUpdatedAt, isRefetching, isRefetchError } }: { kueri: Kueri }) {
  const terhubung = useTerhubung();
  const tertunda = isRefetching || isRefetchError || !terhubung;
  const tampil = useDebouncedValue(tertunda, TUNDA_MS, false) && tertunda;
  if (!tampil || dataUpdatedAt === 0) return null;
  const waktu = formatWita(dataUpdatedAt, { withTime: true });
  return <KotakPesan nada="pending" pesan={`Data per ${waktu} WITA, belum bisa diperbarui.`} style={gaya.catatan} />;
}

const gaya = StyleSheet.create({ catatan: { marginHorizontal: TEPI, marginTop: JARAK } });
