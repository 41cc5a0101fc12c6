import { StyleSheet } from 'react-native';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import type { RegistroPendente } from './pendencias';
import { ROTULOS_DE_STATUS } from './tipos';
import type { AcoesDaPendencia } from './useAcoesDaPendencia';

type Props = {
  tipo: string;
  registro: RegistroPendente;
  acoes: AcoesDaPendencia;
  verValores: boolean;
  offline: boolean;
};

const Fato = ({ nome, valor }: { nome: string; valor: string }) => (
  <Coluna flex gap={0}>
    <Texto tipo="legenda">{nome}</Texto>
    <Texto tipo="destaque">{valor}</Texto>
  </Coluna>
);

export function CartaoDaPendencia({ tipo, registro, acoes, verValores, offline }: Props) {
  const { id, status, data, valor } = registro;
  const prepara = tipo === 'semos' && registro.acoes?.gerar_os;
  const doServico = registro.acoes?.principal ? registro.acoes.label : undefined;
  const principal = prepara ? 'Preparar OS' : tipo === 'garantias' ? 'Revisar garantia' : doServico;
  const botao = { disabled: acoes.gerando, style: estilos.botao };
  return (
    <Cartao>
      <Linha entre>
        <Texto peso="bold" cor="marca">
          #{registro.numero}
        </Texto>
        <Badge label={ROTULOS_DE_STATUS.get(status) ?? status} tom={status === 'em_atraso' ? 'perigo' : 'marca'} />
      </Linha>
      <Coluna gap={2}>
        <Texto tipo="titulo">{registro.cliente}</Texto>
        <Texto cor="secundario">{registro.titulo}</Texto>
      </Coluna>
      <Linha topo>
        <Fato nome={registro.data_label} valor={data ? fmt.date(data.slice(0, 10)) : 'Não informada'} />
        {verValores && valor != null && <Fato nome="Valor do documento" valor={fmt.brl(Number(valor))} />}
      </Linha>
      <Linha quebra>
        <Button title="Ver detalhes" variant="secondary" onPress={() => acoes.abrir(registro, false)} {...botao} />
        {principal ? (
          <Button
            title={principal}
            onPress={() => (prepara ? acoes.setEmRevisao(id) : acoes.abrir(registro, true))}
            {...botao}
          />
        ) : null}
      </Linha>
      {acoes.emRevisao === id && (
        <>
          <Aviso
            titulo="Revise antes de gerar"
            texto="A OS será criada com o cliente, os itens e as condições aprovadas deste orçamento. Nenhum recebimento será registrado."
          />
          <Linha quebra>
            <Button title="Cancelar" variant="secondary" onPress={() => acoes.setEmRevisao(null)} {...botao} />
            <Button
              title={acoes.gerando ? 'Gerando…' : 'Confirmar e gerar OS'}
              onPress={() => acoes.gerar(registro)}
              {...botao}
              disabled={acoes.gerando || offline}
            />
          </Linha>
        </>
      )}
    </Cartao>
  );
}

const estilos = StyleSheet.create({ botao: { flexGrow: 1 } });
