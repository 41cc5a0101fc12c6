import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Baixou, useEspera } from './SeVazio';

type Props = {
  title: string;
  description?: string;
  icon?: NomeIcone;
  iconName?: NomeIcone;
  actionLabel?: string;
  onAction?: () => void;
};

/** Nothing to show, and what can be done about it. Until a first download has ended, it says where the data are. */
export function EmptyState(props: Props) {
  const espera = useEspera(useContext(Baixou));
  const { title, description, icon, iconName, actionLabel, onAction }: Props = espera
    ? {
        title: espera.titulo,
        description: espera.texto,
        iconName: 'cloud-download-outline',
        actionLabel: 'Tentar de novo',
        onAction: espera.tentar,
      }
    : props;
  return (
    <View style={estilos.bloco}>
      <Ico name={iconName ?? icon ?? 'inbox-outline'} size={44} color="apagado" />
      <Texto tipo="titulo" centro style={estilos.titulo}>
        {title}
      </Texto>
      {description ? (
        <Texto cor="secundario" centro style={estilos.texto}>
          {description}
        </Texto>
      ) : null}
      {actionLabel && onAction ? <Button title={actionLabel} onPress={onAction} style={estilos.acao} /> : null}
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing['3xl'], gap: spacing.sm },
  titulo: { marginTop: spacing.sm },
  texto: { maxWidth: 320 },
  acao: { marginTop: spacing.md },
});
