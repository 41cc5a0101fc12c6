import { useState } from 'react';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { useTom } from '@/ui/tema/cores';
import { iconeOu } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { iconeMaquina, lerTaxa, type TaxasMaquina, textoDaTaxa } from './tabelas';

/** The machine's icon, as far as this app can draw it. */
export const iconeDe = ({ icone }: TaxasMaquina) => iconeOu(iconeMaquina(icone), 'credit-card-outline');

type PropsDaTaxa = { label: string; valor: number; aoMudar: (taxa: number) => void; destaque?: boolean };

/**
 * One fee. What is typed counts at once, since a button may be tapped without leaving the field, and is tidied on
 * leaving it. While the text is no percentage, the fee is the one from before.
 */
function TaxaRow({ label, valor, aoMudar, destaque }: PropsDaTaxa) {
  const [edicao, setEdicao] = useState<{ texto: string; tomado: number; antes: number }>();
  const emCurso = edicao?.tomado === valor ? edicao : undefined;
  const marca = useTom('marca');
  const digitar = (texto: string) => {
    const antes = emCurso?.antes ?? valor;
    const tomado = lerTaxa(texto) ?? antes;
    setEdicao({ texto, tomado, antes });
    aoMudar(tomado);
  };
  return (
    <Input
      label={label}
      value={emCurso?.texto ?? textoDaTaxa(valor)}
      onChangeText={digitar}
      onBlur={() => setEdicao(undefined)}
      keyboardType="decimal-pad"
      selectTextOnFocus
      rightIcon={<Texto cor="secundario">%</Texto>}
      containerStyle={comLargura(88)}
      rowStyle={destaque && { borderColor: marca.cor, backgroundColor: marca.fundo }}
    />
  );
}

const DO_USUARIO = { debito: 'Débito à vista', credito: 'CRÉDITO — por parcela', vezes: '×' };
const DO_ADMINISTRADOR = { debito: 'Débito', credito: 'CRÉDITO (por parcela)', vezes: 'x' };

type Props = { maquina: TaxasMaquina; aoMudar: (maquina: TaxasMaquina) => void; admin?: boolean };

export function CamposDaMaquina({ maquina, aoMudar, admin }: Props) {
  const textos = admin ? DO_ADMINISTRADOR : DO_USUARIO;
  const parcelas = maquina.credito.map((taxa, posicao) => ({ taxa, posicao }));
  return (
    <>
      <Texto tipo="rotulo">DÉBITO</Texto>
      <LadoALado>
        <TaxaRow
          label={textos.debito}
          valor={maquina.debito}
          destaque={!admin}
          aoMudar={(debito) => aoMudar({ ...maquina, debito })}
        />
      </LadoALado>
      <Texto tipo="rotulo">{textos.credito}</Texto>
      <LadoALado>
        {parcelas.map(({ taxa, posicao }) => (
          <TaxaRow
            key={posicao}
            label={`${posicao + 1}${textos.vezes}`}
            valor={taxa}
            aoMudar={(nova) =>
              aoMudar({ ...maquina, credito: maquina.credito.map((t, i) => (i === posicao ? nova : t)) })
            }
          />
        ))}
      </LadoALado>
    </>
  );
}
