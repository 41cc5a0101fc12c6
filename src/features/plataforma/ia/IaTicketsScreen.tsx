import { useState } from 'react';
import { getErrorMessage } from '@/core/session/api';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { Dialogo } from '@/ui/folhas/Dialogo';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Abas } from '@/ui/widgets/Abas';
import { Linha } from '@/ui/widgets/Arranjo';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { timeAgo } from '../formatos';
import { Lista } from '../Lista';
import { Falha, ITALICO } from '../pecas';
import { buscarTickets, responderTicket, type Ticket } from './ia';

const ABAS = [
  { key: 'pendente', label: 'Pendentes' },
  { key: 'respondido', label: 'Respondidos' },
] as const;

const VAZIO = {
  pendente: { icon: 'check-circle-outline', title: 'Nenhum ticket pendente.' },
  respondido: { icon: 'folder-multiple-outline', title: 'Nenhum ticket respondido ainda.' },
} as const;

function Resposta({ ticket, aoFechar, aoEnviar }: { ticket: Ticket; aoFechar: () => void; aoEnviar: () => void }) {
  const [texto, setTexto] = useState('');
  const [promover, setPromover] = useState(true);
  const enviar = useAcao(async () => {
    await responderTicket(ticket.id, texto, promover);
    aoEnviar();
  });
  return (
    <Dialogo
      titulo="Responder ticket"
      botao={{ title: 'Enviar resposta', disabled: !texto.trim(), loading: enviar.ocupada, onPress: enviar.executar }}
      aoFechar={aoFechar}
    >
      <Texto cor="secundario" linhas={4} style={ITALICO}>{`"${ticket.mensagem_usuario}"`}</Texto>
      <Input
        accessibilityLabel="Resposta"
        placeholder="Digite a resposta para o usuário..."
        multiline
        numberOfLines={4}
        autoFocus
        value={texto}
        onChangeText={setTexto}
      />
      <LinhaDeInterruptor
        titulo="Sugerir como resposta pronta para perguntas parecidas"
        valor={promover}
        aoMudar={setPromover}
      />
    </Dialogo>
  );
}

export function IaTicketsScreen({ navigation }: PropsTela<'DevIaTickets'>) {
  const [aba, setAba] = useState<Ticket['status']>('pendente');
  const [aberto, setAberto] = useState<{ ticket: Ticket }>();
  const tickets = useConsulta(() => buscarTickets(aba), { assunto: [aba] });
  const aoEnviar = () => {
    // Only the panel that sent closes, not one that was opened meanwhile.
    setAberto((atual) => (atual === aberto ? undefined : atual));
    void tickets.recarregar();
  };
  return (
    <Tela
      titulo="Suporte IA (Ivrena)"
      voltar
      acoes={
        <BotaoDaBarra
          icone="lightbulb-outline"
          rotulo="Sugestões de Resposta Pronta"
          onPress={() => navigation.navigate('DevIaRespostasProntas')}
        />
      }
    >
      <Abas opcoes={ABAS} valor={aba} aoMudar={setAba} />
      {tickets.erro ? (
        <Falha texto={getErrorMessage(tickets.erro)} aoTentar={tickets.recarregar} />
      ) : (
        <Lista consulta={tickets} itens={tickets.dados} chave={({ id }) => id} vazio={VAZIO[aba]} semPuxar>
          {(ticket) => (
            <Cartao onPress={ticket.status === 'pendente' ? () => setAberto({ ticket }) : undefined}>
              <Linha>
                <Texto
                  tipo="legenda"
                  peso="bold"
                  linhas={1}
                  flex
                >{`${ticket.usuario_nome || 'Usuário'} · ${ticket.empresa_nome || 'Empresa'}`}</Texto>
                <Texto tipo="legenda">{timeAgo('tickets', ticket.created_at)}</Texto>
              </Linha>
              <Texto>{ticket.mensagem_usuario}</Texto>
              {ticket.contexto ? (
                <Texto tipo="legenda" linhas={2} style={ITALICO}>
                  {ticket.contexto}
                </Texto>
              ) : null}
              {ticket.status === 'respondido' && ticket.resposta_dev ? (
                <Nota>
                  <Texto tipo="rotulo">SUA RESPOSTA</Texto>
                  <Texto>{ticket.resposta_dev}</Texto>
                </Nota>
              ) : (
                <Texto peso="bold" cor="marca">
                  Responder
                </Texto>
              )}
            </Cartao>
          )}
        </Lista>
      )}
      {aberto && <Resposta ticket={aberto.ticket} aoFechar={() => setAberto(undefined)} aoEnviar={aoEnviar} />}
    </Tela>
  );
}
