import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { ehCancelamento } from '@/core/sync/trabalho';
import { alertar } from '@/platform/alertas';
import { novaChave } from '@/platform/chave';
import { recusarData } from '@/ui/campos/DateInput';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { fecharComPergunta } from '@/ui/tela/useSairSemSalvar';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import {
  montarRegistro,
  type NovaGarantia,
  type OrcamentoAprovado,
  type Proposta,
  proporGarantia,
  servicoFeito,
} from '../registro';
import { confirmar } from './confirmar';
import { EscolhaDaEtapa } from './EscolhaDaEtapa';
import { novaEtapa, observacoesCom, type ProximaEtapa } from './etapas';
import { ItensDaGarantia } from './ItensDaGarantia';

type Props = {
  visible: boolean;
  /** A quote that has just been approved. Without one, nothing is drawn. */
  orc: OrcamentoAprovado | undefined;
  onClose: () => void;
  /** Gets the warranty's id and, when an order was opened, the order's id at the service. */
  onConfirmed: (garantiaId: number, osId?: number) => void;
};

/** After a quote's approval: its warranty, and what happens with the job next. */
export function PosAprovacaoDrawer({ visible, orc, onClose, onConfirmed }: Props) {
  const navegacao = useNavegacao();
  const [etapa, setEtapa] = useState(novaEtapa);
  const [alterada, setAlterada] = useState(false);
  const sair = () => {
    setAlterada(false);
    onClose();
  };

  const registrar = useAcao(
    async (registro: NovaGarantia, etapa: ProximaEtapa) => {
      if (etapa.etapa === 'concluido' && recusarData(etapa.data_conclusao)) return;
      if (etapa.etapa === 'os' && !etapa.data_prevista) return alertar('Atenção', 'Informe a data prevista para a OS.');
      const { garantiaId, osId } = await confirmar(await getDb(), navegacao, registro, etapa);
      // The next quote's order has a day and a description of its own.
      setEtapa(novaEtapa());
      onConfirmed(garantiaId, osId);
      sair();
    },
    {
      aoFalhar(erro) {
        if (!ehCancelamento(erro)) alertar('Erro', getErrorMessage(erro) || 'Não foi possível salvar a garantia.');
      },
    },
  );
  if (!orc) return null;

  const salvando = registrar.ocupada;
  const fechar = () => {
    if (!salvando) sair();
  };
  const aoSair = fecharComPergunta(alterada && !salvando, fechar);
  return (
    <Folha visible={visible} onClose={aoSair} veuFecha={false}>
      <Conteudo
        key={orc.id}
        orc={orc}
        etapa={etapa}
        mudarEtapa={(mudanca) => setEtapa((antes) => ({ ...antes, ...mudanca }))}
        salvando={salvando}
        fechar={fechar}
        aoSair={aoSair}
        aoAlterar={() => setAlterada(true)}
        aoConfirmar={registrar.executar}
      />
    </Folha>
  );
}

type PropsDoConteudo = {
  orc: OrcamentoAprovado;
  etapa: ProximaEtapa;
  mudarEtapa: (mudanca: Partial<ProximaEtapa>) => void;
  salvando: boolean;
  fechar: () => void;
  /** Asks first. */
  aoSair: () => void;
  /** What is typed or chosen for the warranty goes with the sheet. */
  aoAlterar: () => void;
  aoConfirmar: (registro: NovaGarantia, etapa: ProximaEtapa) => void;
};

/** Begins afresh with each opening, but for the next step. */
function Conteudo({ orc, etapa, mudarEtapa, salvando, fechar, aoSair, aoAlterar, aoConfirmar }: PropsDoConteudo) {
  const tema = useTheme();
  const { loading, podeVerValores } = useModuloAccess();
  const [chave] = useState(novaChave);
  const [itens, setItens] = useState<Proposta[] | 'lendo' | 'falhou'>('lendo');
  const [observacoes, setObservacoes] = useState(orc.garantia ?? '');
  /** The job is behind them: nothing is left to plan. */
  const [feito, setFeito] = useState<boolean>();
  const ler = useCallback(() => {
    setItens('lendo');
    getDb()
      .then(async (bd) => {
        setFeito(await servicoFeito(bd, orc.id));
        setItens(await proporGarantia(bd, orc.id));
      })
      .catch(() => setItens('falhou'));
  }, [orc.id]);
  useEffect(ler, [ler]);
  const escolhida: ProximaEtapa = feito ? { ...etapa, etapa: 'arquivar' } : etapa;

  return (
    <>
      <CabecalhoDaFolha
        titulo="Orçamento Aprovado!"
        subtitulo={
          feito ? 'O serviço já foi feito: falta só a garantia' : 'Configure a garantia e defina a próxima etapa'
        }
        aoFechar={aoSair}
      />
      <ScrollView keyboardShouldPersistTaps="handled" style={estilos.rolagem} contentContainerStyle={estilos.conteudo}>
        <Secao titulo="Resumo">
          <View style={[estilos.resumo, { backgroundColor: tema.bgMuted }]}>
            <Texto tamanho="lg" peso="bold">
              {orc.cliente_nome || '—'}
            </Texto>
            <Texto cor="secundario">
              Orçamento #{orc.numero}
              {orc.referencia && ` — ${orc.referencia}`}
            </Texto>
            {!loading && podeVerValores && (
              <Texto tipo="titulo" style={estilos.total}>
                {fmt.brl(orc.total ?? 0)}
              </Texto>
            )}
          </View>
        </Secao>
        <Secao titulo="Configurar Garantias">
          {orc.garantia ? <Texto cor="secundario">{`Garantia no orçamento: "${orc.garantia}"`}</Texto> : null}
          <ItensDaGarantia
            itens={itens}
            mudar={(novos) => {
              aoAlterar();
              setItens(novos);
            }}
            tentarDeNovo={ler}
            observacoes={observacoes}
            mudarObservacoes={(texto) => {
              aoAlterar();
              setObservacoes(texto);
            }}
          />
        </Secao>
        {feito === false && (
          <Secao titulo="Próxima Etapa">
            <EscolhaDaEtapa etapa={etapa} mudar={mudarEtapa} />
          </Secao>
        )}
      </ScrollView>
      <View style={estilos.rodape}>
        <Button title="Agora não" variant="secondary" disabled={salvando} onPress={fechar} style={estilos.metade} />
        <Button
          title="Confirmar"
          loading={salvando}
          disabled={typeof itens === 'string'}
          onPress={() => {
            if (typeof itens !== 'string')
              aoConfirmar(montarRegistro(chave, orc, itens, observacoesCom(observacoes, escolhida)), escolhida);
          }}
          style={estilos.metade}
        />
      </View>
    </>
  );
}

function Secao({ titulo, children }: { titulo: string; children: ReactNode }) {
  return (
    <View style={estilos.secao}>
      <Texto tipo="rotulo" tamanho="sm" role="heading">
        {titulo}
      </Texto>
      {children}
    </View>
  );
}

const estilos = StyleSheet.create({
  rolagem: { flexShrink: 1 },
  conteudo: { gap: spacing.xxl, paddingVertical: spacing.sm },
  secao: { gap: spacing.md },
  resumo: { padding: spacing.md, borderRadius: radius.md, gap: 2 },
  total: { marginTop: spacing.xs },
  rodape: { flexDirection: 'row', gap: spacing.sm, paddingTop: spacing.md },
  metade: { flex: 1 },
});
