import { keepPreviousData, useQuery } from '@tanstack/react-query';

import { useTerhubung } from '@/shared/network/net';
import { isPlainObject } from '@/shared/util/json';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { ISO_DATE_PATTERN } from '@/shared/util/wita';

import { cekRuas, type PermintaanCekRuas } from '../data';
import { adaSegmen, entriRuas, ruasUntukCek, samakan, type Ruas } from '../ruas';

const JEDA_CEK_MS = 700;

/** What the server knows of one segment. */
export interface InfoCekRuas {
  peringatan: readonly string[];
  eksekusi: string | null;
}

type RuasCek = PermintaanCekRuas['ruas'][number];

const kunciCekRuas = ({ penyulang, segmen }: RuasCek) => `${samakan(penyulang)}|${samakan(segmen)}`;

function petakanHasilCek(ruas: readonly RuasCek[], jawaban: unknown): Map<string, InfoCekRuas> {
  if (!isPlainObject(jawaban)) return new Map();
  const perRuas: unknown[] = Array.isArray(jawaban.eksekusiPerRuas) ? jawaban.eksekusiPerRuas : [];
  const info = ruas.map((baris, index) => {
    const pesan = entriRuas(jawaban.peringatan).flatMap(({ indeks, pesan }) =>
      indeks === index && typeof pesan === 'string' && pesan ? [pesan] : [],
    );
    const teks = perRuas[index];
    return [
      kunciCekRuas(baris),
      { peringatan: [...new Set(pesan)], eksekusi: typeof teks === 'string' && teks.trim() ? teks : null },
    ] as const;
  });
  return new Map(info);
}

/** An answer is valid for one day, one ULP and one realised length. It stays valid when only the rows change. */
const penanda = ({ tanggal, ulp, realisasiKms }: Omit<PermintaanCekRuas, 'ruas'>) =>
  `${tanggal}|${ulp}|${realisasiKms ?? ''}`;

async function tanyaServer(permintaan: string) {
  const diminta = JSON.parse(permintaan) as PermintaanCekRuas;
  return { untuk: penanda(diminta), info: petakanHasilCek(diminta.ruas, await cekRuas(diminta)) };
}

interface CekRuas extends PermintaanCekRuas {
  /** The form is still being filled in. Of one that was sent, the server would warn of the report itself. */
  aktif: boolean;
}

/** Asks the server about a form's segments shortly after the last change. Without an answer, every row gets null. */
export function useCekRuasKms({
  tanggal,
  ulp,
  kecualiId,
  realisasiKms,
  ruas,
  aktif,
}: CekRuas): (ruas: Ruas) => InfoCekRuas | null {
  const tersambung = useTerhubung();

  const permintaan = {
    tanggal,
    ulp: ulp.trim(),
    kecualiId,
    realisasiKms,
    ruas: ruasUntukCek(ruas),
  };
  const lengkap = ISO_DATE_PATTERN.test(tanggal) && permintaan.ulp !== '' && ruas.some(adaSegmen);
  // The request is compared as a text, so that an equal one is not sent again.
  const teks = tersambung && lengkap ? JSON.stringify(permintaan) : null;

  const siap = useDebouncedValue(teks, JEDA_CEK_MS, null);
  const { data: hasil } = useQuery({
    queryKey: ['kms-row', 'cek-ruas', siap],
    queryFn: () => tanyaServer(siap ?? ''),
    enabled: aktif && siap !== null && siap === teks,
    placeholderData: keepPreviousData,
    retry: false,
    refetchOnWindowFocus: false,
    gcTime: 0,
  });

  const info = teks !== null && hasil?.untuk === penanda(permintaan) ? hasil.info : null;
  return (baris) => (adaSegmen(baris) && info?.get(kunciCekRuas(baris))) || null;
}
