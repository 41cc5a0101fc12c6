import type { Registro } from '@service/base/armazem';
import { mesmoValor } from '@/core/db/diferencas';
import { REGISTROS } from '@/registros/todos';
import { iguais as iguaisNaOs } from '@/sync-rules/camposDaOs';
import { TABELAS } from './tabelas';

export type Conflito = {
  codigo: 'os_conflito' | 'edicao_conflito';
  entidade: string;
  message: string;
  campos: Record<string, { nome: string; base: unknown; local: unknown; atual: unknown }>;
};

/** An empty list is as good as none, and lists may travel as text. */
const comparavel = (valor: unknown) => {
  const texto = typeof valor === 'object' && valor !== null ? JSON.stringify(valor) : valor;
  return texto === '[]' || texto === '{}' ? null : texto;
};
const iguais = (entidade: string, campo: string, a: unknown, b: unknown) =>
  entidade === 'os' ? iguaisNaOs(campo, a, b) : mesmoValor(comparavel(a), comparavel(b));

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
  const nomes = TABELAS[entidade]?.conflito;
  if (!nomes) return undefined;
  const diferentes = Object.keys(base).filter(
    (campo) => nomes[campo] && campo in atual && !iguais(entidade, campo, atual[campo], novos[campo]),
  );
  const disputados = diferentes.filter((campo) => !iguais(entidade, campo, atual[campo], base[campo]));
  if (disputados.length === 0) return undefined;
  const juntos = (REGISTROS[entidade]?.juntos ?? []).filter((grupo) =>
    grupo.some((campo) => disputados.includes(campo)),
  );
  const campos = diferentes.filter((campo) => disputados.includes(campo) || juntos.flat().includes(campo));
  return {
    codigo: entidade === 'os' ? 'os_conflito' : 'edicao_conflito',
    entidade,
    message: 'Outra pessoa alterou os mesmos dados enquanto você editava. Compare e escolha o que vale.',
    campos: Object.fromEntries(
      campos.map((campo) => [
        campo,
        {
          nome: nomes[campo] ?? campo,
          base: base[campo] ?? null,
          local: novos[campo] ?? null,
          atual: atual[campo] ?? null,
        },
      ]),
    ),
  };
}
