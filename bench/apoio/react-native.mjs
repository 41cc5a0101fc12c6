// The module runner takes an aliased package for a source file, and this one is CommonJS. Here Node itself loads it.
export * from 'react-native-web';
