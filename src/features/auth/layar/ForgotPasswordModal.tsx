import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useHoldPage } from '@/platform/page-leave';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaIsian } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';

import { LangkahAkun } from '../bagian/lupa-password/LangkahAkun';
import { LangkahKode } from '../bagian/lupa-password/LangkahKode';
import { LangkahPassword } from '../bagian/lupa-password/LangkahPassword';
import { LangkahSelesai } from '../bagian/lupa-password/LangkahSelesai';
import type { Langkah } from '../lupa-password';
import { type AlurReset, useLupaPassword } from '../use-lupa-password';

interface ForgotPasswordModalProps {
  visible: boolean;
  initialEmail?: string;
  /** `diperbarui`: the account has a new password. */
  onClose: (diperbarui: boolean) => void;
}

/** Starts afresh each time it opens, and when `initialEmail` changes while it is open. */
export function ForgotPasswordModal({ visible, initialEmail = '', onClose }: ForgotPasswordModalProps) {
  const untuk = visible ? initialEmail : null;
  const [pembukaan, setPembukaan] = useState<{ ke: number; untuk: string | null }>({ ke: 0, untuk: null });
  if (pembukaan.untuk !== untuk) setPembukaan({ ke: pembukaan.ke + (visible ? 1 : 0), untuk });
  return <LembarReset key={pembukaan.ke} visible={visible} initialEmail={initialEmail} onClose={onClose} />;
}

function LembarReset({ visible, initialEmail, onClose }: Required<ForgotPasswordModalProps>) {
  const alur = useLupaPassword(initialEmail);
  const tutup = () => {
    if (!alur.sibuk) onClose(alur.langkah === 'done');
  };
  // Who comes back from WhatsApp with the code easily taps beside the sheet, and another code counts towards the hour's limit.
  const adaKode = visible && (alur.langkah === 'otp' || alur.langkah === 'password');
  // The page before the app is one step back in a browser, which asks first.
  useHoldPage(adaKode, null);

  return (
    <BottomSheet visible={visible} onClose={() => adaKode || tutup()} maxHeightPct="100%" keyboardAvoidance>
      <KepalaIsian judul="Lupa Password" sibuk={alur.sibuk} onBatal={tutup} />
      {alur.langkah !== 'done' && <Kemajuan langkah={alur.langkah} />}
      <IsiLangkah alur={alur} onClose={tutup} />
    </BottomSheet>
  );
}

function IsiLangkah({ alur, onClose }: { alur: AlurReset; onClose: () => void }) {
  switch (alur.langkah) {
    case 'identifier':
      return <LangkahAkun alur={alur} />;
    case 'otp':
      return <LangkahKode alur={alur} />;
    case 'password':
      return <LangkahPassword alur={alur} />;
    case 'done':
      return <LangkahSelesai onClose={onClose} />;
    default:
      return alur.langkah satisfies never;
  }
}

const URUTAN = ['identifier', 'otp', 'password'] satisfies Langkah[];

function Kemajuan({ langkah }: { langkah: (typeof URUTAN)[number] }) {
  const kini = URUTAN.indexOf(langkah);
  const { aksen, garis } = useWarna();
  return (
    <View accessible accessibilityLabel={`Langkah ${kini + 1} dari ${URUTAN.length}`} style={gaya.kemajuan}>
      {URUTAN.map((nama, ke) => (
        <View key={nama} style={[gaya.ruas, { backgroundColor: ke <= kini ? aksen : garis }]} />
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  kemajuan: { flexDirection: 'row', gap: 6, marginTop: 4, marginBottom: 4, marginHorizontal: 20 },
  ruas: { flex: 1, height: 4, borderRadius: 2 },
});
