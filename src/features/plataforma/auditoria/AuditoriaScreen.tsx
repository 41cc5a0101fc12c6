/*
 * Shows the audit trail in pages, narrowed by an action filter and a search text. Both values live
 * in this screen's state, go into each page request and form the subject of the paged query. The
 * records come back as cards whose mark and colour are looked up from the action code.
 */
import { useState } from 'react';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import { Tela } from '@/ui/tela/Tela';
import { usePaginas } from '@/ui/tela/usePaginas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { anotarFalha } from '../consultas';
import { COR } from '../cores';
import { formatDate } from '../formatos';
import { Filtros, Lista } from '../Lista';
import { acaoCor, acaoIcon, buscarAuditoria, type RegistroDeAuditoria } from './auditoria';

/**
 * The first item of each pair is sent as the action filter and the second is the chip's label, so
 * the codes must match those the records carry.
 */
const FILTROS: [string, string][] = [
  ['', 'Todos'],
  ['login', 'Login'],
  ['criar', 'Criar'],
  ['editar', 'Editar'],
  ['excluir', 'Excluir'],
  ['desativar', '⏸ Desativar'],
  ['reativar', 'Reativar'],
  ['simular_login', 'Simular'],
];

/**
 * Defined outside the component, so paging and list share one function that stays the same across
 * renders.
 */
const chave = ({ id }: RegistroDeAuditoria) => id;

/**
 * Company and address badges are left out when absent. The action is printed as its own code,
 * 'SIMULAR_LOGIN' for example, so one without a mark of its own can still be read.
 */
const Registro = ({ acao, descricao, empresa_nome, ip, created_at }: RegistroDeAuditoria) => (
  <Cartao>
    <Linha topo gap="md">
      <Avatar letras={acaoIcon(acao)} tom={acaoCor(acao)} quadrado />
      <Coluna flex gap="xs">
        <TextoCortado peso="medium" linhas={2}>
          {descricao}
        </TextoCortado>
        <Linha quebra gap="xs">
          {empresa_nome ? <Badge size="sm" tom={COR.ciano} label={empresa_nome} /> : null}
          {ip ? <Badge size="sm" tom="neutro" label={ip} /> : null}
        </Linha>
        <Linha entre>
          <Texto tipo="legenda">{formatDate(created_at)}</Texto>
          <Badge size="sm" tom={acaoCor(acao)} label={acao.toUpperCase()} />
        </Linha>
      </Coluna>
    </Linha>
  </Cartao>
);

export function AuditoriaScreen() {
  const [busca, setBusca] = useState('');
  const [acao, setAcao] = useState('');
  // The page defaults to 1 when the loader is called without one. The subject must name both
  // values the request reads; keep the two in step when adding a filter.
  const lista = usePaginas(
    (pagina: number = 1) => buscarAuditoria(acao, busca, pagina).catch(anotarFalha('AuditoriaScreen')),
    {
      assunto: [acao, busca],
      chave,
    },
  );
  // The subtitle counts the rows loaded so far, not all that match. Submitting the search reloads
  // with the text already in state.
  return (
    <Tela titulo="Auditoria" subtitulo={`${lista.itens.length} registros`} menu>
      <CampoDeBusca
        placeholder="Buscar por usuário ou ação..."
        value={busca}
        onChangeText={setBusca}
        onSubmitEditing={lista.recarregar}
      />
      <Filtros opcoes={FILTROS} valor={acao} aoMudar={setAcao} />
      <Lista
        consulta={lista}
        itens={lista.itens}
        chave={chave}
        vazio={{ icon: 'magnify', title: 'Nenhum registro encontrado' }}
      >
        {(registro) => <Registro {...registro} />}
      </Lista>
    </Tela>
  );
}
