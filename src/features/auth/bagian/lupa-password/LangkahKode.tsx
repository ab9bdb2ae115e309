import ArrowRight from 'lucide-react-native/icons/arrow-right';

import type { AlurReset } from '../../use-lupa-password';
import { PrimaryBtn } from '../PrimaryBtn';
import { KerangkaKode } from './KerangkaKode';

export function LangkahKode({ alur }: { alur: AlurReset }) {
  const { nomor, sibuk, lengkap, ubah, lanjut, kirimUlang } = alur;
  return (
    <KerangkaKode
      alur={alur}
      nada="info"
      nomor={nomor || 'nomor WhatsApp Anda'}
      onSelesai={lanjut}
      onKirimUlang={kirimUlang}
      ganti={{ label: 'Ganti nomor / email', onPress: () => ubah({ langkah: 'identifier' }) }}
    >
      <PrimaryBtn label="Verifikasi & Lanjut" Icon={ArrowRight} disabled={!lengkap || sibuk} onPress={lanjut} />
    </KerangkaKode>
  );
}
