import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { KolomIsian, type KolomIsianProps } from '@/shared/ui/BingkaiKolom';
import { jalankanAksi } from '@/shared/ui/jalankan-aksi';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { IsianLembar } from '@/shared/ui/sheet/IsianLembar';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { MIN_HURUF_ALASAN } from '../../aturan/mutasi';

/** What all sheets that manage a session are given. */
export interface KelolaProps<Hasil> {
  sesiId: string;
  /** The session's report code. Null until the server has given one. */
  kode: string | null;
  visible: boolean;
  onClose: () => void;
  /** Is called after `onClose`, once the change is stored. */
  onSelesai?: (hasil: Hasil) => void;
}

/** "Batalkan sesi IR-012?". */
export const judulTanya = (kata: string, kode: string | null): string => `${gabungTeks(' ', [kata, kode])}?`;

interface LembarKelolaProps<Hasil> extends Pick<KelolaProps<Hasil>, 'visible' | 'onClose' | 'onSelesai'> {
  judul: string;
  keterangan?: string;
  /** Asks for a reason. One that was typed and not sent is still there at the next opening. */
  alasan?: {
    placeholder: string;
    wajib: boolean;
    /** What stands there until somebody types. `onUbah` is told of each change. */
    awal?: string;
    onUbah?: (teks: string) => void;
  };
  tombol: string;
  bahaya?: boolean;
  /** False while something else is missing. */
  siap?: boolean;
  judulGagal: string;
  /** Gets the reason as it was typed. */
  aksi: (alasan: string) => Promise<Hasil>;
  /** Leads elsewhere, from under the button. */
  tautan?: { label: string; onPress: () => void };
  /** Stands above the reason. */
  children?: ReactNode | ((sibuk: boolean) => ReactNode);
}

/**
 * A sheet that changes a session. While that is being stored it stays open, and after a failure it still holds what was
 * typed.
 */
export function LembarKelola<Hasil>(props: LembarKelolaProps<Hasil>) {
  const { visible, judul, keterangan, alasan, tombol, bahaya, siap = true, tautan, children, onClose } = props;
  // The sheet is there long before it opens. Until somebody types, it follows what it begins with.
  const [diketik, setDiketik] = useState<string | null>(null);
  const teks = diketik ?? alasan?.awal ?? '';
  const { sibuk, mulai } = useSatuPerSatu(async () => {
    let hasil!: Hasil;
    const simpan = async () => {
      hasil = await props.aksi(teks);
    };
    if (!(await jalankanAksi(simpan, props.judulGagal))) return;
    setDiketik(null);
    onClose();
    props.onSelesai?.(hasil);
  });
  const kurang = alasan?.wajib && teks.trim().length < MIN_HURUF_ALASAN;
  return (
    <BottomSheet visible={visible} onClose={() => !sibuk && onClose()} borderRadius={20} keyboardAvoidance>
      <KepalaLembar judul={judul} />
      <IsianLembar>
        {keterangan ? (
          <Text variant="isi" warna="sekunder">
            {keterangan}
          </Text>
        ) : null}
        {typeof children === 'function' ? children(sibuk) : children}
        {alasan && (
          <KolomCatatan
            placeholder={alasan.placeholder}
            value={teks}
            onChangeText={(baru) => {
              setDiketik(baru);
              alasan.onUbah?.(baru);
            }}
            editable={!sibuk}
          />
        )}
      </IsianLembar>
      <View style={gaya.kaki}>
        <Tombol
          label={tombol}
          nada={bahaya ? 'bahaya' : 'aksen'}
          disabled={kurang || !siap}
          sibuk={sibuk}
          onPress={() => void mulai()}
        />
        {tautan && <Tombol {...tautan} rupa="polos" nada="bahaya" disabled={sibuk} />}
      </View>
    </BottomSheet>
  );
}

/** A reason or a note of several lines. */
export function KolomCatatan(props: KolomIsianProps & { placeholder: string }) {
  return <KolomIsian aria-label={props.placeholder} multiline maxLength={1000} {...props} />;
}

const gaya = StyleSheet.create({
  kaki: { gap: spacing.sm, paddingTop: spacing.lg, paddingHorizontal: spacing.xl },
});
