import Camera from 'lucide-react-native/icons/camera';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import FileCheck from 'lucide-react-native/icons/file-check';
import { Fragment, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import type { TindakanNotifikasi } from '../rekaman';
import { batasiAngka } from '../teks';
import { WARNA_UBIN } from '../warna';
import { AWAL_TEKS, gayaKerangka, JudulSeksi, TitikBelum, Ubin, type Rupa } from './Kerangka';

const RUPA: Record<TindakanNotifikasi['key'], Rupa> = {
  persetujuan: { Icon: FileCheck, ...WARNA_UBIN.hijau },
  eviden_gangguan: { Icon: Camera, ...WARNA_UBIN.kuning },
  wo_baru: { Icon: ClipboardList, ...WARNA_UBIN.biru },
};

type OnBuka = (tautan: string) => void;

/** The work that waits for the user. At most one of its entries is open. */
export function KartuTindakan({ rows, onBuka }: { rows: readonly TindakanNotifikasi[]; onBuka: OnBuka }) {
  const kerangka = gayaKerangka(useWarna());
  const [terbuka, setTerbuka] = useState<string | null>(null);
  const jumlah = rows.reduce((semua, baris) => semua + baris.jumlah, 0);
  return (
    <>
      <JudulSeksi judul={`Perlu tindakan Anda · ${batasiAngka(jumlah, 999)}`} />
      <View style={[kerangka.kartu, kerangka.atas, kerangka.bawah]}>
        {rows.map((baris, ke) => (
          <Fragment key={baris.key}>
            {ke > 0 && <View style={kerangka.garis} />}
            <Tindakan
              baris={baris}
              terbuka={terbuka === baris.key}
              onAlih={() => setTerbuka(terbuka === baris.key ? null : baris.key)}
              onBuka={onBuka}
            />
          </Fragment>
        ))}
      </View>
    </>
  );
}

interface TindakanProps {
  baris: TindakanNotifikasi;
  terbuka: boolean;
  onAlih: () => void;
  onBuka: OnBuka;
}

function Tindakan({ baris: { key, judul, keterangan, deepLink, rincian }, terbuka, onAlih, onBuka }: TindakanProps) {
  const palet = useWarna();
  const kerangka = gayaKerangka(palet);
  const bercabang = deepLink === null && rincian.length > 1;
  const tautan = deepLink ?? rincian[0]?.deepLink;
  const PanahCabang = terbuka ? ChevronUp : ChevronDown;
  const Panah = bercabang ? PanahCabang : ChevronRight;
  return (
    <>
      <Sentuh
        aria-label={gabungTeks('. ', [judul, keterangan])}
        aria-expanded={bercabang ? terbuka : undefined}
        onPress={bercabang ? onAlih : () => tautan && onBuka(tautan)}
        style={kerangka.baris}
      >
        <TitikBelum belum={false} />
        <Ubin rupa={RUPA[key]} />
        <View style={kerangka.teks}>
          <Text variant="isi" numberOfLines={1} mengecil style={kerangka.tebal}>
            {judul}
          </Text>
          {keterangan && (
            <Text variant="keterangan" numberOfLines={1}>
              {keterangan}
            </Text>
          )}
        </View>
        <Panah size={18} color={palet.redup} />
      </Sentuh>
      {bercabang &&
        terbuka &&
        rincian.map((satu) => (
          <Sentuh
            key={satu.label + satu.deepLink}
            aria-label={`${satu.label}, ${satu.jumlah}`}
            onPress={() => onBuka(satu.deepLink)}
            style={gaya.rincian}
          >
            <Text variant="isi" warna="sekunder" numberOfLines={1} style={kerangka.teks}>
              {satu.label}
            </Text>
            <Text variant="isi" style={gaya.jumlah}>
              {satu.jumlah}
            </Text>
            <ChevronRight size={15} color={palet.pudar} />
          </Sentuh>
        ))}
    </>
  );
}

const gaya = StyleSheet.create({
  rincian: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingLeft: AWAL_TEKS,
    paddingRight: spacing.xl,
  },
  jumlah: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
