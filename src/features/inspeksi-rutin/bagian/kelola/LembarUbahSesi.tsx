import { useState } from 'react';

import { gabungTeks } from '@/shared/util/teks';

import { gantiPenyulang } from '../../aturan/tujuan';
import { isiUbahSesi, tujuanTerencana, type TujuanSesiTerencana } from '../../aturan/tujuan-terencana';
import { useSumberTujuan } from '../../data/sumber-tujuan';
import { ubahSesi, type HasilKelola } from '../../kirim/kelola';
import { PilihPenyulangZonaSegmen } from '../tujuan/PilihPenyulangZonaSegmen';
import { TombolTanpaTujuan } from '../tujuan/PilihTujuanSesi';
import { KolomCatatan, LembarKelola, type KelolaProps } from './LembarKelola';

interface LembarUbahSesiProps extends KelolaProps<HasilKelola> {
  /** The session as it is now. */
  awal: TujuanSesiTerencana & { catatan: string | null };
  wilayah: { up3: string | null; ulp: string | null };
  perluAlasan: boolean;
}

/**
 * Changes the target and the note of a session. Each opening starts from the session as it is. Before the first, nothing is
 * read: what may be chosen takes long to put together.
 */
export function LembarUbahSesi(props: LembarUbahSesiProps) {
  const { visible } = props;
  const [bukaan, setBukaan] = useState({ visible, ke: visible ? 1 : 0 });
  if (bukaan.visible !== visible) setBukaan({ visible, ke: bukaan.ke + (visible ? 1 : 0) });
  return bukaan.ke > 0 && <IsiLembar key={bukaan.ke} {...props} />;
}

function IsiLembar({ sesiId, kode, awal: kini, wilayah, perluAlasan, ...lembar }: LembarUbahSesiProps) {
  // A field counts as changed only when its author has changed it, not when somebody else has meanwhile.
  const [awal] = useState(kini);
  const [tujuan, setTujuan] = useState({
    penyulang: awal.penyulangTujuan,
    zona: awal.zonaTujuan,
    segmen: awal.segmenTujuan,
  });
  const [catatan, setCatatan] = useState(awal.catatan ?? '');
  const sumber = useSumberTujuan(wilayah, { denganMaster: !!wilayah.ulp });
  const isi = isiUbahSesi(awal, { ...tujuanTerencana(tujuan), catatan });
  return (
    <LembarKelola
      {...lembar}
      judul={gabungTeks(' ', ['Ubah sesi', kode])}
      alasan={perluAlasan ? { placeholder: 'Alasan perubahan (wajib)', wajib: true } : undefined}
      tombol={isi ? 'Simpan perubahan' : 'Belum ada perubahan'}
      siap={isi !== null}
      judulGagal="Gagal mengubah sesi"
      aksi={(alasan) => ubahSesi({ sesiId, isi: isi ?? {}, ...(perluAlasan && { alasan }) })}
    >
      {(sibuk) => (
        <>
          <PilihPenyulangZonaSegmen sumber={sumber} nilai={tujuan} onChange={setTujuan} disabled={sibuk} />
          {tujuan.penyulang ? (
            <TombolTanpaTujuan disabled={sibuk} onPress={() => setTujuan(gantiPenyulang(tujuan, null))} />
          ) : null}
          <KolomCatatan
            placeholder="Catatan sesi (opsional)"
            value={catatan}
            onChangeText={setCatatan}
            editable={!sibuk}
          />
        </>
      )}
    </LembarKelola>
  );
}
