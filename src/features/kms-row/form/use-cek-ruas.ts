import { useEffect, useState } from 'react';

import { useTerhubung } from '@/shared/network/net';
import { isPlainObject } from '@/shared/util/json';
import { ISO_DATE_PATTERN } from '@/shared/util/wita';

import { cekRuas, type PermintaanCekRuas } from '../data';
import { adaSegmen, entriRuas, samakan, type Ruas } from '../ruas';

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

/** Asks the server about a form's segments shortly after the last change. Without an answer, every row gets null. */
export function useCekRuasKms({
  tanggal,
  ulp,
  kecualiId,
  realisasiKms,
  ruas,
}: PermintaanCekRuas): (ruas: Ruas) => InfoCekRuas | null {
  const tersambung = useTerhubung();
  const [hasil, setHasil] = useState<{ untuk: string; info: Map<string, InfoCekRuas> } | null>(null);

  const permintaan = {
    tanggal,
    ulp: ulp.trim(),
    kecualiId,
    realisasiKms,
    ruas: ruas.map(({ penyulang, segmen }) => ({ penyulang: penyulang.trim(), segmen: segmen.trim() })),
  };
  const lengkap = ISO_DATE_PATTERN.test(tanggal) && permintaan.ulp !== '' && ruas.some(adaSegmen);
  // The request is compared as a text, so that an equal one is not sent again.
  const teks = tersambung && lengkap ? JSON.stringify(permintaan) : null;

  useEffect(() => {
    if (teks === null) return;
    const diminta = JSON.parse(teks) as PermintaanCekRuas;
    let berlaku = true;
    const jeda = setTimeout(() => {
      cekRuas(diminta).then(
        (jawaban) => berlaku && setHasil({ untuk: penanda(diminta), info: petakanHasilCek(diminta.ruas, jawaban) }),
        () => berlaku && setHasil(null),
      );
    }, JEDA_CEK_MS);
    return () => {
      berlaku = false;
      clearTimeout(jeda);
    };
  }, [teks]);

  const info = teks !== null && hasil?.untuk === penanda(permintaan) ? hasil.info : null;
  return (baris) => (adaSegmen(baris) && info?.get(kunciCekRuas(baris))) || null;
}
