/*
 * Two read-only cards for the site's centre: the product collections and the contacts received
 * through the site's form. Both draw just what their props hold, in the order given, and keep no
 * state.
 */
import { Fragment } from 'react';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import type { Colecao, Contato } from './site';

/**
 * A `tipo` other than 'automatica' is shown as manual, in the icon and in the text alike. With a
 * total of 8 and a limit of 12 the line ends in "8 de 12".
 */
export const Colecoes = ({ colecoes }: { colecoes: Colecao[] }) => (
  <Cartao titulo="Coleções de produtos">
    {colecoes.map(({ id, nome, tipo, ativo, total, limite }) => (
      <Linha key={id} gap="md">
        <Ico name={tipo === 'automatica' ? 'flash-outline' : 'format-list-bulleted'} size={20} color="marca" />
        <Coluna flex gap={0}>
          <Texto tipo="destaque">
            {nome}
            {!ativo && <Trecho cor="perigo">{'  desativada'}</Trecho>}
          </Texto>
          <Texto tipo="legenda">{`${tipo === 'automatica' ? 'Automática' : 'Manual'} · ${total} de ${limite}`}</Texto>
        </Coluna>
      </Linha>
    ))}
  </Cartao>
);

/**
 * The unread count comes from the caller and is not derived from `contatos`, so the title may
 * count more than the list shows. The divider goes before each contact but the first: three
 * contacts get two. The phone is preferred, and the e-mail appears only when the phone is missing
 * or empty.
 */
export const Contatos = ({ contatos, naoLidos }: { contatos: Contato[]; naoLidos: number }) => (
  <Cartao titulo={naoLidos > 0 ? `Contatos recebidos · ${naoLidos} não lidos` : 'Contatos recebidos'}>
    {contatos.length === 0 && (
      <Texto cor="secundario">
        Nenhum contato ainda. Eles aparecem aqui assim que alguém enviar o formulário do site.
      </Texto>
    )}
    {contatos.map((contato, i) => (
      <Fragment key={contato.id_lead}>
        {i > 0 && <Divisa />}
        <Coluna gap={2}>
          <Linha>
            <Texto tipo="destaque" flex>
              {contato.nome}
            </Texto>
            <Texto tipo="legenda">{fmt.date(contato.created_at)}</Texto>
          </Linha>
          <Texto cor="marca" selectable>
            {contato.telefone || contato.email}
          </Texto>
          {contato.mensagem ? <Texto cor="secundario">{contato.mensagem}</Texto> : null}
          {contato.id_orcamento ? (
            <Texto tipo="legenda" cor="sucesso" peso="semibold">
              Virou orçamento no seu Pipeline
            </Texto>
          ) : null}
        </Coluna>
      </Fragment>
    ))}
  </Cartao>
);
