import type { Conduto, DesenhoGuardado, Equipamento } from '@/engenharia/desenho';
import { abertura, cabo, item, type Produto, parede, percurso } from './pecas';

/** A furnished house of 88 m², with its wiring, four cameras and a hipped roof. */
export function casa(produto: Produto): DesenhoGuardado {
  const norte = parede('norte', 0, 0, 1100, 0);
  const leste = parede('leste', 1100, 0, 1100, 800);
  const sul = parede('sul', 1100, 800, 0, 800);
  const oeste = parede('oeste', 0, 800, 0, 0);
  const meio = parede('meio', 0, 340, 1100, 340);
  const suite = parede('suite', 700, 340, 700, 800);
  const divisorias = [
    parede('cozinha', 380, 0, 380, 340),
    parede('banho', 560, 0, 560, 340),
    parede('quarto', 880, 0, 880, 340),
  ];

  const qd = item('quadro:distribuicao', 691.5, 730, 90, { nome: 'QD 1', ...produto('Quadro de distribuição') });
  const luz = (x: number, y: number) =>
    item('lampada:teto', x, y, 0, { circuito: '1', potencia: 100, ...produto('Luminária LED') });
  const sala = luz(200, 600);
  const jantar = luz(520, 600);
  const cozinha = luz(190, 110);
  const banho = luz(470, 110);
  const quarto = luz(720, 110);
  const dormitorio = luz(840, 530);
  const banhoDaSuite = luz(990, 110);
  const tomada = (altura: string, x: number, y: number, rot: number, circuito: string) =>
    item(`tomada:${altura}`, x, y, rot, {
      circuito,
      potencia: altura === 'media' ? 600 : 100,
      ...produto('Tomada dupla'),
    });
  const interruptor = (x: number, y: number, rot: number) => item('interruptor:simples', x, y, rot);
  const forca = (sub: string, x: number, y: number, rot: number, circuito: string, potencia: number) =>
    item(`ponto_forca:${sub}`, x, y, rot, { circuito, potencia });

  // Each point hangs on its room's lamp, and the lamps lead to the board.
  const pontos: [Equipamento, Equipamento[]][] = [
    [sala, [tomada('baixa', 8.5, 420, 270, '2'), tomada('baixa', 60, 791.5, 180, '2')]],
    [jantar, [interruptor(490, 791.5, 180), tomada('baixa', 691.5, 560, 90, '2')]],
    [
      cozinha,
      [
        interruptor(170, 331.5, 180),
        tomada('media', 300, 8.5, 0, '3'),
        tomada('media', 100, 8.5, 0, '3'),
        tomada('media', 8.5, 170, 270, '3'),
        tomada('baixa', 371.5, 290, 90, '3'),
      ],
    ],
    [banho, [interruptor(525, 331.5, 180), forca('chuveiro', 551.5, 55, 90, '4', 5500)]],
    [quarto, [interruptor(700, 331.5, 180), tomada('baixa', 568.5, 170, 270, '2')]],
    [
      dormitorio,
      [
        interruptor(708.5, 490, 270),
        tomada('baixa', 1091.5, 470, 90, '2'),
        { ...forca('ar', 780, 791.5, 180, '6', 1400), tensaoV: 220 },
      ],
    ],
    [banhoDaSuite, [interruptor(1020, 331.5, 180), forca('chuveiro', 1091.5, 55, 90, '5', 5500)]],
  ];
  const tronco = [
    [qd, jantar],
    [jantar, sala],
    [sala, cozinha],
    [jantar, banho],
    [banho, quarto],
    [qd, dormitorio],
    [dormitorio, banhoDaSuite],
  ] as const;
  const conduto = (de: Equipamento, para: Equipamento): Conduto => ({
    ...percurso(de, para),
    diametro: 25,
    local: 'teto',
  });

  const gravador = item('nvr', 60, 380, 0, { nome: 'Gravador', canais: 8, ...produto('Gravador digital 8') });
  const roteador = item('roteador', 130, 380, 0, produto('Roteador'));
  const camera = (n: number, x: number, y: number, rot: number) =>
    item('camera:bullet', x, y, rot, {
      nome: `CAM ${n}`,
      pixels: 1920,
      angulo: 90,
      alcanceIV: 20,
      ...produto('Câmera bullet'),
    });
  const frente = camera(1, 1080, 825, 50);
  const garagem = camera(2, 20, 825, 310);
  const fundos = camera(3, 20, -25, 230);
  const interna = { ...camera(4, 670, 370, 55), sub: 'dome', ...produto('Câmera dome') };

  return {
    v: 1,
    refCatalogo: 2,
    ajustesCota: { paredes: false, cabos: false },
    eletrica: { fn: 127, ff: 220, perfil: 'cemig_nd51_2026_03', aterramento: 'TN-S', fasesEntrada: 2 },
    circuitos: {
      1: { desc: 'Iluminação' },
      2: { desc: 'Tomadas da sala e dos quartos' },
      3: { desc: 'Tomadas da cozinha' },
      4: { desc: 'Chuveiro social' },
      5: { desc: 'Chuveiro da suíte' },
      6: { desc: 'Ar-condicionado da suíte' },
    },
    folha: {
      empresa: 'Duarte Soluções Técnicas',
      proprietario: 'Ana Beatriz Moura',
      responsavel: 'Marina Duarte',
      endereco: 'Rua das Acácias, 120, Belo Horizonte',
    },
    andares: [
      {
        uid: 'terreo',
        nome: 'Térreo',
        altura: 280,
        paredes: [norte, leste, sul, oeste, meio, suite, ...divisorias],
        portas: [
          abertura(sul, 400, 100),
          abertura(meio, 280, 130, { modelo: 'vao' }),
          abertura(meio, 450, 70, { flip: true }),
          abertura(meio, 625, 80, { flip: true }),
          abertura(meio, 945, 70, { flip: true }),
          abertura(suite, 410, 80, { flip: true }),
        ],
        janelas: [
          abertura(norte, 180, 160),
          abertura(norte, 720, 140),
          abertura(sul, 190, 180),
          abertura(sul, 940, 160),
          ...[430, 950].map((x) => abertura(norte, x, 60, { peitoril: 160, altura: 50 })),
          abertura(oeste, 720, 100),
        ],
        comodos: [
          { uid: 'c-sala', nome: 'Sala', piso: 'Madeira', x: 390, y: 460 },
          { uid: 'c-cozinha', nome: 'Cozinha', piso: 'Cerâmica', x: 200, y: 240 },
          { uid: 'c-banho', nome: 'Banho 1', piso: 'Porcelanato', x: 470, y: 240 },
          { uid: 'c-quarto', nome: 'Quarto', piso: 'Madeira', x: 690, y: 240 },
          { uid: 'c-banho-suite', nome: 'Banho 2', piso: 'Porcelanato', x: 990, y: 240 },
          { uid: 'c-suite', nome: 'Suíte', piso: 'Madeira', x: 900, y: 420 },
        ],
        equipamentos: [
          item('sofa', 52.5, 560, 270),
          item('poltrona', 200, 730, 180),
          item('estante_tv', 320, 600, 90),
          item('mesa', 550, 620, 90),
          item('planta', 590, 750),
          item('pia', 180, 35),
          item('fogao', 50, 37.5),
          item('geladeira', 335, 110, 90),
          item('lavadora', 42, 290, 270),
          item('box', 507, 53),
          item('vaso', 420, 50),
          item('box', 1047, 53),
          item('vaso', 925, 50),
          item('lavatorio', 1071, 160, 90),
          item('cama_solteiro', 827, 103),
          item('escrivaninha', 600, 85, 270),
          item('cama_casal', 997, 620, 90),
          item('armario', 735, 640, 270),
          qd,
          ...pontos.flat(2),
          gravador,
          roteador,
          frente,
          garagem,
          fundos,
          interna,
        ],
        condutos: [
          ...tronco.map(([de, para]) => conduto(de, para)),
          ...pontos.flatMap(([lampada, seus]) => seus.map((ponto) => conduto(lampada, ponto))),
        ],
        cabos: [
          cabo(frente, gravador, [1080, 850], [-40, 850], [-40, 380]),
          cabo(garagem, gravador, [-25, 825], [-25, 395], [60, 395]),
          cabo(fundos, gravador, [-25, -25], [-25, 365], [60, 365]),
          cabo(interna, gravador, [670, 358], [60, 358]),
          cabo(roteador, gravador),
        ],
        telhados: [
          {
            uid: 'telhado',
            contorno: [
              [0, 0],
              [1100, 0],
              [1100, 800],
              [0, 800],
            ],
            tipos: Array.from({ length: 4 }, () => ({ kind: 'pitch' })),
          },
        ],
        cotas: [
          { uid: 'frente', x1: 0, y1: 800, x2: 1100, y2: 800, afast: 110 },
          { uid: 'lado', x1: 1100, y1: 800, x2: 1100, y2: 0, afast: 70 },
        ],
      },
    ],
  };
}
