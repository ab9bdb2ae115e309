import TriangleAlert from 'lucide-react-native/icons/triangle-alert';

import { TeksStatus } from '@/components/daftar/Baris';
import { CatatanDataLama } from '@/components/daftar/CatatanDataLama';
import { DeretFoto } from '@/components/detail/DeretFoto';
import { JudulRekaman } from '@/components/detail/JudulRekaman';
import { KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { GulirDetail, Memuat, RekamanGagal } from '@/components/detail/keadaan';
import { LayarAset } from '@/components/detail/LayarAset';
import { DenganLightbox, useBukaFoto } from '@/components/detail/LayarDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { labelUlp, rangkai, waktuAman } from '@/features/aset-jtm/format';
import { pasangGrid } from '@/shared/dashboard/seksi';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';

import { asalPosisi, berposisi, jalurSegmen, KATALOG, labelJenis, labelStatus, nilaiAtribut } from '../aturan';
import { Kedudukan, SusunanKubikel } from '../bagian/Kedudukan';
import { usePeralatanDetail } from '../data';
import type { DetailPeralatan } from '../rekaman';
import { warnaStatus } from '../warna';

const FOTO_SEBARIS = 4;

/** One piece of equipment. A record that was read before also shows without a connection. */
export function DetailPeralatanScreen({ id }: { id: string }) {
  const kueri = usePeralatanDetail(id);
  const { data, isLoading, error, refetch } = kueri;

  function isi() {
    if (data) {
      return (
        <DenganLightbox>
          <CatatanDataLama kueri={kueri} />
          <IsiDetail p={data} />
        </DenganLightbox>
      );
    }
    if (isLoading) return <Memuat />;
    return <RekamanGagal objek="peralatan" error={error} onUlang={() => id && void refetch()} />;
  }

  return <LayarAset judul={<JudulPeralatan p={data} />}>{isi()}</LayarAset>;
}

function JudulPeralatan({ p }: { p: DetailPeralatan | null | undefined }) {
  return (
    <JudulRekaman
      judul={p?.nama}
      sementara="Detail Peralatan"
      keterangan={p && rangkai([p.kodePeralatan, labelJenis(p.jenis), `ULP ${labelUlp(p)}`])}
    />
  );
}

const KONDISI_NORMAL: Partial<Record<string, string>> = { NC: 'NC — tertutup', NO: 'NO — terbuka' };

export function IsiDetail({ p }: { p: DetailPeralatan }) {
  const { saklar, label, isian = [] } = KATALOG.get(p.jenis) ?? {};
  const terisi = isian.map((satu) => ({ ...satu, nilai: nilaiAtribut(p, satu) }));
  return (
    <GulirDetail>
      <KartuDetail
        judul="Identitas"
        keterangan={labelJenis(p.jenis)}
        kanan={<TeksStatus label={labelStatus(p.statusOperasi)} warna={warnaStatus(p.statusOperasi)} />}
      >
        <KisiData>
          <SelData label="Kode" nilai={p.kodePeralatan} />
          <SelData label="Jenis" nilai={labelJenis(p.jenis)} />
          <SelData label="Wilayah" nilai={rangkai([p.up3?.trim() ? p.up3 : p.up3Key, labelUlp(p)])} penuh />
          <SelData label="Penyulang" nilai={jalurSegmen(p)} penuh />
          <SelData label="Merk" nilai={p.merk} />
          <SelData label="Tipe" nilai={p.tipe} />
          <SelData label="No. seri" nilai={p.nomorSeri} />
          <SelData label="Tahun" nilai={p.tahunOperasi} />
          {saklar && <SelData label="Normal" nilai={KONDISI_NORMAL[p.kondisiNormal ?? '']} />}
          {saklar && p.scada !== null && <SelData label="SCADA" nilai={p.scada ? 'Terhubung' : 'Tidak'} />}
          <SelData label="SSOT EAM" nilai={p.ssotNumberEam} />
          <SelData label="Aset EAM" nilai={p.assetNumberEam} />
          <SelData label="Keterangan" nilai={p.keterangan} penuh />
        </KisiData>
      </KartuDetail>

      {terisi.length > 0 && (
        <KartuDetail judul={`Spesifikasi ${label}`}>
          {terisi.some(({ nilai }) => nilai !== null) ? (
            <KisiData>
              {terisi.map((satu) => (
                <SelData key={satu.kunci} label={satu.label} nilai={satu.nilai} />
              ))}
            </KisiData>
          ) : (
            <Text variant="keterangan">Spesifikasi belum diisi.</Text>
          )}
        </KartuDetail>
      )}
      <SusunanKubikel {...p} />
      <Kedudukan {...p} />
      <Lokasi p={p} />
      <Foto foto={p.foto} />
      <KartuDetail judul="Pencatatan">
        <KisiData>
          <SelData label="Dibuat" nilai={waktuAman(p.createdAt)} />
          <SelData label="Diperbarui" nilai={waktuAman(p.updatedAt)} />
        </KisiData>
      </KartuDetail>
    </GulirDetail>
  );
}

function Lokasi({ p }: { p: DetailPeralatan }) {
  const { latEfektif: lat, lngEfektif: lng } = p;
  if (!berposisi(p) || lat === null || lng === null) {
    return (
      <KotakPesan
        nada="pending"
        Icon={TriangleAlert}
        judul="Belum berkoordinat."
        pesan={
          p.jenis === 'KUBIKEL'
            ? 'Kubikel mengikuti koordinat induknya, dan induknya belum berkoordinat.'
            : 'Peralatan ini belum punya koordinat sendiri maupun tiang berkoordinat, jadi tidak tampil di peta.'
        }
      />
    );
  }
  const asal = asalPosisi(p);
  return (
    <KartuDetail judul="Lokasi">
      <LokasiDetail lat={lat} lng={lng} onBuka={() => void openInGoogleMaps(lat, lng)} />
      {asal && <Text variant="keterangan">{asal}</Text>}
    </KartuDetail>
  );
}

function Foto({ foto }: Pick<DetailPeralatan, 'foto'>) {
  const bukaFoto = useBukaFoto();
  const gambar = foto.map(({ url, keterangan }, urutan) => ({ url, label: keterangan || `Foto ${urutan + 1}` }));
  const ubin = foto.map(({ url }, urutan) => ({
    label: String(urutan + 1),
    uri: url,
    onOpen: () => bukaFoto(gambar, urutan),
  }));
  return (
    <KartuDetail judul="Foto" keterangan={foto.length > 0 ? `${foto.length} foto` : undefined}>
      {foto.length === 0 ? (
        <Text variant="keterangan">Belum ada foto.</Text>
      ) : (
        pasangGrid(ubin, FOTO_SEBARIS).map((baris) => <DeretFoto key={baris[0]!.label} foto={baris} rasioAwal={1} />)
      )}
    </KartuDetail>
  );
}
