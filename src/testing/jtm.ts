import { rapikanLines, type JtmLine } from '@/features/aset-jtm/rekaman';
import type { JtmSegmenDetail, JtmTiang } from '@/features/aset-jtm/rekaman-segmen';

/** A line whose segment is named like its id, with whatever a test wants to be different. */
export const testLine = (id: string, differences: Partial<JtmLine> = {}): JtmLine =>
  rapikanLines([{ id, segmen: id, ...differences }])[0]!;

/** Pole n stands n steps of about 55 metres east of the first. */
export function testTiang(n: number, differences: Partial<JtmTiang> = {}): JtmTiang {
  const place = { latitude: -0.5, longitude: 117.15 + n * 0.0005 };
  return { id: `e${n}`, tiangId: `t${n}`, urutan: n, nomorTiang: `T${n}`, ...place, ...differences };
}

export function testSegmen(differences: Partial<JtmSegmenDetail> = {}): JtmSegmenDetail {
  const names = { penyulang: 'Mawar', penyulangKey: 'MAWAR', zona: '1', segmen: 'A' };
  return { ...testLine('MAWAR|1|A'), ...names, cabang: [], tiang: [], konduktor: [], ...differences };
}
