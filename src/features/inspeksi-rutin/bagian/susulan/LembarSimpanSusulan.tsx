import { useState } from 'react';

import { failureMessage } from '@/shared/monitoring/log';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { jelaskanPenuh } from '@/shared/util/penuh';
import { formatTanggalLengkap } from '@/shared/util/wita';

import type { wilayahSusulan } from '../../aturan/susulan';
import { useSusulanDraft, type DrafSusulan } from '../../data/draf-susulan';
import { IsianTertinggal } from '../hasil/IsianTertinggal';
import { LembarKelola } from '../kelola/LembarKelola';

export const PILIH_ULP = 'Pilih ULP sesi dulu.';

interface LembarSimpanSusulanProps {
  visible: boolean;
  onClose: () => void;
  draft: DrafSusulan;
  wilayah: ReturnType<typeof wilayahSusulan>;
  /** What is wrong with the day or the area. */
  galat: string | null;
  /** Gets the note. */
  simpan: (catatan: string) => Promise<void>;
  onSelesai: () => void;
  /** Opens the form for a new result. */
  onTambah: () => void;
}

/** Saves a past patrol as a whole. The note is kept with the draft while it is typed. */
export function LembarSimpanSusulan(props: LembarSimpanSusulanProps) {
  const { draft, wilayah, galat, simpan, onTambah, ...lembar } = props;
  const [catatanGagal, setCatatanGagal] = useState<string | null>(null);
  const { tanggalInspeksi, hasil } = draft;
  const halangan =
    (tanggalInspeksi ? null : 'Pilih tanggal patroli dulu.') ??
    galat ??
    (hasil.length > 0 ? null : 'Tambahkan paling sedikit satu hasil.') ??
    (wilayah ? null : PILIH_ULP);
  const tanggal = formatTanggalLengkap(tanggalInspeksi);
  const simpanCatatan = (catatan: string) =>
    useSusulanDraft
      .getState()
      .ubah((lama) => ({ ...lama, catatan: catatan || null }))
      .then(
        () => setCatatanGagal(null),
        (failure: unknown) => setCatatanGagal(jelaskanPenuh(failureMessage(failure))),
      );
  return (
    <LembarKelola
      {...lembar}
      judul="Simpan susulan?"
      keterangan={
        halangan ??
        `${hasil.length} hasil tanggal ${tanggal} dikirim sebagai satu sesi susulan ULP ${wilayah?.ulp}. Setelah disimpan, draf dikosongkan.`
      }
      alasan={{
        placeholder: 'Catatan sesi (opsional), mis. alasan baru dicatat',
        wajib: false,
        awal: draft.catatan ?? '',
        onUbah: (catatan) => void simpanCatatan(catatan),
      }}
      tombol="Simpan susulan"
      siap={halangan === null}
      judulGagal="Susulan gagal disimpan"
      aksi={simpan}
    >
      <IsianTertinggal jenis="susulan" sesiId={draft.id} {...lembar} onBuka={onTambah} />
      {catatanGagal ? <KotakPesan nada="bahaya" judul="Catatan belum tersimpan di draf" pesan={catatanGagal} /> : null}
    </LembarKelola>
  );
}
