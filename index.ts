// The random source comes first: whatever loads after it may make ids.
import '@/platform/crypto/install';
import 'expo-router/entry';
