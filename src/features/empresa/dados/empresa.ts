import type { Banco } from '@/core/db/banco';
import { PASTA_DE_IMAGENS } from '@/core/db/conexao';
import { configSet } from '@/core/db/config';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import type { Registro } from '@/core/db/linhas';
import { api } from '@/core/session/api';
import { semResposta } from '@/core/session/recusa';
import { acompanharNome, empresaGuardada, setEmpresaCache } from '@/core/sync/chegada/empresa';
import { type Destino, enviarOuEnfileirar } from '@/core/sync/envio/envioDireto';
import { enviarArquivo } from '@/core/sync/envio/envios';
import { naVez, vigiarEnvios } from '@/core/sync/envio/vez';
import { lerPayload } from '@/core/sync/nomes/referencias';
import { type Trabalho, trabalhoDaSessao } from '@/core/sync/trabalho';
import { escreverBase64 } from '@/platform/arquivos';
import type { TipoPessoa } from '@/ui/textos/mascaras';
import { enviarSobreAtual } from './envio';
import {
  CAMPOS_EDITAVEIS,
  type CampoDeImagem,
  type Edicoes,
  EMPRESA_VAZIA,
  type Empresa,
  enderecoNovo,
  normalizeEmpresa,
} from './registro';

const ENTIDADES = ['empresa_config', 'empresa_logo', 'empresa_assinatura'] as const;
type Entidade = (typeof ENTIDADES)[number];
/** The defaults of quotes wait as `empresa_config` too, under another id. */
const NA_FILA = 'sync_queue WHERE entidade = ? AND entidade_id = 1';

async function aEnviar(bd: Banco, entidade: Entidade): Promise<Registro | null> {
  const entrada = await bd.getFirstAsync<{ payload: string }>(
    `SELECT payload FROM ${NA_FILA} ORDER BY id DESC LIMIT 1`,
    [entidade],
  );
  return entrada && lerPayload(entrada.payload);
}

export const hasPendingEmpresaSync = async (bd: Banco) =>
  (await Promise.all(ENTIDADES.map((entidade) => aEnviar(bd, entidade)))).some(Boolean);

/** What this phone knows of the company. A pull may have put older values over a save that still waits. */
async function lerGuardada(bd: Banco): Promise<Partial<Empresa>> {
  const logo = await aEnviar(bd, 'empresa_logo');
  const assinatura = await aEnviar(bd, 'empresa_assinatura');
  return normalizeEmpresa({
    ...(await empresaGuardada(bd)),
    ...(await aEnviar(bd, 'empresa_config')),
    ...(logo && { logo_url: logo.uri }),
    ...(assinatura && {
      assinatura_imagem_url: assinatura.remover ? null : `data:image/png;base64,${assinatura.base64}`,
    }),
  });
}

export const lerEmpresa = async (bd: Banco): Promise<Empresa> => ({ ...EMPRESA_VAZIA, ...(await lerGuardada(bd)) });

/** Stores the service's record, as long as it `aindaServe` and nothing newer waits here or has left meanwhile. */
export async function buscarEmpresa(aindaServe = () => true): Promise<void> {
  const { bd, api } = await trabalhoDaSessao();
  const vigias = ENTIDADES.map(vigiarEnvios);
  const { data } = await api.get<Registro & Partial<Record<CampoDeImagem, string | null>>>('/empresa');
  const guardarPadrao = (chave: string) => data[chave] && configSet(bd, chave, String(data[chave]));
  await guardarPadrao('orc_padrao_escopo_inclui');
  await guardarPadrao('orc_padrao_escopo_nao_inclui');
  if (!aindaServe()) return;
  const meiosNaFila = await bd.getFirstAsync(
    "SELECT 1 FROM sync_queue WHERE entidade = 'empresa_config' AND entidade_id = 0",
  );
  const [cruzouDados, ...imagens] = vigias.map((cruzou) => cruzou());
  if (cruzouDados) return;
  if (!meiosNaFila) await guardarPadrao('orc_padrao_meios_pagamento');
  const { logo_url, assinatura_imagem_url, ...textos } = normalizeEmpresa(data);
  const enderecos = { logo_url: enderecoNovo(logo_url), assinatura_imagem_url: enderecoNovo(assinatura_imagem_url) };
  await setEmpresaCache(bd, imagens.some(Boolean) ? textos : { ...textos, ...enderecos });
}

/** Of each kind only the newest change waits. */
const enviar = <Resposta>(
  entidade: Entidade,
  payload: Registro,
  pedir: (trabalho: Trabalho) => Promise<Resposta>,
  aoAceitar?: (tx: Banco, resposta: Resposta) => Promise<unknown>,
  podeEsperar = semResposta,
) =>
  enviarOuEnfileirar({
    entidade,
    enviar: pedir,
    podeEsperar,
    gravar: (tx) => tx.runAsync(`DELETE FROM ${NA_FILA}`, [entidade]),
    aoAceitar,
    enfileirar: (tx) => enqueueSync(tx, entidade, 1, 'update', payload),
  });

/** A change of person type writes these by itself: they are no sign that the record was ever read. */
const DO_TIPO = ['nome_fantasia', 'razao_social', 'cnpj'];

/** The record with these edits. One that was never read is fetched first: saving it would blank all other fields. */
export async function comEdicoes(edicoes: Edicoes): Promise<Empresa> {
  const { bd } = await trabalhoDaSessao();
  const guardada = await lerGuardada(bd);
  if (!CAMPOS_EDITAVEIS.some((campo) => campo in guardada && !DO_TIPO.includes(campo))) await buscarEmpresa();
  return { ...(await lerEmpresa(bd)), ...edicoes };
}

/** Without blanks around what was typed: papers and messages put the company's name into sentences. */
const editaveis = (empresa: Partial<Empresa>): Edicoes =>
  Object.fromEntries(CAMPOS_EDITAVEIS.flatMap((campo) => (campo in empresa ? [[campo, empresa[campo]?.trim()]] : [])));

/**
 * Saves what the user typed, with what belongs to it. Until it has left, the queue holds only that, since this phone may
 * not even know the rest; the service gets it over its own record.
 */
export async function salvarEmpresa(edicoes: Edicoes): Promise<Destino> {
  const { bd } = await trabalhoDaSessao();
  const conhecida = editaveis(await lerGuardada(bd));
  const outros = Object.fromEntries(Object.entries(conhecida).filter(([campo]) => !(campo in edicoes)));
  // What an earlier save left in the queue goes along: this one takes its place.
  const mudancas = {
    ...(await aEnviar(bd, 'empresa_config')),
    ...soMudados('empresa_config', { ...conhecida, ...editaveis(edicoes) }, outros),
  };
  await setEmpresaCache(bd, mudancas);
  const destino = await enviar(
    'empresa_config',
    mudancas,
    (trabalho) => enviarSobreAtual(trabalho, mudancas),
    (tx, enviada) => setEmpresaCache(tx, enviada),
  );
  const { nome_fantasia, razao_social } = await lerEmpresa(bd);
  await acompanharNome(nome_fantasia || razao_social);
  return destino;
}

export type NovoTipo = { tipo: TipoPessoa; documento: string; nome: string; fantasia: string };

/** Needs the network. Gives the fields that it changed. */
export async function alterarTipo({ tipo, documento, nome, fantasia }: NovoTipo): Promise<Edicoes> {
  const { bd, api } = await trabalhoDaSessao();
  const pj = tipo === 'pj';
  const nomes = { razao_social: nome.trim(), nome_fantasia: pj ? fantasia.trim() : '' };
  const salvos = { ...nomes, cnpj: pj ? documento : '' };
  const campos = { tipo_pessoa: tipo, documento, ...salvos };
  await naVez('empresa_config', async () => {
    await api.post('/empresa/tipo', {
      tipo_pessoa: tipo,
      documento,
      ...nomes,
      nome_fantasia: nomes.nome_fantasia || null,
    });
    await bd.transacao(async (tx) => {
      await setEmpresaCache(tx, campos);
      // A save that waits would bring the former names back.
      await tx.runAsync(
        `UPDATE sync_queue SET payload = json_patch(payload, ?)
         WHERE entidade = 'empresa_config' AND entidade_id = 1`,
        [JSON.stringify(salvos)],
      );
    });
  });
  await acompanharNome(nomes.nome_fantasia || nomes.razao_social);
  return campos;
}

type Imagens = Partial<Record<CampoDeImagem, string | null>>;

/** `aoMostrar` gets the picture that the record holds from now on, before the upload begins. */
type AoMostrar = (imagem: Imagens) => void;

async function mostrar(imagem: Imagens, aoMostrar?: AoMostrar) {
  await setEmpresaCache((await trabalhoDaSessao()).bd, imagem);
  aoMostrar?.(imagem);
}

function subirLogo(uri: string, podeEsperar: typeof semResposta) {
  const arquivo = { campo: 'logo', uri, nome: 'logo.jpg', tipo: 'image/jpeg' };
  return enviar(
    'empresa_logo',
    { uri },
    (trabalho) => enviarArquivo<Imagens>(trabalho, '/empresa/logo', arquivo),
    (tx, { logo_url }) => setEmpresaCache(tx, { logo_url: enderecoNovo(logo_url) }),
    podeEsperar,
  );
}

/** @param uri A file that stays: its upload may have to wait for days. */
export async function enviarLogo(uri: string, aoMostrar?: AoMostrar): Promise<Destino> {
  await mostrar({ logo_url: uri }, aoMostrar);
  return subirLogo(uri, semResposta);
}

/** Fails rather than wait. Once it has arrived, an older logo that still waits is dropped. */
export const enviarLogoAgora = (uri: string) => subirLogo(uri, () => false);

export type Desenho = { uri: string; base64: string };

/** Writes what the pad gave to a file that stays: certificates show it while its upload waits. */
export async function gravarDesenho(imagem: string): Promise<Desenho> {
  const desenho = {
    uri: `${PASTA_DE_IMAGENS}assinatura_${Date.now()}.png`,
    base64: imagem.replace(/^data:image\/\w+;base64,/, ''),
  };
  await escreverBase64(desenho.uri, desenho.base64);
  return desenho;
}

export async function enviarAssinatura({ uri, base64 }: Desenho, aoMostrar?: AoMostrar): Promise<Destino> {
  await mostrar({ assinatura_imagem_url: uri }, aoMostrar);
  const arquivo = { campo: 'assinatura', uri, nome: 'assinatura.png', tipo: 'image/png' };
  return enviar(
    'empresa_assinatura',
    { base64 },
    (trabalho) => enviarArquivo<Imagens>(trabalho, '/empresa/assinatura', arquivo),
    (tx, resposta) => setEmpresaCache(tx, { assinatura_imagem_url: enderecoNovo(resposta.assinatura_imagem_url) }),
  );
}

export async function removerAssinatura(aoMostrar?: AoMostrar): Promise<Destino> {
  await mostrar({ assinatura_imagem_url: null }, aoMostrar);
  return enviar('empresa_assinatura', { remover: true }, ({ api }) =>
    api.post('/empresa/assinatura', { remover: true }),
  );
}

/** What the service knows of a CNPJ or a postal code. */
export async function consultar<Achado>(tipo: 'cnpj' | 'cep', digitos: string, signal: AbortSignal) {
  const { data } = await api.get<{ ok?: boolean; data?: Achado }>(`/${tipo}/${digitos}`, { signal });
  return data.ok ? data.data : undefined;
}
