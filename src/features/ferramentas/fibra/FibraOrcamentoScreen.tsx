import { StyleSheet, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Field } from '../pecas/Field';
import { PickerModal } from '../pecas/PickerModal';
import { Stepper } from '../pecas/Stepper';
import { useValoresSalvos } from '../useValoresSalvos';
import { BreakdownChart } from './BreakdownChart';
import { OPCOES_DE_MARGEM, OPCOES_DE_SPLITTER, opcoesDeFibra } from './enlace';
import { calcularOrcamento, PADRAO, perdaTotal } from './orcamento';

const FIBRAS = opcoesDeFibra({ comNota: true });

export function FibraOrcamentoScreen() {
  const { valores, campo } = useValoresSalvos('fibra-orcamento', PADRAO);
  const orcamento = calcularOrcamento(valores);
  const comPerda = (
    label: string,
    max: number,
    quantas: 'conectores' | 'emendas_fusao' | 'emendas_mec',
    perda: 'perda_conector' | 'perda_fusao' | 'perda_mec',
  ) => (
    <View style={estilos.linha}>
      <Stepper label={label} max={max} {...campo(quantas)} />
      <Field
        label="PERDA (dB)"
        dica={PADRAO[perda]}
        containerStyle={estilos.perda}
        rowStyle={estilos.estreito}
        {...campo(perda)}
      />
    </View>
  );
  return (
    <Calculadora
      categoria="fibra"
      icone="web"
      titulo="Orçamento de Perda"
      subtitulo="Power budget e perda total do enlace óptico"
      resultado={perdaTotal(valores, orcamento)}
      depois={orcamento && <BreakdownChart {...orcamento} />}
    >
      <Cartao titulo="ENLACE">
        <Field label="COMPRIMENTO DA FIBRA (km)" dica="Ex: 1.5" {...campo('comprimento')} />
        <PickerModal label="Tipo de fibra" options={FIBRAS} {...campo('tipoFibra')} />
      </Cartao>
      <Cartao titulo="COMPONENTES">
        {comPerda('Conectores (par)', 50, 'conectores', 'perda_conector')}
        {comPerda('Emendas fusão', 100, 'emendas_fusao', 'perda_fusao')}
        {comPerda('Emendas mecânicas', 50, 'emendas_mec', 'perda_mec')}
        <PickerModal label="Splitter passivo" options={OPCOES_DE_SPLITTER} {...campo('splitter')} />
      </Cartao>
      <Cartao titulo="EQUIPAMENTO">
        <Field label="POWER BUDGET DO EQUIPAMENTO (dB)" dica="Ex: 28" {...campo('budget')} />
        <PickerModal label="Margem de segurança" options={OPCOES_DE_MARGEM} {...campo('margem')} />
      </Cartao>
    </Calculadora>
  );
}

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm },
  perda: { width: 92 },
  estreito: { paddingHorizontal: spacing.sm },
});
