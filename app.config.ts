import type { ExpoConfig } from 'expo/config';

// The maker's hosts. The browser version sets VELMORA_HK_ORIGIN, so that both sites are the one that serves it.
const sites = {
  hk: {
    app: process.env.VELMORA_HK_ORIGIN ?? 'https://hk.velmora.example',
    landing: process.env.VELMORA_HK_ORIGIN ?? 'https://www.velmora.example',
    list: `${process.env.VELMORA_HK_ORIGIN ?? 'https://www.velmora.example'}/servers.json`,
  },
  cn: {
    app: process.env.VELMORA_HK_ORIGIN ?? 'https://cn.velmora.example',
    landing: 'https://www.cn.velmora.example',
    list: 'https://www.cn.velmora.example/servers.json',
  },
};

const config: ExpoConfig = {
  name: 'Velmora',
  slug: 'velmora',
  version: '1.0.0',
  scheme: 'velmora',
  orientation: 'default',
  userInterfaceStyle: 'light',
  icon: './assets/images/icon.png',
  backgroundColor: '#F3F2F6',
  android: {
    package: 'com.velmora.app',
    adaptiveIcon: { foregroundImage: './assets/images/icon-foreground.png', backgroundColor: '#6828F3' },
    allowBackup: false,
    permissions: ['android.permission.POST_NOTIFICATIONS', 'android.permission.VIBRATE'],
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/images/icon.png' },
  plugins: [
    'expo-router',
    'expo-secure-store',
    'expo-localization',
    ['expo-splash-screen', { image: './assets/images/icon.png', imageWidth: 120, backgroundColor: '#FFFFFF' }],
  ],
  experiments: { typedRoutes: true, reactCompiler: true },
  extra: {
    sites,
    apiBaseUrl: process.env.VELMORA_API_BASE_URL ?? '',
    androidPush: process.env.VELMORA_ANDROID_PUSH ?? '',
  },
};

export default config;
