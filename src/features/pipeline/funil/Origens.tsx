import type { Cor } from '@/ui/tema/cores';
import { plural, reaisInteiros } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import { type Lead, LINHAS_POR_CAIXA, origensDe, perdasDe } from '../regras';

/** Where the clients who buy come from, and why the others did not. */
export function Origens({ leads }: { leads: Lead[] }) {
  const origens = origensDe(leads);
  if (origens.every(({ taxa }) => taxa === null)) return null;
  const perdas = perdasDe(leads).slice(0, LINHAS_POR_CAIXA);
  return (
    <Cartao>
      <Texto role="heading" tipo="destaque">
        🎯 Quem traz clientes que fecham
      </Texto>
      <Texto tipo="legenda">Taxa de fechamento por origem do lead (ganhos ÷ ganhos + perdidos).</Texto>
      {origens.slice(0, LINHAS_POR_CAIXA).map(({ origem, leads: quantos, ganhos, taxa }) => {
        const resultado = taxa === null ? 'sem decisão' : `${taxa}%`;
        return (
          <Barra
            key={origem}
            nome={origem}
            numeros={`${quantos} · ${plural(ganhos, 'ganho')} · ${resultado}`}
            falado={`${origem}: ${quantos} leads, ${ganhos} ganhos, ${resultado}`}
            parte={Math.max(2, taxa ?? 0)}
            cor="sucesso"
          />
        );
      })}
      <Divisa />
      <Texto role="heading" tipo="destaque">
        📉 Por que perdemos
      </Texto>
      {perdas.length === 0 && <Texto cor="secundario">Nenhuma perda registrada. 🎉</Texto>}
      {perdas.map(({ motivo, qtd, valor }) => (
        <Barra
          key={motivo}
          nome={motivo}
          numeros={`${qtd} · ${reaisInteiros(valor)}`}
          falado={`${motivo}: ${qtd} negócios`}
          parte={Math.max(4, Math.round((qtd / (perdas[0]?.qtd ?? qtd)) * 100))}
          cor="perigo"
        />
      ))}
    </Cartao>
  );
}

type Props = { nome: string; numeros: string; falado: string; parte: number; cor: Cor };

const Barra = ({ nome, numeros, falado, parte, cor }: Props) => (
  <Coluna gap="xs" accessible aria-label={falado}>
    <Linha>
      <Texto peso="semibold" flex linhas={2}>
        {nome}
      </Texto>
      <Texto tipo="legenda">{numeros}</Texto>
    </Linha>
    <Progresso rotulo={nome} parte={parte} cor={cor} />
  </Coluna>
);
