import { useEffect, useState } from 'react';
import { AppRegistry, Text } from 'react-native';

import { useGarduTerdekat } from '@/features/gardu/data/pilihan';
import { useAuth } from '@/shared/auth/store';
import { initDatabase } from '@/shared/db/sqlite';
import type { Koordinat } from '@/shared/geo/koordinat';
import { preloadPowerSyncKey } from '@/shared/replica/powersync';
import { PowerSyncProvider } from '@/shared/replica/PowerSyncProvider';

declare global {
  var ujiGardu: {
    masuk: (username: string, password: string) => Promise<void>;
    /** Milliseconds from moving to a substation's place until it is suggested there. */
    waktuTerdekat: (titik: Koordinat, id: string) => Promise<number>;
  };
}

const SEMUA = { userUp3: null, userUlp: null, scopeAll: true };

/** Stands for a form that suggests the substations around the officer. */
function Terdekat() {
  const [tanya, setTanya] = useState<{ titik: Koordinat; id: string; selesai: () => void }>();
  const { saran } = useGarduTerdekat(tanya?.titik, SEMUA);

  useEffect(() => {
    globalThis.ujiGardu = {
      masuk: (username, password) => useAuth.getState().login(username, password),
      async waktuTerdekat(titik, id) {
        const mulai = performance.now();
        await new Promise<void>((selesai) => setTanya({ titik, id, selesai }));
        return performance.now() - mulai;
      },
    };
  }, []);

  useEffect(() => {
    if (saran.some(({ gardu }) => gardu.id === tanya?.id)) tanya?.selesai();
  }, [saran, tanya]);

  return saran.map(({ gardu }) => <Text key={gardu.id}>{gardu.kodeGardu}</Text>);
}

function App() {
  return (
    <PowerSyncProvider>
      <Terdekat />
    </PowerSyncProvider>
  );
}

void Promise.all([initDatabase(), preloadPowerSyncKey(), useAuth.getState().bootstrap()]).then(() => {
  AppRegistry.registerComponent('App', () => App);
  AppRegistry.runApplication('App', { rootTag: document.body });
});
