/*
 * Renders a small coloured badge reading OFFLINE, or nothing while the network hook reports a
 * connection.
 */
import { StyleSheet } from 'react-native';

import { useTerhubung } from '@/shared/network/net';
import { Lencana } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';
import { fontSize } from '@/shared/ui/token';

/** Shows while the phone has no network. */
export function TandaOffline() {
  // The palette is read before the early return, as hooks have to run in the same order at each
  // render.
  const { bahayaIsi, teksDiAksen } = useWarna();
  if (useTerhubung()) return null;
  return (
    <Lencana
      label="OFFLINE"
      warna={teksDiAksen}
      style={[gaya.tanda, { backgroundColor: bahayaIsi }]}
      gayaLabel={gaya.teks}
    />
  );
}

const gaya = StyleSheet.create({
  tanda: { borderRadius: 6, pointerEvents: 'none' },
  teks: { fontSize: fontSize.tiny },
});
