import { buatGaya } from './gaya';
import { kontras, teksBerwarna, teksBerwarnaGelap, teksBerwarnaTema, teksDiAtas, teksDiSolid } from './kontras';
import { PALET_GELAP, PALET_TERANG, paletUntuk } from './palet';

test('a data colour becomes readable text with as little change as possible', () => {
  // On white.
  expect(teksBerwarna('#DC2626')).toBe('#DC2626');
  expect(teksBerwarna('#F59E0B')).toBe('#a26807');
  expect(teksBerwarna('#FFFFFF')).toBe('#757575');
  // On the dark surface.
  expect(teksBerwarnaGelap('#F59E0B')).toBe('#F59E0B');
  expect(teksBerwarnaGelap('#DC2626')).toBe('#e35151');
  expect(teksBerwarnaGelap('#0066CC')).toBe('#3385d6');

  expect(teksBerwarnaTema('#0066CC', true)).toBe(teksBerwarnaGelap('#0066CC'));
  expect(teksBerwarnaTema('#F59E0B', false)).toBe(teksBerwarna('#F59E0B'));
});

test('a colour in another notation stays as it is', () => {
  for (const warna of ['#abc', 'rgba(1, 2, 3, 0.5)', '']) {
    expect(teksBerwarna(warna)).toBe(warna);
    expect(teksBerwarnaGelap(warna)).toBe(warna);
    expect(teksDiSolid(warna, true)).toBe('#FFFFFF');
  }
});

test('text on a fill is white wherever white reads better', () => {
  expect(teksDiAtas('#F59E0B')).toBe('#111827');
  expect(teksDiAtas('#DC2626')).toBe('#FFFFFF');
  for (const nama of ['aksen', 'ok', 'pending', 'bahaya', 'info', 'sorot'] as const) {
    expect([nama, teksDiSolid(PALET_GELAP[`${nama}Isi`], true)]).toEqual([nama, '#FFFFFF']);
    expect([nama, teksDiSolid(PALET_GELAP[nama], true)]).toEqual([nama, '#0b1220']);
    expect([nama, teksDiSolid(PALET_TERANG[nama], false)]).toEqual([nama, '#FFFFFF']);
  }
});

test('styles are built once per palette', () => {
  const pabrik = jest.fn((palet: typeof PALET_GELAP) => ({ color: palet.teks }));
  const gaya = buatGaya(pabrik);
  expect(gaya(paletUntuk('gelap'))).toBe(gaya(PALET_GELAP));
  expect(gaya(paletUntuk('sistem'))).toEqual({ color: PALET_TERANG.teks });
  expect(pabrik).toHaveBeenCalledTimes(2);
});

test.each([PALET_TERANG, PALET_GELAP])('small text is readable on every surface of the theme "$skema"', (palet) => {
  for (const latar of [palet.kanvas, palet.permukaan, palet.permukaanMuda, palet.latarHero, palet.latarLembar]) {
    const [terang, gelap] = palet.gelap ? [palet.petunjuk, latar] : [latar, palet.petunjuk];
    expect(kontras(terang, gelap)).toBeGreaterThanOrEqual(4.5);
  }
});
