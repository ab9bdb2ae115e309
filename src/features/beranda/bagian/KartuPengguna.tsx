import { StyleSheet, View } from 'react-native';

import { labelPeranTampil } from '@/shared/auth/roles';
import type { SessionUser } from '@/shared/auth/schemas';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { inisial, unitKerja } from '../aturan';
import { Kartu } from './Kartu';

export function KartuPengguna({ user }: { user: SessionUser }) {
  const gaya = gayaKartu(useWarna());
  const tugas = [labelPeranTampil(user.role), unitKerja(user)].filter(Boolean).join(' · ');
  return (
    <Kartu>
      <View style={gaya.lambang} aria-hidden>
        <Text style={gaya.inisial}>{inisial(user.name)}</Text>
      </View>
      <View style={gaya.teks}>
        <Text style={gaya.nama} numberOfLines={2}>
          {user.name}
        </Text>
        <Text style={gaya.tugas}>{tugas}</Text>
      </View>
    </Kartu>
  );
}

const gayaKartu = buatGaya((palet) =>
  StyleSheet.create({
    lambang: {
      width: 52,
      height: 52,
      borderRadius: 26,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: palet.aksenTint,
    },
    inisial: { fontSize: 18, fontWeight: '700', color: palet.aksen },
    teks: { flex: 1, gap: 2 },
    nama: { fontSize: 17, fontWeight: '700', color: palet.teks },
    tugas: { fontSize: 14, color: palet.sekunderLembut },
  }),
);
