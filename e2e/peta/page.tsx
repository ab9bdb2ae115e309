import { useRef } from 'react';
import { AppRegistry, Text, View } from 'react-native';
import { create } from 'zustand';

import { MapView } from '@/platform/map';
import type { LngLat, MapHandle } from '@/platform/map/types';
import { session } from '@/shared/auth/session';
import { useAuth } from '@/shared/auth/store';
import { initDatabase } from '@/shared/db/sqlite';
import { offlineMapApi } from '@/shared/map/offline/bundel';
import { downloadOfflineMap } from '@/shared/map/offline/bundel-pasang';
import { useGayaPeta } from '@/shared/map/use-gaya-peta';

const useTujuan = create<{ tujuan: LngLat[]; pusat?: LngLat }>()(() => ({ tujuan: [] }));

/** Stands for the screens with a map. */
function Peta({ tujuan }: { tujuan: LngLat }) {
  const peta = useRef<MapHandle>(null);
  const mapStyle = useGayaPeta('standard');
  return (
    <MapView
      ref={peta}
      mapStyle={mapStyle}
      attribution=""
      initialView={{ center: [0, 0], zoom: 1 }}
      interactive
      onStyleLoaded={() => void peta.current!.move({ center: tujuan, zoom: 16, duration: 0, easing: 'ease' })}
      onMoveEnd={({ center }) => useTujuan.setState({ pusat: center })}
    />
  );
}

function App() {
  const { tujuan, pusat } = useTujuan();
  return (
    <>
      {tujuan.map((satu) => (
        <View key={satu.join()} style={{ height: 300 }}>
          <Peta tujuan={satu} />
        </View>
      ))}
      <Text>{pusat?.map((derajat) => derajat.toFixed(2)).join(', ')}</Text>
    </>
  );
}

const peta = {
  async pasangBundel(username: string, password: string): Promise<void> {
    await useAuth.getState().login(username, password);
    await downloadOfflineMap((await offlineMapApi.getActive())!, await session.getToken(), () => {});
  },
  /** Below those that are open. */
  buka: (baru: LngLat) => useTujuan.setState(({ tujuan }) => ({ tujuan: [...tujuan, baru] })),
};

type PetaUji = typeof peta;
declare global {
  var peta: PetaUji;
}

void Promise.all([initDatabase(), useAuth.getState().bootstrap()]).then(() => {
  AppRegistry.registerComponent('App', () => App);
  AppRegistry.runApplication('App', { rootTag: document.body });
  globalThis.peta = peta;
});
