import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import type { CanPull, PullToRefreshProps } from './types';

/** In pixels: the spinner follows the finger at half its speed, and refreshes when it is let go this far down. */
const RELEASE_AT = 56;
const SPINNER = 36;

/** react-native-web's own control does nothing. This one watches the touches on the scroller inside it. */
export function PullToRefresh(props: PullToRefreshProps) {
  const { refreshing, onRefresh, progressViewOffset, color, background, children } = props;
  const frame = useRef<View>(null);
  const [pulled, setPulled] = useState(0);
  const release = useEffectEvent((distance: number) => {
    if (distance >= RELEASE_AT && !refreshing) onRefresh();
  });

  useEffect(() => {
    const scroller = (frame.current as unknown as HTMLElement).firstElementChild as HTMLElement;
    // Otherwise the browser takes the same pull for a reload of the page.
    scroller.style.overscrollBehaviorY = 'contain';
    let origin: Touch | undefined;
    let distance = 0;
    const follow = (to: number) => setPulled((distance = to));

    const listeners = {
      touchstart: ({ touches }: TouchEvent) => {
        origin = touches.length === 1 && scroller.scrollTop <= 0 ? touches[0] : undefined;
      },
      touchmove: ({ touches: [finger] }: TouchEvent) => {
        if (!origin || !finger) return;
        const down = finger.clientY - origin.clientY;
        const sideways = distance === 0 && Math.abs(finger.clientX - origin.clientX) > Math.abs(down);
        if (sideways || scroller.scrollTop > 0) origin = undefined;
        follow(origin ? Math.min(Math.max(down / 2, 0), 1.5 * RELEASE_AT) : 0);
      },
      touchend: () => {
        release(distance);
        follow(0);
      },
      touchcancel: () => follow(0),
    };
    const stop = new AbortController();
    for (const [type, listener] of Object.entries(listeners)) {
      scroller.addEventListener(type, listener as EventListener, { passive: true, signal: stop.signal });
    }
    return () => stop.abort();
  }, []);

  const shown = refreshing ? RELEASE_AT : pulled;
  const place = { top: progressViewOffset + shown - SPINNER, opacity: shown / RELEASE_AT, backgroundColor: background };
  return (
    <View ref={frame} style={styles.frame}>
      {children}
      {shown > 0 && (
        <View style={[styles.spinner, place]}>
          <ActivityIndicator color={color} animating={refreshing} hidesWhenStopped={false} />
        </View>
      )}
    </View>
  );
}

export const canPull: CanPull = () => navigator.maxTouchPoints > 0;

const styles = StyleSheet.create({
  frame: { flex: 1, overflow: 'hidden' },
  spinner: {
    position: 'absolute',
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: SPINNER,
    height: SPINNER,
    borderRadius: SPINNER / 2,
    boxShadow: '0 1px 4px rgba(0, 0, 0, 0.3)',
    pointerEvents: 'none',
  },
});
