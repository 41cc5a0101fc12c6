import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { inserir } from '@/core/db/linhas';
import { useAppStore } from '@/core/session/estado';
import { novaChave } from '@/platform/chave';
import { buscarOs } from '../linhas';
import { guardarFotoAtendimento } from './arquivos';
import type { FotoOs } from './registros';

/** Oldest first. */
export const listarFotos = (bd: Banco, osId: number) =>
  bd.getAllAsync<FotoOs>('SELECT * FROM os_fotos WHERE os_id = ? AND _deleted = 0 ORDER BY criado_em, id', [osId]);

type Conta = { id: number; empresa_id: number };

/** Keeps a copy of a picture and records it, as long as the account that took it is still signed in. */
export function guardarFoto(bd: Banco, conta: Conta, osId: number, uri: string, categoria: string) {
  const criado_em = agoraISO();
  const contaValida = () => {
    const { user } = useAppStore.getState();
    return user?.id === conta.id && user.empresa_id === conta.empresa_id;
  };
  const registrar = (copia: string) =>
    bd.transacao(async (tx) => {
      if (!contaValida()) throw new Error('A conta mudou. Abra novamente o atendimento.');
      if (!(await buscarOs(tx, osId))) throw new Error('Atendimento indisponível neste aparelho.');
      return inserir(tx, 'os_fotos', {
        os_id: osId,
        uri: copia,
        categoria,
        legenda: '',
        enviada: 0,
        criado_em,
        _dirty: 1,
      });
    });
  const foto = { uri, empresaId: conta.empresa_id, usuarioId: conta.id, osId, chave: novaChave() };
  return guardarFotoAtendimento(foto, registrar, contaValida);
}
