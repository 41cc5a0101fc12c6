import type { Registro } from '@service/base/armazem';
import { nomeDoCampo } from './nomes';
import { TABELAS } from './tabelas';
import { mesmoValor } from './valores';

export type Conflito = {
  codigo: 'os_conflito' | 'edicao_conflito';
  entidade: string;
  message: string;
  campos: Record<string, { nome: string; base: unknown; local: unknown; atual: unknown }>;
};

/** In these, nought says as little as nothing. */
const SEM_ZERO = ['valor', 'valor_final', 'cliente_id', 'duracao_prevista_min'];

/** Days may travel with a time, hours with seconds, lists as text; an empty list is as good as none. */
function comparavel(campo: string, valor: unknown) {
  const texto = typeof valor === 'object' && valor !== null ? JSON.stringify(valor) : valor;
  if (texto === '[]' || texto === '{}' || (SEM_ZERO.includes(campo) && !Number(texto))) return null;
  if (/^data(_|$)/.test(campo)) return String(texto ?? '').slice(0, 10);
  return /^hora(_|$)/.test(campo) ? String(texto ?? '').slice(0, 5) : texto;
}
const iguais = (campo: string, a: unknown, b: unknown) => mesmoValor(comparavel(campo, a), comparavel(campo, b));

/**
 * The fields that somebody else changed since an edit began, and to something else than the edit, with those that mean
 * something only beside them. A field that the service never received was changed by nobody.
 */
export function conflitoDe(
  entidade: string,
  atual: Registro,
  base: Record<string, unknown>,
  novos: Record<string, unknown>,
): Conflito | undefined {
  const regra = TABELAS[entidade]?.conflito;
  if (!regra) return undefined;
  const diferentes = Object.keys(base).filter(
    (campo) => campo in atual && !regra.livres?.includes(campo) && !iguais(campo, atual[campo], novos[campo]),
  );
  const disputados = diferentes.filter((campo) => !iguais(campo, atual[campo], base[campo]));
  if (disputados.length === 0) return undefined;
  const juntos = regra.juntos.filter((grupo) => grupo.some((campo) => disputados.includes(campo)));
  const campos = diferentes.filter((campo) => disputados.includes(campo) || juntos.flat().includes(campo));
  return {
    codigo: entidade === 'os' ? 'os_conflito' : 'edicao_conflito',
    entidade,
    message: 'Outra pessoa alterou os mesmos dados enquanto você editava. Compare e escolha o que vale.',
    campos: Object.fromEntries(
      campos.map((campo) => [
        campo,
        {
          nome: nomeDoCampo(campo),
          base: base[campo] ?? null,
          local: novos[campo] ?? null,
          atual: atual[campo] ?? null,
        },
      ]),
    ),
  };
}
