import type { ReactNode } from 'react';

import type { Form } from '@/shared/form/form';
import { useField } from '@/shared/form/use-form';

interface KolomProps<Isian, Nama extends keyof Isian> {
  form: Form<Isian>;
  nama: Nama;
  children: (nilai: Isian[Nama], ubah: (nilai: Isian[Nama]) => void) => ReactNode;
}

/** Binds a control to one value of a form. A change redraws this control and nothing around it. */
export function Kolom<Isian, Nama extends keyof Isian>({ form, nama, children }: KolomProps<Isian, Nama>) {
  return children(...useField(form, nama));
}
