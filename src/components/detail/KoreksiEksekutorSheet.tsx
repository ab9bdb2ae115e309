import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ChipSelect } from '@/components/form/ChipSelect';
import {
  bacaEksekutor,
  CONTOH_PELAKSANA,
  EKSEKUTOR,
  LABEL_PELAKSANA,
  PANJANG_PELAKSANA,
} from '@/shared/laporan/eksekutor';
import { koreksiEksekutor } from '@/shared/laporan/koreksi-eksekutor';
import { describeOwnAction } from '@/shared/laporan/pesan-aksi';
import type { Sasaran } from '@/shared/schemas/modul';
import { KolomIsian } from '@/shared/ui/BingkaiKolom';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaIsian } from '@/shared/ui/sheet/KepalaLembar';
import { SedangDikirim } from '@/shared/ui/sheet/SedangDikirim';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { useTerpasang } from '@/shared/util/use-terpasang';

import { useAksi } from './use-aksi';

interface KoreksiEksekutorProps extends Sasaran {
  visible: boolean;
  /** The executor that the report has now. */
  eksekutor: string | null;
  pelaksana: string | null;
  onClose: () => void;
  /** Reads the report again. */
  onSaved: () => Promise<void>;
}

/** Corrects who did the work of a report that is on the server. It starts from the report's values each time it opens. */
export function KoreksiEksekutorSheet(props: KoreksiEksekutorProps) {
  const { visible, onClose, eksekutor, pelaksana } = props;
  return (
    <BottomSheet visible={visible} onClose={onClose} borderRadius={20} keyboardAvoidance>
      <IsiKoreksi key={`${eksekutor} ${pelaksana}`} {...props} />
    </BottomSheet>
  );
}

function IsiKoreksi({ modul, laporanId, eksekutor, pelaksana, onClose, onSaved }: KoreksiEksekutorProps) {
  const [jenis, setJenis] = useState(bacaEksekutor(eksekutor));
  const [nama, setNama] = useState(pelaksana ?? '');
  const { sibuk, galat, jalankanAman } = useAksi();
  const terbuka = useTerpasang();

  async function simpan(): Promise<void> {
    if (!jenis) return;
    const koreksi = { modul, laporanId, eksekutor: jenis, ...(jenis === 'NON-YANTEK' && { pelaksana: nama.trim() }) };
    const hasil = await jalankanAman(() =>
      koreksiEksekutor(koreksi).catch((failure: unknown) => {
        // Whoever has closed the sheet meanwhile takes the correction for saved.
        if (!terbuka.current) showDialog('Eksekutor belum diperbarui', describeOwnAction(failure));
        throw failure;
      }),
    );
    if (!hasil) return;
    onClose();
    await onSaved();
    if (hasil.berubah) showDialog('Berhasil', 'Eksekutor laporan diperbarui.');
    else showDialog('Tidak ada perubahan', 'Eksekutor dan nama pelaksana sama dengan yang tersimpan.');
  }

  return (
    <>
      <KepalaIsian
        judul="Koreksi eksekutor"
        aksi={{ label: 'Simpan', siap: !!jenis && !sibuk, onPress: simpan }}
        onBatal={onClose}
      />
      <View style={gaya.isi}>
        <ChipSelect options={EKSEKUTOR} fullWidth value={jenis} onChange={setJenis} disabled={sibuk} />
        {jenis === 'NON-YANTEK' && (
          <KolomIsian
            label={LABEL_PELAKSANA}
            placeholder={CONTOH_PELAKSANA}
            maxLength={PANJANG_PELAKSANA}
            value={nama}
            onChangeText={setNama}
            editable={!sibuk}
          />
        )}
        {jenis === 'YANTEK' && pelaksana ? (
          <KotakPesan
            nada="pending"
            pesan={`Nama pelaksana (${pelaksana}) akan dihapus — YANTEK tidak punya pelaksana.`}
          />
        ) : null}
        <Text variant="keterangan">Perubahan dicatat di riwayat laporan.</Text>
        {galat ? <KotakPesan nada="bahaya" pesan={galat} /> : null}
        {sibuk && <SedangDikirim teks="Menyimpan…" />}
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  isi: { gap: spacing.lg, paddingTop: spacing.xs, paddingHorizontal: spacing.xl },
});
