import { createElement, useId } from 'react';
import { StyleSheet, Text } from 'react-native';

import type { UseInputName } from './types';

/** TalkBack reads an input's own name only while the input is empty, but the text of another view that labels it always. */
export const useInputName: UseInputName = (name) => {
  const id = useId();
  if (!name) return { props: {}, label: null };
  return {
    props: { 'aria-labelledby': id },
    label: createElement(Text, { nativeID: id, style: styles.unseen }, name),
  };
};

// A swipe from control to control passes by what is wholly transparent.
const styles = StyleSheet.create({
  unseen: { position: 'absolute', width: 1, height: 1, opacity: 0, pointerEvents: 'none' },
});
