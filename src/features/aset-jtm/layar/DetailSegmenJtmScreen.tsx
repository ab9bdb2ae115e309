import { router } from 'expo-router';
import { useMemo, useState } from 'react';

import { BilahTab } from '@/components/daftar/BilahTab';
import { CatatanDataLama } from '@/components/daftar/CatatanDataLama';
import { Memuat } from '@/components/detail/keadaan';
import { LayarAset } from '@/components/detail/LayarAset';
import { TombolUbah } from '@/components/detail/TombolUbah';
import { normalizeError } from '@/shared/api/client';
import { useTerhubung } from '@/shared/network/net';
import { TINGGI_BILAH, TINGGI_BILAH_DUA_BARIS } from '@/shared/ui/header/tinggi';
import { useWarna } from '@/shared/ui/tema';

import { DataUmum } from '../bagian/detail/DataUmum';
import { ButuhRincian, TidakDitemukan } from '../bagian/detail/Kabar';
import { JudulSegmen } from '../bagian/detail/KepalaSegmen';
import { RiwayatTab } from '../bagian/detail/RiwayatTab';
import { TiangTab } from '../bagian/detail/TiangTab';
import { useAsetJtmLines } from '../data/lines';
import { useAsetJtmSegmen, useLineMenurutId } from '../data/segmen';
import { petaWarnaPenyulang, WARNA_JTM, warnaPenyulang } from '../warna';

type TabSegmen = 'umum' | 'tiang' | 'riwayat';

/** The bar reaches up to the header, which is lower than the room that screens leave for two lines. */
const SAMPAI_HEADER = { marginTop: TINGGI_BILAH - TINGGI_BILAH_DUA_BARIS, borderBottomWidth: 1 };

/** One segment: the server's full record when it can be had, and until then the summary from the user's list. */
export function DetailSegmenJtmScreen({ id }: { id: string }) {
  const { garis, permukaan } = useWarna();
  const offline = !useTerhubung();
  const [tab, setTab] = useState<TabSegmen>('umum');
  const { lines, isLoading: memuatLines } = useAsetJtmLines();
  const { line: ringkas, kunci } = useLineMenurutId(lines, id);
  const kueri = useAsetJtmSegmen(id, kunci);
  const { data: record, isLoading: memuat, error, refetch } = kueri;
  const tampil = record ?? ringkas;

  const petaWarna = useMemo(() => petaWarnaPenyulang(lines.map(({ penyulang }) => penyulang)), [lines]);
  const warnaGaris = lines.length === 0 ? WARNA_JTM : warnaPenyulang(petaWarna, tampil?.penyulang);
  const keadaan = {
    memuat,
    offline,
    pesan: error ? normalizeError(error).message : undefined,
    onUlang: () => void refetch(),
  };

  function isi() {
    if (!tampil) return memuat || memuatLines ? <Memuat /> : <TidakDitemukan {...keadaan} />;
    switch (tab) {
      case 'umum':
        return <DataUmum segmen={tampil} lines={lines} warnaGaris={warnaGaris} keadaan={keadaan} />;
      case 'tiang':
        return record ? <TiangTab record={record} /> : <ButuhRincian {...keadaan} />;
      case 'riwayat':
        return <RiwayatTab id={id} offline={offline} />;
      default:
        return tab satisfies never;
    }
  }

  const judul = <JudulSegmen nama={kunci?.segmen} segmen={tampil} />;
  const bukaEditor = () => router.push({ pathname: '/aset-jtm/editor', params: { id } });
  const ubah = <TombolUbah objek="line" onPress={bukaEditor} />;
  const semuaTab = [
    { key: 'umum', label: 'Data Umum' },
    // The number of poles is unknown until the full record has come.
    { key: 'tiang', label: record ? `Tiang (${record.tiang.length})` : 'Tiang' },
    { key: 'riwayat', label: 'Riwayat' },
  ] as const;
  return (
    <LayarAset judul={judul} kanan={ubah}>
      {tampil && (
        <BilahTab
          semua={semuaTab}
          tab={tab}
          onChange={setTab}
          style={[SAMPAI_HEADER, { backgroundColor: permukaan, borderBottomColor: garis }]}
        />
      )}
      {record && <CatatanDataLama kueri={kueri} />}
      {isi()}
    </LayarAset>
  );
}
