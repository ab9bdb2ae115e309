import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { titikTetap } from '@/components/form/titik/aturan';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { BagianEksekutor } from '@/components/laporan/form/BagianEksekutor';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { fotoDitunggu } from '@/components/laporan/form/periksa';
import { KartuMaterial } from '@/components/laporan/form/rincian/KartuMaterial';
import { useMuatEditLaporan } from '@/components/laporan/form/use-muat-edit-laporan';
import { BagianGardu } from '@/features/gardu/bagian/BagianGardu';
import { isianGarduBaru, titikGardu, type MulaiGardu } from '@/features/gardu/form/isian';
import { usePilihGardu } from '@/features/gardu/form/use-pilih-gardu';
import { KartuKeterangan } from '@/features/pengukuran-gardu/bagian/KartuKeterangan';
import { denganMode } from '@/features/pengukuran-gardu/form/jurusan';
import { fotoPertama, namaSlot } from '@/features/pengukuran-gardu/form/slot-foto';
import { CATATAN_GARDU, TEKS_FORM_BEBAN } from '@/features/pengukuran-gardu/form/teks';
import { buatMemoriGardu } from '@/features/pengukuran-gardu/wilayah-memory';
import { BannerWorkOrder } from '@/features/work-order/bagian/BannerWorkOrder';
import { useWoDijawab } from '@/features/work-order/use-wo-dijawab';
import { useAuth } from '@/shared/auth/store';
import { submittedFrom, type Opening } from '@/shared/form/opening';
import { useDraft } from '@/shared/form/use-draft';
import { useForm, useValue } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { useSaranRiwayat } from '@/shared/form/use-suggestions';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { useBarisMaterial } from '@/shared/master/opsi';
import type { ModePengukuran } from '@/shared/schemas/pengukuran-gardu';
import { hariIniLokal } from '@/shared/util/hari';

import { BagianUkur } from '../bagian/BagianUkur';
import { KartuEviden } from '../bagian/KartuEviden';
import { penyeimbanganGarduApi } from '../data';
import { cariUsulan } from '../form/cari-usulan';
import { muatIsian } from '../form/dari-rekaman';
import { DRAF_SEIMBANG, EDIT_SEIMBANG } from '../form/draf';
import { FIELD_FOTO_FASA, isianBaru, MODEL_JURUSAN, lepasUsulan, type IsianSeimbang } from '../form/isian';
import { alasanSeimbang, tempatFotoSeimbang } from '../form/periksa';
import { createPenyeimbanganGarduV2 } from '../kirim/buat';
import { ubahPenyeimbangan } from '../kirim/ubah';

const RUTE = 'penyeimbangan-gardu';

const TEKS: TeksForm = { ...TEKS_FORM_BEBAN, judulEdit: 'Edit Penyeimbangan Gardu' };

const penyeimbanganWilayahMemory = buatMemoriGardu('dorirur.penyeimbangan-gardu.wilayah.recent.');

const namaFoto = (tempat: string, isian: IsianSeimbang) => namaSlot(FIELD_FOTO_FASA, isian, tempat);

const keteranganMaterial = (baris: number) => (baris > 0 ? `${baris} baris · opsional` : 'Opsional');

interface Props {
  opening: Opening;
  mulai: MulaiGardu;
  /** The mode that a work order asks for. */
  modeUkur: ModePengukuran | null;
}

/** The form of a balancing: a new one, a draft, or a stored report that is corrected. */
export function PenyeimbanganGarduCreate({ opening, mulai, modeUkur }: Props) {
  const user = useAuth((state) => state.user);
  const form = useForm(opening, (): IsianSeimbang => {
    const isian = isianBaru(isianGarduBaru(user, opening, mulai), hariIniLokal());
    return opening.kind === 'new' && modeUkur ? { ...isian, ...denganMode(isian, modeUkur, MODEL_JURUSAN) } : isian;
  });
  const draf = useDraft(form, RUTE, DRAF_SEIMBANG);
  const muat = useMuatEditLaporan(form, penyeimbanganGarduApi, muatIsian);
  const keluar = useKeluar(form, { rute: RUTE, draf });

  const lokasi = usePenampungLokasi();
  const gardu = usePilihGardu(form, {
    mulai,
    tetapSaatEdit: true,
    lengkapi: (gardu, isian, lama) => (lama.asetGarduId === gardu.id ? {} : lepasUsulan(isian)),
    onDipilih: (dipilih) => void cariUsulan(form, dipilih),
  });
  useTitikDariFoto(form, {
    lokasi,
    fotoUtama: (isian) => fotoPertama(FIELD_FOTO_FASA, isian),
    aturan: opening.kind === 'edit' ? titikTetap : titikGardu,
    terikat: (isian) => isian.asetGarduId,
  });
  const { tautan, denganWo } = useWoDijawab(form, 'penyeimbangan_gardu', gardu.wo);
  const dariWo = useValue(form, ({ workOrder }) => workOrder !== null);
  const banner = <BannerWorkOrder tautan={tautan} wo={gardu.wo} />;
  const master = useBarisMaterial();
  const saran = useSaranRiwayat('penyeimbangan_gardu');

  const { asli } = muat;
  const role = user?.role;
  const kirim = useSubmit(form, {
    draft: draf,
    check: (isian) =>
      alasanSeimbang(isian, {
        role,
        edit: opening.kind === 'edit',
        ditunggu: fotoDitunggu(form, muat.awal, tempatFotoSeimbang),
      }),
    save: (isian, asal) =>
      asli
        ? ubahPenyeimbangan(isian, { asal, asli, master, ajukanDari: submittedFrom(opening) })
        : createPenyeimbanganGarduV2(denganWo(isian), { asal, role, master }),
    done(id, isian) {
      void penyeimbanganWilayahMemory.save(form.userId, isian);
      const pesan = `Penyeimbangan gardu ${isian.kodeGardu.trim()} tersimpan`;
      keluar.selesai(pesan, asli ? keluar.kembali : () => keluar.dialogDibuat(id));
    },
  });

  return (
    <LayarForm
      modul={RUTE}
      form={form}
      draf={draf}
      muat={muat}
      ragamEdit={EDIT_SEIMBANG}
      kirim={kirim}
      keluar={keluar}
      teks={TEKS}
      lapisan={<LapisanFoto form={form} lokasi={lokasi} namaFoto={namaFoto} />}
    >
      {dariWo && banner}
      <KartuTanggal form={form}>
        <BagianEksekutor form={form} />
      </KartuTanggal>
      <BagianGardu form={form} lokasi={lokasi} gardu={gardu} catatan={CATATAN_GARDU} />
      <BagianUkur form={form} />
      <KartuMaterial form={form} saran={saran.material} keterangan={keteranganMaterial} />
      <KartuEviden form={form} />
      <KartuKeterangan form={form} />
      {/* As in the form of a measurement. */}
      {!dariWo && banner}
    </LayarForm>
  );
}
