import { Centang } from '@/shared/ui/Centang';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { hapusSesiPermanen } from '../../kirim/kelola';
import { judulTanya, LembarKelola, type KelolaProps } from './LembarKelola';
import { useTiapBuka } from './use-tiap-buka';

interface LembarHapusPermanenSesiProps extends KelolaProps<void> {
  jumlahHasil: number;
  online: boolean;
}

/** Removes a cancelled session from the server for good. It needs a connection. */
export function LembarHapusPermanenSesi(props: LembarHapusPermanenSesiProps) {
  const { sesiId, kode, jumlahHasil, online, ...lembar } = props;
  const { bahayaTintMuda, bahayaGaris, kuning } = useWarna();
  const [mengerti, setMengerti] = useTiapBuka(lembar.visible, false);
  const beserta = jumlahHasil > 0 ? ` beserta ${jumlahHasil} hasilnya` : '';
  return (
    <LembarKelola
      {...lembar}
      judul={judulTanya('Hapus permanen', kode)}
      tombol="Hapus permanen"
      bahaya
      siap={mengerti && online}
      judulGagal="Gagal menghapus permanen"
      aksi={() => hapusSesiPermanen(sesiId)}
    >
      {(sibuk) => (
        <>
          <KotakPesan
            nada="bahaya"
            judul="Tidak bisa dikembalikan"
            pesan={`Sesi${beserta} dihapus dari basis data dan tidak bisa dipulihkan dari aplikasi. Temuan dari sesi ini tetap ada (dilepas dari sesi) — semuanya harus sudah dibatalkan. Jejaknya tercatat di log aktivitas.`}
            style={{ borderWidth: 1, borderColor: bahayaGaris, backgroundColor: bahayaTintMuda }}
          />
          {!online && (
            <Text variant="label" style={{ color: kuning[700] }}>
              Butuh sambungan internet — hapus permanen tidak masuk antrean.
            </Text>
          )}
          <Centang
            aktif={mengerti}
            nada="bahaya"
            label="Saya mengerti sesi ini akan hilang selamanya."
            disabled={sibuk}
            onPress={() => setMengerti(!mengerti)}
          />
        </>
      )}
    </LembarKelola>
  );
}
