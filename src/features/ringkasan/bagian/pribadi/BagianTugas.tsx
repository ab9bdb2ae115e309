import { router } from 'expo-router';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import Clock from 'lucide-react-native/icons/clock';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import { View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import type { ItemTugas } from '@/features/work-order/tugas/item';
import { ruteDetailTugas } from '@/features/work-order/tugas/rute';
import { LABEL_STATUS_TAMPIL } from '@/features/work-order/tugas/status';
import { fmtAngka } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import { kalimatTugas, labelHari, type IsiTugas } from '../../aturan/kerja';
import { adalahKembali, kerjakanDulu } from '../../aturan/tugas';
import { WARNA_BATANG } from '../../warna';
import { BarisTautan, Kosong, TautanModul } from '../Baris';
import { BatangBerlegenda, DeretBatang } from '../Batang';
import { Pengantar } from '../Pengantar';

const MAKS_TEMPAT = 10;

interface BagianTugasProps {
  isi: IsiTugas;
  hariIni: string;
  onSemua: () => void;
}

/** A crew's tasks: in words, what to do first, and how they spread. */
export function BagianTugas({ isi, hariIni, onSemua }: BagianTugasProps) {
  const { jumlah, total, kembali, aktif, perJenis, perTempat } = isi;
  const dahulu = kerjakanDulu(aktif);
  return (
    <>
      <Pengantar
        judul="Laporan tugas saya"
        periode={`per ${labelHari(hariIni)}`}
        kalimat={kalimatTugas(isi, hariIni)}
      />
      <KartuDetail judul="Kerjakan dulu" keterangan="lewat tenggat → dikembalikan → tenggat">
        {dahulu.length === 0 ? (
          <Kosong teks="Tidak ada tugas yang menunggu dikerjakan." />
        ) : (
          <View>
            {dahulu.map((tugas, ke) => (
              <BarisTugas key={tugas.id} tugas={tugas} garis={ke < dahulu.length - 1} />
            ))}
          </View>
        )}
      </KartuDetail>
      <KartuDetail judul="Status tugas" keterangan={total === null ? undefined : `${fmtAngka(total)} tugas`}>
        <BatangBerlegenda
          bagian={[
            { label: LABEL_STATUS_TAMPIL.DITUGASKAN, nilai: jumlah?.baru ?? 0, warna: WARNA_BATANG.muda },
            { label: LABEL_STATUS_TAMPIL.DIKERJAKAN, nilai: jumlah?.dikerjakan ?? 0, warna: WARNA_BATANG.utama },
            { label: 'Menunggu', nilai: jumlah?.menunggu ?? 0, warna: WARNA_BATANG.menunggu },
            { label: 'Dikembalikan', nilai: kembali, warna: WARNA_BATANG.bahaya },
            { label: LABEL_STATUS_TAMPIL.SELESAI, nilai: jumlah?.selesai ?? 0, warna: WARNA_BATANG.selesai },
          ]}
        />
      </KartuDetail>
      <KartuDetail judul="Tugas aktif per jenis" keterangan={`${fmtAngka(aktif.length)} tugas`}>
        {perJenis.length === 0 ? (
          <Kosong teks="Tidak ada tugas aktif." />
        ) : (
          <DeretBatang kelompok={perJenis} total={aktif.length} />
        )}
      </KartuDetail>
      <KartuDetail judul="Per penyulang / gardu">
        {perTempat.length === 0 ? (
          <Kosong teks="Tidak ada tugas aktif." />
        ) : (
          <DeretBatang kelompok={perTempat.slice(0, MAKS_TEMPAT)} total={aktif.length} warna={WARNA_BATANG.kuning} />
        )}
        <TautanModul judul="Semua tugas di Work Order" onPress={onSemua} />
      </KartuDetail>
    </>
  );
}

function BarisTugas({ tugas, garis }: { tugas: ItemTugas; garis: boolean }) {
  const { terlambat, jenisLabel, objek, kode, tenggat, ringkasan } = tugas;
  const kembali = adalahKembali(tugas);
  return (
    <BarisTautan
      Icon={terlambat ? Clock : kembali ? RotateCcw : ClipboardList}
      nada={terlambat ? 'kritis' : kembali ? 'perhatian' : null}
      awalan={terlambat ? 'Lewat tenggat' : kembali ? 'Revisi' : null}
      judul={`${jenisLabel} · ${objek}`}
      rincian={gabungTeks(' · ', [kode, tenggat && `tenggat ${tenggat}`, kembali && ringkasan && `"${ringkasan}"`])}
      garis={garis}
      onPress={() => router.navigate(ruteDetailTugas(tugas))}
    />
  );
}
