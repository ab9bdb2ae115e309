import { router } from 'expo-router';
import { useMemo, useState } from 'react';

import { useTerhubung } from '@/shared/network/net';
import { fmtAngka } from '@/shared/util/angka';
import { awalBulan, tambahHari } from '@/shared/util/hari-teks';
import { useSekarang } from '@/shared/util/use-sekarang';
import { todayWita } from '@/shared/util/wita';

import { angkaAtauStrip } from '../../aturan/angka';
import { susunTugas, type IsiTugas } from '../../aturan/kerja';
import { usePemeliharaanSaya, usePoinSaya, useRencanaTim, useTugasSaya } from '../../data/pribadi';
import { BlokTanpaData } from '../Baris';
import { KisiKpi, Kpi } from '../Kpi';
import { Rangka } from '../Rangka';
import { TabPemeliharaan } from '../TabPemeliharaan';
import { BagianRencana } from './BagianRencana';
import { BagianTugas } from './BagianTugas';
import { CATATAN_OFFLINE, keadaanPribadi, subjudulPribadi, type Akun } from './keadaan';

type Tab = 'tugas' | 'rencana' | 'pemeliharaan';
type Poin = ReturnType<typeof usePoinSaya>;

const TAHUN_INI = { key: 'TAHUN_INI' } as const;
const bukaWorkOrder = () => router.navigate('/work-order');

/** What a crew has to do: its tasks, the teams' plans, its points and its reports. */
export function RingkasanKerja({ akun }: { akun: Akun }) {
  const [tab, setTab] = useState<Tab>('tugas');
  const terhubung = useTerhubung();
  const hariIni = todayWita(useSekarang());
  const sampai = tambahHari(hariIni, 6);
  const tugas = useTugasSaya();
  const rencana = useRencanaTim({ from: hariIni, to: sampai });
  const poin = usePoinSaya(akun.role, akun.id, { from: awalBulan(hariIni), to: hariIni });
  const modul = usePemeliharaanSaya(akun.role, { from: `${hariIni.slice(0, 4)}-01-01`, to: hariIni });
  const isi = useMemo(() => susunTugas(tugas.data?.rows ?? [], tugas.data?.ringkasan ?? null), [tugas.data]);

  return (
    <Rangka
      subjudul={subjudulPribadi('Kerja saya', akun)}
      tab={tab}
      onTab={setTab}
      daftarTab={[
        { key: 'tugas', label: 'Tugas', jumlah: isi.terlambat },
        { key: 'rencana', label: 'Rencana tim' },
        ...(modul.length > 0 ? [{ key: 'pemeliharaan' as const, label: 'Pemeliharaan' }] : []),
      ]}
      segar={{
        berjalan: tugas.isRefetching,
        mulai() {
          void tugas.refetch();
          void rencana.refetch();
        },
      }}
      keadaan={keadaanPribadi({
        siap: !!tugas.data,
        memuat: tugas.isLoading,
        gagal: tugas.isError,
        terhubung,
      })}
      catatan={[!terhubung && CATATAN_OFFLINE]}
    >
      <KpiTugas isi={isi} poin={poin} />
      {tab === 'tugas' && <BagianTugas isi={isi} hariIni={hariIni} onSemua={bukaWorkOrder} />}
      {tab === 'rencana' &&
        (rencana.data ? (
          <BagianRencana
            rencana={rencana.data.rencana}
            hariIni={hariIni}
            sampai={sampai}
            onBuka={() => router.navigate('/rencana')}
          />
        ) : (
          <BlokTanpaData memuat={rencana.isFetching} onCobaLagi={() => void rencana.refetch()} />
        ))}
      {tab === 'pemeliharaan' && <TabPemeliharaan modul={modul} periode={TAHUN_INI} />}
    </Rangka>
  );
}

function KpiTugas({ isi: { jumlah, terlambat, kembali }, poin }: { isi: IsiTugas; poin: Poin }) {
  return (
    <KisiKpi>
      <Kpi
        label="Tugas aktif"
        nilai={angkaAtauStrip(jumlah && jumlah.baru + jumlah.dikerjakan)}
        ket={jumlah && `${fmtAngka(jumlah.dikerjakan)} dikerjakan`}
        onPress={bukaWorkOrder}
      />
      <Kpi label="Lewat tenggat" nilai={fmtAngka(terlambat)} nada={terlambat > 0 && 'kritis'} onPress={bukaWorkOrder} />
      <Kpi
        label="Dikembalikan"
        nilai={fmtAngka(kembali)}
        nada={kembali > 0 && 'perhatian'}
        ket="perlu diperbaiki"
        onPress={bukaWorkOrder}
      />
      <Kpi
        label="Menunggu TL"
        nilai={angkaAtauStrip(jumlah?.menunggu)}
        ket="sudah dilaporkan"
        onPress={bukaWorkOrder}
      />
      {poin && (
        <Kpi
          label="Poin bulan ini"
          nilai={angkaAtauStrip(poin.baris?.poin)}
          ket={poin.baris ? `peringkat ${poin.baris.urutan} dari ${fmtAngka(poin.jumlah)}` : 'lihat peringkat'}
          onPress={() => router.navigate('/peringkat')}
        />
      )}
    </KisiKpi>
  );
}
