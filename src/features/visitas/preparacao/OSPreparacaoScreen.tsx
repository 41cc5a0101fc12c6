import { useRef, useState } from 'react';
import { type ScrollView, View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { compartilharTexto } from '@/platform/documentos';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useEstavel } from '@/ui/tela/useEstavel';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Biblioteca } from './biblioteca/Biblioteca';
import { ContinuidadeAtendimento } from './ContinuidadeAtendimento';
import { ComunicacaoAtendimento } from './comunicacao/ComunicacaoAtendimento';
import { Disponibilidade } from './Disponibilidade';
import { DiagnosticoAtendimento } from './diagnostico/DiagnosticoAtendimento';
import { Botao, Ocupado, Recado } from './pecas';
import { RoteirosAtendimento } from './roteiros/RoteirosAtendimento';
import { TriagemESolicitacoes } from './triagem/TriagemESolicitacoes';
import { type FormularioAberto, type Preparacao, usePreparacao } from './usePreparacao';

export function OSPreparacaoScreen({ navigation, route }: PropsTela<'OSPreparacao'>) {
  const { id, voltarPara } = route.params;
  const voltar = useEstavel(() => {
    const menu = navigation.getParent();
    // Also on the way to another page: the orders' stack must not keep this screen on top.
    if (navigation.canGoBack()) navigation.goBack();
    if (voltarPara) menu?.navigate(voltarPara);
  });
  useBotaoVoltar(voltar);
  return <Atendimento key={id} osId={Number(id)} voltar={voltar} />;
}

function Atendimento({ osId, voltar }: { osId: number; voltar: () => void }) {
  const { loading, ehProprietario, temAcesso, escopoDe } = useModuloAccess();
  const preparacao = usePreparacao(osId);
  const { carga, ocupado, nota, relerServidor: reler } = preparacao;
  const [escolhido, abrir] = useState<FormularioAberto>();
  const rolagem = useRef<ScrollView | null>(null);
  const alturaDoDiagnostico = useRef(0);

  const local = carga.dados;
  const abrindo = loading || carga.estado === 'carregando';
  if (abrindo || !local || !temAcesso('os')) {
    const impedimento = local ? 'Você não tem acesso a este atendimento.' : 'Atendimento indisponível no aparelho.';
    return (
      <Tela>
        <Coluna flex centro gap="lg" style={{ justifyContent: 'center', padding: spacing.xl }}>
          <Texto centro cor="secundario">
            {abrindo ? 'Abrindo atendimento salvo…' : impedimento}
          </Texto>
          <Button title="Voltar" variant="secondary" onPress={voltar} />
        </Coluna>
      </Tela>
    );
  }

  const gestor = ehProprietario || temAcesso('os_gerenciar');
  const daOs = { osId, osServidor: local.os.server_id, reler };
  if (escolhido === undefined) abrir(local.triagem.guardado ? 'triagem' : null);
  const cartao = { preparacao, local, gestor, aberto: escolhido ?? null, abrir };
  return (
    <Tela
      titulo="Atendimento técnico"
      voltar={voltar}
      acoes={
        <BotaoDaBarra
          icone="refresh"
          rotulo="Atualizar informações do atendimento"
          disabled={ocupado}
          onPress={preparacao.atualizar}
        />
      }
      // In the bar: the page is long, and the notice answers buttons far down.
      naBarra={
        <Coluna>
          <Texto tipo="destaque" cor="secundario" linhas={2}>
            {local.os.titulo || 'Atendimento'}
          </Texto>
          <Recado nota={nota} />
        </Coluna>
      }
    >
      <Ocupado value={ocupado}>
        <Pagina ref={rolagem}>
          {gestor && temAcesso('clientes') && escopoDe('os') === 'all' && <AreaDoCliente preparacao={preparacao} />}
          <Disponibilidade resumo={local.prontidao} aoConferir={() => preparacao.executar(carga.recarregar)} />
          <ContinuidadeAtendimento dados={local.continuidade} />
          <View
            onLayout={({ nativeEvent }) => {
              alturaDoDiagnostico.current = nativeEvent.layout.y;
            }}
          >
            <DiagnosticoAtendimento
              osId={osId}
              roteiros={local.roteiros}
              ativos={local.continuidade?.ativos}
              interacoes={local.interacoes}
              pendentes={local.pendentes}
              rascunho={local.diagnostico}
              onSaved={() => {
                // The long form has just closed beneath the finger.
                rolagem.current?.scrollTo({ y: alturaDoDiagnostico.current - spacing.md, animated: false });
                return carga.recarregar();
              }}
            />
          </View>
          {gestor && (
            <>
              <RoteirosAtendimento
                {...daOs}
                lista={preparacao.revisoes}
                documentos={preparacao.catalogo}
                pronto={local.roteirosDisponiveis}
              />
              <ComunicacaoAtendimento
                {...daOs}
                estadoOs={local.os.status}
                interacoes={local.interacoes}
                rascunhos={local}
              />
            </>
          )}
          <TriagemESolicitacoes {...cartao} />
          <Biblioteca {...cartao} />
        </Pagina>
      </Ocupado>
    </Tela>
  );
}

function AreaDoCliente({ preparacao: { executar, acao, criarConvite } }: { preparacao: Preparacao }) {
  const convidar = () =>
    executar(async (vale) => {
      const url = await criarConvite();
      if (vale()) await compartilharTexto(`Acompanhe seus atendimentos: ${url}`);
    });
  return (
    <Cartao titulo="Área do cliente" icone="account-arrow-right-outline">
      <Texto tipo="legenda">
        Convite pessoal por sete dias. Gerar outro revoga o anterior. Confira o destinatário antes de compartilhar.
      </Texto>
      <Botao title="Gerar e compartilhar convite" variant="primary" onPress={convidar} />
      <Botao
        title="Revogar convite atual"
        onPress={() => executar(() => acao('revogar').then(() => 'Convite revogado.'))}
      />
    </Cartao>
  );
}
