import { screen } from '@testing-library/react-native';

import { BELUM_TERBACA } from '@/shared/laporan/baca-rekaman';
import { renderPiece } from '@/testing/render';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { TemuanRowItemBase, TemuanGridItemBase } from './bagian/daftar/ItemTemuan';
import { IsiTemuan } from './bagian/detail/IsiTemuan';
import {
  butirTemuan,
  fotoTemuan,
  judulTemuan,
  nilaiButir,
  punyaButir,
  ringkasItem,
  tanggalTemuan,
  temuanAktif,
  temuanGardu,
  waktuTemuan,
  type BarisTemuan,
} from './daftar';
import { bacaDaftarTemuan } from './rekaman';

const ROW: BarisTemuan = {
  id: 't1',
  idLaporan: 'TMN-1',
  status: 'OPEN',
  klasifikasi: 'VEGETASI',
  segmen: ' ',
  zona: 'Z1',
  items: [
    { jenis: 'Pohon', jumlah: 3 },
    { kategori: 'Vegetasi', jumlah: 0 },
  ],
  createdByName: 'BUDI santoso',
  tingkatUkur: 'KRITIS',
  alatUkur: ['pd', 'thermovision'],
  fotoUrls: ['https://foto.contoh/foto/a.jpg'],
};
const TANPA = () => {};

test('a row tells place, defects, author and level, and one that lacks them all is drawn too', () => {
  const { unmount } = renderPiece(<TemuanRowItemBase row={ROW} alamat={null} sync={undefined} onBuka={TANPA} />);
  for (const teks of ['Z1', 'Pohon (3)  +1 item', 'Budi Santoso', 'Tier 2 · Kritis']) {
    expect(screen.getByText(teks)).toBeTruthy();
  }
  expect(screen.getByLabelText('Tier 2, tingkat Kritis, Thermovision & Partial Discharge')).toBeTruthy();
  unmount();

  renderPiece(<TemuanRowItemBase row={{ id: 't2' }} alamat={undefined} sync={undefined} onBuka={TANPA} />);
  expect(screen.getByText('Menunggu sinkronisasi…')).toBeTruthy();
  renderPiece(<TemuanGridItemBase row={{ id: 't2' }} onBuka={TANPA} />);
  expect(screen.getAllByText('Tanpa item pekerjaan')).toHaveLength(1);
});

test('a finding that has nothing but its id has a screen', () => {
  renderPiece(<IsiTemuan temuan={{ id: 't2' }} bacaan={{ ...BELUM_TERBACA, source: 'http' }} />);
  for (const teks of ['Belum ada koordinat', 'Belum ada item detail', 'Belum ada foto']) {
    expect(screen.getByText(teks)).toBeTruthy();
  }
});

test('a kind is chosen with its class on the network, and alone on substations', () => {
  expect(butirTemuan(ROW)).toEqual([
    { bagian: 'Vegetasi', label: 'Pohon', jumlah: 3 },
    { bagian: 'Vegetasi', label: 'Vegetasi', jumlah: 1 },
  ]);
  const pilih = (gardu: boolean, bagian: string) => punyaButir(ROW, nilaiButir(gardu, bagian, 'Pohon'));
  expect([pilih(false, 'Vegetasi'), pilih(false, 'Non Vegetasi'), pilih(true, 'Item')]).toEqual([true, false, true]);
});

test('drafts of earlier versions are found under what they are about', () => {
  const draf = { id: 'draft:1', __draftId: '1' };
  expect([draf, { ...draf, gardu: { kodeGardu: 'A' } }, { ...draf, objek: 'GARDU' }].map(temuanGardu)).toEqual([
    false,
    true,
    true,
  ]);
});

test('no broken member stops the list', () => {
  survivesSpoiltAnswers({ temuan: [ROW, { ...ROW, id: 't2' }] }, bacaDaftarTemuan, ({ temuan }) => {
    for (const satu of temuan) {
      for (const baca of [judulTemuan, ringkasItem, waktuTemuan, tanggalTemuan, temuanAktif, butirTemuan]) baca(satu);
      fotoTemuan(satu, 200);
    }
  });
});
