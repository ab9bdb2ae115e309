import { useQuery } from '@tanstack/react-query';

import { gangguanApi } from '@/features/gangguan/api';
import { bacaBarisServer } from '@/features/gangguan/rekaman';
import { objectAnswer } from '@/shared/api/http';
import { QK_RINGKASAN } from '@/shared/api/kunci-kueri';
import { canAccessModule, type Role } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import type { JenisJawaban } from '@/shared/offline/salinan-jawaban';
import { useDenganSalinan } from '@/shared/offline/use-dengan-salinan';
import { isPlainObject } from '@/shared/util/json';
import { daftarDari } from '@/shared/util/nilai';

import {
  ambilDaftarUlp,
  ambilModul,
  ambilRingkasanTemuan,
  ambilTugas,
  ambilTugasMenunggu,
  type SaringanRingkasan,
} from '../api';
import { MODUL_PEMELIHARAAN, modulUntuk, type ModulBerdata } from '../aturan/modul';
import type { DataRingkasan } from '../aturan/perhatian';
import {
  bacaDaftarUlp,
  bacaRingkasanModul,
  bacaRingkasanTemuan,
  bacaRingkasanTugas,
  bacaTugasMenunggu,
} from '../rekaman';

/** Only the figures of a module are read from a copy: its names and addresses may have changed since. */
function bacaModul(isi: Readonly<Record<string, unknown>>): ModulBerdata | null {
  const modul = MODUL_PEMELIHARAAN.find((satu) => satu.modul === isi.modul);
  return modul ? { ...modul, data: isPlainObject(isi.data) ? bacaRingkasanModul(isi.data) : null } : null;
}

export function bacaSalinanRingkasan(salinan: unknown): DataRingkasan {
  const { temuan, daftarUlp, tugas, menunggu, gangguan, modul } = objectAnswer(salinan);
  return {
    temuan: bacaRingkasanTemuan(temuan),
    daftarUlp: bacaDaftarUlp({ wilayah: { ulp: daftarUlp } }),
    tugas: bacaRingkasanTugas({ ringkasan: tugas }),
    menunggu: bacaTugasMenunggu({ rows: menunggu }),
    gangguan: Array.isArray(gangguan) ? daftarDari(gangguan, bacaBarisServer) : null,
    modul: daftarDari(modul, bacaModul),
  };
}

/** Of each outage only what the summary shows. Whole, those of a year are the bulk of a copy. */
export const ringkasSalinan = (data: DataRingkasan): DataRingkasan => ({
  ...data,
  gangguan:
    data.gangguan &&
    data.gangguan.map(({ id, status, ulp, penyulang, waktuKejadian, kategoriNama }) => {
      return { id, status, ulp, penyulang, waktuKejadian, kategoriNama };
    }),
});

/** Over a weak signal some of the requests fail, and their parts are missing. */
function ringkasanUtuh({ daftarUlp, tugas, menunggu, gangguan, modul }: DataRingkasan): boolean {
  const tanpaGangguan = !canAccessModule(useAuth.getState().user?.role, 'gangguan');
  return !!daftarUlp && !!tugas && !!menunggu && (!!gangguan || tanpaGangguan) && modul.every(({ data }) => data);
}

const RINGKASAN: JenisJawaban<DataRingkasan> = {
  keluarga: QK_RINGKASAN,
  folder: 'ringkasan/',
  log: { tidakTerbaca: 'ringkasan: salinan tidak terbaca', gagalDisimpan: 'ringkasan: salinan gagal disimpan' },
  baca: bacaSalinanRingkasan,
  utuh: ringkasanUtuh,
  untukSalinan: ringkasSalinan,
  terbanyak: 100,
};

const tanpaGagal = <Isi>(permintaan: Promise<Isi>): Promise<Isi | null> => permintaan.catch(() => null);

/** Asks for everything at once. Only the findings must be there; each other part may be missing. */
async function ambilRingkasan(role: Role | undefined, saringan: SaringanRingkasan): Promise<DataRingkasan> {
  const { from, to, ulp } = saringan;
  const [temuan, daftarUlp, tugas, menunggu, gangguan, modul] = await Promise.all([
    ambilRingkasanTemuan(saringan),
    tanpaGagal(ambilDaftarUlp(saringan)),
    tanpaGagal(ambilTugas(ulp)),
    tanpaGagal(ambilTugasMenunggu(ulp)),
    canAccessModule(role, 'gangguan') ? tanpaGagal(gangguanApi.daftar({ dari: from, sampai: to })) : null,
    Promise.all(
      modulUntuk(role).map(async (satu) => ({ ...satu, data: await tanpaGagal(ambilModul(satu, saringan)) })),
    ),
  ]);
  return { temuan, daftarUlp, tugas, menunggu, gangguan: gangguan?.rows ?? null, modul };
}

const kunciSaringan = ({ from = '', to = '', ulp = '' }: SaringanRingkasan) => [from, to, ulp].join('|');

/** The leaders' summary of a period, also from the phone's copy of it. */
export function useRingkasan(saringan: SaringanRingkasan) {
  const role = useAuth(({ user }) => user?.role);
  const kunci = kunciSaringan(saringan);
  const { data, asal, disimpan, berjalan, ...lainnya } = useDenganSalinan(RINGKASAN, {
    kunci: [kunci],
    ambil: () => ambilRingkasan(role, saringan),
    kunciSalinan: kunci,
  });
  // While a request runs, its answer is about to replace the copy.
  return { data, salinanDari: asal === 'salinan' && !berjalan ? disimpan : null, ...lainnya };
}

export type ObjekTemuan = 'SEMUA' | 'JARINGAN' | 'GARDU';

/** The findings on one kind of object. Those on all are part of the summary itself. */
export function useTemuanObjek(objek: ObjekTemuan, saringan: SaringanRingkasan) {
  const { from = '', to = '', ulp = '' } = saringan;
  return useQuery({
    queryKey: [QK_RINGKASAN, 'objek', objek, from, to, ulp],
    queryFn: () => ambilRingkasanTemuan(saringan, objek === 'SEMUA' ? undefined : objek),
    enabled: objek !== 'SEMUA',
  });
}
