import FileClock from 'lucide-react-native/icons/file-clock';
import { StyleSheet, View } from 'react-native';

import type { DraftModuleKey } from '@/shared/form/draft-id';
import { draftTime } from '@/shared/form/draft-list';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { radius, spacing } from '@/shared/ui/token';
import { useSekarang } from '@/shared/util/use-sekarang';

import { BarisDraf } from './BarisDraf';
import { useDaftarDraf } from './use-daftar-draf';

interface DraftListModalProps {
  visible: boolean;
  onClose: () => void;
  /** Gets the draft's id. The sheet doesn't close by itself. */
  onSelect: (draftId: string) => void;
  moduleKey: DraftModuleKey;
  userId: string | null;
  accent?: string;
  title?: string;
}

/**
 * The drafts of one module, to pick one from. Its trash buttons delete without asking.
 * @public The app itself doesn't call it.
 */
export function DraftListModal({
  visible,
  onClose,
  onSelect,
  moduleKey,
  userId,
  accent,
  title = 'Draft',
}: DraftListModalProps) {
  const { aksen } = useWarna();
  const { seksi, total, hapus } = useDaftarDraf({ visible, userId, hanya: moduleKey });
  const sekarang = useSekarang();
  const warna = accent ?? aksen;
  return (
    <BottomSheet visible={visible} onClose={onClose} maxHeightPct="80%" dragToClose="anywhere">
      <KepalaLembar
        awal={
          <View style={[gaya.lambang, { backgroundColor: `${warna}15` }]}>
            <FileClock size={20} color={warna} />
          </View>
        }
        judul={`Draft ${title}`}
        keterangan={`${total} draft belum di-submit`}
        onTutup={onClose}
      />
      <SheetScrollView style={gaya.gulir} contentContainerStyle={gaya.isi}>
        {seksi === null && <KeadaanMemuat />}
        {seksi?.length === 0 && <KeadaanKosong pesan="Belum ada draft tersimpan" />}
        {seksi?.[0]?.drafts.map((draft) => (
          <BarisDraf
            key={draft.id}
            draft={draft}
            judul={draft.title}
            umur={draftTime(draft.savedAt, sekarang)}
            sisiFoto={48}
            onBuka={() => onSelect(draft.id)}
            onHapus={() => void hapus(moduleKey, draft.id)}
          />
        ))}
      </SheetScrollView>
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  lambang: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: radius.lg },
  gulir: { maxHeight: 480 },
  isi: { gap: spacing.md, paddingHorizontal: spacing.xl },
});
