/** Saving through the host, and the copy that outlives a crash until the save is confirmed. */
import type { Desenho } from '@/engenharia/desenho';
import type { CopiaDeRecuperacao } from '@/engenharia/protocolo';
import { abrirDesenho, novoUid, somaDe } from '../modelo/documento';
import { desenho, desenhoEmJson, destravarEdicao, ehEstranho, substituirDesenho, versao } from './estado';
import { emitir, ouvir } from './eventos';
import { atender, novoPedido, postar } from './ponte';

const ESPERA_DA_COPIA_MS = 400;
const ESPERA_DA_CONFIRMACAO_MS = 8000;

interface AjudaAoSalvar {
  /** Asks whether to take up unsaved work; `avancou` when the project was saved again since it started. */
  perguntar(copia: { em?: string; avancou: boolean }): Promise<boolean>;
  avisar(texto: string): void;
  /** Runs after each confirmed save, before the host may close the page. */
  aoSalvar(): void;
  aoRecuperar(): void;
}

const token = novoUid();
let sujo = false;
let hora: string | null = null;
/** checksum of the drawing that the host holds */
let base = '';
let copiaAgendada: ReturnType<typeof setTimeout> | undefined;
const enviados = new Map<number, { soma: string; esperas: ((salvou: boolean) => void)[] }>();

export const situacao = () => ({ sujo, hora });

export function setDirty(flag: boolean) {
  if (flag !== sujo) postar({ tipo: 'estado', dirty: flag });
  sujo = flag;
  emitir('situacao');
}

function gravarCopia() {
  copiaAgendada = undefined;
  if (!sujo) return;
  const registro = { formato: 1, token, dados: desenhoEmJson(), base, em: new Date().toISOString() } as const;
  postar({ tipo: 'recuperacao', op: 'gravar', req: novoPedido(), registro });
}

const limparCopia = (de: string) => postar({ tipo: 'recuperacao', op: 'limpar', req: novoPedido(), token: de });

/** Tells whether the host holds the drawing as it is now. */
export function salvar(): Promise<boolean> {
  // A field that is still being typed in gives its value first.
  if (typeof document !== 'undefined' && document.activeElement instanceof HTMLElement) document.activeElement.blur();
  if (!sujo || ehEstranho()) return Promise.resolve(!sujo);
  const dados: Desenho = JSON.parse(desenhoEmJson());
  const envio = enviados.get(versao()) ?? { soma: somaDe(dados), esperas: [] };
  enviados.set(versao(), envio);
  return new Promise((resolver) => {
    envio.esperas.push(resolver);
    // A save that fails gets no answer.
    setTimeout(resolver, ESPERA_DA_CONFIRMACAO_MS, false);
    postar({ tipo: 'save', dados, ver: versao() });
  });
}

async function oferecer(copia: CopiaDeRecuperacao, ajuda: AjudaAoSalvar) {
  let aberta: ReturnType<typeof abrirDesenho>;
  try {
    aberta = abrirDesenho(JSON.parse(copia.dados));
  } catch {
    return limparCopia(copia.token);
  }
  if (aberta.estranho || somaDe(aberta.desenho) === base) return limparCopia(copia.token);
  const avancou = copia.base !== undefined && copia.base !== base;
  if (!(await ajuda.perguntar({ em: copia.em, avancou }))) return limparCopia(copia.token);
  destravarEdicao();
  substituirDesenho(aberta.desenho);
  // At once, so that the save clears it under this page's token.
  gravarCopia();
  ajuda.aoRecuperar();
}

export function instalarSalvamento(ajuda: AjudaAoSalvar) {
  let avisouDaCopia = false;
  base = somaDe(desenho());
  // So that leaving asks for a save, which takes the field's text.
  ouvir('digitando', () => setDirty(true));
  ouvir('mudou', () => {
    setDirty(true);
    if (!copiaAgendada) copiaAgendada = setTimeout(gravarCopia, ESPERA_DA_COPIA_MS);
  });
  atender({
    salvarAgora() {
      void salvar();
      if (!sujo) postar({ tipo: 'estado', dirty: false });
    },
    saveOk(quando, ver) {
      const envio = ver === null ? undefined : enviados.get(ver);
      if (ver === null || !envio) return;
      enviados.delete(ver);
      base = envio.soma;
      hora = quando;
      const emDia = ver === versao();
      try {
        ajuda.aoSalvar();
      } finally {
        if (emDia) limparCopia(token);
        else gravarCopia();
        setDirty(!emDia);
        for (const resolver of envio.esperas) resolver(emDia);
      }
    },
    recuperacaoResposta({ op, registro, erro }) {
      if (op === 'ler' && registro && registro.token !== token) void oferecer(registro, ajuda);
      if (op !== 'gravar' || !erro || avisouDaCopia) return;
      avisouDaCopia = true;
      ajuda.avisar('A cópia de segurança automática falhou. Salve o desenho com frequência.');
    },
  });
  if (!ehEstranho()) postar({ tipo: 'recuperacao', op: 'ler', req: novoPedido() });
}
