import { Stack } from 'expo-router';
import { memo } from 'react';

/** Titles the screen around it. A form that set new options each time it is drawn would redraw its whole stack as well. */
export const JudulLayar = memo(function JudulLayar({ judul }: { judul: string }) {
  return <Stack.Screen options={{ title: judul }} />;
});
