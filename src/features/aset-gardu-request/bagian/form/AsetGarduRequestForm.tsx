import Save from 'lucide-react-native/icons/save';
import Send from 'lucide-react-native/icons/send';
import X from 'lucide-react-native/icons/x';
import { use, useEffect, useRef, useState, type PropsWithChildren, type ReactNode } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { BarisProses } from '@/components/form/BarisProses';
import { useBerkasFoto } from '@/components/form/foto/LapisanFoto';
import { GulirKeAtas } from '@/components/form/gulir-form';
import { BadanForm } from '@/components/form/layar/BadanForm';
import { tekanKirim } from '@/components/form/layar/tombol-kaki';
import { useUnsavedGuard } from '@/components/form/use-unsaved-guard';
import { FIELD_LABEL } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import { kurangPassword } from '@/shared/auth/tanya-password';
import { beginSave } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { changePhotos, type NewPhoto } from '@/shared/form/photos';
import { useFilledForm, useFormState, useValue } from '@/shared/form/use-form';
import { useLeftover, useLeftoverOpening } from '@/shared/form/use-leftover';
import { actionFeedback, describeOwnAction } from '@/shared/laporan/pesan-aksi';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticError, hapticSuccess } from '@/shared/ui/haptics';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useSaatDiDepan } from '@/shared/ui/use-saat-di-depan';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  validasiAsetForm,
  type AlamatFoto,
  type AsetForm,
  type FotoState,
  type KolomAset,
  type ModePengajuan,
  type RequestStatus,
} from '../../aturan/model';
import { kabarSimpan, type SaveAsetGarduRequestResult } from '../../aturan/simpan';
import { tanpaSubUlp, unitBerlaku, unitTetap, type SumberWilayah } from '../../aturan/wilayah';
import { drafPengajuan, pokokDraf } from '../../form/draf';
import { serahkanKeForm } from '../../form/foto-menyusul';
import { jagaFoto, TANPA_FOTO_TERTINGGAL, type FotoTertinggal } from '../../form/foto-tertinggal';
import {
  adaPerubahan,
  bagianKolom,
  evidenDipertahankan,
  fotoBaru,
  fotoDipertahankan,
  isianAwal,
  jenisTanpaFoto,
  type FormPengajuan,
  type NamaBagian,
} from '../../form/isian';
import { saveAsetGarduRequest } from '../../kirim';
import { BagianAset } from './BagianAset';
import { BagianFoto } from './BagianFoto';
import { BagianLokasi } from './BagianLokasi';
import { BagianSpesifikasi } from './BagianSpesifikasi';
import { useSumberWilayah } from './use-sumber-wilayah';

/** A stored request that is opened again. */
export interface PengajuanLama {
  id: string;
  status: RequestStatus;
  /** As it was read, so that the server notices when somebody else has changed it since. */
  asli?: object;
  /** Its photos that the server doesn't have yet. */
  fotoTertinggal?: FotoTertinggal;
  /** Is called when the form sends no more photos. */
  lepasFoto?: () => void;
}

export interface AsetGarduRequestFormProps {
  mode: ModePengajuan;
  targetAsetGarduId?: string | null;
  /** The first entries. They and the photos are read once, when the form opens. */
  initialForm?: AsetForm;
  initialFoto?: FotoState;
  existing?: PengajuanLama;
  /** Stands above the first field. */
  kepala?: ReactNode;
  /** `diberitahu`: the user has been told already how the save went. */
  onDone: (requestId: string, kabar: { diberitahu: boolean }) => void;
  onCancel: () => void;
  onDirtyChange?: (dirty: boolean) => void;
  resolveExistingUrl?: AlamatFoto;
}

const TANPA_PERUBAHAN = 'Belum ada perubahan. Ubah data atau foto dulu sebelum menyimpan.';

/** Proposes a new substation, or a change to a registered one: as a draft, or straight to the approver. */
export function AsetGarduRequestForm(props: AsetGarduRequestFormProps) {
  const { mode, existing, targetAsetGarduId } = props;
  const asal: Opening = existing
    ? { kind: 'edit', id: existing.id, mode: existing.status === 'REJECT' ? 'edit-submit' : 'edit' }
    : { kind: 'new' };
  const judulDraf = `${mode} ${targetAsetGarduId ?? ''}`;
  const opening = useLeftoverOpening(asal, 'pengajuan-gardu', {
    fits: (judul) => judul === judulDraf,
    subjectOf: targetAsetGarduId ? undefined : pokokDraf,
  });
  return opening ? <FormTerbuka {...props} opening={opening} judulDraf={judulDraf} /> : <KeadaanMemuat />;
}

function FormTerbuka(props: AsetGarduRequestFormProps & { opening: Opening; judulDraf: string }) {
  const {
    mode,
    opening,
    judulDraf,
    initialForm,
    initialFoto,
    existing,
    kepala,
    onCancel,
    onDirtyChange,
    resolveExistingUrl = (url) => url,
  } = props;
  const [awal] = useState(() => ({
    ...isianAwal(initialForm, initialFoto, { alamat: resolveExistingUrl, tertinggal: existing?.fotoTertinggal }),
    status: existing?.status ?? null,
  }));
  const form = useFilledForm(opening, () => awal);
  const [draf] = useState(() => drafPengajuan(awal, judulDraf));
  useLeftover(form, 'pengajuan-gardu', draf);
  const user = useAuth((state) => state.user);
  const tetap = unitTetap(user);
  useBerkasFoto(form);

  const kotor = useValue(form, (isian) => adaPerubahan(isian, awal));
  const { menyimpan, selesai } = useFormState(form, ({ status }) => ({
    menyimpan: status === 'saving',
    selesai: status === 'done',
  }));
  const { allowLeave } = useUnsavedGuard({ dirty: kotor && !selesai, busy: menyimpan });
  const kabarkanKotor = useFungsiStabil((dirty: boolean) => onDirtyChange?.(dirty));
  useEffect(() => kabarkanKotor(kotor && !selesai), [kotor, selesai, kabarkanKotor]);

  const handleSave = useSimpan({ ...props, form, awal, allowLeave });
  const revisi = form.opening.kind === 'edit' && form.opening.mode === 'edit-submit';
  return (
    <BadanForm
      form={form}
      ragamEdit={TANPA_FOTO_TERTINGGAL}
      kaki={<Kaki form={form} revisi={revisi} onSimpan={(publish) => void handleSave(publish)} onCancel={onCancel} />}
    >
      {kepala}
      <Bagian nama="aset" form={form}>
        <BagianAset form={form} mode={mode} tetap={tetap} />
      </Bagian>
      <Bagian nama="spesifikasi" form={form}>
        <BagianSpesifikasi form={form} />
      </Bagian>
      <Bagian nama="lokasi" form={form}>
        <BagianLokasi form={form} mode={mode} awal={awal} />
      </Bagian>
      <Bagian nama="foto" form={form}>
        <BagianFoto form={form} />
      </Bagian>
    </BadanForm>
  );
}

type BagianProps = PropsWithChildren<{ nama: NamaBagian; form: FormPengajuan }>;

/** A section that a failed save scrolls to. */
function Bagian({ nama, form, children }: BagianProps) {
  const keAtas = use(GulirKeAtas);
  const view = useRef<View>(null);
  const tuju = useValue(form, (isian) => isian.tuju);
  useEffect(() => {
    if (tuju?.bagian === nama && view.current) keAtas(view.current);
  }, [tuju, nama, keAtas]);
  return <View ref={view}>{children}</View>;
}

interface Penyimpanan extends AsetGarduRequestFormProps {
  form: FormPengajuan;
  awal: ReturnType<typeof isianAwal>;
  allowLeave: () => void;
}

/** The approver has it, and sees each change at once, however that is saved. */
const sudahDiajukan = (status: RequestStatus | null) => status !== null && status !== 'DRAFT';

/**
 * Why the form can't be saved yet, and the section in which the first problem is. What the approver has already must stay
 * complete, though photos may still follow one by one.
 */
function masalah(form: FormPengajuan, isi: AsetForm, { publish, sumber }: { publish: boolean; sumber: SumberWilayah }) {
  const kirim = publish || sudahDiajukan(form.read().status);
  const galat = validasiAsetForm(isi, { kirim, tanpaSubUlp: tanpaSubUlp(isi, sumber) });
  const kurang = publish ? jenisTanpaFoto(form.read()) : [];
  form.fill({ galat, fotoKurang: kurang.length > 0 });
  const kolom = Object.keys(galat) as KolomAset[];
  const [pertama] = kolom;
  const jumlah = kolom.length + kurang.length;
  if (jumlah === 0) return null;
  const pesan =
    jumlah > 1
      ? `${jumlah} isian perlu dilengkapi atau diperbaiki`
      : pertama
        ? `${FIELD_LABEL[pertama]}: ${galat[pertama]}`
        : `Foto ${kurang[0]} wajib diisi`;
  return { pesan, bagian: pertama ? bagianKolom(pertama) : ('foto' as const) };
}

function tolak(form: FormPengajuan, pesan: string): void {
  hapticError();
  form.setState({ status: 'filling', progress: null, error: pesan });
}

/** The photo is the server's now, and a next save must not send it again. */
function tandaiSampai(form: FormPengajuan, foto: NewPhoto): void {
  const grup = Object.entries(form.read().photos).find(([, isi]) => isi.some(({ key }) => key === foto.key));
  if (!grup) return;
  form.fill(
    changePhotos(grup[0], (lama) =>
      lama.map((satu, index) =>
        satu.key === foto.key ? { key: foto.key, stage: 'stored' as const, uri: satu.uri, index } : satu,
      ),
    ),
  );
}

/** Says what else there is to know of a save. A plain success is told by whoever opened the form. */
function kabarkan(
  publish: boolean,
  hasil: SaveAsetGarduRequestResult & { fotoDisimpan: boolean },
  onDone: AsetGarduRequestFormProps['onDone'],
) {
  const { requestId, outcome, tertahanDraf } = hasil;
  const terkirim = publish && !tertahanDraf;
  const { title, message, pending } = actionFeedback(
    { outcome },
    terkirim ? 'Pengajuan terkirim untuk verifikasi.' : 'Draf pengajuan tersimpan.',
    terkirim ? 'Pengajuan' : 'Draf',
  );
  const baris = kabarSimpan(message, { ...hasil, tanpaPassword: kurangPassword() });
  if (baris.length === 1 && !pending) return onDone(requestId, { diberitahu: false });
  showDialog(tertahanDraf ? 'Belum terkirim' : title, baris.join('\n\n'), [
    { label: 'OK', onPress: () => onDone(requestId, { diberitahu: true }) },
  ]);
}

function useSimpan({ mode, existing, targetAsetGarduId, form, awal, allowLeave, onDone }: Penyimpanan) {
  const user = useAuth((state) => state.user);
  const { sumber } = useSumberWilayah();
  const saatDiDepan = useSaatDiDepan();
  const asli = useRef(existing?.asli);
  return useFungsiStabil(async (publish: boolean) => {
    if (form.getState().status !== 'filling') return;
    Keyboard.dismiss();
    form.setState({ error: null });
    const isi = unitBerlaku(form.read(), unitTetap(user));
    const salah = masalah(form, isi, { publish, sumber });
    if (salah) {
      tolak(form, salah.pesan);
      const { tuju } = form.read();
      form.fill({ tuju: { bagian: salah.bagian, percobaan: (tuju?.percobaan ?? 0) + 1 } });
      return;
    }
    const { status } = form.read();
    const perubahanBaru = mode === 'update' && status === null;
    if (perubahanBaru) {
      if (!adaPerubahan(form.read(), awal)) return tolak(form, TANPA_PERUBAHAN);
      if (!targetAsetGarduId) return tolak(form, 'Aset target belum dipilih');
    }
    if (!beginSave(form)) return;
    form.setState({ progress: existing ? 'Memperbarui pengajuan...' : 'Menyimpan pengajuan...' });
    const { recordId: requestId, draft } = form.getState();
    const simpanan = form.opening.kind === 'edit' ? draft?.id : requestId;
    const lepasFoto = serahkanKeForm(mode, requestId);
    const dijaga = await jagaFoto(requestId, fotoBaru(form.read()), { userId: form.userId, simpanan });
    try {
      const hasil = await saveAsetGarduRequest({
        mode,
        requestId,
        ...(form.opening.kind === 'edit'
          ? { draftId: draft?.id }
          : { tandaTerima: { laporanId: requestId, draftId: draft?.id ?? null } }),
        status,
        asli: asli.current,
        publish,
        form: isi,
        newFoto: dijaga.foto,
        targetAsetGarduId: targetAsetGarduId ?? undefined,
        ...(perubahanBaru && {
          keptExistingFoto: fotoDipertahankan(form.read()),
          terdaftar: { isi: awal, foto: fotoDipertahankan(awal), eviden: evidenDipertahankan(form.read()) },
        }),
        onStatus: (baru) => form.fill({ status: baru }),
        onDiubah: (baru) => void (asli.current = baru),
        onFotoBerangkat: dijaga.berangkat,
        onFotoTakSampai: dijaga.takSampai,
        onFotoSampai(foto) {
          tandaiSampai(form, foto);
          dijaga.sampai(foto);
        },
        onFotoProgress: ({ doneCount, totalCount }) =>
          form.setState({ progress: `Upload foto ${doneCount}/${totalCount}...` }),
      });
      const fotoDisimpan = await dijaga.selesai();
      form.setState({ status: 'done', progress: null });
      existing?.lepasFoto?.();
      allowLeave();
      hapticSuccess();
      saatDiDepan(() => kabarkan(publish || sudahDiajukan(status), { ...hasil, fotoDisimpan }, onDone));
    } catch (failure) {
      await dijaga.batal();
      tolak(form, describeOwnAction(failure));
    } finally {
      lepasFoto();
    }
  });
}

interface KakiProps {
  form: FormPengajuan;
  revisi: boolean;
  onSimpan: (publish: boolean) => void;
  onCancel: () => void;
}

function Kaki({ form, revisi, onSimpan, onCancel }: KakiProps) {
  const { progress, sibuk } = useFormState(form, ({ status, progress }) => ({ progress, sibuk: status !== 'filling' }));
  return (
    <>
      {progress && <BarisProses teks={progress} />}
      <View style={gaya.baris}>
        <Tombol
          label={revisi ? 'Batal' : 'Simpan Draf'}
          Icon={revisi ? X : Save}
          rupa="garis"
          nada="netral"
          disabled={sibuk}
          onPress={revisi ? onCancel : () => onSimpan(false)}
          style={gaya.kiri}
        />
        <Tombol
          label={revisi ? 'Kirim Revisi' : 'Kirim untuk Verifikasi'}
          Icon={Send}
          disabled={sibuk}
          onPress={() => tekanKirim(form, () => onSimpan(true))}
          style={gaya.kanan}
        />
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', gap: spacing.md },
  kiri: { flex: 1, paddingHorizontal: spacing.md },
  kanan: { flex: 1.5, paddingHorizontal: spacing.md },
});
