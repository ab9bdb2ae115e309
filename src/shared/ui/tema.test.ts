import { secrets } from '@/platform/secure-store/index.node';
import type * as TestTema from '@/testing/tema';

const KUNCI = 'dorirur.tampilan.tema';
const TERANG = '#F3F4F6';
const GELAP = '#0e1217';

/** A freshly started app on a phone that has this choice stored. */
function mulai(tersimpan: string | null, skemaHp: 'light' | 'dark' = 'light') {
  secrets.clear();
  if (tersimpan !== null) secrets.set(KUNCI, tersimpan);
  jest.resetModules();
  return jest.requireActual<typeof TestTema>('@/testing/tema').tampilkan(skemaHp);
}

beforeEach(() => jest.useFakeTimers());

test.each([
  { tersimpan: null, pilihan: 'gelap', diminta: ['dark'] },
  { tersimpan: 'ungu', pilihan: 'gelap', diminta: ['dark'] },
  { tersimpan: 'terang', pilihan: 'terang', diminta: [] },
  { tersimpan: 'sistem', pilihan: 'sistem', diminta: ['unspecified'] },
])('starts with the stored choice: $tersimpan', async ({ tersimpan, pilihan, diminta }) => {
  const { act, muatTema, phone, terlihat } = mulai(tersimpan);
  expect(terlihat.dimuat).toBe(false);
  await act(muatTema);
  expect(terlihat).toMatchObject({ pilihan, dimuat: true });
  expect(phone.overrides).toEqual(diminta);
});

test('a change of scheme happens behind the curtain, and two quick ones one after the other', async () => {
  const { advance, setTema, setTiraiAktif, terlihat } = mulai(null);
  setTiraiAktif(true);
  void setTema('terang');
  void setTema('gelap');

  await advance(139);
  expect(terlihat).toMatchObject({ kanvas: GELAP, tirai: `${TERANG} naik` });
  await advance(1);
  expect(terlihat).toMatchObject({ kanvas: TERANG, tirai: `${TERANG} naik` });
  await advance(160);
  expect(terlihat.tirai).toBe(`${TERANG} turun`);
  expect(secrets.has(KUNCI)).toBe(false);
  await advance(260);
  expect(secrets.get(KUNCI)).toBe('terang');
  expect(terlihat).toMatchObject({ kanvas: TERANG, tirai: `${GELAP} naik` });
  await advance(560);
  expect(secrets.get(KUNCI)).toBe('gelap');
  expect(terlihat).toMatchObject({ kanvas: GELAP, tirai: '' });
});

test('while no curtain can cover it, a change shows at once', async () => {
  const { act, setTema, terlihat } = mulai(null);
  await act(() => setTema('terang'));
  expect(terlihat).toMatchObject({ kanvas: TERANG, tirai: '' });
});

test.each([
  { skemaHp: 'dark', tirai: '', kanvas: GELAP, lain: 'light', kanvasLain: TERANG },
  { skemaHp: 'light', tirai: `${TERANG} naik`, kanvas: TERANG, lain: 'dark', kanvasLain: GELAP },
] as const)('follows a $skemaHp phone that answers late', async ({ skemaHp, tirai, kanvas, lain, kanvasLain }) => {
  const { act, advance, muatTema, phone, setTema, setTiraiAktif, terlihat } = mulai('gelap', skemaHp);
  phone.delayMs = 80;
  await act(muatTema);
  await advance(80);
  setTiraiAktif(true);

  void setTema('sistem');
  await advance(200);
  expect(terlihat.tirai).toBe(tirai);
  await advance(560);
  expect(terlihat).toMatchObject({ pilihan: 'sistem', kanvas, tirai: '' });

  act(() => phone.setScheme(lain));
  expect(terlihat).toMatchObject({ kanvas: kanvasLain, tirai: '' });
});

test('a choice that can not be stored is reported, holds for now, and blocks no later one', async () => {
  const { act, advance, secureStoreFaults, setTema, terlihat } = mulai(null);
  secureStoreFaults.add(/^set/);
  const dilaporkan = expect(setTema('terang')).rejects.toThrow();
  await advance(2000);
  await dilaporkan;
  expect(terlihat.kanvas).toBe(TERANG);
  secureStoreFaults.clear();
  await act(() => setTema('sistem'));
  expect(secrets.get(KUNCI)).toBe('sistem');
});
