import { StatusBar } from 'expo-status-bar';

import { useWarna } from './tema';

export function StatusBarTema() {
  return <StatusBar style={useWarna().statusBar} />;
}
