require('react-native-gesture-handler/jestSetup');
require('react-native-reanimated').setUpTests();
require('@shopify/flash-list/jestSetup');

// A busy machine is slow with each screen, and a second isn't enough for it.
require('@testing-library/react-native').configure({ asyncUtilTimeout: 10_000 });
