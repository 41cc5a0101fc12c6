import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { abrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import type { Botao } from '@/platform/alertas.tipos';
import { confirmar } from '@/ui/folhas/confirmar';
import { comOpacidade, useTom } from '@/ui/tema/cores';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Mensagem } from './chat';
import { autorDe, formatBytes, nomeDoAnexo, timeHM } from './formatos';

type Props = {
  msg: Mensagem;
  nomeOutro: string;
  onResponder: (msg: Mensagem) => void;
  /** The user has already confirmed. */
  onDelete: (id: number) => void;
  onIrPara: (id: number) => void;
};

const TINTAS = {
  minha: { forte: 'branco', fraca: 'branco' },
  outra: { forte: 'texto', fraca: 'secundario' },
};

export const MensagemBubble = memo(function MensagemBubble({ msg, nomeOutro, onResponder, onDelete, onIrPara }: Props) {
  const tema = useTheme();
  const marca = useTom('marca');
  const { minha, resposta, excluida } = msg;
  const { forte, fraca } = minha ? TINTAS.minha : TINTAS.outra;

  function abrirMenu() {
    const apagar = async () => {
      if (await confirmar('Apagar mensagem', 'Tem certeza?', { sim: 'Apagar', destrutivo: true })) onDelete(msg.id);
    };
    const botoes: Botao[] = [
      { texto: 'Cancelar', estilo: 'cancelar' },
      { texto: 'Responder', aoPressionar: () => onResponder(msg) },
    ];
    if (minha) botoes.push({ texto: 'Apagar', estilo: 'destrutivo', aoPressionar: apagar });
    alertar('Mensagem', '', botoes);
  }

  return (
    <Pressable
      onLongPress={excluida ? undefined : abrirMenu}
      style={[
        estilos.balao,
        minha
          ? [estilos.minha, { backgroundColor: marca.cheio }]
          : [estilos.outra, { backgroundColor: tema.bgCard, borderColor: tema.border }],
      ]}
    >
      {resposta && !excluida && (
        <Toque
          onPress={() => onIrPara(resposta.id)}
          onLongPress={abrirMenu}
          style={[estilos.citacao, minha ? estilos.citacaoMinha : { backgroundColor: tema.bgMuted }]}
        >
          <Texto tipo="legenda" peso="bold" cor={minha ? forte : 'marca'} linhas={1}>
            {autorDe(resposta, nomeOutro)}
          </Texto>
          <Texto tipo="legenda" cor={forte} linhas={2}>
            {resposta.trecho}
          </Texto>
        </Toque>
      )}
      <Corpo msg={msg} aoSegurar={abrirMenu} />
      <Linha gap="xs" style={estilos.rodape}>
        <Texto tamanho="xs" cor={fraca}>
          {timeHM(msg.criado_em)}
        </Texto>
        {minha && (
          <View role="img" collapsable={false} aria-label={msg.lida ? 'Lida' : 'Enviada'}>
            <Ico name={msg.lida ? 'check-all' : 'check'} size={14} color={msg.lida ? forte : fraca} />
          </View>
        )}
      </Linha>
    </Pressable>
  );
});

function Corpo({ msg, aoSegurar }: { msg: Mensagem; aoSegurar: () => void }) {
  const { forte, fraca } = msg.minha ? TINTAS.minha : TINTAS.outra;
  const anexo = resolveMediaUrl(msg.anexo_url) ?? undefined;
  if (msg.excluida)
    return (
      <Texto cor={fraca} style={{ fontStyle: 'italic' }}>
        Mensagem apagada
      </Texto>
    );
  if (msg.tipo === 'texto')
    return (
      <Texto tamanho="md" cor={forte}>
        {msg.corpo}
      </Texto>
    );
  if (msg.tipo === 'imagem')
    return (
      <ImagemAutenticada source={{ uri: anexo }} contentFit="cover" accessibilityLabel="Foto" style={estilos.foto} />
    );
  if (msg.tipo === 'video')
    return (
      <Coluna gap="xs" centro style={estilos.video}>
        <Ico name="play-circle" size={44} color="branco" />
        <Texto tipo="legenda" cor="branco">
          Vídeo
        </Texto>
      </Coluna>
    );
  return (
    <Toque role="link" onPress={() => anexo && abrirLink(anexo)} onLongPress={aoSegurar} style={estilos.documento}>
      <Ico name="file-document-outline" size={30} color={msg.minha ? forte : 'marca'} />
      <View style={{ flexShrink: 1 }}>
        <Texto peso="bold" cor={forte} linhas={1}>
          {nomeDoAnexo(msg.anexo_nome)}
        </Texto>
        <Texto tipo="legenda" cor={fraca}>
          {formatBytes(msg.anexo_tamanho)}
        </Texto>
      </View>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  balao: {
    maxWidth: '78%',
    gap: spacing.xs,
    paddingHorizontal: spacing.md,
    paddingTop: spacing.sm,
    paddingBottom: 6,
    borderRadius: 18,
  },
  minha: { alignSelf: 'flex-end', borderBottomRightRadius: 4 },
  outra: { alignSelf: 'flex-start', borderBottomLeftRadius: 4, borderWidth: 1 },
  citacao: {
    borderLeftWidth: 3,
    borderLeftColor: palette.brand,
    borderRadius: 6,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
    marginTop: 2,
  },
  citacaoMinha: { borderLeftColor: palette.white, backgroundColor: comOpacidade(palette.black, 0.15) },
  foto: { width: 200, height: 200, marginTop: spacing.xs, borderRadius: radius.md },
  video: {
    width: 200,
    height: 140,
    marginTop: spacing.xs,
    justifyContent: 'center',
    borderRadius: radius.md,
    backgroundColor: comOpacidade(palette.black, 0.5),
  },
  documento: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingTop: 2 },
  rodape: { alignSelf: 'flex-end', marginTop: -2 },
});
