import { useState } from 'react';
import { Input } from '@/ui/campos/Input';
import { soDigitos } from '@/ui/textos/mascaras';
import { Nota } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { useValor } from '../estado/contexto';
import { MODELOS_DE_GARANTIA, PRAZOS_DE_GARANTIA } from '../opcoes';
import { cancelar, FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { Moldura } from '../pecas/Moldura';
import { useCampos } from '../pecas/useCampos';
import { abrirGarantia, buildWarText } from '../textos';

const UNIDADES = [
  { key: 'dias', label: 'Dias' },
  { key: 'meses', label: 'Meses' },
  { key: 'anos', label: 'Anos' },
] as const;

export function FolhaDeGarantia({ aoFechar }: { aoFechar: () => void }) {
  const [garantia, guardar] = useValor('garantia');
  const { campos, mudou, mudar, aoMudar } = useCampos(() => abrirGarantia(garantia));
  const { value, unit, terms } = campos;
  const prazos = PRAZOS_DE_GARANTIA[unit];
  // On the way to 18 months one types 1, which has a chip: the field must not go then.
  const [outro, setOutro] = useState(!(value in prazos));
  const escolher = (novos: Partial<typeof campos>) => {
    mudar(novos);
    setOutro(!novos.value);
  };
  const texto = buildWarText(value, unit, terms);
  const salvar = () => {
    guardar(texto);
    aoFechar();
  };
  return (
    <FolhaDoEditor
      titulo="Garantia contratual"
      mudou={mudou}
      aoFechar={aoFechar}
      botoes={[cancelar(aoFechar), { title: 'Salvar garantia', onPress: salvar }]}
    >
      <Segmentos
        rotulo="Unidade de tempo"
        opcoes={UNIDADES}
        valor={unit}
        aoMudar={(nova) => escolher({ unit: nova, value: '' })}
      />
      <GrupoDeChips rotulo="Prazo">
        {Object.entries(prazos).map(([prazo, label]) => (
          <Chip
            key={prazo}
            label={label}
            selected={!outro && prazo === value}
            onPress={() => escolher({ value: prazo })}
          />
        ))}
        <Chip label="Outro…" selected={outro} onPress={() => escolher({ value: '' })} />
      </GrupoDeChips>
      {outro && (
        <Input
          label="Quantidade"
          keyboardType="number-pad"
          value={value}
          onChangeText={(digitado) => mudar({ value: soDigitos(digitado) })}
        />
      )}
      <Input label="Condições da garantia" multiline value={terms} onChangeText={aoMudar('terms')} />
      <Texto tipo="rotulo">Modelos rápidos</Texto>
      {MODELOS_DE_GARANTIA.map((modelo) => (
        <Toque key={modelo} onPress={() => mudar({ terms: modelo })}>
          <Moldura>
            <Texto tipo="legenda">{modelo}</Texto>
          </Moldura>
        </Toque>
      ))}
      {texto ? (
        <Nota>
          <Texto tipo="rotulo">Preview</Texto>
          <Texto>{texto}</Texto>
        </Nota>
      ) : null}
    </FolhaDoEditor>
  );
}
