import { buscar, congelar } from '@/engenharia/motores/tabelas';
import { demanda } from './cemigDemanda';
import { entrada } from './cemigEntrada';
import { checklist, enquadrar } from './cemigGeracao';
import type { Perfil } from './perfil';

/** ND 5.1 table 6: largest motor in direct start by supply type, CV. */
const T6_DIRETA: Readonly<Record<string, number>> = congelar({ A: 2, B: 5, H: 10, C: 5 });

/** Cemig, supply in low voltage (ND 5.1) with the micro-generation rules of ND 5.30. */
export const CEMIG_ND51: Perfil = congelar({
  id: 'cemig_nd51_2026_03',
  nome: 'Cemig ND 5.1',
  revisao: 'MAR/2026',
  vigencia: '23/03/2026',
  fonte: 'https://www.cemig.com.br',
  limiteQuedaTotal: { pct: 4, fonte: 'ND 5.1 item 7.8.3: da medição aos pontos de uso, com o ramal interno' },
  secaoMinimaRamalInterno: true,
  limiteMotorDireto: (tipo) => buscar(T6_DIRETA, tipo) ?? null,
  gd: { norma: 'ND 5.30, junho de 2025', enquadrar, checklist },
  demanda,
  entrada,
});
