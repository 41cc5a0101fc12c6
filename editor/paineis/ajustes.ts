/** Display layers, drawing precision and dimension settings. */
import type { AjustesDeCota } from '@/engenharia/desenho';
import { textoDaCota } from '../modelo/medidas';
import { numaVolta } from '../modelo/plano';
import { desenho } from '../nucleo/estado';
import { CAMADAS, type Camada, exibicao, mudarExibicao, precisao } from '../nucleo/exibicao';
import { campoLista, campoMarcar, campoNumero, dica, ladoALado, secao } from '../ui/campos';
import { h, pressionado } from '../ui/dom';
import { criarFolha } from '../ui/folhas';

const LIVRE = { livre: true };

function linhaDaCamada(camada: Camada) {
  const alternar = (conjunto: Set<Camada>) => () => {
    if (!conjunto.delete(camada)) conjunto.add(camada);
    mudarExibicao({});
  };
  const { ocultas, travadas } = exibicao;
  return h(
    'div.cam-ln',
    { role: 'group', 'aria-label': CAMADAS[camada] },
    h('span', null, CAMADAS[camada]),
    h('button.cam-bt', { ...pressionado(!ocultas.has(camada)), onclick: alternar(ocultas) }, 'Visível'),
    h('button.cam-bt', { ...pressionado(travadas.has(camada)), onclick: alternar(travadas) }, 'Travada'),
  );
}

export const camadas = criarFolha({
  id: 'sh-camadas',
  idDoCorpo: 'cam-bd',
  titulo: 'Camadas de exibição',
  corpo: () => [
    (Object.keys(CAMADAS) as Camada[]).map(linhaDaCamada),
    dica('Uma camada travada continua à vista, mas o dedo passa por ela. Isto vale só até fechar o projeto.'),
  ],
});

export const precisaoDoDesenho = criarFolha({
  id: 'sh-prec',
  idDoCorpo: 'prec-bd',
  titulo: 'Precisão do desenho',
  corpo() {
    const passos = [[0, 'Livre'] as const, ...[1, 5, 10, 25, 50].map((cm) => [cm, `${cm} cm`] as const)];
    const angulos = [[0, 'Livre'] as const, ...[15, 30, 45, 90].map((graus) => [graus, `A cada ${graus}°`] as const)];
    const opcao = (nome: 'pontas' | 'alinhar' | 'encostar', rotulo: string, explicacao: string) =>
      campoMarcar(rotulo, precisao[nome], (sim) => (precisao[nome] = sim), { ...LIVRE, explicacao });
    return [
      ladoALado(
        campoLista<number>('Passo das medidas', precisao.passo, passos, (cm) => (precisao.passo = cm), LIVRE),
        campoLista<number>('Ângulos', precisao.angulo, angulos, (graus) => (precisao.angulo = graus), LIVRE),
      ),
      opcao('pontas', 'Prender em pontas e eixos', 'As paredes se unem sozinhas e fecham o cômodo'),
      opcao('alinhar', 'Alinhar com o que já existe', 'Uma guia laranja mostra o alinhamento'),
      opcao('encostar', 'Encostar na parede', 'Tomadas, câmeras e móveis se ajeitam na face mais próxima'),
      campoMarcar('Mostrar a grade', exibicao.grade, (grade) => mudarExibicao({ grade }), LIVRE),
      campoMarcar(
        'Mostrar o andar de baixo',
        exibicao.andarDeBaixo,
        (andarDeBaixo) => mudarExibicao({ andarDeBaixo }),
        LIVRE,
      ),
      campoNumero(
        'Norte (° a partir do topo da tela)',
        desenho().norte,
        (graus) => (desenho().norte = numaVolta(graus)),
        {
          max: 360,
          exemplo: 'Não informado',
          limpar: () => delete desenho().norte,
        },
      ),
      dica('Uma medida digitada vale sempre exatamente como foi digitada.'),
    ];
  },
});

const UNIDADES = [
  ['m', 'Metros'],
  ['cm', 'Centímetros'],
  ['mm', 'Milímetros'],
] as const;
const TERMINAIS = [
  ['traco', 'Traço'],
  ['seta', 'Seta'],
  ['ponto', 'Ponto'],
] as const;

export const ajustesDeCota = criarFolha({
  id: 'sh-cotas',
  idDoCorpo: 'cotas-bd',
  titulo: 'Ajustes de cota',
  corpo() {
    const ajustes = desenho().ajustesCota ?? {};
    const {
      unidade = 'm',
      casas = unidade === 'm' ? 2 : 0,
      terminal = 'traco',
      paredes = true,
      cabos = true,
    } = ajustes;
    const mudar = (mudanca: AjustesDeCota) => (desenho().ajustesCota = { ...ajustes, ...mudanca });
    return [
      h('div.cota-ex', null, `Exemplo: ${textoDaCota(347.5, ajustes)}`),
      secao('Texto'),
      ladoALado(
        campoLista('Unidade', unidade, UNIDADES, (nova) => mudar({ unidade: nova, casas: undefined })),
        campoNumero('Casas decimais', casas, (n) => mudar({ casas: Math.round(n) }), { max: 3 }),
      ),
      campoMarcar('Escrever a unidade', !ajustes.semUnidade, (sim) => mudar({ semUnidade: !sim })),
      secao('Linha'),
      campoLista('Terminal', terminal, TERMINAIS, (novo) => mudar({ terminal: novo })),
      secao('Medidas automáticas'),
      campoMarcar('Nas paredes', paredes, (sim) => mudar({ paredes: sim }), {
        explicacao: 'Dentro de um cômodo, a medida interna',
      }),
      campoMarcar('Nos cabos', cabos, (sim) => mudar({ cabos: sim }), {
        explicacao: 'Com subidas e descidas, sem a folga',
      }),
    ];
  },
});
