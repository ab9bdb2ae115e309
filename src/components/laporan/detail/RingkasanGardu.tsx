import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { Text } from '@/shared/ui/Text';
import type { PlainObject } from '@/shared/util/json';
import { teksAtauKosong } from '@/shared/util/nilai';
import { gabungTeks } from '@/shared/util/teks';

const positif = (nilai: unknown, satuan = '') => (typeof nilai === 'number' && nilai > 0 ? `${nilai}${satuan}` : '');

function selGardu(info: PlainObject) {
  return {
    Status: gabungTeks(' · ', [teksAtauKosong(info.statusGardu), teksAtauKosong(info.statusOperasi)]),
    SSOT: positif(info.ssotNumber),
    Penyulang: teksAtauKosong(info.penyulang),
    Zona: teksAtauKosong(info.zona),
    Segmen: teksAtauKosong(info.segmen),
    Kapasitas: positif(info.kapasitas, ' kVA'),
    Fasa: positif(info.fasa),
    Tahun: teksAtauKosong(info.tahun),
    Jenis: teksAtauKosong(info.jenis),
    Merk: teksAtauKosong(info.merk),
    Tap: teksAtauKosong(info.tap),
    Owner: teksAtauKosong(info.owner),
    'No. seri': teksAtauKosong(info.noSeriTrafo),
  };
}

export type LabelSelGardu = keyof ReturnType<typeof selGardu>;

interface RingkasanGarduProps {
  kodeGardu: string | null | undefined;
  namaGardu: string | null | undefined;
  /** The report's copy of the substation. Null for a report that names none: then only its note is shown. */
  info: PlainObject | null;
  keterangan: string | null | undefined;
  /** The cells that come before the others. */
  didahulukan?: readonly LabelSelGardu[];
}

/** The substation of a report as it was when the report was made, and the report's note. */
export function RingkasanGardu({ kodeGardu, namaGardu, info, keterangan, didahulukan = [] }: RingkasanGarduProps) {
  if (!info && !keterangan) return null;
  const sel = selGardu(info ?? {});
  const terisi = [...new Set([...didahulukan, ...(Object.keys(sel) as LabelSelGardu[])])].filter((label) => sel[label]);
  const adaIsi = terisi.length > 0 || !!keterangan;
  const unit = gabungTeks(' · ', [...new Set([info?.up3, info?.ulp, info?.subUlp].map(teksAtauKosong))]);
  return (
    <KartuDetail>
      {info && (
        <View style={gaya.kepala}>
          <Text variant="judul" numberOfLines={1}>
            {kodeGardu || '—'}
          </Text>
          {namaGardu && namaGardu !== kodeGardu ? (
            <Text variant="isi" warna="sekunder" numberOfLines={1}>
              {namaGardu}
            </Text>
          ) : null}
          {unit ? <Text variant="keterangan">{unit}</Text> : null}
        </View>
      )}
      {info && adaIsi && <GarisDetail />}
      {adaIsi && (
        <KisiData>
          {terisi.map((label) => (
            <SelData key={label} label={label} nilai={sel[label]} />
          ))}
          <SelData label="Keterangan" nilai={keterangan} penuh />
        </KisiData>
      )}
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({ kepala: { gap: 2 } });
