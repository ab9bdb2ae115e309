import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ImageIcon from 'lucide-react-native/icons/image';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import type { FormDraft } from '@/shared/form/draft';
import { extractFirstPhoto } from '@/shared/form/draft-list';
import { UbinIkon } from '@/shared/ui/BarisItem';
import { Kartu } from '@/shared/ui/Kartu';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

interface BarisDrafProps {
  draft: FormDraft;
  judul: string;
  umur: string;
  sisiFoto: number;
  onBuka: () => void;
  onHapus: () => void;
}

export function BarisDraf({ draft, judul, umur, sisiFoto, onBuka, onHapus }: BarisDrafProps) {
  const { pudar } = useWarna();
  const foto = extractFirstPhoto(draft.data);
  return (
    <Kartu style={gaya.kartu}>
      {foto ? (
        <CachedImage uri={foto} style={[gaya.foto, { width: sisiFoto, height: sisiFoto }]} />
      ) : (
        <UbinIkon Icon={ImageIcon} nada="netral" sisi={sisiFoto} />
      )}
      <Sentuh onPress={onBuka} style={gaya.teks}>
        <Text variant="label" numberOfLines={1}>
          {judul}
        </Text>
        <Text variant="keterangan">{`Disimpan ${umur}`}</Text>
      </Sentuh>
      <TombolIkon
        Icon={Trash2}
        label={`Hapus draft ${judul}`}
        nada="bahaya"
        rupa="lembut"
        sisi={36}
        ukuranIkon={17}
        onPress={onHapus}
      />
      <TombolIkon Icon={ChevronRight} label={`Buka draft ${judul}`} warna={pudar} onPress={onBuka} style={gaya.panah} />
    </Kartu>
  );
}

const gaya = StyleSheet.create({
  kartu: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  foto: { borderRadius: radius.lg },
  teks: { flex: 1, justifyContent: 'center' },
  panah: { marginLeft: -spacing.xs, marginRight: -spacing.md },
});
