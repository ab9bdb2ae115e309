import { useState } from 'react';

import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { useCollageBuilder } from '@/components/form/foto/use-collage-builder';
import { DialogEdit } from '@/components/form/layar/DialogEdit';
import { useSimpanEdit } from '@/components/form/layar/use-simpan-edit';
import { titikTetap } from '@/components/form/titik/aturan';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { BagianCatatan } from '@/components/laporan/form/BagianCatatan';
import { BagianKoordinat } from '@/components/laporan/form/BagianKoordinat';
import { BagianWilayah } from '@/components/laporan/form/BagianWilayah';
import { fotoSebelum, periksaYangDiubah } from '@/components/laporan/form/isian-vegetasi';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { KolomPadam, KondisiAwal } from '@/components/laporan/form/vegetasi';
import type { EditMode } from '@/shared/form/opening';
import { useEditForm } from '@/shared/form/use-form';
import { usePendingFotoOverride } from '@/shared/foto-queue/hooks';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { siapkanFotoSlot } from '@/shared/laporan/foto-form';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { penebanganEkstraCreateSchema, type PenebanganEkstra } from '@/shared/schemas/penebangan-ekstra';
import { todayWita } from '@/shared/util/wita';

import { fotoTebang, TEMPAT_FOTO } from '../aturan';
import { extrWilayahMemory } from '../data';
import { isianDariLaporan } from '../form/isian';
import { perubahanTebang } from '../kirim';
import { CollageDokumentasi, Penebangan } from './BagianForm';

interface Props {
  laporan: PenebanganEkstra;
  mode: EditMode;
  onClose: () => void;
}

/** The dialog in which a report of extra felling is corrected, whether the server has it yet or not. */
export function EditModal({ laporan, mode, onClose }: Props) {
  const [awal] = useState(() => isianDariLaporan(laporan, todayWita()));
  const form = useEditForm(laporan.id, mode, awal);
  const lokasi = usePenampungLokasi();
  const stempel = useTitikDariFoto(form, { lokasi, fotoUtama: fotoSebelum, aturan: titikTetap });

  const { alamat } = fotoTebang(laporan, usePendingFotoOverride(laporan.id));
  const selebar = (width: number) => ({
    sebelum: alamat('sebelum', width),
    sesudah: alamat('sesudah', width),
    batang: alamat('batang', width),
  });
  const kolase = useCollageBuilder(form, TEMPAT_FOTO, selebar(PHOTO_WIDTH.FULL));
  const pratinjau = selebar(PHOTO_WIDTH.TILE);
  const kolaseLama = alamat('collage', PHOTO_WIDTH.TILE);

  const kirim = useSimpanEdit(form, {
    modul: 'penebangan_ekstra',
    laporan,
    periksa: (isian) => periksaYangDiubah(penebanganEkstraCreateSchema, isian, awal),
    async susun(isian, asal) {
      const gabungan = await kolase.untukKirim(() => asal.progress('Membuat collage…'));
      asal.progress('Memproses…');
      return { changes: perubahanTebang(isian), refs: await siapkanFotoSlot(isian, TEMPAT_FOTO, gabungan) };
    },
    onClose,
  });

  return (
    <DialogEdit
      form={form}
      kirim={kirim}
      onClose={onClose}
      judul="Edit Penebangan Ekstra"
      laporan={laporan}
      lapisan={<LapisanFoto form={form} lokasi={lokasi} />}
    >
      <KartuTanggal form={form}>
        <KolomPadam form={form} />
      </KartuTanggal>
      <KondisiAwal form={form} foto={pratinjau.sebelum}>
        <BagianKoordinat form={form} lokasi={lokasi} stempel={stempel} />
      </KondisiAwal>
      <BagianWilayah form={form} lokasi={lokasi} memory={extrWilayahMemory} unitTetap />
      <Penebangan form={form} foto={pratinjau} />
      <BagianCatatan form={form} />
      {kolaseLama && <CollageDokumentasi form={form} kolase={kolase} tersimpan={kolaseLama} />}
    </DialogEdit>
  );
}
