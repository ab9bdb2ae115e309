import Save from 'lucide-react-native/icons/save';
import { useMemo } from 'react';

import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { titikForm } from '@/components/form/titik/aturan';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { useUnitSendiri } from '@/components/laporan/form/use-unit-sendiri';
import type { Opening } from '@/shared/form/opening';
import { useForm, useValue } from '@/shared/form/use-form';
import { useLeftover, useLeftoverOpening } from '@/shared/form/use-leftover';
import { useSubmit } from '@/shared/form/use-submit';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';

import { LABEL_GRUP_FOTO_GANGGUAN, type GrupFotoGangguan } from '../aturan/dasar';
import { BagianKejadian } from '../bagian/form/BagianKejadian';
import { BagianDeskripsi, BagianFotoGangguan, BagianTempat, gangguanWilayahMemory } from '../bagian/form/BagianLokasi';
import { useKategoriGangguan } from '../data/kategori';
import { DRAF_GANGGUAN, EDIT_GANGGUAN, pokokDraf } from '../form/draf';
import { fotoPenentu, isianBaru, periksaIsian, titikGangguan, type IsianGangguan } from '../form/isian';
import { useMuatGangguan } from '../form/use-muat';
import { simpanGangguan } from '../kirim';

const TAK_TERMUAT = { pesan: 'Data kejadian tidak bisa dimuat — sambungkan internet lalu coba lagi.' };

const TEKS: TeksForm<IsianGangguan> = {
  kirim: 'Simpan Gangguan',
  IkonKirim: Save,
  kirimEdit: 'Simpan Perubahan',
  menyimpan: 'Menyimpan…',
  memuat: 'Memuat data kejadian…',
  judulEdit: 'Ubah Gangguan',
  halangan: { offline: TAK_TERMUAT, gagal: TAK_TERMUAT },
};

const namaFoto = (tempat: string) => LABEL_GRUP_FOTO_GANGGUAN[tempat as GrupFotoGangguan];

/** Records an outage, changes one, or completes one of the spreadsheet. Nothing in it waits for a signal. */
export function FormGangguanScreen({ opening }: { opening: Opening }) {
  const bukaan = useLeftoverOpening(opening, 'gangguan', { subjectOf: pokokDraf });
  return bukaan ? <FormGangguan opening={bukaan} /> : <KeadaanMemuat />;
}

function FormGangguan({ opening }: { opening: Opening }) {
  const form = useForm(opening, () => isianBaru(Date.now()));
  useLeftover(form, 'gangguan', DRAF_GANGGUAN);
  const sumber = useKategoriGangguan();
  const muat = useMuatGangguan(form);
  const keluar = useKeluar(form, { rute: 'gangguan' });
  const lokasi = usePenampungLokasi();
  const stempel = useTitikDariFoto(form, { lokasi, fotoUtama: fotoPenentu, aturan: titikGangguan });
  useUnitSendiri(form);

  const kirim = useSubmit(form, {
    check: (isian) => periksaIsian(isian, sumber.kategori),
    checkTitle: 'Belum bisa disimpan',
    save: simpanGangguan,
    done(berisi, isian) {
      if (!isian.dimuat) {
        void gangguanWilayahMemory.save(form.userId, isian);
        return keluar.keDetail(form.getState().recordId);
      }
      if (!berisi) showDialog('Tidak ada perubahan', 'Isian sama dengan yang tersimpan.');
      keluar.kembali();
    },
  });

  const pelengkap = useValue(form, ({ dimuat }) => dimuat?.pelengkap === true);
  const teks = useMemo(() => (pelengkap ? { ...TEKS, judulEdit: 'Tambah Eviden' } : TEKS), [pelengkap]);
  return (
    <LayarForm
      form={form}
      muat={muat}
      ragamEdit={EDIT_GANGGUAN}
      kirim={kirim}
      keluar={keluar}
      teks={teks}
      modul="gangguan"
      lapisan={<LapisanFoto form={form} lokasi={lokasi} titik={titikForm} namaFoto={namaFoto} />}
    >
      {pelengkap ? (
        <KotakPesan pesan="Data kejadian berasal dari spreadsheet dan dikoreksi di sana. Di sini tambahkan foto, titik penyebab, segmen, dan deskripsi." />
      ) : (
        <BagianKejadian form={form} sumber={sumber} />
      )}
      <BagianFotoGangguan form={form} />
      <BagianTempat form={form} lokasi={lokasi} stempel={stempel} />
      <BagianDeskripsi form={form} />
    </LayarForm>
  );
}
