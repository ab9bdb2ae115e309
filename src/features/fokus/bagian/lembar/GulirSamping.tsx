import { use, useMemo, type ComponentProps } from 'react';
import { Gesture, GestureDetector, type PanGesture } from 'react-native-gesture-handler';

import { GulirSamping as Gulir } from '@/shared/ui/GulirSamping';

import { KonteksLembarAntrean } from './konteks';

type Props = ComponentProps<typeof Gulir>;

/** A sideways row that also works inside the queue's sheet, where its swipes aren't taken for a drag. */
export function GulirSamping(props: Props) {
  const lembar = use(KonteksLembarAntrean);
  return lembar ? <GulirDiLembar {...props} tarikan={lembar.tarikan} /> : <Gulir {...props} />;
}

function GulirDiLembar({ tarikan, ...props }: Props & { tarikan: PanGesture }) {
  const samping = useMemo(() => Gesture.Native().simultaneousWithExternalGesture(tarikan), [tarikan]);
  return (
    <GestureDetector gesture={samping}>
      <Gulir {...props} />
    </GestureDetector>
  );
}
