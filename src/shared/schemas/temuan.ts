import * as v from 'valibot';

import { isian } from './isian';

const teksSampai = (panjang: number) => v.nullish(v.pipe(v.string(), v.maxLength(panjang)));

export const temuanItemSchema = isian({
  masterTemuanId: teksSampai(120),
  kategori: teksSampai(120),
  jenis: teksSampai(120),
  prioritas: teksSampai(60),
  jumlah: v.nullish(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(100_000))),
});
export type TemuanItem = v.InferOutput<typeof temuanItemSchema>;
