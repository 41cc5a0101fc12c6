import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { alertar } from '@/platform/alertas';
import { deitar, endireitar } from '@/platform/tela';
import { AssinaturaAmpla } from '@/ui/assinatura/AssinaturaAmpla';
import { Janela } from '@/ui/folhas/Janela';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';

type Props = { aoSalvar: (imagem: string) => void; aoFechar: () => void };

/** The pad over the whole screen, which lies on its side for as long as this is shown. */
export function TelaDeAssinar({ aoSalvar, aoFechar }: Props) {
  const tema = useTheme();
  const [declarou, setDeclarou] = useState(false);

  useEffect(() => {
    // One can sign on a phone that does not turn, too.
    deitar().catch(() => undefined);
    return () => void endireitar().catch(() => undefined);
  }, []);

  const salvar = (imagem: string | null) => {
    if (!imagem) alertar('Atenção', 'Desenhe a assinatura antes de salvar.');
    else if (!declarou)
      alertar('Confirme a declaração', 'Marque a declaração de autoria da assinatura antes de salvar.');
    else aoSalvar(imagem);
  };

  return (
    <Janela
      animationType="slide"
      supportedOrientations={['portrait', 'landscape-left', 'landscape-right']}
      onRequestClose={aoFechar}
    >
      <SafeAreaView style={{ flex: 1, backgroundColor: tema.bgCard }}>
        <Coluna gap="xs" style={estilos.topo}>
          <Linha>
            <Coluna flex gap={0}>
              <Texto tipo="titulo" role="heading">
                Desenhe sua assinatura
              </Texto>
              <Texto tipo="legenda">Assine sobre a linha, centralizando a assinatura</Texto>
            </Coluna>
            <BotaoDeIcone
              icone="close-circle"
              tamanho={30}
              rotulo="Fechar sem salvar a assinatura"
              onPress={aoFechar}
            />
          </Linha>
          <Toque role="checkbox" aria-checked={declarou} onPress={() => setDeclarou(!declarou)}>
            <Linha>
              <Ico
                name={declarou ? 'checkbox-marked' : 'checkbox-blank-outline'}
                size={24}
                color={declarou ? 'marca' : 'secundario'}
              />
              <Texto tipo="legenda" cor="texto" flex>
                Declaro que esta assinatura é minha (ou da pessoa responsável autorizada que estou cadastrando) e será
                usada para representar a empresa nos documentos gerados pela plataforma.
              </Texto>
            </Linha>
          </Toque>
        </Coluna>
        <AssinaturaAmpla aoSalvar={salvar} />
      </SafeAreaView>
    </Janela>
  );
}

const estilos = StyleSheet.create({ topo: { paddingHorizontal: spacing.lg, paddingVertical: spacing.sm } });
