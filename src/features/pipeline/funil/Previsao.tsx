import { View } from 'react-native';
import { Cartao } from '@/ui/widgets/Cartao';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { type Lead, prever, reaisInteiros } from '../regras';

export function Previsao({ leads }: { leads: Lead[] }) {
  const { fechado, aberto, qAberto, taxa, propria, previsto, total } = prever(leads);
  if (!(fechado > 0 || aberto > 0)) return null;
  const origem = propria ? ', a da sua empresa' : ', estimativa até haver 5 negócios decididos';
  return (
    <Cartao>
      <Texto role="heading" tipo="destaque">
        💰 Previsão de receita
      </Texto>
      <Texto tipo="legenda">
        Já fechado + propostas em aberto × taxa de fechamento ({taxa}%{origem}). Rascunhos não entram.
      </Texto>
      <View
        accessible
        aria-label={`Previsão de receita: já fechado ${reaisInteiros(fechado)}, previsto do aberto ${reaisInteiros(previsto)}, total esperado ${reaisInteiros(total)}`}
      >
        <Quadros>
          <Quadro porLinha={3} valor={reaisInteiros(fechado)} rotulo="Já fechado" />
          <Quadro porLinha={3} valor={reaisInteiros(aberto)} rotulo={`Em aberto (${qAberto})`} />
          <Quadro porLinha={3} valor={reaisInteiros(previsto)} rotulo={`Previsto (${taxa}%)`} />
          <Quadro porLinha={1} valor={reaisInteiros(total)} rotulo="Total esperado" cor="sucesso" escolhido />
        </Quadros>
      </View>
    </Cartao>
  );
}
