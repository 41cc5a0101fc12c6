import { Linking } from 'react-native';
import { apagar, baixar, pastaCache, tamanho } from '@/platform/arquivos';
import { instalar, temInstalador } from '@/platform/instalador';
import type { Oferta } from './oferta';

/** A failure whose sentence the user may read. */
export class ErroAtualizacao extends Error {}

export const formatarMB = (bytes: number) => `${Math.round(bytes / 1_048_576)} MB`;

type Progresso = (escritos: number, total: number) => void;

async function baixarPacote({ url, bytes }: Oferta, pacote: string, aoProgredir: Progresso, sinal: AbortSignal) {
  const progresso: Progresso = (escritos, total) => aoProgredir(escritos, total > 0 ? total : bytes);
  await baixar(url, pacote, { aoProgredir: progresso, sinal }).catch((erro: Error) => {
    throw /HTTP \d/.test(erro.message) ? new ErroAtualizacao('O servidor não entregou o arquivo.') : erro;
  });
  const obtidos = await tamanho(pacote);
  if (obtidos > 0 && (bytes === 0 || obtidos === bytes)) return;
  await apagar(pacote);
  throw new ErroAtualizacao('O download ficou incompleto. Tente de novo.');
}

/** Brings the package and opens Android's installer, or lets the phone's browser fetch it where there is none. */
export function baixarEInstalar(oferta: Oferta, aoProgredir: Progresso) {
  const aborto = new AbortController();
  const executar = async (): Promise<'instalador' | 'navegador'> => {
    if (!temInstalador()) {
      await Linking.openURL(oferta.url);
      return 'navegador';
    }
    const pacote = `${pastaCache}ZezozorUza-atualizacao-${oferta.build}.apk`;
    const jaBaixado = oferta.bytes > 0 && (await tamanho(pacote)) === oferta.bytes;
    if (!jaBaixado) await baixarPacote(oferta, pacote, aoProgredir, aborto.signal);
    if (aborto.signal.aborted) throw new Error('cancelado');
    await instalar(pacote);
    return 'instalador';
  };
  return { pronto: executar(), cancelar: () => aborto.abort() };
}
