import type { DateTimePicker } from './types';

let lastInput: HTMLInputElement | undefined;

/** A browser opens its picker beside an input, so an invisible one is laid over the field that was tapped. */
function open(attributes: Pick<HTMLInputElement, 'type' | 'value' | 'min' | 'max'>, onPick: (value: string) => void) {
  // Nothing tells that a picker was cancelled, so its input stays until the next one opens.
  lastInput?.remove();
  const input = Object.assign(document.createElement('input'), attributes, { tabIndex: -1, required: true });
  lastInput = input;
  const { left, top, width, height } = (document.activeElement ?? document.body).getBoundingClientRect();
  input.style.cssText = `position: fixed; left: ${left}px; top: ${top}px; width: ${width}px; height: ${height}px;
    box-sizing: border-box; opacity: 0; pointer-events: none`;
  input.ariaHidden = 'true';
  input.addEventListener('change', () => {
    // A typed date may lie outside the bounds.
    if (input.checkValidity()) onPick(input.value);
  });
  document.body.append(input);
  // The picker is placed by the input's layout, which must exist by then.
  input.getBoundingClientRect();
  input.showPicker();
}

export const dateTimePicker: DateTimePicker = {
  pickDay: ({ initial, min = '', max = '' }, onPick) => open({ type: 'date', value: initial, min, max }, onPick),
  pickTime: (initial, onPick) => open({ type: 'time', value: initial, min: '', max: '' }, onPick),
};
