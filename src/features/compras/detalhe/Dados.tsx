import { Fragment } from 'react';
import { fmt } from '@/ui/textos/formatos';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { aparenciaDoStatus, type LinhaDoPedido, MOTIVOS_COMPRA, type Pedido, RESTRITO } from '../regras';

export const DadosDoPedido = ({ pedido, comprador }: { pedido: Pedido; comprador: boolean }) => (
  <Cartao titulo="Dados do Pedido">
    <Dado rotulo="Fornecedor" valor={comprador ? pedido.fornecedor || 'Ainda não definido' : RESTRITO} />
    {comprador && <Dado rotulo="Contato" valor={pedido.fornecedor_contato} />}
    <Dado rotulo="Solicitante" valor={pedido.solicitante_nome || '—'} />
    <Dado rotulo="Motivo" valor={MOTIVOS_COMPRA[pedido.motivo ?? '']?.longo} />
    <Dado rotulo="Aprovador" valor={pedido.aprovador_nome} />
    <Dado rotulo="Data de necessidade" valor={diaOuTexto(pedido.data_necessidade)} />
    <Dado rotulo="Observações" valor={pedido.obs} empilhado />
  </Cartao>
);

export const Itens = ({ pedido, linhas }: { pedido: Pedido; linhas: LinhaDoPedido[] }) => (
  <Cartao titulo="Itens">
    {linhas.length === 0 && <Texto cor="secundario">Nenhum item cadastrado</Texto>}
    {linhas.map(({ id, nome, descricao, unidade, quantidade, valor_unitario, total, quantidade_recebida }) => (
      <Fragment key={id}>
        <Linha topo>
          <Coluna flex gap={0}>
            <Texto peso="semibold">{nome}</Texto>
            {descricao ? <Texto tipo="legenda">{descricao}</Texto> : null}
            <Texto tipo="legenda">
              {quantidade} {unidade} × {fmt.brl(valor_unitario ?? 0)}
            </Texto>
          </Coluna>
          <Coluna gap={0} style={{ alignItems: 'flex-end' }}>
            <Texto peso="bold">{fmt.brl(total ?? 0)}</Texto>
            {aparenciaDoStatus(pedido.status).fase === 'recebida' && (
              <Texto tipo="legenda" cor={(quantidade_recebida ?? 0) >= quantidade ? 'sucesso' : 'aviso'}>
                Rec.: {quantidade_recebida ?? 0}
              </Texto>
            )}
          </Coluna>
        </Linha>
        <Divisa />
      </Fragment>
    ))}
    <Dado forte rotulo="Total do pedido" cor="acento" valor={fmt.brl(pedido.total ?? 0)} />
  </Cartao>
);

const momento = (quando: string | null) => quando && fmt.datetime(quando);

export const Historico = ({ pedido }: { pedido: Pedido }) => (
  <Cartao titulo="Histórico">
    <Dado rotulo="Criado em" valor={fmt.datetime(pedido.criado_em)} />
    <Dado rotulo="Aprovado em" valor={momento(pedido.data_aprovacao)} />
    <Dado rotulo="Enviado em" valor={momento(pedido.data_envio)} />
    <Dado rotulo="Recebido em" valor={momento(pedido.data_recebimento)} />
    <Dado rotulo="Pago em" valor={diaOuTexto(pedido.data_pagamento)} />
    <Dado
      rotulo="Lançamento financeiro"
      cor="sucesso"
      valor={pedido.id_lancamento ? `#${pedido.id_lancamento}` : null}
    />
  </Cartao>
);
