import { fireEvent, render, screen } from '@testing-library/react-native';
import { PixelRatio, type StyleProp, StyleSheet, type TextStyle } from 'react-native';

import { Text, type TextProps } from './Text';
import { TextInput } from './TextInput';

const pembesaran = jest.spyOn(PixelRatio, 'getFontScale');
beforeEach(() => pembesaran.mockReturnValue(1));

function huruf(teks: string): Pick<TextStyle, 'fontFamily' | 'fontWeight'> {
  const style: StyleProp<TextStyle> = screen.getByText(teks).props.style;
  const { fontFamily, fontWeight } = StyleSheet.flatten(style) ?? {};
  return { fontFamily, fontWeight };
}

test.each<[TextStyle | undefined, string, TextStyle['fontWeight']]>([
  [undefined, 'Inter_400Regular', 'normal'],
  [{ color: 'red' }, 'Inter_400Regular', 'normal'],
  [{ fontWeight: '100' }, 'Inter_300Light', 'normal'],
  [{ fontWeight: '600' }, 'Inter_600SemiBold', 'normal'],
  [{ fontWeight: 600 }, 'Inter_600SemiBold', 'normal'],
  [{ fontWeight: 'bold' }, 'Inter_700Bold', 'normal'],
  [{ fontWeight: '900' }, 'Inter_800ExtraBold', 'normal'],
  [{ fontFamily: 'Inter_700Bold' }, 'Inter_400Regular', 'normal'],
  [{ fontFamily: 'monospace', fontWeight: '700' }, 'monospace', '700'],
])('%j is drawn in %s', (gaya, fontFamily, fontWeight) => {
  render(<Text style={gaya}>isi</Text>);
  expect(huruf('isi')).toEqual({ fontFamily, fontWeight });
});

test('nested text keeps the face around it until it names a weight', () => {
  render(
    <Text style={{ fontWeight: '700' }}>
      tebal <Text style={{ color: 'red' }}>merah</Text> <Text style={{ fontWeight: '500' }}>sedang</Text>
    </Text>,
  );
  expect(huruf('merah')).toEqual({});
  expect(huruf('sedang').fontFamily).toBe('Inter_500Medium');
});

test('the phone enlarges text up to a limit that a caller can change', () => {
  render(
    <>
      <Text>biasa</Text>
      <Text maxFontSizeMultiplier={2}>besar</Text>
      <TextInput placeholder="masukan" style={{ fontWeight: '600' }} />
    </>,
  );
  expect(screen.getByText('biasa').props.maxFontSizeMultiplier).toBe(1.3);
  expect(screen.getByText('besar').props.maxFontSizeMultiplier).toBe(2);
  const masukan = screen.getByPlaceholderText('masukan').props;
  expect(masukan.maxFontSizeMultiplier).toBe(1.3);
  expect(StyleSheet.flatten(masukan.style)).toEqual({
    fontFamily: 'Inter_600SemiBold',
    fontStyle: 'normal',
    fontWeight: 'normal',
  });
});

test.each([
  [1.3, 14, 20],
  [2, 14 * 1.3, 20 * 1.3],
])(
  'with letters enlarged by %d, the lines of a text grow no further than its letters',
  (skala, fontSize, lineHeight) => {
    pembesaran.mockReturnValue(skala);
    render(
      <Text variant="isi">
        luar <Text style={{ color: 'red' }}>dalam</Text>
      </Text>,
    );
    const luar = screen.getByText(/luar/).props;
    expect(StyleSheet.flatten(luar.style)).toMatchObject({ fontSize, lineHeight });
    // Android enlarges nothing on top of that.
    expect(luar.allowFontScaling).toBe(skala <= 1.3 ? undefined : false);
    expect(StyleSheet.flatten(screen.getByText('dalam').props.style)).not.toHaveProperty('fontSize');
  },
);

test('a text that shrinks to fit is cut short at its smallest size, and another text in its place starts anew', () => {
  const tampil = (teks: string) => (
    <Text variant="label" numberOfLines={1} mengecil>
      {teks}
    </Text>
  );
  const { rerender } = render(tampil('Penyulang Tompeha · Zona 2'));
  const keadaan = () => {
    const { adjustsFontSizeToFit, style } = screen.getByText(/Penyulang/).props as TextProps;
    return [adjustsFontSizeToFit, StyleSheet.flatten(style)?.fontSize];
  };
  // In its usual size of 13 it is 178 points wide.
  const beriLebar = (width: number) =>
    fireEvent(screen.getByText(/Penyulang/), 'layout', { nativeEvent: { layout: { width } } });
  beriLebar(140);
  expect(keadaan()).toEqual([true, 13]);
  beriLebar(110);
  expect(keadaan()).toEqual([false, 13 * 0.75]);

  rerender(tampil('Penyulang'));
  expect(keadaan()).toEqual([true, 13]);
});

test.each<[TextProps, string | undefined]>([
  [{ role: 'alert' }, 'assertive'],
  [{ 'aria-live': 'polite' }, 'polite'],
  [{ role: 'heading' }, undefined],
])('a phone reads out what %j has to say: %s', (props, kabar) => {
  render(<Text {...props}>Wajib diisi</Text>);
  expect(screen.getByText('Wajib diisi').props.accessibilityLiveRegion).toBe(kabar);
});

test('a swipe that begins on a number at the right scrolls the form, and the key of the keyboard still ends the input', () => {
  const kanan = { textAlign: 'right' } as const;
  render(
    <>
      <TextInput placeholder="jumlah" style={kanan} />
      <TextInput placeholder="kode" submitBehavior="submit" style={kanan} />
    </>,
  );
  const { multiline, submitBehavior } = screen.getByPlaceholderText('jumlah').props;
  expect([multiline, submitBehavior]).toEqual([true, 'blurAndSubmit']);
  // Android would submit it twice.
  expect(screen.getByPlaceholderText('kode').props.multiline).toBeFalsy();
});
