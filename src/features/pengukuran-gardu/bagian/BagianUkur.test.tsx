import { act, fireEvent, screen } from '@testing-library/react-native';

import type * as Stepper from '@/components/form/StepperInput';
import { bagianDisebut, DaftarBagian, type BagianTerpasang } from '@/components/form/tuju-isian';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { createForm } from '@/shared/form/form';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { renderPiece } from '@/testing/render';

import { bacaMulaiUkur, isianBaru, MODEL_JURUSAN, type IsianUkur } from '../form/isian';
import { BagianUkur } from './BagianUkur';
import { KartuMode } from './KartuMode';
import { PengukuranGrid } from './PengukuranGrid';

const mockDigambar: unknown[] = [];
jest.mock('@/components/form/StepperInput', () => {
  const { StepperInput } = jest.requireActual<typeof Stepper>('@/components/form/StepperInput');
  return {
    StepperInput(props: Stepper.StepperInputProps) {
      mockDigambar.push(props['aria-label']);
      return <StepperInput {...props} />;
    },
  };
});

function buka(beda: Partial<IsianUkur> = {}) {
  const mulai = bacaMulaiUkur({ modeUkur: 'JURUSAN' });
  const isian = isianBaru(isianGarduBaru(null, { kind: 'new' }, mulai), '2026-01-05', mulai);
  const form = createForm({ kind: 'new' }, { ...isian, ...beda }, 'filling');
  const bagian = new Set<BagianTerpasang>();
  renderPiece(
    <DaftarBagian value={bagian}>
      <KartuMode form={form} model={MODEL_JURUSAN} keteranganJurusan="Di ujung tiap jurusan" />
      <BagianUkur form={form} />
    </DaftarBagian>,
  );
  return bagian;
}

const tekan = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const ketik = (kolom: string, teks: string) => fireEvent.changeText(screen.getByLabelText(kolom), teks);

function jawab(title: string, label: string): void {
  const dialog = useDialogs.getState().waiting[0]!;
  expect(dialog.title).toBe(title);
  const tombol = dialog.buttons.find((satu) => satu.label === label);
  act(() => answerDialog(dialog, tombol));
}

test('a keystroke redraws only its own row, and the total follows it', () => {
  buka({ garduSnapshot: { fasa: 1, kapasitas: 25 } });
  expect(screen.queryByLabelText('Jurusan 1 · Fasa S')).toBeNull();
  ketik('Jurusan 2 · Fasa-Netral (FN)', '220');
  mockDigambar.length = 0;
  ketik('Jurusan 2 · Fasa R', '97,5');
  expect(mockDigambar).toEqual(['Jurusan 2 · Fasa R']);
  for (const teks of ['21.5 kVA', '86%', 'OVERLOAD']) expect(screen.getByText(teks)).toBeTruthy();
  expect(screen.queryByText('PENYEBAB UNBALANCE')).toBeNull();
});

test.each([
  ['Jurusan 2: arus Fasa S wajib diisi', 'Jurusan 2 Fasa S'],
  ['Jurusan 2: tegangan FN harus antara 100–288 V (input: 90 V)', 'Jurusan 2 Fasa-Netral (FN)'],
  ['Jurusan 2: foto Fasa-Netral (FN) wajib diisi', 'Jurusan 2 Fasa-Netral (FN)'],
])('"%s" leads to that reading, and not to the one of another direction', (pesan, nama) => {
  expect(bagianDisebut(pesan, buka())?.nama).toBe(nama);
});

test('each camera button names its own reading', () => {
  const form = createForm({ kind: 'new' }, { photos: {} }, 'filling');
  const isian = {
    form,
    satuFasa: false,
    nilai: () => undefined,
    onUbahNilai: () => {},
    tempat: (fase: string) => fase,
  };
  renderPiece(<PengukuranGrid {...isian} awalanFoto="SEBELUM" />);
  for (const bacaan of ['FASA R', 'FASA S', 'FASA T', 'NETRAL (N)', 'FASA-FASA (FF)', 'FASA-NETRAL (FN)']) {
    expect(screen.getByRole('button', { name: `Ambil foto SEBELUM · ${bacaan}` })).toBeTruthy();
  }
});

test('an empty direction goes at once, one with a value after a question, and the last two stay', () => {
  buka();
  tekan('Tambah Jurusan 3');
  tekan('Tambah Jurusan 4');
  ketik('Jurusan 2 · Fasa R', '5');
  ketik('Jurusan 3 · Fasa R', '7');
  tekan('Hapus jurusan 1');
  tekan('Hapus jurusan 1');
  jawab('Hapus Jurusan 1?', 'Hapus');
  expect(screen.getByLabelText('Jurusan 1 · Fasa R')).toHaveDisplayValue('7');
  expect(screen.queryByText('Hapus')).toBeNull();
});

test('leaving the directions of a stored report asks first, and coming back finds them', () => {
  buka({ modeAwal: 'JURUSAN' });
  ketik('Jurusan 1 · Fasa T', '9');
  fireEvent.press(screen.getByRole('radio', { name: 'Induk' }));
  jawab('Pindah ke mode Induk?', 'Pindah');
  expect(screen.queryByLabelText('Jurusan 1 · Fasa T')).toBeNull();
  fireEvent.press(screen.getByRole('radio', { name: 'Per Jurusan' }));
  expect(screen.getByLabelText('Jurusan 1 · Fasa T')).toHaveDisplayValue('9');
});
