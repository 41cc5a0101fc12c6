import { diaCivilISO } from '@/core/datas';
import { useAppStore } from '@/core/session/estado';
import type { Guia } from '@/platform/guia/tipos';
import type { ParadaRota } from '../paradas';
import { atrasoNaChegada } from './atraso';

// What lets a guidance that was closed go on where it was. It lasts while the app runs, for one account.

type Destino = Partial<Pick<ParadaRota, 'data' | 'os_id' | 'visita_id' | 'lat' | 'lng'>>;

export const diaLocal = (instante = Date.now()) => diaCivilISO(new Date(instante));

export const contaNavegacao = ({ user } = useAppStore.getState()) => (user ? `${user.empresa_id}:${user.id}` : '');

/** A stop whose day or place has moved is another one. */
export const chavePercurso = (conta: string, { data, os_id, visita_id, lat, lng }: Destino, instante = Date.now()) =>
  JSON.stringify([conta, data || diaLocal(instante), os_id, visita_id, lat, lng]);

export const agendamentoOutroDia = ({ data }: Destino, instante = Date.now()) =>
  Boolean(data) && data !== diaLocal(instante);

export class MemoriaPercurso {
  private percurso: { chave: string; dia: string } | null = null;
  private readonly aceitos = new Set<string>();

  guardar(chave: string, instante = Date.now()) {
    this.percurso = { chave, dia: diaLocal(instante) };
  }
  podeRetomar(chave: string, instante = Date.now()) {
    return this.percurso?.chave === chave && this.percurso.dia === diaLocal(instante);
  }
  aceitarAtraso(chave: string) {
    this.aceitos.add(chave);
  }
  atrasoAceito(chave: string) {
    return this.aceitos.has(chave);
  }
  invalidar() {
    this.percurso = null;
    this.aceitos.clear();
  }
}

export const memoriaNavegacao = new MemoriaPercurso();

export const chaveDaConta = (parada: Destino) => chavePercurso(contaNavegacao(), parada);

export const retomavel = (parada: Destino) => memoriaNavegacao.podeRetomar(chaveDaConta(parada));

/** Where a guidance over these stops begins. */
export const posicaoInicial = (paradas: readonly Destino[]) => Math.max(0, paradas.findIndex(retomavel));

/** The minutes by which the stop is late now, unless the user has said already that he still goes. */
export const atrasoAConfirmar = (parada: ParadaRota) =>
  memoriaNavegacao.atrasoAceito(chaveDaConta(parada)) ? 0 : (atrasoNaChegada(parada, Date.now()) ?? 0);

let sessao: Guia | null = null;
let parando: Promise<unknown> = Promise.resolve();

/** A new session never starts while the one before is still being stopped. */
export async function prepararSessaoNavegacao(guia: Guia) {
  await parando;
  sessao = guia;
}

async function parar(guia: Guia) {
  guia.desligarPosicao();
  await guia.pararGuia();
}

export function pausarSessaoNavegacao(guia: Guia) {
  parando = Promise.allSettled([parando, parar(guia)]);
}

useAppStore.subscribe((agora, antes) => {
  if (contaNavegacao(agora) === contaNavegacao(antes)) return;
  memoriaNavegacao.invalidar();
  const guia = sessao;
  sessao = null;
  if (guia) parando = parando.then(() => parar(guia).finally(guia.liberar)).catch(() => undefined); // it is gone either way
});
