import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Folha } from '@/ui/folhas/Folha';
import { comOpacidade } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { BarraDePartes } from '../BarraDePartes';
import type { Contadores } from './consulta';
import { type Filtros, haFiltro, PERIODOS, SEM_FILTROS, STATUS } from './filtros';
import { CORES, TIPOS } from './situacao';

const FUNIL = [
  { rotulo: 'Rascunho', contador: 'rascunho', status: 'rascunho', cor: CORES.rascunho },
  { rotulo: 'Aguardando', contador: 'aguardando', status: 'aguardando_aprovacao', cor: CORES.aguardando },
  { rotulo: 'Aprovado', contador: 'aprovado', status: 'aprovado', cor: CORES.aprovado },
  { rotulo: 'Vencidos', contador: 'vencidos', status: 'vencido', cor: CORES.vencido },
] as const;

const NA_BARRA = ['rascunho', 'aguardando', 'aprovado', 'reprovado'] as const;

type Props = {
  visible: boolean;
  filtros: Filtros;
  contadores: Contadores;
  categorias: readonly string[];
  resultados: number;
  mudar: (mudanca: Partial<Filtros>) => void;
  onClose: () => void;
};

export function FolhaDeFiltros({ visible, filtros, contadores, categorias, resultados, mudar, onClose }: Props) {
  const { height } = useWindowDimensions();
  const mudarEFechar = (mudanca: Partial<Filtros>) => {
    mudar(mudanca);
    onClose();
  };
  /** A tap on the chosen chip takes the choice back. */
  const chip = (campo: keyof Filtros, { key, label, cor }: { key: string; label: string; cor?: string }) => {
    const escolhido = filtros[campo] === key;
    const valor = escolhido && campo !== 'periodo' ? SEM_FILTROS[campo] : key;
    return <Chip key={key} label={label} cor={cor} selected={escolhido} onPress={() => mudar({ [campo]: valor })} />;
  };
  return (
    <Folha visible={visible} onClose={onClose}>
      <Linha entre>
        <Texto role="heading" tipo="titulo">
          Filtros
        </Texto>
        {haFiltro(filtros) && <Link texto="Limpar tudo" onPress={() => mudarEFechar(SEM_FILTROS)} />}
      </Linha>
      <ScrollView style={{ flexShrink: 1, maxHeight: height * 0.8 - 120 }} contentContainerStyle={estilos.conteudo}>
        <View>
          <Linha gap={2}>
            {FUNIL.map(({ rotulo, contador, status, cor }) => (
              <Toque
                key={status}
                onPress={() => mudarEFechar({ status })}
                style={[estilos.etapa, filtros.status === status && { backgroundColor: comOpacidade(cor, 0.16) }]}
              >
                <Texto tipo="numero" cor={cor}>
                  {contadores[contador]}
                </Texto>
                <Texto tipo="legenda" tamanho="xs" linhas={1}>
                  {rotulo}
                </Texto>
              </Toque>
            ))}
          </Linha>
          <BarraDePartes partes={NA_BARRA.map((nome) => ({ valor: contadores[nome], cor: CORES[nome] }))} />
        </View>
        <GrupoDeChips rotulo="STATUS">{STATUS.map((opcao) => chip('status', opcao))}</GrupoDeChips>
        <GrupoDeChips rotulo="TIPO DE ORÇAMENTO">{TIPOS.map((opcao) => chip('tipo', opcao))}</GrupoDeChips>
        {categorias.length > 0 && (
          <GrupoDeChips rotulo="CATEGORIA">
            {categorias.map((nome) => chip('categoria', { key: nome, label: nome }))}
          </GrupoDeChips>
        )}
        <GrupoDeChips rotulo="PERÍODO">{PERIODOS.map((opcao) => chip('periodo', opcao))}</GrupoDeChips>
      </ScrollView>
      <Button title={`Ver ${plural(resultados, 'resultado')}`} onPress={onClose} />
    </Folha>
  );
}

const estilos = StyleSheet.create({
  conteudo: { gap: spacing.lg, paddingTop: spacing.sm, paddingBottom: spacing.lg },
  etapa: {
    flex: 1,
    alignItems: 'center',
    marginBottom: spacing.sm,
    paddingVertical: spacing.sm,
    borderRadius: radius.md,
  },
});
