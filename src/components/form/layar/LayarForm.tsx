import Lock from 'lucide-react-native/icons/lock';
import Save from 'lucide-react-native/icons/save';
import Send from 'lucide-react-native/icons/send';
import X from 'lucide-react-native/icons/x';
import { useEffect, useLayoutEffect, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import { canCreateInModule, type ModuleKey } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import type { EditShape } from '@/shared/form/edit-start';
import { describeSaveFailure } from '@/shared/form/failure';
import type { Form } from '@/shared/form/form';
import type { Draft } from '@/shared/form/use-draft';
import { useFormState } from '@/shared/form/use-form';
import type { Submit } from '@/shared/form/use-submit';
import { useIsSecondEdit } from '@/shared/form/use-work';
import type { Laporan } from '@/shared/laporan/rekaman';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticError, hapticSuccess } from '@/shared/ui/haptics';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { useAtasIsiModal } from '@/shared/ui/header/tinggi';
import type { Ikon } from '@/shared/ui/ikon';
import { KeadaanGagal, KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { tahanKetukanPembuka } from '@/shared/ui/SisaKetukan';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { BarisProses } from '../BarisProses';
import { kabarkanDraftGagal } from '../use-unsaved-guard';
import { BadanForm, BarisAlasan, type JudulKabar } from './BadanForm';
import { RAGAM_EDIT } from './ragam-edit';
import { hariLain, tekanDraf, tekanKirim } from './tombol-kaki';
import type { Keluar } from './use-keluar';
import { EditTertutup, type Halangan, type MuatEdit } from './use-muat-edit';

/** A button's words, which may follow the form's values. */
type TeksTombol<Isian> = string | ((isian: Isian) => string);

interface TeksHalangan {
  judul?: string;
  pesan: string;
}

/** What differs between the modules' forms, in words. */
export interface TeksForm<Isian = unknown> {
  /** The button that sends a new report. */
  kirim: TeksTombol<Isian>;
  /** The icon of that button, instead of the one for sending. */
  IkonKirim?: Ikon;
  /** The button of an edit that only saves, instead of "Simpan Perubahan". */
  kirimEdit?: TeksTombol<Isian>;
  /** The button while a save runs, instead of "Memproses...". */
  menyimpan?: string;
  /** Stands above the fields while an edit's record is read, instead of "Memuat data laporan…". */
  memuat?: string;
  /** The title of an edit that only saves. A new form's title is its route's. */
  judulEdit?: string;
  /**
   * The check runs at every change: its message stands above the buttons, and the one that sends waits. Otherwise the
   * message shows when that button is pressed.
   */
  alasanLangsung?: boolean;
  /** Stands before the message of a check that runs at every change, and lets it do so. */
  awalanAlasan?: string;
  halangan?: Partial<Record<Halangan, TeksHalangan>>;
  judulKabar?: JudulKabar;
  /** With this title, a draft that couldn't be saved is reported together with the cause. */
  judulDrafGagal?: string;
}

interface LayarFormProps<Isian> {
  form: Form<Isian>;
  /** The module whose rights decide who may fill in a new form. */
  modul: ModuleKey;
  kirim: Submit<Isian>;
  keluar: Keluar;
  draf?: Draft;
  /** For a screen that also edits. */
  muat?: Pick<MuatEdit, 'halangan' | 'cobaLagi'> & { laporan?: Laporan };
  /** For an edit whose values aren't all its record's. */
  ragamEdit?: EditShape<Isian>;
  teks: TeksForm<Isian>;
  /** Invisible parts that must stay mounted while the form loads or fails, such as `LapisanFoto`. */
  lapisan?: ReactNode;
  children: ReactNode;
}

/** The screen of a report's form, around its sections. */
export function LayarForm<Isian>({ modul, muat, ragamEdit, lapisan, children, ...props }: LayarFormProps<Isian>) {
  const { form, keluar, teks } = props;
  const { opening } = form;
  const atas = useAtasIsiModal();
  const memuatDraf = useFormState(form, ({ status }) => status === 'loading' && opening.kind === 'draft');
  const judul = opening.kind === 'edit' ? (RAGAM_EDIT[opening.mode].judul ?? teks.judulEdit) : undefined;
  const kembali = <Tombol label="Kembali" rupa="polos" nada="netral" onPress={keluar.kembali} />;
  // The menus hide the form from such a role, but a link still leads here. The server would refuse the report hours later.
  const berhak = useAuth(({ user }) => opening.kind === 'edit' || canCreateInModule(user?.role, modul));
  // Whose role has changed keeps what he has entered, also in a draft: the server decides on it.
  const terisi = useFormState(form, ({ changes, draft }) => changes > 0 || draft !== null);
  const editKedua = useIsSecondEdit(opening);
  if (!berhak && !terisi && !memuatDraf) {
    return (
      <KeadaanKosong Icon={Lock} pesan="Peran Anda tidak dapat membuat laporan ini.">
        {kembali}
      </KeadaanKosong>
    );
  }
  function isi() {
    if (editKedua) {
      return (
        <KeadaanKosong Icon={Lock} pesan={EDIT_KEDUA}>
          {kembali}
        </KeadaanKosong>
      );
    }
    if (muat?.halangan instanceof EditTertutup) {
      return (
        <KeadaanKosong Icon={Lock} judul={muat.halangan.judul} pesan={muat.halangan.pesan}>
          {kembali}
        </KeadaanKosong>
      );
    }
    if (muat?.halangan) {
      return (
        // On a small phone the long explanation is higher than the screen.
        <ScrollView contentContainerStyle={[gaya.penuh, { paddingTop: atas }]}>
          <KeadaanGagal
            {...(teks.halangan?.[muat.halangan] ?? TEKS_HALANGAN[muat.halangan])}
            labelCobaLagi="Coba Lagi"
            onCobaLagi={muat.cobaLagi}
          >
            {kembali}
          </KeadaanGagal>
        </ScrollView>
      );
    }
    if (memuatDraf) return <KeadaanMemuat />;
    return (
      <BadanForm
        form={form}
        ragamEdit={ragamEdit}
        laporan={muat?.laporan}
        judulKabar={teks.judulKabar}
        memuat={teks.memuat}
        kaki={<KakiForm {...props} />}
      >
        {children}
      </BadanForm>
    );
  }
  return (
    <>
      {judul && <JudulLayar judul={judul} />}
      {isi()}
      {lapisan}
    </>
  );
}

const EDIT_KEDUA = 'Perubahan Anda ada di form yang masih terbuka. Ketuk Kembali sampai form itu tampil lagi.';

const SENGAJA = 'Form sengaja tidak ditampilkan supaya isian laporan yang tersimpan tidak tertimpa nilai default.';

const TEKS_HALANGAN: Record<Halangan, TeksHalangan> = {
  gagal: {
    judul: 'Data laporan gagal dimuat',
    pesan: `Isi laporan tidak bisa diambil dari server, dan tidak ada salinannya di perangkat ini. Coba lagi setelah koneksi stabil.\n\n${SENGAJA}`,
  },
  offline: {
    judul: 'Laporan belum tersedia offline',
    pesan: `Isi laporan ini tidak ada di perangkat dan tidak bisa diambil saat offline. Sambungkan ke internet untuk mengeditnya, atau unduh laporannya dulu lewat halaman detail supaya bisa dibuka tanpa koneksi.\n\n${SENGAJA}`,
  },
  'tidak-lengkap': {
    judul: 'Salinan laporan belum lengkap',
    pesan: `Rincian laporan ini belum termuat di HP. Muat ulang saat online untuk mengeditnya.\n\n${SENGAJA}`,
  },
};

type KakiFormProps<Isian> = Pick<LayarFormProps<Isian>, 'form' | 'kirim' | 'keluar' | 'draf' | 'teks'>;

function KakiForm<Isian>({ form, kirim, keluar, draf, teks }: KakiFormProps<Isian>) {
  const { awalanAlasan = '', alasanLangsung = awalanAlasan !== '' } = teks;
  const edit = form.opening.kind === 'edit' ? RAGAM_EDIT[form.opening.mode] : undefined;
  const utama = edit?.tombol ?? { Icon: teks.IkonKirim ?? Send };
  const labelEdit = edit === RAGAM_EDIT.edit ? teks.kirimEdit : undefined;
  const labelUtama = edit ? (labelEdit ?? edit.tombol.label) : teks.kirim;
  const { status, progress, alasan, hari, adaGalat, label } = useFormState(form, (keadaan) => {
    const { status, progress, values, error } = keadaan;
    return {
      status,
      progress,
      alasan: alasanLangsung && status === 'filling' ? kirim.check(values) : null,
      hari: edit ? null : hariLain(values as object),
      adaGalat: error !== null,
      label: typeof labelUtama === 'function' ? labelUtama(values) : labelUtama,
    };
  });
  // The foot of a draft's form is drawn only now, with the draft.
  useLayoutEffect(() => {
    if (form.opening.kind === 'draft') tahanKetukanPembuka();
  }, [form]);
  // What was missing may come by itself, such as the place that is read from a photo.
  useEffect(() => form.setState({ refusal: null }), [form, alasan]);
  const menyimpan = status === 'saving';
  const pembesaranMuat = usePembesaranMuat();
  const seragam = { gayaLabel: gaya.label, pembesaran: edit || draf ? pembesaranMuat : undefined };
  const kedua = { ...seragam, rupa: 'garis', nada: 'netral', style: gaya.tombol } as const;

  function saveDraft({ save }: Draft): void {
    if (form.getState().status !== 'filling') return;
    save().then(
      () => {
        hapticSuccess();
        showDialog('Draft tersimpan', 'Lanjutkan mengisi nanti dari list draft.', [
          { label: 'OK', kind: 'cancel', onPress: keluar.kembali },
        ]);
      },
      (failure: unknown) => {
        hapticError();
        if (teks.judulDrafGagal) showDialog(teks.judulDrafGagal, describeSaveFailure(failure));
        else kabarkanDraftGagal();
      },
    );
  }

  function tujuKekurangan(message: string): void {
    hapticError();
    form.setState({ refusal: { message } });
  }

  return (
    <>
      {progress && <BarisProses teks={progress} />}
      {alasan && !adaGalat && (
        // The button waits, so this line leads to what is missing.
        <Sentuh onPress={() => tujuKekurangan(alasan)} style={gaya.alasan}>
          <BarisAlasan teks={`${awalanAlasan}${alasan}`} />
        </Sentuh>
      )}
      {hari && !alasan && (
        <Sentuh onPress={() => form.setState({ refusal: { message: 'Tanggal' } })} style={gaya.alasan}>
          <BarisAlasan teks={`Tanggalnya ${hari}, bukan hari ini`} />
        </Sentuh>
      )}
      <View style={gaya.baris}>
        {edit ? (
          <Tombol {...kedua} label="Batal" Icon={X} disabled={menyimpan} onPress={keluar.kembali} />
        ) : (
          draf && (
            <Tombol
              {...kedua}
              label="Simpan Draft"
              Icon={Save}
              disabled={status !== 'filling'}
              onPress={() => tekanDraf(form, () => saveDraft(draf))}
            />
          )
        )}
        <View style={[gaya.tempat, edit && gaya.lebar]}>
          <Tombol
            {...seragam}
            {...utama}
            label={menyimpan ? (teks.menyimpan ?? 'Memproses...') : label}
            sibuk={menyimpan}
            disabled={status !== 'filling' || alasan !== null}
            onPress={() => tekanKirim(form, kirim.submit)}
            style={gaya.utama}
          />
          {/* A tap on the waiting button leads there too. Whoever reads no sentences would save a draft, and take it for sent. */}
          {alasan && <Sentuh aria-hidden onPress={() => tujuKekurangan(alasan)} style={StyleSheet.absoluteFill} />}
        </View>
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  penuh: { flexGrow: 1 },
  // Drawn as low as its text. The target reaches beyond it.
  alasan: { minHeight: 24, justifyContent: 'center' },
  baris: { flexDirection: 'row', gap: spacing.md },
  tombol: { flex: 1, paddingHorizontal: spacing.md },
  // Grows from the width of its button's padding, as the button beside it does. From 0, it would stay narrower.
  tempat: { flexGrow: 1, flexShrink: 1, flexBasis: 2 * spacing.md },
  utama: { flexGrow: 1, paddingHorizontal: spacing.md },
  // An edit's long label gets the room that "Batal" doesn't need.
  lebar: { flexGrow: 2 },
  label: { fontSize: 14 },
});
