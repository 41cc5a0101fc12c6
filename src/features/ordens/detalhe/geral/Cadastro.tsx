import type { ReactNode } from 'react';
import { corDaPaleta, membrosDa, nomesDaEquipe } from '@/features/ordens/equipe/equipe';
import { dataPorExtenso, enderecoExecucaoOs, foneDoCliente, origemDaOs } from '@/negocio/ordens/regras';
import { abrirLink } from '@/platform/abrirLink';
import { useAbrir } from '@/ui/navegacao/abrir';
import { duracaoPrevista } from '@/ui/textos/duracoes';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { iniciais } from '@/ui/textos/nomes';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import type { Ficha } from '../ficha';
import type { Visitas } from '../useVisitas';

type Acao = [texto: string, fazer: () => void] | false | null | undefined;

const Campo = ({ rotulo, acoes, children }: { rotulo: string; acoes: Acao[]; children: ReactNode }) => (
  <Linha gap="md">
    <Coluna flex gap={2}>
      <Texto tipo="rotulo">{rotulo}</Texto>
      {children}
    </Coluna>
    <Coluna gap="md" style={{ alignItems: 'flex-end' }}>
      {acoes.map(
        (acao) =>
          acao && (
            <Link
              key={acao[0]}
              texto={acao[0]}
              rotulo={`${acao[0]}: ${rotulo}`}
              onPress={() => acao[1]()}
              style={{ alignSelf: 'flex-end' }}
            />
          ),
      )}
    </Coluna>
  </Linha>
);

/** A value, or in amber what is missing. */
const Valor = ({ texto, falta }: { texto: string | null; falta: string }) => (
  <Texto tamanho="md" peso="medium" cor={texto ? 'texto' : 'aviso'}>
    {texto || falta}
  </Texto>
);

const callCliente = (fone: string) => abrirLink(linkTelefone(fone));
const whatsApp = (fone: string) => abrirLink(linkWhatsApp(fone));

/** When, where, for whom and by whom. Without `adicionarTecnico` the team is only shown. */
export function Cadastro({
  ficha,
  visitas,
  adicionarTecnico,
}: {
  ficha: Ficha;
  visitas: Visitas;
  adicionarTecnico?: () => void;
}) {
  const { os, compromissos, orcamento, cores } = ficha;
  const abrir = useAbrir();
  const quando = os.data_prevista && juntar([dataPorExtenso(os.data_prevista), os.hora_prevista?.slice(0, 5)], ', ');
  const noDia = juntar(
    [
      duracaoPrevista(os.duracao_prevista_min),
      compromissos > 0 && `a equipe tem mais ${plural(compromissos, 'compromisso')} no dia`,
    ],
    '; ',
  );
  const naAgenda: Acao = visitas.reagenda
    ? ['Reagendar', visitas.abrirReagendar]
    : visitas.temAgenda && ['Agenda', () => visitas.abrirAgendaAtendimento(false)];
  const endereco = enderecoExecucaoOs(os);
  const fone = foneDoCliente(os, ficha.visitas);
  const membros = membrosDa(os, ficha.equipe);
  return (
    <Cartao>
      <Campo rotulo="Quando" acoes={quando ? [naAgenda] : []}>
        <Valor texto={quando} falta="Sem data prevista" />
        {quando && noDia ? <Texto tipo="legenda">{noDia}</Texto> : null}
      </Campo>
      <Divisa />
      <Campo
        rotulo="Onde"
        acoes={[endereco ? ['Rota', visitas.tracarRota] : ['Adicionar', () => abrir('OSEdit', { id: os.id })]]}
      >
        <Valor texto={endereco} falta="Endereço não informado" />
      </Campo>
      <Divisa />
      <Campo
        rotulo="Cliente"
        acoes={
          fone
            ? [
                ['Ligar', () => callCliente(fone)],
                ['WhatsApp', () => whatsApp(fone)],
              ]
            : []
        }
      >
        <Valor texto={os.cliente_nome} falta="Sem cliente" />
        <Texto cor={fone ? 'secundario' : 'aviso'}>{fone ? fmt.phone(fone) : 'Sem telefone cadastrado'}</Texto>
        {os.contato_nome ? (
          <Texto cor="secundario">No local: {juntar([os.contato_nome, os.contato_telefone], ', ')}</Texto>
        ) : null}
      </Campo>
      <Divisa />
      <Campo
        rotulo="Equipe"
        acoes={[adicionarTecnico && [membros.length > 0 ? 'Alterar' : 'Adicionar', adicionarTecnico]]}
      >
        <Linha gap="xs">
          {membros.slice(0, 4).map(({ id, usuario_nome }, i) => (
            <Avatar
              key={id}
              size={28}
              letras={iniciais(usuario_nome)}
              bg={cores.get(usuario_nome?.toLowerCase() ?? '') ?? corDaPaleta(i)}
            />
          ))}
          <Texto flex linhas={2} tamanho="md" peso="medium" cor={membros.length > 0 ? 'texto' : 'aviso'}>
            {nomesDaEquipe(membros) || 'Nenhum técnico'}
          </Texto>
        </Linha>
      </Campo>
      <Divisa />
      <Campo rotulo="Origem" acoes={[orcamento && ['Abrir', () => abrir('OrcamentoDetail', { id: orcamento.id })]]}>
        <Texto tamanho="md" peso="medium">
          {origemDaOs(os).rotulo}
        </Texto>
      </Campo>
    </Cartao>
  );
}
