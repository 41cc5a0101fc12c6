import { useState } from 'react';
import { agoraISO, paraMs } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { comoQuantidade } from '@/core/numeros';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Dialogo } from '@/ui/folhas/Dialogo';
import { useAcao } from '@/ui/tela/useAcao';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { CORES, ENTRE, senao } from '../aspecto';
import { ouNulo } from '../regras';
import {
  lerQuantidade,
  type Movimentacao,
  movimentarCatalogoLocal,
  saldoPrevisto,
  type TipoDeMovimentacao,
} from './estoque';

const TIPOS = [
  { key: 'entrada', label: 'Entrada', icone: 'arrow-up', cor: 'sucesso', sinal: '+' },
  { key: 'saida', label: 'Saída', icone: 'arrow-down', cor: 'perigo', sinal: '−' },
  { key: 'ajuste', label: 'Ajuste', icone: 'swap-horizontal', cor: CORES.ajuste, sinal: '→' },
] as const;

const aspectoDe = (tipo: string) => TIPOS.find(({ key }) => key === tipo);

type Props = {
  item: { id: number; descricao: string | null; estoque_atual: number; unidade: string | null };
  aoFechar: () => void;
  aoMovimentar: () => unknown;
};

/** Records what went in or out, or a balance that was counted. */
export function MovimentarEstoque({ item, aoFechar, aoMovimentar }: Props) {
  const [tipo, setTipo] = useState<TipoDeMovimentacao>('entrada');
  const [texto, setTexto] = useState('');
  const [motivo, setMotivo] = useState('');
  const { estoque_atual: saldo } = item;
  const unidade = item.unidade ?? '';
  const previsto = saldoPrevisto(tipo, saldo, texto);

  const handleMovimentar = useAcao(async () => {
    const quantidade = lerQuantidade(tipo, texto);
    if (quantidade === null) return alertar('Informe uma quantidade válida');
    await movimentarCatalogoLocal(await getDb(), item.id, tipo, quantidade, ouNulo(motivo));
    aoFechar();
    aoMovimentar();
  }, senao('Não foi possível registrar.'));

  return (
    <Dialogo
      titulo="Movimentar Estoque"
      veuFecha
      aoFechar={aoFechar}
      botao={{ title: 'Confirmar', loading: handleMovimentar.ocupada, onPress: handleMovimentar.executar }}
    >
      <Coluna gap={0}>
        <Texto linhas={1}>{item.descricao}</Texto>
        <Texto cor="secundario">
          Estoque atual: <Trecho cor="texto" peso="bold">{`${comoQuantidade(saldo)} ${unidade}`}</Trecho>
        </Texto>
      </Coluna>
      <Segmentos opcoes={TIPOS} valor={tipo} aoMudar={setTipo} cor={aspectoDe(tipo)?.cor} />
      <Input
        label={tipo === 'ajuste' ? 'Novo saldo' : 'Quantidade'}
        dica={`0 ${unidade}`}
        keyboardType="decimal-pad"
        value={texto}
        onChangeText={setTexto}
      />
      <Input
        label="Motivo (opcional)"
        dica="Ex: Compra NF 123, Uso OS 456..."
        value={motivo}
        onChangeText={setMotivo}
      />
      {texto !== '' && (
        <Texto tipo="titulo" cor="secundario" centro anuncia>
          {`${comoQuantidade(saldo)} → `}
          <Trecho cor={previsto < saldo ? 'perigo' : 'sucesso'}>{`${comoQuantidade(previsto)} ${unidade}`}</Trecho>
        </Texto>
      )}
    </Dialogo>
  );
}

export function LinhaDeMovimentacao({ movimentacao }: { movimentacao: Movimentacao }) {
  const { tipo, quantidade, estoque_antes, estoque_depois, motivo, criado_em } = movimentacao;
  const { label, icone, cor } = aspectoDe(tipo) ?? TIPOS[0];
  const numero = aspectoDe(tipo) ?? TIPOS[2];
  return (
    <Linha gap="md">
      <Avatar icone={icone} tom={cor} size={34} quadrado />
      <Coluna flex gap={0}>
        <Texto peso="semibold">
          {label} <Trecho cor={numero.cor}>{`${numero.sinal}${comoQuantidade(quantidade)}`}</Trecho>
        </Texto>
        <Texto tipo="legenda">
          {juntar([`${comoQuantidade(estoque_antes)} → ${comoQuantidade(estoque_depois)}`, motivo], ENTRE)}
        </Texto>
      </Coluna>
      <Texto tipo="legenda">{fmt.datetime(paraMs(criado_em) ?? agoraISO()).replace(/\/\d{4},/, '')}</Texto>
    </Linha>
  );
}
