import { act, fireEvent, screen } from '@testing-library/react-native';
import Ruler from 'lucide-react-native/icons/ruler';

import { useAuth } from '@/shared/auth/store';
import type { BarisLaporan } from '@/shared/laporan/baris-daftar';
import { REFUSED_FLAG } from '@/shared/offline/merge-pending';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { GridItemBase, RowItemBase } from './ItemLaporan';
import type { Rekap } from './rekap';
import { RekapLaporan } from './RekapLaporan';
import type { Daftar } from './use-daftar-laporan';

const REKAP: Rekap<BarisLaporan> = {
  isi: ({ id }) => ({ judul: id, teks: '' }),
  filter: { cari: { teks: ({ id }) => [id] } },
  kosong: { Icon: Ruler, teks: 'Tidak ada di periode ini' },
};
const daftar = (...ids: string[]) =>
  ({
    modul: 'pengukuran_gardu',
    periode: { label: 'Bulan Ini' },
    rows: ids.map((id) => ({ id })),
    memuat: false,
    terjawab: true,
    segar: { berjalan: false, mulai: () => {} },
  }) as unknown as Daftar<BarisLaporan>;

beforeEach(async () => {
  await emptyPhone();
  signIn({ role: 'YANTEK' });
});

test('a search without a hit isn’t said to be a period without reports, and without a signal others may be on the server', async () => {
  const { rerender } = renderPiece(<RekapLaporan daftar={daftar('LWK-1')} rekap={REKAP} />);
  fireEvent.changeText(await screen.findByLabelText('Cari…'), 'LWK-2');
  await screen.findByText('Tidak ada yang cocok');
  expect(screen.getByText('Longgarkan pencarian atau saringannya.')).toBeTruthy();
  act(() => setSinyal(false));
  expect(screen.getByText('Anda sedang offline — laporan lain mungkin ada di server.')).toBeTruthy();
  act(() => {
    setSinyal(true);
    useAuth.setState({ sesiServer: false, butuhPassword: true });
  });
  expect(screen.getByText('Password belum dimasukkan — laporan lain mungkin ada di server.')).toBeTruthy();
  act(() => {
    setSinyal(false);
    signIn({ role: 'YANTEK' });
  });

  rerender(<RekapLaporan daftar={daftar()} rekap={REKAP} />);
  expect(screen.getByText('Anda sedang offline — data akan muncul setelah koneksi kembali')).toBeTruthy();
  act(() => setSinyal(true));
  expect(screen.getByText('Tidak ada di periode ini')).toBeTruthy();

  rerender(<RekapLaporan daftar={{ ...daftar(), terjawab: false }} rekap={REKAP} />);
  expect(screen.queryByText('Belum ada laporan')).toBeNull();
});

test.each([
  ['row', RowItemBase],
  ['card', GridItemBase],
])('a report that the server has refused doesn’t pass for one that is there as a %s', (_, Item) => {
  const row: BarisLaporan = { id: 'l1', status: 'DRAFT', [REFUSED_FLAG]: true };
  renderPiece(<Item row={row} rekap={REKAP} antre={undefined} syncStatus={undefined} onOpenItem={() => {}} />);
  expect(screen.getByText('Ditolak server')).toBeTruthy();
  expect(screen.queryByText(/Menunggu/)).toBeNull();
});
