import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import { View } from 'react-native';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { labelJenisWo } from '../jenis';
import type { DetailWorkOrder } from '../rekaman';
import type { TautanWo } from '../tautan';
import { potongCatatan } from '../teks';
import { KabarDilaporkan } from './KabarDilaporkan';

const PANJANG_CATATAN = 160;

interface Props {
  /** The work order that the report will name. */
  tautan: TautanWo | null;
  /** The one that the form was begun from, as it was just read. */
  wo: DetailWorkOrder | null;
}

/** Names the work order that a form answers, and says when that is no longer open. It draws nothing in any other form. */
export function BannerWorkOrder({ tautan, wo }: Props) {
  const { aksenGaris } = useWarna();
  if (!tautan) return null;
  const { kode, modul, kodeGardu, namaGardu, catatan } = tautan;
  return (
    <View role="summary" style={{ gap: spacing.md }}>
      <KotakPesan
        nada="aksen"
        Icon={ClipboardList}
        style={{ borderWidth: 1, borderColor: aksenGaris }}
        judul={`Dari Work Order ${kode ?? '(rincian belum tersimpan di HP)'}`}
      >
        <Text variant="keterangan" warna="sekunder" numberOfLines={1}>
          {gabungTeks(' · ', [labelJenisWo(modul), kodeGardu, namaGardu])}
        </Text>
        {catatan && (
          <Text variant="keterangan" warna="teks" numberOfLines={3}>
            {`Catatan TL: ${potongCatatan(catatan, PANJANG_CATATAN)}`}
          </Text>
        )}
      </KotakPesan>
      {wo?.id === tautan.id && <KabarDilaporkan {...wo} />}
    </View>
  );
}
