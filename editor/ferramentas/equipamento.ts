/** Places the library's chosen item, as often as the plan is tapped. */
import type { Andar, Equipamento, Ponto } from '@/engenharia/desenho';
import { ITENS, novoEquipamento } from '../biblioteca/biblioteca';
import type { Item } from '../biblioteca/item';
import { apontar, assentar } from '../elementos/equipamentos';
import { potenciaPrevista, tensaoPrevista } from '../eletrica/circuitos';
import { ambienteEm } from '../modelo/paredes';
import { distancia, doPar } from '../modelo/plano';
import { alterar, desenho } from '../nucleo/estado';
import { abrirBiblioteca } from '../paineis/biblioteca';
import { ICONES } from '../ui/icones';
import { arrastoDeEdicao, type Ferramenta, podeEditar, usarFerramenta } from './ferramenta';

let item = ITENS[0] as Item;

function escolher() {
  if (!podeEditar()) return;
  abrirBiblioteca((escolhido) => {
    item = escolhido;
    usarFerramenta('equipamento');
  });
}

/** A camera looks at `mira`, or else into its room. A socket brings the load that its room asks for. */
function por(andar: Andar, e: Equipamento, p: Ponto, mira?: Ponto) {
  assentar(andar, e, p);
  const centro = ambienteEm(andar, e)?.centro;
  const alvo = mira ?? (centro && doPar(centro));
  if (e.tipo === 'camera' && alvo && distancia(e, alvo) > 10) apontar(e, alvo);
  e.potencia ??= potenciaPrevista(andar, e);
  e.tensaoV ??= tensaoPrevista(desenho(), e);
  andar.equipamentos.push(e);
}

export const EQUIPAMENTO: Ferramenta = {
  id: 'equipamento',
  nome: 'Equipar',
  icone: ICONES.camera,
  grupo: 'equipamento',
  acionar: escolher,
  dica: () => `${item.nome}: toque onde vai${item.tipo === 'camera' ? ', ou arraste para já apontar' : ''}`,
  botaoDaDica: () => ({ texto: 'Trocar', fazer: escolher }),
  tocar: (p) => alterar((andar) => por(andar, novoEquipamento(desenho(), item, p), p)),
  arrastar(inicio) {
    const novo = novoEquipamento(desenho(), item, inicio);
    return arrastoDeEdicao((andar, p) =>
      novo.tipo === 'camera' ? por(andar, { ...novo }, inicio, p) : por(andar, { ...novo }, p),
    );
  },
};
