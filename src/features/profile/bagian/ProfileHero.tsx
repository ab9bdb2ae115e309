/*
 * Draws the band at the top of the profile with the picture, name, address, role and unit. The
 * picture is a button that only reports the press; choosing and sending a photo is up to the
 * parent, which answers through uploading and avatarUri. Initials take the photo's place when
 * there is no address for it or when loading it has failed.
 */
import Camera from 'lucide-react-native/icons/camera';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { useFotoGagal } from '@/components/foto/use-foto-gagal';
import { labelPeranTampil } from '@/shared/auth/roles';
import type { SessionUser } from '@/shared/auth/schemas';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

import { inisial, KOSONG, teksUnit } from '../aturan';
import { TIRAI_AVATAR } from '../warna';

/**
 * Only the fields drawn here are picked from SessionUser, so the component can be rendered without
 * a complete session.
 */
interface ProfileHeroProps {
  user: Pick<SessionUser, 'name' | 'email' | 'role' | 'up3' | 'ulp'>;
  avatarUri: string | null;
  uploading: boolean;
  onPressAvatar: () => void;
}

export function ProfileHero({ user, avatarUri, uploading, onPressAvatar }: ProfileHeroProps) {
  const gaya = gayaHero(useWarna());
  // The hook is given the address, and CachedImage reports a failed load to its callback. The flag
  // then swaps the broken picture for the initials.
  const [fotoGagal, saatFotoGagal] = useFotoGagal(avatarUri);
  // Names fall back with || and not ??, so an empty name counts as missing too: the initials then
  // come from the email and the name line shows KOSONG. The camera badge stands beside the avatar
  // and not inside it, because the avatar clips its content and would cut off a badge that sticks
  // out by 2.
  return (
    <View style={gaya.pita}>
      <Sentuh aria-label="Ganti foto profil" sibuk={uploading} onPress={onPressAvatar}>
        <View style={gaya.avatar}>
          {avatarUri && !fotoGagal ? (
            <CachedImage uri={avatarUri} accessibilityLabel="Foto profil" onError={saatFotoGagal} style={gaya.foto} />
          ) : (
            <Text variant="besar" warna="aksen">
              {inisial(user.name || user.email)}
            </Text>
          )}
          {uploading && (
            <View style={gaya.tirai}>
              <ActivityIndicator size="small" color={PUTIH} />
            </View>
          )}
        </View>
        <View style={gaya.kamera}>
          <Camera size={13} color={PUTIH} />
        </View>
      </Sentuh>
      <View style={gaya.teks}>
        <Text variant="judul" numberOfLines={1}>
          {user.name || KOSONG}
        </Text>
        <Text variant="isi" warna="redup" numberOfLines={1}>
          {user.email || KOSONG}
        </Text>
        <View style={gaya.tugas}>
          <Lencana nada="aksen" label={labelPeranTampil(user.role)} />
          <Text variant="keterangan" numberOfLines={1} style={gaya.unit}>
            {teksUnit(user)}
          </Text>
        </View>
      </View>
    </View>
  );
}

const SISI = 72;
/**
 * The as const keeps 'center' a literal type. As a plain string it wouldn't fit the style types
 * once spread into the styles below.
 */
const TENGAH = { alignItems: 'center', justifyContent: 'center' } as const;

/**
 * The avatar's overflow setting cuts both the photo and the upload veil to the circle. The photo
 * repeats SISI so that it fills the 72 by 72 frame exactly, and the badge's border has the band's
 * background colour, which makes it look like a gap around the badge.
 */
const gayaHero = buatGaya((palet) =>
  StyleSheet.create({
    pita: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.xl,
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing['2xl'],
      borderTopWidth: StyleSheet.hairlineWidth,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: palet.garisProfil,
      backgroundColor: palet.permukaan,
    },
    avatar: {
      ...TENGAH,
      width: SISI,
      height: SISI,
      borderRadius: radius.full,
      overflow: 'hidden',
      backgroundColor: palet.aksenTint,
    },
    foto: { width: SISI, height: SISI },
    tirai: { ...StyleSheet.absoluteFill, ...TENGAH, backgroundColor: TIRAI_AVATAR },
    kamera: {
      ...TENGAH,
      position: 'absolute',
      right: -2,
      bottom: -2,
      width: 26,
      height: 26,
      borderRadius: radius.full,
      borderWidth: 2,
      borderColor: palet.permukaan,
      backgroundColor: palet.aksenIsi,
    },
    teks: { flex: 1 },
    tugas: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginTop: spacing.sm },
    unit: { flex: 1 },
  }),
);
