/*
 * Shows the current choice as a bar of cells and lets the user change it in sheets, one open at a
 * time. The choice belongs to the caller: pilihan comes in, and a pick goes out through onPilih as
 * a complete new choice. The state here is just which sheet is open. The unit narrows the feeders
 * on offer, and a chosen feeder brings the cell for its zones.
 */
import { useMemo, useState } from 'react';

import type { OpsiPilih } from '@/components/form/DaftarOpsi';
import { LembarPilih } from '@/components/form/LembarPilih';
import { fmtAngka } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';

import {
  cariPenyulang,
  cariTerpilih,
  kunciBaris,
  labelUlpBuku,
  pilihPenyulang,
  pilihUlp,
  saringUlp,
  type OpsiUlpBuku,
  type PilihanPenyulang,
} from '../pilihan';
import type { BarisDaftarBuku } from '../rekaman';
import { BilahPemilih, type PetakPemilih } from './BilahPemilih';

/** The key of the option that stands for all units or zones. */
const KUNCI_SEMUA = '__semua__';
/**
 * Outside the sheets "all" is empty text, so the option's key is turned back: '__semua__' gives
 * '', and other keys stay as they are.
 */
const tanpaSemua = (key: string) => (key === KUNCI_SEMUA ? '' : key);

/**
 * A null gangguan means there is no outage count to show, so the open findings take its place. A
 * count of 0 is still shown as outages.
 */
const keOpsi = (baris: BarisDaftarBuku): OpsiPilih => ({
  key: kunciBaris(baris),
  judul: namaRapi(baris.nama),
  keterangan: labelUlpBuku(baris),
  info: baris.gangguan === null ? `${fmtAngka(baris.temuanTerbuka)} temuan` : `${fmtAngka(baris.gangguan)} ggn`,
});

function opsiUlp(daftar: readonly BarisDaftarBuku[], semuaUlp: readonly OpsiUlpBuku[]): OpsiPilih[] {
  // The UP3 is named when the units belong to more than one. Otherwise it would say the same in
  // every row.
  const banyakUp3 = new Set(semuaUlp.map(({ up3 }) => up3)).size > 1;
  const info = (jumlah: number) => `${fmtAngka(jumlah)} penyulang`;
  return [
    { key: KUNCI_SEMUA, judul: 'Semua ULP', info: info(daftar.length) },
    ...semuaUlp.map(({ key, nama, up3 }) => ({
      key,
      judul: namaRapi(nama),
      keterangan: banyakUp3 ? `UP3 ${namaRapi(up3)}` : undefined,
      info: info(saringUlp(daftar, key).length),
    })),
  ];
}

interface PemilihBukuProps {
  pilihan: PilihanPenyulang;
  onPilih: (pilihan: PilihanPenyulang) => void;
  /** All feeders of the area, and the units through which they run. */
  daftar: readonly BarisDaftarBuku[];
  semuaUlp: readonly OpsiUlpBuku[];
  /** The chosen unit, if there still is such a one. */
  ulp: OpsiUlpBuku | undefined;
  /** The zones of the book that is shown, and the name that it gives its feeder. */
  zona: readonly string[];
  namaBuku: string | undefined;
  memuatDaftar: boolean;
}

/** The choice of unit, feeder and zone, with the sheets in which each is made. */
export function PemilihBuku(props: PemilihBukuProps) {
  const { pilihan, onPilih, daftar, semuaUlp, ulp, zona, namaBuku, memuatDaftar } = props;
  const [lembar, setLembar] = useState<'ulp' | 'penyulang' | 'zona' | null>(null);
  const tutup = () => setLembar(null);
  // Looked up in the full list and not in the narrowed one, so the feeder is found whatever unit
  // is chosen. It is undefined while the list has yet to load.
  const terpilih = cariTerpilih(daftar, pilihan.penyulang);
  const tampil = useMemo(() => saringUlp(daftar, ulp?.key ?? ''), [daftar, ulp]);
  const opsi = useMemo(
    () => ({ ulp: opsiUlp(daftar, semuaUlp), penyulang: tampil.map(keOpsi) }),
    [daftar, semuaUlp, tampil],
  );
  // The chosen zone is held in upper case, like the keys of the zone options, so the book's own
  // spelling is found by comparing in upper case. Without a match the held text is shown.
  const namaZona = zona.find((nama) => nama.toUpperCase() === pilihan.zona) ?? pilihan.zona;

  const petak: PetakPemilih[] = [];
  // With a single unit there is nothing to choose, and the cell is left out.
  if (semuaUlp.length > 1) {
    petak.push({
      key: 'ulp',
      label: 'ULP',
      nilai: ulp ? namaRapi(ulp.nama) : 'Semua',
      kosong: !ulp,
      onPress: () => setLembar('ulp'),
    });
  }
  // The name comes from the list, else from the book, else from the key, so a chosen feeder can be
  // named before the list has loaded.
  petak.push({
    key: 'penyulang',
    label: 'Penyulang',
    nilai: pilihan.penyulang
      ? namaRapi(terpilih?.nama ?? namaBuku ?? pilihan.penyulang.key)
      : memuatDaftar
        ? 'Memuat penyulang…'
        : 'Pilih penyulang',
    kosong: !pilihan.penyulang,
    bobot: 1.3,
    onPress: () => setLembar('penyulang'),
  });
  if (pilihan.penyulang) {
    petak.push({
      key: 'zona',
      label: 'Zona',
      nilai: pilihan.zona ? namaRapi(namaZona) : 'Semua',
      kosong: !pilihan.zona,
      // Without a signal there may be no book of the chosen zone. It can be lifted all the same.
      disabled: zona.length === 0 && !pilihan.zona,
      onPress: () => setLembar('zona'),
    });
  }

  return (
    <>
      <BilahPemilih petak={petak} />
      <LembarPilih
        judul="Pilih ULP"
        visible={lembar === 'ulp'}
        onClose={tutup}
        opsi={opsi.ulp}
        terpilih={ulp?.key ?? KUNCI_SEMUA}
        onPilih={(key) => onPilih(pilihUlp(pilihan, tanpaSemua(key), terpilih))}
      />
      <LembarPilih
        judul="Pilih penyulang"
        visible={lembar === 'penyulang'}
        onClose={tutup}
        opsi={opsi.penyulang}
        terpilih={terpilih && kunciBaris(terpilih)}
        saring={(teks) => cariPenyulang(tampil, teks).map(keOpsi)}
        placeholderCari="Cari penyulang atau ULP…"
        kosong={memuatDaftar ? 'Memuat daftar penyulang…' : 'Tidak ada penyulang di wilayah ini.'}
        onPilih={(key) => {
          // Searched among the same rows that the sheet offers and its search covers. A key
          // without a row changes nothing.
          const baris = tampil.find((satu) => kunciBaris(satu) === key);
          if (baris) onPilih(pilihPenyulang(pilihan, baris));
        }}
      />
      <LembarPilih
        judul="Pilih zona"
        visible={lembar === 'zona'}
        onClose={tutup}
        opsi={[
          { key: KUNCI_SEMUA, judul: 'Semua zona' },
          ...zona.map((nama) => ({ key: nama.toUpperCase(), judul: namaRapi(nama) })),
        ]}
        terpilih={pilihan.zona || KUNCI_SEMUA}
        onPilih={(key) => onPilih({ ...pilihan, zona: tanpaSemua(key) })}
      />
    </>
  );
}
