import * as v from 'valibot';

import type { Kabar, Perintah } from '@/testing/outbox-phone';
import { preparePhone, type PhoneProcess } from '@/testing/phone-process';
import { openSession } from '@/testing/stand-in';

import { startServer, type StandIn } from '../../../../server';
import { type FailureRule } from '../../../../server/core/failures';
import { mutation } from '../../../../server/core/mutation';
import { Refusal } from '../../../../server/core/reply';

const REKAMAN = 8;

let newPhone: () => PhoneProcess;
beforeAll(() => {
  newPhone = preparePhone(require.resolve('@/testing/outbox-phone'));
});

/** Runs the app, as Fajar's, until everything is sent or it's killed. */
async function jalankan(phone: PhoneProcess, server: StandIn, perintah: Perintah): Promise<Kabar[]> {
  const baris = await phone.run({
    secrets: openSession(server, 'fajar').secrets,
    env: { EXPO_PUBLIC_API_URL: server.url, PERINTAH: JSON.stringify(perintah) },
  });
  return baris.map((satu) => JSON.parse(satu) as Kabar);
}

interface Bencana {
  phone?: Perintah['bencana'];
  /** Instead of the server's first answer. */
  jawaban?: FailureRule['how'];
  /** While the server applies a change from the middle of the first batch. */
  diServer?: (state: StandIn['state']) => void;
}

/** Its changes build on each other: one that comes before its turn, or once more, is refused for good. */
function bukaServer({ jawaban, diServer }: Bencana): Promise<StandIn> {
  const giliran = new Map<string, number>();
  let kali = 0;
  const isi = v.object({ nomor: v.number() });
  const ubah = mutation('uji.ubah', { payload: isi }, ({ state, resourceId, payload: { nomor } }) => {
    if (++kali === 5) diServer?.(state);
    if (nomor !== (giliran.get(resourceId) ?? 0)) throw new Refusal(404, 'Bukan gilirannya');
    giliran.set(resourceId, nomor + 1);
    return nomor === 0 ? { childIds: { item: { sementara: 'tetap' } } } : {};
  });
  return startServer({ extra: [ubah] }).then((server) => {
    if (jawaban) server.fail({ path: '/api/mutations/batch', how: jawaban });
    return server;
  });
}

const BENCANA: Record<string, Bencana> = {
  'killed before a batch is taken': { phone: { akibat: 'mati', saat: "SET status = 'in_flight'" } },
  'killed before it is sent': { phone: { akibat: 'mati', saat: 'dikirim' } },
  'killed before the answer comes': { phone: { akibat: 'mati', saat: 'dijawab' } },
  'killed while photos get to know their part of the record': {
    phone: { akibat: 'mati', saat: 'SET parent_child_id', ke: 5 },
  },
  'killed before the answer is noted': { phone: { akibat: 'mati', saat: 'SET status = ?' } },
  'killed between two batches': { phone: { akibat: 'mati', saat: 'dikirim', ke: 2 } },
  'the answer is lost after the changes were applied': { jawaban: 'drop-after' },
  'a Wi-Fi answers with its login page': { jawaban: 'html' },
  'the whole batch is refused': { jawaban: { status: 400 } },
  'one change is refused for now': {
    diServer: () => {
      throw new Refusal(503, 'Sedang sibuk');
    },
  },
  'the token ends': { diServer: ({ sessions }) => sessions.clear() },
  'somebody else signs in before the server is asked': { phone: { akibat: 'orang lain masuk', saat: 'dikirim' } },
  'somebody else signs in before the answer comes': { phone: { akibat: 'orang lain masuk', saat: 'dijawab' } },
  'the clock is set back between two changes of a record': {
    phone: { akibat: 'jam mundur', saat: 'disimpan', ke: REKAMAN + 3 },
  },
  'the disk is full when a batch is taken': { phone: { akibat: 'disk penuh', saat: "SET status = 'in_flight'" } },
  'the disk is full when the answer is noted': { phone: { akibat: 'disk penuh', saat: 'SET status = ?' } },
};

test.concurrent.each(Object.entries(BENCANA))(
  'what was saved arrives once, in order and under its owner, although %s',
  async (_, bencana) => {
    const server = await bukaServer(bencana);
    const phone = newPhone();
    const kabar = await jalankan(phone, server, { rekaman: REKAMAN, bencana: bencana.phone });
    if (bencana.phone) expect(kabar).toContainEqual({ terjadi: bencana.phone.akibat });
    if (bencana.phone?.akibat === 'mati') {
      const diterapkan = server.ledger.applied.map(({ id }) => id);
      const [awal, ...sisanya] = await jalankan(phone, server, { rekaman: 0 });
      expect(diterapkan).toEqual(expect.arrayContaining((awal as { terkirim: string[] }).terkirim));
      kabar.push(...sisanya);
    }
    phone.wipe();
    await server.close();

    const { applied } = server.ledger;
    const disimpan = kabar.flatMap((satu) => ('disimpan' in satu ? satu.disimpan : []));
    expect(applied.map(({ id }) => id).sort()).toEqual(disimpan.sort());
    expect(applied.filter(({ username }) => username === 'fajar')).toHaveLength(3 * REKAMAN);
    expect(kabar.at(-1)).toEqual({ fotoTanpaInduk: 0 });
  },
);
