import type { View, Views } from '../native/views';

/** Of a stack only the top screen is seen, and of a hidden view nothing. */
function shown(views: View[]): View[] {
  return views.flatMap((view) => {
    if (view.props.display === 'none') return [];
    const children = view.identity.name === 'RNSScreenStack' ? view.children.slice(-1) : view.children;
    return [view, ...shown(children)];
  });
}

const textOf = (view: View): string => (view.props.text as string | undefined) ?? view.children.map(textOf).join('');

/** A no-break space reads like any other. */
const textsIn = (views: View[]) =>
  shown(views)
    .filter(({ identity }) => identity.name === 'RCTText')
    .map((view) => textOf(view).replaceAll('\u00A0', ' '));

export type Name = string | RegExp;

const matches = (name: Name, text: unknown) =>
  typeof text === 'string' && (typeof name === 'string' ? text === name : name.test(text));

function isNamed(view: View, name: Name): boolean {
  const { accessibilityLabel, placeholder } = view.props;
  return [accessibilityLabel, placeholder, ...textsIn([view])].some((text) => matches(name, text));
}

const isDisabled = ({ props }: View) => (props.accessibilityState as { disabled?: boolean } | undefined)?.disabled;

export type Until = <Found>(what: string, find: () => Found) => Promise<NonNullable<Found>>;

/** What a person sees and does. Each step waits until it can be done; of several views that fit, it takes the topmost. */
export function screenOf(views: Views, until: Until) {
  const last = (fits: (view: View) => unknown) => shown(views.roots).filter(fits).at(-1);
  const texts = () => textsIn(views.roots);
  let edits = 0;

  return {
    texts,
    async see(name: Name): Promise<void> {
      await until(`the text ${String(name)}`, () => texts().some((text) => matches(name, text)));
    },
    /** Waits for a button that says this to a screen reader. */
    async seeButton(name: Name): Promise<void> {
      await until(`the button ${String(name)}`, () => last((view) => view.props.onClick && isNamed(view, name)));
    },
    async press(name: Name): Promise<void> {
      const fits = (view: View) => view.props.onClick && !isDisabled(view) && isNamed(view, name);
      views.fire(await until(`the button ${String(name)}`, () => last(fits)), 'topClick');
    },
    async type(name: Name, text: string): Promise<void> {
      const fits = (view: View) => view.identity.name === 'AndroidTextInput' && isNamed(view, name);
      const field = await until(`the field ${String(name)}`, () => last(fits));
      views.fire(field, 'topChange', { text, eventCount: ++edits });
      await until(`${text} in the field ${String(name)}`, () => last(fits)?.props.text === text);
    },
  };
}
