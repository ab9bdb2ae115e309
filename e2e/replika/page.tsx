import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { AppRegistry, Text } from 'react-native';

import { useAuth } from '@/shared/auth/store';
import { initDatabase } from '@/shared/db/sqlite';
import { useMasterJenisPohon } from '@/shared/master/data';
import { preloadPowerSyncKey } from '@/shared/replica/powersync';
import { PowerSyncProvider } from '@/shared/replica/PowerSyncProvider';

/** Stands for the screens that show master data. */
function DaftarPohon() {
  const { data } = useMasterJenisPohon();
  return data?.jenisPohon.map(({ id, nama }) => <Text key={id}>{nama}</Text>);
}

const client = new QueryClient();

function App() {
  return (
    <QueryClientProvider client={client}>
      <PowerSyncProvider>
        <DaftarPohon />
      </PowerSyncProvider>
    </QueryClientProvider>
  );
}

declare global {
  /** What the journey does in place of the login screen. */
  var masuk: (username: string, password: string) => Promise<void>;
}

globalThis.masuk = (username, password) => useAuth.getState().login(username, password);

void Promise.all([initDatabase(), preloadPowerSyncKey(), useAuth.getState().bootstrap()]).then(() => {
  AppRegistry.registerComponent('App', () => App);
  AppRegistry.runApplication('App', { rootTag: document.body });
});
