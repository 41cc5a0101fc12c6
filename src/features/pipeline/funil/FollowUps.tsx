import { Fragment } from 'react';
import { tentarAbrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { fmt, plural } from '@/ui/textos/formatos';
import { linkWhatsApp } from '@/ui/textos/links';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { type FollowUp, nomeDoOrcamento, venceLogo } from '../followUps';
import { LINHAS_POR_CAIXA } from '../regras';

const chamar = ({ tel, mensagem }: FollowUp) =>
  tentarAbrirLink(linkWhatsApp(tel, mensagem)).catch(() => alertar('Não foi possível abrir o WhatsApp'));

/** The clients to call. */
export function FollowUps({ lista }: { lista: FollowUp[] }) {
  if (lista.length === 0) return null;
  const outros = lista.length - LINHAS_POR_CAIXA;
  return (
    <Cartao faixa="aviso">
      <Texto role="heading" tipo="destaque">
        📞 Precisam de follow-up ({lista.length})
      </Texto>
      <Texto tipo="legenda">
        Orçamentos enviados sem contato há 3 dias ou mais. Ao registrar uma interação, o cliente sai da lista.
      </Texto>
      {lista.slice(0, LINHAS_POR_CAIXA).map((um) => (
        <Fragment key={um.id}>
          <Divisa />
          <Linha>
            <Coluna flex gap={0}>
              <Texto tipo="destaque">{um.cliente_nome || 'Cliente'}</Texto>
              <Texto tipo="legenda">
                Orçamento {nomeDoOrcamento(um)} · {fmt.brl(um.total)}
                {venceLogo(um.validade) ? ` · vale mais ${plural(um.validade, 'dia')}` : ''}
              </Texto>
              <Texto tipo="legenda" peso="bold" cor={um.nivel === 'frio' ? 'perigo' : 'aviso'}>
                {um.dias} dias sem contato
              </Texto>
            </Coluna>
            {um.tel ? (
              <Button
                size="sm"
                icone="whatsapp"
                title="Chamar"
                rotulo={`Chamar ${um.cliente_nome || 'cliente'} pelo WhatsApp`}
                onPress={() => chamar(um)}
                variant="whatsapp"
              />
            ) : null}
          </Linha>
        </Fragment>
      ))}
      {outros > 0 && <Texto tipo="legenda">{`e mais ${outros} no grupo "Aberto" abaixo.`}</Texto>}
    </Cartao>
  );
}
