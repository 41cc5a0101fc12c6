import { useState } from 'react';
import { FlatList } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useAppStore } from '@/core/session/estado';
import type { Periodo } from '@/features/financeiro/periodos';
import { usuariosAtivos } from '@/negocio/operacao/equipe';
import { alertar } from '@/platform/alertas';
import { numeroOS } from '@/registros/numeros';
import { comLargura } from '@/ui/campos/LadoALado';
import { useAbrir } from '@/ui/navegacao/abrir';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { fmt, juntar } from '@/ui/textos/formatos';
import { primeiroNome } from '@/ui/textos/nomes';
import { Coluna, Linha, letrasGrandes } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Dado } from '@/ui/widgets/Dado';
import { Fileira } from '@/ui/widgets/Fileira';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { CORES } from '../regras';
import { type Comissao, lerExtrato } from './comissoes';

const PERIODOS = [
  { key: 'mes', label: 'Este mês' },
  { key: '3m', label: '3 meses' },
  { key: '6m', label: '6 meses' },
  { key: 'ano', label: 'Ano atual' },
] as const;

const TIPOS: Record<string, { label: string; icone: NomeIcone; cor: string }> = {
  venda: { label: 'Venda', icone: 'calculator', cor: CORES.ciano },
  instalacao: { label: 'Instalação', icone: 'wrench-outline', cor: CORES.verde },
};

type Quem = 'todos' | 'eu' | number;

export function ComissoesScreen() {
  const eu = useAppStore(({ user }) => user);
  const { isAdmin } = useModuloAccess();
  const [periodo, setPeriodo] = useState<Periodo>('mes');
  const [escolhido, setEscolhido] = useState<Quem>('eu');
  const quem = isAdmin ? escolhido : 'eu';
  const usuario = quem === 'todos' ? null : quem === 'eu' ? (eu?.id ?? 0) : quem;
  const colaboradores = useCarga(async (bd) => (isAdmin ? usuariosAtivos(bd) : []), { assunto: [isAdmin] }).dados ?? [];
  const carga = useCarga((bd) => lerExtrato(bd, periodo, usuario), { assunto: [periodo, usuario] });
  const { refreshControl } = useAtualizar(carga.recarregar);

  const opcoes: { id: Quem; nome: string; subtitulo?: string }[] = [
    { id: 'todos', nome: 'Todos', subtitulo: 'Todos os colaboradores' },
    { id: 'eu', nome: 'Eu', subtitulo: primeiroNome(eu?.nome) || 'Você' },
    ...colaboradores.filter(({ id }) => id !== eu?.id),
  ];
  const atual = opcoes.find(({ id }) => id === quem);

  return (
    <Tela titulo="Comissões" subtitulo={atual?.subtitulo ?? atual?.nome} menu aba="Menu">
      <Coluna style={{ paddingHorizontal: spacing.lg, paddingTop: spacing.md }}>
        <Segmentos opcoes={PERIODOS} valor={periodo} aoMudar={setPeriodo} />
        {isAdmin && (
          <Fileira>
            {opcoes.map(({ id, nome }) => (
              <Chip key={id} label={nome} selected={id === quem} onPress={() => setEscolhido(id)} />
            ))}
          </Fileira>
        )}
      </Coluna>
      <Carga carga={carga}>
        {({ comissoes, total, pendente, paga }) => (
          <FlatList
            data={comissoes}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => <LinhaDaComissao comissao={item} comNome={quem === 'todos'} />}
            refreshControl={refreshControl}
            contentContainerStyle={estiloDeLista}
            ListHeaderComponent={
              carga.baixou ? (
                <Cartao titulo="COMISSÃO DO PERÍODO">
                  <Texto tipo="numero" cor={CORES.verde}>
                    {fmt.brl(total)}
                  </Texto>
                  <Linha quebra>
                    <Badge tom={CORES.ambar} label={`Pendente: ${fmt.brl(pendente)}`} />
                    <Badge tom={CORES.verde} label={`Paga: ${fmt.brl(paga)}`} />
                  </Linha>
                </Cartao>
              ) : null
            }
            ListFooterComponent={
              comissoes.length > 0 ? (
                <Dado forte rotulo="Total do período" valor={fmt.brl(total)} cor={CORES.verde} />
              ) : null
            }
            ListEmptyComponent={
              <EmptyState
                iconName="cash"
                title="Nenhuma comissão no período"
                description="Comissões são geradas automaticamente quando uma OS é concluída."
              />
            }
          />
        )}
      </Carga>
    </Tela>
  );
}

function LinhaDaComissao({ comissao, comNome }: { comissao: Comissao; comNome: boolean }) {
  const abrir = useAbrir();
  const { id_os, status, percentual } = comissao;
  const tipo = TIPOS[comissao.tipo ?? ''] ?? { label: comissao.tipo, icone: 'cash', cor: CORES.ardosia };
  const abrirOs = (id: number) =>
    comissao.os_no_aparelho
      ? abrir('OSDetail', { id })
      : alertar('OS indisponível', 'Esta OS não está disponível neste aparelho.');
  return (
    <Cartao onPress={id_os ? () => abrirOs(id_os) : undefined}>
      <Linha topo quebra={letrasGrandes()}>
        <Linha topo style={comLargura(110)}>
          <Ico name={tipo.icone} size={20} color={tipo.cor} />
          <Coluna flex gap={2}>
            <Texto peso="bold" cor={tipo.cor}>
              {juntar([tipo.label, comNome && comissao.usuario_nome])}
            </Texto>
            {id_os ? <Texto>{numeroOS(comissao.numero_os)}</Texto> : null}
            <Texto tipo="legenda">{fmt.date(comissao.gerada_em)}</Texto>
          </Coluna>
        </Linha>
        <Coluna gap={2} style={{ alignItems: 'flex-end', marginLeft: 'auto' }}>
          <Texto tipo="legenda">{fmt.brl(comissao.valor_base ?? 0)}</Texto>
          <Texto tipo="titulo" cor={CORES.verde}>
            {fmt.brl(comissao.valor_comissao ?? 0)}
          </Texto>
          <Badge
            size="sm"
            tom={status === 'paga' ? CORES.verde : CORES.ambar}
            label={`${status === 'paga' ? 'Paga' : '⏳ Pendente'} · ${percentual ?? 0}%`}
          />
        </Coluna>
      </Linha>
    </Cartao>
  );
}
