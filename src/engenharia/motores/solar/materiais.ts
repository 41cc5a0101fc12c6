/*
 * Turns the sized AC circuits and the strings into a shopping list: breaker and conductors per
 * circuit, then one line of DC cable for all strings.
 */
import { comVirgula } from '@/core/numeros';
import { soma } from '@/engenharia/motores/numeros';
import type { CircuitoCA, Material, StringResultado } from './resultado';

function materiaisCA({ In, sec, L, fasesRede, semDim }: CircuitoCA): Material[] {
  if (!In || !sec || semDim) return [];
  const polos = fasesRede || 1;
  const materiais: Material[] = [{ nome: `Disjuntor DIN ${polos}P ${In} A curva C (geração)`, qtd: 1, un: 'un' }];
  if (L) {
    const nome = `Condutor CA ${comVirgula(sec)} mm² (geração)`;
    // Four conductors for three poles, otherwise three, rounded up after multiplying: 8.2 m × 3 =
    // 24.6 gives 25.
    materiais.push({ nome, qtd: Math.ceil(L * (polos === 3 ? 4 : 3)), un: 'm' });
  }
  return materiais;
}

export function listarMateriais(
  ca: readonly CircuitoCA[],
  strings: readonly StringResultado[],
  secaoCC: number | null,
): Material[] {
  const materiais = ca.flatMap(materiaisCA);
  // L is one way, so three strings of 10 m need 60 m.
  const metros = soma(strings, (s) => 2 * (s.L ?? 0));
  if (secaoCC !== null && metros > 0) {
    materiais.push({ nome: `Cabo solar CC ${comVirgula(secaoCC)} mm²`, qtd: Math.ceil(metros), un: 'm' });
  }
  return materiais;
}
