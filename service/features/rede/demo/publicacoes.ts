/*
 * Fills the network with sample content: posts with pictures, reactions, votes and comments, then
 * one member's profile and the pages of two companies. semearPublicacoes walks POSTS in order and
 * writes rows straight to the store, so the checks in the feed's routes do not run on this data. A
 * post must be written before its comments, and a comment before its reply, because the later row
 * carries the earlier one's id. An entry's position in POSTS also steers its reactions, so
 * inserting one changes those of the entries after it.
 */
import type { Armazem } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { REACOES } from '@/features/rede/constantes';
import { mudarPagina, mudarPerfil } from '../membros';
import type { PostGuardado } from '../posts';
import { GENTE, ha } from './gente';
import { type Cena, imagemDaDemo } from './imagens';

/**
 * What an entry sets here lands in the stored post unchanged, apart from cenas and comentarios,
 * which are taken out first and become media and comment rows. In votos the key is a member's id
 * and the value an option counted from 1: 12: 3 in the poll means that member 12 chose 'Nunca'.
 */
type Extras = Partial<PostGuardado> & {
  cenas?: Cena[];
  /** Author, text, and the post's author's reply. */
  comentarios?: [number, string, string?][];
};

/** Oldest first: hours ago, author, kind, tag, text. */
const POSTS: [number, number, string, string, string, Extras?][] = [
  [
    400,
    15,
    'dica',
    '#Redes',
    'Em hotel, ponto de acesso no corredor não atravessa o banheiro. Um a cada dois quartos, com potência baixa, resolve.',
  ],
  [
    310,
    14,
    'texto',
    '#Refrigeração',
    'Alguém de Campinas empresta uma recolhedora até sexta? A minha foi para a assistência.',
  ],
  [
    150,
    3,
    'dica',
    '#CFTV',
    'Conector de câmera externa vai dentro de caixa vedada, com a entrada do cabo para baixo. Fita isolante não passa do primeiro verão.',
  ],
  [
    130,
    11,
    'foto',
    '#Automação',
    'Quadro de automação entregue: iluminação, cortinas e bomba da piscina, tudo funcionando sem internet.',
    { cenas: ['quadro'] },
  ],
  [
    120,
    12,
    'foto',
    '#Energia Solar',
    'Primeira usina que montei do começo ao fim. Dez módulos em telha colonial, sem quebrar nenhuma.',
    { cenas: ['solar'] },
  ],
  [
    96,
    9,
    'video',
    '#Redes',
    'Para o ajudante novo entender o que acontece dentro da fibra.',
    { youtube_id: 'jZOg39v73c4', youtube_views: 1540 },
  ],
  [
    70,
    13,
    'texto',
    '#Alarme',
    'Procuro parceiro em Betim para manutenção de alarme em quatro lojas. Contrato mensal, pagamento em dia.',
  ],
  [
    50,
    1,
    'foto',
    '#Elétrica',
    'Quadro novo, circuitos identificados e DR em todas as áreas molhadas. O cliente até tirou foto.',
    {
      cenas: ['quadro'],
      comentarios: [
        [10, 'Serviço caprichado. Deixou reserva para quantos circuitos?', 'Quatro, Ivo. Aprendi com você.'],
      ],
    },
  ],
  [
    30,
    8,
    'dica',
    '#HVAC',
    'Vácuo se mede com vacuômetro, não com relógio. Abaixo de 500 mícrons e estável por dez minutos; se subir, tem umidade ou vazamento.',
    { cenas: ['split'] },
  ],
  [
    20,
    9,
    'foto',
    '#Redes',
    'Rack da escola depois de dois sábados. Cada ponto com etiqueta nas duas pontas.',
    { cenas: ['rack'] },
  ],
  [
    9,
    10,
    'dica',
    '#Elétrica',
    'DR desarmando sem motivo? Antes de trocar, procure neutro de dois circuitos emendado na mesma caixa. É a causa em oito de cada dez visitas.',
    {
      comentarios: [
        [16, 'Peguei um assim ontem, atrás do forro.'],
        [3, 'Salvei. Vou mostrar para a equipe.'],
      ],
    },
  ],
  [
    5,
    7,
    'poll',
    '#CFTV',
    'Vocês cobram a visita técnica?',
    {
      opcoes: ['Sempre', 'Cobro e abato se fechar', 'Nunca'],
      votos: { 6: 2, 8: 1, 9: 2, 10: 1, 11: 2, 12: 3, 13: 2 },
    },
  ],
  [
    2,
    7,
    'foto',
    '#CFTV',
    'Dezesseis câmeras num condomínio em Contagem, com gravador e nobreak em rack próprio.',
    { cenas: ['camera', 'rack'] },
  ],
  [
    0.4,
    6,
    'foto',
    '#Energia Solar',
    'Homologada hoje: 5,5 kWp em Sete Lagoas. Da vistoria à troca do medidor foram onze dias.',
    {
      cenas: ['solar'],
      comentarios: [
        [7, 'Onze dias é recorde! Qual inversor?', 'Um de 5 kW, com duas entradas: o telhado tem duas águas.'],
        [12, 'Orgulho de ter subido nesse telhado.'],
      ],
    },
  ],
];

export function semearPublicacoes(armazem: Armazem) {
  // The trailing = {} lets an entry stop after its text; without it, destructuring the missing
  // sixth element would throw.
  POSTS.forEach(([horas, autor_id, tipo, tag, corpo, { cenas = [], comentarios = [], ...resto } = {}], n) => {
    // Picks who reacts, with the same result on every run. For the first entry, n = 0 and author
    // 15: id 1 gives 7 % 5 = 2 and stays, id 2 gives 14 % 5 = 4 and drops out, id 3 gives 21 % 5 =
    // 1 and stays. Authors do not react to their own post.
    const plateia = GENTE.map(([id]) => id).filter((id) => id !== autor_id && (id * 7 + n * 3) % 5 < 3);
    // Skipping the first n % 3 people varies the reactions further. Odd ids get the first reaction
    // and even ids the one at 1 + n % 3, so REACOES needs at least four entries. resto is spread
    // last, so that a poll's own votos replace the empty default. Hours become minutes for ha: 0.4
    // gives 24.
    const { id: post_id } = armazem.gravar(PLATAFORMA, 'rede_posts', {
      autor_id,
      tipo,
      corpo,
      tags: [tag],
      criado_em: ha(horas * 60),
      votos: {},
      favoritos: [],
      midias: cenas.map((cena, ordem) => ({ id: ordem + 1, ordem, tipo: 'imagem', url: imagemDaDemo(armazem, cena) })),
      reacoes: Object.fromEntries(plateia.slice(n % 3).map((id) => [id, REACOES[id % 2 ? 0 : 1 + (n % 3)]])),
      ...resto,
    });
    // A comment is two thirds as old as its post and a reply one third, so the thread reads in
    // order: for a post 50 hours old, that is 3000 minutes ago, then 2000, then 1000.
    const comentar = (autor: number, texto: string, parent_id: number | null) =>
      armazem.gravar(PLATAFORMA, 'rede_comentarios', {
        post_id,
        parent_id,
        autor_id: autor,
        corpo: texto,
        criado_em: ha(horas * (parent_id ? 20 : 40)),
      });
    for (const [autor, texto, resposta] of comentarios) {
      const { id } = comentar(autor, texto, null);
      if (resposta) comentar(autor_id, resposta, id);
    }
  });
}

export function semearPaginas(armazem: Armazem) {
  mudarPerfil(armazem, 1, { bio: 'Elétrica, câmeras e energia solar em Belo Horizonte, com hora marcada.' });
  // perfil_publico has to be set, since a new page starts private and would answer 404 to other
  // companies. The two reviews average 4.5 and bring (5 + 4) * 4 = 36 points towards the company's
  // level.
  mudarPagina(armazem, EMPRESA_DEMO, {
    slug: 'duarte-solucoes',
    perfil_publico: true,
    whatsapp: '(31) 98877-4410',
    site_origem: 'gratis',
    bio: 'Instalamos e mantemos elétrica, câmeras e energia solar em casas e pequenos comércios.',
    especialidades: ['eletrica', 'cftv', 'solar'],
    area_atendimento: 'Belo Horizonte e região',
    horario_atendimento: 'Segunda a sexta, das 8h às 18h',
    avaliacoes: [
      { nome: 'Dalva Rezende', nota: 5, comentario: 'Chegaram na hora e deixaram tudo limpo.' },
      { nome: 'Caio Lacerda', nota: 4, comentario: '' },
    ],
  });
  mudarPagina(armazem, 901, {
    slug: 'sol-de-minas',
    perfil_publico: true,
    capa_cor: 'laranja',
    whatsapp: '(31) 99100-2030',
    email_contato: 'contato@soldeminas.example',
    area_atendimento: 'Sete Lagoas e até 100 km',
    bio: 'Projeto, instalação e homologação de usinas solares. Fazemos parceria com eletricistas da região.',
    especialidades: ['solar', 'eletrica'],
    avaliacoes: [{ nome: 'Laticínios Boa Vista', nota: 5, comentario: 'A conta caiu já no primeiro mês.' }],
  });
}
