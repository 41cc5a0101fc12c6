import { comoEntrada, type Entrada, ehChave, ehId, exigir, informado, texto, textos } from '../validacao';
import {
  type Estado,
  encaminhado,
  estados,
  modelos,
  naoConcluido,
  type Perfil,
  type Processo,
  processos,
  type Resultado,
  resultados,
  type TesteDoPerfil,
} from './catalogo';

const CONTEXTO = ['instrumento', 'ponto', 'condicao', 'referencia', 'motivo'] as const;
const ENCAMINHAMENTO = ['motivo', 'proxima_acao', 'responsavel'] as const;

/** What is optional came with the second catalogue. */
export type TesteNormalizado = {
  chave: string;
  resultado: Resultado;
  valor: string;
  unidade: string;
  observacao: string;
  valor_antes?: string;
  foto_id?: number;
} & Partial<Record<(typeof CONTEXTO)[number], string>>;

export type DiagnosticoNormalizado = {
  perfil: Perfil;
  estado: Estado;
  relato: string;
  acao: string;
  conclusao: string;
  testes: TesteNormalizado[];
  versao_catalogo?: 2;
  processo?: Processo;
  roteiro_id?: number;
  roteiro_hash?: string;
  ativo_id?: number;
  identificacao?: string;
} & Partial<Record<(typeof ENCAMINHAMENTO)[number], string>>;

const PRIMEIROS_PERFIS = ['cftv', 'alarme', 'acesso', 'rede', 'outro'];
const PRIMEIROS_ESTADOS = ['em_teste', 'identificado', 'resolvido', 'retorno'];

function medida(valor: unknown, { unidade }: TesteDoPerfil, queixa: string): string {
  const lida = texto(valor, 16).replace(',', '.');
  exigir(!lida || (unidade && /^-?\d{1,8}(\.\d{1,6})?$/.test(lida)), queixa);
  return lida;
}

function lerId(valor: unknown, queixa: string, forma = /^\d+$/): number {
  const id = typeof valor === 'string' && forma.test(valor) ? Number(valor) : valor;
  exigir(ehId(id), queixa);
  return id;
}

function normalizarTeste(dado: Entrada, teste: TesteDoPerfil | undefined, atual: boolean): TesteNormalizado {
  const { resultado } = dado;
  exigir(teste && ehChave(resultados, resultado), 'Teste inválido ou repetido.');
  const valor = medida(dado.valor, teste, `Use uma medida numérica válida no teste ${teste.nome}.`);
  exigir(atual || !naoConcluido(resultado), 'Este resultado exige o catálogo atualizado.');
  const realizado = resultado === 'conforme' || resultado === 'nao_conforme';
  exigir(!valor || realizado, 'Selecione o resultado do teste antes de registrar a medida.');
  const base = {
    chave: teste.chave,
    resultado,
    valor,
    unidade: teste.unidade,
    observacao: texto(dado.observacao, 300),
  };
  if (!atual) return base;

  const contexto = textos(dado, CONTEXTO, 300);
  const valor_antes = medida(dado.valor_antes, teste, `Medida anterior inválida no teste ${teste.nome}.`);
  exigir(!valor_antes || realizado, 'Registre a leitura somente em um teste realizado.');
  exigir(contexto.motivo || !naoConcluido(resultado), 'Informe por que o teste não pôde ser concluído.');
  const foto = informado(dado.foto_id) && { foto_id: lerId(dado.foto_id, 'Foto do teste inválida.', /^[1-9]\d*$/) };
  return { ...base, ...contexto, valor_antes, ...foto };
}

function lerRoteiro({ roteiro_id, roteiro_hash }: Entrada) {
  if (!informado(roteiro_id)) {
    exigir(!roteiro_hash, 'Identifique o roteiro.');
    return {};
  }
  const queixa = 'Identifique a revisão do roteiro.';
  exigir(typeof roteiro_hash === 'string' && /^[\da-f]{64}$/.test(roteiro_hash), queixa);
  return { roteiro_id: lerId(roteiro_id, queixa), roteiro_hash };
}

function completar(dado: Entrada, base: DiagnosticoNormalizado): DiagnosticoNormalizado {
  const { processo, ativo_id } = dado;
  exigir(ehChave(processos, processo), 'Selecione o tipo de atendimento.');
  const completo = {
    ...base,
    versao_catalogo: 2 as const,
    processo,
    ...lerRoteiro(dado),
    ...(informado(ativo_id) && { ativo_id: lerId(ativo_id, 'Selecione um ativo válido do cliente.') }),
    identificacao: texto(dado.identificacao, 300),
    ...textos(dado, ENCAMINHAMENTO, 1000),
  };
  exigir(
    !encaminhado(base.estado) || (completo.motivo && completo.proxima_acao),
    'Informe o motivo e a próxima ação do atendimento.',
  );
  const aprovados = base.testes.filter(({ resultado }) => resultado === 'conforme' || resultado === 'nao_aplica');
  exigir(
    base.estado !== 'resolvido' || aprovados.length === modelos[base.perfil].testes.length,
    'Revise todos os testes antes de registrar como resolvido.',
  );
  return completo;
}

/** Checks a diagnosis as it was entered, and fails with its first fault. One without a version is of the first catalogue. */
function normalizar(entrada: unknown): DiagnosticoNormalizado {
  const dado = comoEntrada(entrada);
  const { versao_catalogo: versao, perfil, estado } = dado;
  const atual = versao === 2 || versao === '2';
  exigir(atual || versao == null, 'Versão de diagnóstico não suportada. Atualize o aplicativo.');
  exigir(ehChave(modelos, perfil) && ehChave(estados, estado), 'Selecione o perfil e o resultado do diagnóstico.');
  exigir(
    atual || (PRIMEIROS_PERFIS.includes(perfil) && PRIMEIROS_ESTADOS.includes(estado)),
    'Este diagnóstico exige o catálogo atualizado.',
  );

  const porFazer = new Map<unknown, TesteDoPerfil>(modelos[perfil].testes.map((teste) => [teste.chave, teste]));
  const dados = Array.isArray(dado.testes) ? dado.testes.map(comoEntrada) : [];
  exigir(dados.length > 0 && dados.length <= porFazer.size, 'Informe os testes do equipamento.');
  const testes = dados.map((teste) => {
    const normalizado = normalizarTeste(teste, porFazer.get(teste.chave), atual);
    porFazer.delete(teste.chave);
    return normalizado;
  });

  const base = { perfil, estado, ...textos(dado, ['relato', 'acao', 'conclusao'], 1000), testes };
  exigir(base.relato, 'Descreva o problema observado.');
  const algum = (resultado: Resultado) => testes.some((teste) => teste.resultado === resultado);
  exigir(
    estado !== 'resolvido' || (base.conclusao && algum('conforme') && !algum('nao_conforme')),
    'Para registrar como resolvido, informe a conclusão e os testes conformes, sem teste não conforme.',
  );
  return atual ? completar(dado, base) : base;
}

export const DiagnosticoRegras = { versao: 2, processos, modelos, resultados, estados, normalizar };
