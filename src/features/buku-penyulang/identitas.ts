import { labelUlp } from '@/features/aset-jtm/format';

type NamaPenyulang = Partial<Record<'penyulang' | 'ulp' | 'ulpKey', string | null>>;

/** The identity of a feeder in the register, as its detail's address has it: "KOTA|MERPATI 2". */
export type KunciPenyulang = `${string}|${string}`;

export const kunciPenyulang = ({ penyulang, ...unit }: NamaPenyulang): KunciPenyulang =>
  `${labelUlp(unit)}|${(penyulang ?? '').trim().toUpperCase()}`;
