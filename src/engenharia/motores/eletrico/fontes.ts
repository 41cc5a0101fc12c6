import type { Perfil } from '@/engenharia/motores/perfis/perfil';
import type { LimiteQueda } from './tabelas';

export interface Regra {
  id: string;
  texto: string;
  fonte: string;
  /** an official standard, a source that reproduces one, physics, or a criterion of our own */
  nivel: 'oficial' | 'secundaria' | 'fisica' | 'interna';
}

const regra = (id: string, texto: string, fonte: string, nivel: Regra['nivel']): Regra => ({ id, texto, fonte, nivel });

const GUIA = 'Guia Prysmian Baixa Tensão Rev. 9';

export function notas(perfil: Perfil | null): string[] {
  return [
    perfil
      ? `Demanda e entrada seguem o perfil ${perfil.nome} (${perfil.revisao}), copiado da norma da distribuidora, ainda sem revisão por engenheiro.`
      : 'Sem distribuidora escolhida: fatores de demanda e critério de entrada são internos do sistema e não seguem a tabela de uma distribuidora.',
    'Tabelas de capacidade, fatores de correção e limites de queda de tensão vêm de guia de fabricante que reproduz a NBR 5410:2004; falta a conferência no texto licenciado.',
    'A seleção de DPS, DR, curva de disjuntor e aterramento depende da análise do profissional responsável.',
  ];
}

/** Where each rule of the calculation comes from. */
export function regras(perfil: Perfil | null, limite: LimiteQueda, isolacao: string): Regra[] {
  const nd = `ND 5.1 ${perfil?.revisao}`;
  return [
    regra(
      'capacidade',
      `Capacidade de condução: tabela ${isolacao === 'epr' ? '37' : '36'} da NBR 5410:2004`,
      GUIA,
      'secundaria',
    ),
    regra('correcao', 'FCT tabela 40 e FCA tabela 42 (em feixe) da NBR 5410:2004', GUIA, 'secundaria'),
    regra(
      'queda',
      'ΔV = k·I·L·(R·cos φ + X·sen φ), R na temperatura de operação',
      `${GUIA}, Tabelas 18 e 28`,
      'secundaria',
    ),
    regra(
      'limiteQueda',
      `Limite: circuito ${limite.terminal}%, total ${limite.total}%`,
      limite.fonte,
      perfil ? 'oficial' : 'secundaria',
    ),
    regra(
      'pe',
      'Seção mínima do PE e do neutro',
      'NBR 5410:2004 pelo Guia Prysmian Rev. 9, Tabelas 3 e 4',
      'secundaria',
    ),
    regra(
      'sobrecarga',
      'Sobrecarga: Ib ≤ In ≤ Iz e I2 ≤ 1,45·Iz, com I2 = 1,45·In',
      'Critério usual, a conferir na NBR 5410',
      'interna',
    ),
    regra(
      'curto',
      'Curto presumido no quadro: U0 / |Zrede + Zalimentadores|, por dado informado',
      'Método simplificado, sem validação',
      'interna',
    ),
    regra(
      'previsao',
      'Previsão por ambiente: iluminação e tomadas',
      'NBR 5410 item 9.5.2 por material didático, confirmada pelo profissional',
      'secundaria',
    ),
    regra(
      'fpMotor',
      'Fator de potência 0,8 em motor; 0,92 em tomadas e iluminação',
      perfil ? 'Critério interno em motor; ND 5.1 Tabelas 10 e 13 nos demais' : 'Critério interno',
      'interna',
    ),
    ...(perfil
      ? [
          regra('demanda', 'Demanda D = a + b + c + d', `${nd}, item 8.2 e Tabelas 10 e 13`, 'oficial'),
          regra('entrada', 'Padrão de entrada por faixa', `${nd}, Tabelas 1 a 3`, 'oficial'),
          regra(
            'motores',
            'Motores: demanda individual e limite de partida direta',
            `${nd}, Tabelas 6, 14 e 15`,
            'oficial',
          ),
        ]
      : [regra('demanda', 'Demanda e entrada sem distribuidora', 'Critério interno', 'interna')]),
  ];
}

/** Added when the project has photovoltaic generation. */
export const regrasSolares = (): Regra[] => [
  regra(
    'fvTensao',
    'String: Voc e Vmp corrigidos pela temperatura com os coeficientes do datasheet; célula pela NOCT',
    'Fórmula usual com dados do fabricante',
    'fisica',
  ),
  regra(
    'fvCabo',
    'Cabo CC: seção, capacidade e fator da corrente de cálculo informados',
    'Profissional e datasheet. NBR 16690 e NBR 16612 sem acesso ao texto',
    'interna',
  ),
  regra(
    'fvGd',
    'Limite pela potência disponibilizada, proteções no inversor e DSV só sem inversor',
    'Cemig ND 5.30, junho de 2025',
    'oficial',
  ),
];
