import CloudCheck from 'lucide-react-native/icons/cloud-check';
import PenLine from 'lucide-react-native/icons/pen-line';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import Share2 from 'lucide-react-native/icons/share-2';
import { useMemo } from 'react';

import { DenganLightbox } from '@/components/detail/LayarDetail';
import { Kartu } from '@/shared/ui/Kartu';
import { KeadaanGagal, KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Tombol } from '@/shared/ui/Tombol';

import { orphanKey } from '../../data/list';
import { useStatusAntrean, type Antrean, type StatusAntrean } from '../../data/use-status-antrean';
import { bagikanDiagnostik } from '../../diagnostic';
import { buatAksiAntrean, type AksiAntrean } from '../../perbaikan/aksi-antrean';
import {
  KabarAkunLain,
  KabarFotoPengajuan,
  KabarFotoTerlambat,
  KabarGagal,
  KabarMutasiLokal,
  KabarOrphan,
  KabarPassword,
  KabarStorage,
  KabarUnduhan,
} from './Kabar';
import { KartuFoto, KartuMutasi } from './KartuAntrean';
import { KartuAktivitas, KartuStorage } from './KartuRiwayat';
import { Ringkasan } from './Ringkasan';

/** What the phone still has to deliver, row by row, with the ways to repair it. Its screen provides header and scrolling. */
export function SyncStatusView() {
  const { status, refresh } = useStatusAntrean();
  const aksi = useMemo(() => buatAksiAntrean(refresh), [refresh]);
  const { antrean, takTerbaca } = status;
  return (
    <DenganLightbox>
      <KabarStorage />
      {antrean && <IsiStatus status={status} antrean={antrean} aksi={aksi} />}
      {!antrean && !takTerbaca && <KeadaanMemuat pesan="Memeriksa antrian…" />}
      {!antrean && takTerbaca && (
        <KeadaanGagal
          judul="Antrian tidak terbaca"
          pesan="Belum diketahui apakah semua sudah terkirim."
          onCobaLagi={() => void aksi.segarkan()}
        />
      )}
      <Tombol
        label="Bagikan laporan diagnostik"
        Icon={Share2}
        rupa="garis"
        nada="netral"
        onPress={() => void bagikanDiagnostik()}
      />
    </DenganLightbox>
  );
}

function IsiStatus({ status, antrean, aksi }: { status: StatusAntrean; antrean: Antrean; aksi: AksiAntrean }) {
  const { takTerbaca, orphanKeys, storage, cache, aktivitas, lastSuccessAt } = status;
  const { jumlahFoto, jumlahMutasi, fotoPengajuan, milikLain, draf, sekarang } = antrean;
  const beres = jumlahFoto.belum + jumlahMutasi.belum === 0;
  const orphanGagal = antrean.foto.filter((row) => row.status === 'failed' && orphanKeys.has(orphanKey(row))).length;
  // What no retry can mend is told apart.
  const tanpaUlang = orphanGagal + fotoPengajuan.failed;
  const gagal = Math.max(0, jumlahFoto.gagal - tanpaUlang) + jumlahMutasi.gagal;
  return (
    <>
      {takTerbaca && (
        <KotakPesan nada="bahaya" judul="Antrian tidak terbaca" pesan="Yang tampil di bawah mungkin sudah berubah." />
      )}
      {!beres && <Ringkasan jumlahFoto={jumlahFoto} jumlahMutasi={jumlahMutasi} />}
      {beres && !takTerbaca && (
        <Kartu>
          <KeadaanKosong
            // Whoever has taken a draft for a sent report comes here to make sure.
            {...(draf > 0
              ? { Icon: PenLine, nada: 'pending', judul: `${draf} draft belum dikirim` }
              : { Icon: CloudCheck, nada: 'ok', judul: milikLain.size > 0 ? 'Antrian Anda kosong' : 'Antrian kosong' })}
            pesan="Tidak ada laporan atau foto Anda yang menunggu dikirim."
          />
        </Kartu>
      )}
      <KabarPassword />
      <Tombol
        label="Sinkron sekarang"
        Icon={RefreshCw}
        ukuran="besar"
        rupa={beres ? 'garis' : 'isi'}
        onPress={() => aksi.sinkronSekarang(gagal)}
      />
      <KabarGagal jumlah={gagal} />
      <KabarAkunLain milikLain={milikLain} />
      <KabarOrphan jumlah={orphanKeys.size} onBersihkan={aksi.bersihkanOrphan} />
      <KartuMutasi antrean={antrean} aksi={aksi} />
      <KartuFoto antrean={antrean} aksi={aksi} orphanKeys={orphanKeys} />
      <KabarFotoPengajuan {...fotoPengajuan} />
      <KabarFotoTerlambat
        jumlah={fotoPengajuan.failed}
        gardu={antrean.garduTanpaFoto}
        onHapus={aksi.hapusFotoTerlambat}
      />
      <KabarMutasiLokal onSinkron={aksi.mulaiSinkronReplika} />
      <KabarUnduhan />
      {storage && (
        <KartuStorage storage={storage} batasCache={cache?.budgetBytes} onBersihkan={aksi.bersihkanStorage} />
      )}
      <KartuAktivitas aktivitas={aktivitas} lastSuccessAt={lastSuccessAt} sekarang={sekarang} />
    </>
  );
}
