import type { LucideIcon } from 'lucide-react-native';
import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';

interface AksiProps {
  onPress: () => void;
  memuat?: boolean;
  disabled?: boolean;
}

interface TombolAksiKoordinatProps extends AksiProps {
  Icon: LucideIcon;
  label: string;
  /** What it does, for whoever can't see it. */
  keterangan: string;
}

/** A small pill for the header of a form's section. */
export function TombolAksiKoordinat({
  Icon,
  label,
  keterangan,
  onPress,
  memuat = false,
  disabled = false,
}: TombolAksiKoordinatProps) {
  const palet = useWarna();
  const gaya = gayaAksi(palet);
  const mati = memuat || disabled;
  return (
    <Pressable
      role="button"
      aria-label={keterangan}
      aria-disabled={mati}
      aria-busy={memuat}
      disabled={mati}
      onPress={onPress}
      style={({ pressed }) => [gaya.sentuh, pressed && gaya.ditekan, disabled && !memuat && gaya.redup]}
    >
      <View style={gaya.pil}>
        {memuat ? (
          <ActivityIndicator size={14} color={palet.aksen} />
        ) : (
          <Icon size={14} strokeWidth={2.4} color={palet.aksen} />
        )}
        <Text style={gaya.label}>{label}</Text>
      </View>
    </Pressable>
  );
}

export function TombolGpsSaatIni(props: AksiProps) {
  return <TombolAksiKoordinat Icon={LocateFixed} label="GPS Saat Ini" keterangan="Pakai GPS saat ini" {...props} />;
}

const gayaAksi = buatGaya((palet) =>
  StyleSheet.create({
    // Taller than the pill for gloves, without room of its own in the header. A browser knows no `hitSlop`.
    sentuh: { minHeight: 48, marginVertical: -8, justifyContent: 'center' },
    ditekan: { opacity: 0.7 },
    redup: { opacity: 0.45 },
    pil: {
      minHeight: 32,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingHorizontal: 12,
      borderWidth: 1,
      borderRadius: radius.pill,
      borderColor: palet.aksenGaris,
      backgroundColor: palet.aksenTint,
    },
    label: { fontSize: 12.5, fontWeight: '700', color: palet.aksen },
  }),
);
