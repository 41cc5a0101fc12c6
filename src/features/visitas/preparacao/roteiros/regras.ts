import type { Perfil, Processo } from '../diagnostico/catalogo';
import { DiagnosticoRegras } from '../diagnostico/regras';
import { comoEntrada, ehChave, ehId, exigir, informado, texto, textos } from '../validacao';
import { uuid } from './uuid';

export const CAMPOS_DA_ETAPA = ['orientacao', 'instrumento', 'condicao', 'esperado'] as const;

export type Etapa = Record<'chave' | (typeof CAMPOS_DA_ETAPA)[number], string>;

/** A technical procedure: one step for each test of its profile. An empty maker, or list of models, means any. */
export type ConteudoRoteiro = {
  nome: string;
  perfil: Perfil;
  processo: Processo;
  fabricante: string;
  modelos: string[];
  excluidos: string[];
  fonte_url: string;
  etapas: Etapa[];
  documento_id?: number;
};

function listaDeModelos(valor: unknown): string[] {
  const lista = typeof valor === 'string' ? valor.split(/\r?\n/) : (valor ?? []);
  exigir(Array.isArray(lista) && lista.length <= 40, 'Use até 40 modelos, um por linha.');
  return [...new Set(lista.map((modelo) => texto(modelo, 100)))].filter(Boolean);
}

const ENDERECO_HTTPS = /^https:\/\/([^\s/?#@]*@)?([^\s/?#@:<>[\]\\^|]+|\[[\da-f:.]+\])(:\d*)?([/?#]|$)/i;

/** Checks a procedure as it was edited, and fails with its first fault. */
function normalizar(entrada: unknown): ConteudoRoteiro {
  const dado = comoEntrada(entrada);
  const { perfil, processo } = dado;
  const { modelos, processos } = DiagnosticoRegras;
  exigir(ehChave(modelos, perfil) && ehChave(processos, processo), 'Selecione perfil e tipo de atendimento.');
  const nome = texto(dado.nome, 160);
  exigir(nome, 'Informe o nome do roteiro.');

  const porFazer = new Set(modelos[perfil].testes.map(({ chave }) => chave));
  exigir(Array.isArray(dado.etapas) && dado.etapas.length === porFazer.size, 'Revise as etapas do perfil selecionado.');
  const etapas = dado.etapas.map(comoEntrada).map((etapa) => {
    const { chave } = etapa;
    exigir(typeof chave === 'string' && porFazer.delete(chave), 'Etapa inválida ou repetida.');
    return { chave, ...textos(etapa, CAMPOS_DA_ETAPA, 1000) };
  });

  const conteudo = {
    nome,
    perfil,
    processo,
    fabricante: texto(dado.fabricante, 100),
    modelos: listaDeModelos(dado.modelos),
    excluidos: listaDeModelos(dado.excluidos),
    fonte_url: texto(dado.fonte_url, 1500),
    etapas,
  };
  exigir(!conteudo.fonte_url || ENDERECO_HTTPS.test(conteudo.fonte_url), 'Informe uma referência HTTPS válida.');
  if (!informado(dado.documento_id)) return conteudo;
  const documento_id = Number(dado.documento_id);
  exigir(ehId(documento_id), 'Documento inválido.');
  return { ...conteudo, documento_id };
}

type Equipamento = { marca?: string | null; modelo?: string | null };

const comparavel = (nome: string | null | undefined) => (nome ?? '').trim().toLocaleLowerCase();

function aplica(
  roteiro: ConteudoRoteiro,
  equipamento: Equipamento | null | undefined,
  perfil: unknown,
  processo: unknown,
) {
  const fabricante = comparavel(roteiro.fabricante);
  const esteModelo = (modelo: string) => comparavel(modelo) === comparavel(equipamento?.modelo);
  return (
    roteiro.perfil === perfil &&
    roteiro.processo === processo &&
    (!fabricante || fabricante === comparavel(equipamento?.marca)) &&
    (!roteiro.modelos?.length || roteiro.modelos.some(esteModelo)) &&
    !roteiro.excluidos?.some(esteModelo)
  );
}

const inicial = (perfil: Perfil): ConteudoRoteiro => ({
  nome: '',
  perfil,
  processo: 'corretiva',
  fabricante: '',
  modelos: [],
  excluidos: [],
  fonte_url: '',
  etapas: DiagnosticoRegras.modelos[perfil].testes.map(({ chave }) => ({ chave, ...textos({}, CAMPOS_DA_ETAPA, 0) })),
});

export const RoteiroRegras = { uuid, normalizar, aplica, inicial };
