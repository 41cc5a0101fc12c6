import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { scheduleAutoPush } from '@/core/db/fila';
import { getErrorMessage } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import type { ConflitoDeEdicao, Escolha } from '@/core/sync/espera/conflitos';
import { decidirEdicao } from '@/negocio/visitas/seguirOs';
import { useAcao } from '@/ui/tela/useAcao';
import { useCor } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Pergunta } from './comparacao';

const DE_QUE: Readonly<Record<string, string>> = {
  os: 'da OS',
  catalogo: 'do produto',
  agenda_compromissos: 'do compromisso',
};

const OPCOES = [
  { escolha: 'local', titulo: 'Manter minha alteração', valor: 'local' },
  { escolha: 'servidor', titulo: 'Usar servidor', valor: 'atual' },
] as const;

type Escolhas = Readonly<Record<string, Escolha>>;
type Props = {
  queueId: number;
  conflito: ConflitoDeEdicao;
  perguntas: readonly Pergunta[];
  onResolved: () => void;
};

/** Two people changed the same fields: the user compares both versions and chooses, field by field. */
export function ConflitoEdicaoOs({ queueId, conflito, perguntas, onResolved }: Props) {
  const [aberta, setAberta] = useState(false);
  const [escolhas, setEscolhas] = useState<Escolhas>({});
  const faltam = perguntas.filter(({ campos }) => campos.some((campo) => !escolhas[campo])).length;

  const { executar: preparar, ocupada: ocupado } = useAcao(
    async () => {
      const { user } = useAppStore.getState();
      const bd = await getDb();
      if (useAppStore.getState().user !== user) throw new Error('A sessão mudou. Reabra a comparação.');
      await decidirEdicao(bd, queueId, conflito, escolhas);
      scheduleAutoPush();
      onResolved();
    },
    { titulo: 'Não foi possível preparar', mensagem: getErrorMessage },
  );

  return (
    <View style={estilos.bloco}>
      <Toque aria-expanded={aberta} onPress={() => setAberta(!aberta)} style={estilos.abrir}>
        <Texto tipo="destaque" cor="marca" flex>
          {`Comparar alterações ${DE_QUE[conflito.entidade] ?? 'do cliente'}`}
        </Texto>
        <Ico name={aberta ? 'chevron-up' : 'chevron-down'} size={22} color="marca" />
      </Toque>
      {aberta && (
        <View aria-live="polite" collapsable={false} style={estilos.bloco}>
          <Texto tipo="legenda">
            Escolha para cada campo. Sua cópia anterior ficará disponível abaixo. O servidor confere novamente ao
            receber.
          </Texto>
          {perguntas.map((pergunta) => (
            <EscolhaDeVersao
              key={pergunta.campos.join()}
              pergunta={pergunta}
              escolha={escolhas[pergunta.campos[0] ?? '']}
              parada={ocupado}
              aoEscolher={(escolha) =>
                setEscolhas({ ...escolhas, ...Object.fromEntries(pergunta.campos.map((campo) => [campo, escolha])) })
              }
            />
          ))}
          {faltam > 0 && (
            <Texto tipo="legenda">{faltam === 1 ? 'Falta 1 escolha.' : `Faltam ${faltam} escolhas.`}</Texto>
          )}
          <Button
            title={ocupado ? 'Preparando…' : 'Confirmar escolhas e preparar envio'}
            disabled={ocupado || faltam > 0}
            fullWidth
            onPress={preparar}
          />
        </View>
      )}
    </View>
  );
}

type PropsDaEscolha = {
  pergunta: Pergunta;
  escolha: Escolha | undefined;
  parada: boolean;
  aoEscolher: (escolha: Escolha) => void;
};

const LONGO = 40;

/** Both versions side by side; long texts one above the other. */
function EscolhaDeVersao({ pergunta: { linhas }, escolha, parada, aoEscolher }: PropsDaEscolha) {
  const tema = useTheme();
  const marca = useCor('marca');
  const nome = linhas.map((linha) => linha.nome).join(', ');
  const varias = linhas.length > 1;
  const antes = linhas.map(({ base }) => base).join(', ');
  const texto = (qual: 'local' | 'atual') =>
    linhas.map((linha) => (varias ? `${linha.nome}: ${linha[qual]}` : linha[qual])).join('\n');
  const longa = linhas.some(({ local, atual }) => Math.max(local.length, atual.length) > LONGO);
  return (
    <View role="radiogroup" aria-label={nome} style={estilos.campo}>
      <Texto tipo="destaque">{nome}</Texto>
      <Texto tipo="legenda" selectable>{`Antes: ${antes}`}</Texto>
      <View style={[estilos.opcoes, !longa && !varias && estilos.ladoALado]}>
        {OPCOES.map(({ escolha: desta, titulo, valor }) => {
          const escolhida = escolha === desta;
          return (
            <Toque
              key={desta}
              role="radio"
              aria-checked={escolhida}
              disabled={parada}
              onPress={() => aoEscolher(desta)}
              style={[
                estilos.opcao,
                !longa && !varias && estilos.metade,
                { borderColor: escolhida ? marca : tema.border, backgroundColor: escolhida ? `${marca}14` : tema.bg },
              ]}
            >
              <Texto tipo="legenda" peso="semibold" cor={escolhida ? marca : 'secundario'}>
                {escolhida ? `${titulo}\u00a0✓` : titulo}
              </Texto>
              <Texto tamanho="md" peso="medium" selectable>
                {texto(valor)}
              </Texto>
            </Toque>
          );
        })}
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { gap: spacing.md },
  abrir: { flexDirection: 'row', alignItems: 'center', minHeight: 48, marginTop: spacing.xs },
  campo: { gap: spacing.xs },
  opcoes: { gap: spacing.sm, marginTop: spacing.xs },
  ladoALado: { flexDirection: 'row', flexWrap: 'wrap' },
  opcao: {
    minHeight: 56,
    paddingHorizontal: spacing.sm,
    paddingVertical: 10,
    gap: 2,
    borderWidth: 1.5,
    borderRadius: radius.md,
  },
  // Narrow phones put one below the other.
  metade: { flexGrow: 1, flexBasis: 140 },
});
