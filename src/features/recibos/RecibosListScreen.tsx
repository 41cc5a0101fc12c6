import { memo, useState } from 'react';
import { FlatList } from 'react-native';
import { SERVER_URL } from '@/core/session/api';
import { iniciais } from '@/features/clientes/regras';
import { abrirLink } from '@/platform/abrirLink';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { comLargura } from '@/ui/campos/LadoALado';
import { useFormulario } from '@/ui/campos/useFormulario';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { BellButton } from '@/ui/tela/BellButton';
import { Carga } from '@/ui/tela/Carga';
import { Depois } from '@/ui/tela/Depois';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista, LISTA_LONGA } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { useDoTopo } from '@/ui/tela/useDoTopo';
import { useEstavel } from '@/ui/tela/useEstavel';
import { spacing } from '@/ui/tema/tema';
import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna, Linha, letrasGrandes } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Resultados } from '@/ui/widgets/Resultados';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { type Filtros, listarRecibos, type ReciboDaLista } from './consultas';
import { SITUACOES, situacaoDe } from './regras';

/** Enough for the first screens; scrolling brings more. */
const PRIMEIROS = 30;
const SEM_FILTROS: Filtros = { busca: '', status: '', periodo: '' };
const SEGMENTOS = [{ key: '', label: 'Todos' }, ...SITUACOES.map(({ key, filtro }) => ({ key, label: filtro }))];
const PERIODOS = [
  { key: '', label: 'Qualquer período' },
  { key: 'mes', label: 'Este mês' },
  { key: '30d', label: 'Últimos 30 dias' },
  { key: 'ano', label: 'Este ano' },
] as const;

export function RecibosListScreen({ navigation }: PropsTela<'RecibosList'>) {
  const form = useFormulario(SEM_FILTROS);
  const filtros = form.dados;
  const { busca, status, periodo } = filtros;
  const [limite, setLimite] = useState(PRIMEIROS);
  const mudar = (mudanca: Partial<Filtros>) => {
    form.mudar(mudanca);
    setLimite(PRIMEIROS);
  };
  const carga = useCarga((bd) => listarRecibos(bd, filtros, limite), {
    assunto: [status, periodo],
    filtros: [busca, limite],
    soDoBanco: true,
  });
  const rolagem = useDoTopo(filtros);
  const { refreshControl } = useAtualizar(carga.recarregar);
  const [escolhendo, setEscolhendo] = useState(false);
  const limpar = busca.trim() || status || periodo ? () => mudar(SEM_FILTROS) : undefined;
  const novo = () => navigation.navigate('ReciboCreate');
  const abrir = useEstavel((id: number) => navigation.navigate('ReciboDetail', { id }));

  return (
    <Tela
      titulo="Recibos"
      subtitulo={carga.dados ? plural(carga.dados.total, 'recibo') : ' '}
      menu
      aba="Menu"
      acoes={
        <>
          <BotaoDaBarra
            icone="download"
            rotulo="Exportar recibos"
            onPress={() => abrirLink(`${SERVER_URL}/recibos/exportar-csv`)}
          />
          <BotaoDaBarra icone="plus" rotulo="Novo recibo" onPress={novo} />
          <BellButton />
        </>
      }
    >
      <Coluna style={{ paddingHorizontal: spacing.lg, paddingTop: spacing.md }}>
        <Segmentos<string>
          opcoes={SEGMENTOS}
          valor={status}
          cor={status ? situacaoDe(status).cor : 'marca'}
          aoMudar={(novo) => mudar({ status: novo })}
        />
        <Linha>
          <EntradaDeBusca
            value={busca}
            onChangeText={(texto) => mudar({ busca: texto })}
            placeholder="Buscar por cliente, número, referência…"
            containerStyle={{ flex: 1, minWidth: 0 }}
          />
          <Chip
            role="button"
            icone="calendar-outline"
            selected={periodo !== ''}
            onPress={() => setEscolhendo(true)}
            label={PERIODOS.find(({ key }) => key && key === periodo)?.label ?? 'Período'}
          />
        </Linha>
      </Coluna>
      <Carga carga={carga}>
        {({ recibos, encontrados }) => (
          <Depois>
            <FlatList
              ref={rolagem}
              {...LISTA_LONGA}
              data={recibos}
              keyExtractor={({ id }) => String(id)}
              renderItem={({ item }) => <LinhaDoRecibo recibo={item} aoAbrir={abrir} />}
              onEndReached={() => recibos.length >= limite && setLimite(limite * 3)}
              onEndReachedThreshold={1}
              refreshControl={refreshControl}
              keyboardShouldPersistTaps="handled"
              contentContainerStyle={estiloDeLista}
              ListHeaderComponent={<Resultados quantos={encontrados} aoLimpar={limpar} />}
              ListEmptyComponent={
                limpar ? (
                  <EmptyState
                    iconName="receipt-text"
                    title="Nenhum recibo encontrado"
                    actionLabel="Limpar filtros"
                    onAction={limpar}
                  />
                ) : (
                  <EmptyState
                    iconName="receipt-text"
                    title="Nenhum recibo"
                    actionLabel="+ Novo recibo"
                    onAction={novo}
                  />
                )
              }
            />
          </Depois>
        )}
      </Carga>
      <EscolhaSheet
        visible={escolhendo}
        titulo="Período"
        opcoes={PERIODOS}
        selecionada={periodo}
        onClose={() => setEscolhendo(false)}
        onSelect={(escolhido) => {
          mudar({ periodo: escolhido });
          setEscolhendo(false);
        }}
      />
    </Tela>
  );
}

const LinhaDoRecibo = memo(({ recibo, aoAbrir }: { recibo: ReciboDaLista; aoAbrir: (id: number) => void }) => {
  const { selo, cor } = situacaoDe(recibo.status_recibo);
  const { referencia, orc_numero, forma_pagamento } = recibo;
  const detalhes = [referencia && `Ref: ${referencia}`, orc_numero && `Orç. ${orc_numero}`, forma_pagamento];
  return (
    <Cartao onPress={() => aoAbrir(recibo.id)}>
      <Linha topo quebra={letrasGrandes()}>
        <Avatar tom="marca" size={36} letras={iniciais(recibo.cliente_nome ?? '') || '?'} />
        <Coluna gap={2} style={comLargura(120)}>
          <Texto tipo="legenda" peso="bold" cor="marca" linhas={1}>
            #{recibo.numero}
          </Texto>
          <Texto tipo="destaque" linhas={1}>
            {recibo.cliente_nome || '—'}
          </Texto>
          {detalhes.filter(Boolean).map((texto) => (
            <Texto key={texto} tipo="legenda" linhas={1}>
              {texto}
            </Texto>
          ))}
        </Coluna>
        <Coluna gap="xs" style={{ marginLeft: 'auto', alignItems: 'flex-end' }}>
          <Texto peso="extrabold">{fmt.brl(recibo.valor ?? 0)}</Texto>
          <Badge size="sm" tom={cor} label={selo} />
          <Texto tipo="legenda">{fmt.date(recibo.data_emissao || recibo.data_pagamento || recibo.criado_em)}</Texto>
        </Coluna>
      </Linha>
    </Cartao>
  );
});
