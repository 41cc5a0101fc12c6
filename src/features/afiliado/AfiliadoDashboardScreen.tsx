import { buscarPainel, reais } from '@/features/plataforma/afiliados/programa';
import { anotarFalha } from '@/features/plataforma/consultas';
import { COR } from '@/features/plataforma/cores';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useTom } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Ico } from '@/ui/widgets/Ico';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto, Trecho } from '@/ui/widgets/Texto';

const ATALHOS = [
  ['Materiais de divulgação', 'bullhorn-outline', 'AfiliadoMateriais'],
  ['Minhas indicações', 'account-group-outline', 'AfiliadoIndicacoes'],
  ['Ranking de afiliados', 'trophy-outline', 'AfiliadoRanking'],
] as const;

export function AfiliadoDashboardScreen({ navigation }: PropsTela<'AfiliadoDashboard'>) {
  const consulta = useConsulta(() => buscarPainel().catch(anotarFalha('AfiliadoDashboardScreen')));
  const { refreshControl } = useAtualizar(consulta.recarregar, { sincronizar: false });
  const marca = useTom('marca');
  return (
    <Tela titulo="Meu Painel de Afiliado" voltar>
      <Carga carga={consulta}>
        {(painel) => (
          <Pagina refreshControl={refreshControl}>
            <Cartao style={{ backgroundColor: marca.fundo, borderColor: marca.borda }}>
              <Linha gap="lg">
                <Avatar icone="medal-outline" bg={COR.laranja} size={56} />
                <Coluna flex gap={2}>
                  <Texto tipo="numero" cor="marca">
                    {painel.tier_nome ?? 'Bronze'}
                  </Texto>
                  <Texto>
                    Você ganha <Trecho peso="extrabold">{painel.pct_atual ?? '30'}%</Trecho> nos 3 primeiros meses de
                    cada indicação
                  </Texto>
                </Coluna>
              </Linha>
            </Cartao>
            <Quadros>
              <Quadro porLinha={3} rotulo="Cliques no link" valor={painel.cliques} cor="marca" />
              <Quadro porLinha={3} rotulo="Cadastros" valor={painel.cadastros} cor={COR.ciano} />
              <Quadro porLinha={3} rotulo="Convertidas" valor={painel.conversoes} cor="sucesso" />
            </Quadros>
            <Cartao titulo="GANHOS" icone="cash">
              <Dado rotulo="Este mês" valor={reais(painel.ganhos_mes)} />
              <Dado rotulo="Liberado para pagamento" valor={reais(painel.proximo_pagamento)} cor="aviso" />
              <Dado rotulo="Em espera (7 dias após o pagamento)" valor={reais(painel.em_espera)} cor="secundario" />
              <Dado rotulo="Clientes pagantes" valor={Number(painel.pagantes ?? 0)} />
              <Dado rotulo="Acumulado total" valor={reais(painel.acumulado)} cor="sucesso" forte />
            </Cartao>
            <Cartao rente>
              {ATALHOS.map(([titulo, icone, rota]) => (
                <ItemDeLista
                  key={rota}
                  titulo={titulo}
                  esquerda={<Avatar icone={icone} tom={COR.laranja} quadrado />}
                  direita={<Ico name="chevron-right" size={22} color="secundario" />}
                  onPress={() => navigation.navigate(rota)}
                />
              ))}
            </Cartao>
          </Pagina>
        )}
      </Carga>
    </Tela>
  );
}
