import Check from 'lucide-react-native/icons/check';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { useLamaBaca } from '@/shared/ui/lama-baca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { TERKIRIM_NANTI } from '../../antrean/teks';
import { useDitunggu } from '../../antrean/use-ditunggu';
import { BAYANGAN_FOKUS, LENCANA_TOAST, warnaPermukaanFokus } from '../../warna';

const LAMA_TOAST_MS = 5000;

interface ToastKirimProps {
  pesan: string;
  /** Follows the queue, which reads again after the report was saved. */
  sisaTugas?: number;
  onTutup: () => void;
}

/** Says that a form has saved its report. Give it a new key with each message. */
export function ToastKirim({ pesan, sisaTugas, onTutup }: ToastKirimProps) {
  const palet = useWarna();
  const lama = useLamaBaca(LAMA_TOAST_MS);
  const ditunggu = useDitunggu();
  useEffect(() => {
    const jeda = setTimeout(onTutup, lama);
    return () => clearTimeout(jeda);
  }, [onTutup, lama]);
  return (
    <View role="alert" aria-live="polite">
      <Sentuh onPress={onTutup} style={[gaya.toast, { backgroundColor: warnaPermukaanFokus(palet).toast }]}>
        <View style={gaya.lencana}>
          <Check size={18} strokeWidth={3} color={palet.teksDiAksen} />
        </View>
        <View style={gaya.teks}>
          <Text variant="subjudul" warna="teksDiAksen" numberOfLines={2}>
            {pesan}
          </Text>
          <Text variant="keterangan" warna="teksDiAksen">
            {TERKIRIM_NANTI[ditunggu]}
            {sisaTugas === undefined ? '' : ` · sisa ${sisaTugas} tugas`}
          </Text>
        </View>
      </Sentuh>
    </View>
  );
}

const gaya = StyleSheet.create({
  toast: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    padding: spacing.lg,
    borderRadius: RADIUS_MENGAMBANG,
    boxShadow: BAYANGAN_FOKUS,
  },
  lencana: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 17,
    backgroundColor: LENCANA_TOAST,
  },
  teks: { flex: 1 },
});
