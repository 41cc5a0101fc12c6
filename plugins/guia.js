const fs = require('node:fs');
const path = require('node:path');
const {
  AndroidConfig,
  withAndroidManifest,
  withAppBuildGradle,
  withDangerousMod,
  withGradleProperties,
  withProjectBuildGradle,
} = require('expo/config-plugins');

// What the turn-by-turn kit needs of the Android project. Without its key it is not linked, and nothing changes.

const MARCA = '// turn-by-turn kit';

const DO_APP = `
android { compileOptions { coreLibraryDesugaringEnabled true } }
dependencies { coreLibraryDesugaring 'com.android.tools:desugar_jdk_libs_nio:2.0.4' }
`;

/** The kit brings the map classes along: a second copy would clash, so the maps are compiled against the kit's. */
const doProjeto = (biblioteca) => `
subprojects { projeto ->
  projeto.configurations.configureEach { exclude group: 'com.google.android.gms', module: 'play-services-maps' }
  if (projeto.name == 'react-native-maps') {
    projeto.plugins.withId('com.android.library') { projeto.dependencies.add('implementation', '${biblioteca}') }
  }
}
`;

function bibliotecaDoKit() {
  const pasta = path.dirname(require.resolve('@googlemaps/react-native-navigation-sdk/package.json'));
  const gradle = fs.readFileSync(path.join(pasta, 'android/build.gradle'), 'utf8');
  return gradle.match(/com\.google\.android\.libraries\.navigation:navigation:[\d.]+/)[0];
}

const acrescentar = (trecho) => (mod) => {
  if (!mod.modResults.contents.includes(MARCA)) mod.modResults.contents += `\n${MARCA}${trecho}`;
  return mod;
};

function comJetifier(mod) {
  const key = 'android.enableJetifier';
  mod.modResults = [...mod.modResults.filter((item) => item.key !== key), { type: 'property', key, value: 'true' }];
  return mod;
}

/** The kit reads its markers' pictures from the app's assets. */
function copiarMarcadores(mod) {
  const { projectRoot, platformProjectRoot } = mod.modRequest;
  fs.cpSync(path.join(projectRoot, 'assets/mapa'), path.join(platformProjectRoot, 'app/src/main/assets'), {
    recursive: true,
  });
  return mod;
}

module.exports = (config) => {
  const chave = process.env.EXPO_PUBLIC_CHAVE_NAVEGACAO;
  if (!chave) return config;
  // Android has one key for the maps and the kit.
  withAndroidManifest(config, (mod) => {
    const app = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    AndroidConfig.Manifest.addMetaDataItemToMainApplication(app, 'com.google.android.geo.API_KEY', chave);
    return mod;
  });
  withGradleProperties(config, comJetifier);
  withAppBuildGradle(config, acrescentar(DO_APP));
  withProjectBuildGradle(config, acrescentar(doProjeto(bibliotecaDoKit())));
  return withDangerousMod(config, ['android', copiarMarcadores]);
};
