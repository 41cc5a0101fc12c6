import { getDb } from '@/core/db/conexao';
import { lerTecnicos } from '@/negocio/agenda/ocupacao';
import { alertar } from '@/platform/alertas';
import { SITUACOES_DO_MEMBRO } from '@/registros/status/equipe';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { fecharComPergunta } from '@/ui/tela/useSairSemSalvar';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { EscolhaDeCor } from '../campos/EscolhaDeCor';
import { Miolo } from '../campos/Miolo';
import { depois } from '../depois';
import { CORES_DO_MEMBRO, type DadosDoMembro, type Membro, salvarMembro } from './membros';

const NOVO: DadosDoMembro = {
  nome: '',
  cargo: '',
  email: '',
  telefone: '',
  cor_agenda: CORES_DO_MEMBRO[0],
  status: 'ativo',
  tecnico_id: null,
};
const NOMES_DAS_CORES = ['Turquesa', 'Azul-petróleo', 'Verde', 'Marrom', 'Grafite', 'Pink', 'Vermelho', 'Azul-escuro'];
const CORES = CORES_DO_MEMBRO.map((cor, i) => ({ cor, nome: NOMES_DAS_CORES[i] ?? cor }));

type Props = { membro?: Membro; onClose: () => void; onSaved: () => unknown };

export function MembroModal({ membro, onClose, onSaved }: Props) {
  const tecnicos = useCarga(lerTecnicos).dados ?? [];
  const { dados, alterado, mudar, aoAbrir } = useFormulario<DadosDoMembro | Membro>(() => membro ?? NOVO);
  const campo = (chave: 'nome' | 'cargo' | 'telefone' | 'email', label: string) => ({
    label,
    value: dados[chave] ?? '',
    onChangeText: (texto: string) => mudar({ [chave]: texto }),
  });
  const salvar = useAcao(
    async () => {
      if (!dados.nome.trim()) return alertar('Nome obrigatório', 'Informe o nome do membro.');
      await salvarMembro(await getDb(), 'id' in aoAbrir ? aoAbrir : undefined, dados);
      await depois(onSaved);
    },
    { mensagem: 'Não foi possível salvar.' },
  );
  const fechar = fecharComPergunta(alterado, onClose);
  return (
    <Folha visible onClose={fechar}>
      <CabecalhoDaFolha titulo={membro ? 'Editar membro' : 'Novo membro'} aoFechar={fechar} />
      <Miolo>
        <Input {...campo('nome', 'Nome *')} />
        <Coluna>
          <Texto tipo="rotulo">TÉCNICO VINCULADO</Texto>
          <Fileira>
            <Chip
              label="Não vinculado"
              cor="#b45309"
              selected={!dados.tecnico_id}
              onPress={() => mudar({ tecnico_id: null })}
            />
            {tecnicos.map(({ id, nome }) => (
              <Chip
                key={id}
                label={nome}
                selected={id === dados.tecnico_id}
                onPress={() => mudar({ tecnico_id: id === dados.tecnico_id ? null : id })}
              />
            ))}
          </Fileira>
        </Coluna>
        <Input {...campo('cargo', 'Cargo')} />
        <Input {...campo('telefone', 'Telefone')} keyboardType="phone-pad" />
        <Input {...campo('email', 'Email')} keyboardType="email-address" autoCapitalize="none" />
        <EscolhaDeCor
          rotulo="COR"
          cores={CORES}
          valor={dados.cor_agenda}
          aoMudar={(cor_agenda) => mudar({ cor_agenda })}
        />
        <Opcoes
          rotulo="STATUS"
          opcoes={SITUACOES_DO_MEMBRO}
          valor={dados.status}
          aoMudar={(status) => mudar({ status })}
        />
      </Miolo>
      <Button
        title={salvar.ocupada ? 'Salvando…' : 'Salvar membro'}
        disabled={salvar.ocupada}
        onPress={salvar.executar}
      />
    </Folha>
  );
}
