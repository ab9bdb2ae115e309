/*
 * Holds the chosen tab, period and unit, loads the summary for them and hands it to the shared
 * frame. Period and unit form the filter of the query; the tab only picks which part of the loaded
 * data is drawn. Data that is there always wins over loading and error, so a failed refresh keeps
 * the figures on screen and explains itself in a note above them.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PemilihPeriode } from '@/components/daftar/LayarDaftar';
import { bisaPilihUlp, PemilihUlp, type UnitDipilih } from '@/components/daftar/PemilihUlp';
import { TEPI } from '@/components/daftar/ukuran';
import { usePeriode } from '@/components/daftar/use-periode';
import { gagalDiServer } from '@/shared/api/galat-kueri';
import { canAccessModule, type Role } from '@/shared/auth/roles';
import type { PeriodeHitungan } from '@/shared/dashboard/periode-alamat';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import type { SaringanRingkasan } from '../../api';
import { titel } from '../../aturan/angka';
import type { DataRingkasan } from '../../aturan/perhatian';
import { useRingkasan } from '../../data/pimpinan';
import { Rangka } from '../Rangka';
import { TabPemeliharaan } from '../TabPemeliharaan';
import { TabIkhtisar } from './TabIkhtisar';
import { TabJaringan } from './TabJaringan';
import { TabTemuanWo } from './TabTemuanWo';

/**
 * `as const` keeps the keys as literals, from which the type `Tab` is derived.
 */
const TAB = [
  { key: 'ikhtisar', label: 'Ikhtisar' },
  { key: 'temuan', label: 'Temuan & WO' },
  { key: 'pemeliharaan', label: 'Pemeliharaan' },
  { key: 'jaringan', label: 'Jaringan' },
] as const;
type Tab = (typeof TAB)[number]['key'];

const FORMAT_SIMPAN = new Intl.DateTimeFormat('id-ID', {
  day: 'numeric',
  month: 'short',
  hour: '2-digit',
  minute: '2-digit',
});

/** The parts that couldn't be had, in the words of the note about them. */
function bagianGagal({ tugas, modul, gangguan }: DataRingkasan, role: Role): string {
  // An empty result means that nothing is missing. Outages count as missing only for a role that
  // may see them, as others would get a note about data they have no access to.
  return gabungTeks(', ', [
    !tugas && 'Work Order',
    modul.some(({ data }) => !data) && 'Pemeliharaan',
    canAccessModule(role, 'gangguan') && !gangguan && 'Gangguan',
  ]);
}

/** The figures of a period for leaders, of their whole area or of one ULP. */
export function RingkasanPimpinan({ role }: { role: Role }) {
  const [tab, setTab] = useState<Tab>('ikhtisar');
  const periode = usePeriode('TAHUN_INI');
  const [ulp, setUlp] = useState<UnitDipilih | null>(null);

  const { from, to } = periode.rentang;
  // Without a chosen unit `ulp` is undefined, which stands for the whole area. The memo keeps the
  // object the same until a part of it changes.
  const saringan = useMemo<SaringanRingkasan>(() => ({ from, to, ulp: ulp?.key }), [from, to, ulp]);
  const { data, salinanDari, memuat, memperbarui, galat, refresh } = useRingkasan(saringan);
  // Picks the wording of both the error screen and the note: a fault at the server, or else the
  // connection.
  const salahServer = gagalDiServer(galat);
  // Empty until data has arrived. `bisaPilihUlp` also gets the current choice and decides whether
  // the picker is shown.
  const opsiUlp = (data?.daftarUlp ?? []).map(({ key, label }) => ({ key, label: titel(label) }));
  const gagal = data ? bagianGagal(data, role) : '';

  // The order of the tests matters: with data the state is `'siap'` even during a refresh, and the
  // error text appears only with neither data nor a running load. A `salinanDari` other than null
  // adds the note with the time of the copy.
  return (
    <Rangka
      saringan={
        <View style={gaya.saringan}>
          <PemilihPeriode periode={periode} />
          {bisaPilihUlp(opsiUlp, ulp) && <PemilihUlp ulp={ulp} opsi={opsiUlp} onPilih={setUlp} />}
        </View>
      }
      daftarTab={TAB}
      tab={tab}
      onTab={setTab}
      segar={{ berjalan: memperbarui, mulai: refresh }}
      keadaan={
        data
          ? 'siap'
          : memuat
            ? 'memuat'
            : {
                gagal: true,
                judul: 'Ringkasan belum bisa dimuat',
                pesan: `${salahServer ? 'Coba lagi beberapa saat lagi' : 'Periksa koneksi internet'}. Belum ada data tersimpan untuk pilihan ini.`,
              }
      }
      catatan={[
        salinanDari !== null &&
          `${salahServer ? 'Gagal memuat' : 'Tanpa koneksi'}. Data per ${FORMAT_SIMPAN.format(salinanDari)}.`,
        gagal !== '' && `Sebagian data gagal dimuat: ${gagal}.`,
      ]}
    >
      {data && <IsiTab tab={tab} data={data} periode={periode} saringan={saringan} role={role} />}
    </Rangka>
  );
}

interface IsiTabProps {
  tab: Tab;
  data: DataRingkasan;
  periode: PeriodeHitungan;
  saringan: SaringanRingkasan;
  role: Role;
}

function IsiTab({ tab, data, periode, saringan, role }: IsiTabProps) {
  const { ulp } = saringan;
  // Once a unit is chosen there is nothing to compare, so the maintenance tab gets no unit list. A
  // null list becomes undefined too, because only undefined triggers the default `[]` there.
  switch (tab) {
    case 'ikhtisar':
      return <TabIkhtisar data={data} periode={periode} saringan={saringan} />;
    case 'temuan':
      return <TabTemuanWo data={data} saringan={saringan} role={role} />;
    case 'pemeliharaan':
      return (
        <TabPemeliharaan modul={data.modul} periode={periode} ulp={ulp ? undefined : (data.daftarUlp ?? undefined)} />
      );
    case 'jaringan':
      return <TabJaringan data={data} periode={periode} ulp={ulp} role={role} />;
    default:
      // Fails to compile when a tab is added to `TAB` without a case here.
      return tab satisfies never;
  }
}

const gaya = StyleSheet.create({
  saringan: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingHorizontal: TEPI },
});
