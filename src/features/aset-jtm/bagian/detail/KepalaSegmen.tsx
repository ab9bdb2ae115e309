import { JudulRekaman } from '@/components/detail/JudulRekaman';

import { denganSebutan, formatPanjang, rangkai } from '../../format';
import type { JtmLine } from '../../rekaman';
import type { JtmSegmenDetail } from '../../rekaman-segmen';
import { warnaStatusOperasi } from '../../warna';

interface JudulSegmenProps {
  /** The name to show until a record has come. */
  nama?: string;
  segmen?: JtmLine | JtmSegmenDetail;
}

export function JudulSegmen({ nama, segmen }: JudulSegmenProps) {
  const panjang = segmen?.panjangMeter ?? 0;
  const status = segmen?.statusOperasi?.trim();
  return (
    <JudulRekaman
      judul={denganSebutan('Segmen', segmen?.segmen ?? nama)}
      sementara="Detail Segmen"
      imbuhan={panjang > 0 ? formatPanjang(panjang) : null}
      status={status?.toUpperCase()}
      warnaStatus={warnaStatusOperasi(status)}
      keterangan={rangkai([segmen?.penyulang, denganSebutan('Zona', segmen?.zona)])}
    />
  );
}
