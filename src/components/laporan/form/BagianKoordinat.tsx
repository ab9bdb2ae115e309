import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import ScanText from 'lucide-react-native/icons/scan-text';
import { useState, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { TutupPesan } from '@/components/form/FormErrorNotice';
import { FormField } from '@/components/form/FormSection';
import { titikBebas, titikDari, type Titik } from '@/components/form/titik/aturan';
import { useAkurasiTitik } from '@/components/form/titik/use-akurasi-titik';
import type { BacaStempel } from '@/components/form/titik/use-titik-dari-foto';
import { derajatDariTeks, enamDesimal, titikDariIsian, ubahanKoordinat } from '@/components/lokasi/isian-koordinat';
import { KolomKoordinat } from '@/components/lokasi/KolomKoordinat';
import { KoordinatTerkunci } from '@/components/lokasi/KoordinatTerkunci';
import { MiniMap } from '@/components/lokasi/MiniMap';
import { kasar } from '@/components/lokasi/pemilih/aturan';
import { CoordPickerModal } from '@/components/lokasi/pemilih/CoordPickerModal';
import { TombolSumberKoordinat } from '@/components/lokasi/TombolSumberKoordinat';
import { useMintaPosisi } from '@/components/lokasi/use-minta-posisi';
import { PeringatanAkurasi } from '@/components/wilayah/DaftarPintasan';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import type { Koordinat } from '@/shared/geo/koordinat';
import { useKeadaanLokasi, useSaatLokasi, type IsiPenampung, type PenampungLokasi } from '@/shared/lokasi/penampung';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

interface BagianProps {
  form: Form<Titik>;
  lokasi: PenampungLokasi;
}

interface BagianKoordinatProps extends BagianProps {
  /** Is left out by a form without photos. */
  stempel?: BacaStempel;
  /** The point is a finding's, and is only shown. */
  terkunci?: boolean;
  /** The report may have no point. */
  opsional?: boolean;
  /** Which photo's stamp can be read, as the button calls it. */
  fotoAsal?: string;
  /** Stands under the two fields. */
  children?: ReactNode;
}

/** The point of a report: from a photo's stamp, from the GPS, typed, or picked on the map. */
export function BagianKoordinat(props: BagianKoordinatProps) {
  const { form, lokasi, stempel, terkunci = false, opsional = false, fotoAsal = 'sebelum', children } = props;
  return (
    <FormField
      label="Koordinat GPS"
      required={!terkunci && !opsional}
      hint={terkunci ? undefined : `Ambil dari ${stempel ? 'foto atau ' : ''}GPS, ketik sendiri, atau pilih di peta.`}
    >
      <View style={gaya.isi}>
        {!terkunci && (
          <View style={gaya.baris}>
            {stempel && <TombolBaca form={form} stempel={stempel} fotoAsal={fotoAsal} />}
            <TombolGps form={form} lokasi={lokasi} />
          </View>
        )}
        {terkunci ? <TitikTerkunci form={form} /> : <IsianTitik form={form} lokasi={lokasi} />}
        {children}
        {!terkunci && <GalatGps lokasi={lokasi} />}
        <PesanOcr form={form} />
        <Peta form={form} lokasi={lokasi} terkunci={terkunci} />
      </View>
    </FormField>
  );
}

function TombolBaca({
  form,
  stempel,
  fotoAsal,
}: Required<Pick<BagianKoordinatProps, 'form' | 'stempel' | 'fotoAsal'>>) {
  const { adaFoto, membaca, aktif } = useValue(form, ({ ocrStatus, koordinatSource }) => ({
    adaFoto: stempel.adaFoto(),
    membaca: ocrStatus?.state === 'running',
    aktif: koordinatSource === 'OCR' || koordinatSource === 'EXIF',
  }));
  return (
    <TombolSumberKoordinat
      Icon={ScanText}
      judul="Baca dari Foto"
      keterangan={
        membaca ? 'Membaca stempel…' : adaFoto ? 'Koordinat dari stempel foto' : `Ambil foto ${fotoAsal} dulu`
      }
      aktif={aktif}
      memuat={membaca}
      disabled={!adaFoto}
      onPress={stempel.jalankanOcr}
    />
  );
}

/**
 * A place that the phone has only found more exactly is no new input. The form's messages stay, and so does the reading of a stamp, which
 * another point would end.
 */
function pakaiPosisiBaru(form: Form<Titik>, posisi: Koordinat): void {
  const titik = titikDari(posisi, 'GPS');
  const { status, changes, values } = form.getState();
  const diperhalus = changes > 0 && values.koordinatSource === 'GPS' && values.latitude !== '';
  if (!diperhalus) form.change(titik);
  else if (status === 'filling' && values.ocrStatus?.state !== 'running') form.fill(titik);
}

/** Takes the known position at once, and the fresh one when it comes, unless the point was changed in between. */
export function usePakaiGps({ form, lokasi }: BagianProps) {
  const { location, isLoading, isRequested, error } = useKeadaanLokasi(lokasi);
  const { minta, terima } = useMintaPosisi(form, error);
  useSaatLokasi(lokasi, (baru) => terima(lokasi.get(), () => pakaiPosisiBaru(form, baru)));

  function pakaiGps(): void {
    if (location) form.change(titikDari(location, 'GPS'));
    minta();
    void lokasi.refetch();
  }
  return { location, isLoading, isRequested, pakaiGps };
}

function TombolGps({ form, lokasi }: BagianProps) {
  const { location, isLoading, isRequested, pakaiGps } = usePakaiGps({ form, lokasi });
  const aktif = useValue(form, ({ koordinatSource }) => koordinatSource === 'GPS');
  const akurasi = typeof location?.accuracy === 'number' ? ` · ±${Math.round(location.accuracy)} m` : '';
  return (
    <TombolSumberKoordinat
      Icon={LocateFixed}
      judul="GPS Saat Ini"
      keterangan={isLoading ? 'Mencari sinyal GPS…' : `Posisi HP sekarang${akurasi}`}
      aktif={aktif}
      memuat={isRequested}
      onPress={pakaiGps}
    />
  );
}

function TitikTerkunci({ form }: { form: Form<Titik> }) {
  return <KoordinatTerkunci {...useValue(form, ({ latitude, longitude }) => ({ latitude, longitude }))} />;
}

/** The two fields in which a point can be typed. */
export function IsianTitik({ form, lokasi, editable }: BagianProps & { editable?: boolean }) {
  const titik = useValue(form, ({ latitude, longitude }) => ({ latitude, longitude }));
  const ketik = (sumbu: keyof typeof titik) => (teks: string) =>
    form.change({ ...ubahanKoordinat(sumbu, { teks, semula: titik[sumbu] }), koordinatSource: 'MANUAL' });
  return (
    <>
      <View style={gaya.baris}>
        <KolomKoordinat label="Lat" value={titik.latitude} onChangeText={ketik('latitude')} editable={editable} />
        <KolomKoordinat label="Long" value={titik.longitude} onChangeText={ketik('longitude')} editable={editable} />
      </View>
      <Perkiraan form={form} lokasi={lokasi} />
    </>
  );
}

/** Calls the point a guess where the phone knew it only roughly. */
function Perkiraan(props: BagianProps) {
  return <PeringatanAkurasi akurasiMeter={useAkurasiTitik(props)} jarakMeter={0} objek="titik" />;
}

/** Why the phone has no position. */
export function GalatGps({ lokasi }: Pick<BagianProps, 'lokasi'>) {
  const { error } = useKeadaanLokasi(lokasi);
  if (!error) return null;
  return (
    <Text variant="keterangan" warna="bahaya" aria-live="polite">
      {`GPS gagal: ${error}. Coba lagi, atau isi lewat Peta / ketik manual.`}
    </Text>
  );
}

const NADA_OCR = { running: 'info', success: 'ok', failed: 'bahaya' } as const;

/** How the reading of a photo's stamp goes. */
export function PesanOcr({ form }: Pick<BagianProps, 'form'>) {
  const status = useValue(form, ({ ocrStatus }) => ocrStatus);
  const { infoTeks } = useWarna();
  if (!status) return null;
  const ujung =
    status.state === 'running' ? (
      <ActivityIndicator size={16} color={infoTeks} />
    ) : (
      <TutupPesan onPress={() => form.fill({ ocrStatus: null })} />
    );
  return (
    <View aria-live="polite">
      <KotakPesan nada={NADA_OCR[status.state]} pesan={status.message} ujung={ujung} />
    </View>
  );
}

/** Whether the form has no other point than where the phone is now, and the phone knows that only roughly. */
export function hanyaPosisiKasar(titik: Titik, { location }: IsiPenampung): boolean {
  if (!location || !kasar(location)) return false;
  const { latitude, longitude } = titikDari(location, 'GPS');
  return titikBebas(titik) && ['', latitude].includes(titik.latitude) && ['', longitude].includes(titik.longitude);
}

/**
 * A new report's picker starts at the phone, and looks for that itself where the form knows no exact place. An edit may be made far from
 * the work, so it knows only the report's point.
 */
function Peta({ form, lokasi, terkunci }: BagianProps & { terkunci: boolean }) {
  const titik = useValue(form, ({ latitude, longitude }) => titikDariIsian(latitude, longitude));
  const [awal, setAwal] = useState<{ initialLat: number | null; initialLng: number | null } | null>(null);
  const edit = form.opening.kind === 'edit';

  function buka(): void {
    if (!edit && hanyaPosisiKasar(form.read(), lokasi.get())) return setAwal({ initialLat: null, initialLng: null });
    const mulai = (sumbu: 'latitude' | 'longitude') =>
      (edit ? titik?.[sumbu] : derajatDariTeks(form.read()[sumbu]) || lokasi.get().location?.[sumbu]) ?? null;
    setAwal({ initialLat: mulai('latitude'), initialLng: mulai('longitude') });
  }

  function pakai(latitude: number, longitude: number): void {
    const teks = edit ? String : enamDesimal;
    form.change({ latitude: teks(latitude), longitude: teks(longitude), koordinatSource: 'MAP' });
  }

  return (
    <>
      <MiniMap
        latitude={titik?.latitude}
        longitude={titik?.longitude}
        height={112}
        labelBuka={terkunci ? undefined : 'Pilih di Peta'}
        onExpand={terkunci ? undefined : buka}
      />
      <CoordPickerModal
        visible={awal !== null}
        initialLat={awal?.initialLat ?? null}
        initialLng={awal?.initialLng ?? null}
        onConfirm={pakai}
        onClose={() => setAwal(null)}
      />
    </>
  );
}

const gaya = StyleSheet.create({ isi: { gap: spacing.md }, baris: { flexDirection: 'row', gap: spacing.md } });
