import type { Callback, Engine } from '../support/engine';
import { nativeModule, nothing } from './fake';
import { INSETS, WINDOW } from './react-native';

type Props = Record<string, unknown>;

/** One version of a native view. React makes a new one for each change. */
export class View {
  /** Worklets knows a native object by this member, and then doesn't try to copy it. */
  readonly REANIMATED_MAGIC_KEY = true;

  constructor(
    readonly identity: { tag: number; name: string; handle: unknown },
    readonly props: Props,
    readonly children: View[] = [],
  ) {}
}

/** Nothing is laid out: every view that asks is told this size. */
const SIZE = { x: 0, y: 0, width: WINDOW.width, height: 56 };

const withAllBelow = (views: View[]): View[] => views.flatMap((view) => [view, ...withAllBelow(view.children)]);

/** On a phone, a view that cuts its content off at round corners draws none of it once a border has lost its width. */
const goesBlank = (before: Props, change: Props) =>
  before.overflow === 'hidden' &&
  Object.keys({ ...before, ...change }).some((name) => /^border.*Radius$/.test(name)) &&
  Object.entries(change).some(([name, value]) => /^border.*Width$/.test(name) && value === null && before[name]);

/**
 * On a phone, the content of a plain view stands in the view above it, unless it has one of these. So all of that content
 * moves when the first one comes, or the last one goes.
 */
const HOLDS =
  /^(accessible:true|collapsable:false|display:none|elevation:[1-9]|importantForAccessibility:[ny]|nativeID:|on(?!Layout)\w+:true|opacity:0|overflow:(hidden|scroll)|pointerEvents:(none|box-only)|transform:|zIndex:)/;
/** These show something, and leave the content where it is. A phone has no view at all for one with neither. */
const SHOWS = /^(backgroundColor:(?!0$)|border\w*Width:|boxShadow:|focusable:true|testID:)/;
const hasOne = (kinds: RegExp[], props: Props) =>
  Object.entries(props).some(
    ([name, value]) => (value ?? null) !== null && kinds.some((kind) => kind.test(`${name}:${String(value)}`)),
  );
const isLeftOut = (props: Props) => !hasOne([HOLDS, SHOWS], props);

/** Once a phone adds the view, it is told only of what has changed: the round corners that it had before are gone. */
const losesCorners = (before: Props, change: Props) =>
  isLeftOut(before) &&
  !isLeftOut({ ...before, ...change }) &&
  Object.keys(before).some((name) => /^border.*Radius$/.test(name) && before[name] && !(name in change));

/** A busy phone may draw what has changed in this time all at once. */
const BUSY_MS = 1000;

/** A phone takes the typeface off an input's letters only where the input names all of it. */
const keepsTypeface = ({ fontFamily, fontStyle, fontWeight }: Props) => fontFamily && !(fontStyle && fontWeight);

/** The native side of React Native's renderer. It keeps the tree of views, and draws nothing. */
export class Views {
  roots: View[] = [];
  readonly #measured = new Set<number>();
  /** The views whose content has moved, and when. */
  readonly #moved = new Map<number, number>();
  #onEvent: Callback = nothing;

  constructor(readonly engine: Engine) {
    const clone = (view: View, props: Props, children: View[]) => {
      if (goesBlank(view.props, props)) engine.report(`A view goes blank: ${JSON.stringify(props)}`);
      const after = { ...view.props, ...props };
      if (view.identity.name === 'RCTView') {
        if (losesCorners(view.props, props)) {
          engine.report(`A view loses its round corners: ${JSON.stringify(view.props)}`);
        }
        const moves = view.children.length > 0 && hasOne([HOLDS], view.props) !== hasOne([HOLDS], after);
        if (moves) this.#moved.set(view.identity.tag, performance.now());
      }
      return new View(view.identity, after, [...children]);
    };
    const measure = (_view: View, tell: Callback) => void tell(0, 0, SIZE.width, SIZE.height, 0, 0);

    engine.global.nativeFabricUIManager = nativeModule(engine, 'nativeFabricUIManager', {
      createNode: (tag: number, name: string, _root: number, props: Props, handle: unknown) => {
        if (name === 'AndroidTextInput' && keepsTypeface(props)) {
          engine.report(`An input's letters keep a typeface of their own: ${JSON.stringify(props)}`);
        }
        return new View({ tag, name, handle }, { ...props });
      },
      cloneNodeWithNewChildren: (view: View) => clone(view, {}, []),
      cloneNodeWithNewProps: (view: View, props: Props) => clone(view, props, view.children),
      cloneNodeWithNewChildrenAndProps: (view: View, props: Props) => clone(view, props, []),
      createChildSet: () => [],
      appendChild: (parent: View, child: View) => void parent.children.push(child),
      appendChildToSet: (set: View[], child: View) => void set.push(child),
      completeRoot: (_root: number, set: View[]) => this.#show(set),
      registerEventHandler: (handler: Callback) => void (this.#onEvent = handler),
      measure,
      measureInWindow: measure,
      measureLayout: (view: View, _relative: View, _onFailure: Callback, tell: Callback) => measure(view, tell),
      dispatchCommand: nothing,
      sendAccessibilityEvent: nothing,
      configureNextLayoutAnimation: nothing,
      setIsJSResponder: nothing,
      unstable_DefaultEventPriority: 0,
      unstable_DiscreteEventPriority: 1,
      unstable_ContinuousEventPriority: 2,
      unstable_IdleEventPriority: 3,
      unstable_getCurrentEventPriority: () => 0,
    });
  }

  fire({ identity: { handle, tag } }: View, event: string, payload: object = {}): void {
    this.engine.call(this.#onEvent, handle, event, { target: tag, ...payload });
  }

  /** Android holds all views of a closing screen where they are. The app ends if one is to move then. */
  #watchClosing(roots: View[]): void {
    const screens = (all: View[]) => withAllBelow(all).filter(({ identity }) => identity.name === 'RNSScreen');
    const open = new Set(screens(roots).map(({ identity }) => identity.tag));
    const closing = screens(this.roots).filter(({ identity }) => !open.has(identity.tag));
    for (const { identity, props } of withAllBelow(closing)) {
      if (performance.now() - (this.#moved.get(identity.tag) ?? -Infinity) > BUSY_MS) continue;
      this.engine.report(`A screen closes while the content of a view moves: ${JSON.stringify(props)}`);
    }
  }

  /** Tells new views their size, which some screens wait for. */
  #show(roots: View[]): void {
    this.#watchClosing(roots);
    this.roots = roots;
    for (const view of withAllBelow(roots)) {
      const { tag, name } = view.identity;
      const isSafeArea = name === 'RNCSafeAreaProvider';
      if (!(isSafeArea || view.props.onLayout) || this.#measured.has(tag)) continue;
      this.#measured.add(tag);
      setImmediate(() => {
        if (isSafeArea) this.fire(view, 'topInsetsChange', { insets: INSETS, frame: WINDOW });
        else this.fire(view, 'topLayout', { layout: SIZE });
      });
    }
  }
}
