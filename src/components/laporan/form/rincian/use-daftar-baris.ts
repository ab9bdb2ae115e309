import { useMemo } from 'react';

import { hapusDariForm } from '@/components/form/hapus-beruntun';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';

import type { BarisIsian } from './baris';

export interface AksiBaris<Baris> {
  ubah(this: void, key: string, perubahan: Partial<Baris>): void;
  hapus(this: void, key: string): void;
  /** Folds the rows that are ready, so that the new one is the one to fill in. */
  tambah(this: void, baru: Baris): void;
}

/** One list of rows in a form. The actions keep their identity, and a row keeps its own until it changes. */
export function useDaftarBaris<Nama extends string, Baris extends BarisIsian>(
  form: Form<Record<Nama, readonly Baris[]>>,
  nama: Nama,
  siap: (baris: Baris) => boolean,
): [daftar: readonly Baris[], aksi: AksiBaris<Baris>] {
  const daftar = useValue(form, (isian) => isian[nama]);
  const aksi = useMemo<AksiBaris<Baris>>(() => {
    const dengan = (cara: (lama: readonly Baris[]) => readonly Baris[]) => (isian: Record<Nama, readonly Baris[]>) => ({
      ...isian,
      [nama]: cara(isian[nama]),
    });
    const tulis = (cara: (lama: readonly Baris[]) => readonly Baris[]) => form.change(dengan(cara));
    const lipat = (baris: Baris) => (siap(baris) && !baris.terlipat ? { ...baris, terlipat: true } : baris);
    return {
      ubah: (key, perubahan) =>
        tulis((lama) => lama.map((baris) => (baris.key === key ? { ...baris, ...perubahan } : baris))),
      hapus(key) {
        const item = form.read()[nama].find((baris) => baris.key === key)?.item;
        const tanpaBaris = dengan((lama) => lama.filter((baris) => baris.key !== key));
        hapusDariForm(form, item?.trim() || 'baris ini', tanpaBaris);
      },
      tambah: (baru) => tulis((lama) => [...lama.map(lipat), baru]),
    };
  }, [form, nama, siap]);
  return [daftar, aksi];
}

/** The user's frequent choices that the catalogue still has and the list doesn't have yet. */
export function pilihanSaran<Entri extends { item: string }>(
  saran: readonly string[],
  katalog: ReadonlyMap<string, Entri>,
  terpakai: readonly string[],
): { key: string; label: string }[] {
  return saran.flatMap((key) => {
    const entri = katalog.get(key);
    return entri && !terpakai.includes(key) ? [{ key, label: entri.item }] : [];
  });
}
