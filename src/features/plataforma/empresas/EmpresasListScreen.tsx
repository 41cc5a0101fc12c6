/*
 * Lists the companies page by page, with a search box on top; pressing a card opens the detail
 * screen. The search text is state of the screen and the subject of the paged query, which feeds
 * both the list and the count in the subtitle. The name travels along with the id, so the detail
 * screen has a title before its own load ends.
 */
import { useState } from 'react';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Tela } from '@/ui/tela/Tela';
import { usePaginas } from '@/ui/tela/usePaginas';
import { juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { anotarFalha } from '../consultas';
import { formatData, iniciais, timeAgo } from '../formatos';
import { Lista } from '../Lista';
import { buscarEmpresas, type EmpresaDevResumo, localDe, situacaoDaEmpresa } from './empresas';

/**
 * Given to both `usePaginas` and `Lista`, so that the two identify a row in the same way.
 */
const chave = (empresa: EmpresaDevResumo) => empresa.id_empresa;

/**
 * Lines without content are left out, as is a legal name that only repeats the name. The last-seen
 * badge follows the 'empresas' wording of `timeAgo`: under 2 minutes it reads "● Agora", after 5
 * minutes "● 5min atrás", and after 45 days "● 45d atrás", since that wording never changes to a
 * date.
 */
function Empresa({ empresa, onPress }: { empresa: EmpresaDevResumo; onPress: () => void }) {
  const { nome, razao_social, ultimo_visto, ultimo_acesso } = empresa;
  return (
    <Cartao onPress={onPress}>
      <Linha topo gap="md">
        <Avatar letras={iniciais(nome)} tom="marca" size={44} quadrado />
        <Coluna flex gap="xs">
          <Texto tipo="destaque" linhas={1}>
            {nome}
          </Texto>
          {razao_social && razao_social !== nome ? (
            <Texto tipo="legenda" linhas={1}>
              {razao_social}
            </Texto>
          ) : null}
          {localDe(empresa) ? <Texto tipo="legenda">{localDe(empresa)}</Texto> : null}
          <Linha quebra gap="xs">
            <Badge size="sm" {...situacaoDaEmpresa(empresa.status)} />
            <Badge size="sm" tom="marca" label={plural(empresa.total_usuarios, 'usuário')} />
            {ultimo_visto ? <Badge size="sm" tom="sucesso" label={`● ${timeAgo('empresas', ultimo_visto)}`} /> : null}
          </Linha>
          <Texto tipo="legenda" tamanho="xs">
            {juntar([
              `Cadastrada em ${formatData(empresa.created_at)}`,
              ultimo_acesso && `Último login ${formatData(ultimo_acesso)}`,
            ])}
          </Texto>
        </Coluna>
      </Linha>
    </Cartao>
  );
}

export function EmpresasListScreen({ navigation }: PropsTela<'DevEmpresas'>) {
  const [busca, setBusca] = useState('');
  // `anotarFalha` logs the error and throws it again, so the query still sees the failure. A blank
  // search is dropped by `ler`, which then asks for the companies without that filter.
  const lista = usePaginas(
    (pagina: number = 1) => buscarEmpresas(busca, pagina).catch(anotarFalha('EmpresasListScreen')),
    {
      assunto: [busca],
      chave,
    },
  );
  return (
    <Tela titulo="Empresas" subtitulo={`${lista.dados?.total ?? '…'} cadastradas`} voltar>
      <CampoDeBusca placeholder="Buscar por nome ou CNPJ..." value={busca} onChangeText={setBusca} />
      <Lista
        consulta={lista}
        itens={lista.itens}
        chave={chave}
        vazio={{ icon: 'domain', title: 'Nenhuma empresa encontrada' }}
      >
        {(empresa) => (
          <Empresa
            empresa={empresa}
            onPress={() => navigation.navigate('DevEmpresaDetail', { id: empresa.id_empresa, nome: empresa.nome })}
          />
        )}
      </Lista>
    </Tela>
  );
}
