declare namespace NodeJS {
  interface ProcessEnv {
    EXPO_PUBLIC_API_URL?: string;
    EXPO_PUBLIC_CDN_URL?: string;
    EXPO_PUBLIC_APP_ENV?: string;
  }
}
