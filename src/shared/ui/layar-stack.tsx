import { useRouter } from 'expo-router';
import { Component, type ReactElement } from 'react';

import { freezeCovered } from '@/platform/screen-freeze';

import { LayarGalat } from './LayarGalat';
import { Tombol } from './Tombol';

interface Isi {
  children: ReactElement;
}

/** Keeps a crash while drawing to its own screen. The header, the other screens and the sync go on. */
class BatasGalat extends Component<Isi, { galat: Error | null }> {
  override state = { galat: null };

  static getDerivedStateFromError(galat: Error) {
    return { galat };
  }

  readonly ulangi = () => new Promise<void>((selesai) => this.setState({ galat: null }, selesai));

  override render() {
    const { galat } = this.state;
    return galat ? <GalatLayar error={galat} retry={this.ulangi} /> : this.props.children;
  }
}

function GalatLayar(galat: { error: Error; retry: () => Promise<void> }) {
  const router = useRouter();
  return (
    <LayarGalat {...galat}>
      {router.canGoBack() && <Tombol rupa="polos" label="Kembali" onPress={() => router.back()} />}
    </LayarGalat>
  );
}

/** The `screenLayout` of every stack of the signed-in app. */
export function layarStack({ children }: Isi): ReactElement {
  const layar = <BatasGalat>{children}</BatasGalat>;
  return freezeCovered ? freezeCovered({ children: layar }) : layar;
}
