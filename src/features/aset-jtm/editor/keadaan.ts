import { createStore, useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';

import type { Letak } from '@/shared/geo/koordinat';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticLight } from '@/shared/ui/haptics';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import type { Diberitahu } from '@/shared/versi/bentrok-langsung';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

import { idDariKunci, kunciSegmenDariLine } from '../format';
import type { KunciSegmen } from '../rekaman';
import type { JtmSegmenDetail, TiangBingkai, WilayahTulis } from '../rekaman-segmen';
import {
  badanLine,
  galatLine,
  keTiangJalur,
  muatLine,
  sidikJari,
  type IsianLine,
  type Konstruksi,
  type TiangJalur,
} from './isian';
import { adaKonstruksi, wilayahUntuk } from './opsi';
import type { Snap } from './panel';
import { indeksTiang, masukkan, type Susunan } from './susunan';
import type { IsianTiangBaru, SimpanTiangLine } from './tiang-baru';

export type Tulisan = 'simpan' | 'tiang' | 'hapus' | 'segmen';

/** The state of one open editor. */
export interface KeadaanEditor extends IsianLine, Susunan {
  /** The server's record with which the editor opened. */
  awal: JtmSegmenDetail | null;
  /** What the server has of the line: its key (null for a new line), and the `sidikEditor` of its content. */
  tersimpan: { kunci: KunciSegmen | null; sidik: string };
  /**
   * The line as the user has last seen it, in the form in which it is saved. His own saves count as seen. Null until the first
   * save: then it is `awal`.
   */
  dilihat: BadanEditor | null;
  diberitahu: Diberitahu<BadanEditor> | null;
  /**
   * The last save, if it got no clear answer. The server may have stored it all the same. A line that now stands under
   * `kunciBaru` is this one, since there was none before.
   */
  takTerjawab: { kunciBaru: KunciSegmen | null; badan: BadanEditor } | null;
  /** Saves the new pole that is being placed. It remembers tries without an answer, also when the pole is put elsewhere. */
  simpanTiang: SimpanTiangLine | null;
  /** The last request for a new master segment got no answer. */
  segmenTakTerjawab: boolean;
  /** The construction that poles get when they are added. */
  bawaan: Konstruksi;
  daftarWilayah: readonly WilayahTulis[];
  /** The line's ULP. Empty until one is chosen. */
  ulpKey: string;
  /** The name of a master segment that is being typed. */
  segmenBaru: string | null;
  tiangBaru: IsianTiangBaru;
  /** The poles that this editor has created, and the ids of those that it has deleted again. */
  dibuat: readonly TiangBingkai[];
  dihapus: readonly string[];
  /** The requests under way. */
  berjalan: readonly Tulisan[];
  /** The user has tapped Save. From then on the errors show even while the line has no pole. */
  dicoba: boolean;
  /** The line's id, once all of it is saved and the editor can close. */
  selesai: string | null;
  /** Whether a tap on the bare map places a new pole. */
  mode: 'pilih' | 'tambah';
  /** Where the new pole is to stand. */
  calon: Letak | null;
  /** Each new object asks the map to show this place. */
  fokus: Letak | null;
  /** Each new object asks the list to show this pole's row, or without an id the card of the new pole. */
  gulirKe: { tiangId?: string } | null;
  snap: Snap;
  identitasTerbuka: boolean;
}

/** Equal for two states that save the same line in the same unit. */
export const sidikEditor = (isian: IsianLine & Pick<KeadaanEditor, 'ulpKey'>): string =>
  `${isian.ulpKey}|${sidikJari(isian)}`;

function keadaanAwal(awal: JtmSegmenDetail | null): KeadaanEditor {
  const isian = { ...muatLine(awal), ulpKey: kunciWilayah(awal?.ulp, 'ULP') };
  const { kategori = '', konstruksi = '' } = isian.jalur.filter(adaKonstruksi).at(-1) ?? {};
  return {
    ...isian,
    awal,
    tersimpan: { kunci: awal && kunciSegmenDariLine(awal), sidik: sidikEditor(isian) },
    dilihat: null,
    diberitahu: null,
    takTerjawab: null,
    simpanTiang: null,
    segmenTakTerjawab: false,
    sorot: null,
    terbuka: null,
    sisipSetelah: null,
    bawaan: { kategori, konstruksi },
    daftarWilayah: [],
    segmenBaru: null,
    tiangBaru: { nomor: '', ukuran: '', jenis: '', sirkuit: '', masukkan: true, ulpKey: '' },
    dibuat: [],
    dihapus: [],
    berjalan: [],
    dicoba: false,
    selesai: null,
    mode: 'pilih',
    calon: null,
    fokus: null,
    gulirKe: null,
    snap: 'sedang',
    identitasTerbuka: false,
  };
}

const satuSatunya = (daftar: readonly WilayahTulis[]) => (daftar.length === 1 ? daftar[0] : undefined);

/** A stored line never moves to another ULP by itself, even when the user has only that one. */
export function wilayahLine({ daftarWilayah, ulpKey }: KeadaanEditor): WilayahTulis | undefined {
  return ulpKey ? wilayahUntuk(daftarWilayah, ulpKey) : satuSatunya(daftarWilayah);
}

export function wilayahTiangBaru(keadaan: KeadaanEditor): WilayahTulis | undefined {
  const { daftarWilayah, tiangBaru } = keadaan;
  return wilayahUntuk(daftarWilayah, tiangBaru.ulpKey) ?? wilayahLine(keadaan) ?? satuSatunya(daftarWilayah);
}

export const kunciArea = (wilayah?: WilayahTulis) => ({ up3Key: wilayah?.up3Key ?? '', ulpKey: wilayah?.ulpKey ?? '' });

export type BadanEditor = ReturnType<typeof kunciArea> & ReturnType<typeof badanLine>;

/** The body of a save: of the line as the editor has it, or as it would have this record of the server. */
export function badanEditor(keadaan: KeadaanEditor, rekaman?: JtmSegmenDetail): BadanEditor {
  const isi = rekaman ? { ...keadaan, ...muatLine(rekaman), ulpKey: kunciWilayah(rekaman.ulp, 'ULP') } : keadaan;
  return { ...kunciArea(wilayahLine(isi)), ...badanLine(isi, rekaman ?? keadaan.awal) };
}

export function galatEditor(keadaan: KeadaanEditor): string[] {
  const tanpaUlp = keadaan.daftarWilayah.length > 1 && !keadaan.ulpKey;
  return [...(tanpaUlp ? ['ULP belum dipilih.'] : []), ...galatLine(keadaan)];
}

/** What was begun beside the line and isn't in it yet. */
export function belumDimasukkan({ calon, segmenBaru }: KeadaanEditor): string[] {
  return [
    calon !== null && 'Tiang baru di peta belum disimpan. Ketuk “Simpan tiang” atau “Batal”.',
    !!segmenBaru?.trim() && 'Segmen baru belum ditambahkan. Ketuk “Tambah” atau “Batal”.',
  ].filter((teks) => teks !== false);
}

export const belumDisimpan = (keadaan: KeadaanEditor): boolean => sidikEditor(keadaan) !== keadaan.tersimpan.sidik;

/** What would be lost if the editor closed now, in the words for its user; null for nothing. */
export function yangAkanHilang(keadaan: KeadaanEditor): string | null {
  if (belumDisimpan(keadaan)) return 'perubahan pada line ini';
  return belumDimasukkan(keadaan).length > 0 ? 'tiang atau segmen yang sedang diisi' : null;
}

const naik = (snap: Snap): Snap => (snap === 'minim' ? 'sedang' : snap);

export type Editor = ReturnType<typeof buatEditor>;

/** Makes the state of one editor and its actions. It is a store, so that a tap redraws only what it changes. */
export function buatEditor(awal: JtmSegmenDetail | null) {
  const store = createStore(() => keadaanAwal(awal));
  const { getState: baca, setState: ubah } = store;

  function tambahkan(tiang: TiangBingkai): void {
    const { tersimpan, bawaan, dibuat } = baca();
    const lineId = tersimpan.kunci ? idDariKunci(tersimpan.kunci) : undefined;
    const baru = dibuat.some(({ id }) => id === tiang.id);
    ubah((kini) => masukkan(kini, keTiangJalur(tiang, { lineId, bawaan, baru })));
  }

  function bukaDariPeta(tiangId: string): void {
    ubah(({ snap }) => ({ sorot: tiangId, terbuka: tiangId, snap: naik(snap), gulirKe: { tiangId } }));
  }

  return {
    store,
    baca,
    ubah,
    tambahkan,
    bukaDariPeta,

    pilihTiang(this: void, tiang: TiangBingkai): void {
      if (indeksTiang(baca().jalur, tiang.id) >= 0) return bukaDariPeta(tiang.id);
      hapticLight();
      tambahkan(tiang);
    },

    taruhCalon(this: void, calon: Letak): void {
      if (baca().mode !== 'tambah') return;
      ubah(({ calon: lama, simpanTiang, snap }) => ({
        calon,
        // Without a card that is open already, this is another pole.
        simpanTiang: lama && simpanTiang,
        snap: naik(snap),
        gulirKe: {},
      }));
    },

    /** Shows what `belumDimasukkan` names: the panel may be lowered, and the fields of the line's name folded. */
    tunjukkanIsian(this: void): void {
      ubah(({ snap, segmenBaru, identitasTerbuka }) => ({
        snap: segmenBaru === null ? naik(snap) : 'penuh',
        identitasTerbuka: identitasTerbuka || segmenBaru !== null,
        gulirKe: {},
      }));
    },

    ketukBaris({ tiangId, letak }: TiangJalur): void {
      ubah(({ terbuka, fokus, gulirKe }) => ({
        sorot: tiangId,
        terbuka: terbuka === tiangId ? null : tiangId,
        fokus: letak ? { ...letak } : fokus,
        // The fields of the pole would otherwise open below the edge of the screen.
        gulirKe: terbuka === tiangId ? gulirKe : { tiangId },
      }));
    },

    /** Sets or clears the insertion point, and lowers the panel so that the next poles can be tapped. */
    alihSisip(tiangId: string): void {
      ubah(({ sisipSetelah }) => ({
        sisipSetelah: sisipSetelah === tiangId ? null : tiangId,
        mode: 'pilih',
        calon: null,
        snap: 'minim',
      }));
    },

    terapkanBawaan(this: void): void {
      ubah(({ jalur, bawaan: { kategori, konstruksi } }) => ({
        jalur: jalur.map((tiang) => ({ ...tiang, kategori, konstruksi: konstruksi.trim() })),
      }));
    },

    /** Chooses one level of the line's name. Another choice than before empties the levels below it. */
    pilihTingkat(tingkat: 'ulpKey' | 'penyulang' | 'zona', nilai: string): void {
      if (baca()[tingkat] === nilai) return;
      const diBawah = { ulpKey: { penyulang: '', zona: '' }, penyulang: { zona: '' }, zona: {} }[tingkat];
      ubah({ ...diBawah, segmen: '', [tingkat]: nilai });
    },

    pilihDariCari(this: void, { ulp, penyulang, zona, segmen }: SegmenWilayah): void {
      const { daftarWilayah, ulpKey } = baca();
      const wilayah = wilayahUntuk(daftarWilayah, ulp);
      if (!wilayah && daftarWilayah.length > 0) {
        const pesan = `Segmen ini milik ULP ${ulp}. Line hanya bisa ditambahkan di ULP yang Anda kelola.`;
        return showDialog('Di luar wilayah Anda', pesan);
      }
      ubah({ segmenBaru: null, ulpKey: wilayah?.ulpKey ?? ulpKey, penyulang, zona, segmen });
    },
  };
}

/** Follows a part of an editor's state. An object or a list counts as changed when one of its members has. */
export function useEditor<Bagian>({ store }: Editor, pilih: (keadaan: KeadaanEditor) => Bagian): Bagian {
  return useStore(store, useShallow(pilih));
}
