declare global {
  interface Window {
    probe: {
      /** Subscriptions begun less those ended, in both databases. */
      listeners: number;
      /** The lengths of the tasks over 50 ms, since it was last emptied. */
      longTasks: number[];
      /** When the mouse was last released or a key pressed, by the machine's clock. */
      pressedAt: number;
      /** The props of the components that take a prop of this name. One that has rendered again has another object. */
      propsWith<Props>(name: string): Props[];
      /** Those of each row of a planner, by the id of its work day. */
      rows(): Map<string, { workDay: { queryDate: string; startDate?: string } }>;
      /** The same for the bubbles of a chat, by the id of their message. */
      bubbles(): Map<string, { message: { readBy?: string[] } }>;
      /** Resolves to the time of the first frame that shows what the test asks for. */
      painted(test: () => boolean): Promise<number>;
    };
  }
}

/** Runs in the page before the app. A text, since the compiler would put helpers of its own into a function. */
export const PROBE = String.raw`
  const probe = (window.probe = { listeners: 0, longTasks: [], pressedAt: 0 });
  new PerformanceObserver((list) => probe.longTasks.push(...list.getEntries().map((task) => task.duration)))
    .observe({ type: 'longtask' });
  for (const type of ['pointerup', 'keydown']) addEventListener(type, () => (probe.pressedAt = Date.now()), true);

  const count = (body) => {
    const times = (pattern) => String(body).match(pattern)?.length ?? 0;
    probe.listeners += times(/"a":"q"|addTarget/g) - times(/"a":"n"|removeTarget/g);
  };
  for (const { prototype } of [WebSocket, XMLHttpRequest]) {
    const { send } = prototype;
    prototype.send = function (body) {
      count(body);
      return send.call(this, body);
    };
  }
  window.Request = class extends Request {
    constructor(source, options) {
      super(source, options);
      count(options?.body);
    }
  };

  probe.propsWith = (name) => {
    const root = document.getElementById('root');
    const found = [];
    const visit = (first) => {
      for (let fiber = first; fiber; fiber = fiber.sibling) {
        const props = fiber.memoizedProps;
        if (typeof fiber.type === 'function' && props && name in props) found.push(props);
        else visit(fiber.child);
      }
    };
    visit(root[Object.keys(root).find((key) => key.startsWith('__reactContainer'))].stateNode.current);
    return found;
  };
  probe.rows = () => new Map(probe.propsWith('hasJobAccess').map((props) => [props.workDay.id, props]));
  probe.bubbles = () => new Map(probe.propsWith('actions').map((props) => [props.message.id, props]));
  probe.painted = (test) =>
    new Promise((resolve) => {
      const look = () => (test() ? setTimeout(() => resolve(Date.now())) : requestAnimationFrame(look));
      requestAnimationFrame(look);
    });
`;
