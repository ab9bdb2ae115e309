import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import Gauge from 'lucide-react-native/icons/gauge';
import ImageIcon from 'lucide-react-native/icons/image';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useMemo } from 'react';

import { DatePicker, KETERANGAN_TANGGAL_PELAKSANAAN } from '@/components/form/DatePicker';
import { FormSection, Keterangan } from '@/components/form/FormSection';
import { FotoMultiEditor } from '@/components/form/foto/FotoMultiEditor';
import { SlotFoto } from '@/components/form/foto/SlotFoto';
import { KolomTeks } from '@/components/form/KolomTeks';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import { useGaleriFoto } from '@/components/foto/use-galeri-foto';
import { useMulaiHariIni } from '@/components/laporan/form/use-mulai-hari-ini';
import { PengukuranDetail } from '@/features/inspeksi-rutin/bagian/PengukuranDetail';
import { IsianUkur } from '@/features/inspeksi-rutin/bagian/ukur/IsianUkur';
import type { InfoAmbang } from '@/features/inspeksi-rutin/data/ambang';
import type { Form } from '@/shared/form/form';
import { isNewPhoto, photosAt } from '@/shared/form/photos';
import { useField, useFormState, useValue } from '@/shared/form/use-form';

import {
  bebasDiubah,
  bisaMengukur,
  denganItem,
  lengkapiItems,
  mengukur,
  pilihTier,
  TEMPAT_UKUR,
  type IsianTemuan,
} from '../../form/isian';
import { fotoUkurTemuan } from '../../foto';
import { LABEL_KLASIFIKASI } from '../../item';
import { ALAT_TEMUAN } from '../../tier';
import { useSaranTemuan } from '../../use-saran';
import { TemuanItemsSection } from '../TemuanItemsSection';

interface BagianProps {
  form: Form<IsianTemuan>;
}

const TIER = ['1', '2'] as const;
const LABEL_TIER = { 1: 'Tier 1 · Visual', 2: 'Tier 2 · Alat ukur' };
const KETERANGAN_TIER = {
  1: 'Dari pengamatan visual',
  2: 'Dari alat ukur — thermovision / partial discharge',
};

/** When something was found, and whether it was seen or measured. */
export function BagianTanggalTemuan({ form }: BagianProps) {
  const [tanggal, ubah] = useField(form, 'tanggal');
  useMulaiHariIni(form, 'tanggal');
  const { tier, bisaPilih } = useValue(form, (isian) => ({ tier: isian.tier, bisaPilih: bisaMengukur(isian) }));
  const menyimpan = useFormState(form, ({ status }) => status === 'saving');
  return (
    <FormSection Icon={CalendarClock} title={bisaPilih ? 'Tanggal & jenis' : 'Tanggal Temuan'} required>
      <DatePicker value={tanggal} onChange={ubah} maxDate="sekarang" keterangan={KETERANGAN_TANGGAL_PELAKSANAAN} />
      {bisaPilih && (
        <>
          <PilihanSegmen
            aria-label="Jenis temuan"
            lebar="100%"
            options={TIER}
            value={String(tier)}
            renderLabel={(opsi) => LABEL_TIER[opsi]}
            disabled={menyimpan}
            onChange={(opsi) => form.change(pilihTier(opsi === '2' ? 2 : 1))}
          />
          <Keterangan>{KETERANGAN_TIER[tier]}</Keterangan>
        </>
      )}
    </FormSection>
  );
}

interface BagianUkurProps extends BagianProps {
  ambang: InfoAmbang;
}

export function BagianUkurTemuan({ form, ambang }: BagianUkurProps) {
  const { ukur, aktif } = useValue(form, (isian) => ({ ukur: isian.ukur, aktif: mengukur(isian) }));
  const menyimpan = useFormState(form, ({ status }) => status === 'saving');
  if (!aktif) return <UkurTersimpan form={form} />;
  return (
    <IsianUkur
      form={form}
      tempat={TEMPAT_UKUR}
      nilai={ukur}
      onUbah={(ubah) => form.change((isian) => ({ ukur: ubah(isian.ukur) }))}
      alatTersedia={ALAT_TEMUAN}
      ambang={ambang.ambang}
      infoAmbang={ambang}
      disabled={menyimpan}
    />
  );
}

/** The measurement of a stored finding, which isn't corrected here. */
function UkurTersimpan({ form }: BagianProps) {
  const dimuat = useValue(form, (isian) => isian.dimuat);
  const foto = useMemo(() => fotoUkurTemuan(dimuat?.pengukuran ?? []), [dimuat]);
  const { buka, props: galeri } = useGaleriFoto(foto);
  if (!dimuat?.pengukuran) return null;
  return (
    <FormSection
      Icon={Gauge}
      title="Pengukuran · Tier 2"
      description={
        dimuat.dariPatroli
          ? 'Dari hasil Inspeksi Penyulang — dikoreksi lewat hasil inspeksinya'
          : 'Angka ukur tidak diubah dari HP — koreksi lewat web'
      }
    >
      <PengukuranDetail list={dimuat.pengukuran} foto={foto} onLihat={(ke) => buka(foto[ke]!.url)} />
      <PhotoLightbox {...galeri} />
    </FormSection>
  );
}

/** What was found. */
export function BagianItemTemuan({ form, ambang }: BagianUkurProps) {
  const { items, klasifikasi, objek, aktif, tampil } = useValue(form, (isian) => ({
    items: isian.items,
    klasifikasi: isian.klasifikasi,
    objek: isian.objek,
    aktif: mengukur(isian),
    tampil: denganItem(isian, ambang.ambang),
  }));
  const saran = useSaranTemuan();
  if (!tampil) return null;
  const tersimpan =
    objek === 'JARINGAN' && klasifikasi && items.length === 0
      ? `Klasifikasi tersimpan: ${LABEL_KLASIFIKASI[klasifikasi]}`
      : undefined;
  return (
    <FormSection
      Icon={TriangleAlert}
      title="Daftar Temuan"
      required={!aktif}
      description={aktif ? 'Opsional — kosong = item otomatis dari angka ukur (mis. "Hotspot Kubikel")' : tersimpan}
    >
      <TemuanItemsSection
        items={items}
        onChange={(baru) => form.change({ items: baru })}
        onLengkap={(lengkap) => form.fill(lengkapiItems(lengkap))}
        klasifikasi={klasifikasi}
        onKlasifikasiChange={(baru) => form.change({ klasifikasi: baru })}
        objek={objek}
        saran={saran}
        klasifikasiTetap={aktif ? 'NON_VEGETASI' : undefined}
      />
    </FormSection>
  );
}

/** The photo of what was found, which also gives the point. */
export function BagianFotoKondisi({ form }: BagianProps) {
  const { aktif, bebas, tersimpan } = useValue(form, (isian) => ({
    aktif: mengukur(isian),
    bebas: bebasDiubah(isian),
    tersimpan: photosAt(isian, 'kondisi').find((foto) => !isNewPhoto(foto))?.uri,
  }));
  return (
    <FormSection
      Icon={ImageIcon}
      title="Foto Kondisi Awal"
      description={aktif ? 'Foto visual tanpa alat ukur — foto layar alat di kartu Pengukuran' : undefined}
    >
      <SlotFoto
        form={form}
        tempat="kondisi"
        label="Foto kondisi awal"
        ajakan="Ambil foto kondisi awal"
        tersimpan={tersimpan}
        hanyaBaca={!bebas}
      />
    </FormSection>
  );
}

export function BagianFotoEviden({ form, ambang }: BagianUkurProps) {
  const { tampil, bebas } = useValue(form, (isian) => ({
    tampil: denganItem(isian, ambang.ambang),
    bebas: bebasDiubah(isian),
  }));
  if (!tampil) return null;
  return (
    <FormSection Icon={ShieldCheck} title="Foto Eviden Lain (opsional)">
      <FotoMultiEditor
        form={form}
        tempat="eviden"
        label="Foto eviden"
        ajakan="Ambil foto eviden"
        counterSuffix="foto eviden"
        hanyaBaca={!bebas}
        compact
      />
    </FormSection>
  );
}

export function BagianDeskripsi({ form }: BagianProps) {
  const [deskripsi, ubah] = useField(form, 'deskripsi');
  return (
    <FormSection Icon={ClipboardList} title="Deskripsi singkat">
      <KolomTeks
        aria-label="Deskripsi singkat"
        value={deskripsi}
        onChangeText={ubah}
        placeholder="Contoh: pohon menyentuh kabel TM di depan Jl. Melati No. 12"
        numberOfLines={3}
      />
    </FormSection>
  );
}
