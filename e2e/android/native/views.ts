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

/** The native side of React Native's renderer. It keeps the tree of views, and draws nothing. */
export class Views {
  roots: View[] = [];
  readonly #measured = new Set<number>();
  #onEvent: Callback = nothing;

  constructor(readonly engine: Engine) {
    const clone = (view: View, props: Props, children: View[]) =>
      new View(view.identity, { ...view.props, ...props }, [...children]);
    const measure = (_view: View, tell: Callback) => void tell(0, 0, SIZE.width, SIZE.height, 0, 0);

    engine.global.nativeFabricUIManager = nativeModule(engine, 'nativeFabricUIManager', {
      createNode: (tag: number, name: string, _root: number, props: Props, handle: unknown) =>
        new View({ tag, name, handle }, { ...props }),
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

  /** Tells new views their size, which some screens wait for. */
  #show(roots: View[]): void {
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
