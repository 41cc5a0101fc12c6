import { useIsFocused } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useMemo, useRef, useState } from 'react';
import { KeyboardAvoidingView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getErrorMessage } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import { capturar } from '@/platform/capturar';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import { podeDescartar } from '@/ui/tela/useSairSemSalvar';
import { palette, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { ImagemArrastavel, TextoArrastavel } from './Camadas';
import { BotaoPrincipal, Ferramenta, Lixeira, PainelDeTexto, Paleta } from './Controles';
import { adicionar, desfazer, excluir, lugarDoTexto, mover, reescrever, SEM_EDICAO, type Tamanho } from './edicao';
import { Foto, Tracos } from './FotoETracos';
import { centroDaLixeira } from './lixeira';

const PERGUNTA = {
  titulo: 'Descartar edição?',
  texto: 'Se sair agora, vai perder todo o texto, desenho e imagem adicionados.',
};

export function ImageEditorScreen({ navigation, route }: PropsTela<'ImageEditor'>) {
  const { uri, modo, onSalvar } = route.params;
  const publica = modo !== 'editar';
  const { top, bottom } = useSafeAreaInsets();
  const janela = useWindowDimensions();
  const quadro = useRef<View>(null);
  const [tamanho, setTamanho] = useState<Tamanho>(janela);
  const lixeira = useMemo(() => centroDaLixeira(tamanho), [tamanho]);

  const [edicao, setEdicao] = useState(SEM_EDICAO);
  const [desenhando, setDesenhando] = useState(false);
  const [cor, setCor] = useState<string>(palette.white);
  /** The text in the panel; a new one has no id yet. */
  const [painel, setPainel] = useState<{ id?: number; texto: string; abertoEm: number }>();
  const [arrasto, setArrasto] = useState<'longe' | 'sobre'>();
  const [porcento, setPorcento] = useState(0);

  const onArrastandoTexto = useEstavel((arrastando: boolean, sobre: boolean) =>
    setArrasto(arrastando ? (sobre ? 'sobre' : 'longe') : undefined),
  );
  const moverTexto = useEstavel((id: number, deX: number, deY: number, x: number, y: number) =>
    setEdicao((atual) => mover(atual, 'texto', id, { x: deX, y: deY }, { x, y })),
  );
  const moverImagem = useEstavel((id: number, deX: number, deY: number, x: number, y: number) =>
    setEdicao((atual) => mover(atual, 'imagem', id, { x: deX, y: deY }, { x, y })),
  );
  const excluirTexto = useEstavel((id: number) => setEdicao((atual) => excluir(atual, 'texto', id)));
  const excluirImagem = useEstavel((id: number) => setEdicao((atual) => excluir(atual, 'imagem', id)));

  const abrirNovoTexto = () => setPainel({ texto: '', abertoEm: Date.now() });
  const editarTexto = useEstavel((id: number) => {
    const item = edicao.textos.find((texto) => texto.id === id);
    if (item && !desenhando) setPainel({ id, texto: item.texto, abertoEm: Date.now() });
  });

  function confirmarTexto(texto: string) {
    setPainel(undefined);
    if (!texto) return;
    if (painel?.id !== undefined) return setEdicao(reescrever(edicao, painel.id, texto));
    const item = { id: Date.now(), texto, cor, ...lugarDoTexto(texto, janela) };
    setEdicao(adicionar(edicao, { alvo: 'texto', item }));
  }

  function adicionarTraco(path: string, corDoTraco: string) {
    const item = { id: Date.now(), cor: corDoTraco, path };
    setEdicao((atual) => adicionar(atual, { alvo: 'traco', item }));
  }

  const adicionarImagem = useAcao(async () => {
    const imagem = await escolherImagem({ qualidade: 0.9 });
    if (!imagem) return;
    const item = { id: Date.now(), uri: imagem.uri, x: janela.width / 2 - 70, y: janela.height / 2 - 70 };
    setEdicao((atual) => adicionar(atual, { alvo: 'imagem', item }));
  });

  // Leaving aborts what is under way; the screen itself goes only after its animation.
  const envio = useRef<AbortController>(undefined);
  const focada = useIsFocused();
  useEffect(() => (focada ? () => envio.current?.abort() : undefined), [focada]);
  const confirmarSair = async () => {
    if (edicao.historico.length > 0 && !(await podeDescartar(PERGUNTA))) return;
    // An upload that ends while the question is open has closed the editor already.
    if (navigation.isFocused()) navigation.goBack();
  };

  const confirmar = useAcao(
    async () => {
      envio.current = new AbortController();
      const { signal: sinal } = envio.current;
      setPorcento(0);
      try {
        const pronta = await capturar(quadro, 0.9);
        if (sinal.aborted) return;
        if (!pronta) throw new Error('Não foi possível gerar a imagem final.');
        if (publica)
          await enviarArquivos(
            '/stories',
            { campo: 'midia', uri: pronta, nome: 'story.jpg' },
            { timeout: 60_000, sinal, aoProgredir: (fracao) => setPorcento(Math.round(fracao * 100)) },
          );
        else onSalvar?.(pronta);
      } catch (erro) {
        if (!sinal.aborted) throw erro;
      }
      if (sinal.aborted) return;
      navigation.goBack();
    },
    {
      titulo: publica ? 'Não foi possível publicar o story' : 'Não foi possível editar a imagem',
      mensagem: getErrorMessage,
    },
  );

  const camada = { lixeira, onArrastando: onArrastandoTexto };
  return (
    <View style={[estilos.tela, { paddingTop: top, paddingBottom: bottom }]}>
      {focada && <StatusBar style="light" />}
      <View style={estilos.tela} onLayout={({ nativeEvent }) => setTamanho(nativeEvent.layout)}>
        <View ref={quadro} collapsable={false} style={[estilos.tela, estilos.quadro]}>
          <Foto uri={uri} solta={!desenhando} />
          <Tracos
            tracos={edicao.tracos}
            tamanho={tamanho}
            desenhando={desenhando}
            corAtiva={cor}
            adicionarTraco={adicionarTraco}
          />
          {edicao.imagens.map((item) => (
            <ImagemArrastavel key={item.id} {...camada} item={item} onChange={moverImagem} onExcluir={excluirImagem} />
          ))}
          {edicao.textos.map((item) => (
            <TextoArrastavel
              key={item.id}
              {...camada}
              item={item}
              larguraMaxima={tamanho.width - 40}
              onChange={moverTexto}
              onExcluir={excluirTexto}
              onEditar={editarTexto}
            />
          ))}
        </View>

        <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={top} style={estilos.controles}>
          <Linha entre style={[estilos.vazado, { padding: spacing.md }]}>
            <Ferramenta icone="close" rotulo="Fechar" onPress={confirmarSair} />
            <Linha>
              <Ferramenta
                icone="undo"
                rotulo="Desfazer"
                disabled={edicao.historico.length === 0}
                onPress={() => setEdicao(desfazer)}
              />
              <Ferramenta
                icone="pencil"
                rotulo="Desenhar"
                ligada={desenhando}
                onPress={() => setDesenhando(!desenhando)}
              />
              <Ferramenta icone="image-plus" rotulo="Adicionar imagem" onPress={adicionarImagem.executar} />
              <Ferramenta rotulo="Adicionar texto" onPress={abrirNovoTexto}>
                <Texto cor="branco" tamanho="lg" peso="extrabold">
                  Aa
                </Texto>
              </Ferramenta>
            </Linha>
          </Linha>
          <Coluna gap="lg" style={estilos.vazado}>
            {(desenhando || painel) && !arrasto ? <Paleta cor={cor} aoEscolher={setCor} /> : null}
            {painel ? (
              <PainelDeTexto
                key={painel.abertoEm}
                inicial={painel.texto}
                cor={cor}
                aoCancelar={() => setPainel(undefined)}
                aoConcluir={confirmarTexto}
              />
            ) : (
              <BotaoPrincipal
                publica={publica}
                ocupado={confirmar.ocupada}
                porcento={porcento}
                onPress={confirmar.executar}
              />
            )}
          </Coluna>
        </KeyboardAvoidingView>
        {arrasto && <Lixeira centro={lixeira} acesa={arrasto === 'sobre'} />}
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1, backgroundColor: palette.black },
  quadro: { overflow: 'hidden' },
  controles: { ...StyleSheet.absoluteFill, justifyContent: 'space-between', pointerEvents: 'box-none' },
  vazado: { pointerEvents: 'box-none' },
});
