import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { LATAR_LABEL_FOTO } from '@/components/detail/warna';
import { CachedImage } from '@/components/foto/CachedImage';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { titikTerpakai } from '@/shared/geo/koordinat';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';
import { useSekarang } from '@/shared/util/use-sekarang';
import { relativeTime } from '@/shared/util/wita';

import { fotoEviden, jenjangWilayah } from '../../aturan/detail';
import type { LocalGardu } from '../../rekaman';
import { GulirTab } from './GulirTab';

interface Props {
  gardu: LocalGardu;
}

/** What the register knows of a substation. */
export function DetailTab({ gardu }: Props) {
  const titik = titikTerpakai(gardu.latitude, gardu.longitude);
  return (
    <GulirTab>
      <RingkasGardu gardu={gardu} />
      <KartuDetail judul="Jaringan">
        <WilayahBreadcrumb gardu={gardu} />
        <GarisDetail />
        <KisiData>
          <SelData label="Penyulang" nilai={gardu.penyulang} />
          <SelData label="Zona" nilai={gardu.zona} />
          <SelData label="Segmen" nilai={gardu.segmen} penuh />
          <SelData label="Status gardu" nilai={gardu.statusGardu} />
          <SelData label="Owner" nilai={gardu.owner} />
        </KisiData>
      </KartuDetail>
      <KartuDetail judul="Trafo">
        <KisiData>
          <SelData label="Merk" nilai={gardu.merk} />
          <SelData label="Tahun" nilai={gardu.tahun} />
          <SelData label="No seri" nilai={gardu.noSeriTrafo} />
          <SelData label="Tap" nilai={gardu.tap} />
          <SelData label="Arah sequence" nilai={gardu.arahSequence} />
        </KisiData>
      </KartuDetail>
      <KartuEviden gardu={gardu} />
      {titik && (
        <KartuDetail judul="Lokasi">
          <LokasiDetail
            lat={titik.latitude}
            lng={titik.longitude}
            alamat={gardu.alamat}
            onBuka={() => void openInGoogleMaps(titik.latitude, titik.longitude)}
          />
        </KartuDetail>
      )}
      <Text variant="keterangan" style={gayaDetail(useWarna()).kaki}>
        {`Sync terakhir: ${relativeTime(gardu.lastSyncAt, useSekarang())}`}
      </Text>
    </GulirTab>
  );
}

function RingkasGardu({ gardu: { kapasitas, fasa, jenis, statusOperasi } }: Props) {
  const palet = useWarna();
  const gaya = gayaDetail(palet);
  const warnaOperasi = statusOperasi?.toUpperCase() === 'AKTIF' ? palet.hijau[700] : palet.kuning[700];
  const sel = [
    { label: 'Kapasitas', nilai: kapasitas ? String(kapasitas) : '', satuan: 'kVA' },
    { label: 'Fasa', nilai: String(fasa ?? '') },
    { label: 'Jenis', nilai: jenis?.trim() },
    { label: 'Operasi', nilai: statusOperasi?.trim(), warna: warnaOperasi },
  ];
  return (
    <Kartu style={gaya.ringkas}>
      {sel.map(({ label, nilai, satuan, warna }, urutan) => (
        <View key={label} accessible style={[gaya.sel, urutan > 0 && gaya.pemisah]}>
          <Text numberOfLines={1} adjustsFontSizeToFit style={[gaya.nilai, !!nilai && !!warna && { color: warna }]}>
            {nilai || '—'}
            {nilai && satuan ? <Text warna="redup" style={gaya.satuan}>{` ${satuan}`}</Text> : null}
          </Text>
          <Text variant="keterangan">{label}</Text>
        </View>
      ))}
    </Kartu>
  );
}

function WilayahBreadcrumb({ gardu }: Props) {
  const palet = useWarna();
  const gaya = gayaDetail(palet);
  const jenjang = jenjangWilayah(gardu);
  if (jenjang.length === 0) return null;
  return (
    <View style={gaya.jenjang}>
      {jenjang.slice(0, -1).map((nama, urutan) => (
        <Fragment key={urutan}>
          <Text variant="label" warna="sekunderLembut" style={gaya.induk}>
            {nama}
          </Text>
          <ChevronRight size={12} color={palet.pudar} />
        </Fragment>
      ))}
      <Text variant="label" style={gaya.tebal}>
        {jenjang.at(-1)}
      </Text>
    </View>
  );
}

function KartuEviden({ gardu: { eviden } }: Props) {
  const gaya = gayaDetail(useWarna());
  const bukaFoto = useBukaFoto();
  const foto = fotoEviden(eviden);
  return (
    <KartuDetail
      judul="Foto eviden"
      keterangan={eviden.length > 0 ? `${foto.length} foto · ${eviden.length} kategori` : undefined}
    >
      {foto.length === 0 ? (
        <Text variant="keterangan">Belum ada foto eviden untuk gardu ini.</Text>
      ) : (
        <View style={gaya.kisi}>
          {foto.map(({ url, label }, urutan) => (
            <Sentuh key={urutan} aria-label={`Foto ${label}`} onPress={() => bukaFoto(foto, urutan)} style={gaya.ubin}>
              <CachedImage uri={fotoKecil(url, 140)} style={StyleSheet.absoluteFill} />
              <Text numberOfLines={1} style={gaya.labelFoto}>
                {label}
              </Text>
            </Sentuh>
          ))}
        </View>
      )}
    </KartuDetail>
  );
}

const gayaDetail = buatGaya((palet) =>
  StyleSheet.create({
    kaki: { textAlign: 'center' },
    ringkas: { flexDirection: 'row', paddingHorizontal: 0, paddingVertical: spacing.lg, borderColor: palet.garisHalus },
    sel: { flex: 1, alignItems: 'center', gap: 2, paddingHorizontal: spacing.xs },
    pemisah: { borderLeftWidth: 1, borderLeftColor: palet.garisHalus },
    nilai: { fontSize: fontSize.md, lineHeight: 22, fontWeight: '800', color: palet.teks },
    satuan: { fontSize: fontSize.tiny, fontWeight: '600' },
    jenjang: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.xs },
    induk: { fontWeight: '500' },
    tebal: { fontWeight: '700' },
    kisi: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    ubin: {
      width: '31.7%',
      aspectRatio: 1,
      // Stretched by a row that wraps, it would lose its aspect ratio on a phone.
      alignSelf: 'flex-start',
      justifyContent: 'flex-end',
      overflow: 'hidden',
      borderRadius: radius.md,
      backgroundColor: palet.permukaanMuda,
    },
    labelFoto: {
      paddingHorizontal: spacing.sm,
      paddingVertical: 3,
      fontSize: fontSize.tiny,
      fontWeight: '600',
      color: PUTIH,
      backgroundColor: LATAR_LABEL_FOTO,
    },
  }),
);
