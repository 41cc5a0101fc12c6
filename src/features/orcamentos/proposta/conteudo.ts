export type Etapa = { titulo?: string | null; descricao?: string | null };
export type Diferencial = Etapa & { icone?: string | null };

/** The texts and the title style of a commercial proposal. */
export type Conteudo = {
  abertura: { titulo: string; corpo: string };
  diferenciais: readonly Diferencial[];
  metodologia: readonly Etapa[];
  garantia_termos: { texto: string };
  validade_dias: number;
  estilo: { fonte_titulo: string; cor_titulo: string; cor_destaque: string; tamanho_titulo: number };
};

/** Some fields, and of the nested ones some members. */
export type Parcial = { [K in keyof Conteudo]?: (K extends Aninhado ? Partial<Conteudo[K]> : Conteudo[K]) | null };
type Aninhado = (typeof ANINHADOS)[number];
const ANINHADOS = ['abertura', 'garantia_termos', 'estilo'] as const;

export const PROPOSTA_COMERCIAL_DEFAULT: Conteudo = {
  abertura: {
    titulo: 'Sobre esta proposta',
    corpo: [
      'Esta proposta foi preparada especialmente para o seu projeto.',
      'Nossa equipe avaliou as necessidades técnicas e elaborou uma solução completa, que reúne qualidade, segurança e o melhor retorno para o seu investimento.',
      'Estamos à disposição para esclarecer dúvidas e fazer os ajustes necessários antes do início dos trabalhos.',
    ].join('\n\n'),
  },
  diferenciais: [
    {
      icone: '🛠️',
      titulo: 'Equipe técnica qualificada',
      descricao: 'Profissionais treinados e experientes, que trabalham de acordo com as normas técnicas.',
    },
    {
      icone: '🏅',
      titulo: 'Materiais e equipamentos de qualidade',
      descricao: 'Produtos de procedência, escolhidos para durar e com garantia do fabricante.',
    },
    {
      icone: '📅',
      titulo: 'Prazos e cronogramas confiáveis',
      descricao: 'Cada etapa é planejada com você e entregue na data combinada.',
    },
    {
      icone: '🤝',
      titulo: 'Suporte e atendimento pós-venda',
      descricao: 'Continuamos por perto depois da entrega, sempre que você precisar.',
    },
  ],
  metodologia: [
    { titulo: '1. Visita técnica e levantamento', descricao: 'Conhecemos o local e entendemos o que o projeto exige.' },
    {
      titulo: '2. Elaboração e aprovação da proposta',
      descricao: 'Apresentamos escopo, valores e prazos com clareza, para a sua aprovação.',
    },
    {
      titulo: '3. Execução do serviço',
      descricao: 'Realizamos o trabalho com organização, segurança e cuidado com o seu espaço.',
    },
    {
      titulo: '4. Testes, entrega e acompanhamento',
      descricao: 'Testamos tudo com você, orientamos o uso e acompanhamos o resultado.',
    },
  ],
  garantia_termos: {
    texto: [
      'Garantia de serviço: os serviços têm garantia contra defeitos de instalação pelo prazo indicado nesta proposta.',
      'Garantia de materiais e equipamentos: vale a garantia do fabricante, mediante a apresentação da nota fiscal.',
      'Condições gerais: alterações de escopo serão formalizadas por aditivo antes da sua execução.',
      'Aceite: a aprovação desta proposta significa a concordância com os seus termos e dá início ao planejamento dos serviços.',
    ].join('\n\n'),
  },
  validade_dias: 15,
  estilo: { fonte_titulo: 'moderna', cor_titulo: '#0f172a', cor_destaque: '#00B7C2', tamanho_titulo: 12 },
};

export const sobrepor = (base: Conteudo, mudanca: Parcial): Conteudo => ({
  abertura: { ...base.abertura, ...mudanca.abertura },
  diferenciais: mudanca.diferenciais ?? base.diferenciais,
  metodologia: mudanca.metodologia ?? base.metodologia,
  garantia_termos: { ...base.garantia_termos, ...mudanca.garantia_termos },
  validade_dias: mudanca.validade_dias ?? base.validade_dias,
  estilo: { ...base.estilo, ...mudanca.estilo },
});

/** Two changes as one. */
export const somarMudancas = (antes: Parcial, depois: Parcial): Parcial => ({
  ...antes,
  ...depois,
  ...Object.fromEntries(ANINHADOS.map((campo) => [campo, { ...antes[campo], ...depois[campo] }])),
});

export const toApiPayload = (conteudo: Conteudo, orcamentoId: number | null, comoModelo: boolean) => ({
  ...(orcamentoId ? { orcamento_id: orcamentoId } : {}),
  salvar_como_modelo: comoModelo,
  abertura_titulo: conteudo.abertura.titulo,
  abertura_corpo: conteudo.abertura.corpo,
  diferenciais: conteudo.diferenciais,
  metodologia: conteudo.metodologia,
  garantia_termos_texto: conteudo.garantia_termos.texto,
  validade_dias: conteudo.validade_dias,
  estilo_fonte_titulo: conteudo.estilo.fonte_titulo,
  estilo_cor_titulo: conteudo.estilo.cor_titulo,
  estilo_cor_destaque: conteudo.estilo.cor_destaque,
  estilo_tamanho_titulo: conteudo.estilo.tamanho_titulo,
});
