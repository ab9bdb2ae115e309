import { router } from 'expo-router';
import { useState } from 'react';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { gagalDiServer, galatKueri } from '@/shared/api/galat-kueri';
import { canAccessModule, type Role } from '@/shared/auth/roles';
import { Chip } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import type { SaringanRingkasan } from '../../api';
import type { DataRingkasan } from '../../aturan/perhatian';
import { useTemuanObjek, type ObjekTemuan } from '../../data/pimpinan';
import type { RingkasanTugas } from '../../rekaman';
import { WARNA_BATANG } from '../../warna';
import { BlokTanpaData, TautanModul } from '../Baris';
import { BatangBerlegenda } from '../Batang';
import { RincianTemuan } from './RincianTemuan';

const OBJEK: readonly { key: ObjekTemuan; label: string }[] = [
  { key: 'SEMUA', label: 'Semua' },
  { key: 'JARINGAN', label: 'JTM/R' },
  { key: 'GARDU', label: 'Gardu' },
];

interface TabTemuanWoProps {
  data: DataRingkasan;
  saringan: SaringanRingkasan;
  role: Role;
}

/** The findings, on request only those of the network or of substations, and the work orders. */
export function TabTemuanWo({ data, saringan, role }: TabTemuanWoProps) {
  const [objek, setObjek] = useState<ObjekTemuan>('SEMUA');
  const kueri = useTemuanObjek(objek, saringan);
  const temuan = objek === 'SEMUA' ? data.temuan : kueri.data;
  return (
    <>
      <GulirSamping contentContainerStyle={{ gap: spacing.md }}>
        {OBJEK.filter(({ key }) => key !== 'GARDU' || canAccessModule(role, 'inspeksi-gardu')).map(({ key, label }) => (
          <Chip key={key} label={label} terpilih={key === objek} onPress={() => setObjek(key)} />
        ))}
      </GulirSamping>
      {temuan ? (
        <RincianTemuan
          temuan={temuan}
          onBuka={() => router.navigate(objek === 'GARDU' ? '/temuan?objek=GARDU' : '/temuan')}
        />
      ) : (
        <KartuDetail>
          <BlokTanpaData
            memuat={kueri.isFetching}
            pesan={gagalDiServer(galatKueri(kueri)) ? undefined : 'Rincian ini butuh koneksi internet.'}
            onCobaLagi={() => void kueri.refetch()}
          />
        </KartuDetail>
      )}
      {data.tugas && <KartuWorkOrder tugas={data.tugas} />}
    </>
  );
}

function KartuWorkOrder({ tugas: { total, terlambat, statusTampil } }: { tugas: RingkasanTugas }) {
  const jumlah = (...status: string[]) => status.reduce((semua, satu) => semua + (statusTampil[satu] ?? 0), 0);
  const dikembalikan = jumlah('DIKEMBALIKAN', 'REVISI');
  return (
    <KartuDetail judul="Work Order" keterangan={`${fmtAngka(total)} tugas · ${fmtAngka(terlambat)} lewat tenggat`}>
      <BatangBerlegenda
        bagian={[
          { label: 'Perlu ditugaskan', nilai: jumlah('PERLU_DITUGASKAN'), warna: WARNA_BATANG.kuning },
          { label: 'Ditugaskan', nilai: jumlah('DITUGASKAN'), warna: WARNA_BATANG.muda },
          { label: 'Dikerjakan', nilai: jumlah('DIKERJAKAN'), warna: WARNA_BATANG.utama },
          { label: 'Menunggu', nilai: jumlah('MENUNGGU_PERSETUJUAN'), warna: WARNA_BATANG.menunggu },
          // The server may count returned reports as work in progress, and then a 0 would be false.
          ...(dikembalikan > 0 ? [{ label: 'Dikembalikan', nilai: dikembalikan, warna: WARNA_BATANG.bahaya }] : []),
          { label: 'Selesai', nilai: jumlah('SELESAI'), warna: WARNA_BATANG.selesai },
        ]}
      />
      <TautanModul judul="Buka Work Order" onPress={() => router.navigate('/work-order')} />
    </KartuDetail>
  );
}
