/** Lets the app draw and take taps before long work goes on. */
export function nextTask(): Promise<void> {
  return new Promise((resolve) => {
    // A browser holds back timers that follow one another. The phone's engine has only timers, and doesn't.
    if (typeof MessageChannel === 'undefined') {
      setTimeout(resolve, 0);
      return;
    }
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(null);
  });
}
