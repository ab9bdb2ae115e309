/*
 * Lays out a floating bar with a glass background, a logo, two or three lines of text and up to
 * three buttons. It holds no state: texts, counts and handlers arrive as props, and a button
 * without its handler isn't rendered. The distance from the top follows the safe area, while the
 * other measures are fixed in the styles.
 */
import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { SyncPendingCount } from '@/shared/sync/pending-count';
import { jarakAtasTopBar } from '@/shared/ui/jarak-atas';
import { KacaBilah, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { Logo } from '@/shared/ui/Logo';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';

import { BAYANGAN_BILAH } from '../../warna';
import { SyncStatusButton } from './SyncStatusButton';
import { SISI_TOMBOL_BILAH, TombolBilah, TombolNotifikasi } from './TombolBilah';

/**
 * A minimum, not a fixed height: larger text can still stretch the bar.
 */
export const TINGGI_TOP_BAR = 52;

interface TopBarProps {
  greeting: string;
  userName: string;
  /**
   * When absent or empty, neither the separator nor the third line appears.
   */
  userMeta?: string;
  /** Puts the meta text behind the greeting instead of on a third line. */
  satuBarisMeta?: boolean;
  /** Each button shows only with its handler. */
  onSyncPress?: () => void;
  /**
   * Without counts the sync button stays away, even if its handler is given.
   */
  syncCounts?: SyncPendingCount;
  online?: boolean;
  onNotifPress?: () => void;
  notifCount?: number;
  onPeriodPress?: () => void;
  periodLabel?: string;
}

/** The bar that floats at the top of the first screen. */
export function TopBar({ greeting, userName, userMeta, satuBarisMeta = false, ...aksi }: TopBarProps) {
  // The optional props get their defaults here. The handlers have none, since a missing handler is
  // what hides its button.
  const {
    onSyncPress,
    syncCounts,
    online = true,
    onNotifPress,
    notifCount = 0,
    onPeriodPress,
    periodLabel = '',
  } = aksi;
  // The inset differs by device and is known only at render, so it can't be part of the static
  // styles.
  const top = jarakAtasTopBar(useSafeAreaInsets().top);
  return (
    <View style={[gaya.bilah, { top }]}>
      <KacaBilah radius={RADIUS_MENGAMBANG} />
      <View>
        <Logo.Mark width={32} height={32} />
      </View>
      <View style={gaya.teks}>
        <BarisKecil teks={satuBarisMeta && userMeta ? `${greeting} · ${userMeta}` : greeting} />
        <Text variant="label" numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.85} style={gaya.nama}>
          {userName}
        </Text>
        {!satuBarisMeta && userMeta ? <BarisKecil teks={userMeta} /> : null}
      </View>
      {onSyncPress && syncCounts && (
        <SyncStatusButton counts={syncCounts} online={online} onPress={onSyncPress} size={SISI_TOMBOL_BILAH} />
      )}
      {onNotifPress && <TombolNotifikasi jumlah={notifCount} onPress={onNotifPress} />}
      {onPeriodPress && (
        <TombolBilah Icon={CalendarClock} label={`Filter periode: ${periodLabel}`} onPress={onPeriodPress} />
      )}
    </View>
  );
}

/**
 * Small pale text, cut off after one line. The greeting uses it, and so does the meta text when it
 * has its own line.
 */
function BarisKecil({ teks }: { teks: string }) {
  return (
    <Text warna="sekunderLembut" numberOfLines={1} style={gaya.kecil}>
      {teks}
    </Text>
  );
}

const gaya = StyleSheet.create({
  bilah: {
    position: 'absolute',
    left: 12,
    right: 12,
    minHeight: TINGGI_TOP_BAR,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderRadius: RADIUS_MENGAMBANG,
    boxShadow: BAYANGAN_BILAH,
  },
  teks: { flex: 1 },
  kecil: { fontSize: fontSize.badge, lineHeight: 14, fontWeight: '500' },
  nama: { fontSize: fontSize.name, fontWeight: '700' },
});
