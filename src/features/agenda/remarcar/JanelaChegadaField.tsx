import type { EscolhaDeChegada } from '@/negocio/visitas/promessa';
import { HoraInput } from '@/ui/campos/HoraInput';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';

type Props = {
  value: EscolhaDeChegada;
  onChange: (escolha: EscolhaDeChegada) => void;
  fim: string;
  onFim: (hora: string) => void;
  /** Of a visit that has been agreed already. */
  editar?: boolean;
  /** Whether the service takes new arrival windows. */
  disponivel?: boolean;
};

/** How the arrival is agreed with the client. */
export function JanelaChegadaField({ value, onChange, fim, onFim, editar = false, disponivel = true }: Props) {
  const escolhas: [EscolhaDeChegada, string][] = [
    editar ? ['manter', 'Manter combinado'] : ['padrao', 'Padrão da empresa'],
    ['exato', 'Horário exato'],
    ['janela', 'Janela de chegada'],
    ['qualquer', 'A qualquer hora'],
  ];
  return (
    <Coluna>
      <GrupoDeChips rotulo="Combinado com o cliente">
        {escolhas.map(([escolha, rotulo]) => (
          <Chip
            key={escolha}
            label={rotulo}
            selected={escolha === value}
            disabled={escolha === 'janela' && !disponivel}
            onPress={() => onChange(escolha)}
          />
        ))}
      </GrupoDeChips>
      {value === 'janela' && <HoraInput label="Pode chegar até" dica="10:00" value={fim} onChangeValue={onFim} />}
      <Texto tipo="legenda">
        A janela é para a chegada. A duração do serviço permanece separada.
        {disponivel ? '' : ' Novas janelas dependem da atualização do servidor.'}
      </Texto>
    </Coluna>
  );
}
