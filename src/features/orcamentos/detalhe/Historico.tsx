import { textoDoPreco } from '@/negocio/orcamentos/precos';
import { abrir } from '@/ui/navegacao/abrir';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Dobra } from '@/ui/widgets/Dobra';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { type DoHistorico, rotuloStatus } from './detalhe';

const TIPOS = {
  os: { nome: 'OS', icone: 'wrench-outline', cor: 'neutro', rota: 'OSDetail' },
  orcamento: { nome: 'Orçamento', icone: 'file-document-outline', cor: 'marca', rota: 'OrcamentoDetail' },
  recibo: { nome: 'Recibo', icone: 'receipt-text-outline', cor: 'sucesso', rota: 'ReciboDetail' },
} as const;

/** What else was done for this client lately. */
export function Historico({ historico }: { historico: readonly DoHistorico[] }) {
  const navegacao = useNavegacao();
  return (
    <Dobra titulo="Histórico do cliente" icone="history" cor="info">
      {historico.map(({ id, tipo, numero, status, preco, criado_em }) => {
        const { nome, icone, cor, rota } = TIPOS[tipo];
        const ver = () => (rota === 'OrcamentoDetail' ? navegacao.push(rota, { id }) : abrir(navegacao, rota, { id }));
        return (
          <Toque key={`${tipo}${id}`} onPress={ver}>
            <Linha gap="md">
              <Avatar icone={icone} tom={cor} size={36} quadrado />
              <Coluna flex gap={0}>
                <Linha entre quebra gap={0}>
                  <Texto peso="semibold">{`#${numero ?? ''} `}</Texto>
                  <Texto peso="semibold">{textoDoPreco(preco)}</Texto>
                </Linha>
                <Linha entre>
                  <Texto tipo="legenda" flex>{`${nome} · ${rotuloStatus(tipo, status)}`}</Texto>
                  <Texto tipo="legenda">{fmt.date(criado_em)}</Texto>
                </Linha>
              </Coluna>
            </Linha>
          </Toque>
        );
      })}
    </Dobra>
  );
}
