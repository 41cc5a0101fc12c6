const { withAndroidManifest } = require('expo/config-plugins');

// Android 12 grants exact reminders under another name than its successors.
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    mod.modResults.manifest['uses-permission'].push({
      $: { 'android:name': 'android.permission.SCHEDULE_EXACT_ALARM', 'android:maxSdkVersion': '32' },
    });
    return mod;
  });
