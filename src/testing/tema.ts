/*
 * Mounts a component that draws nothing and copies what the theme hooks return into one shared
 * object, which tests read as plain values.
 */
import { createElement } from 'react';
import { act, create } from 'react-test-renderer';

import { phone } from '@/platform/appearance/index.node';
import { secureStoreFaults } from '@/platform/secure-store/index.node';
import { muatTema, setTema, setTiraiAktif, useTema, useTemaDimuat, useTirai, useWarna } from '@/shared/ui/tema';

import { advance } from './clock';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true, IS_REACT_NATIVE_TEST_ENVIRONMENT: true });

/** What a component sees of the theme now. */
const terlihat = { pilihan: '', kanvas: '', dimuat: false, tirai: '' };

function Layar(): null {
  const { warna, fase } = useTirai();
  // Changes the object in place, so a reference handed out earlier shows the latest render.
  // Without `warna`, `tirai` is empty.
  Object.assign(terlihat, {
    pilihan: useTema().pilihan,
    kanvas: useWarna().kanvas,
    dimuat: useTemaDimuat(),
    tirai: warna ? `${warna} ${fase}` : '',
  });
  return null;
}

export function tampilkan(skemaHp: 'light' | 'dark') {
  phone.setScheme(skemaHp);
  // The scheme is set before this first render, and `act` flushes effects, so `terlihat` is filled
  // on return.
  act(() => void create(createElement(Layar)));
  return { act, advance, muatTema, phone, secureStoreFaults, setTema, setTiraiAktif, terlihat };
}
