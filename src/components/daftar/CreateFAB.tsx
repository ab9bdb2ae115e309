import { router, type Href } from 'expo-router';
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { canCreateInModule, type ModuleKey } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { teksDiSolid } from '@/shared/ui/kontras';
import type { Palet } from '@/shared/ui/palet';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { BAYANGAN_MENGAMBANG } from '@/shared/ui/warna';

interface Props {
  /** Names the right to create. */
  moduleKey: ModuleKey;
  accent?: string;
  offsetBottom?: number;
  /** Makes the button a pill with this text, unless it is `ringkas`. */
  label?: string;
  ringkas?: boolean;
  /** Instead of the role's right. */
  boleh?: boolean;
  /** The form. */
  href?: Href;
  /** Instead of a form. */
  onPress?: () => void;
}

/** The fill colour for an accent. The dark theme's accents are too light for a fill, so each is replaced by a darker one. */
export function warnaIsi(accent: string | undefined, palet: Palet): string {
  if (!accent) return palet.aksenIsi;
  if (!palet.gelap) return accent;
  const kembaran = {
    [palet.aksen]: palet.aksenIsi,
    [palet.bahaya]: palet.bahayaIsi,
    [palet.ok]: palet.okIsi,
    [palet.hijau[600]]: palet.okIsi,
    [palet.info]: palet.infoIsi,
    [palet.sorot]: palet.sorotIsi,
  };
  return kembaran[accent] ?? accent;
}

/** The floating button that starts a new record, for those who may. */
export function CreateFAB({ moduleKey, accent, offsetBottom = 0, label, ringkas, boleh, href, onPress }: Props) {
  const palet = useWarna();
  const { bottom } = useSafeAreaInsets();
  const berhak = useAuth(({ user }) => canCreateInModule(user?.role, moduleKey));
  if (!(boleh ?? berhak)) return null;

  const buka = onPress ?? (href && (() => router.push(href)));
  const isi = warnaIsi(accent, palet);
  const color = teksDiSolid(isi, palet.gelap);
  return (
    <Sentuh
      aria-label={label ?? 'Buat baru'}
      disabled={!buka}
      onPress={buka ? () => buka() : undefined}
      style={[gaya.tombol, { bottom: bottom + spacing.xl + offsetBottom, backgroundColor: isi }]}
    >
      <Plus size={24} strokeWidth={2.4} color={color} />
      {label && !ringkas ? (
        <Text variant="subjudul" numberOfLines={1} style={[gaya.label, { color }]}>
          {label}
        </Text>
      ) : null}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  tombol: {
    position: 'absolute',
    right: spacing.xl,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    height: 56,
    paddingHorizontal: spacing.xl,
    borderRadius: radius.full,
    boxShadow: BAYANGAN_MENGAMBANG,
  },
  label: { paddingRight: spacing.xs },
});
