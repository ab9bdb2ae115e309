import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { CatatanDataLama } from '@/components/daftar/CatatanDataLama';
import { BarisTautan } from '@/components/detail/BarisTautan';
import { JudulRekaman } from '@/components/detail/JudulRekaman';
import { KartuDetail, KisiData, Sel } from '@/components/detail/KartuDetail';
import { GulirDetail, Memuat, RekamanGagal } from '@/components/detail/keadaan';
import { LayarAset } from '@/components/detail/LayarAset';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { TombolUbah } from '@/components/detail/TombolUbah';
import { bukaSegmen } from '@/features/aset-jtm/alamat';
import { labelKonstruksi, labelUlp, rangkai, waktuAman } from '@/features/aset-jtm/format';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';

import { ringkasTiang } from '../aturan';
import { useTiangDetail } from '../data';
import type { DetailTiang, SaluranJtmTiang, SaluranJtrTiang } from '../rekaman';

/** One pole with the lines that it carries. A record that was read before also shows without a connection. */
export function DetailTiangScreen({ id }: { id: string }) {
  const kueri = useTiangDetail(id);
  const { data, isLoading, error, refetch } = kueri;

  const ubah = data && (
    <TombolUbah objek="tiang" onPress={() => router.push({ pathname: '/aset-tiang/ubah', params: { id } })} />
  );

  function isi() {
    if (data) {
      return (
        <>
          <CatatanDataLama kueri={kueri} />
          <IsiDetail t={data} />
        </>
      );
    }
    if (isLoading) return <Memuat />;
    return <RekamanGagal objek="tiang" error={error} onUlang={() => id && void refetch()} />;
  }

  return (
    <LayarAset judul={<JudulTiang t={data} />} kanan={ubah}>
      {isi()}
    </LayarAset>
  );
}

function JudulTiang({ t }: { t: DetailTiang | null | undefined }) {
  return (
    <JudulRekaman
      judul={t && `Tiang ${t.nomorTiang}`}
      imbuhan={t?.kategori}
      sementara="Detail Tiang"
      keterangan={t && rangkai([t.kodeTiang, ringkasTiang(t)])}
    />
  );
}

export function IsiDetail({ t }: { t: DetailTiang }) {
  return (
    <GulirDetail>
      <KartuDetail judul="Identitas" keterangan={`Tiang ${t.kategori}`}>
        <KisiData>
          <Sel label="Kode" nilai={t.kodeTiang} />
          <Sel label="Nomor" nilai={t.nomorTiang} />
          <Sel label="Jenis" nilai={t.jenis?.trim()} />
          <Sel label="Ukuran" nilai={t.ukuranTiang?.trim()} />
          <Sel label="Jumlah tiang" nilai={`${t.jumlahTiang ?? 1} batang`} />
          <Sel label="Sirkuit" nilai={t.jumlahSirkuit} />
          <Sel label="Wilayah" nilai={rangkai([t.up3?.trim() ? t.up3 : t.up3Key, labelUlp(t)])} penuh />
          <Sel label="SSOT EAM" nilai={t.ssotNumberEam?.trim()} sembunyiKosong />
          <Sel label="Aset EAM" nilai={t.assetNumberEam?.trim()} sembunyiKosong />
          <Sel label="Keterangan" nilai={t.keterangan?.trim()} penuh sembunyiKosong />
        </KisiData>
      </KartuDetail>
      {!koordinatTerpakai(t.latitude, t.longitude) && (
        <KotakPesan
          nada="pending"
          judul="Belum berkoordinat."
          pesan="Tiang ini tidak tampil di peta, dan garis yang melewatinya melompatinya."
        />
      )}
      <SaluranTiang {...t} />
      <Lokasi {...t} />
      <KartuDetail judul="Pencatatan">
        <KisiData>
          <Sel label="Dibuat" nilai={waktuAman(t.dibuat)} />
          <Sel label="Diperbarui" nilai={waktuAman(t.diperbarui)} />
        </KisiData>
      </KartuDetail>
    </GulirDetail>
  );
}

const letakSambung = (urutan: number) => (urutan === 0 ? 'titik sambung' : `urutan ${urutan}`);

/** The lines that use the pole: first those of the medium voltage, which can be opened. */
function SaluranTiang({ saluranJtm, saluranJtr }: DetailTiang) {
  const baris = [...saluranJtm.map(barisJtm), ...saluranJtr.map(barisJtr)];
  return (
    <KartuDetail judul="Saluran" keterangan={baris.length > 0 ? `${baris.length} memakai tiang ini` : undefined}>
      {baris.length === 0 ? (
        <Text variant="keterangan">Belum dipakai saluran mana pun.</Text>
      ) : (
        <View>
          {baris.map((satu, ke) => (
            <BarisSaluran key={ke} {...satu} pertama={ke === 0} />
          ))}
        </View>
      )}
    </KartuDetail>
  );
}

interface BarisSaluranProps {
  /** "JTM" or "JTR". */
  jenis: string;
  nama: string;
  keterangan: string;
  pertama: boolean;
  onPress?: () => void;
}

function BarisSaluran({ jenis, ...baris }: BarisSaluranProps) {
  const awal = (
    <Text variant="keterangan" style={gaya.jenis}>
      {jenis}
    </Text>
  );
  return <BarisTautan awal={awal} {...baris} />;
}

const barisJtm = (satu: SaluranJtmTiang) => ({
  jenis: 'JTM',
  nama: rangkai([satu.penyulang ?? satu.penyulangKey, satu.zona, satu.segmen], ' / ') || '—',
  keterangan: rangkai([letakSambung(satu.urutan), labelKonstruksi(satu.kategoriKonstruksi, satu.konstruksi)]),
  onPress: satu.id ? () => bukaSegmen(satu.id) : undefined,
});

const barisJtr = ({ kodeGardu, jurusan, segmen, urutan, konstruksi }: SaluranJtrTiang) => ({
  jenis: 'JTR',
  nama: rangkai([kodeGardu, jurusan && `jurusan ${jurusan}`, segmen], ' / ') || '—',
  keterangan: rangkai([letakSambung(urutan), konstruksi]),
});

function Lokasi({ latitude, longitude }: DetailTiang) {
  if (latitude === null || longitude === null || !koordinatTerpakai(latitude, longitude)) return null;
  return (
    <KartuDetail judul="Lokasi">
      <LokasiDetail lat={latitude} lng={longitude} onBuka={() => void openInGoogleMaps(latitude, longitude)} />
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({ jenis: { minWidth: 30, fontWeight: '700' } });
