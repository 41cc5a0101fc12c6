/*
 * Judges whether an electrical project is ready to be issued, and offers that check together with
 * the memorial builders as one object. The check reads the engine's result, the sheet's data and
 * the user's edits, and gathers sentences for the user in two lists. Blockers alone decide
 * `pronto`; warnings are merely reported.
 */
import type { Folha } from '@/engenharia/desenho';
import type { Estado } from '@/engenharia/motores/alertas';
import type { ResultadoEletrico } from '@/engenharia/motores/eletrico/resultado';
import { calculoHtml } from './memorial/calculo';
import { descritivoHtml, descritivoMesclado, descritivoSecoes, type Edicoes, temCircuito } from './memorial/descritivo';

/**
 * 'estimado' does not block: it leads to a warning instead.
 */
const impede = (estado: Estado) => estado === 'pendente' || estado === 'revisar' || estado === 'invalido';
/**
 * Only `false` is dropped, so each condition must yield a real boolean: a `0` left over from `&&`
 * would stay in the list.
 */
const presentes = (textos: (string | false)[]) => textos.filter((texto) => texto !== false);

/** What blocks the issue of the project, and what only deserves a warning. */
function prontidaoEmissao(el: ResultadoEletrico, folha?: Folha | null, edicoes?: Edicoes) {
  const { resumo } = el;
  // An inactive solar part counts as absent, so its alerts and pending items are not read. An
  // active one lifts the demand for at least one circuit.
  const solar = el.solar.ativo ? el.solar : null;
  const bloqueios = presentes([
    el.estadoGeral === 'invalido' && 'Há erros no cálculo elétrico',
    resumo.pendente > 0 && `${resumo.pendente} circuito(s) pendente(s)`,
    resumo.revisar > 0 && `${resumo.revisar} circuito(s) para revisar`,
    el.quadros.some(({ estado }) => impede(estado)) && 'Há quadro com pendência',
    el.alertasGerais.some(({ n }) => impede(n)) && 'Há pendência geral no cálculo',
    !solar && !temCircuito(el) && 'Nenhum circuito dimensionado',
    ...(solar?.alertas ?? []).map(({ n, t }) => n !== 'estimado' && t),
    el.redePresumida && 'Confirme a tensão da rede',
    !el.perfil && 'Escolha a distribuidora',
    !el.aterramento && 'Informe o tipo de aterramento',
    !folha?.endereco && 'Informe o endereço da obra',
    !folha?.proprietario && 'Informe o proprietário',
    descritivoMesclado(el, folha, edicoes).some(({ desatualizado }) => desatualizado) &&
      'Revise as seções do memorial descritivo editadas antes da última mudança',
  ]);
  const avisos = presentes([
    ...(solar?.pendencias ?? []),
    (el.estadoGeral === 'estimado' || resumo.estimado > 0) &&
      'Há valores estimados: quem confirma precisa aceitar cada um',
    !folha?.responsavel && 'Carimbo sem responsável técnico',
    ...el.pendencias,
  ]);
  return { bloqueios, avisos, pronto: bloqueios.length === 0 };
}

/** The calculation and descriptive memorials of an electrical project, from the engine's result. */
export const MemorialEletrico = { calculoHtml, descritivoSecoes, descritivoMesclado, descritivoHtml, prontidaoEmissao };
