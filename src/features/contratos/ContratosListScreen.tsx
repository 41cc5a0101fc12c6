import { FlatList } from 'react-native';
import { iniciais } from '@/features/clientes/regras';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BellButton } from '@/ui/tela/BellButton';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Resultados } from '@/ui/widgets/Resultados';
import { Texto } from '@/ui/widgets/Texto';
import { type Filtros, listarContratos } from './contratos';
import { CORES, type Contrato, diasDeAviso, SITUACOES, situacaoDe, tipoDe } from './regras';

const SEM_FILTROS: Filtros = { busca: '', status: '', tipo: '' };

export function ContratosListScreen({ navigation }: PropsTela<'ContratosList'>) {
  const { dados: filtros, mudar } = useFormulario(SEM_FILTROS);
  const { busca, status, tipo } = filtros;
  const carga = useCarga((bd) => listarContratos(bd, filtros), { filtros: [busca, status, tipo] });
  const { refreshControl } = useAtualizar(carga.recarregar);
  const limpar = busca.trim() || status || tipo ? () => mudar(SEM_FILTROS) : undefined;
  const alternar = (campo: 'status' | 'tipo', valor: string) => ({
    escolhido: filtros[campo] === valor,
    onPress: () => mudar({ [campo]: filtros[campo] === valor ? '' : valor }),
  });

  return (
    <Tela
      titulo="Contratos"
      subtitulo={carga.dados ? plural(carga.dados.total, 'contrato') : ' '}
      menu
      aba="Menu"
      acoes={<BellButton />}
    >
      <Carga carga={carga}>
        {({ contratos, ativos, manutencao, venda, vencendo30 }) => (
          <FlatList
            data={contratos}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <LinhaDoContrato contrato={item} aoAbrir={() => navigation.navigate('ContratoDetail', { id: item.id })} />
            )}
            refreshControl={refreshControl}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={estiloDeLista}
            ListHeaderComponent={
              <Coluna gap="md">
                <Quadros>
                  <Quadro
                    rotulo="Ativos"
                    valor={ativos}
                    icone="check-circle-outline"
                    cor={CORES.verde}
                    {...alternar('status', 'ativo')}
                  />
                  <Quadro
                    rotulo="Manutenção"
                    valor={manutencao}
                    icone="wrench-outline"
                    cor="marca"
                    {...alternar('tipo', 'manutencao')}
                  />
                  <Quadro
                    rotulo="Venda"
                    valor={venda}
                    icone="file-document-outline"
                    cor={CORES.ciano}
                    {...alternar('tipo', 'venda')}
                  />
                  <Quadro
                    rotulo="Vencendo 30d"
                    valor={vencendo30}
                    icone="alarm"
                    cor={vencendo30 > 0 ? CORES.vermelho : CORES.ambar}
                    onPress={() => mudar({ status: 'ativo' })}
                  />
                </Quadros>
                <Fileira>
                  {[{ key: '', label: 'Todos' }, ...SITUACOES].map(({ key, label }) => (
                    <Chip key={key} label={label} selected={key === status} onPress={() => mudar({ status: key })} />
                  ))}
                </Fileira>
                <EntradaDeBusca
                  value={busca}
                  onChangeText={(texto) => mudar({ busca: texto })}
                  placeholder="Buscar por cliente ou título…"
                />
                <Resultados quantos={contratos.length} aoLimpar={limpar} />
              </Coluna>
            }
            ListEmptyComponent={
              <EmptyState
                iconName="clipboard-text-outline"
                title={limpar ? 'Nenhum contrato encontrado' : 'Nenhum contrato'}
                description={limpar ? undefined : 'Contratos são criados pelo sistema web.'}
                actionLabel="Limpar filtros"
                onAction={limpar}
              />
            }
          />
        )}
      </Carga>
    </Tela>
  );
}

function LinhaDoContrato({ contrato, aoAbrir }: { contrato: Contrato; aoAbrir: () => void }) {
  const tipo = tipoDe(contrato);
  const situacao = situacaoDe(contrato);
  const dias = diasDeAviso(contrato);
  const { data_inicio, data_fim } = contrato;
  return (
    <Cartao faixa={tipo.cor} onPress={aoAbrir}>
      <Linha topo gap="md">
        <Avatar tom={tipo.cor} letras={iniciais(contrato.cliente_nome ?? '') || '?'} />
        <Coluna flex gap="xs">
          <Texto tipo="destaque" linhas={2}>
            {contrato.titulo || contrato.descricao || '—'}
          </Texto>
          <Texto cor="secundario" linhas={1}>
            {contrato.cliente_nome || '—'}
          </Texto>
          {data_inicio ? (
            <Texto tipo="legenda">{`${fmt.date(data_inicio)} → ${data_fim ? fmt.date(data_fim) : 'indeterminado'}`}</Texto>
          ) : null}
          <Linha quebra gap="xs">
            <Badge size="sm" tom={tipo.cor} label={tipo.label} />
            <Badge size="sm" tom={situacao.cor} label={situacao.label} />
            {dias !== null && (
              <Badge
                size="sm"
                tom={dias < 0 ? CORES.vermelho : CORES.ambar}
                label={dias < 0 ? `vencido ${-dias}d` : `${dias}d restantes`}
              />
            )}
          </Linha>
        </Coluna>
      </Linha>
    </Cartao>
  );
}
