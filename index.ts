// The random source comes first: whatever loads after it may make ids.
import '@/platform/crypto/install';
// Its time begins when it's loaded.
import '@/shared/monitoring/boot-clock';
// The phone may start the app only for a run of the background task, and then no screen ever loads.
import '@/start/background-task';
// It must listen to the browser's history before the router does.
import '@/platform/history/install';
import 'expo-router/entry';
