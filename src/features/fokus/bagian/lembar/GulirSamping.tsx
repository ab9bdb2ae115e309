import { use, type ComponentProps } from 'react';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';

import { GulirSamping as Gulir } from '@/shared/ui/GulirSamping';
import { useGeserBersama } from '@/shared/ui/sheet/use-geser-bersama';

import { KonteksLembarAntrean } from './konteks';

type Props = ComponentProps<typeof Gulir>;

/** A sideways row that also works inside the queue's sheet, where its swipes aren't taken for a drag. */
export function GulirSamping(props: Props) {
  const lembar = use(KonteksLembarAntrean);
  return lembar ? <GulirDiLembar {...props} tarikan={lembar.tarikan} /> : <Gulir {...props} />;
}

function GulirDiLembar({ tarikan, ...props }: Props & { tarikan: PanGesture }) {
  return (
    <GestureDetector gesture={useGeserBersama(tarikan, 'gulir-samping')}>
      <Gulir {...props} />
    </GestureDetector>
  );
}
