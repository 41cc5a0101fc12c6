import { useState } from 'react';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Tela } from '@/ui/tela/Tela';
import { usePaginas } from '@/ui/tela/usePaginas';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { anotarFalha } from '../consultas';
import { iniciais } from '../formatos';
import { Lista } from '../Lista';
import { type Afiliado, buscarAfiliados, nomeDoTier } from './afiliados';
import { reais } from './programa';

const chave = ({ id }: Afiliado) => id;

export function AfiliadosListScreen({ navigation }: PropsTela<'DevAfiliados'>) {
  const [busca, setBusca] = useState('');
  const lista = usePaginas(
    (pagina: number = 1) => buscarAfiliados(busca, pagina).catch(anotarFalha('AfiliadosListScreen')),
    { assunto: [busca], chave },
  );
  return (
    <Tela
      titulo="Afiliados"
      subtitulo={lista.dados ? plural(lista.dados.total, 'afiliado') : '… afiliados'}
      voltar
      acoes={
        <BotaoDaBarra
          icone="cog-outline"
          rotulo="Tiers de Afiliado"
          onPress={() => navigation.navigate('DevAfiliadoTiers')}
        />
      }
    >
      <CampoDeBusca placeholder="Buscar por nome ou cupom..." value={busca} onChangeText={setBusca} />
      <Lista
        consulta={lista}
        itens={lista.itens}
        chave={chave}
        vazio={{ icon: 'target', title: 'Nenhum afiliado ainda' }}
      >
        {(afiliado) => {
          const nome = afiliado.nome || `Empresa #${afiliado.id_empresa}`;
          return (
            <Cartao onPress={() => navigation.navigate('DevEmpresaDetail', { id: afiliado.id_empresa, nome })}>
              <Linha topo gap="md">
                <Avatar letras={iniciais(nome)} tom="marca" size={44} quadrado />
                <Coluna flex gap="xs">
                  <Texto tipo="destaque" linhas={1}>
                    {nome}
                  </Texto>
                  <Texto tipo="legenda">Cupom: {afiliado.codigo_cupom}</Texto>
                  <Linha gap="xs">
                    <Badge size="sm" tom="marca" label={nomeDoTier(afiliado.tier_atual)} />
                    <Badge size="sm" tom="sucesso" label={`${afiliado.total_indicacoes_convertidas} convertidas`} />
                  </Linha>
                  <Texto tipo="legenda">{`Pendente ${reais(afiliado.saldo_pendente)} · Pago ${reais(afiliado.total_pago)}`}</Texto>
                </Coluna>
              </Linha>
            </Cartao>
          );
        }}
      </Lista>
    </Tela>
  );
}
