import { StyleSheet, View } from 'react-native';

import { inisial } from '@/features/profile/aturan';
import { labelPeranTampil } from '@/shared/auth/roles';
import type { SessionUser } from '@/shared/auth/schemas';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { unitKerja } from '../aturan';

export function KartuPengguna({ user }: { user: SessionUser }) {
  const gaya = gayaKartu(useWarna());
  const tugas = [labelPeranTampil(user.role), unitKerja(user)].filter(Boolean).join(' · ');
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.lambang} aria-hidden>
        <Text variant="judul" warna="aksen">
          {inisial(user.name)}
        </Text>
      </View>
      <View style={gaya.teks}>
        <Text variant="judul" numberOfLines={2}>
          {user.name}
        </Text>
        <Text variant="isi" warna="sekunderLembut">
          {tugas}
        </Text>
      </View>
    </Kartu>
  );
}

const gayaKartu = buatGaya((palet) =>
  StyleSheet.create({
    kartu: { flexDirection: 'row', alignItems: 'center', gap: 16 },
    lambang: {
      width: 52,
      height: 52,
      borderRadius: 26,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: palet.aksenTint,
    },
    teks: { flex: 1, gap: 2 },
  }),
);
