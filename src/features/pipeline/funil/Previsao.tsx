import { reaisInteiros } from '@/ui/textos/formatos';
import { Coluna, Divisa } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { type Lead, prever } from '../regras';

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
      <Coluna
        gap="xs"
        accessible
        aria-label={`Previsão de receita: já fechado ${reaisInteiros(fechado)}, previsto do aberto ${reaisInteiros(previsto)}, total esperado ${reaisInteiros(total)}`}
      >
        <Dado rotulo="Já fechado" valor={reaisInteiros(fechado)} />
        <Dado rotulo={`Em aberto (${qAberto})`} valor={reaisInteiros(aberto)} />
        <Dado rotulo={`Previsto (${taxa}%)`} valor={reaisInteiros(previsto)} />
        <Divisa />
        <Dado forte rotulo="Total esperado" valor={reaisInteiros(total)} cor="sucesso" />
      </Coluna>
    </Cartao>
  );
}
