import { useQueryClient } from '@tanstack/react-query';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';

import { pesanTindakan } from '@/shared/auth/tanya-password';
import { beginSave, type Form } from '@/shared/form/form';
import { useTerhubung } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticSuccess } from '@/shared/ui/haptics';
import { Tombol } from '@/shared/ui/Tombol';

import { asetTiangTulisApi } from '../../api';
import { KUNCI_TIANG } from '../../data';
import type { IsianTiang } from '../../form/isian';
import { segarkanTiang } from '../../kirim';
import type { DetailTiang } from '../../rekaman';

interface TombolHapusTiangProps {
  form: Form<IsianTiang>;
  tiang: DetailTiang;
  onTerhapus: () => void;
}

/** Deletes the pole of the form, unless a line uses it. */
export function TombolHapusTiang({ form, tiang, onTerhapus }: TombolHapusTiangProps) {
  const client = useQueryClient();
  const terhubung = useTerhubung();
  const [sibuk, setSibuk] = useState(false);

  async function hapus(): Promise<void> {
    if (!beginSave(form)) return;
    setSibuk(true);
    try {
      await asetTiangTulisApi.hapus(tiang.id);
    } catch (failure) {
      form.setState({ status: 'filling' });
      setSibuk(false);
      // Without an answer the pole may be gone all the same.
      segarkanTiang(client);
      return showDialog('Tiang gagal dihapus', pesanTindakan(failure));
    }
    form.setState({ status: 'done' });
    hapticSuccess();
    onTerhapus();
    // Its detail is still mounted, and would ask for it again.
    client.removeQueries({ queryKey: [KUNCI_TIANG, 'detail', tiang.id] });
    segarkanTiang(client);
  }

  function tanyaHapus(): void {
    const dipakai = tiang.saluranJtm.length + tiang.saluranJtr.length;
    if (dipakai > 0) {
      return showDialog(
        'Tidak bisa dihapus',
        `Tiang ini masih dipakai ${dipakai} saluran. Keluarkan dari salurannya dulu lewat Update Line JTM.`,
      );
    }
    showDialog('Hapus tiang?', `${tiang.kodeTiang} akan dihapus permanen. Riwayatnya tetap tercatat.`, [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Hapus', kind: 'destructive', onPress: () => void hapus() },
    ]);
  }

  return (
    <Tombol
      label="Hapus Tiang"
      Icon={Trash2}
      rupa="garis"
      nada="bahaya"
      sibuk={sibuk}
      disabled={!terhubung}
      onPress={tanyaHapus}
    />
  );
}
