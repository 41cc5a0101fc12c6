import { buscarIndicacoes, faseDe, reais } from '@/features/plataforma/afiliados/programa';
import { anotarFalha } from '@/features/plataforma/consultas';
import { formatData } from '@/features/plataforma/formatos';
import { Lista } from '@/features/plataforma/Lista';
import { Tela } from '@/ui/tela/Tela';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';

export function AfiliadoIndicacoesScreen() {
  const consulta = useConsulta(() => buscarIndicacoes().catch(anotarFalha('AfiliadoIndicacoesScreen')));
  return (
    <Tela titulo="Minhas Indicações" voltar>
      <Lista
        consulta={consulta}
        itens={consulta.dados}
        chave={({ id }) => id}
        vazio={{ icon: 'account-group-outline', title: 'Nenhuma indicação ainda' }}
      >
        {(indicacao) => (
          <Cartao>
            <Linha>
              <Coluna flex gap="xs">
                <TextoCortado tipo="destaque" linhas={1}>
                  {indicacao.empresa_nome}
                </TextoCortado>
                <Texto tipo="legenda">{`${formatData(indicacao.data_signup)} · ${indicacao.origem === 'cupom' ? 'Cupom' : 'Link'}`}</Texto>
                <Badge size="sm" {...faseDe(indicacao)} />
              </Coluna>
              <Texto tipo="destaque" peso="bold" cor="sucesso">
                {reais(indicacao.total_gerado)}
              </Texto>
            </Linha>
          </Cartao>
        )}
      </Lista>
    </Tela>
  );
}
