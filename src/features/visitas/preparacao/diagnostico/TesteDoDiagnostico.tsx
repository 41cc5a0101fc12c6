import { Keyboard } from 'react-native';
import { type Cor, useContorno } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Botao, Campo, CampoCurto, Opcoes, opcoesDe } from '../pecas';
import type { Etapa } from '../roteiros/regras';
import { naoConcluido, type Resultado, resultados } from './catalogo';
import type { FotoDaOs } from './fila';
import { rotuloDaFoto, type TesteDigitado } from './formulario';

type Props = {
  teste: TesteDigitado;
  /** What the chosen procedure says of this test. */
  etapa: Etapa | undefined;
  fotos: readonly FotoDaOs[];
  comContexto: boolean;
  alternarContexto: () => void;
  mudar: (campos: Partial<TesteDigitado>) => void;
};

const CORES: Partial<Record<Resultado, Cor>> = { nao_testado: 'neutro', conforme: 'sucesso', nao_conforme: 'perigo' };

export function TesteDoDiagnostico({ teste, etapa, fotos, comContexto, alternarContexto, mudar }: Props) {
  const campo = (
    nome: 'instrumento' | 'ponto' | 'condicao' | 'referencia' | 'motivo' | 'observacao',
    rotulo: string,
  ) => <Campo rotulo={rotulo} maxLength={300} valor={teste[nome]} aoMudar={(texto) => mudar({ [nome]: texto })} />;
  const medida = (nome: 'valor' | 'valor_antes', rotulo: string) => (
    <CampoCurto
      rotulo={`${rotulo} (${teste.unidade})`}
      maxLength={16}
      keyboardType="decimal-pad"
      containerStyle={{ flex: 1 }}
      valor={teste[nome]}
      aoMudar={(texto) => mudar({ [nome]: texto })}
    />
  );
  return (
    <Coluna
      gap="md"
      role="group"
      aria-label={teste.nome}
      style={{ padding: spacing.md, borderWidth: 1, borderRadius: radius.lg, borderColor: useContorno() }}
    >
      <Texto tipo="titulo" role="heading">
        {teste.nome}
      </Texto>
      {etapa && (
        <Nota faixa="info" style={{ gap: spacing.xs }}>
          <Texto peso="semibold">{`Orientação: ${etapa.orientacao}`}</Texto>
          <Texto>{`Instrumento previsto: ${etapa.instrumento}`}</Texto>
          <Texto>{`Condição prevista: ${etapa.condicao}`}</Texto>
          <Texto>{`Resultado esperado / referência: ${etapa.esperado}`}</Texto>
        </Nota>
      )}
      <Opcoes
        discreto
        rotulo={`Resultado de ${teste.nome}`}
        opcoes={opcoesDe(resultados)}
        valor={teste.resultado}
        cores={(resultado) => CORES[resultado]}
        aoMudar={(resultado) => {
          Keyboard.dismiss();
          mudar({ resultado });
        }}
      />
      {teste.unidade ? (
        <Linha style={{ alignItems: 'flex-end' }}>
          {medida('valor', 'Medida')}
          {medida('valor_antes', 'Leitura anterior')}
        </Linha>
      ) : null}
      <Botao title={comContexto ? 'Ocultar contexto e foto' : 'Contexto e foto do teste'} onPress={alternarContexto} />
      {comContexto && (
        <>
          {campo('instrumento', 'Instrumento utilizado')}
          {campo('ponto', 'Ponto / terminais identificados')}
          {campo('condicao', 'Condição do ensaio')}
          {campo('referencia', 'Procedimento / referência do resultado')}
          <Opcoes<number | undefined>
            rotulo="Foto deste teste (opcional; incluída nas evidências)"
            opcoes={[
              [undefined, 'Sem foto neste teste'],
              ...fotos.map((foto) => [foto.id, rotuloDaFoto(foto)] as const),
            ]}
            valor={teste.foto_id}
            aoMudar={(foto_id) => mudar({ foto_id })}
          />
        </>
      )}
      {naoConcluido(teste.resultado) && campo('motivo', 'Motivo do teste não concluído (obrigatório)')}
      {campo('observacao', 'Observação do teste')}
    </Coluna>
  );
}
