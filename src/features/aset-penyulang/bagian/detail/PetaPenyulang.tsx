import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useMemo } from 'react';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { bukaSegmen } from '@/features/aset-jtm/alamat';
import { JalurMap } from '@/features/aset-jtm/bagian/JalurMap';
import type { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import { beroperasi, tergambar } from '@/features/aset-jtm/format';
import type { GarisJalur } from '@/features/aset-jtm/jalur-peta';
import { useTerhubung } from '@/shared/network/net';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { fmtAngka } from '@/shared/util/angka';

import { segmenTerpetakan } from '../../jaringan';
import type { PenyulangAset } from '../../susunan';

interface PetaPenyulangProps {
  p: PenyulangAset;
  jtm: ReturnType<typeof useAsetJtmLines>;
  warna: string;
}

/** The drawn lines of a feeder. Without any lines on the phone it says that the mapping can't be known. */
export function PetaPenyulang({ p, jtm: { lines, isLoading }, warna }: PetaPenyulangProps) {
  const terhubung = useTerhubung();
  const garis = useMemo(
    () =>
      segmenTerpetakan(p).flatMap(({ jtm }): GarisJalur[] => {
        const { id, coords, jenisJalur, statusOperasi } = jtm;
        const gaya = { dashed: !beroperasi(statusOperasi), tipis: jenisJalur === 'PERCABANGAN' };
        return tergambar(jtm) ? [{ id, coords, color: warna, ...gaya }] : [];
      }),
    [p, warna],
  );
  if (lines.length === 0 && !isLoading) {
    const sebab = terhubung ? 'belum termuat' : 'belum tersimpan di perangkat ini';
    return (
      <KotakPesan
        nada="pending"
        Icon={WifiOff}
        pesan={`Data aset JTM ${sebab} — status pemetaan segmen belum bisa dipercaya.`}
      />
    );
  }
  if (garis.length === 0) return null;
  return (
    <KartuDetail judul="Jalur JTM" keterangan={`${fmtAngka(garis.length)} tergambar · ketuk garis`}>
      <JalurMap garis={garis} height={200} judul={`Jalur JTM Penyulang ${p.nama}`} onPilihGaris={bukaSegmen} />
    </KartuDetail>
  );
}
