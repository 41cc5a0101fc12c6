import { BackHandler } from 'react-native';

/** Until the answer is called, the phone's back key does this and nothing else. */
export function ouvirVoltar(acao: () => void): () => void {
  const ouvinte = BackHandler.addEventListener('hardwareBackPress', () => {
    acao();
    return true;
  });
  return () => ouvinte.remove();
}

/** The same for a window over the screen, while it is open. The phone's windows see to that themselves. */
export function ouvirVoltarNaJanela(_acao: () => void): () => void {
  return () => undefined;
}

/** What "back" does when no screen has a way of its own. The phone's navigators see to that themselves. */
export function definirVoltaPadrao(_voltar: () => boolean): void {}
