import { diaCivilISO } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import type { StatusDaPreventiva } from '@/registros/status/contratos';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { fmt, plural } from '@/ui/textos/formatos';
import { primeirasLetras } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { buscarContrato, marcarConcluida } from './contratos';
import {
  CORES,
  type Contrato,
  diasDeAviso,
  situacaoDaVisita,
  situacaoDe,
  tipoDe,
  type VisitaDoContrato,
  visitaAtrasada,
} from './regras';

export function ContratoDetailScreen({ route }: PropsTela<'ContratoDetail'>) {
  const { id } = route.params;
  const carga = useCarga((bd) => buscarContrato(bd, id), { assunto: [id] });
  const concluir = useAcao(
    async (visita: VisitaDoContrato) => {
      const hoje = diaCivilISO();
      const pergunta = `Marcar a visita de ${fmt.date(visita.data_prevista || hoje)} como concluída?`;
      if (!(await confirmar('Concluir visita', pergunta, { sim: 'Confirmar' }))) return;
      await marcarConcluida(await getDb(), visita.id, hoje);
      await carga.recarregar();
    },
    { mensagem: 'Não foi possível marcar a visita como concluída.' },
  );
  return (
    <Tela titulo="Contrato" voltar>
      <Carga carga={carga}>
        {(lido) =>
          lido ? (
            <Pagina>
              <Dados contrato={lido.contrato} />
              {lido.contrato.tipo === 'manutencao' && <Visitas visitas={lido.visitas} aoConcluir={concluir.executar} />}
            </Pagina>
          ) : (
            <EmptyState iconName="clipboard-text-outline" title="Contrato não encontrado" />
          )
        }
      </Carga>
    </Tela>
  );
}

function Dados({ contrato }: { contrato: Contrato }) {
  const tipo = tipoDe(contrato);
  const situacao = situacaoDe(contrato);
  const dias = diasDeAviso(contrato);
  const { cliente_nome, descricao, data_inicio, data_fim } = contrato;
  const titulo = contrato.titulo || descricao || `Contrato #${contrato.id}`;
  return (
    <>
      <Cartao faixa={tipo.cor}>
        <Linha topo gap="md">
          <Avatar size={48} tom={tipo.cor} letras={primeirasLetras(cliente_nome ?? titulo)} />
          <Coluna flex gap="xs">
            <Linha quebra gap="xs">
              <Badge tom={tipo.cor} label={tipo.label} />
              <Badge tom={situacao.cor} label={situacao.label} />
            </Linha>
            <Texto tipo="titulo">{titulo}</Texto>
            {cliente_nome ? <Texto cor="secundario">{cliente_nome}</Texto> : null}
          </Coluna>
        </Linha>
        {dias !== null && (
          <Aviso
            tom={dias < 0 ? 'perigo' : 'aviso'}
            titulo={dias < 0 ? `Contrato vencido há ${plural(-dias, 'dia')}` : `Vence em ${plural(dias, 'dia')}`}
          />
        )}
      </Cartao>
      <Cartao titulo="Informações">
        <Dado rotulo="Cliente" valor={cliente_nome} />
        <Dado rotulo="Tipo" valor={contrato.tipo && tipo.label} />
        <Dado rotulo="Status" valor={contrato.status && situacao.label} />
        <Dado rotulo="Início" valor={data_inicio && fmt.date(data_inicio)} />
        <Dado rotulo="Término" valor={data_fim ? fmt.date(data_fim) : 'Indeterminado'} />
      </Cartao>
      {descricao ? (
        <Cartao titulo="Descrição">
          <Texto selectable>{descricao}</Texto>
        </Cartao>
      ) : null}
    </>
  );
}

function Visitas({
  visitas,
  aoConcluir,
}: {
  visitas: VisitaDoContrato[];
  aoConcluir: (visita: VisitaDoContrato) => void;
}) {
  const quantas = (procurado: StatusDaPreventiva) => visitas.filter(({ status }) => status === procurado).length;
  return (
    <Cartao titulo="Visitas preventivas" direita={<Badge tom="neutro" label={String(visitas.length)} />}>
      {visitas.length > 0 ? (
        <Linha>
          {[
            { rotulo: 'Total', valor: visitas.length, cor: 'texto' },
            { rotulo: 'Pendentes', valor: quantas('pendente'), cor: CORES.ambar },
            { rotulo: 'Concluídas', valor: quantas('concluida'), cor: CORES.verde },
          ].map(({ rotulo, valor, cor }) => (
            <Coluna key={rotulo} flex centro gap={0}>
              <Texto tipo="numero" cor={cor}>
                {valor}
              </Texto>
              <Texto tipo="legenda">{rotulo}</Texto>
            </Coluna>
          ))}
        </Linha>
      ) : (
        <Texto cor="secundario">Nenhuma visita preventiva cadastrada.</Texto>
      )}
      {visitas.map((visita) => {
        const { label, cor } = situacaoDaVisita(visita);
        const atrasada = visitaAtrasada(visita);
        return (
          <Nota key={visita.id} faixa={atrasada ? CORES.vermelho : cor}>
            <Linha entre>
              <Texto tipo="destaque">{`${atrasada ? '⚠ ' : ''}${fmt.date(visita.data_prevista)}`}</Texto>
              <Badge size="sm" tom={cor} label={label} />
            </Linha>
            {visita.data_realizada ? (
              <Texto cor={CORES.verde}>Realizada em {fmt.date(visita.data_realizada)}</Texto>
            ) : null}
            {atrasada && (
              <Texto cor={CORES.vermelho} peso="bold">
                Em atraso
              </Texto>
            )}
            {visita.observacoes ? <Texto cor="secundario">{visita.observacoes}</Texto> : null}
            {visita.status === 'pendente' && (
              <Button
                title="Marcar como concluída"
                variant="outline"
                size="sm"
                style={{ marginTop: spacing.sm }}
                onPress={() => aoConcluir(visita)}
              />
            )}
          </Nota>
        );
      })}
    </Cartao>
  );
}
