import { router } from 'expo-router';
import { useMemo, useState } from 'react';

import { denganPeriode } from '@/shared/dashboard/periode-alamat';
import { useTerhubung } from '@/shared/network/net';
import { fmtAngka } from '@/shared/util/angka';
import { useSekarang } from '@/shared/util/use-sekarang';
import { todayWita } from '@/shared/util/wita';

import { angkaAtauStrip, pct, TANPA_ANGKA } from '../../aturan/angka';
import { susunCakupan, susunTemuan, type IsiCakupan, type IsiTemuan } from '../../aturan/inspeksi';
import { useCakupanInspeksi, useSaluranJtm, useTemuanSaya } from '../../data/pribadi';
import { BlokTanpaData } from '../Baris';
import { KisiKpi, Kpi } from '../Kpi';
import { Rangka } from '../Rangka';
import { BagianCakupan } from './BagianCakupan';
import { BagianTemuan } from './BagianTemuan';
import { CATATAN_OFFLINE, keadaanPribadi, subjudulPribadi, type Akun } from './keadaan';

type Tab = 'cakupan' | 'temuan';

/** How far this year's patrols cover an inspector's ULP, and what became of the findings. */
export function RingkasanInspeksi({ akun }: { akun: Akun }) {
  const [tab, setTab] = useState<Tab>('cakupan');
  const terhubung = useTerhubung();
  const sekarang = useSekarang();
  const hariIni = todayWita(sekarang);
  const tahun = hariIni.slice(0, 4);
  const rentang = { from: `${tahun}-01-01`, to: hariIni };
  const cakupan = useCakupanInspeksi(rentang);
  const saluran = useSaluranJtm();
  const temuan = useTemuanSaya(akun.id, rentang);
  const isiCakupan = useMemo(
    () => (saluran.data && cakupan.data ? susunCakupan(saluran.data, cakupan.data, akun.ulp) : null),
    [saluran.data, cakupan.data, akun.ulp],
  );
  const isiTemuan = useMemo(() => (temuan.data ? susunTemuan(temuan.data, akun.id) : null), [temuan.data, akun.id]);

  const muatCakupan = () => {
    void cakupan.refetch();
    void saluran.refetch();
  };
  return (
    <Rangka
      subjudul={subjudulPribadi('Inspeksi saya', akun, tahun)}
      tab={tab}
      onTab={setTab}
      daftarTab={[
        { key: 'cakupan', label: 'Cakupan segmen' },
        { key: 'temuan', label: 'Temuan saya', jumlah: isiTemuan?.nasib.belum },
      ]}
      segar={{
        berjalan: cakupan.isRefetching || temuan.isRefetching,
        mulai() {
          muatCakupan();
          void temuan.refetch();
        },
      }}
      keadaan={keadaanPribadi({
        siap: !!isiCakupan || !!isiTemuan,
        memuat: cakupan.isLoading || saluran.isLoading || temuan.isLoading,
        gagal: cakupan.isError && temuan.isError,
        terhubung,
      })}
      catatan={[!terhubung && CATATAN_OFFLINE]}
    >
      <KpiInspeksi cakupan={isiCakupan} temuan={isiTemuan} onBelum={() => setTab('temuan')} />
      {tab === 'cakupan' &&
        (isiCakupan ? (
          <BagianCakupan isi={isiCakupan} tahun={tahun} sekarang={sekarang} />
        ) : (
          <BlokTanpaData memuat={cakupan.isFetching || saluran.isFetching} onCobaLagi={muatCakupan} />
        ))}
      {tab === 'temuan' &&
        (isiTemuan ? (
          <BagianTemuan isi={isiTemuan} tahun={tahun} sekarang={sekarang} />
        ) : (
          <BlokTanpaData memuat={temuan.isFetching} onCobaLagi={() => void temuan.refetch()} />
        ))}
    </Rangka>
  );
}

interface KpiInspeksiProps {
  cakupan: IsiCakupan | null;
  temuan: IsiTemuan | null;
  onBelum: () => void;
}

function KpiInspeksi({ cakupan, temuan, onBelum }: KpiInspeksiProps) {
  const segmen = cakupan?.segmen.length ?? 0;
  const { total, belum, selesai } = temuan?.nasib ?? {};
  const bukaTemuan = () => router.navigate('/temuan');
  return (
    <KisiKpi>
      <Kpi
        label="Cakupan segmen"
        nilai={cakupan ? pct(cakupan.tercakup, segmen) : TANPA_ANGKA}
        ket={!!cakupan && segmen > 0 && `${fmtAngka(cakupan.tercakup)} dari ${fmtAngka(segmen)}`}
        onPress={() => router.navigate(denganPeriode('/inspeksi-rutin', { key: 'TAHUN_INI' }))}
      />
      <Kpi label="Temuan saya" nilai={angkaAtauStrip(total)} ket="tahun ini" onPress={bukaTemuan} />
      <Kpi
        label="Belum ditindaklanjuti"
        nilai={angkaAtauStrip(belum)}
        nada={!!belum && 'perhatian'}
        ket="menunggu TL"
        onPress={onBelum}
      />
      <Kpi label="Sudah selesai" nilai={angkaAtauStrip(selesai)} ket="dari temuan saya" onPress={bukaTemuan} />
    </KisiKpi>
  );
}
