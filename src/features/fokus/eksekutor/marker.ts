import type { BarisInfo, MapMarker } from '@/components/map/jenis';
import { urlFotoMini } from '@/features/work-order/tugas/rute';
import type { Letak } from '@/shared/geo/koordinat';

import { formatJarak, tanggalPendek } from '../antrean/teks';
import { teksItemTemuan } from '../aturan';
import { WARNA_FOKUS } from '../warna';
import type { BarisFokus } from './tampil';
import { catatanTugas, waktuDibuat } from './teks';

const LEBAR_FOTO_MARKER = 400;

function infoMarker({ tugas, lokasi, tanda, tenggat, jarakM }: BarisFokus): BarisInfo[] {
  const item = teksItemTemuan(tugas?.itemTemuan);
  const jarak = formatJarak(jarakM);
  const baris: BarisInfo[] = [
    { label: 'Modul', value: tugas?.jenisLabel },
    { label: 'Item temuan', value: item },
    { label: 'Lokasi', value: lokasi },
    { label: 'Prioritas', value: tanda?.label, color: tanda?.warna },
    { label: 'Tenggat', value: tenggat && tanggalPendek(tenggat) },
    { label: 'Catatan', value: tugas && catatanTugas(tugas.ringkasan, item) },
    { label: 'Jarak', value: jarak && `${jarak} dari Anda` },
    { label: 'Dibuat', value: tugas && waktuDibuat(tugas.dibuatPada) },
    { label: 'Dari', value: tugas?.dibuatOleh },
  ];
  return baris.filter(({ value }) => value);
}

/** A row on the map. Its popup has the row's main action. */
export function markerBarisFokus(baris: BarisFokus & { titik: Letak }): MapMarker {
  const { kunci, titik, tugas, menunggu, aksi } = baris;
  const photoUrl = tugas && urlFotoMini(tugas, LEBAR_FOTO_MARKER);
  return {
    id: kunci,
    latitude: titik.lat,
    longitude: titik.lng,
    color: baris.warnaTitik,
    title: baris.judul,
    subtitle: baris.kode ?? baris.sub,
    statusLabel: baris.keadaan,
    ...(photoUrl && { photoUrl }),
    info: infoMarker(baris),
    secondaryAction: { label: aksi, kind: 'mulai', color: menunggu ? WARNA_FOKUS.abu : WARNA_FOKUS.biru },
  };
}
