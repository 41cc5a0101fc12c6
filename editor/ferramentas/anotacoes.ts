import type { Ponto } from '@/engenharia/desenho';
import { afastamentoAte, pintarCota, TAMANHO_DO_TEXTO } from '../elementos/anotacoes';
import { novoUid } from '../modelo/documento';
import { limpo, segmento } from '../modelo/plano';
import { alterar } from '../nucleo/estado';
import { selecionar } from '../nucleo/selecao';
import { ajustesDeCota } from '../paineis/ajustes';
import { pedirTexto } from '../ui/avisos';
import { ICONES } from '../ui/icones';
import { type Ferramenta, largarFerramenta } from './ferramenta';
import { ferramentaPorPontos } from './porPontos';

const cotaPor = (a: Ponto, b: Ponto, lado?: Ponto) => ({
  ...segmento(a, b),
  afast: lado ? afastamentoAte(segmento(a, b), lado) : 0,
});

function criarCota([a, b, lado]: { p: Ponto }[]) {
  if (a && b) alterar((andar) => andar.cotas.push({ uid: novoUid(), ...cotaPor(a.p, b.p, lado?.p) }));
  return true;
}

export const COTA = ferramentaPorPontos({
  id: 'cota',
  nome: 'Cota',
  icone: ICONES.cota,
  grupo: 'anotar',
  dicas: ['Toque no primeiro ponto da medida', 'Toque no segundo ponto', 'Toque onde a linha de cota deve ficar'],
  encaixe: { faces: true },
  livreDesde: 2,
  botaoDaDica: () => ({ texto: 'Ajustes', fazer: ajustesDeCota.abrir }),
  aoPonto: (pontos) => pontos.length === 3 && criarCota(pontos),
  aoConfirmar: criarCota,
  previa: (cena, [a, b, lado]) => a && b && pintarCota(cena, cotaPor(a, b, lado)),
});

export const TEXTO: Ferramenta = {
  id: 'texto',
  nome: 'Texto',
  icone: ICONES.texto,
  grupo: 'anotar',
  dica: () => 'Toque onde o texto deve ficar',
  async tocar(p) {
    const texto = await pedirTexto('Texto');
    if (!texto) return;
    const uid = novoUid();
    alterar((andar) => andar.textos.push({ uid, texto, tamanho: TAMANHO_DO_TEXTO, ...limpo(p) }));
    largarFerramenta();
    selecionar([{ lista: 'textos', uid }]);
  },
};
