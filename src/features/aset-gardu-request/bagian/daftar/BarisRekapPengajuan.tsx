import { router } from 'expo-router';
import { memo } from 'react';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksBaris, TeksKecil } from '@/components/daftar/Baris';
import { Text } from '@/shared/ui/Text';
import { hariIniLokal, jamLokal } from '@/shared/util/hari';
import { gabungTeks } from '@/shared/util/teks';
import { tulisTanggal } from '@/shared/util/wita';

import type { ModePengajuan } from '../../aturan/model';
import { hariPengajuan, type BarisPengajuan } from '../../aturan/rekap';
import { alamatPengajuan } from '../../ragam';
import { StatusPengajuanTeks } from '../StatusPengajuan';

/** Today's requests show their time, the others their day. */
function saat(row: BarisPengajuan): string {
  const hari = hariPengajuan(row);
  return hari === hariIniLokal() ? jamLokal(row.createdAt) : (hari && tulisTanggal(hari)) || '';
}

export const BarisRekapPengajuan = memo(function BarisRekapPengajuan(props: {
  mode: ModePengajuan;
  row: BarisPengajuan;
}) {
  const { mode, row } = props;
  const letak = [
    row.penyulang && `Penyulang ${row.penyulang}`,
    row.segmen,
    (row.kapasitas ?? '') !== '' && `${row.kapasitas} kVA`,
  ];
  const alasan = row.status === 'REJECT' ? row.rejectReason : null;
  return (
    <KerangkaBaris onPress={() => router.push(alamatPengajuan(mode, row.id))}>
      <LajurBaris kanan={<StatusPengajuanTeks status={row.status} />}>
        <JudulBaris lanjutan={row.alamat}>{row.kode}</JudulBaris>
      </LajurBaris>
      <LajurBaris kanan={<TeksKecil>{saat(row)}</TeksKecil>}>
        <TeksBaris>{gabungTeks(' · ', letak) || '—'}</TeksBaris>
      </LajurBaris>
      <TeksKecil>
        {row.createdByName || '—'}
        {alasan ? <Text warna="bahayaTeks">{` · Alasan: ${alasan}`}</Text> : null}
      </TeksKecil>
    </KerangkaBaris>
  );
});
