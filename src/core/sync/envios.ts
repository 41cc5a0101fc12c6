import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import type { Registro } from '@/core/db/linhas';
import { foiRecusado, naoExiste, SERVER_URL } from '@/core/session/api';
import { anexar, apagar, escreverBase64, pastaCache } from '@/platform/arquivos';
import { semRede } from '@/platform/rede';
import { chaveDeDescartado } from './anotacoes';
import { contaJaCriada } from './contaJaCriada';
import { separar } from './falhas';
import { confirmarRegistroEnviado, nomear } from './identidade';
import { idDoAparelho } from './lote';
import { type Entrada, ErroDaAlteracao, SO_NESTE_APARELHO } from './payload';
import { lerPayload } from './referencias';
import { lembrarSemNome } from './semNome';
import { ehCancelamento, type Trabalho } from './trabalho';
import { naVez } from './vez';

// Queued changes with a path of their own: each goes alone, in the order of the queue.

type Corpo = { ok?: boolean; id?: number; logo_url?: string; assinatura_imagem_url?: string };
type Envio = (trabalho: Trabalho, entrada: Entrada, dados: Registro, repetida: boolean) => Promise<unknown>;

const FORMULARIO = { headers: { 'Content-Type': 'multipart/form-data' } };

export async function enviarArquivo<Resposta>(
  { api }: Trabalho,
  caminho: string,
  { campo, uri, nome, tipo }: { campo: string; uri: string; nome: string; tipo: string },
  textos: Readonly<Record<string, unknown>> = {},
): Promise<Resposta> {
  const formulario = new FormData();
  await anexar(formulario, campo, uri, nome, tipo);
  for (const [chave, valor] of Object.entries(textos)) if (valor) formulario.append(chave, String(valor));
  return (await api.post<Resposta>(caminho, formulario, FORMULARIO)).data;
}

const absoluto = (endereco: string) => (endereco.startsWith('http') ? endereco : SERVER_URL + endereco);

/** The company's record on this phone shows the new image at once. */
async function trocarImagemDaEmpresa(bd: Banco, campo: 'logo_url' | 'assinatura_imagem_url', endereco: string | null) {
  const texto = await configGet(bd, 'empresa_config_cache');
  if (texto) await configSet(bd, 'empresa_config_cache', JSON.stringify({ ...lerPayload(texto), [campo]: endereco }));
}

const enviarLogo: Envio = async (trabalho, _entrada, { uri }) => {
  const arquivo = { campo: 'logo', uri: String(uri), nome: 'logo.jpg', tipo: 'image/jpeg' };
  const { logo_url = '' } = await enviarArquivo<Corpo>(trabalho, '/empresa/logo', arquivo);
  await trocarImagemDaEmpresa(trabalho.bd, 'logo_url', absoluto(logo_url));
};

const enviarAssinatura: Envio = async (trabalho, { id }, { remover, base64 }) => {
  const caminho = '/empresa/assinatura';
  let resposta: Corpo;
  if (remover === true) resposta = (await trabalho.api.post<Corpo>(caminho, { remover: true })).data;
  else {
    const uri = `${pastaCache}assinatura_sync_${id}.png`;
    await escreverBase64(uri, String(base64));
    const arquivo = { campo: 'assinatura', uri, nome: 'assinatura.png', tipo: 'image/png' };
    resposta = await enviarArquivo<Corpo>(trabalho, caminho, arquivo);
    await apagar(uri).catch(() => undefined);
  }
  const { assinatura_imagem_url: endereco } = resposta;
  await trocarImagemDaEmpresa(trabalho.bd, 'assinatura_imagem_url', endereco ? absoluto(endereco) : null);
};

const enviarConta: Envio = async (
  { bd, api },
  { id: alteracao, entidade_id: id, operacao },
  { _depois_de, ...dados },
  repetida,
) => {
  const caminho = `/contas-bancarias/${id}`;
  if (operacao === 'create') {
    // A creation that a screen has already tried keeps the key with which it left then.
    const client_uuid = dados.client_uuid ?? `${await idDoAparelho(bd)}:contas_bancarias:${alteracao}`;
    const criada = repetida && typeof _depois_de === 'number' && (await contaJaCriada(api, dados, _depois_de));
    const nome = criada || (await api.post<Corpo | null>('/contas-bancarias', { ...dados, client_uuid })).data?.id;
    if (nome) await bd.transacao((tx) => nomear(tx, 'contas_bancarias', id, Number(nome)));
    else await lembrarSemNome(bd, 'contas_bancarias', id, dados);
  } else if (operacao === 'delete')
    await api.delete(caminho).catch((erro: unknown) => {
      if (!naoExiste(erro)) throw erro;
    });
  else if (Object.keys(dados).every((chave) => chave === 'id' || chave === 'padrao') && dados.padrao === true)
    await api.post(`${caminho}/padrao`);
  else await api.put(caminho, { ...dados, id });
};

const ENVIOS: Readonly<Record<string, Envio>> = {
  empresa_config: ({ api }, _entrada, dados) => api.put('/empresa', dados),
  pdf_layout_config: ({ api }, _entrada, dados) => api.put('/empresa/pdf-layout-config', dados),
  empresa_logo: enviarLogo,
  empresa_assinatura: enviarAssinatura,
  contas_bancarias: enviarConta,
};

/** Notes a failed attempt. What the service refuses waits for the user; all else is tried again. */
export async function registrarFalhaEnvio(bd: Banco, id: number, erro: unknown): Promise<void> {
  const resposta = isAxiosError<{ message?: string; erro?: string } | undefined>(erro) ? erro.response : undefined;
  const { status = 0, data } = resposta ?? {};
  const motivo = foiRecusado(erro)
    ? (data?.message ?? data?.erro ?? `Recusado pelo servidor (${status})`).slice(0, 300)
    : null;
  await bd.runAsync(
    `UPDATE sync_queue SET tentativas = tentativas + 1, erro_msg = coalesce(?, erro_msg),
       falha_permanente = coalesce(falha_permanente, 0) OR ? IS NOT NULL WHERE id = ?`,
    [motivo, motivo, id],
  );
}

/** A refused token ends the session: nothing more may be sent, and the changes stay as they are. */
export function pararSeSemSessao(erro: unknown): void {
  if (ehCancelamento(erro) || (isAxiosError(erro) && erro.response?.status === 401)) throw erro;
}

/** Sends the waiting changes of one kind, each on its own, in the order of the queue. */
export async function enviarFila(
  bd: Banco,
  entidade: string,
  enviar: (entrada: Entrada, repetida: boolean) => Promise<unknown>,
  aoFalhar: (entrada: Entrada, erro: unknown) => Promise<unknown>,
): Promise<void> {
  const fila = await bd.getAllAsync<{ id: number }>('SELECT id FROM sync_queue WHERE entidade = ? ORDER BY id', [
    entidade,
  ]);
  const enviarUma = async (id: number) => {
    const isolado = await semRede();
    const saiuAntes = await bd.getFirstAsync('SELECT 1 FROM sync_queue WHERE id = ? AND enviado = 1', [id]);
    // By now an earlier change may have named the record, and the user may hold this one back. It never overtakes an
    // earlier one of its record that still waits: the older values would arrive last.
    // From here on it counts as sent: nobody may alter or withdraw it.
    const entrada = await bd.getFirstAsync<Entrada>(
      `UPDATE sync_queue AS f SET enviado = 1
       WHERE id = ? AND coalesce(falha_permanente, 0) = 0 AND NOT EXISTS (
         SELECT 1 FROM sync_queue WHERE entidade = f.entidade AND entidade_id = f.entidade_id AND id < f.id
           AND coalesce(falha_permanente, 0) = 0)
       RETURNING id, entidade, entidade_id, operacao, payload`,
      [id],
    );
    if (!entrada) return;
    const naoChegou = () => bd.runAsync('UPDATE sync_queue SET enviado = 0 WHERE id = ?', [id]);
    try {
      await enviar(entrada, saiuAntes !== null);
      await naoChegou(); // one that is still here has to wait
    } catch (erro) {
      pararSeSemSessao(erro);
      if (!isAxiosError(erro) || foiRecusado(erro) || (isolado && !saiuAntes)) await naoChegou();
      if (erro instanceof ErroDaAlteracao) await separar(bd, id, erro.message);
      else await aoFalhar(entrada, erro);
    }
  };
  for (const { id } of fila) await naVez(entidade, () => enviarUma(id));
}

export async function enviarSozinhas(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  for (const [entidade, enviar] of Object.entries(ENVIOS))
    await enviarFila(
      bd,
      entidade,
      async (entrada, repetida) => {
        if (entrada.entidade_id >= 0 || entrada.operacao === 'create')
          await enviar(trabalho, entrada, lerPayload(entrada.payload), repetida);
        else if (!(await configGet(bd, chaveDeDescartado(entidade, entrada.entidade_id))))
          return; // it awaits its name
        else if (entrada.operacao !== 'delete') throw new ErroDaAlteracao(SO_NESTE_APARELHO);
        await bd.transacao(async (tx) => {
          const [linha] = await tx.getAllAsync<{ entidade_id: number }>(
            'DELETE FROM sync_queue WHERE id = ? RETURNING entidade_id',
            [entrada.id],
          );
          if (linha) await confirmarRegistroEnviado(tx, entidade, linha.entidade_id);
        });
      },
      ({ id }, erro) => registrarFalhaEnvio(bd, id, erro),
    );
}
