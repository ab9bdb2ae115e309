import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';

import { useGrabberElement } from '@/platform/sheet';

import { useWarna } from '../tema';

/** The bar at the top. It only takes the drag itself when the rest of the sheet doesn't. */
export function Grabber({ pan }: { pan: PanGesture | null }) {
  const palet = useWarna();
  const area = useRef<View>(null);
  useGrabberElement(area);
  const grabber = (
    <View ref={area} style={gaya.area}>
      <View style={[gaya.batang, { backgroundColor: palet.kontrol }]} />
    </View>
  );
  return pan ? <GestureDetector gesture={pan}>{grabber}</GestureDetector> : grabber;
}

const gaya = StyleSheet.create({
  area: { alignItems: 'center', paddingVertical: 8, paddingHorizontal: 16 },
  batang: { width: 40, height: 4, borderRadius: 2 },
});
