import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar, ehRegistro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { resolveMediaUrl } from '@/core/session/api';
import {
  type BasesDoDocumento,
  CAMPOS_CONDICAO_PDF,
  type Condicao,
  conferirCondicoes,
} from '@/features/editorDeOrcamento/condicoes/textos';
import { lerClausulas } from '@/negocio/orcamentos/clausulas';
import { comSeuCliente, exigirOrcamento } from '@/negocio/orcamentos/orcamentos';
import type { Orcamento as Linha } from '@/negocio/orcamentos/tipos';
import { composicaoDaVersao, paraTotais, valeNaVersao, versaoEmVigor } from '@/negocio/orcamentos/totais';
import { idVersaoAprovadaLocal, lerVersoes } from '@/negocio/orcamentos/versoes';
import { numeroDefinitivo } from '@/registros/numeros';
import { ehAprovado } from '@/registros/status/orcamentos';
import { qrSvg } from '@/ui/documentos/qr';
import { type ConfigDoOrcamento, ORCAMENTO_CONFIG_PADRAO, semRetrato } from './ajustes/config';
import type { Cabo, Cliente, Conta, Equipamento, Foto, Item, Orcamento } from './modelo/tipos';
import { generatePixPayload } from './pix';

// What the documents of one quote are made of, and the choices about them that the quote keeps.

type Escolhas = { pdf_template?: string | null; incluir_projeto_pdf?: number | null };
type OrcamentoGuardado = Linha & Orcamento & Escolhas & { projeto_2d_local_pendente: number | null };

export function parseSnapshotLegenda(texto: string | null | undefined) {
  const legenda = lerJson(texto);
  const lista = <T>(nome: string): T[] => (ehRegistro(legenda) && Array.isArray(legenda[nome]) ? legenda[nome] : []);
  return { legendaEquip: lista<Equipamento>('legendaEquip'), legendaCabos: lista<Cabo>('legendaCabos') };
}

async function lerProjeto(bd: Banco, projetoId: number | null) {
  const projeto = await bd.getFirstAsync<Record<'nome' | 'snapshot_uri' | 'snapshot_legenda', string | null>>(
    `SELECT nome, snapshot_uri, snapshot_legenda FROM projetos_2d
     WHERE coalesce(server_id, id) = ? AND coalesce(_deleted, 0) = 0 ORDER BY server_id IS NULL LIMIT 1`,
    [projetoId],
  );
  if (!projeto?.snapshot_uri) return null;
  return {
    nome: projeto.nome,
    snapshotDataUri: projeto.snapshot_uri,
    ...parseSnapshotLegenda(projeto.snapshot_legenda),
  };
}

async function lerConfig(bd: Banco, id: number): Promise<ConfigDoOrcamento> {
  const linha = await bd.getFirstAsync<{ valor: string | null }>(
    'SELECT valor FROM orcamento_config WHERE orcamento_id = ?',
    [id],
  );
  const guardada = lerJson(linha?.valor);
  return { ...ORCAMENTO_CONFIG_PADRAO, ...(ehRegistro(guardada) && guardada) };
}

/** Null when this phone does not have the quote. */
export async function lerDocumento(bd: Banco, id: number) {
  const um = <T>(sql: string, valor: number | null) => bd.getFirstAsync<T>(`${sql} LIMIT 1`, [valor]);
  // What was added on this phone has ids that count down.
  const partes = <T>(colunas: string, tabela: string, ordem = 'ordem, ') =>
    bd.getAllAsync<T>(`SELECT ${colunas} FROM ${tabela} WHERE orcamento_id = ? ORDER BY ${ordem}id < 0, abs(id)`, [id]);
  const guardado = await um<OrcamentoGuardado>('SELECT * FROM orcamentos WHERE id = ?', id);
  if (!guardado) return null;
  // The column holds those of the last save alone, the rows also what a colleague added meanwhile.
  const clausulas = await lerClausulas(bd, id);
  const orcamento = {
    ...comSeuCliente(guardado),
    ...(clausulas.length > 0 && { clausulas: JSON.stringify(clausulas) }),
  };
  const versoes = await lerVersoes(bd, id);
  const aprovada = { ...orcamento, pacote_aprovado_id: await idVersaoAprovadaLocal(bd, id) };
  const fotos = await partes<Foto>('uri, uri_local, titulo, data_foto, descricao', 'orcamento_fotos', '');
  return {
    orcamento,
    template:
      orcamento.pdf_template || (await AsyncStorage.getItem('@default_pdf_template').catch(() => null)) || 'classic',
    itens: await partes<Item>('*', 'orcamento_itens'),
    versoes: versoes.length < 2 ? [] : versoes,
    /** The approved version, else the recommended one, else the first. */
    versaoInicial: versaoEmVigor(versoes, aprovada),
    cliente: await um<Cliente>('SELECT * FROM clientes WHERE id = ?', orcamento.cliente_id),
    condicoes: await partes<Condicao>(CAMPOS_CONDICAO_PDF, 'orcamento_condicoes_pagamento'),
    fotos: fotos.map((foto) => (foto.uri?.startsWith('/') ? { ...foto, uri: resolveMediaUrl(foto.uri) } : foto)),
    conta: await um<Conta>('SELECT * FROM contas_bancarias WHERE id = ? AND _deleted = 0', orcamento.conta_bancaria_id),
    projeto: await lerProjeto(bd, orcamento.projeto_2d_id),
    config: await lerConfig(bd, id),
  };
}

export type Documento = NonNullable<Awaited<ReturnType<typeof lerDocumento>>>;

/** Lines, sums and conditions of one version, all from the same figures. Without a choice, the initial version. */
export function naVersao(documento: Documento, maquininhas: BasesDoDocumento['maquininhas'], escolhida?: number) {
  const { orcamento: guardado, itens, config, versaoInicial } = documento;
  const versao = documento.versoes.find(({ id }) => id === escolhida) ?? versaoInicial;
  const composicao = composicaoDaVersao(paraTotais(itens), guardado, versao?.id);
  const { subtotal, desconto, total, taxaEntrega, outrasTaxas } = composicao;
  const orcamento = versao ? { ...guardado, subtotal, desconto, total } : guardado;
  const totalSemDesconto = guardado.desconto_somente_avista ? subtotal + taxaEntrega + outrasTaxas : undefined;
  return {
    versao,
    orcamento,
    composicao,
    itens: itens.filter((item) => valeNaVersao(item, versao?.id)),
    condicoes: conferirCondicoes(documento.condicoes, orcamento.total ?? 0, versao?.nome, {
      totalSemDesconto,
      config,
      maquininhas,
    }),
    /** The client signed one version only. */
    levaAssinatura: !ehAprovado(guardado.status) || versao?.id === versaoInicial?.id,
  };
}

export const codigoPix = ({ chave_pix, apelido }: Conta, { total, numero }: Orcamento) =>
  generatePixPayload({
    chave: chave_pix,
    nome: apelido ?? 'Empresa',
    cidade: 'BRASIL',
    valor: total,
    descricao: `Orcamento ${numeroDefinitivo(numero)}`,
    txid:
      numeroDefinitivo(numero)
        .replace(/[^A-Za-z0-9]/g, '')
        .slice(0, 25) || undefined,
  });

/** Null for a text that no QR code can hold. */
export function qrOuNada(texto: string) {
  try {
    return qrSvg(texto);
  } catch {
    return null;
  }
}

export const gravarEscolha = (bd: Banco, id: number, escolha: Escolhas) =>
  bd.transacao(async (tx) => {
    const orcamento = await exigirOrcamento(tx, id);
    // A provisional number stays on the phone: the service gives the real one.
    const numero = 'incluir_projeto_pdf' in escolha && orcamento.server_id ? { numero: orcamento.numero } : {};
    await atualizar(tx, 'orcamentos', id, { ...escolha, _dirty: 1 });
    await enqueueSync(tx, 'orcamentos', id, 'update', { id: nomeNaFila(orcamento), ...numero, ...escolha });
  });

export const gravarConfig = (bd: Banco, id: number, mudanca: Partial<ConfigDoOrcamento>, comoModelo = false) =>
  bd.transacao(async (tx) => {
    const orcamento_id = nomeNaFila(await exigirOrcamento(tx, id));
    const config = { ...(await lerConfig(tx, id)), ...mudanca };
    await tx.runAsync('INSERT OR REPLACE INTO orcamento_config (orcamento_id, valor, _dirty) VALUES (?, ?, 1)', [
      id,
      JSON.stringify(config),
    ]);
    const enviada = { orcamento_id, ...semRetrato(config), salvar_como_modelo: comoModelo };
    await enqueueSync(tx, 'orcamento_config', id, 'update', enviada);
  });
