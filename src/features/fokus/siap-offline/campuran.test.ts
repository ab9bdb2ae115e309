// Mixes what two people do to the same work: an executor whose phone prepares for times without a signal, and somebody else who
// adds photos and corrects records. MIX_RUNS=300 runs more seeds, and MIX_SEED=123 starts from that one.
import { temuanApi } from '@/features/temuan/api';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import { workOrderApi } from '@/features/work-order/api';
import { bacaKotakTugas } from '@/features/work-order/data/kotak-tugas';
import { KIND_CACHE_WO } from '@/features/work-order/data/kunci';
import { isModulWo } from '@/features/work-order/jenis';
import { normalisasiDetail } from '@/features/work-order/rekaman';
import { idTemuanDiKotakTugas } from '@/features/work-order/tugas/aturan';
import { kunciItemTugas, type ItemTugas } from '@/features/work-order/tugas/item';
import { apiClient } from '@/shared/api/client';
import type { SessionUser } from '@/shared/auth/schemas';
import { resetDbConnection } from '@/shared/db/sqlite';
import { bacaDariServer } from '@/shared/laporan/baca-server';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { setRecordReader } from '@/shared/offline/download';
import { hasLocalFoto } from '@/shared/offline/foto-offline';
import { VERSION_MARK } from '@/shared/offline/merge-pending';
import { defaultExtractFotoUrls } from '@/shared/offline/record-photos';
import { detailEndpoint } from '@/shared/offline/server-record';
import { getOfflineData, savedIds } from '@/shared/offline/service';
import { HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import type { PlainObject } from '@/shared/util/json';
import { SEEDS } from '@/testing/disaster-mix/life';
import { choosePicture, chooseValue } from '@/testing/disaster-mix/values';
import { createTestJpeg } from '@/testing/jpeg';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { createRandom, type Random } from '../../../../server/demo/random';
import type { NamaKeluarga } from '../../../../server/features/laporan/keluarga';
import { pelapor } from '../../../../server/testing/laporan';
import { bacaTersimpan, siapkanOffline, usePenyiapOffline } from './penyiap';

const BANYAK_KEJADIAN = 25;
const MULAI = Date.parse('2026-01-05T02:00:00Z');
let kini = MULAI;

beforeAll(() => {
  setRecordReader(bacaDariServer);
  jest.spyOn(Date, 'now').mockImplementation(() => (kini += 1));
});
beforeEach(async () => {
  kini = MULAI;
  await emptyPhone();
  // With the user goes what the runs remember of failures.
  signIn(null);
});
// Its hooks come behind those above, because the server dates its records by the clock, which they set back for each test.
const standIn = withStandIn({ data: 'demo', jumlahLaporan: 5, jumlahTemuan: 40, jumlahGardu: 60, jumlahWorkOrder: 10 });
afterAll(resetDbConnection);

/** An address whose photo the server has, unless it is lost. */
function fotoServer(seed: number, random: Random, hilang = false): string {
  const acak = () => Array.from({ length: 64 }, () => Math.floor(random.next() * 16).toString(16)).join('');
  // One that is lost must not turn up with another record.
  const hash = hilang ? acak() : choosePicture({ seed, random, unique: acak }).toString().repeat(64).slice(0, 64);
  const bytes = Buffer.from(createTestJpeg({ width: 4, height: 3 }, hash));
  if (!hilang) standIn.server.state.foto.set(hash, { type: 'image/jpeg', bytes });
  return `/foto/${hash}/a.jpg`;
}

/** The executor reports some work from another phone, and his team lead sends the report back. */
async function kembalikan(kotak: readonly ItemTugas[], username: string, random: Random) {
  const tugas = random.pick(kotak.filter(({ statusAsli }) => statusAsli === 'DELEGASI'));
  if (!tugas) return [];
  const { sumber, id, jenis, asetGarduId, kodeGardu, temuanId } = tugas;
  const kind = isModulWo(jenis) ? jenis : username === 'joko' ? 'eksekusi_row' : 'pemeliharaan_jtmr';
  const nama = kind.replaceAll('_', '-') as NamaKeluarga;
  const [petugas, pemimpin] = await Promise.all([username, 'eko'].map((satu) => pelapor(standIn.server, satu, nama)));
  // Work on a substation names its work order, also when a finding has led to it.
  const temuan = sumber === 'TEMUAN' ? id : asetGarduId ? null : temuanId;
  const gardu = { workOrderId: id, kodeGardu, garduSnapshot: { id: asetGarduId, fasa: 3 } };
  const { laporan } = await petugas!.buat(temuan ? { temuanId: temuan } : gardu);
  await petugas!.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
  expect(await pemimpin!.putuskan(laporan.id, 'reject', 'Ulangi')).toMatchObject({ status: 200 });
  return [{ kind, id: laporan.id }];
}

/** The executor's phone, as the first screen uses it. */
function hpPetugas(user: SessionUser, random: Random) {
  let kotak: Awaited<ReturnType<typeof bacaKotakTugas>>['rows'] = [];

  /** Afterwards nothing counts as saved that the box knows to be newer, or to have a photo. */
  async function bacaKotak(): Promise<void> {
    kotak = (await bacaKotakTugas(user.id, user.role, false)).rows;
    const tersimpan = await savedIds('temuan');
    for (const { sumber, id, diperbarui, foto } of kotak) {
      if (sumber !== 'TEMUAN' || !tersimpan.has(id)) continue;
      const salinan = (await getOfflineData('temuan', id))!.data as TemuanRecord;
      expect([salinan.updatedAt, salinan.fotoUrls!.length > 0]).toEqual([diperbarui, !!foto]);
    }
  }
  async function siapkan(): Promise<void> {
    const wo = kotak.flatMap(({ sumber, id }) => (sumber === 'WO' ? id : []));
    const berhenti = siapkanOffline({ wo, temuan: [...idTemuanDiKotakTugas(kotak)], foto: [] }, { unduh: true });
    await until(() => usePenyiapOffline.getState().berjalan === 0);
    berhenti();
  }
  return {
    kotak: () => kotak,
    bacaKotak,
    siapkan,
    async buka() {
      const satu = random.pick(kotak);
      if (satu?.sumber === 'TEMUAN') await bacaTerbaru({ modul: 'temuan', get: temuanApi.get }, satu.id);
      else if (satu) await bacaTerbaru({ modul: KIND_CACHE_WO, get: workOrderApi.detail }, satu.id);
    },
    async siapkanSampaiPutus() {
      const path = random.pick(['/foto', '/api/temuan', '/api/work-order', '/api/laporan-eksekusi-row']);
      const pulih = standIn.server.fail({ path, how: 'drop-before', times: 1 + Math.floor(random.next() * 30) });
      await siapkan();
      pulih();
    },
  };
}

const bacaAsli = async (kind: string, id: string) => (await apiClient.get(detailEndpoint(kind, id))).data as object;

const teks = (isi: unknown) =>
  JSON.stringify(isi, (nama, nilai: unknown) => (nama === VERSION_MARK ? undefined : nilai));

/** What is saved, but differs from the server's record or lacks a photo that the server has. */
async function tidakBenar(): Promise<string[]> {
  const salah: string[] = [];
  const kinds = ['temuan', 'eksekusi_row', 'eksekusi_p0', 'pemeliharaan_jtmr'];
  const tersimpan = await Promise.all(kinds.map(async (kind) => [...(await savedIds(kind))].map((id) => [kind, id])));
  const wo = [...(await bacaTersimpan())].flatMap((kunci) => {
    const [sumber, id] = kunci.split(':');
    return sumber === 'WO' ? [[KIND_CACHE_WO, id]] : [];
  });
  for (const [kind, id] of [...tersimpan.flat(), ...wo] as [string, string][]) {
    const data = kind === KIND_CACHE_WO ? await workOrderApi.detail(id) : await bacaAsli(kind, id);
    const disimpan = (await getOfflineData(kind, id))?.data as PlainObject;
    const salinan = kind === KIND_CACHE_WO ? normalisasiDetail(disimpan) : disimpan;
    const beda = Object.entries(data).flatMap(([nama, isi]) =>
      teks((salinan as Record<string, unknown>)[nama]) === teks(isi) ? [] : nama,
    );
    if (beda.length > 0) salah.push(`${kind} ${id}: ${beda.join()}`);
    for (const url of defaultExtractFotoUrls(data, kind, id)) {
      const ada = (await hasLocalFoto(url)) || !standIn.server.state.foto.has(url.split('/').at(-2)!);
      if (!ada) salah.push(`${kind} ${id}: ${url}`);
    }
  }
  return salah;
}

test.each(SEEDS)(
  'an hour after the last event, all that counts as saved is as the server has it (seed %i)',
  async (seed) => {
    const random = createRandom(seed);
    const { state } = standIn.server;
    const username = random.pick(['joko', 'indra']);
    const user = standIn.signIn(username);
    const hp = hpPetugas(user, random);
    const dikembalikan: { kind: string; id: string }[] = [];
    const temuan = () =>
      random.pick(
        [...state.temuan.values()].filter(
          ({ delegatedToRole, status }) => delegatedToRole === user.role && status === 'DELEGASI',
        ),
      );
    const nilai = () => chooseValue({ seed, random, unique: random.next });
    const tanpaFoto = () => [...state.workOrder.values()].filter(({ fotoRujukanUrls }) => fotoRujukanUrls.length === 0);
    const ubah = (rekaman: Record<string, unknown>, isi: object) =>
      Object.assign(rekaman, isi, { updatedAt: new Date(kini).toISOString() });
    for (const satu of state.temuan.values()) Object.assign(satu, { fotoUrls: [], fotoEvidenUrls: [], pengukuran: [] });
    await hp.bacaKotak();

    const kejadian: (() => unknown)[] = [
      () => (temuan().fotoUrls as string[]).push(fotoServer(seed, random)),
      () => (temuan().fotoUrls as string[]).push(fotoServer(seed, random, true)),
      () => ubah(temuan(), { latitude: random.next(), deskripsi: `catatan ${nilai()}` }),
      () => ubah(random.pick([...state.workOrder.values()]), { catatan: `catatan ${nilai()}` }),
      // The box tells of the first one. Further ones come with the next change of the order, or after some hours.
      () => Object.assign(random.pick(tanpaFoto()) ?? {}, { fotoRujukanUrls: [fotoServer(seed, random)] }),
      () => ubah(random.pick([...state.workOrder.values()]), { fotoRujukanUrls: [] }),
      async () => void dikembalikan.push(...(await kembalikan(hp.kotak(), username, random))),
      hp.buka,
      hp.bacaKotak,
      hp.siapkan,
      hp.siapkan,
      hp.siapkanSampaiPutus,
      () => (kini += Math.floor(random.next() * 3) * 20 * MINUTE_MS),
      () => (kini += MINUTE_MS),
    ];
    for (let ke = 0; ke < BANYAK_KEJADIAN; ke++) await random.pick(kejadian)();

    kini += HOUR_MS;
    await hp.bacaKotak();
    await hp.siapkan();
    expect((await savedIds('temuan')).size).toBeGreaterThan(0);
    expect(await tidakBenar()).toEqual([]);
    const tersimpan = await bacaTersimpan();
    expect(hp.kotak().filter((satu) => satu.sumber === 'WO' && !tersimpan.has(kunciItemTugas(satu)))).toEqual([]);
    for (const { kind, id } of dikembalikan)
      expect([kind, [...(await savedIds(kind))]]).toEqual([kind, expect.arrayContaining([id])]);
  },
);
