// The turn-by-turn kit is linked only into a build that has its key (see plugins/guia.js).
module.exports = {
  dependencies: process.env.EXPO_PUBLIC_CHAVE_NAVEGACAO
    ? {}
    : { '@googlemaps/react-native-navigation-sdk': { platforms: { android: null, ios: null } } },
};
