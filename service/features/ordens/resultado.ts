import type { Armazem, Registro } from '@service/base/armazem';
import { arredondar } from '@/core/numeros';
import type { Resultado } from '@/features/ordens/servico';
import { plural } from '@/ui/textos/formatos';

const numero = (valor: unknown) => Number(valor) || 0;
const somar = (linhas: Registro[], de: (linha: Registro) => unknown) =>
  arredondar(linhas.reduce((soma, linha) => soma + numero(de(linha)), 0));

/** What the order earned after its costs. A cost that cannot be known is named, not taken for zero. */
export function resultadoDaOs(armazem: Armazem, empresa: number, os: Registro): Resultado {
  const trechos = armazem.filhos(empresa, 'os_apontamentos', [os.id]);
  const materiais = armazem.filhos(empresa, 'os_itens', [os.id]).filter(({ tipo }) => tipo !== 'servico');
  const custoDe = ({ catalogo_id }: Registro) => numero(armazem.ler(empresa, 'catalogo', Number(catalogo_id))?.custo);
  const config = armazem.lerAjuste<Record<string, unknown>>(empresa, 'rota_config') ?? {};
  const porHora = numero(config.custo_hora_padrao);
  const porKm = numero(config.km_por_litro) && numero(config.preco_combustivel) / numero(config.km_por_litro);

  const horas = somar(trechos, ({ tipo, horas_calc }) => (tipo === 'deslocamento' ? 0 : horas_calc));
  const km = arredondar(somar(trechos, ({ distancia_m }) => distancia_m) / 1000, 1);
  const custos = {
    material: somar(materiais, (item) => custoDe(item) * numero(item.quantidade_utilizada ?? item.quantidade)),
    mao_obra: arredondar(horas * porHora),
    deslocamento: arredondar(km * porKm),
    comissao: somar(
      armazem.listar(empresa, 'comissoes'),
      ({ id_os, valor_comissao }) => id_os === os.id && valor_comissao,
    ),
  };
  const semCusto = materiais.filter((item) => !custoDe(item)).length;
  const lacunas = [
    semCusto > 0 && `${plural(semCusto, 'material', 'materiais')} sem custo no catálogo`,
    horas > 0 && !porHora && 'custo da hora não configurado',
    km > 0 && !porKm && 'custo do combustível não configurado',
  ].filter((lacuna) => lacuna !== false);
  const receita = numero(os.valor_final) || numero(os.valor);
  const custo = arredondar(Object.values(custos).reduce((a, b) => a + b));
  const margem = arredondar(receita - custo);
  return {
    ...custos,
    receita,
    custo,
    margem,
    lacunas,
    margem_pct: receita ? arredondar((100 * margem) / receita, 1) : null,
    recebido: numero(os.valor_recebido),
    detalhe: { horas, km, itens: materiais.length },
    parcial: lacunas.length > 0,
  };
}
