import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { StyleSheet, type TextStyle } from 'react-native';

import { openedPickers } from '@/platform/date-picker/index.node';
import type { TestReplica } from '@/platform/replica/index.node';
import { getPowerSync } from '@/shared/replica/powersync';
import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { WilayahInputRow, WilayahPickerGroup } from './BarisForm';
import { ChipSelect } from './ChipSelect';
import { DatePicker } from './DatePicker';
import { FormField } from './FormSection';
import { BarisJumlah, KmsStepper } from './KmsStepper';
import { PickerModal } from './PickerModal';
import { QuickSearchField } from './QuickSearchField';

beforeEach(() => stopClock(new Date('2026-01-05T16:30:00Z')));
afterEach(() => jest.useRealTimers());

const tekan = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

test('an error takes the place of the hint', () => {
  renderPiece(<FormField label="Zona" hint="Pilih satu" error="Zona wajib" />);
  expect(screen.getByText('Zona wajib')).toBeTruthy();
  expect(screen.queryByText('Pilih satu')).toBeNull();
});

test('a hidden row leaves one divider between its neighbours', () => {
  const baris = (label: string) => <WilayahInputRow label={label} value="" onChangeText={() => {}} />;
  renderPiece(
    <WilayahPickerGroup>
      {baris('A')}
      {null}
      {baris('C')}
    </WilayahPickerGroup>,
  );
  expect(JSON.stringify(screen.toJSON()).match(/separator/g)).toHaveLength(1);
});

test.each([
  [null, 'A', ['A']],
  [['A', 'C'], 'B', ['A', 'C', 'B']],
  [['A', 'C'], 'A', ['C']],
])('with %j chosen, a tap on chip %s gives %j', (value, label, hasil) => {
  const onChange = jest.fn();
  renderPiece(<ChipSelect multi options={['A', 'B', 'C']} value={value} onChange={onChange} />);
  fireEvent.press(screen.getByText(label));
  expect(onChange.mock.calls).toEqual([[hasil]]);
});

describe('the picker', () => {
  const POHON = ['Akasia', 'Bambu', 'Jati', 'Kelapa', 'Kelapa Sawit', 'Mangga', 'Randu'];

  async function buka(options: string[], { searchable }: { searchable?: boolean } = {}) {
    const onChange = jest.fn();
    renderPiece(
      <PickerModal
        variant="row"
        label="Pohon"
        value={null}
        saran={['Jati', 'Asing']}
        options={options}
        searchable={searchable}
        onChange={onChange}
      />,
    );
    tekan(/Pohon/);
    await advance(500);
    return onChange;
  }

  test('searches in any case, picks a single hit by the search key, and opens again without the text', async () => {
    const onChange = await buka(POHON);
    expect(screen.getAllByLabelText(/^Pilih /)).toHaveLength(1);

    fireEvent.changeText(screen.getByPlaceholderText('Cari…'), ' KELAPA ');
    expect(screen.getByText('2 dari 7 opsi')).toBeTruthy();
    expect(screen.queryByText('Sering dipakai')).toBeNull();
    fireEvent(screen.getByPlaceholderText('Cari…'), 'submitEditing');
    fireEvent.changeText(screen.getByPlaceholderText('Cari…'), 'Xy');
    expect(screen.getByText('Tidak ada hasil untuk “Xy”')).toBeTruthy();
    fireEvent.changeText(screen.getByPlaceholderText('Cari…'), 'sawit');
    fireEvent(screen.getByPlaceholderText('Cari…'), 'submitEditing');
    expect(onChange.mock.calls).toEqual([['Kelapa Sawit']]);

    tekan(/Pohon/);
    await advance(500);
    expect(screen.getByText('7 opsi')).toBeTruthy();
  });

  test('has no search box for a few options', async () => {
    await buka(POHON.slice(0, 6));
    expect(screen.getByText('6 opsi')).toBeTruthy();
    expect(screen.queryByPlaceholderText('Cari…')).toBeNull();
  });

  test('says on a new phone, beside its own words, that options may still come', async () => {
    await buka([], { searchable: true });
    fireEvent.changeText(screen.getByPlaceholderText('Cari…'), 'Jati');
    const teks = () => [/Tidak ada opsi/, /belum selesai terunduh/].map((satu) => screen.queryByText(satu) !== null);
    expect(teks()).toEqual([true, true]);
    act(() => (getPowerSync() as TestReplica).setStatus({ hasSynced: true }));
    expect(teks()).toEqual([true, false]);
  });
});

describe('the quick search', () => {
  const TEMPAT = ['Pasar Baru|Z1', 'Baruga|Z2', 'Kota|Barat', 'Bandara|Z3', 'Barito|Z4'];

  function cari(teks: string, entries = TEMPAT) {
    const onPick = jest.fn();
    const bagian = (ke: number) => (entri: string) => entri.split('|')[ke]!;
    renderPiece(
      <QuickSearchField
        entries={entries}
        onPick={onPick}
        maxHasil={4}
        getKey={String}
        getTitle={bagian(0)}
        getSubtitle={bagian(1)}
      />,
    );
    fireEvent(screen.getByPlaceholderText('Cari…'), 'focus');
    fireEvent.changeText(screen.getByPlaceholderText('Cari…'), teks);
    return onPick;
  }

  test.each([
    [' b ', []],
    ['BAR', ['Baruga', 'Barito', 'Pasar Baru', 'Kota']],
    ['ba', ['Baruga', 'Bandara', 'Barito', 'Pasar Baru']],
    [' $& ', ['Tidak ada yang cocok dengan “$&”']],
  ])('for "%s" lists %j', (teks, hasil) => {
    cari(teks);
    const tampil = screen.queryAllByText(/^(?!Z\d|Barat)./).map(({ props }) => props.children as string);
    expect(tampil).toEqual(hasil);
  });

  test('never says that nothing matches before there is anything to search', () => {
    cari('ba', []);
    expect(screen.getByText('Belum ada pilihan di HP ini.')).toBeTruthy();
  });

  test('keeps the focus, and with it several hits, when the search key of the keyboard is pressed', () => {
    cari('ba');
    expect(screen.getByPlaceholderText('Cari…').props.submitBehavior).toBe('submit');
  });

  test('hands over a hit and empties itself', () => {
    const onPick = cari('band');
    tekan(/Bandara/);
    expect(onPick.mock.calls).toEqual([['Bandara|Z3']]);
    expect(screen.getByPlaceholderText('Cari…').props.value).toBe('');
  });
});

describe('the stepper', () => {
  test.each([
    ['', 'Kurangi', []],
    ['1,5', 'Tambah', ['1.6']],
    ['0.2km', 'Tambah', ['0.3']],
    ['abc', 'Tambah', ['0.1']],
    ['99999', 'Tambah', []],
    ['123456', 'Kurangi', ['99999']],
  ])('at "%s", %s reports %j', (value, tombol, hasil) => {
    const dilaporkan: string[] = [];
    renderPiece(<KmsStepper value={value} onChangeText={(teks) => dilaporkan.push(teks)} />);
    for (const acara of ['pressIn', 'pressOut', 'press']) fireEvent(screen.getByLabelText(tombol), acara);
    expect(dilaporkan).toEqual(hasil);
  });

  test('changes nothing when the touch becomes a scroll through the form', () => {
    const onChangeText = jest.fn();
    renderPiece(<KmsStepper value="" startFrom={380} onChangeText={onChangeText} />);
    for (const acara of ['pressIn', 'pressOut']) fireEvent(screen.getByLabelText('Tambah'), acara);
    expect(onChangeText).not.toHaveBeenCalled();
  });

  test('selects its text when it gets the focus, and not again when it grows while somebody types', () => {
    renderPiece(<BarisJumlah value="1234" onChangeText={() => {}} />);
    const memilih = () => screen.getByLabelText('Jumlah').props.selectTextOnFocus as boolean;
    expect(memilih()).toBe(true);
    fireEvent(screen.getByLabelText('Jumlah'), 'focus');
    expect(memilih()).toBe(false);
    fireEvent(screen.getByLabelText('Jumlah'), 'blur');
    expect(memilih()).toBe(true);
  });

  test('shows a number that is wider than its field in smaller letters', () => {
    renderPiece(<BarisJumlah value="1098,5" onChangeText={() => {}} />);
    fireEvent(screen.getByLabelText('Jumlah'), 'layout', { nativeEvent: { layout: { width: 40 } } });
    // In this typeface it is 3.52 times as wide as its letters are high.
    const { fontSize } = StyleSheet.flatten(screen.getByLabelText('Jumlah').props.style as TextStyle);
    expect(fontSize! * 3.52).toBeLessThan(40);
    expect(fontSize! * 3.52).toBeGreaterThan(32);
  });

  test.each(['released', 'gone'])('repeats while it is held, until it is %s', async (akhir) => {
    const dilaporkan: string[] = [];
    function Jumlah() {
      const [value, setValue] = useState('0');
      return <BarisJumlah value={value} onChangeText={(teks) => (dilaporkan.push(teks), setValue(teks))} />;
    }
    renderPiece(<Jumlah />);
    fireEvent(screen.getByLabelText('Tambah'), 'pressIn');
    for (let ms = 0; ms < 1000; ms += 40) await advance(40);
    if (akhir === 'gone') screen.unmount();
    else fireEvent(screen.getByLabelText('Tambah'), 'pressOut');
    await advance(1000);
    expect(dilaporkan.join('')).toBe('12345678');
  });

  test.each([
    ['takes back what it has stepped under a resting finger that then scrolls the form', 500, ['touchCancel'], '100'],
    ['keeps what a long hold has stepped when the finger slips at its end', 2600, ['touchCancel'], '102'],
    [
      'keeps what an earlier touch has stepped when a quick scroll begins on it',
      500,
      ['touchStart', 'touchCancel'],
      '102',
    ],
  ])('%s', async (_, ms, acara, hasil) => {
    function Panjang() {
      const [value, setValue] = useState('100');
      return <KmsStepper value={value} step={1} max={102} onChangeText={setValue} aria-label="Panjang" />;
    }
    renderPiece(<Panjang />);
    fireEvent(screen.getByLabelText('Tambah'), 'pressIn');
    await advance(ms);
    for (const satu of ['pressOut', ...acara]) fireEvent(screen.getByLabelText('Tambah'), satu);
    expect(screen.getByLabelText('Panjang').props.value).toBe(hasil);
  });
});

test.each([
  ['2026-01-05', 'Senin, 5 Januari 2026', '2026-01-05'],
  ['', 'Pilih tanggal', '2026-01-06'],
  ['2026-01', '2026-01', '2026-01-06'],
])('just after midnight in WITA, the date "%s" reads "%s" and opens on %s', (value, teks, initial) => {
  const onChange = jest.fn();
  renderPiece(<DatePicker value={value} onChange={onChange} maxDate="sekarang" />);
  tekan(teks);
  expect(openedPickers.at(-1)).toMatchObject({ initial, max: '2026-01-06' });
  act(() => openedPickers.at(-1)!.pick('2026-01-02'));
  expect(onChange).toHaveBeenCalledWith('2026-01-02');
});
