/** Stands in the place of `@testing-library/react-native`, and sets it up for tests on a real database and server. */

// Many tests end while their screen still reads. Until that screen is taken down, React would miss an `act` around each answer.
const askForAct = (flag) => () => void (globalThis.IS_REACT_ACT_ENVIRONMENT = flag);
beforeEach(askForAct(true));
afterEach(askForAct(false));

// The library takes the screens down in a hook of its own, which has to come after the one above.
const library = require('../../node_modules/@testing-library/react-native');

// A busy machine is slow with each screen, and a second isn't enough for it.
library.configure({ asyncUtilTimeout: 10_000 });
module.exports = library;
