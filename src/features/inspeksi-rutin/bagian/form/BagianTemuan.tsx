import Camera from 'lucide-react-native/icons/camera';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { memo, useMemo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import { fotoBerlabel } from '@/components/form/foto/foto-berlabel';
import { UbinFoto, UKURAN_UBIN } from '@/components/form/foto/UbinFoto';
import { hapusDariForm } from '@/components/form/hapus-beruntun';
import { KolomTeks } from '@/components/form/KolomTeks';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import { PhotoUploadEmpty } from '@/components/foto/PhotoUploadEmpty';
import { useGaleriFoto } from '@/components/foto/use-galeri-foto';
import { TemuanItemsSection } from '@/features/temuan/bagian/TemuanItemsSection';
import { useSaranTemuan } from '@/features/temuan/use-saran';
import type { Form } from '@/shared/form/form';
import { changePhotos, isNewPhoto, newPhoto, photosAt, type FormPhoto } from '@/shared/form/photos';
import { useField, useValue } from '@/shared/form/use-form';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { cariSesiAktif } from '../../aturan/sesi';
import { useSesiInspeksi } from '../../data/sesi';
import { berukur, kondisiHasil, lengkapiItems, MAKS_EVIDEN, susulan, type IsianHasil } from '../../form/isian';
import { perluAlasan } from '../../form/sasaran';
import { useSumberFoto } from './use-sumber-foto';

interface BagianProps {
  form: Form<IsianHasil>;
}

/** What was found, or a note where all is well. */
export const BagianTemuan = memo(function BagianTemuan({ form }: BagianProps) {
  const { bertemuan, terukur } = useValue(form, (isian) => ({
    bertemuan: kondisiHasil(isian) === 'TEMUAN',
    terukur: berukur(isian),
  }));
  if (!bertemuan) {
    return (
      <FormSection Icon={ClipboardList} title="Catatan" description="Opsional">
        <Catatan form={form} label="Catatan" placeholder="Catatan singkat…" />
      </FormSection>
    );
  }
  return (
    <FormSection
      Icon={TriangleAlert}
      title="Temuan"
      required={!terukur}
      description={terukur ? 'Item opsional — kosong = item otomatis per alat (mis. "Hotspot Kubikel")' : undefined}
    >
      <ItemTemuan form={form} />
      <SubBagian judul="Uraian temuan" keterangan="Opsional">
        <Catatan
          form={form}
          label="Uraian temuan"
          placeholder="Contoh: dahan menyentuh konduktor fasa R di sisi jalan"
        />
      </SubBagian>
      <Eviden form={form} />
    </FormSection>
  );
});

function Catatan({ form, label, placeholder }: BagianProps & { label: string; placeholder: string }) {
  const [catatan, ubah] = useField(form, 'catatan');
  return (
    <KolomTeks
      aria-label={label}
      multiline
      numberOfLines={2}
      placeholder={placeholder}
      value={catatan}
      onChangeText={ubah}
    />
  );
}

function ItemTemuan({ form }: BagianProps) {
  const { sesiId } = form.read().sasaran;
  const { items, objek } = useValue(form, (isian) => ({ items: isian.items, objek: isian.objek }));
  const hasilSesi = useSesiInspeksi(({ aktifTier }) => cariSesiAktif(aktifTier, sesiId)?.hasil);
  const saran = useSaranTemuan(hasilSesi);
  return (
    <TemuanItemsSection
      items={items}
      onChange={(baru) => form.change({ items: baru })}
      onLengkap={(lengkap) => form.fill(lengkapiItems(lengkap))}
      objek={objek}
      saran={saran}
      klasifikasiTetap={objek === 'GARDU' ? 'NON_VEGETASI' : undefined}
    />
  );
}

interface SubBagianProps {
  judul: string;
  keterangan: string;
  children: ReactNode;
}

function SubBagian({ judul, keterangan, children }: SubBagianProps) {
  return (
    <View style={gayaSub(useWarna()).bagian}>
      <Text variant="label" warna="sekunder">
        {judul}
        <Text warna="sekunderLembut" style={gaya.ringan}>{` · ${keterangan}`}</Text>
      </Text>
      {children}
    </View>
  );
}

const KATA_UBIN = { baru: '', lihat: 'Lihat foto eviden' };
const KATA_TERSIMPAN = { ...KATA_UBIN, hapus: 'Lepas foto eviden tersimpan' };
const KATA_BARU = { ...KATA_UBIN, hapus: 'Hapus foto eviden' };

/** The further photos of a finding. */
function Eviden({ form }: BagianProps) {
  const { foto, lampau, terkunci } = useValue(form, (isian) => ({
    foto: photosAt(isian, 'eviden'),
    lampau: susulan(isian),
    terkunci: isian.sasaran.jenis === 'koreksi' && isian.sasaran.eviden.terkunci,
  }));
  const { ambil, kamera } = useSumberFoto({ galeri: lampau }, (dipilih) =>
    form.change(changePhotos('eviden', (lama) => (lama.length < MAKS_EVIDEN ? [...lama, newPhoto(dipilih)] : lama))),
  );
  const hapus = ({ key }: FormPhoto, nama: string) =>
    hapusDariForm(
      form,
      nama,
      changePhotos('eviden', (lama) => lama.filter((satu) => satu.key !== key)),
    );
  const gambar = useMemo(() => fotoBerlabel(foto, 'Eviden'), [foto]);
  const { buka, props: galeri } = useGaleriFoto(gambar);
  return (
    <SubBagian judul="Foto eviden lain" keterangan={`Opsional · ${foto.length}/${MAKS_EVIDEN}`}>
      <View style={gaya.deret}>
        {foto.map((satu, ke) => (
          <UbinFoto
            key={satu.key}
            foto={satu}
            nama="foto eviden"
            ukuran="persegi"
            kata={isNewPhoto(satu) ? KATA_BARU : KATA_TERSIMPAN}
            onLihat={() => buka(satu.uri)}
            onHapus={terkunci ? undefined : () => hapus(satu, `foto eviden ${ke + 1}`)}
          />
        ))}
        {!terkunci && foto.length < MAKS_EVIDEN && (
          <PhotoUploadEmpty
            {...UKURAN_UBIN.persegi}
            compact
            Icon={Camera}
            label="Tambah"
            aria-label="Tambah foto eviden"
            onPress={ambil}
          />
        )}
      </View>
      {terkunci && <Keterangan>Eviden tersimpan hanya bisa diubah saat online — eviden lama tetap dipakai.</Keterangan>}
      {kamera}
      <PhotoLightbox {...galeri} />
    </SubBagian>
  );
}

/** Why somebody else's session, or one whose days are over, is changed. */
export const BagianAlasan = memo(function BagianAlasan({ form }: BagianProps) {
  const { sasaran } = form.read();
  const [alasan, ubah] = useField(form, 'alasan');
  if (!perluAlasan(sasaran)) return null;
  const tambahan = sasaran.jenis === 'tambahan';
  const judul = tambahan ? 'Alasan menambah hasil' : 'Alasan koreksi';
  return (
    <FormSection
      Icon={ClipboardList}
      title={judul}
      required
      description={
        tambahan
          ? `Dicatat atas nama ${sasaran.pemilik || 'pemilik sesi'}; Anda tercatat sebagai yang menambahkan.`
          : 'Sesi petugas lain, atau masa sesinya sudah lewat'
      }
    >
      <KolomTeks
        aria-label={judul}
        multiline
        numberOfLines={2}
        placeholder={tambahan ? 'Mengapa hasil ditambahkan ke sesi ini…' : 'Mengapa hasil ini dikoreksi…'}
        value={alasan}
        onChangeText={ubah}
      />
    </FormSection>
  );
});

const gayaSub = buatGaya((palet) =>
  StyleSheet.create({
    bagian: { gap: spacing.md, paddingTop: spacing.lg, borderTopWidth: 1, borderTopColor: palet.garisHalus },
  }),
);

const gaya = StyleSheet.create({
  ringan: { fontWeight: '400' },
  deret: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
});
