import { useRouter, type ErrorBoundaryProps } from 'expo-router';
import { Component, type ComponentType, type ReactElement } from 'react';

import { freezeCovered } from '@/platform/screen-freeze';

import { LayarGalat } from './LayarGalat';
import { Tombol } from './Tombol';

interface Isi {
  children: ReactElement;
}

interface BatasGalatProps extends Isi {
  /** Stands in the place of what couldn't be drawn. */
  Galat: ComponentType<ErrorBoundaryProps>;
}

/** Keeps a crash while drawing to the part that it surrounds. All else goes on, such as the header, the other screens and the sync. */
export class BatasGalat extends Component<BatasGalatProps, { galat: Error | null }> {
  override state = { galat: null };

  static getDerivedStateFromError(galat: Error) {
    return { galat };
  }

  readonly ulangi = () => new Promise<void>((selesai) => this.setState({ galat: null }, selesai));

  override render() {
    const { galat } = this.state;
    const { Galat, children } = this.props;
    return galat ? <Galat error={galat} retry={this.ulangi} /> : children;
  }
}

function GalatLayar(galat: ErrorBoundaryProps) {
  const router = useRouter();
  return (
    <LayarGalat {...galat}>
      {router.canGoBack() && <Tombol rupa="polos" label="Kembali" onPress={() => router.back()} />}
    </LayarGalat>
  );
}

/** The `screenLayout` of every stack of the signed-in app. */
export function layarStack({ children }: Isi): ReactElement {
  const layar = <BatasGalat Galat={GalatLayar}>{children}</BatasGalat>;
  return freezeCovered ? freezeCovered({ children: layar }) : layar;
}
