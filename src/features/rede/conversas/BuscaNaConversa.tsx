/*
 * A search panel inside a conversation: the typed text is trimmed and debounced into q, the
 * matching messages are listed, and tapping one hands its id to the parent. The panel does not
 * open the message itself.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { useDebounce } from '@/ui/campos/useDebounce';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing, useTheme } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { buscarNaConversa } from './chat';
import { autorDe, nomeDoAnexo, timeHM } from './formatos';

type Props = { conversaId: number; outroNome: string; aoEscolher: (id: number) => void };

const MINIMO = 2;

export function BuscaNaConversa({ conversaId, outroNome, aoEscolher }: Props) {
  const tema = useTheme();
  const [texto, setTexto] = useState('');
  // Trimmed before the wait, so a trailing space does not change q.
  const q = useDebounce(texto.trim(), 300);
  const ativa = q.length >= MINIMO;
  const busca = useConsulta(() => buscarNaConversa(conversaId, q), { assunto: [ativa], filtros: [q], ativa });
  // Covers the time before the first answer.
  const achadas = busca.dados ?? [];
  // The results are hidden according to the live text, not q, so they vanish as soon as fewer than
  // two characters remain, without the 300 ms delay. A message without text is listed by its
  // attachment's name.
  return (
    <View style={[estilos.painel, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      <EntradaDeBusca
        value={texto}
        onChangeText={setTexto}
        placeholder="Buscar nesta conversa"
        maxLength={60}
        autoFocus
      />
      {texto.trim().length < MINIMO ? null : achadas.length === 0 ? (
        <Texto cor="secundario" centro style={estilos.achada}>
          {busca.estado === 'falhou' ? 'Não foi possível buscar agora.' : 'Nenhuma mensagem encontrada.'}
        </Texto>
      ) : (
        <ScrollView keyboardShouldPersistTaps="handled" style={estilos.achadas}>
          {achadas.map((msg) => (
            <Toque key={msg.id} onPress={() => aoEscolher(msg.id)} style={estilos.achada}>
              <Texto tipo="legenda">{`${autorDe(msg, outroNome)} · ${fmt.date(msg.criado_em)} ${timeHM(msg.criado_em)}`}</Texto>
              <Texto linhas={2}>{msg.corpo || nomeDoAnexo(msg.anexo_nome)}</Texto>
            </Toque>
          ))}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * The height limit makes long results scroll inside the panel instead of pushing the conversation
 * away.
 */
const estilos = StyleSheet.create({
  painel: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm, borderBottomWidth: StyleSheet.hairlineWidth },
  achadas: { maxHeight: 220 },
  achada: { paddingHorizontal: spacing.xs, paddingVertical: spacing.sm },
});
