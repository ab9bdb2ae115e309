import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import MapIcon from 'lucide-react-native/icons/map';
import MapPin from 'lucide-react-native/icons/map-pin';
import Undo2 from 'lucide-react-native/icons/undo-2';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { WilayahInputRow, WilayahPickerGroup } from '@/components/form/BarisForm';
import { FormField, FormSection, Keterangan } from '@/components/form/FormSection';
import { derajatDariTeks, enamDesimal, titikDiBumi, ubahanKoordinat } from '@/components/lokasi/isian-koordinat';
import { KoordinatTerkunci } from '@/components/lokasi/KoordinatTerkunci';
import { MiniMap } from '@/components/lokasi/MiniMap';
import { posisiPasti } from '@/components/lokasi/pemilih/aturan';
import { CoordPickerModal } from '@/components/lokasi/pemilih/CoordPickerModal';
import { useMintaPosisi } from '@/components/lokasi/use-minta-posisi';
import { FIELD_LABEL } from '@/features/gardu/rekaman';
import { useFormState, useValue } from '@/shared/form/use-form';
import { useUserLocation } from '@/shared/lokasi/use-user-location';
import { KolomIsian } from '@/shared/ui/BingkaiKolom';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { ModePengajuan } from '../../aturan/model';
import { ubahIsian, type FormPengajuan, type IsianPengajuan } from '../../form/isian';
import { KolomBaris } from './Baris';

interface BagianLokasiProps {
  form: FormPengajuan;
  mode: ModePengajuan;
  /** The values that the form opened with. */
  awal: IsianPengajuan;
}

const titikIsian = ({ latitude, longitude }: Pick<IsianPengajuan, 'latitude' | 'longitude'>) =>
  titikDiBumi(derajatDariTeks(latitude), derajatDariTeks(longitude));

const titikTertulis = ({ latitude, longitude }: Pick<IsianPengajuan, 'latitude' | 'longitude'>) =>
  `${latitude} ${longitude}`;

/** The address and the point. The point of a registered substation can't be typed, only moved on the map. */
export function BagianLokasi({ form, mode, awal }: BagianLokasiProps) {
  const baru = mode === 'create';
  const [peta, setPeta] = useState(false);
  const alamat = useValue(form, (isian) => isian.alamat);
  const galatAlamat = useValue(form, (isian) => isian.galat.alamat);
  const titik = useValue(form, titikIsian);
  const lokasi = useUserLocation({ autoFetch: titik === null, hanyaKini: true });
  const awalPeta = titik ?? posisiPasti(lokasi.location);
  const pakai = (latitude: number, longitude: number) =>
    ubahIsian(form, { latitude: enamDesimal(latitude), longitude: enamDesimal(longitude) });
  const buka = () => setPeta(true);
  return (
    <FormSection Icon={MapPin} title="Lokasi">
      <FormField label={FIELD_LABEL.alamat} required>
        <KolomIsian
          aria-label={FIELD_LABEL.alamat}
          multiline
          placeholder="Alamat gardu"
          value={alamat}
          onChangeText={(teks) => ubahIsian(form, { alamat: teks })}
          galat={galatAlamat}
        />
      </FormField>
      <MiniMap latitude={titik?.latitude} longitude={titik?.longitude} height={180} onExpand={buka} />
      {baru ? (
        <TitikBaru form={form} lokasi={lokasi} onPeta={buka} />
      ) : (
        <TitikTerdaftar form={form} awal={awal} onPeta={buka} />
      )}
      <CoordPickerModal
        visible={peta}
        onClose={() => setPeta(false)}
        onConfirm={pakai}
        initialLat={awalPeta?.latitude ?? null}
        initialLng={awalPeta?.longitude ?? null}
        garisJtm={false}
      />
    </FormSection>
  );
}

interface TitikBaruProps {
  form: FormPengajuan;
  lokasi: ReturnType<typeof useUserLocation>;
  onPeta: () => void;
}

function TitikBaru({ form, lokasi, onPeta }: TitikBaruProps) {
  const { location, isLoading, isRequested, error, refetch } = lokasi;
  const { latitude, longitude } = useValue(form, (isian) => ({
    latitude: isian.latitude,
    longitude: isian.longitude,
  }));
  const sibuk = useFormState(form, ({ status }) => status !== 'filling');
  const { minta, terima } = useMintaPosisi(form, error);
  const [dariGps, setDariGps] = useState<{ titik: string; akurasi: number | null }>();

  const saatLokasi = useFungsiStabil(() => {
    if (!location || sibuk) return;
    terima(lokasi, () => {
      const isi = { latitude: enamDesimal(location.latitude), longitude: enamDesimal(location.longitude) };
      // A place that the phone has only found more exactly is no new input: the form's messages stay.
      if (dariGps?.titik !== titikTertulis(form.read())) ubahIsian(form, isi);
      else form.fill(isi);
      setDariGps({ titik: titikTertulis(form.read()), akurasi: location.accuracy });
    });
  });
  useEffect(saatLokasi, [location, saatLokasi]);

  function ambil(): void {
    minta();
    void refetch();
  }

  // A point that was typed or set on the map since is as exact as its author.
  const akurasi = dariGps?.titik === titikTertulis({ latitude, longitude }) ? dariGps.akurasi : null;
  const kolom = (nama: 'latitude' | 'longitude', value: string, placeholder: string) => (
    <KolomBaris form={form} nama={nama}>
      <WilayahInputRow
        label={FIELD_LABEL[nama]}
        required
        placeholder={placeholder}
        // The number pad of some phones has no minus.
        keyboardType="numbers-and-punctuation"
        value={value}
        onChangeText={(teks) => ubahIsian(form, ubahanKoordinat(nama, { teks, semula: value }))}
      />
    </KolomBaris>
  );
  return (
    <>
      <View style={gaya.baris}>
        <Tombol
          label={isLoading ? 'Mencari GPS...' : 'Ambil GPS'}
          Icon={LocateFixed}
          rupa="garis"
          sibuk={isRequested}
          disabled={sibuk}
          onPress={ambil}
          style={gaya.tombol}
        />
        <Tombol
          label="Pilih di Peta"
          Icon={MapIcon}
          rupa="garis"
          disabled={sibuk}
          onPress={onPeta}
          style={gaya.tombol}
        />
      </View>
      {error ? (
        <KotakPesan nada="pending" pesan={`GPS gagal: ${error}. Coba lagi, ketik, atau pilih di peta.`} />
      ) : null}
      {typeof akurasi === 'number' && (
        <Keterangan>{`Dari GPS perangkat · akurasi ±${Math.round(akurasi)} m`}</Keterangan>
      )}
      <WilayahPickerGroup>
        {kolom('latitude', latitude, '-3.567')}
        {kolom('longitude', longitude, '119.412')}
      </WilayahPickerGroup>
    </>
  );
}

function TitikTerdaftar({ form, awal, onPeta }: { form: FormPengajuan; awal: IsianPengajuan; onPeta: () => void }) {
  const { latitude, longitude, galat } = useValue(form, (isian) => ({
    latitude: isian.latitude,
    longitude: isian.longitude,
    galat: isian.galat.latitude ?? isian.galat.longitude,
  }));
  const sibuk = useFormState(form, ({ status }) => status !== 'filling');
  const ada = latitude.trim() !== '' && longitude.trim() !== '';
  const tetap = latitude === awal.latitude && longitude === awal.longitude;
  // A request that is opened again may have moved the point before.
  const asal = awal.status === null ? 'Dari data gardu terdaftar' : 'Dari pengajuan ini';
  return (
    <>
      {ada && (
        <KoordinatTerkunci
          latitude={latitude}
          longitude={longitude}
          sumber={tetap ? asal : 'Disesuaikan lewat peta'}
          terkunci={tetap}
        />
      )}
      {galat ? (
        <Text variant="keterangan" warna="bahaya" role="alert">
          {ada
            ? `Koordinat tersimpan tidak valid: ${galat}. Sesuaikan lewat peta.`
            : 'Koordinat wajib diisi. Pilih lewat peta.'}
        </Text>
      ) : null}
      <View style={gaya.baris}>
        <Tombol
          label={!ada ? 'Pilih Koordinat' : tetap ? 'Sesuaikan Koordinat' : 'Sesuaikan Lagi'}
          Icon={MapIcon}
          rupa="garis"
          disabled={sibuk}
          onPress={onPeta}
          style={gaya.tombol}
        />
        {!tetap && (
          <Tombol
            label="Kembalikan"
            Icon={Undo2}
            rupa="garis"
            nada="netral"
            disabled={sibuk}
            onPress={() => ubahIsian(form, { latitude: awal.latitude, longitude: awal.longitude })}
            style={gaya.tombol}
          />
        )}
      </View>
    </>
  );
}

const gaya = StyleSheet.create({ baris: { flexDirection: 'row', gap: spacing.md }, tombol: { flex: 1 } });
