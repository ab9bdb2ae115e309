require('react-native-gesture-handler/jestSetup');
require('react-native-reanimated').setUpTests();
require('@shopify/flash-list/jestSetup');

// Its hooks must be there before a test that loads it with the router's test tools.
require('@testing-library/react-native');
