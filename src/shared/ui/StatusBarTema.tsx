import { StatusBar } from '@/platform/status-bar';

import { useWarna } from './tema';

export function StatusBarTema() {
  const { statusBar, kanvas } = useWarna();
  return <StatusBar icons={statusBar} background={kanvas} />;
}
