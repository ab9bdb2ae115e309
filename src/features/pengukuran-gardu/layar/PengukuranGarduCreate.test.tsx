import { fireEvent, screen } from '@testing-library/react-native';

import { KIND_CACHE_KOTAK_TUGAS } from '@/features/work-order/data/kunci';
import { getDb } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { advanceUntil } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { PengukuranGarduCreate } from './PengukuranGarduCreate';

const WO = {
  sumber: 'WO',
  id: 'w1',
  kode: 'WO-7',
  jenis: 'pengukuran_gardu',
  statusAsli: 'DELEGASI',
  asetGarduId: 'g1',
  waktuUkur: 'SIANG',
  modeUkur: 'JURUSAN',
};

const simpanWo = (data: object) =>
  writeCache(getDb(), 'u1', [{ kind: listKind(KIND_CACHE_KOTAK_TUGAS), resourceId: 'WO:w1', data }], Date.now());

async function bukaDraf(isi: object): Promise<void> {
  const data = { asetGarduId: 'g1', tanggal: '2026-01-05', modeUkur: 'INDUK', ...isi };
  const draftId = await formDraft.save('pengukuran-gardu', 'u1', { title: '', data });
  const mulai = { asetGarduId: '', workOrderId: '', waktu: null, modeUkur: null } as const;
  renderScreen(<PengukuranGarduCreate opening={{ kind: 'draft', draftId }} mulai={mulai} />);
}

beforeEach(async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'INSPEKSI' });
  setSinyal(false);
  await simpanWo(WO);
});

test('without a signal, a measurement begins as the order for its substation asks, and names it only at that time of day', async () => {
  const mulai = { asetGarduId: 'g1', workOrderId: '', waktu: null, modeUkur: null } as const;
  renderScreen(<PengukuranGarduCreate opening={{ kind: 'new' }} mulai={mulai} />);
  await advanceUntil(() => screen.queryByText('Dari Work Order WO-7'));
  expect(screen.getByText('Jurusan 2')).toBeTruthy();
  fireEvent.press(screen.getByText('Malam'));
  expect(screen.queryByText('Dari Work Order WO-7')).toBeNull();
  expect(screen.getByText('WO-7 meminta pengukuran siang')).toBeTruthy();
  fireEvent.press(screen.getByText('Siang'));
  expect(screen.getByText('Dari Work Order WO-7')).toBeTruthy();
});

test('an order that comes and goes with the choices stands below them, so that a second tap on one doesn’t land on another', async () => {
  await bukaDraf({});
  await advanceUntil(() => screen.queryByText('Per Jurusan'));
  fireEvent.press(screen.getByText('Per Jurusan'));
  await advanceUntil(() => screen.queryByText('Dari Work Order WO-7'));
  const urutan = screen.getAllByText(/^(Per Jurusan|Dari Work Order WO-7)$/);
  expect(urutan.map(({ props }) => props.children as string)).toEqual(['Per Jurusan', 'Dari Work Order WO-7']);
});

test('a draft of readings by night says that its order for the day was cancelled, and not that it stays open', async () => {
  await simpanWo({ ...WO, statusAsli: 'CANCELLED' });
  await bukaDraf({ waktu: 'Malam', workOrder: { id: 'w1', asetGarduId: 'g1' } });
  await advanceUntil(() => screen.queryByText('WO-7 meminta pengukuran siang'));
  expect(screen.getByText('Sudah dibatalkan')).toBeTruthy();
  expect(screen.queryByText(/tetap terbuka/)).toBeNull();
});

test('who corrects a measurement of the wrong substation reads what helps, since the report can’t get another', async () => {
  const laporan = { id: 'l1', status: 'DRAFT', createdBy: 'u1', asetGarduId: 'g1', kodeGardu: 'GT-1', mode: 'INDUK' };
  await writeCache(getDb(), 'u1', [{ kind: 'pengukuran_gardu', resourceId: 'l1', data: { laporan } }], Date.now());
  const mulai = { asetGarduId: '', workOrderId: '', waktu: null, modeUkur: null } as const;
  renderScreen(<PengukuranGarduCreate opening={{ kind: 'edit', id: 'l1', mode: 'edit' }} mulai={mulai} />);
  await advanceUntil(() => screen.queryByText('GT-1'));
  expect(screen.getByText(/^Salah gardu\? Unduh fotonya/)).toBeTruthy();
});
