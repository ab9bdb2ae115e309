import Save from 'lucide-react-native/icons/save';
import { useEffect } from 'react';

import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { useMuatEdit } from '@/components/form/layar/use-muat-edit';
import { titikDitetapkan } from '@/components/form/titik/aturan';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { BagianWilayah } from '@/components/laporan/form/BagianWilayah';
import { useUnitSendiri } from '@/components/laporan/form/use-unit-sendiri';
import { useAmbangTier2 } from '@/features/inspeksi-rutin/data/ambang';
import type { Form } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { photosAt } from '@/shared/form/photos';
import { useDraft } from '@/shared/form/use-draft';
import { useForm, useValue } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { describeOwnAction } from '@/shared/laporan/pesan-aksi';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import type { ObjekTemuan } from '@/shared/master/aturan';
import { holdWhileOpen } from '@/shared/mutation-queue/queue/di-form';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { hariIniLokal } from '@/shared/util/hari';
import { buatWilayahMemory } from '@/shared/wilayah/wilayah-memory';

import { temuanApi } from '../api';
import { BagianGarduTemuan } from '../bagian/form/BagianGarduTemuan';
import {
  BagianDeskripsi,
  BagianFotoEviden,
  BagianFotoKondisi,
  BagianItemTemuan,
  BagianTanggalTemuan,
  BagianUkurTemuan,
} from '../bagian/form/BagianIsiTemuan';
import { BagianTitik } from '../bagian/form/BagianTitik';
import { muatTemuan } from '../form/dari-rekaman';
import { DRAF_TEMUAN, EDIT_TEMUAN } from '../form/draf';
import { isianBaru, titikIsian, titikTemuan, type IsianTemuan } from '../form/isian';
import { periksaIsian } from '../form/periksa';
import { simpanDenganSegmen } from '../form/tanya-segmen';
import { simpanTemuan, TemuanSudahTerkirimError } from '../kirim';

const BACAAN = { modul: 'temuan', get: temuanApi.get };
const TINGKAT_OPSIONAL = ['penyulang', 'zona', 'segmen'] as const;
const temuanWilayahMemory = buatWilayahMemory('dorirur.temuan.wilayah.recent.', { wajib: ['up3', 'ulp'] });

const TEKS: TeksForm = {
  kirim: 'Simpan Temuan',
  IkonKirim: Save,
  menyimpan: 'Menyimpan...',
  alasanLangsung: true,
  halangan: {
    offline: {
      pesan:
        'Temuan ini belum tersedia offline, jadi isiannya tidak bisa dimuat. Sambungkan internet untuk mengeditnya, atau unduh dulu temuannya dari layar detail.',
    },
    gagal: { pesan: 'Data temuan gagal dimuat. Periksa koneksi lalu coba lagi.' },
  },
};

/** A finding that was opened before it has left the phone can be changed with its photos and its measurement until it is saved. */
function useTahanTemuan({ opening }: Form<IsianTemuan>): void {
  const id = opening.kind === 'edit' ? opening.id : null;
  useEffect(() => (id === null ? undefined : holdWhileOpen(id)), [id]);
}

const titikStempel = (isian: IsianTemuan) => (titikDitetapkan(isian) ? titikIsian(isian) : null);
const fotoKondisi = (isian: IsianTemuan) => photosAt(isian, 'kondisi')[0];

interface TemuanFormProps {
  opening: Opening;
  /** What a new finding is about. */
  objek: ObjekTemuan;
}

/** The form of a finding: new, from a draft, or as an edit. */
export function TemuanForm({ opening, objek: objekAwal }: TemuanFormProps) {
  const form = useForm(opening, () => isianBaru(hariIniLokal(), objekAwal));
  const ambang = useAmbangTier2();
  useTahanTemuan(form);
  const muat = useMuatEdit(form, BACAAN, muatTemuan);
  const draf = useDraft(form, 'temuan', DRAF_TEMUAN);
  const keluar = useKeluar(form, { rute: 'temuan', draf });
  useUnitSendiri(form);

  const lokasi = usePenampungLokasi();
  useTitikDariFoto(form, { lokasi, fotoUtama: fotoKondisi, aturan: titikTemuan });

  const kirim = useSubmit(form, {
    check: (isian) => periksaIsian(isian, ambang.ambang),
    checkTitle: 'Belum bisa disimpan',
    save: (isian, asal) => simpanTemuan({ isian, asal, ambangUkur: ambang.ambang }, muat.asli),
    describe(failure) {
      if (!(failure instanceof TemuanSudahTerkirimError)) return describeOwnAction(failure);
      showDialog(failure.judul, failure.message);
      return failure.judul;
    },
    done(id, { objek, gardu, dimuat, ...wilayah }) {
      if (!dimuat && objek === 'JARINGAN') void temuanWilayahMemory.save(form.userId, wilayah);
      const pesan = gardu ? `Temuan gardu ${gardu.kodeGardu} tersimpan` : 'Temuan tersimpan';
      keluar.selesai(pesan, () => (dimuat ? keluar.kembali() : keluar.keDetail(id)));
    },
  });

  const { gardu, edit, dikirim } = useValue(form, ({ objek, dimuat }) => ({
    gardu: objek === 'GARDU',
    edit: dimuat !== null,
    dikirim: dimuat?.ubahSemua === false,
  }));
  return (
    <>
      {gardu && <JudulLayar judul={edit ? 'Edit Temuan Gardu' : 'Temuan Gardu Baru'} />}
      <LayarForm
        form={form}
        draf={draf}
        muat={muat}
        ragamEdit={EDIT_TEMUAN}
        kirim={{ ...kirim, submit: () => simpanDenganSegmen(form, kirim.submit) }}
        keluar={keluar}
        modul={gardu ? 'inspeksi-gardu' : 'temuan'}
        teks={TEKS}
        lapisan={<LapisanFoto form={form} lokasi={lokasi} titik={titikStempel} />}
      >
        <BagianTanggalTemuan form={form} />
        <BagianFotoKondisi form={form} />
        <BagianTitik form={form} lokasi={lokasi} />
        {gardu ? (
          <BagianGarduTemuan form={form} lokasi={lokasi} />
        ) : (
          <BagianWilayah
            form={form}
            lokasi={lokasi}
            memory={edit ? undefined : temuanWilayahMemory}
            opsional={TINGKAT_OPSIONAL}
            unitTetap={dikirim ? 'semua' : undefined}
          />
        )}
        <BagianUkurTemuan form={form} ambang={ambang} />
        <BagianItemTemuan form={form} ambang={ambang} />
        <BagianFotoEviden form={form} ambang={ambang} />
        <BagianDeskripsi form={form} />
      </LayarForm>
    </>
  );
}
