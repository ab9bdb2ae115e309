import { screen } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import { renderPiece } from '@/testing/render';

import { normalisasiDetail } from '../rekaman';
import { tautanDariWo } from '../tautan';
import { BannerWorkOrder } from './BannerWorkOrder';

const LAPORAN = { id: 'l1', idLaporan: 'ROW-1', createdByName: 'Joko Susilo', tanggal: '2026-01-05' };

test.each([
  ['PENDING', ['PENDING'], 'Sudah dilaporkan oleh Joko Susilo, 5 Jan 2026'],
  // The phone's copy may lack the report that the task box has told of.
  ['REVISION', [], 'Sudah dilaporkan'],
  ['CLOSED', ['CLOSED'], 'Sudah dilaporkan oleh Joko Susilo, 5 Jan 2026'],
  // One report was withdrawn, and the other was approved before the work was needed again.
  ['DELEGASI', ['CLOSED', 'DRAFT'], null],
])('the form of a %s work order with reports that are %j says: %s', (status, statusLaporan, kabar) => {
  const laporan = statusLaporan.map((satu) => ({ ...LAPORAN, status: satu }));
  const wo = normalisasiDetail({ id: 'w1', kode: 'WO-1', status, laporan });
  const form = createForm({ kind: 'new' }, { workOrder: tautanDariWo(wo) }, 'filling');
  renderPiece(<BannerWorkOrder form={form} wo={wo} />);
  expect(screen.queryByText(/^Sudah dilaporkan/)?.props.children ?? null).toBe(kabar);
});
