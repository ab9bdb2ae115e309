// After the page has what it needs itself: the service worker fetches all files of the app.
addEventListener('load', () => navigator.serviceWorker?.register('/sw.js'));
