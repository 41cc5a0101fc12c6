import { useEffect, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Interacoes } from './Interacoes';
import { type DadosCrm, lerCrm, salvarCrm } from './leads';

const ORIGENS = ['', 'WhatsApp', 'Indicação', 'Site', 'Google', 'Instagram', 'Ligação', 'Visita', 'E-mail', 'Outro'];

/** Where a quote's client came from, why it was lost, and what was said. */
export function PipelineDetailScreen({ route }: PropsTela<'PipelineDetail'>) {
  const { id, numero = '', cliente = '' } = route.params;
  // Read at focus only: a synchronisation must not replace what is being typed.
  const carga = useConsulta(async () => lerCrm(await getDb(), id), { assunto: [id] });
  return (
    <Tela titulo={cliente} subtitulo={`Orçamento ${numero}`} voltar>
      <Carga carga={carga}>
        {(guardados) => (
          <Pagina>
            <Crm id={id} guardados={guardados} />
            <Interacoes id={id} />
          </Pagina>
        )}
      </Carga>
    </Tela>
  );
}

function Crm({ id, guardados }: { id: number; guardados: DadosCrm }) {
  const [dados, setDados] = useState(guardados);
  const [gravados, setGravados] = useState(guardados);
  useEffect(() => {
    setDados(guardados);
    setGravados(guardados);
  }, [guardados]);
  useSairSemSalvar(dados.motivo !== gravados.motivo || dados.origem !== gravados.origem);
  const salvar = useAcao(
    async () => {
      await salvarCrm(await getDb(), id, dados, gravados);
      setGravados(dados);
      alertar('✅', 'Dados CRM salvos com sucesso!');
    },
    { mensagem: 'Não foi possível salvar no aparelho. Tente de novo.' },
  );
  return (
    <Cartao titulo="Dados CRM">
      <GrupoDeChips rotulo="ORIGEM DO LEAD">
        {ORIGENS.map((origem) => (
          <Chip
            key={origem}
            label={origem || 'Nenhuma'}
            selected={origem === dados.origem}
            onPress={() => setDados({ ...dados, origem })}
          />
        ))}
      </GrupoDeChips>
      <Input
        label="Motivo da perda (opcional)"
        maxLength={200}
        value={dados.motivo}
        onChangeText={(motivo) => setDados({ ...dados, motivo })}
      />
      <Button title="Salvar dados CRM" loading={salvar.ocupada} onPress={salvar.executar} />
    </Cartao>
  );
}
