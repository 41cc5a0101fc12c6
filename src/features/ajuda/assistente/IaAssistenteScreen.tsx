import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { palette, spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Chip } from '@/ui/widgets/Chip';
import { IvrenaIcon } from '@/ui/widgets/IvrenaIcon';
import { Texto } from '@/ui/widgets/Texto';
import { Balao } from './Balao';
import { criarConversa, estaGuardada, type Mensagem } from './conversa';
import { Entrada } from './Entrada';
import { ZOVU_NOME } from './ia';
import { useDitado } from './useDitado';

const SUGESTOES = ['Agenda de hoje', 'Orçamentos em aberto', 'Contratos vencendo', 'Ranking de vendedores'];

export function IaAssistenteScreen() {
  const [conversa] = useState(criarConversa);
  const { mensagens, carregando, enviando } = useStore(conversa.estado);
  useFocusEffect(useCallback(() => void conversa.abrir(), [conversa]));
  const [texto, setTexto] = useState('');
  const ditado = useDitado(setTexto);
  const rolagem = useRef<ScrollView>(null);

  const enviar = (dito: string) => {
    if (!dito.trim() || enviando) return;
    setTexto('');
    void conversa.enviar(dito.trim());
  };
  const apagar = useAcao(async (mensagem: Mensagem) => {
    if (
      estaGuardada(mensagem) &&
      (await confirmar('Apagar mensagem', 'Tem certeza?', { sim: 'Apagar', destrutivo: true }))
    )
      await conversa.apagar(mensagem.id);
  });
  const limpar = useAcao(async () => {
    const pergunta = 'Apagar todo o histórico? Essa ação não pode ser desfeita.';
    if (!(await confirmar(`Limpar conversa com ${ZOVU_NOME}`, pergunta, { sim: 'Limpar', destrutivo: true }))) return;
    if (!(await conversa.limpar())) alertar('Não foi possível limpar', 'A conversa continua guardada. Tente de novo.');
  });

  const espera = ditado.transcrevendo ? 'Transcrevendo áudio…' : enviando && `${ZOVU_NOME} pensando…`;
  const ocupacao = espera || (carregando && 'Carregando conversa…');
  return (
    <Tela
      titulo={ZOVU_NOME}
      subtitulo="Assistente Inteligente"
      antesDoTitulo={<IvrenaIcon size={20} />}
      voltar
      acoes={<BotaoDaBarra icone="trash-can-outline" rotulo="Limpar conversa" onPress={limpar.executar} />}
      rodape={
        <Entrada
          texto={texto}
          aoDigitar={setTexto}
          aoEnviar={() => enviar(texto)}
          enviando={enviando}
          ditado={ditado}
        />
      }
    >
      {ditado.gravando && (
        <Aviso tom="perigo" icone="microphone" titulo="Gravando… Toque em ⏹ para parar" style={estilos.gravando} />
      )}
      <ScrollView
        ref={rolagem}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={estilos.lista}
        onContentSizeChange={() => rolagem.current?.scrollToEnd()}
        onLayout={() => rolagem.current?.scrollToEnd({ animated: false })}
      >
        {mensagens.map((mensagem) => (
          <Balao key={mensagem.id} mensagem={mensagem} aoSegurar={apagar.executar} />
        ))}
        {/* Its room is always there, so that nothing jumps when the reply comes. */}
        <Linha style={estilos.espera}>
          {ocupacao && <ActivityIndicator color={palette.brand} />}
          <Texto tipo="legenda" anuncia>
            {ocupacao || ''}
          </Texto>
        </Linha>
      </ScrollView>
      {mensagens.length <= 1 && !enviando && (
        <Linha quebra style={estilos.sugestoes}>
          {SUGESTOES.map((sugestao) => (
            <Chip key={sugestao} role="button" label={sugestao} selected={false} onPress={() => enviar(sugestao)} />
          ))}
        </Linha>
      )}
    </Tela>
  );
}

const estilos = StyleSheet.create({
  gravando: { margin: spacing.md, marginBottom: 0 },
  lista: { gap: spacing.md, padding: spacing.lg, paddingBottom: spacing.sm },
  espera: { minHeight: 24 },
  sugestoes: { padding: spacing.lg, paddingTop: 0 },
});
