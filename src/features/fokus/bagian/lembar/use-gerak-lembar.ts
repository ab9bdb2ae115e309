import { useLayoutEffect, useMemo, useState } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue, withSpring, withTiming, type SharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import type { SheetDrag } from '@/platform/sheet/types';
import { useGerakDikurangi } from '@/shared/ui/gerak';
import { useLajuJari } from '@/shared/ui/laju-jari';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  AMBANG,
  awalTarikan,
  dasarAwal,
  ikutiTarikan,
  lajuLepas,
  PEGAS,
  titikSetelahLepas,
  type TitikLembar,
  type UkuranLembar,
} from './aturan';

interface Opsi {
  offset: UkuranLembar['offset'];
  tinggiKepala: number;
  /** How far the list in the sheet is scrolled. */
  gulirY: SharedValue<number>;
  /** Called as soon as the sheet sets out for a stop. */
  onMenuju: (titik: TitikLembar) => void;
  onTiba: (titik: TitikLembar) => void;
}

/**
 * Moves the sheet between its stops. A drag and the way to a stop run on the animation thread, which tells this one only
 * when they begin and end. At rest the sheet stands at the fixed place of its stop, and goes with it when that changes.
 */
export function useGerakLembar({ offset, tinggiKepala, gulirY, onMenuju, onTiba }: Opsi) {
  const [{ titik, diam }, setLetak] = useState<{ titik: TitikLembar; diam: boolean }>({ titik: 'sedang', diam: true });
  const kurangiGerak = useGerakDikurangi();
  const offsetDiam = offset[titik];
  const bisaGulir = titik !== 'ringkas';

  const y = useSharedValue(offsetDiam);
  const kini = useSharedValue({ offset, tinggiKepala, bisaGulir, kurangiGerak });
  const animasi = useSharedValue(false);
  /** `lewat`: how far it had already gone when its drag began. A busy phone tells of a whole flick at once. */
  const jari = useSharedValue({ id: 0, disentuh: false, menarik: false, x: 0, y: 0, lewat: 0, dariKepala: false });
  const tarikan = useSharedValue({ awal: 0, dasar: 0, dariKepala: false });
  const lajuJari = useLajuJari();

  useLayoutEffect(() => {
    kini.set({ offset, tinggiKepala, bisaGulir, kurangiGerak });
  }, [kini, offset, tinggiKepala, bisaGulir, kurangiGerak]);
  useLayoutEffect(() => {
    if (diam) y.set(offsetDiam);
  }, [diam, offsetDiam, y]);

  const setDiam = useFungsiStabil((baru: boolean) =>
    setLetak((lama) => (lama.diam === baru ? lama : { ...lama, diam: baru })),
  );
  const berangkat = useFungsiStabil((tujuan: TitikLembar) => {
    setDiam(false);
    onMenuju(tujuan);
  });
  const tiba = useFungsiStabil((tujuan: TitikLembar, disentuh: boolean) => {
    onTiba(tujuan);
    setLetak({ titik: tujuan, diam: !disentuh });
  });

  const gerak = useMemo(() => {
    const menuju = (tujuan: TitikLembar, tempat: number, { laju = 0, langsung = false }) => {
      'worklet';
      const selesai = (utuh?: boolean) => {
        'worklet';
        // One that was cut off leaves the stop as it was, until the next has run to its end.
        if (!utuh) return;
        animasi.set(false);
        scheduleOnRN(tiba, tujuan, jari.get().disentuh);
      };
      animasi.set(true);
      if (langsung) y.set(withTiming(tempat, { duration: 0 }, selesai));
      else y.set(withSpring(tempat, { ...PEGAS, velocity: laju }, selesai));
    };
    const keadaan = () => {
      'worklet';
      return { ...tarikan.get(), bisaGulir: kini.get().bisaGulir, gulirY: gulirY.get() };
    };
    const mulai = (geser: number, dariKepala: boolean) => {
      'worklet';
      const awal = y.get();
      // The finger stops an animation, which would otherwise count as running for ever.
      y.set(awal);
      animasi.set(false);
      tarikan.set({ awal, dariKepala, dasar: dasarAwal({ ...keadaan(), dariKepala }, geser) });
    };
    const ikuti = (geser: number) => {
      'worklet';
      const baru = ikutiTarikan(keadaan(), geser, kini.get().offset.ringkas);
      tarikan.set({ ...tarikan.get(), dasar: baru.dasar });
      if (baru.y !== null) y.set(baru.y);
    };
    const lepas = (lajuAkhir: number) => {
      'worklet';
      const { offset: tempat, kurangiGerak: langsung } = kini.get();
      const laju = lajuLepas(keadaan(), lajuAkhir);
      const tujuan = titikSetelahLepas(y.get(), laju, tempat);
      scheduleOnRN(berangkat, tujuan);
      menuju(tujuan, tempat[tujuan], { laju, langsung });
    };
    return { menuju, mulai, ikuti, lepas };
  }, [y, kini, tarikan, jari, animasi, gulirY, tiba, berangkat]);

  const pan = useMemo(
    () =>
      Gesture.Pan()
        .withTestId('tarik-antrean')
        .manualActivation(true)
        .onTouchesDown(({ allTouches: [satu] }) => {
          if (!satu || jari.get().disentuh) return;
          const dariKepala = satu.y < kini.get().tinggiKepala;
          const { id, absoluteX: x, absoluteY: y } = satu;
          jari.set({ id, disentuh: true, menarik: false, x, y, lewat: 0, dariKepala });
          scheduleOnRN(setDiam, false);
        })
        .onTouchesMove(({ allTouches: [satu] }, keadaan) => {
          // A thumb moves in an arc: once it drags the sheet, it may go sideways.
          if (!satu || jari.get().menarik) return;
          const geserY = satu.absoluteY - jari.get().y;
          const awal = awalTarikan(satu.absoluteX - jari.get().x, geserY);
          if (awal === 'gagal') keadaan.fail();
          if (awal !== 'mulai') return;
          jari.set({ ...jari.get(), lewat: geserY - Math.sign(geserY) * AMBANG });
          keadaan.activate();
        })
        .onStart(({ translationY }) => {
          const { lewat, dariKepala } = jari.get();
          jari.set({ ...jari.get(), menarik: true });
          lajuJari.mulai(translationY);
          gerak.mulai(lewat + translationY, dariKepala);
          gerak.ikuti(lewat + translationY);
        })
        .onUpdate(({ translationY }) => {
          lajuJari.ikuti(translationY);
          gerak.ikuti(jari.get().lewat + translationY);
        })
        .onTouchesUp(({ changedTouches }) => {
          const { id, disentuh, menarik, x, y: dari, dariKepala } = jari.get();
          const satu = changedTouches.find((lain) => lain.id === id);
          if (!satu || !disentuh || menarik) return;
          const geserY = satu.absoluteY - dari;
          if (awalTarikan(satu.absoluteX - x, geserY) !== 'mulai') return;
          gerak.mulai(0, dariKepala);
          gerak.ikuti(geserY);
          gerak.lepas(0);
        })
        // One that the phone breaks off must not leave the sheet between two stops.
        .onEnd(({ velocityY }, berhasil) => gerak.lepas(berhasil ? lajuJari.saatLepas(velocityY) : 0))
        .onFinalize(() => {
          jari.set({ ...jari.get(), disentuh: false, menarik: false });
          if (!animasi.get()) scheduleOnRN(setDiam, true);
        }),
    [gerak, jari, lajuJari, kini, animasi, setDiam],
  );

  /** For a finger that a browser has taken away from the gesture. */
  const tarikanDaftar = useMemo((): SheetDrag => {
    const { mulai, ikuti, lepas } = gerak;
    return {
      scrollY: gulirY,
      setAtRest: setDiam,
      begin: (geser) => mulai(geser, false),
      follow: ikuti,
      release: (_, laju) => lepas(laju),
      springBack: () => lepas(0),
    };
  }, [gerak, gulirY, setDiam]);

  const pindah = useFungsiStabil((tujuan: TitikLembar) => {
    berangkat(tujuan);
    gerak.menuju(tujuan, offset[tujuan], { langsung: kurangiGerak });
  });

  return { titik, diam, y, pan, tarikanDaftar, pindah };
}
