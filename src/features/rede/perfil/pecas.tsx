/*
 * Small visual parts shared by the profile pages. Each draws from its props and the current theme
 * and keeps no state. Several of them decide for themselves whether there is anything to show: the
 * cover falls back to its colours, facts without a text are skipped, and a link that cannot be
 * opened outside gives no button. Callers can therefore pass incomplete data without checking it
 * first.
 */
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { abreFora, abrirLink } from '@/platform/abrirLink';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque, type ToqueProps } from '@/ui/widgets/Toque';
import { coresDaCapa } from './capas';
import { type LinkSocial, tipoDeLink } from './perfil';

type PropsDaCapa = { foto?: string | null; cor?: string | null; altura: number; children?: ReactNode };

/** The head of a member's or a company's page: its photo, else its colours. */
export function Capa({ foto, cor, altura, children }: PropsDaCapa) {
  // The gradient is drawn in either case and the photo is laid over it, so the colours remain
  // behind while an image loads. Children come after the photo and so lie on top of it.
  const uri = resolveMediaUrl(foto);
  return (
    <LinearGradient colors={coresDaCapa(cor)} start={{ x: 0, y: 0 }} end={{ x: 1, y: 1 }} style={{ height: altura }}>
      {uri ? <ImagemAutenticada source={{ uri }} contentFit="cover" style={StyleSheet.absoluteFill} /> : null}
      {children}
    </LinearGradient>
  );
}

/** A round photo that stands out from the cover behind it. */
export function Moldura({ children }: { children: ReactNode }) {
  // The ring is the card's background showing through a padding of 4, so an avatar of size 80
  // gives a circle 88 across.
  return <View style={[estilos.moldura, { backgroundColor: useTheme().bgCard }]}>{children}</View>;
}

/** Says that the picture beneath it can be changed. */
export function SinalDeCamera({ ocupado }: { ocupado: boolean }) {
  // Placed absolutely in the lower right corner, so it must be rendered inside the same parent as
  // the picture it marks. While busy, a spinner replaces the camera.
  return (
    <View style={[estilos.camera, { borderColor: useTheme().bgCard }]}>
      {ocupado ? <ActivityIndicator size="small" color={palette.white} /> : <Ico name="camera" color="branco" />}
    </View>
  );
}

/** Those that have a text, in as many lines as they need. */
export const Fatos = ({ fatos }: { fatos: [NomeIcone, string | null | undefined][] }) => (
  <Linha quebra gap="xs">
    {fatos.map(([icone, texto]) =>
      texto ? (
        <Linha key={icone} gap="xs" style={estilos.fato}>
          <Ico name={icone} size={15} color="secundario" />
          <Texto tipo="legenda" style={estilos.texto}>
            {texto}
          </Texto>
        </Linha>
      ) : null,
    )}
  </Linha>
);

/**
 * An absent list counts as empty, and the false that results renders nothing in React. The default
 * covers undefined but not null. Names serve as keys, so they need to be distinct.
 */
export const Especialidades = ({ nomes = [] }: { nomes?: string[] }) =>
  nomes.length > 0 && (
    <Linha quebra gap={6}>
      {nomes.map((nome) => (
        <Badge key={nome} label={nome} tom="marca" />
      ))}
    </Linha>
  );

/**
 * The kind only picks the icon and the label, while the address alone decides whether there is a
 * button.
 */
export function BotaoDeLink({ link: { tipo, url } }: { link: LinkSocial }) {
  // The theme is read before the early return below, because a hook must run on every render,
  // whatever the address is.
  const fundo = { backgroundColor: useTheme().bgMuted, borderRadius: radius.md };
  if (!abreFora(url)) return null;
  return (
    <BotaoDeIcone
      icone={tipoDeLink(tipo).icone}
      rotulo={`Abrir ${tipo}`}
      cor="marca"
      onPress={() => abrirLink(url)}
      style={fundo}
    />
  );
}

/** A row that leads somewhere else. */
export function Atalho({ icone, texto, ...toque }: ToqueProps & { icone: NomeIcone; texto: string }) {
  // The style comes after the spread props, so a style given by the caller is replaced and not
  // merged. Everything else, such as onPress, passes through.
  return (
    <Toque {...toque} style={[estilos.atalho, { backgroundColor: useTheme().bgMuted }]}>
      <Ico name={icone} size={20} color="marca" />
      <Texto peso="semibold" flex>
        {texto}
      </Texto>
      <Ico name="chevron-right" size={20} color="secundario" />
    </Toque>
  );
}

/**
 * Facts and their texts may shrink, so a long one wraps within the row instead of running past its
 * edge.
 */
const estilos = StyleSheet.create({
  moldura: { padding: 4, borderRadius: radius.full },
  camera: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: radius.full,
    backgroundColor: palette.brandDark,
  },
  fato: { flexShrink: 1, marginRight: spacing.sm },
  texto: { flexShrink: 1 },
  atalho: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: spacing.md, borderRadius: radius.md },
});
