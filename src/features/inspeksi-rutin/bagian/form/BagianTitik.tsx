import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import Lock from 'lucide-react-native/icons/lock';
import MapPin from 'lucide-react-native/icons/map-pin';
import ScanText from 'lucide-react-native/icons/scan-text';
import { memo, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { FormSection } from '@/components/form/FormSection';
import { teksTitik } from '@/components/lokasi/isian-koordinat';
import { KolomKoordinat } from '@/components/lokasi/KolomKoordinat';
import { MiniMap } from '@/components/lokasi/MiniMap';
import { CoordPickerModal } from '@/components/lokasi/pemilih/CoordPickerModal';
import { TombolSumberKoordinat } from '@/components/lokasi/TombolSumberKoordinat';
import { PeringatanAkurasi } from '@/components/wilayah/DaftarPintasan';
import type { Form } from '@/shared/form/form';
import { waitsForStamp } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import type { Koordinat } from '@/shared/geo/koordinat';
import { useKeadaanLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks, toProperCase } from '@/shared/util/teks';

import { fotoDariTempatLain, fotoUtama, fotoUtamaBaru, type IsianHasil } from '../../form/isian';
import { temuanPengunci } from '../../form/sasaran';
import { jalurDari } from '../../form/tempat';
import { lokasiPeta, type LokasiHasil, type StatusBacaStempel } from '../../form/titik';
import type { AksiTitik } from '../../form/use-titik';

export interface BagianTitikProps {
  form: Form<IsianHasil>;
  lokasi: PenampungLokasi;
  aksi: AksiTitik;
}

const teksAkurasi = (meter: number | null | undefined) =>
  typeof meter === 'number' ? `±${Math.round(meter)} m` : null;

function asalTitik(lokasi: LokasiHasil | null, mencari: boolean): string {
  switch (lokasi?.sumber) {
    case undefined:
      return mencari ? 'Mencari sinyal GPS…' : 'Lokasi belum didapat';
    case 'TERSIMPAN':
      return 'Lokasi tersimpan — ketuk sumber di bawah untuk mengganti';
    case 'FOTO':
      return 'Dari GPS saat foto dijepret';
    case 'OCR':
      return 'Dibaca dari stempel foto';
    case 'PETA':
      return 'Dipilih di peta';
    case 'GPS': {
      const akurasi = teksAkurasi(lokasi?.accuracy);
      return gabungTeks(' · ', ['Dari GPS perangkat', akurasi && `akurasi ${akurasi}`]);
    }
    default:
      return lokasi!.sumber satisfies never;
  }
}

/** Whoever takes the photo stands at the point, and needs no map. A pin that was set can be moved in any case. */
const bisaDiPeta = (isian: IsianHasil) =>
  isian.sasaran.jenis === 'koreksi' || fotoDariTempatLain(isian) || isian.titik.lokasi?.sumber === 'PETA';

/**
 * How exactly the phone knew the point, or its camera did, in metres. Null for any other point, and as long as the photo is awaited: until
 * then the point only follows the phone.
 */
function akurasiTitik(isian: IsianHasil): number | null {
  const { lokasi } = isian.titik;
  if (lokasi?.sumber === 'GPS') return fotoUtama(isian) ? lokasi.accuracy : null;
  const dariFoto = lokasi?.sumber === 'FOTO' || lokasi?.sumber === 'OCR';
  return dariFoto ? (fotoUtamaBaru(isian)?.accuracy ?? null) : null;
}

/** Where the result is. */
export const BagianTitik = memo(function BagianTitik({ form, lokasi, aksi }: BagianTitikProps) {
  const { titik, diPeta, dariLain, akurasi } = useValue(form, (isian) => ({
    titik: isian.titik,
    diPeta: bisaDiPeta(isian),
    dariLain: fotoDariTempatLain(isian),
    akurasi: akurasiTitik(isian),
  }));
  const { isLoading, isRequested, error } = useKeadaanLokasi(lokasi);
  const { latitude = null, longitude = null, sumber } = titik.lokasi ?? {};
  // What the phone looks for by itself is of no use to a photo that was taken elsewhere.
  const mencari = dariLain ? isRequested : isLoading;
  const butuhGps = titik.tungguGps || (!titik.lokasi && !dariLain);
  return (
    <FormSection Icon={MapPin} title="Koordinat GPS" required description={asalTitik(titik.lokasi, mencari)}>
      <View style={gaya.baris}>
        <TombolBaca form={form} aksi={aksi} />
        <TombolGps lokasi={lokasi} aksi={aksi} aktif={sumber === 'GPS'} />
      </View>
      {diPeta && (
        <View style={gaya.baris}>
          <TombolPeta form={form} aksi={aksi} keterangan="Geser peta ke titik hasil" />
        </View>
      )}
      {error && butuhGps && (
        <Text variant="keterangan" warna="bahaya" aria-live="polite">
          {`GPS gagal: ${error}. Nyalakan lokasi HP, lalu ketuk “GPS Saat Ini”.`}
        </Text>
      )}
      {titik.bacaan && <PesanBaca status={titik.bacaan} />}
      <View style={gaya.baris}>
        <KolomKoordinat label="Lat" value={String(latitude ?? '')} editable={false} onChangeText={TETAP} />
        <KolomKoordinat label="Long" value={String(longitude ?? '')} editable={false} onChangeText={TETAP} />
      </View>
      <PeringatanAkurasi akurasiMeter={akurasi} jarakMeter={0} objek="segmen dan tiang" />
      <PetaKecil {...(lokasiPeta(titik.lokasi) ?? TANPA_TEMPAT)} />
    </FormSection>
  );
});

const PetaKecil = memo(function PetaKecil({ latitude, longitude }: Koordinat | Record<keyof Koordinat, null>) {
  return <MiniMap latitude={latitude} longitude={longitude} height={112} />;
});

const TANPA_TEMPAT = { latitude: null, longitude: null };
const TETAP = () => {};

const TombolBaca = memo(function TombolBaca({ form, aksi }: Pick<BagianTitikProps, 'form' | 'aksi'>) {
  const { foto, membaca, menunggu, aktif } = useValue(form, (isian) => ({
    foto: fotoUtama(isian)?.stage,
    membaca: isian.titik.membaca !== null,
    menunggu: waitsForStamp(isian),
    aktif: ['FOTO', 'OCR'].includes(isian.titik.lokasi?.sumber ?? ''),
  }));
  function keterangan(): string {
    if (membaca) return 'Membaca stempel…';
    if (!foto) return 'Ambil foto dulu';
    if (foto === 'stored') return 'Dari stempel foto tersimpan';
    return foto === 'waiting' ? 'Menunggu stempel foto…' : 'Koordinat dari stempel foto';
  }
  return (
    <TombolSumberKoordinat
      Icon={ScanText}
      judul="Baca dari Foto"
      keterangan={keterangan()}
      aktif={aktif}
      memuat={membaca}
      disabled={!foto || menunggu}
      onPress={aksi.bacaFoto}
    />
  );
});

function TombolGps({ lokasi, aksi, aktif }: Pick<BagianTitikProps, 'lokasi' | 'aksi'> & { aktif: boolean }) {
  const { location, isLoading, isRequested } = useKeadaanLokasi(lokasi);
  return (
    <TombolSumberKoordinat
      Icon={LocateFixed}
      judul="GPS Saat Ini"
      keterangan={
        isLoading ? 'Mencari sinyal GPS…' : gabungTeks(' · ', ['Posisi HP sekarang', teksAkurasi(location?.accuracy)])
      }
      aktif={aktif}
      memuat={isRequested}
      onPress={aksi.pakaiGps}
    />
  );
}

/** Where the picker opens: at the point, or else at what was chosen. */
function awalPeta({ titik, tiang, segmen }: IsianHasil) {
  if (titik.lokasi) return titik.lokasi;
  if (typeof tiang?.latitude === 'number') return tiang;
  const awal = jalurDari(segmen)?.coords[0];
  return awal ? { latitude: awal[0], longitude: awal[1] } : null;
}

interface TombolPetaProps extends Pick<BagianTitikProps, 'form' | 'aksi'> {
  keterangan: string;
}

export function TombolPeta({ form, aksi, keterangan }: TombolPetaProps) {
  const aktif = useValue(form, ({ titik }) => titik.lokasi?.sumber === 'PETA');
  const [terbuka, setTerbuka] = useState(false);
  const awal = terbuka ? awalPeta(form.read()) : null;
  return (
    <>
      <TombolSumberKoordinat
        Icon={MapPin}
        judul="Pilih di peta"
        keterangan={keterangan}
        aktif={aktif}
        onPress={() => setTerbuka(true)}
      />
      <CoordPickerModal
        visible={terbuka}
        initialLat={awal?.latitude ?? null}
        initialLng={awal?.longitude ?? null}
        onConfirm={aksi.pilihDiPeta}
        onClose={() => setTerbuka(false)}
      />
    </>
  );
}

const NADA_BACA = { running: 'info', success: 'ok', failed: 'pending' } as const;

/** How the reading of a photo's stamp goes. */
export function PesanBaca({ status: { state, message } }: { status: StatusBacaStempel }) {
  const { infoTeks } = useWarna();
  return (
    <KotakPesan
      nada={NADA_BACA[state]}
      pesan={message}
      ujung={state === 'running' && <ActivityIndicator size={16} color={infoTeks} />}
    />
  );
}

/** The place of a result whose finding somebody has taken up. */
export function LokasiTerkunci({ form }: Pick<BagianTitikProps, 'form'>) {
  const { sasaran } = form.read();
  const { asal } = sasaran;
  if (!asal) return null;
  const { penyulang, zona, segmen, objek, kodeGardu, kodeTiang, latitude, longitude } = asal;
  const rincian = [
    objek === 'GARDU' ? `Gardu ${kodeGardu ?? ''}`.trim() : 'Jaringan',
    kodeTiang && `Tiang ${kodeTiang}`,
    latitude !== null && longitude !== null && teksTitik({ latitude, longitude }),
  ];
  return (
    <FormSection
      Icon={Lock}
      title="Lokasi terkunci"
      description={`Temuan ${temuanPengunci(sasaran)?.idLaporan ?? ''} sudah ditindaklanjuti — segmen, tiang, titik, dan objek tidak bisa dikoreksi. Minta TL mengoreksi lokasinya di halaman Temuan.`}
    >
      <View>
        <Text variant="isi">{gabungTeks(' › ', [toProperCase(penyulang), zona, segmen])}</Text>
        <Text variant="keterangan">{gabungTeks(' · ', rincian)}</Text>
      </View>
    </FormSection>
  );
}

const gaya = StyleSheet.create({ baris: { flexDirection: 'row', gap: spacing.md } });
