/*
 * Shows the quotes that still wait for the client's answer and lets the user follow one up by
 * WhatsApp or open it. The chosen chip is the only state declared here; it picks which quotes
 * `listarAguardando` returns. Each card hands its quote back to the screen, which opens the chat,
 * then records the contact, then loads the list again. That order matters: a chat that failed to
 * open leaves no record, and the reload shows the new contact and its effect on the score.
 */
import { useState } from 'react';
import { FlatList } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { textoDoPreco } from '@/negocio/orcamentos/precos';
import { tentarAbrirLink } from '@/platform/abrirLink';
import { useAbrir } from '@/ui/navegacao/abrir';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { plural } from '@/ui/textos/formatos';
import { linkWhatsApp } from '@/ui/textos/links';
import { soDigitos } from '@/ui/textos/mascaras';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { avisarSemTelefone } from '../envio';
import { CORES } from '../lista/situacao';
import { mensagemDeRetorno } from '../mensagens';
import { type Aguardando, listarAguardando, registrarContato, type Situacao } from './aguardando';
import { detalheDoSinal, humano } from './interesse';

/**
 * The chips appear in this order. The first of each pair is the value the query filters by, the
 * second is what the user reads.
 */
const SITUACOES: readonly (readonly [Situacao, string])[] = [
  ['todos', 'Todos'],
  ['sem_resposta', 'Abriu e não respondeu'],
  ['nunca_abriu', 'Nunca abriu'],
  ['esfriando', 'Esfriando'],
];

/** From this score on, a quote is hot. */
const QUENTE = 40;

export function AguardandoRespostaScreen() {
  const [filtro, setFiltro] = useState<Situacao>('todos');
  // The filter is used twice: the loader closes over it, and `assunto` names it as what this load
  // is about, so the two must stay in step.
  const lista = useCarga((bd) => listarAguardando(bd, filtro), { assunto: [filtro] });
  const { refreshControl } = useAtualizar(lista.recarregar);

  const contatar = useAcao(async (orcamento: Aguardando) => {
    // A quote without a phone becomes an empty string here and is stopped by the length check
    // below, like a number that is too short.
    const telefone = soDigitos(orcamento.cliente_telefone ?? '');
    // Ten digits are an area code and a landline number, as in 3132224410. The eight digits of
    // 32224410 alone are not enough for a link.
    if (telefone.length < 10) return avisarSemTelefone();
    try {
      await tentarAbrirLink(linkWhatsApp(telefone, mensagemDeRetorno(orcamento.numero)));
    } catch {
      return; // what did not open is no contact
    }
    // Reached only when opening the link did not fail. It therefore counts chats that were opened;
    // whether the message was sent is not known here.
    await registrarContato(await getDb(), orcamento);
    // The new contact takes 15 points from the score, so the quote may move down. Under
    // "Esfriando" it leaves the list, its last contact now being recent.
    await lista.recarregar();
  });

  return (
    <Tela
      titulo="Aguardando resposta"
      subtitulo={lista.estado === 'carregando' ? 'Carregando…' : lista.dados && plural(lista.dados.length, 'proposta')}
      voltar
      naBarra={
        <Fileira>
          {SITUACOES.map(([situacao, rotulo]) => (
            <Chip key={situacao} label={rotulo} selected={situacao === filtro} onPress={() => setFiltro(situacao)} />
          ))}
        </Fileira>
      }
    >
      <Carga carga={lista}>
        {(orcamentos) => (
          <FlatList
            data={orcamentos}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => <Proposta orcamento={item} contatar={contatar.executar} />}
            ListHeaderComponent={
              orcamentos.length > 0 ? (
                <Texto tipo="legenda">
                  Ordenado por sinal de interesse — quem leu mais e não respondeu vem primeiro.
                </Texto>
              ) : null
            }
            ListEmptyComponent={
              <EmptyState iconName="account-clock-outline" title="Nenhuma proposta nesta situação." />
            }
            contentContainerStyle={estiloDeLista}
            refreshControl={refreshControl}
          />
        )}
      </Carga>
    </Tela>
  );
}

function Proposta({ orcamento, contatar }: { orcamento: Aguardando; contatar: (orcamento: Aguardando) => void }) {
  const abrir = useAbrir();
  const { id, aberturas, contatos, ultimo_contato } = orcamento;
  // No opening comes first, so such a quote is neutral whatever its score. Otherwise 40 is already
  // hot: 3 openings by 2 people, 5 minutes of reading and a visit today give 12 + 12 + 15 + 20 =
  // 59. A single 30-second opening today gives 25.5 and takes the other colour. The stripe and the
  // badge share the result.
  const tom = aberturas === 0 ? 'neutro' : orcamento.escore >= QUENTE ? 'perigo' : CORES.vencido;
  return (
    <Cartao faixa={tom}>
      <Coluna gap={2}>
        <Linha entre quebra>
          <Texto tipo="legenda">{orcamento.numero || '—'}</Texto>
          <Texto tipo="destaque" peso="extrabold">
            {textoDoPreco(orcamento.preco)}
          </Texto>
        </Linha>
        <Texto tamanho="lg" peso="bold">
          {orcamento.cliente_nome || 'Sem cliente'}
        </Texto>
      </Coluna>
      <Coluna gap={6}>
        <Badge label={orcamento.rotulo_sinal} tom={tom} />
        <Texto tipo="legenda">{detalheDoSinal(orcamento)}</Texto>
        {contatos > 0 && (
          <Texto tipo="legenda" cor="sucesso" peso="semibold">
            {`✓ ${plural(contatos, 'contato')}${ultimo_contato ? ` — último ${humano(ultimo_contato)}` : ''}`}
          </Texto>
        )}
      </Coluna>
      <Linha>
        <Button
          title="WhatsApp"
          icone="whatsapp"
          onPress={() => contatar(orcamento)}
          variant="whatsapp"
          style={{ flexGrow: 1 }}
        />
        <Button
          title="Abrir"
          variant="secondary"
          onPress={() => abrir('OrcamentoDetail', { id })}
          style={{ flexGrow: 1 }}
        />
      </Linha>
    </Cartao>
  );
}
