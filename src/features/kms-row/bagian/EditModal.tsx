import { useState } from 'react';

import { DialogEdit } from '@/components/form/layar/DialogEdit';
import { useSimpanEdit } from '@/components/form/layar/use-simpan-edit';
import { useWilayahTerakhir } from '@/components/laporan/form/use-wilayah-terakhir';
import type { EditMode } from '@/shared/form/opening';
import { useEditForm } from '@/shared/form/use-form';
import type { KmsRow } from '@/shared/schemas/kms-row';

import { kmsWilayahMemory } from '../data';
import { isianDariLaporan, periksaKms, type IsianKms } from '../form/isian';
import { penyusunEditKms, perubahanKms } from '../kirim';
import { BagianKms } from './BagianKms';

const BERHASIL = {
  simpan: 'Perubahan disimpan.',
  DRAFT: 'Perubahan disimpan & laporan terkirim ke approver.',
  REJECT: 'Perubahan disimpan & revisi terkirim.',
};

/** The dialog in which a KMS report is corrected. */
export function EditModal({ laporan, mode, onClose }: { laporan: KmsRow; mode: EditMode; onClose: () => void }) {
  const [awal] = useState(laporan);
  const [susunPerubahan] = useState(() => penyusunEditKms(awal));
  const form = useEditForm(laporan.id, mode, isianDariLaporan(awal));
  const recent = useWilayahTerakhir(kmsWilayahMemory, form);
  const tanpaPerubahan = (isian: IsianKms) => mode === 'edit' && Object.keys(perubahanKms(awal, isian)).length === 0;
  const kirim = useSimpanEdit(form, {
    modul: 'kms_row',
    laporan,
    periksa: (isian) => periksaKms(isian) ?? (tanpaPerubahan(isian) ? 'Tidak ada perubahan' : null),
    susun: (isian) => ({ changes: susunPerubahan(isian) }),
    berhasil: BERHASIL,
    onClose,
  });
  return (
    <DialogEdit form={form} kirim={kirim} onClose={onClose} judul="Edit Laporan KMS" laporan={laporan}>
      <BagianKms form={form} recent={recent} />
    </DialogEdit>
  );
}
