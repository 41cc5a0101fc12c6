import fc from 'fast-check';
import { expect, test } from 'vitest';
import { type ComponenteComPreco, calcularPrecosKit, type PoliticaDoKit } from './precos';

const de = (preco_catalogo: number, quantidade = 1): ComponenteComPreco => ({ preco_catalogo, quantidade });

test.each<[ComponenteComPreco, number]>([
  [{ modo_preco: 'customizado', preco_unit: 0, preco_catalogo: 50 }, 0],
  [{ modo_preco: 'customizado', preco_unit: null, preco_catalogo: 50 }, 50],
  [{ preco_unit: 0, preco_catalogo: 50 }, 0],
  [{ modo_preco: 'catalogo', preco_unit: 30, preco_catalogo: 50, quantidade: 0 }, 50],
  [{ modo_preco: 'desconto', desconto_percent: 10, preco_catalogo: 50, quantidade: '2' }, 90],
  [{ modo_preco: 'desconto', desconto_percent: 150, preco_catalogo: 50 }, 0],
  [{ modo_preco: 'desconto', desconto_percent: 10, preco_unit: 30 }, 30],
  [de(1.005), 1],
  [de(2.675), 2.68],
])('%o alone costs %s', (componente, total) => {
  expect(calcularPrecosKit({}, [componente])).toMatchObject({ total, politica: 'componente' });
});

test.each<[PoliticaDoKit, ComponenteComPreco[], number[], number]>([
  [{ preco_fixo_total: 100 }, [de(10), de(20), de(30)], [16.67, 33.33, 50], 100],
  [{ preco_fixo_total: 250, markup_percent: 40 }, [de(120, 2), de(80)], [93.75, 62.5], 250],
  [{ preco_fixo_total: 90 }, [de(0), de(0, 2), de(0, 3)], [30, 15, 10], 90],
  [{ preco_fixo_total: 10 }, [de(5, 3)], [3.33], 9.99],
  [{ preco_fixo_total: 100.01 }, [de(50), de(50), de(0)], [50, 50.01, 0], 100.01],
  [{ preco_fixo_total: 0 }, [de(50)], [0], 0],
  [{ preco_fixo_total: 10 }, [], [], 0],
  [{ markup_percent: 40 }, [{ custo_catalogo: 50 }, { ...de(9), custo_catalogo: 0 }, de(9)], [70, 0, 9], 79],
])('under %o, %o are priced %o', (kit, componentes, unitarios, total) => {
  const politica = 'preco_fixo_total' in kit ? 'fechado' : 'markup';
  expect(calcularPrecosKit(kit, componentes)).toEqual({ unitarios, total, politica });
});

test('a fixed total is shared out to the cent, and no share is negative', () => {
  fc.assert(
    fc.property(fc.nat(2000), fc.array(fc.nat(3), { minLength: 1, maxLength: 12 }), (centavos, bases) => {
      const { unitarios, total } = calcularPrecosKit(
        { preco_fixo_total: centavos / 100 },
        bases.map((base) => de(base)),
      );
      expect(total).toBe(centavos / 100);
      expect(Math.min(...unitarios)).toBeGreaterThanOrEqual(0);
    }),
  );
});
