/*
 * Checks which substation part a kind of finding is assigned to, and that a kind without a part
 * also fits ARRESTER.
 */
import { komponenMaster, masterUntukKomponen } from './komponen';

// Codes must match exactly: lower-case "trafo" is no code, so the category "Kabel" decides and
// gives PHBTR.
test.each([
  [{ komponen: 'TRAFO', kategori: 'Kabel' }, 'TRAFO'],
  [{ komponen: 'trafo', kategori: 'Kabel' }, 'PHBTR'],
  [{ kategori: 'Kabel', jenis: 'Jumper TM kendor' }, 'FCO'],
  [{ kategori: ' Proteksi ', jenis: 'Lightning Arrester' }, 'ARRESTER'],
  [{ kategori: 'Proteksi', jenis: 'Fuse link putus' }, 'FCO'],
  [{ kategori: 'Trafo' }, 'TRAFO'],
  [{ kategori: 'Trafo distribusi' }, null],
  [{ kategori: 'PHB - TR' }, 'PHBTR'],
  [{ kategori: 'Konstruksi gardu' }, 'GARDU'],
  [{ kategori: 'Khusus' }, 'GARDU'],
  [{ kategori: 'Khususnya' }, null],
  [{ kategori: 5 }, null],
])('%j belongs to %s', (baris, komponen) => {
  expect(komponenMaster(baris)).toBe(komponen);
  expect(masterUntukKomponen(baris, 'ARRESTER')).toBe(komponen === 'ARRESTER' || komponen === null);
});
