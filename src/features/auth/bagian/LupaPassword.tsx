import { useState } from 'react';

import type { ForgotPasswordModal } from '../layar/ForgotPasswordModal';
import { TautanMasuk } from './TautanMasuk';

const AJAKAN = 'Lupa password?';

interface LupaPasswordProps {
  pengenal: string;
  onDiperbarui: () => void;
}

/** Loads its sheet when it is first asked for: nobody has to wait for it before signing in. */
export function LupaPassword({ pengenal, onDiperbarui }: LupaPasswordProps) {
  const [Lembar, setLembar] = useState<typeof ForgotPasswordModal>();
  const [terbuka, setTerbuka] = useState(false);
  const [label, setLabel] = useState(AJAKAN);

  const buka = async () => {
    setLabel('Membuka…');
    try {
      const layar = await import('../layar/ForgotPasswordModal');
      setLembar(() => layar.ForgotPasswordModal);
      setTerbuka(true);
      setLabel(AJAKAN);
    } catch {
      // This happens only in a browser that lost its network before it had cached the whole app.
      setLabel('Perlu sinyal. Coba lagi');
    }
  };

  const tutup = (diperbarui: boolean) => {
    setTerbuka(false);
    if (diperbarui) onDiperbarui();
  };

  return (
    <>
      <TautanMasuk label={label} onPress={buka} />
      {Lembar && <Lembar visible={terbuka} initialEmail={pengenal} onClose={tutup} />}
    </>
  );
}
