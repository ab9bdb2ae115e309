import { useEffect, useMemo, useState } from 'react';

import { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useFormState, useValue } from '@/shared/form/use-form';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';
import { akunDi } from '@/shared/wilayah/scope';

import { segmenMasterWilayah } from '../aturan/segmen';
import { batasSegmenSusulan, saringSegmenWilayah } from '../aturan/susulan';
import { urutkanTiangTerdekat } from '../aturan/terdekat';
import { useTiangSegmen } from '../data/patroli-offline';
import { fotoDariTempatLain, type IsianHasil } from './isian';
import type { Sasaran } from './sasaran';
import { calonTempat, ikutiAsal, ikutiSegmen, ikutiTiang, tawarkanJalur, type TempatIsian } from './tempat';

/** The segments that the result may belong to: those that are drawn, and those of the master data. */
function useJaringan({ jenis, up3, ulp }: Sasaran) {
  const { lines: semua, isLoading: memuatJalur } = useAsetJtmLines({ hemat: true, ulp });
  const { data, isLoading: memuatMaster } = useMasterPenyulang();
  const penyulang = isiDaftar(data?.penyulang);
  const user = useAuth((state) => state.user);
  const susulan = jenis === 'susulan';
  const batas = useMemo(
    () => (susulan && user ? batasSegmenSusulan(akunDi(user, { up3, ulp }), { up3, ulp }) : { up3, ulp }),
    [susulan, user, up3, ulp],
  );
  // A late entry is refused as a whole when one of its results lies in another ULP.
  const lines = useMemo(() => (susulan ? saringSegmenWilayah(semua, batas) : semua), [susulan, semua, batas]);
  const master = useMemo(() => segmenMasterWilayah(penyulang, batas), [penyulang, batas]);
  return { lines, master, memuatJalur, memuat: memuatJalur || memuatMaster };
}

/** Takes over what follows by itself, unless the form is being saved. */
function ikuti(form: Form<IsianHasil>, patch: (isian: IsianHasil) => Partial<TempatIsian> | null): void {
  const { status, values } = form.getState();
  const baru = status === 'filling' && patch(values);
  if (baru) form.fill(baru);
}

const useMengisi = (form: Form<IsianHasil>) => useFormState(form, ({ status }) => status === 'filling');
const useLokasiHasil = (form: Form<IsianHasil>) => useValue(form, ({ titik }) => titik.lokasi);

/** What can be chosen as the segment. Lets the form choose it by itself where the point leaves no doubt. */
export function useTempatHasil(form: Form<IsianHasil>) {
  const { sasaran } = form.read();
  const jaringan = useJaringan(sasaran);
  const { lines, master, memuat } = jaringan;
  const [semuaPenyulang, setSemuaPenyulang] = useState(false);
  const lokasi = useLokasiHasil(form);
  /** No position comes by itself. */
  const tanpaLokasi = useValue(form, (isian) => !isian.titik.lokasi && fotoDariTempatLain(isian));
  const mengisi = useMengisi(form);
  const penawaran = useMemo(
    () => tawarkanJalur(lines, sasaran.penyulangTujuan, semuaPenyulang),
    [lines, sasaran, semuaPenyulang],
  );
  const calon = useMemo(() => calonTempat(lokasi, lines, penawaran), [lokasi, lines, penawaran]);

  const { otomatis } = calon;
  useEffect(() => {
    if (mengisi) ikuti(form, (isian) => ikutiSegmen(isian, otomatis));
  }, [form, mengisi, otomatis]);

  const { asal } = sasaran;
  useEffect(() => {
    if (!mengisi || !asal || memuat) return;
    ikuti(form, (isian) => ikutiAsal(isian, asal, { lines, master }));
  }, [form, mengisi, asal, memuat, lines, master]);

  return { ...jaringan, penawaran, ...calon, lokasi, tanpaLokasi, setSemuaPenyulang };
}

/** The poles of the chosen line, the nearest first. Lets the form choose one by itself. */
export function useTiangHasil(form: Form<IsianHasil>, jalur: JtmLine) {
  const { asal } = form.read().sasaran;
  const lokasi = useLokasiHasil(form);
  const mengisi = useMengisi(form);
  const terbaca = useTiangSegmen(jalur);
  const { tiang } = terbaca;
  useEffect(() => {
    if (!mengisi || !tiang) return;
    ikuti(form, (isian) => ikutiTiang(isian, { lineId: jalur.id, tiang, titik: lokasi, asal }));
  }, [form, mengisi, tiang, jalur.id, lokasi, asal]);
  const calon = useMemo(() => urutkanTiangTerdekat(lokasi, tiang ?? []), [lokasi, tiang]);
  return { ...terbaca, calon };
}
