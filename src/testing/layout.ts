import { fireEvent, screen } from '@testing-library/react-native';
import type { ReactTestInstance } from 'react-test-renderer';

/** Tells a view its size, as the phone does after laying it out. */
export function layOut(view: ReactTestInstance, { width = 400, height = 100 } = {}): void {
  fireEvent(view, 'layout', { nativeEvent: { layout: { x: 0, y: 0, width, height } } });
}

/** A screen under a glass header shows its content only once that header has a height. */
export function layOutHeader(height = 120): void {
  layOut(screen.getByTestId('header-kaca'), { height });
}
