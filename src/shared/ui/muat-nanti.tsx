import { createElement, useEffect, useState, type ComponentType } from 'react';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { showDialog } from './dialog/dialog';
import { KeadaanGagal } from './Keadaan';

type Ambil<Props> = () => Promise<ComponentType<Props>>;

const PESAN = 'Bagian aplikasi ini belum termuat. Coba lagi saat ada sinyal.';

/** Fetches a script once, however many ask for it. After a failure the next one tries again. */
function buatPemuat<Props>(ambil: Ambil<Props>) {
  let berjalan: Promise<void> | null = null;
  const pemuat = {
    termuat: null as ComponentType<Props> | null,
    muat(): Promise<void> {
      berjalan ??= ambil()
        .then((bagian) => void (pemuat.termuat = bagian))
        .finally(() => (berjalan = null));
      return berjalan;
    },
  };
  return pemuat;
}

/** The component once it is there. Unlike with `lazy()`, that is as soon as its script has come. */
function useTermuat<Props>(pemuat: ReturnType<typeof buatPemuat<Props>>, onGagal: () => void, percobaan = 0) {
  const [termuat, setTermuat] = useState(() => pemuat.termuat);
  const gagal = useFungsiStabil(onGagal);
  useEffect(() => {
    if (termuat) return;
    let dipakai = true;
    pemuat.muat().then(
      () => dipakai && setTermuat(() => pemuat.termuat),
      () => dipakai && gagal(),
    );
    return () => {
      dipakai = false;
    };
  }, [pemuat, termuat, gagal, percobaan]);
  return termuat;
}

/** A sheet or dialog whose script is fetched when it is first drawn. */
export function muatNanti<Props extends { onClose: () => void }>(ambil: Ambil<Props>): ComponentType<Props> {
  const pemuat = buatPemuat(ambil);
  return function Nanti(props: Props) {
    const Bagian = useTermuat(pemuat, () => {
      props.onClose();
      showDialog('Belum bisa dibuka', PESAN);
    });
    return Bagian && <Bagian {...props} />;
  };
}

/** The same for what fills a screen. `siapkan` fetches the script before it is drawn. */
export function muatLayar<Props extends object>(ambil: Ambil<Props>) {
  const pemuat = buatPemuat(ambil);
  function Layar(props: Props) {
    const [gagal, setGagal] = useState(false);
    const [percobaan, setPercobaan] = useState(0);
    const Bagian = useTermuat(pemuat, () => setGagal(true), percobaan);
    if (Bagian || !gagal) return Bagian && createElement(Bagian, props);
    const cobaLagi = () => {
      setGagal(false);
      setPercobaan(percobaan + 1);
    };
    return <KeadaanGagal judul="Belum bisa dibuka" pesan={PESAN} onCobaLagi={cobaLagi} />;
  }
  return Object.assign(Layar, { siapkan: () => void pemuat.muat().catch(() => {}) });
}
