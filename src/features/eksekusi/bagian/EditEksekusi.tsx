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
import { fotoSebelum } from '@/components/laporan/form/isian-vegetasi';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { KolomPadam, KondisiAwal } from '@/components/laporan/form/vegetasi';
import { TemuanReferenceCard } from '@/features/temuan/bagian/TemuanReferenceCard';
import type { EditMode } from '@/shared/form/opening';
import { useEditForm } from '@/shared/form/use-form';
import { usePendingFotoOverride } from '@/shared/foto-queue/hooks';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { todayWita } from '@/shared/util/wita';
import { wilayahMemory } from '@/shared/wilayah/wilayah-memory';

import type { Eksekusi } from '../data';
import { isianDariLaporan, periksaEdit, TEMPAT_FOTO } from '../form/isian';
import { useTemuanForm } from '../form/use-temuan-form';
import { fotoEksekusi } from '../foto';
import { susunEditEksekusi } from '../kirim';
import type { VarianEksekusi } from '../varian';
import { FotoCollage, Pekerjaan } from './BagianForm';

interface Props {
  varian: VarianEksekusi;
  laporan: Eksekusi;
  mode: EditMode;
  onClose: () => void;
}

/** The dialog in which a ROW or P0 report is corrected, whether the server has it yet or not. */
export function EditEksekusi({ varian, laporan, mode, onClose }: Props) {
  const [awal] = useState(() => isianDariLaporan(laporan, todayWita()));
  const form = useEditForm(laporan.id, mode, awal);
  const { temuan, terkunci } = useTemuanForm(form);

  const lokasi = usePenampungLokasi();
  const { verifikasiSebelum, wilayahDulu } = varian.edit;
  // The report has its point already, so a new photo is read only when the officer asks for it.
  const stempel = useTitikDariFoto(form, { lokasi, fotoUtama: fotoSebelum, aturan: titikTetap, verifikasiSebelum });
  const { alamat } = fotoEksekusi(varian, laporan, usePendingFotoOverride(laporan.id));
  const kolase = useCollageBuilder(form, TEMPAT_FOTO, {
    sebelum: alamat('sebelum', PHOTO_WIDTH.FULL),
    sesudah: alamat('sesudah', PHOTO_WIDTH.FULL),
  });
  const kolaseLama = alamat('collage', PHOTO_WIDTH.TILE);

  const kirim = useSimpanEdit(form, {
    modul: varian.modul,
    laporan,
    periksa: (isian) => periksaEdit(isian, awal),
    susun: (isian, asal) => susunEditEksekusi({ isian, asal, kolase }),
    onClose,
  });

  const wilayah = (
    <BagianWilayah
      form={form}
      lokasi={lokasi}
      memory={wilayahMemory}
      opsional={['penyulang']}
      terkunci={terkunci.wilayah ? 'Dari temuan' : undefined}
      unitTetap
    />
  );
  return (
    <DialogEdit
      form={form}
      kirim={kirim}
      onClose={onClose}
      judul={`Edit Laporan ${varian.nama}`}
      laporan={laporan}
      lapisan={<LapisanFoto form={form} lokasi={lokasi} />}
    >
      {temuan && <TemuanReferenceCard temuan={temuan} tanpaTautan tetap />}
      <KartuTanggal form={form}>
        <KolomPadam form={form} />
      </KartuTanggal>
      {wilayahDulu && wilayah}
      <KondisiAwal form={form} foto={alamat('sebelum', PHOTO_WIDTH.TILE)}>
        <BagianKoordinat form={form} lokasi={lokasi} stempel={stempel} terkunci={terkunci.titik} />
      </KondisiAwal>
      {!wilayahDulu && wilayah}
      <Pekerjaan form={form} foto={alamat('sesudah', PHOTO_WIDTH.TILE)} jenisTerkunci={terkunci.jenisPohon} />
      <BagianCatatan form={form} />
      {kolaseLama && <FotoCollage kolase={kolase} foto={kolaseLama} />}
    </DialogEdit>
  );
}
