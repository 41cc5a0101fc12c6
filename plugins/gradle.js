const { withAppBuildGradle, withGradleProperties } = require('expo/config-plugins');

/** The template's memory ends release builds of this size. */
const MEMORIA = { key: 'org.gradle.jvmargs', value: '-Xmx4096m -XX:MaxMetaspaceSize=1024m' };

/**
 * The template signs releases with a key that everybody has. Ours comes from the settings at each build and stands in
 * no file; without it a release stays unsigned, and no phone takes it.
 */
const ASSINATURA = `
// The key that signs releases
def chaveiro = System.getenv('ANDROID_KEYSTORE')
if (chaveiro) {
  android.signingConfigs.create('release') {
    storeFile file(chaveiro)
    storePassword System.getenv('ANDROID_KEYSTORE_PASSWORD')
    keyAlias System.getenv('ANDROID_KEY_ALIAS')
    keyPassword System.getenv('ANDROID_KEYSTORE_PASSWORD')
  }
}
android.buildTypes.release.signingConfig = chaveiro ? android.signingConfigs.release : null
`;

module.exports = (config) => {
  withGradleProperties(config, (mod) => {
    mod.modResults = [...mod.modResults.filter(({ key }) => key !== MEMORIA.key), { type: 'property', ...MEMORIA }];
    return mod;
  });
  return withAppBuildGradle(config, (mod) => {
    mod.modResults.contents += ASSINATURA;
    return mod;
  });
};
