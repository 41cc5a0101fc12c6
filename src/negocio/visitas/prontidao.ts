import { pendenciaResolvida } from '@/registros/status/pendencias';
import type { Visita } from './visita';

export type ItemProntidao = { codigo: string; texto: string; acao: 'equipe' | 'os' | 'confirmar' | 'reagendar' };

const ROTULOS = { bloqueada: 'Precisa resolver', verificar: 'Verificações pendentes', pronta: 'Pode executar' };

export type Prontidao = {
  estado: keyof typeof ROTULOS;
  rotulo: string;
  bloqueios: ItemProntidao[];
  avisos: ItemProntidao[];
};

export type Material = 'atendido' | 'estoque' | 'falta' | 'desconhecido';

export type ItemComEstoque = {
  catalogo_id: number | null;
  quantidade: number | null;
  quantidade_utilizada: number | null;
  estoque_atual: number | null;
  controla_estoque: number | null;
};

/** Whether the stock covers what an order still needs. */
export function disponibilidadeMaterial(itens: readonly ItemComEstoque[]): Material {
  if (itens.length === 0) return 'desconhecido';
  const porUsar = (item: ItemComEstoque) => Math.max(0, (item.quantidade ?? 0) - (item.quantidade_utilizada ?? 0));
  if (itens.every((item) => (item.quantidade ?? 0) > 0 && porUsar(item) === 0)) return 'atendido';
  const necessidades = new Map<number | null, number>();
  for (const item of itens) {
    if (item.estoque_atual === null || !item.controla_estoque) continue;
    const necessidade = (necessidades.get(item.catalogo_id) ?? 0) + porUsar(item);
    if (item.estoque_atual < necessidade) return 'falta';
    necessidades.set(item.catalogo_id, necessidade);
  }
  return itens.some((item) => item.estoque_atual === null) ? 'desconhecido' : 'estoque';
}

const ORIGENS_ACOMPANHADAS = ['os', 'avaliacao', 'contrato'];

/** Such a visit needs a team, an address, the client's word and a duration. */
export const origemAcompanhada = (visita: Pick<Visita, 'origem_tipo'>) =>
  ORIGENS_ACOMPANHADAS.includes(visita.origem_tipo);

type VisitaConferida = Pick<Visita, 'origem_tipo'> &
  Partial<
    Pick<Visita, 'tecnico_id' | 'local' | 'latitude' | 'longitude' | 'confirmado_cliente_em' | 'duracao_prevista_min'>
  >;

type Pendencia = { descricao: string; motivo: string | null; status: string | null; _deleted?: number | null };

const item = (codigo: string, texto: string, acao: ItemProntidao['acao'] = 'os') => ({ codigo, texto, acao });

/** What stands in the way of a visit, and what somebody should still check. */
export function prontidaoVisita(
  visita: VisitaConferida,
  os: { endereco: string | null } | null = null,
  pendencias: readonly Pendencia[] = [],
  material: Material = 'desconhecido',
): Prontidao {
  const bloqueios: ItemProntidao[] = [];
  const avisos: ItemProntidao[] = [];
  const acompanhada = origemAcompanhada(visita);
  if (acompanhada) {
    if (!visita.tecnico_id) bloqueios.push(item('equipe', 'Definir equipe responsável', 'equipe'));
    const noMapa = typeof visita.latitude === 'number' && typeof visita.longitude === 'number';
    if (!noMapa && !(visita.local || os?.endereco)?.trim())
      bloqueios.push(item('endereco', 'Confirmar endereço do atendimento'));
    if (!visita.confirmado_cliente_em) avisos.push(item('confirmacao', 'Cliente ainda não confirmou', 'confirmar'));
  }
  if (visita.origem_tipo === 'os') {
    if (!os) avisos.push(item('dados_os', 'Dados da OS indisponíveis neste acesso'));
    if (material === 'falta')
      bloqueios.push(item('material', 'Material previsto insuficiente no estoque; verificar compra/separação'));
    if (material === 'desconhecido')
      avisos.push(item('material', 'Disponibilidade do material precisa ser verificada'));
    if (material === 'estoque')
      avisos.push(item('carga', 'Saldo disponível não comprova material separado para esta visita'));
    for (const { descricao, motivo, status, _deleted } of pendencias)
      if (!pendenciaResolvida(status) && !_deleted)
        (motivo === 'material' || motivo === 'acesso' ? bloqueios : avisos).push(item('pendencia', descricao));
  }
  if (acompanhada && !visita.duracao_prevista_min)
    avisos.push(item('duracao', 'Duração ainda estimada pelo padrão da agenda', 'reagendar'));
  const estado = bloqueios.length > 0 ? 'bloqueada' : avisos.length > 0 ? 'verificar' : 'pronta';
  return { estado, rotulo: ROTULOS[estado], bloqueios, avisos };
}
