import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { CORES } from '../aspecto';
import { useEstado, useValor } from '../estado/contexto';
import { Campo } from '../pecas/campos';
import { Secao } from '../pecas/Secao';

const ESCOLHAS = {
  manutEquipEstado: [
    ['bom', 'Bom', 'sucesso'],
    ['regular', 'Regular', 'aviso'],
    ['ruim', 'Ruim', CORES.vermelho],
  ],
  manutTipo: [
    ['corretiva', 'Corretiva', CORES.ciano],
    ['preventiva', 'Preventiva', CORES.violeta],
  ],
  manutUrgencia: [
    ['normal', 'Normal', 'sucesso'],
    ['alta', 'Alta', 'aviso'],
    ['urgente', 'Urgente', CORES.vermelho],
  ],
} as const;

function Escolha({ campo, rotulo }: { campo: keyof typeof ESCOLHAS; rotulo: string }) {
  const [valor, mudar] = useValor(campo);
  return (
    <GrupoDeChips rotulo={rotulo}>
      {ESCOLHAS[campo].map(([key, label, cor]) => (
        <Chip
          key={key}
          label={label}
          cor={cor}
          selected={key === valor}
          onPress={() => mudar(key === valor ? '' : key)}
        />
      ))}
    </GrupoDeChips>
  );
}

export function Manutencao() {
  const preenchida = useEstado(({ form }) =>
    [form.manutEquipTipo, form.manutEquipMarca, form.manutEquipModelo, form.manutDefeito, form.manutLaudo].some(
      Boolean,
    ),
  );
  return (
    <Secao titulo="Dados da Manutenção" icone="wrench-outline" dotColor={preenchida && 'sucesso'}>
      <Texto tipo="destaque">Identificação do Equipamento</Texto>
      <Campo campo="manutEquipTipo" label="Tipo de equipamento" dica="Ex: Ar-condicionado, Motor elétrico, Notebook" />
      <LadoALado>
        <Campo campo="manutEquipMarca" label="Marca" dica="Ex: LG, Samsung" containerStyle={comLargura(110)} />
        <Campo campo="manutEquipModelo" label="Modelo" dica="Ex: Split 12000 BTUs" containerStyle={comLargura(110)} />
      </LadoALado>
      <Campo campo="manutEquipSerie" label="Número de série" dica="Ex: BR12345678" />
      <Escolha campo="manutEquipEstado" rotulo="ESTADO DE CONSERVAÇÃO" />

      <Texto tipo="destaque">Atendimento</Texto>
      <Campo
        campo="manutDefeito"
        label="Defeito relatado pelo cliente"
        dica="O que o cliente descreve como problema..."
        multiline
      />
      <Escolha campo="manutTipo" rotulo="TIPO DE MANUTENÇÃO" />
      <Escolha campo="manutUrgencia" rotulo="URGÊNCIA" />

      <Texto tipo="destaque">Diagnóstico Técnico</Texto>
      <Campo
        campo="manutLaudo"
        label="Laudo técnico"
        dica="Descreva o diagnóstico técnico do equipamento..."
        multiline
      />

      <Texto tipo="destaque">Relatório do Serviço</Texto>
      <Campo
        campo="manutRelatorio"
        label="Relatório do serviço executado"
        dica="Descreva o que foi realizado no equipamento..."
        helper="Preencha após a conclusão do serviço."
        multiline
      />
    </Secao>
  );
}
