import { Fragment, type ReactNode, useEffect } from 'react';
import { textoChegada } from '@/negocio/visitas/promessa';
import { hm } from '@/negocio/visitas/visita';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { spacing } from '@/ui/tema/tema';
import { duracaoDaVisita } from '@/ui/textos/duracoes';
import { diaEMes, juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { antesDeConcluir, CORES, ETAPAS, horaDe, nomesDe } from './apresentacao';
import { carregarPartes, type PartesDaVisita } from './jornada';
import { Barra, BlocoDeProntidao, Botao, Branco, Contatos, Pendencias, type PropsDaVisita, Topo } from './pecas';

type Props = PropsDaVisita & {
  acesso: ReactNode;
  comHistorico: boolean;
  alternarHistorico: () => void;
  voltar: () => void;
};
type ComPartes = Props & { partes: PartesDaVisita | null | undefined };

export function DetalheDaVisita(props: Props) {
  const { jornada, visita } = props;
  const { estado, dados: partes, recarregar } = useCarga((bd) => carregarPartes(bd, visita));
  // biome-ignore lint/correctness/useExhaustiveDependencies: each load of the day brings the visit anew
  useEffect(() => void recarregar(), [visita, recarregar]);
  useBotaoVoltar(useEstavel(props.voltar));
  const etapa = jornada.etapa(visita);
  return (
    <Tela
      rodape={
        <>
          <Botao {...props} />
          {etapa === 'sair' && (
            <Link
              texto="Já estou no local"
              cor={CORES.link}
              style={{ alignSelf: 'center' }}
              onPress={() => jornada.chegar(visita)}
            />
          )}
        </>
      }
    >
      <Cabecalho {...props} partes={partes} />
      <Pagina>
        {props.acesso}
        {/* Together, or what comes later would push the entries away from under a finger. */}
        {estado !== 'carregando' && (
          <>
            <Informacoes {...props} partes={partes} />
            <Entradas {...props} partes={partes} />
            {etapa === 'feita' && partes && <Fechamento {...props} partes={partes} />}
          </>
        )}
      </Pagina>
    </Tela>
  );
}

const NOMES_DAS_ETAPAS = ['Saindo', 'A caminho', 'No local', 'Encerrada'];

function Cabecalho({ jornada, dia, visita, partes, voltar }: ComPartes) {
  const { titulo, subtitulo } = nomesDe(visita, dia);
  const { duracao_prevista_min: minutos, previsao_salva, check_in_em } = visita;
  const daOs = dia.osInfo.get(visita.os_local_id)?.dur;
  const previsoes = juntar([
    `Chegada ${textoChegada(visita)}`,
    !!minutos && `visita ~${duracaoDaVisita(minutos)}`,
    previsao_salva && `previsão da rota ${hm(previsao_salva)}`,
  ]);
  const indice = Object.keys(ETAPAS).indexOf(jornada.etapa(visita));
  const semViagem = !!check_in_em && partes?.teveDeslocamento === false;
  const passos = [
    { lado: 'left', nome: semViagem ? 'Sem deslocamento' : 'Saí', feito: indice > 0 && !semViagem },
    { lado: 'center', nome: `Cheguei ${horaDe(check_in_em)}`.trim(), feito: indice > 1 },
    { lado: 'right', nome: 'Encerrada', feito: indice > 2 },
  ] as const;
  return (
    <Topo botao="‹ Minha jornada" onPress={voltar} titulo={titulo}>
      {subtitulo ? (
        <Branco tamanho="lg" peso="semibold" linhas={2}>
          {subtitulo}
        </Branco>
      ) : null}
      <Branco>{daOs && daOs !== minutos ? `${previsoes}, OS ~${duracaoDaVisita(daOs)} no total` : previsoes}</Branco>
      <Linha
        accessible
        role="progressbar"
        aria-label={`Etapa: ${NOMES_DAS_ETAPAS[indice]}`}
        gap={6}
        style={{ marginTop: spacing.sm }}
      >
        {passos.map(({ lado, feito }) => (
          <Barra key={lado} parte={feito ? 100 : 0} />
        ))}
      </Linha>
      <Linha topo gap={6}>
        {passos.map(({ lado, nome }, i) => (
          <Branco
            key={lado}
            flex
            tamanho="sm"
            peso={i === indice - 1 ? 'bold' : undefined}
            style={{ textAlign: lado, opacity: i === indice - 1 ? 1 : 0.72 }}
          >
            {nome}
          </Branco>
        ))}
      </Linha>
    </Topo>
  );
}

const Campo = ({ rotulo, children }: { rotulo: string; children: ReactNode }) => (
  <>
    <Coluna gap={2}>
      <Texto tipo="legenda" peso="bold">
        {rotulo}
      </Texto>
      {children}
    </Coluna>
    <Divisa />
  </>
);

function Informacoes({ partes, comHistorico, alternarHistorico, ...props }: ComPartes) {
  const { os, eqs = [], ant = [] } = partes ?? {};
  const { descricao, local } = props.visita;
  const campos = Object.entries({
    'Pedido / defeito relatado': os?.descricao || descricao,
    'Local e acesso': juntar([local, os?.exec_complemento], ' — '),
    'Contato no local': os?.contato_nome && juntar([os.contato_nome, os.contato_telefone], ', '),
  }).filter(([, valor]) => valor);
  const noHistorico = eqs.length + ant.length;
  return (
    <Cartao>
      {campos.map(([rotulo, valor]) => (
        <Campo key={rotulo} rotulo={rotulo}>
          <Texto tamanho="lg" selectable>
            {valor}
          </Texto>
        </Campo>
      ))}
      {noHistorico > 0 && (
        <Link
          texto={comHistorico ? 'Ocultar histórico do cliente' : `Histórico do cliente (${noHistorico})`}
          cor={CORES.link}
          aria-expanded={comHistorico}
          onPress={alternarHistorico}
        />
      )}
      {comHistorico && eqs.length > 0 && (
        <Campo rotulo="Equipamentos">
          {eqs.map(({ id, tipo, marca, modelo, local_instalacao }) => (
            <Texto key={id}>{juntar([juntar([tipo, marca, modelo], ' '), local_instalacao], ' — ')}</Texto>
          ))}
        </Campo>
      )}
      {comHistorico && ant.length > 0 && (
        <Campo rotulo="Serviços anteriores neste cliente">
          {ant.map(({ id, data_conclusao, titulo, numero }) => (
            <Texto key={id} cor="secundario">
              {juntar([diaEMes(data_conclusao), titulo || numero], '  ')}
            </Texto>
          ))}
        </Campo>
      )}
      <Pendencias {...props} />
      <BlocoDeProntidao {...props} />
      <Contatos {...props} />
    </Cartao>
  );
}

type Entrada = { nome: string; linha: string | undefined; onPress: () => void; cor?: string; parte?: number };

function resumos({ tarefas, fotos, material }: PartesDaVisita) {
  const previstos = plural(material.total, 'item previsto', 'itens previstos');
  return {
    tarefas: tarefas.total ? `${tarefas.feitos} de ${tarefas.total} feitas` : 'Nenhuma tarefa na OS',
    parte: tarefas.total ? (tarefas.feitos / tarefas.total) * 100 : undefined,
    fotos: fotos ? plural(fotos, 'foto') : 'Nenhuma ainda. Antes e depois',
    material: material.total ? `${previstos}, ${material.feitos} usados` : 'Nenhum material previsto',
  };
}

function Entradas({ jornada, visita, partes }: ComPartes) {
  const osId = visita.os_local_id;
  const resumo = partes ? resumos(partes) : undefined;
  const naExecucao = (secao: string) => () => jornada.abrirOs(osId, { aba: 'execucao', secao });
  const entradas: Entrada[] = osId
    ? [
        { nome: 'Tarefas', linha: resumo?.tarefas, parte: resumo?.parte, onPress: naExecucao('checklist') },
        { nome: 'Fotos', linha: resumo?.fotos, onPress: naExecucao('fotos') },
        { nome: 'Material', linha: resumo?.material, onPress: naExecucao('material') },
        { nome: 'Preparar', linha: 'Triagem e documentos', onPress: () => jornada.preparar(osId) },
      ]
    : [];
  if (jornada.etapa(visita) === 'encerrar') {
    const linha = 'Resultado, pendência e próxima ação';
    entradas.push({ nome: 'Encerrar', linha, cor: CORES.link, onPress: () => jornada.encerrar(visita) });
  }
  if (entradas.length === 0) return null;
  return (
    <Cartao rente>
      {entradas.map(({ nome, linha = '…', cor, parte, onPress }, i) => (
        <Fragment key={nome}>
          {i > 0 && <Divisa />}
          <Toque onPress={onPress}>
            <Linha style={{ minHeight: 60, paddingHorizontal: spacing.lg, paddingVertical: spacing.md }}>
              <Coluna flex gap={2}>
                <Texto tamanho="lg" peso="bold" cor={cor}>
                  {nome}
                </Texto>
                <Texto cor="secundario">{linha}</Texto>
                {parte !== undefined && <Progresso rotulo={linha} parte={parte} cor={CORES.feito} />}
              </Coluna>
              <Ico name="chevron-right" size={24} color="apagado" />
            </Linha>
          </Toque>
        </Fragment>
      ))}
    </Cartao>
  );
}

function Fechamento({ jornada, visita, partes }: Props & { partes: PartesDaVisita }) {
  const impedimento = antesDeConcluir(partes, jornada.acesso.temAcesso('os_finalizar'));
  return (
    <Cartao>
      <Texto tipo="destaque" peso="bold">
        {impedimento ?? 'Serviço feito. Falta concluir a OS (revisão, entrega e assinatura).'}
      </Texto>
      {!impedimento && (
        <Link
          texto="Concluir a OS"
          cor={CORES.link}
          onPress={() => jornada.abrirOs(visita.os_local_id, { aba: 'conclusao' })}
        />
      )}
    </Cartao>
  );
}
