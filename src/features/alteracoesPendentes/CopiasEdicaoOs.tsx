import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CopiaDeEdicao } from '@/core/sync/espera/conflitos';
import { REGISTROS } from '@/registros/todos';
import { spacing } from '@/ui/tema/tema';
import { Dobra } from '@/ui/widgets/Dobra';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { rotuloEntidade } from './rotulos';
import { valorLegivel } from './valores';

/** What edits held before the user settled them, so that no text is lost. */
export function CopiasEdicaoOs({ copias }: { copias: readonly CopiaDeEdicao[] }) {
  const [aberta, setAberta] = useState<number>();
  if (copias.length === 0) return null;
  return (
    <View style={estilos.bloco}>
      <Texto tamanho="lg" peso="bold" role="heading">
        Cópias anteriores das comparações
      </Texto>
      <Texto tipo="legenda">Consulte e copie o texto preservado antes das suas escolhas.</Texto>
      {copias.map(({ id, entidade, payload }, indice) => (
        <Dobra
          key={id}
          titulo={`Consultar cópia ${indice + 1}`}
          subtitulo={rotuloEntidade(entidade)}
          aberta={aberta === id}
          aoAlternar={(abrir) => setAberta(abrir ? id : undefined)}
        >
          {Object.entries(REGISTROS[entidade]?.campos ?? {})
            .filter(([campo]) => campo in payload && !campo.endsWith('_id'))
            .map(([campo, nome]) => (
              <Texto key={campo} selectable>
                <Trecho peso="bold">{`${nome}: `}</Trecho>
                {valorLegivel(campo, payload[campo])}
              </Texto>
            ))}
        </Dobra>
      ))}
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { gap: spacing.sm, marginTop: spacing.xxl },
});
