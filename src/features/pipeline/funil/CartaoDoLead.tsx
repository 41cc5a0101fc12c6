import { fmt, reaisInteiros } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import type { Lead } from '../regras';

export function CartaoDoLead({ lead, cor, onPress }: { lead: Lead; cor: string; onPress: () => void }) {
  const etiquetas = [
    { tom: 'neutro', label: lead.numero },
    { tom: '#0891b2', label: lead.has_os ? 'OS' : '' },
    { tom: '#059669', label: lead.has_recibo ? 'Recibo' : '' },
    { tom: '#1d4ed8', label: lead.has_contrato ? 'Contrato' : '' },
    { tom: '#c2410c', label: lead.origem_lead },
  ];
  return (
    <Cartao faixa={cor} onPress={onPress} style={{ gap: 6 }}>
      <Linha>
        <Texto tipo="destaque" linhas={1} flex>
          {lead.cliente_nome}
        </Texto>
        {lead.total > 0 && (
          <Texto peso="bold" cor="marca">
            {reaisInteiros(lead.total)}
          </Texto>
        )}
      </Linha>
      <Linha quebra gap="xs">
        {etiquetas.map(({ tom, label }) => (label ? <Badge key={tom} size="sm" tom={tom} label={label} /> : null))}
      </Linha>
      {lead.motivo_perda ? (
        <Texto tipo="legenda" cor="perigo" linhas={1}>
          {lead.motivo_perda}
        </Texto>
      ) : null}
      {lead.criado_em ? <Texto tipo="legenda">{fmt.date(lead.criado_em)}</Texto> : null}
    </Cartao>
  );
}
