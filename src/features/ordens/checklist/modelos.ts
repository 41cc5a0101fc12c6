type Modelo = { rotulo: string; itens: readonly { descricao: string; obrigatorio: boolean }[] };

const livre = (descricao: string) => ({ descricao, obrigatorio: false });
const obrigatoria = (descricao: string) => ({ descricao, obrigatorio: true });

/** By the type of order that each one suits. */
export const CHECKLIST_MODELOS = {
  instalacao: {
    rotulo: 'Instalação (geral)',
    itens: [
      livre('Verificar local de instalação'),
      livre('Conferir material no local'),
      obrigatoria('Instalar equipamentos'),
      obrigatoria('Testar todos os equipamentos'),
      livre('Organizar e fixar cabeamento'),
      obrigatoria('Fotografar a instalação finalizada'),
      obrigatoria('Orientar o cliente sobre o uso'),
    ],
  },
  manutencao_preventiva: {
    rotulo: 'Manutenção preventiva',
    itens: [
      livre('Inspecionar equipamentos'),
      livre('Limpar e conservar o que foi instalado'),
      livre('Verificar conexões e cabos'),
      obrigatoria('Conferir registros e capacidade do sistema'),
      obrigatoria('Testar funcionamento geral'),
      obrigatoria('Registrar estado dos equipamentos'),
    ],
  },
  manutencao_corretiva: {
    rotulo: 'Manutenção corretiva',
    itens: [
      livre('Identificar a falha'),
      obrigatoria('Diagnosticar a causa raiz'),
      obrigatoria('Substituir ou reparar o que falhou'),
      obrigatoria('Testar após o reparo'),
      obrigatoria('Documentar a solução aplicada'),
    ],
  },
  vistoria: {
    rotulo: 'Vistoria técnica',
    itens: [
      livre('Avaliar estado geral'),
      livre('Verificar instalações existentes'),
      obrigatoria('Fotografar os problemas encontrados'),
      obrigatoria('Registrar o laudo no relatório'),
      livre('Orientar o responsável'),
    ],
  },
  outros: {
    rotulo: 'Serviço avulso',
    itens: [
      livre('Confirmar a necessidade com o cliente'),
      obrigatoria('Executar o serviço'),
      obrigatoria('Testar o resultado'),
      obrigatoria('Registrar a execução'),
    ],
  },
} satisfies Record<string, Modelo>;

export type ChaveDoModelo = keyof typeof CHECKLIST_MODELOS;
const CHAVES = Object.keys(CHECKLIST_MODELOS) as ChaveDoModelo[];

const modeloSugerido = (tipo: string | null | undefined) => CHAVES.find((chave) => chave === tipo);

/** The templates, with the one for this type of order first. */
export const modelosPara = (tipo: string | null | undefined) => [
  ...new Set([modeloSugerido(tipo) ?? [], CHAVES].flat()),
];
