import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { titikTetap } from '@/components/form/titik/aturan';
import { useIsiDariGps } from '@/components/form/titik/use-isi-dari-gps';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { fotoDitunggu } from '@/components/laporan/form/periksa';
import { useMuatEditLaporan } from '@/components/laporan/form/use-muat-edit-laporan';
import { BagianGardu } from '@/features/gardu/bagian/BagianGardu';
import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import { isianGarduBaru, titikGardu, type IsianGardu } from '@/features/gardu/form/isian';
import { usePilihGardu } from '@/features/gardu/form/use-pilih-gardu';
import { BannerWorkOrder } from '@/features/work-order/bagian/BannerWorkOrder';
import { useWoDijawab } from '@/features/work-order/use-wo-dijawab';
import { useAuth } from '@/shared/auth/store';
import { submittedFrom, type Opening } from '@/shared/form/opening';
import { useDraft } from '@/shared/form/use-draft';
import { useForm, usePrefill, useValue } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { hariIniLokal } from '@/shared/util/hari';

import { BagianUkur, KartuWaktu } from '../bagian/BagianUkur';
import { KabarLainWaktu } from '../bagian/KabarLainWaktu';
import { KartuKeterangan } from '../bagian/KartuKeterangan';
import { KartuMode } from '../bagian/KartuMode';
import { muatIsian } from '../form/dari-rekaman';
import { DRAF_UKUR } from '../form/draf';
import {
  adaIsian,
  FOTO_UKUR,
  isianBaru,
  lanjutkanDariWo,
  MODEL_JURUSAN,
  type IsianUkur,
  periksaUkur,
  tempatFotoUkur,
  type MulaiUkur,
} from '../form/isian';
import { EDIT_JURUSAN } from '../form/jurusan';
import { fotoPertama, namaSlot } from '../form/slot-foto';
import { CATATAN_GARDU, TEKS_FORM_BEBAN } from '../form/teks';
import { editPengukuran, createPengukuranGarduV2 } from '../kirim';
import { pengukuranWilayahMemory } from '../wilayah-memory';

const RUTE = 'pengukuran-gardu';
const TEKS: TeksForm = { ...TEKS_FORM_BEBAN, judulEdit: 'Edit Pengukuran Gardu' };

const tanpaGardu = ({ asetGarduId }: IsianGardu) => !asetGarduId;
const namaFoto = (tempat: string, isian: IsianUkur) => namaSlot(FOTO_UKUR, isian, tempat);

/** The form of a load measurement, new or edited. Nothing in it waits for a signal. */
export function PengukuranGarduCreate({ opening, mulai }: { opening: Opening; mulai: MulaiUkur }) {
  const edit = opening.kind === 'edit';
  const form = useForm(opening, () =>
    isianBaru(isianGarduBaru(useAuth.getState().user, opening, mulai), hariIniLokal(), mulai),
  );
  const muat = useMuatEditLaporan(form, pengukuranGarduApi, muatIsian);
  const draf = useDraft(form, RUTE, DRAF_UKUR);
  const keluar = useKeluar(form, { rute: RUTE, draf, kotor: edit ? undefined : adaIsian });
  const gardu = usePilihGardu(form, { mulai, kunciPreset: true, tetapSaatEdit: true });
  const dijawab = useWoDijawab(form, 'pengukuran_gardu', gardu.wo);
  const { asetGarduId, workOrderId, waktu } = mulai;
  const wo = workOrderId ? null : dijawab.cari({ asetGarduId, waktu, modeUkur: null, tanggal: hariIniLokal() });
  usePrefill(form, wo, lanjutkanDariWo);
  const dariWo = useValue(form, ({ workOrder }) => workOrder !== null);
  const banner = <BannerWorkOrder tautan={dijawab.tautan} wo={gardu.wo} />;

  const lokasi = usePenampungLokasi();
  useIsiDariGps(form, lokasi, tanpaGardu);
  useTitikDariFoto(form, {
    lokasi,
    fotoUtama: (isian) => fotoPertama(FOTO_UKUR, isian),
    aturan: edit ? titikTetap : titikGardu,
    terikat: ({ asetGarduId }) => asetGarduId,
  });

  const kirim = useSubmit(form, {
    draft: draf,
    check: (isian) => periksaUkur(isian, fotoDitunggu(form, muat.awal, tempatFotoUkur)),
    save: (isian, asal) =>
      muat.asli
        ? editPengukuran(isian, asal, { asli: muat.asli, ajukanDari: submittedFrom(opening) })
        : createPengukuranGarduV2(dijawab.denganWo(isian), asal),
    done(id, isian) {
      void pengukuranWilayahMemory.save(form.userId, isian);
      const pesan = `Pengukuran gardu ${isian.kodeGardu.trim()} tersimpan`;
      keluar.selesai(pesan, edit ? keluar.kembali : () => keluar.dialogDibuat(id));
    },
  });

  return (
    <LayarForm
      modul={RUTE}
      form={form}
      draf={draf}
      kirim={kirim}
      keluar={keluar}
      muat={muat}
      ragamEdit={EDIT_JURUSAN}
      teks={TEKS}
      lapisan={<LapisanFoto form={form} lokasi={lokasi} namaFoto={namaFoto} />}
    >
      {gardu.wo && !dijawab.tautan ? <KabarLainWaktu wo={gardu.wo} /> : dariWo && banner}
      <KartuTanggal form={form} />
      <BagianGardu form={form} lokasi={lokasi} gardu={gardu} catatan={CATATAN_GARDU} />
      <KartuWaktu form={form} waktuTerkunci={mulai.waktu !== null} />
      <KartuMode form={form} model={MODEL_JURUSAN} keteranganJurusan="Di ujung tiap jurusan" />
      <BagianUkur form={form} />
      <KartuKeterangan form={form} />
      {/* An order that was only found comes and goes with the choices. Above them, it would move them under the finger. */}
      {!dariWo && banner}
    </LayarForm>
  );
}
