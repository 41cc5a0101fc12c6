/*
 * Draws the chips above the client list and the line with the number of results. It keeps no
 * state: the chosen criteria and the summary come in as props, and each press hands filtrar just
 * the part that changes. The parent applies the change and renders again with the new criteria.
 */
import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import {
  type Criterios,
  ORDENS,
  PILULAS,
  type Resumo,
  rotuloDoFiltro,
  SEM_FILTROS,
  TIPOS_DA_LISTA,
  temFiltro,
} from './consulta';

type Props = {
  resumo: Resumo;
  criterios: Criterios;
  /**
   * Takes a partial change to be merged into the current criteria; what it leaves out must stay as
   * it was.
   */
  filtrar: (mudancas: Partial<Criterios>) => void;
  /**
   * Called by the chip that shows the current order; the order itself is chosen elsewhere.
   */
  aoOrdenar: () => void;
  /** How many clients the list holds. */
  resultados: number;
  /** Tells where the results begin. */
  aoMedir: (altura: number) => void;
  /**
   * Points at the native view around the status pills. That view is marked as not collapsable,
   * since Android may otherwise flatten it away and leave the ref nothing to measure.
   */
  pilulasRef: Ref<View>;
};

/** What the list can be narrowed by. It scrolls away with the clients. */
export function Filtros({ resumo, criterios, filtrar, aoOrdenar, resultados, aoMedir, pilulasRef }: Props) {
  const { status, tipo, rapido, ordem } = criterios;
  const tipos = TIPOS_DA_LISTA.filter(({ chave }) => resumo.variosTipos || chave === 'all' || chave === 'vip');
  // A status pill always sets its own status, while pressing a selected type goes back to 'all'.
  // Limpar also empties the search text, which is not shown here, and keeps the order, because
  // SEM_FILTROS has none.
  return (
    <>
      <View style={estilos.filtros} onLayout={({ nativeEvent }) => aoMedir(nativeEvent.layout.height)}>
        <View ref={pilulasRef} collapsable={false}>
          <Fileira>
            {PILULAS.map(({ chave, rotulo }) => (
              <Chip
                key={chave}
                label={`${resumo.contagem[chave]} ${rotulo}`}
                selected={chave === status}
                onPress={() => filtrar({ status: chave })}
              />
            ))}
            {ORDENS.filter(({ chave }) => chave === ordem).map(({ chave, rotulo }) => (
              <Chip key={chave} role="button" label={rotulo} selected={chave !== 'nome'} onPress={aoOrdenar} />
            ))}
          </Fileira>
        </View>
        {resumo.rapidos.length > 0 && (
          <Fileira>
            {resumo.rapidos.map((filtro) => {
              // Compared by content, because a newly read summary brings new objects for the same
              // filters. Pressing the chosen one again clears it.
              const escolhido = filtro.campo === rapido?.campo && filtro.valor === rapido.valor;
              return (
                <Chip
                  key={`${filtro.campo} ${filtro.valor}`}
                  role="checkbox"
                  label={rotuloDoFiltro(filtro)}
                  selected={escolhido}
                  onPress={() => filtrar({ rapido: escolhido ? null : filtro })}
                />
              );
            })}
          </Fileira>
        )}
        <Fileira>
          {tipos.map(({ chave, rotulo }) => (
            <Chip
              key={chave}
              label={rotulo}
              selected={chave === tipo}
              onPress={() => filtrar({ tipo: chave === tipo ? 'all' : chave })}
            />
          ))}
        </Fileira>
      </View>
      <View style={estilos.resultados}>
        <Texto cor="secundario" role="status">
          {plural(resultados, 'resultado')}
        </Texto>
        {temFiltro(criterios) && <Link texto="Limpar" onPress={() => filtrar(SEM_FILTROS)} />}
      </View>
    </>
  );
}

/**
 * The results row is at least 40 high, with or without the Limpar link.
 */
const estilos = StyleSheet.create({
  filtros: { gap: spacing.sm, paddingTop: spacing.md, paddingHorizontal: spacing.lg },
  resultados: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.lg,
    alignItems: 'center',
    minHeight: 40,
  },
});
