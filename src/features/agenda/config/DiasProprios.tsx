import { useState } from 'react';
import { ehDiaCivil } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import type { Tecnico } from '@/negocio/agenda/ocupacao';
import { alertar } from '@/platform/alertas';
import { DateInput } from '@/ui/campos/DateInput';
import { Input } from '@/ui/campos/Input';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { juntar } from '@/ui/textos/formatos';
import { isoToDateDisplay } from '@/ui/textos/mascaras';
import { primeiroNome } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { tecnicoDe } from '../tecnicos';
import { adicionarDia, listarDias, removerDia } from './diasSemTrabalho';

const VAZIO = { data: '', descricao: '', tecnicoId: null as number | null };

/** The company's own days without work. They are saved at once, whatever becomes of the form around them. */
export function DiasProprios({ tecnicos }: { tecnicos: readonly Tecnico[] }) {
  const { dados: dias, recarregar } = useCarga(listarDias);
  const [novo, setNovo] = useState(VAZIO);
  const adicionar = useAcao(async () => {
    if (!ehDiaCivil(novo.data)) return alertar('Agenda', 'Informe a data no formato dd/mm/aaaa.');
    await adicionarDia(await getDb(), novo.data, novo.descricao, novo.tecnicoId);
    setNovo(VAZIO);
    await recarregar();
  });
  const remover = useAcao(async (id: number) => {
    await removerDia(await getDb(), id);
    await recarregar();
  });
  return (
    <Coluna>
      <Linha topo>
        <DateInput
          label="Data"
          value={novo.data}
          onChangeValue={(data) => setNovo({ ...novo, data })}
          containerStyle={{ flex: 1 }}
        />
        <Input
          label="Descrição"
          value={novo.descricao}
          onChangeText={(descricao) => setNovo({ ...novo, descricao })}
          containerStyle={{ flex: 1 }}
        />
      </Linha>
      {tecnicos.length > 0 && (
        <Opcoes<number | null>
          opcoes={[
            { key: null, label: 'Empresa toda' },
            ...tecnicos.map(({ id, nome }) => ({ key: id, label: primeiroNome(nome) })),
          ]}
          valor={novo.tecnicoId}
          aoMudar={(tecnicoId) => setNovo({ ...novo, tecnicoId })}
        />
      )}
      <Button
        title="Adicionar"
        icone="plus"
        size="sm"
        variant="outline"
        loading={adicionar.ocupada}
        onPress={adicionar.executar}
      />
      {dias?.map(({ id, data, descricao, tecnico_id }) => (
        <Linha key={id}>
          <Texto peso="bold">{isoToDateDisplay(data)}</Texto>
          <Texto cor="secundario" flex>
            {juntar([
              descricao || 'Sem trabalho',
              tecnico_id ? (tecnicoDe(tecnicos, tecnico_id)?.nome ?? 'técnico') : null,
            ])}
          </Texto>
          <BotaoDeIcone
            icone="close"
            cor="perigo"
            rotulo={`Remover ${isoToDateDisplay(data)}`}
            onPress={() => remover.executar(id)}
          />
        </Linha>
      ))}
      {dias?.length === 0 && <Texto tipo="legenda">Nenhum dia cadastrado.</Texto>}
    </Coluna>
  );
}
