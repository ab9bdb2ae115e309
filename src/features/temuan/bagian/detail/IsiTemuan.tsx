import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { InfoLaporanTabs } from '@/components/detail/InfoLaporanTabs';
import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { WilayahRekap } from '@/components/detail/WilayahRekap';
import { CompactLine, EmptyRow, teksHitungan } from '@/components/laporan/detail/KartuRincian';
import { bacaPengukuran, labelTier, tierDari } from '@/features/inspeksi-rutin/aturan/ukur';
import { PengukuranDetail } from '@/features/inspeksi-rutin/bagian/PengukuranDetail';
import { jenisWo } from '@/features/work-order/jenis';
import { labelStatusWo } from '@/features/work-order/status';
import { titikTerpakai } from '@/shared/geo/koordinat';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { riwayatLaporan, viaPembuatan } from '@/shared/laporan/rekaman';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';
import { formatDateTime, formatWita } from '@/shared/util/wita';
import { stripSubUlpPrefix, stripUlpPrefix } from '@/shared/wilayah/scope';

import { fotoUkurTemuan } from '../../foto';
import { woAktif } from '../../hak';
import type { ItemTemuanRecord, TemuanRecord, WorkOrderTemuan } from '../../rekaman';
import { AlasanDibuka } from '../AlasanDibuka';
import { EksekusiLinkCard } from '../EksekusiLinkCard';
import { KartuFotoTemuan } from './KartuFotoTemuan';

interface IsiTemuanProps {
  temuan: TemuanRecord;
  bacaan: HasilBaca<TemuanRecord>;
}

/** The cards of a finding's screen. */
export function IsiTemuan({ temuan, bacaan }: IsiTemuanProps) {
  const { workOrders } = temuan;
  const titik = titikTerpakai(temuan.latitude, temuan.longitude);
  return (
    <>
      <BelumTerkirim bacaan={bacaan} id={temuan.id} sebutan="Temuan" />
      {!bacaan.belumDiServer && !bacaan.sudahTiada && <KabarSalinan source={bacaan.source} />}
      <AlasanDibuka temuan={temuan} />
      <EksekusiLinkCard temuanId={bacaan.belumDiServer ? null : temuan.id} />
      <KartuUtama temuan={temuan} />
      <KartuUkur temuan={temuan} />
      <KartuFotoTemuan temuan={temuan} />
      <KartuDetail judul="Lokasi">
        {titik ? (
          <LokasiDetail
            lat={titik.latitude}
            lng={titik.longitude}
            onBuka={() => openInGoogleMaps(titik.latitude, titik.longitude)}
          />
        ) : (
          <Text variant="keterangan">Belum ada koordinat</Text>
        )}
      </KartuDetail>
      <KartuItem items={temuan.items ?? []} />
      {workOrders?.length ? <KartuWorkOrder workOrders={workOrders} /> : null}
      <KartuInfo temuan={temuan} />
    </>
  );
}

/** Says that the screen shows the phone's copy. */
function KabarSalinan({ source }: Pick<IsiTemuanProps['bacaan'], 'source'>) {
  if (source === 'local') return <KotakPesan nada="ok" Icon={WifiOff} pesan="Data offline (terpin)" />;
  return source === 'stale-http' ? (
    <KotakPesan nada="pending" Icon={WifiOff} pesan="Data cache lama, coba sync…" />
  ) : null;
}

/** The role that a finding was handed to, and its unit: an outage team works for a part of the ULP. */
function teksDelegasi({ delegatedToRole, subUlp, ulp }: TemuanRecord): string {
  const peran = (delegatedToRole ?? '').toUpperCase();
  if (peran === 'YANTEK' && subUlp) return `${peran} · Sub-ULP ${stripSubUlpPrefix(subUlp)}`;
  return ulp ? `${peran} · ULP ${stripUlpPrefix(ulp)}` : peran;
}

function KartuUtama({ temuan }: { temuan: TemuanRecord }) {
  const { up3, ulp, penyulang, zona, segmen, asetGarduId, gardu, inspeksiAsal, delegatedToRole } = temuan;
  const pengukuran = useMemo(() => bacaPengukuran(temuan.pengukuran), [temuan.pengukuran]);
  const tier = pengukuran ? 2 : tierDari(temuan.tier);
  return (
    <KartuDetail>
      <WilayahRekap segmen={segmen} jalur={[up3, ulp, penyulang, zona]} />
      <GarisDetail />
      <KisiData>
        {asetGarduId ? (
          <>
            <SelData label="Gardu" nilai={gardu?.kodeGardu ?? temuan.kodeGardu} />
            <SelData label="Alamat gardu" nilai={gardu?.alamat} penuh />
          </>
        ) : null}
        {tier === 2 && (
          <SelData
            label="Jenis temuan"
            nilai={labelTier(
              2,
              pengukuran?.map(({ alat }) => alat),
            )}
            penuh
          />
        )}
        {inspeksiAsal && <Asal {...inspeksiAsal} patroli={temuan.objek !== 'GARDU' || !!temuan.inspeksiHasilId} />}
        {delegatedToRole ? <SelData label="Delegasi ke" nilai={teksDelegasi(temuan)} /> : null}
        <SelData label="Catatan" nilai={temuan.deskripsi?.trim() || '—'} penuh />
      </KisiData>
    </KartuDetail>
  );
}

/** What the instruments read. Nothing for a finding that was only seen. */
function KartuUkur({ temuan: { pengukuran: tersimpan, diukurAt } }: { temuan: TemuanRecord }) {
  const bukaFoto = useBukaFoto();
  const pengukuran = useMemo(() => bacaPengukuran(tersimpan), [tersimpan]);
  if (!pengukuran) return null;
  const foto = fotoUkurTemuan(pengukuran);
  return (
    <KartuDetail>
      <PengukuranDetail list={pengukuran} foto={foto} onLihat={(ke) => bukaFoto(foto, ke)} />
      {diukurAt ? <Text variant="keterangan">{`Diukur ${formatDateTime(diukurAt)}`}</Text> : null}
    </KartuDetail>
  );
}

type AsalProps = NonNullable<TemuanRecord['inspeksiAsal']> & {
  /** The finding comes from a patrol, and not from the inspection of a substation. */
  patroli: boolean;
};

/** The patrol or the inspection that the finding comes from. */
function Asal({ id, idLaporan, tier, tanggalInspeksi, petugas, patroli }: AsalProps) {
  const { aksen } = useWarna();
  const rute = patroli ? '/inspeksi-rutin' : '/inspeksi-gardu-laporan';
  const tujuan = id && (`${rute}/${encodeURIComponent(id)}` as const);
  useSiapkanLayar(`${rute}/[id]`);
  const teks = gabungTeks(' · ', [
    idLaporan || 'Sesi patroli',
    tier === 2 ? 'Inspeksi Tier 2' : 'Inspeksi Tier 1',
    tanggalInspeksi && formatWita(tanggalInspeksi),
    petugas,
  ]);
  return (
    <Sentuh
      role="link"
      disabled={!tujuan}
      gayaMati={gaya.utuh}
      onPress={() => tujuan && router.push(tujuan)}
      style={gaya.asal}
    >
      <Text variant="keterangan">Asal</Text>
      <View style={gaya.baris}>
        <Text variant="isi" warna="aksen" numberOfLines={2} style={gaya.tautan}>
          {teks}
        </Text>
        {tujuan && <ChevronRight size={14} color={aksen} />}
      </View>
    </Sentuh>
  );
}

/** The kind, its class and its priority. An item without a kind goes by its class. */
function teksItem({ jenis, kategori, prioritas }: ItemTemuanRecord): string {
  const nama = jenis?.trim();
  const golongan = kategori?.trim();
  return gabungTeks(' · ', [nama || golongan || '(tanpa jenis)', nama && golongan, prioritas?.trim()]);
}

function barisItemTemuan(item: ItemTemuanRecord, index: number) {
  const { id, jumlah } = item;
  const qty = typeof jumlah === 'number' ? `${jumlah}×` : undefined;
  return <CompactLine key={id ?? index} no={index + 1} text={teksItem(item)} qty={qty} />;
}

function KartuItem({ items }: { items: readonly ItemTemuanRecord[] }) {
  return (
    <KartuDetail judul="Detail temuan" keterangan={teksHitungan(items.length, 'item')}>
      <View style={gaya.daftar}>
        {items.length === 0 && <EmptyRow text="Belum ada item detail" />}
        {items.map(barisItemTemuan)}
      </View>
    </KartuDetail>
  );
}

function KartuWorkOrder({ workOrders }: { workOrders: readonly WorkOrderTemuan[] }) {
  return (
    <KartuDetail judul="Work Order">
      {workOrders.some(woAktif) && <Text variant="keterangan">Status temuan mengikuti Work Order-nya</Text>}
      {workOrders.map(({ id, kode, modul, peranPenerima, status }) => (
        <Sentuh
          key={id}
          role="link"
          onPress={() => router.push({ pathname: '/work-order/[id]', params: { id } })}
          style={gaya.baris}
        >
          <View style={gaya.melebar}>
            <Text variant="label" numberOfLines={1} style={gaya.tebal}>
              {kode}
            </Text>
            <Text variant="keterangan" numberOfLines={1}>
              {gabungTeks(' · ', [jenisWo(modul)?.label ?? modul, peranPenerima?.replaceAll('_', ' ')])}
            </Text>
          </View>
          <Text variant="label" warna="sekunderLembut" style={gaya.tebal}>
            {labelStatusWo(status ?? '')}
          </Text>
        </Sentuh>
      ))}
    </KartuDetail>
  );
}

function KartuInfo({ temuan }: { temuan: TemuanRecord }) {
  const { createdByName, createdByEmail, createdBy, createdAt, updatedAt } = temuan;
  const riwayat = useMemo(() => riwayatLaporan(temuan), [temuan]);
  return (
    <KartuDetail judul="Informasi laporan">
      <InfoLaporanTabs
        createdBy={createdByName || createdByEmail || createdBy || null}
        createdAt={formatDateTime(createdAt)}
        updatedAt={formatDateTime(updatedAt)}
        via={viaPembuatan(riwayat)}
        history={riwayat}
      />
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  asal: { width: '100%', alignItems: 'flex-start', justifyContent: 'center' },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  tautan: { flexShrink: 1, fontWeight: '600' },
  melebar: { flex: 1 },
  tebal: { fontWeight: '600' },
  daftar: { gap: spacing.sm },
  utuh: { opacity: 1 },
});
