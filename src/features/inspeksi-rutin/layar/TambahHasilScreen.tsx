import type { Href } from 'expo-router';
import Save from 'lucide-react-native/icons/save';
import { memo, useMemo, useState } from 'react';

import { LapisanFoto, useBerkasFoto } from '@/components/form/foto/LapisanFoto';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import type { DraftShape } from '@/shared/form/draft-data';
import type { Form } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { useFilledForm } from '@/shared/form/use-form';
import { useLeftover, useLeftoverOpening } from '@/shared/form/use-leftover';
import { useSubmit } from '@/shared/form/use-submit';
import { usePenampungLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';
import { failureMessage } from '@/shared/monitoring/log';
import { goBack } from '@/shared/ui/header/go-back';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Tombol } from '@/shared/ui/Tombol';

import { ruteSesiAktif } from '../alamat';
import { BagianFoto } from '../bagian/form/BagianFoto';
import { BagianKondisi } from '../bagian/form/BagianKondisi';
import { BagianObjek } from '../bagian/form/BagianObjek';
import { BagianSegmen } from '../bagian/form/BagianSegmen';
import { BagianAlasan, BagianTemuan } from '../bagian/form/BagianTemuan';
import { BagianTiang } from '../bagian/form/BagianTiang';
import { BagianTitik, LokasiTerkunci } from '../bagian/form/BagianTitik';
import { BagianTitikSusulan } from '../bagian/form/BagianTitikSusulan';
import { useSusulanDraft } from '../data/draf-susulan';
import { drafCocok, drafHasil, EDIT_HASIL } from '../form/draf';
import { isianAwal, jumlahItem, lokasiTerkunci, periksaIsian, susulan, type IsianHasil } from '../form/isian';
import { kirimHasil } from '../form/kirim';
import type { ParamHasil, Sasaran } from '../form/sasaran';
import { useSasaranBaru, useSasaranSesi, useSasaranSusulan, useTetap, type Bukaan } from '../form/use-sasaran';
import { useTitikHasil, type AksiTitik } from '../form/use-titik';

interface Props {
  param: ParamHasil;
}

/** Records one point of a patrol: in the running session, in another officer's, as a correction, or after the fact. */
export function TambahHasilScreen({ param }: Props) {
  switch (param.jenis) {
    case 'baru':
      return <HasilBaru param={param} />;
    case 'susulan':
      return <HasilSusulan param={param} />;
    case 'koreksi':
    case 'tambahan':
      return <HasilSesi param={param} />;
    default:
      return param.jenis satisfies never;
  }
}

const HasilBaru = ({ param }: Props) => <Pembuka param={param} bukaan={useSasaranBaru(param)} />;
const HasilSusulan = ({ param }: Props) => <Pembuka param={param} bukaan={useSasaranSusulan(param)} />;
const HasilSesi = ({ param }: Props) => <Pembuka param={param} bukaan={useSasaranSesi(param)} />;

const JUDUL: Readonly<Record<ParamHasil['jenis'], string>> = {
  baru: 'Tambah Hasil',
  tambahan: 'Tambah Hasil',
  koreksi: 'Koreksi Hasil',
  susulan: 'Hasil Susulan',
};

function Pembuka({ param, bukaan }: Props & { bukaan: Bukaan }) {
  const tetap = useTetap(bukaan);
  if (tetap && tetap.jenis !== 'halaman') return <BukaForm sasaran={tetap} />;
  return (
    <>
      <JudulLayar judul={JUDUL[param.jenis]} />
      {tetap ? (
        <KeadaanKosong pesan={tetap.pesan}>
          <Tombol label="Kembali" rupa="polos" onPress={() => goBack()} />
        </KeadaanKosong>
      ) : (
        <KeadaanMemuat />
      )}
    </>
  );
}

const bukaanForm = ({ asal }: Sasaran): Opening =>
  asal ? { kind: 'edit', id: asal.id, mode: 'edit' } : { kind: 'new' };

function judulForm(sasaran: Sasaran): string {
  const judul = JUDUL[sasaran.jenis];
  if (sasaran.jenis === 'tambahan') return `${judul} · ${sasaran.idLaporan || 'sesi'}`;
  return sasaran.jenis === 'susulan' && sasaran.asal ? 'Ubah Hasil Susulan' : judul;
}

const LABEL_SIMPAN: Readonly<Record<Sasaran['jenis'], string>> = {
  baru: 'Simpan hasil',
  tambahan: 'Simpan hasil',
  koreksi: 'Simpan koreksi',
  susulan: 'Simpan ke daftar susulan',
};

function teksForm(sasaran: Sasaran): TeksForm<IsianHasil> {
  const simpan = (isian: IsianHasil) => {
    const jumlah = jumlahItem(isian);
    return LABEL_SIMPAN[sasaran.jenis] + (jumlah > 0 ? ` · ${jumlah} item` : '');
  };
  return {
    kirim: simpan,
    kirimEdit: simpan,
    IkonKirim: Save,
    menyimpan: 'Menyimpan…',
    judulEdit: judulForm(sasaran),
    awalanAlasan: 'Belum bisa disimpan: ',
  };
}

/** Where the form leads back to after a reload, when no screen came before. */
function sebelumForm({ jenis, tier, sesiId }: Sasaran): Href {
  if (jenis === 'baru') return ruteSesiAktif(tier);
  if (jenis === 'susulan') return '/inspeksi-rutin/susulan';
  return { pathname: '/inspeksi-rutin/[id]', params: { id: sesiId } };
}

/** A late result leaves no receipt: it goes into a draft, and not into the outbox. */
const sudahDiSusulan: DraftShape<IsianHasil>['hasArrived'] = (_, idHasil) =>
  Promise.resolve(useSusulanDraft.getState().draft?.hasil.some(({ id }) => id === idHasil) ?? false);

function BukaForm({ sasaran }: { sasaran: Sasaran }) {
  const opening = useLeftoverOpening(bukaanForm(sasaran), 'hasil-patroli', {
    fits: drafCocok(sasaran),
    hasArrived: sudahDiSusulan,
    // A question at each pole would be worse than a point too many.
    isMeant: () => true,
  });
  return opening ? <FormHasil sasaran={sasaran} opening={opening} /> : <KeadaanMemuat />;
}

function FormHasil({ sasaran, opening }: { sasaran: Sasaran; opening: Opening }) {
  const form = useFilledForm(opening, () => isianAwal(sasaran));
  const [draf] = useState(() => drafHasil(form.read()));
  useLeftover(form, 'hasil-patroli', draf);
  const lokasi = usePenampungLokasi();
  const aksi = useTitikHasil(form, lokasi);
  const keluar = useKeluar(form, { rute: 'inspeksi-rutin', daftar: sebelumForm(sasaran) });
  const kirim = useSubmit(form, {
    check: periksaIsian,
    onPress: aksi.selesaiMemilih,
    save: (isian, asal) => kirimHasil(isian, asal.id, asal),
    describe: (failure) =>
      failureMessage(failure) || (susulan({ sasaran }) ? 'Hasil gagal disimpan ke draf.' : 'Hasil gagal disimpan.'),
    done: () => keluar.selesai('Hasil inspeksi tersimpan', keluar.kembali),
  });
  const teks = useMemo(() => teksForm(sasaran), [sasaran]);
  const lampau = susulan({ sasaran });
  return (
    <>
      {!sasaran.asal && <JudulLayar judul={judulForm(sasaran)} />}
      <LayarForm
        form={form}
        ragamEdit={EDIT_HASIL}
        kirim={kirim}
        keluar={keluar}
        teks={teks}
        modul={sasaran.tier === 2 ? 'inspeksi-tier-2' : 'inspeksi-rutin'}
        lapisan={lampau ? <BerkasGaleri form={form} /> : <LapisanFoto form={form} lokasi={lokasi} titik={titikPeta} />}
      >
        <IsiForm form={form} sasaran={sasaran} lokasi={lokasi} aksi={aksi} />
      </LayarForm>
    </>
  );
}

interface IsiFormProps {
  form: Form<IsianHasil>;
  sasaran: Sasaran;
  lokasi: PenampungLokasi;
  aksi: AksiTitik;
}

/** The sections. They follow the form by themselves, so that a tap on the button doesn't redraw them all. */
const IsiForm = memo(function IsiForm({ form, sasaran, lokasi, aksi }: IsiFormProps) {
  const terkunci = lokasiTerkunci({ sasaran });
  return (
    <>
      <BagianFoto form={form} aksi={aksi} />
      {susulan({ sasaran }) ? (
        <BagianTitikSusulan form={form} aksi={aksi} />
      ) : terkunci ? (
        <LokasiTerkunci form={form} />
      ) : (
        <BagianTitik form={form} lokasi={lokasi} aksi={aksi} />
      )}
      {!terkunci && (
        <>
          <BagianSegmen form={form} />
          <BagianTiang form={form} />
          <BagianObjek form={form} lokasi={lokasi} />
        </>
      )}
      <BagianKondisi form={form} />
      <BagianTemuan form={form} />
      <BagianAlasan form={form} />
    </>
  );
});

const titikPeta = ({ titik: { lokasi } }: IsianHasil) => (lokasi?.sumber === 'PETA' ? lokasi : null);

/** Photos from the gallery get no stamp, and a past patrol doesn't follow the phone. */
function BerkasGaleri({ form }: { form: Form<IsianHasil> }) {
  useBerkasFoto(form);
  return null;
}
