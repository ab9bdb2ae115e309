import { aturanBatal } from '@/shared/laporan/menurut-rekaman';
import { ChangeCameTooLate, type ChangeRules, type ReadChange } from '@/shared/mutation-queue/change-rules';
import type { PlainObject } from '@/shared/util/json';
import { daftarTeks, objekAtauKosong } from '@/shared/util/nilai';
import { pesanBentrok, putuskanBentrok } from '@/shared/versi/bentrok';
import { tanpaYangDilepas } from '@/shared/versi/foto-dilepas';
import { only } from '@/shared/versi/medan';

import { saatDari } from './aturan/dasar';
import { isiDariBaris, SEHIMPUN, type IsiGangguan } from './aturan/isian';
import { bacaBarisServer } from './rekaman';

// What the outbox has to know of the changes of outages.

/** The lists in which a change names the photos that stay, each with that of the record. The server drops all others. */
const MEDAN_REKAMAN = { evidenUrls: 'fotoEvidenUrls', tindakLanjutUrls: 'fotoTindakLanjutUrls' } as const;

/** What the author is told that somebody else has changed too. */
const SEBUTAN: Readonly<Record<keyof IsiGangguan, string>> = {
  waktuKejadian: 'waktu',
  up3: 'wilayah',
  ulp: 'wilayah',
  penyulang: 'wilayah',
  zona: 'wilayah',
  segmen: 'wilayah',
  latitude: 'titik penyebab',
  longitude: 'titik penyebab',
  kategoriId: 'kategori',
  rincianSebab: 'kategori',
  deskripsi: 'deskripsi',
  indikasi: 'indikasi',
  arusR: 'arus',
  arusS: 'arus',
  arusT: 'arus',
  arusN: 'arus',
};

/** The server may write the same time in another zone. */
const terbanding = (isi: PlainObject): PlainObject =>
  typeof isi.waktuKejadian === 'string' ? { ...isi, waktuKejadian: saatDari(isi.waktuKejadian) } : isi;

/**
 * The server takes each change for the latest word, however old it is. So one that waited for a signal is given up here when somebody
 * else has corrected the same fields since its author saw them.
 */
function periksaBentrok({ payload, seen }: Pick<ReadChange, 'payload' | 'seen'>, gangguan: unknown): void {
  const baris = bacaBarisServer(gangguan);
  if (!baris) return;
  const perubahan = objekAtauKosong(payload.perubahan);
  const dilihat = only(seen, Object.keys(perubahan));
  const kini = only({ ...isiDariBaris(baris) }, Object.keys(dilihat));
  const { clashes } = putuskanBentrok({
    seen: terbanding(dilihat),
    mine: terbanding(only(perubahan, Object.keys(dilihat))),
    theirs: terbanding(kini),
    groups: SEHIMPUN,
  });
  if (clashes.length === 0) return;
  const sebutan = clashes.map((medan) => SEBUTAN[medan as keyof IsiGangguan]);
  throw new ChangeCameTooLate(pesanBentrok(sebutan), { seen: JSON.stringify({ ...seen, ...kini }) });
}

export const aturanUbah: ChangeRules = {
  completion(perubahan) {
    const { payload, seen } = perubahan;
    const medan = Object.entries(MEDAN_REKAMAN).filter(([nama]) => nama in payload && nama in seen);
    const adaIsian = Object.keys(objekAtauKosong(payload.perubahan)).some((nama) => nama in seen);
    if (medan.length === 0 && !adaIsian) return null;
    const fotoKini = (gangguan: unknown) =>
      medan.map(([nama, diRekaman]) => {
        const pilihan = { seen: seen[nama], kept: payload[nama] };
        return [nama, tanpaYangDilepas(daftarTeks(objekAtauKosong(gangguan)[diRekaman]), pilihan)] as const;
      });
    return {
      complete({ gangguan }) {
        periksaBentrok(perubahan, gangguan);
        return { ...payload, ...Object.fromEntries(fotoKini(gangguan)) };
      },
    };
  },
};

export const aturanBatalGangguan = aturanBatal('gangguan');
