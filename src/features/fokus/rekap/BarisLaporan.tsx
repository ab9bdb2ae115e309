import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ImageOff from 'lucide-react-native/icons/image-off';
import { View } from 'react-native';

import { useLayarSempit } from '@/components/daftar/ukuran';
import { CachedImage } from '@/components/foto/CachedImage';
import type { Ikon } from '@/shared/ui/ikon';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { gabungTeks } from '@/shared/util/teks';

import { gayaFokus } from '../bagian/gaya';
import { useLaporIntip } from '../bagian/lembar/konteks';
import { warnaFokusTema, warnaKeadaanTema } from '../warna';

export interface BarisLaporanProps {
  foto: string | null;
  /** Stands in the photo's place when there is none. */
  Ikon?: Ikon;
  jam: string | null;
  judul: string;
  keadaan: string;
  /** The state's colour in the light theme. */
  warnaKeadaan: string;
  info: string | null;
  lokasi: string | null;
  label: string;
  onTekan: () => void;
  /** The first row of the sheet. */
  pertama?: boolean;
  awalKelompok: boolean;
  terakhir: boolean;
}

/** A report or a draft in today's recap. */
export function BarisLaporan(props: BarisLaporanProps) {
  const {
    foto,
    Ikon = ImageOff,
    jam,
    judul,
    keadaan,
    warnaKeadaan,
    info,
    lokasi,
    label,
    onTekan,
    pertama = false,
    awalKelompok,
    terakhir,
  } = props;
  const palet = useWarna();
  const gaya = gayaFokus(palet);
  const laporIntip = useLaporIntip();
  const sempit = useLayarSempit();
  return (
    <View
      onLayout={pertama ? laporIntip : undefined}
      style={[gaya.kelompok, awalKelompok && gaya.kelompokAwal, terakhir && gaya.kelompokAkhir]}
    >
      <Sentuh aria-label={label} onPress={onTekan} style={[gaya.baris, sempit && gaya.barisRapat]}>
        {foto ? (
          <CachedImage uri={foto} style={gaya.fotoBaris} />
        ) : (
          <View style={gaya.tanpaFoto}>
            <Ikon size={18} color={warnaFokusTema(palet).abu} />
          </View>
        )}
        <View style={gaya.teksBaris}>
          <Text variant="isi" numberOfLines={1} style={gaya.tebal}>
            {judul}
          </Text>
          <View style={gaya.barisKeadaan}>
            <View style={[gaya.statusTitik, { backgroundColor: warnaKeadaan }]} />
            <Text variant="keterangan" numberOfLines={1} style={gaya.menyusut}>
              <Text style={[gaya.tebal, { color: warnaKeadaanTema(warnaKeadaan, palet) }]}>{keadaan}</Text>
              {gabungTeks('', [jam && ` · ${jam}`, info && ` · ${info}`])}
            </Text>
          </View>
          {lokasi ? (
            <Text variant="keterangan" numberOfLines={1}>
              {lokasi}
            </Text>
          ) : null}
        </View>
        <ChevronRight size={18} color={palet.pudar} />
      </Sentuh>
      {!terakhir && <View style={gaya.pemisah} />}
    </View>
  );
}
