import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Destino } from '@/core/sync/envio/envioDireto';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { useAcao } from '@/ui/tela/useAcao';
import type { Carga } from '@/ui/tela/useCarga';
import { useContorno } from '@/ui/tema/cores';
import { palette, radius } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { LogoEmpresa } from '@/ui/widgets/LogoEmpresa';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { enviarAssinatura, enviarLogo, gravarDesenho, removerAssinatura } from './empresa';
import type { Empresa } from './registro';
import { TelaDeAssinar } from './TelaDeAssinar';

const LADO = 88;

type Props = { uri: string | null; carga: Carga<Empresa> };

/** Shows a picture at once, and afterwards as it was stored. */
async function trocar(
  { mudar, recarregar }: Carga<Empresa>,
  enviar: (aoMostrar: (imagem: Partial<Empresa>) => void) => Promise<Destino>,
  semConexao: string,
) {
  const destino = await enviar((imagem) => mudar((empresa) => ({ ...empresa, ...imagem })));
  await recarregar();
  if (destino === 'enfileirado') alertar('Sem conexão', semConexao);
}

export function Logomarca({ uri, carga }: Props) {
  const borderColor = useContorno();
  const handlePickLogo = useAcao(
    async () => {
      const semPermissao = { texto: 'Permita o acesso à galeria para escolher a logo.' };
      const logo = await escolherImagem({ semPermissao, recorte: [4, 3], qualidade: 0.85, lado: 1200, guardar: true });
      const espera = 'A logo será enviada automaticamente quando a internet voltar.';
      if (logo) await trocar(carga, (aoMostrar) => enviarLogo(logo.uri, aoMostrar), espera);
    },
    { mensagem: 'Não foi possível fazer upload da logo.' },
  );
  return (
    <>
      <Linha gap="lg" quebra>
        {uri ? (
          <LogoEmpresa uri={uri} altura={LADO} maxLargura={160} estilo={estilos.papel} />
        ) : (
          <View style={[estilos.vazio, { borderColor, borderRadius: LADO / 2 }]}>
            <Ico name="camera-outline" size={28} color="apagado" />
          </View>
        )}
        <Button
          title={uri ? 'Trocar logo' : 'Escolher logo'}
          variant="outline"
          size="sm"
          loading={handlePickLogo.ocupada}
          onPress={handlePickLogo.executar}
        />
      </Linha>
      <Texto tipo="legenda">A logo aparece no cabeçalho dos PDFs. Use PNG ou JPG, máx. 1200×1200 px.</Texto>
    </>
  );
}

export function ImagemDaAssinatura({ uri, carga }: Props) {
  const borderColor = useContorno();
  const [assinando, setAssinando] = useState(false);

  const handleSaveAssinatura = useAcao(
    async (imagem: string) => {
      setAssinando(false);
      const desenho = await gravarDesenho(imagem).catch(() => undefined);
      if (!desenho) return alertar('Erro', 'Não foi possível processar a assinatura.');
      const espera = 'A assinatura será enviada automaticamente quando a internet voltar.';
      await trocar(carga, (aoMostrar) => enviarAssinatura(desenho, aoMostrar), espera);
    },
    { mensagem: 'Não foi possível salvar a assinatura.' },
  );

  const handleRemoveAssinatura = useAcao(
    async () => {
      const texto =
        'A assinatura digital atual será removida e deixará de aparecer nos PDFs até que uma nova seja desenhada.';
      if (await confirmar('Remover assinatura?', texto, { sim: 'Remover', destrutivo: true }))
        await trocar(carga, removerAssinatura, 'A remoção será sincronizada quando a internet voltar.');
    },
    { mensagem: 'Não foi possível remover a assinatura.' },
  );
  const ocupada = handleSaveAssinatura.ocupada || handleRemoveAssinatura.ocupada;

  return (
    <>
      <Texto tipo="legenda">Assinatura digital (imagem)</Texto>
      <Linha gap="lg" quebra>
        {uri ? (
          <ImagemAutenticada
            source={{ uri }}
            contentFit="contain"
            accessibilityLabel="Assinatura"
            style={[estilos.papel, estilos.assinatura, { borderColor }]}
          />
        ) : (
          <View style={[estilos.vazio, { borderColor }]}>
            <Texto tipo="legenda" centro>
              {'Sem\nassinatura'}
            </Texto>
          </View>
        )}
        <Coluna>
          <Button
            title={uri ? 'Redesenhar' : 'Desenhar assinatura'}
            variant="outline"
            size="sm"
            loading={ocupada}
            onPress={() => setAssinando(true)}
          />
          {uri ? (
            <Link
              texto="Remover assinatura"
              cor="perigo"
              disabled={ocupada}
              onPress={handleRemoveAssinatura.executar}
            />
          ) : null}
        </Coluna>
      </Linha>
      {assinando && <TelaDeAssinar aoSalvar={handleSaveAssinatura.executar} aoFechar={() => setAssinando(false)} />}
    </>
  );
}

const estilos = StyleSheet.create({
  // As on paper, also in the dark.
  papel: { backgroundColor: palette.white, borderRadius: radius.md },
  assinatura: { width: LADO, height: LADO, borderWidth: 1 },
  vazio: {
    width: LADO,
    height: LADO,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.md,
  },
});
