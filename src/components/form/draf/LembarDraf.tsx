import { router } from 'expo-router';
import Activity from 'lucide-react-native/icons/activity';
import Axe from 'lucide-react-native/icons/axe';
import Building from 'lucide-react-native/icons/building';
import Cable from 'lucide-react-native/icons/cable';
import FileClock from 'lucide-react-native/icons/file-clock';
import Ruler from 'lucide-react-native/icons/ruler';
import Scale from 'lucide-react-native/icons/scale';
import TreePine from 'lucide-react-native/icons/tree-pine';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Zap from 'lucide-react-native/icons/zap';
import { StyleSheet, View } from 'react-native';

import type { FormDraft } from '@/shared/form/draft';
import type { DraftModuleKey } from '@/shared/form/draft-id';
import { draftAge } from '@/shared/form/draft-list';
import { NAMA_LAPORAN } from '@/shared/schemas/modul';
import { UbinIkon } from '@/shared/ui/BarisItem';
import { showDialog } from '@/shared/ui/dialog/dialog';
import type { Ikon } from '@/shared/ui/ikon';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { useSekarang } from '@/shared/util/use-sekarang';

import { BarisDraf } from './BarisDraf';
import { useDaftarDraf, type SeksiDraf } from './use-daftar-draf';
import { warnaModul } from './warna';

const IKON: Record<DraftModuleKey, Ikon> = {
  'eksekusi-row': TreePine,
  'eksekusi-p0': Zap,
  'kms-row': Ruler,
  'penebangan-ekstra': Axe,
  'pemeliharaan-gardu': Building,
  'pemeliharaan-jtmr': Cable,
  'pengukuran-gardu': Activity,
  'penyeimbangan-gardu': Scale,
  temuan: TriangleAlert,
};

const LABEL: Readonly<Record<DraftModuleKey, string>> = {
  ...NAMA_LAPORAN,
  'kms-row': 'Laporan KMS ROW',
  temuan: 'Temuan',
};

/** The form opens when the sheet has begun to close. */
const JEDA_BUKA_MS = 120;

export interface LembarDrafProps {
  visible: boolean;
  onClose: () => void;
  userId: string | null;
}

/** All of a user's drafts, by module. */
export function LembarDraf({ visible, onClose, userId }: LembarDrafProps) {
  const { seksi, total, hapus } = useDaftarDraf({ visible, userId });
  const sekarang = useSekarang();

  const buka = (modul: DraftModuleKey, { id }: FormDraft) => {
    onClose();
    setTimeout(() => router.navigate(`/${modul}/create?draftId=${encodeURIComponent(id)}`), JEDA_BUKA_MS);
  };
  // An empty list has nothing more to offer, and who opened it counts the drafts anew once it closes.
  const hapusLalu = async (modul: DraftModuleKey, id: string) => {
    if ((await hapus(modul, id)) === 0) onClose();
  };
  const tanyaHapus = (modul: DraftModuleKey, { id, title }: FormDraft) =>
    showDialog('Hapus draft?', `"${title}" akan dihapus permanen.`, [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Hapus', kind: 'destructive', onPress: () => void hapusLalu(modul, id) },
    ]);

  const jumlah =
    total > 0 ? `${total} draft belum dikirim` : 'Belum ada draft. Draft otomatis tersimpan saat form Simpan Draft.';
  return (
    <BottomSheet visible={visible} onClose={onClose} dragToClose="anywhere">
      <KepalaLembar
        awal={<UbinIkon Icon={FileClock} sisi={40} bulat />}
        judul="Draft Tersimpan"
        keterangan={seksi ? jumlah : 'Memuat…'}
        onTutup={onClose}
      />
      {seksi === null && <KeadaanMemuat />}
      {seksi?.length === 0 && <KeadaanKosong Icon={FileClock} pesan="Tidak ada draft" />}
      {total > 0 && (
        <SheetScrollView style={gaya.gulir} contentContainerStyle={gaya.isi}>
          {seksi?.map(({ modul, drafts }) => (
            <View key={modul} style={gaya.seksi}>
              <KepalaSeksi modul={modul} drafts={drafts} />
              {drafts.map((draft) => (
                <BarisDraf
                  key={draft.id}
                  draft={draft}
                  judul={draft.title || 'Untitled draft'}
                  umur={draftAge(draft.savedAt, sekarang)}
                  sisiFoto={44}
                  onBuka={() => buka(modul, draft)}
                  onHapus={() => tanyaHapus(modul, draft)}
                />
              ))}
            </View>
          ))}
        </SheetScrollView>
      )}
    </BottomSheet>
  );
}

function KepalaSeksi({ modul, drafts }: SeksiDraf) {
  const Icon = IKON[modul];
  const { ikon, latar } = warnaModul(modul, useWarna());
  return (
    <View style={gaya.kepala}>
      <View style={[gaya.lambang, { backgroundColor: latar }]}>
        <Icon size={14} color={ikon} />
      </View>
      <Text variant="rubrik" role="heading" style={gaya.label}>
        {LABEL[modul].toUpperCase()}
      </Text>
      <Text variant="rubrik">{drafts.length}</Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  gulir: { maxHeight: 460 },
  isi: { gap: spacing.xl, paddingHorizontal: spacing.xl, paddingTop: spacing.md },
  seksi: { gap: spacing.md },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  lambang: { width: 26, height: 26, alignItems: 'center', justifyContent: 'center', borderRadius: radius.full },
  label: { flex: 1 },
});
