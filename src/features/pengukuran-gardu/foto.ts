import { isLocalUri } from '@/shared/foto-queue/validasi';
import { versiFoto } from '@/shared/foto/alamat';
import { fotoPhasaField } from '@/shared/laporan/snapshot';
import type { PlainObject } from '@/shared/util/json';

import type { Fase } from './aturan/fase';

/** The address of one reading's photo, as a report or one of its directions has stored it. */
export function urlFotoUkur(baris: object, fase: Fase): string | null {
  const alamat = (baris as PlainObject)[fotoPhasaField(fase)];
  return typeof alamat === 'string' && alamat !== '' ? alamat : null;
}

/** The address under which a stored photo is shown. A file on the phone stays as it is: with a query it is no file. */
export function alamatBerversi(tersimpan: string): string {
  if (isLocalUri(tersimpan)) return tersimpan;
  return `${tersimpan}${tersimpan.includes('?') ? '&' : '?'}v=${versiFoto(tersimpan)}`;
}
