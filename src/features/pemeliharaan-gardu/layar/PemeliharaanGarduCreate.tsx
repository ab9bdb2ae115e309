import { useState } from 'react';

import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { titikForm, titikTetap } from '@/components/form/titik/aturan';
import { useIsiDariGps } from '@/components/form/titik/use-isi-dari-gps';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import { useGaleriFoto } from '@/components/foto/use-galeri-foto';
import { BagianCatatan } from '@/components/laporan/form/BagianCatatan';
import { BagianEksekutor } from '@/components/laporan/form/BagianEksekutor';
import { KartuTanggal } from '@/components/laporan/form/KartuTanggal';
import { fotoDitunggu } from '@/components/laporan/form/periksa';
import { KartuItemPekerjaan } from '@/components/laporan/form/rincian/KartuItemPekerjaan';
import { KartuMaterial } from '@/components/laporan/form/rincian/KartuMaterial';
import { useMuatEditLaporan } from '@/components/laporan/form/use-muat-edit-laporan';
import { BagianGardu } from '@/features/gardu/bagian/BagianGardu';
import { isianGarduBaru, type MulaiGardu } from '@/features/gardu/form/isian';
import { usePilihGardu } from '@/features/gardu/form/use-pilih-gardu';
import { BannerWorkOrder } from '@/features/work-order/bagian/BannerWorkOrder';
import { useAuth } from '@/shared/auth/store';
import { submittedFrom, type Opening } from '@/shared/form/opening';
import { useDraft } from '@/shared/form/use-draft';
import { useForm, usePrefill, useValue } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { useSaranRiwayat } from '@/shared/form/use-suggestions';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { KATALOG_PEKERJAAN_GARDU, useBarisMaterial } from '@/shared/master/opsi';
import { hariIniLokal } from '@/shared/util/hari';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { KartuDokumentasi, KartuEvidenOpsional } from '../bagian/BagianFoto';
import { MODUL, pemeliharaanGarduApi, RUTE } from '../data';
import { muatIsian } from '../form/dari-rekaman';
import { DRAF_PEMELIHARAAN } from '../form/draf';
import { galeriForm } from '../form/galeri';
import {
  adaIsian,
  fotoSebelum,
  isianBaru,
  itemFormDariPekerjaan,
  periksaIsian,
  TEMPAT_FOTO,
  titikPemeliharaan,
} from '../form/isian';
import { createPemeliharaanGarduV2, editPemeliharaanGardu } from '../kirim/simpan';

const TEKS: TeksForm = { kirim: 'Simpan & Ajukan', judulEdit: 'Edit Laporan GARDU', alasanLangsung: true };
const CATATAN_GARDU = 'Wilayah (UP3/ULP/Penyulang/Zona/Segmen) & koordinat diambil dari data aset gardu.';

/** The form of a substation's maintenance: new, from a draft or a work order, or as an edit. */
export function PemeliharaanGarduCreate({ opening, mulai }: { opening: Opening; mulai: MulaiGardu }) {
  const user = useAuth((state) => state.user);
  const form = useForm(opening, () => isianBaru(hariIniLokal(), isianGarduBaru(user, opening, mulai)));
  const baru = form.opening.kind !== 'edit';
  const muat = useMuatEditLaporan(form, pemeliharaanGarduApi, muatIsian);
  const draf = useDraft(form, RUTE, DRAF_PEMELIHARAAN);
  const keluar = useKeluar(form, {
    rute: RUTE,
    draf,
    kotor: baru ? adaIsian : undefined,
    title: 'Keluar dari form?',
    message: 'Isian terakhir di layar ini belum tersimpan.',
  });

  const gardu = usePilihGardu(form, { mulai });
  const tautan = useValue(form, ({ workOrder }) => workOrder);
  // Without a signal the order may first come from the task box, which doesn't know its jobs.
  usePrefill(form, gardu.wo?.pekerjaan.length ? gardu.wo : null, itemFormDariPekerjaan);
  const lokasi = usePenampungLokasi();
  useIsiDariGps(form, lokasi);
  useTitikDariFoto(form, {
    lokasi,
    fotoUtama: fotoSebelum,
    aturan: baru ? titikPemeliharaan : titikTetap,
    terikat: (isian) => isian.asetGarduId,
  });

  const master = useBarisMaterial();
  const saran = useSaranRiwayat(MODUL);
  const kirim = useSubmit(form, {
    draft: draf,
    check: (isian) =>
      periksaIsian(
        isian,
        baru ? user?.role : undefined,
        fotoDitunggu(form, muat.awal, () => TEMPAT_FOTO),
      ),
    save: (isian, asal) =>
      muat.asli
        ? editPemeliharaanGardu({ isian, asal, master }, { asli: muat.asli, ajukanDari: submittedFrom(form.opening) })
        : createPemeliharaanGarduV2({ isian, asal, master }, user?.role),
    done: (id, { kodeGardu, tanggal }) =>
      keluar.selesai(`Laporan gardu ${kodeGardu.trim()} tersimpan`, () =>
        baru ? keluar.keDetailBaru(id, tanggal) : keluar.kembali(),
      ),
  });

  const [semuaFoto, setSemuaFoto] = useState<readonly LightboxImage[]>([]);
  const galeri = useGaleriFoto(semuaFoto);
  const lihat = useFungsiStabil((uri: string) => {
    setSemuaFoto(galeriForm(form.read()));
    galeri.buka(uri);
  });

  const lapisan = (
    <>
      <LapisanFoto form={form} lokasi={lokasi} titik={titikForm} />
      <PhotoLightbox {...galeri.props} />
    </>
  );
  return (
    <LayarForm
      form={form}
      draf={draf}
      muat={muat}
      kirim={kirim}
      keluar={keluar}
      lapisan={lapisan}
      modul={RUTE}
      teks={TEKS}
    >
      <BannerWorkOrder tautan={tautan} wo={gardu.wo} />
      <KartuTanggal form={form}>
        <BagianEksekutor form={form} />
      </KartuTanggal>
      <BagianGardu form={form} lokasi={lokasi} gardu={gardu} catatan={CATATAN_GARDU} />
      <KartuItemPekerjaan form={form} katalog={KATALOG_PEKERJAAN_GARDU} saran={saran.pekerjaan} />
      <KartuMaterial form={form} saran={saran.material} />
      <KartuDokumentasi form={form} onPreview={lihat} />
      <KartuEvidenOpsional form={form} onPreview={lihat} />
      <BagianCatatan form={form} judul="Keterangan" placeholder="Catatan tambahan (opsional)" />
    </LayarForm>
  );
}
