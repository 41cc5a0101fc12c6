import { buscarRanking } from '@/features/plataforma/afiliados/programa';
import { anotarFalha } from '@/features/plataforma/consultas';
import { Lista } from '@/features/plataforma/Lista';
import { Tela } from '@/ui/tela/Tela';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useTom } from '@/ui/tema/cores';
import { Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';

export function AfiliadoRankingScreen() {
  const consulta = useConsulta(() => buscarRanking().catch(anotarFalha('AfiliadoRankingScreen')));
  const { cor } = useTom('marca');
  return (
    <Tela titulo="Ranking de Afiliados" voltar>
      <Lista
        consulta={consulta}
        itens={consulta.dados}
        chave={(_, posicao) => posicao}
        vazio={{ icon: 'trophy-outline', title: 'Nenhum afiliado no ranking ainda' }}
      >
        {({ nome, sou_eu, total_indicacoes_convertidas }, posicao) => (
          <Cartao style={sou_eu ? { borderColor: cor, borderWidth: 2 } : undefined}>
            <Linha gap="md">
              <Texto tipo="titulo" cor="secundario">
                {posicao + 1}º
              </Texto>
              <Linha flex gap={0}>
                <TextoCortado tipo="destaque" linhas={1} style={{ flexShrink: 1 }}>
                  {nome}
                </TextoCortado>
                {sou_eu ? <Texto tipo="destaque">{'\u00a0(você)'}</Texto> : null}
              </Linha>
              <Texto tipo="numero" cor="marca">
                {total_indicacoes_convertidas}
              </Texto>
            </Linha>
          </Cartao>
        )}
      </Lista>
    </Tela>
  );
}
