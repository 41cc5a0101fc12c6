import { memo } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { IvrenaIcon } from '@/ui/widgets/IvrenaIcon';
import { Texto } from '@/ui/widgets/Texto';
import type { Mensagem } from './conversa';
import { ZOVU_NOME } from './ia';

type Props = { mensagem: Mensagem; aoSegurar: (mensagem: Mensagem) => void };

export const Balao = memo(function Balao({ mensagem, aoSegurar }: Props) {
  const tema = useTheme();
  const { role, content, tools } = mensagem;
  const fundos = {
    user: { backgroundColor: useTom('marca').cheio },
    assistant: { backgroundColor: tema.bgCard, borderColor: tema.border },
    system: { backgroundColor: tema.bgMuted },
  };
  return (
    <Pressable onLongPress={() => aoSegurar(mensagem)} style={[estilos.balao, estilos[role], fundos[role]]}>
      {role === 'assistant' && (
        <Linha gap="xs">
          <IvrenaIcon size={13} animated={false} />
          <Texto tipo="rotulo" cor="marca">
            {ZOVU_NOME}
          </Texto>
        </Linha>
      )}
      {role === 'system' ? (
        <Texto tipo="legenda" role="alert" centro>
          {content}
        </Texto>
      ) : (
        <Texto tamanho="md" cor={role === 'user' ? 'branco' : 'texto'}>
          {content}
        </Texto>
      )}
      {tools?.length ? (
        <Linha quebra gap="xs">
          {[...new Set(tools.map(({ tool }) => tool))].map((nome) => (
            <Badge key={nome} size="sm" tom="marca" label={nome} />
          ))}
        </Linha>
      ) : null}
    </Pressable>
  );
});

const estilos = StyleSheet.create({
  balao: { maxWidth: '88%', gap: 6, paddingHorizontal: 14, paddingVertical: 10, borderRadius: radius.lg },
  user: { alignSelf: 'flex-end', borderBottomRightRadius: spacing.xs },
  assistant: { alignSelf: 'flex-start', borderWidth: 1, borderBottomLeftRadius: spacing.xs },
  system: { alignSelf: 'center', maxWidth: '95%' },
});
