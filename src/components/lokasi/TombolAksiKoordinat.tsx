import LocateFixed from 'lucide-react-native/icons/locate-fixed';

import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

interface AksiProps {
  onPress: () => void;
  memuat?: boolean;
  disabled?: boolean;
}

interface TombolAksiKoordinatProps extends AksiProps {
  Icon: Ikon;
  label: string;
  /** What it does, for whoever can't see it. */
  keterangan: string;
}

/** A small pill for the header of a form's section. */
export function TombolAksiKoordinat({
  Icon,
  label,
  keterangan,
  onPress,
  memuat = false,
  disabled = false,
}: TombolAksiKoordinatProps) {
  const gaya = gayaAksi(useWarna());
  return (
    <Tombol
      rupa="lembut"
      ukuran="kecil"
      Icon={Icon}
      label={label}
      aria-label={keterangan}
      sibuk={memuat}
      disabled={disabled}
      onPress={onPress}
      style={gaya}
    />
  );
}

export function TombolGpsSaatIni(props: AksiProps) {
  return <TombolAksiKoordinat Icon={LocateFixed} label="GPS Saat Ini" keterangan="Pakai GPS saat ini" {...props} />;
}

const gayaAksi = buatGaya((palet) => ({
  minHeight: 32,
  borderWidth: 1,
  borderRadius: radius.pill,
  borderColor: palet.aksenGaris,
}));
