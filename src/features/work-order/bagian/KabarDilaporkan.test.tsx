import { screen } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import { advance, advanceUntil } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { workOrderApi } from '../api';
import { normalisasiDetail } from '../rekaman';
import { tautanDariWo } from '../tautan';
import { useTautanWorkOrder } from '../use-tautan';
import { BannerWorkOrder } from './BannerWorkOrder';
import { KabarLaporanLain } from './KabarLaporanLain';

beforeEach(async () => {
  await emptyPhone();
  signIn({ role: 'HAR_KONSTRUKSI' });
  setSinyal(true);
});

const LAPORAN = { id: 'l1', idLaporan: 'ROW-1', createdByName: 'Joko Susilo', tanggal: '2026-01-05' };

test.each([
  ['PENDING', ['PENDING'], 'Sudah dilaporkan oleh Joko Susilo, 5 Jan 2026'],
  // The phone's copy may lack the report that the task box has told of.
  ['REVISION', [], 'Sudah dilaporkan'],
  ['CLOSED', ['CLOSED'], 'Sudah dilaporkan oleh Joko Susilo, 5 Jan 2026'],
  // One report was withdrawn, and the other was approved before the work was needed again.
  ['DELEGASI', ['CLOSED', 'DRAFT'], null],
  ['CANCELLED', [], 'Sudah dibatalkan'],
  ['DITOLAK', [], 'Sudah ditolak petugas'],
])('the form of a %s work order with reports that are %j says: %s', (status, statusLaporan, kabar) => {
  const laporan = statusLaporan.map((satu) => ({ ...LAPORAN, status: satu }));
  const wo = normalisasiDetail({ id: 'w1', kode: 'WO-1', status, laporan });
  renderPiece(<BannerWorkOrder tautan={tautanDariWo(wo)} wo={wo} />);
  expect(screen.queryByText(/^Sudah /)?.props.children ?? null).toBe(kabar);
});

test('a draft says that its work order was cancelled after it was saved', async () => {
  const wo = normalisasiDetail({ id: 'w1', kode: 'WO-1', status: 'CANCELLED', alasanBatal: 'Salah gardu' });
  jest.spyOn(workOrderApi, 'detail').mockResolvedValue(wo);
  const form = createForm({ kind: 'draft', draftId: 'd1' }, { workOrder: tautanDariWo(wo) }, 'filling');
  const Kepala = () => <BannerWorkOrder tautan={form.read().workOrder} wo={useTautanWorkOrder(form)} />;
  renderScreen(<Kepala />);
  await advanceUntil(() => screen.queryByText(/^Salah gardu · Lanjutkan hanya/));
});

test.each([
  ['PENDING', 'CLOSED', 'Work Order WO-1 sudah ditutup dengan laporan UKR-2.'],
  ['PENDING', 'PENDING', 'Work Order WO-1 juga dilaporkan dengan laporan UKR-2.'],
  ['PENDING', 'REJECT', null],
  // The one that has closed the order has nothing to tell.
  ['CLOSED', 'PENDING', null],
])('a %s report of a work order that has a %s one from another crew says: %s', async (status, lain, kabar) => {
  const milik = { id: 'l1', idLaporan: 'UKR-1', status, workOrderId: 'w1' };
  const laporan = [milik, { id: 'l2', idLaporan: 'UKR-2', status: lain }];
  const wo = normalisasiDetail({ id: 'w1', kode: 'WO-1', laporan });
  const detail = jest.spyOn(workOrderApi, 'detail').mockResolvedValue(wo);
  renderScreen(<KabarLaporanLain laporan={milik} />);
  await advanceUntil(() => detail.mock.calls.length > 0);
  await advance(100);
  expect(screen.queryByText(/^Work Order WO-1/)?.props.children ?? null).toBe(kabar);
});
