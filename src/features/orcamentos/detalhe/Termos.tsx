import * as Clipboard from 'expo-clipboard';
import { StyleSheet } from 'react-native';
import { fotoSrc } from '@/features/editorDeOrcamento/fotos/fotoSrc';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { comMaiuscula, fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Dado } from '@/ui/widgets/Dado';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { Toque } from '@/ui/widgets/Toque';
import { Bloco } from './Bloco';
import { FUNDO_DE_IMAGEM } from './cores';
import type { Conta, DetalheOrcamento, Foto } from './detalhe';
import { Secao } from './Secao';

// What a quote holds besides its lines.

export function Condicoes({ detalhe: { orcamento, condicoes } }: { detalhe: DetalheOrcamento }) {
  const ambar = useTom('aviso');
  const { prazo_execucao, garantia, observacoes, anotacoes } = orcamento;
  if (!(condicoes.length > 0 || prazo_execucao || garantia || observacoes || anotacoes)) return null;
  return (
    <Secao chave="cond" titulo="Condições comerciais" icone="handshake-outline">
      {condicoes.length > 0 && (
        <Bloco rotulo={condicoes.length > 1 ? 'CONDIÇÕES DE PAGAMENTO' : 'CONDIÇÃO DE PAGAMENTO'}>
          {condicoes.map(({ id, titulo, descricao }) => (
            <Coluna key={id} gap={0}>
              {titulo ? <Texto peso="bold">{titulo}</Texto> : null}
              {descricao ? <Texto cor="secundario">{descricao}</Texto> : null}
            </Coluna>
          ))}
        </Bloco>
      )}
      <Bloco rotulo="PRAZO DE EXECUÇÃO">{prazo_execucao}</Bloco>
      <Bloco rotulo="GARANTIA">{garantia}</Bloco>
      <Bloco rotulo="OBSERVAÇÕES">{observacoes}</Bloco>
      {anotacoes ? (
        <Coluna gap="xs" style={[estilos.notas, { backgroundColor: ambar.fundo, borderColor: ambar.cor }]}>
          <Texto tamanho="xs" peso="extrabold" cor="aviso">
            NOTAS INTERNAS · não aparecem para o cliente
          </Texto>
          <Texto>{anotacoes}</Texto>
        </Coluna>
      ) : null}
    </Secao>
  );
}

export function DadosDePagamento({ conta }: { conta: Conta }) {
  const { banco_nome, tipo_conta, chave_pix } = conta;
  return (
    <Secao chave="conta" titulo="Dados de pagamento" icone="bank-outline">
      <Dado rotulo="Conta" valor={conta.apelido} />
      <Dado rotulo="Banco" valor={banco_nome && juntar([conta.banco_codigo, banco_nome], ' – ')} />
      <Dado rotulo="Agência" valor={conta.agencia} />
      <Dado rotulo="Conta Nº" valor={conta.conta} />
      <Dado rotulo="Tipo" valor={tipo_conta && comMaiuscula(tipo_conta)} />
      {chave_pix ? (
        <Toque onPress={() => Clipboard.setStringAsync(chave_pix)}>
          <Dado rotulo="Chave PIX" valor={chave_pix} cor="marca" />
        </Toque>
      ) : null}
    </Secao>
  );
}

export const Fotos = ({ fotos }: { fotos: readonly Foto[] }) => (
  <Secao chave="fotos" titulo="Fotos do orçamento" icone="image-multiple-outline">
    <Linha quebra topo entre>
      {fotos.map((foto) => (
        <Coluna key={foto.id} gap={2} style={estilos.foto}>
          <ImagemAutenticada
            source={{ uri: fotoSrc(foto) }}
            contentFit="cover"
            accessibilityLabel={foto.titulo || 'Foto'}
            style={estilos.imagem}
          />
          {foto.titulo ? (
            <TextoCortado peso="bold" linhas={1}>
              {foto.titulo}
            </TextoCortado>
          ) : null}
          {foto.data_foto ? <Texto tipo="legenda">{fmt.date(foto.data_foto)}</Texto> : null}
          {foto.descricao ? (
            <TextoCortado tipo="legenda" linhas={2}>
              {foto.descricao}
            </TextoCortado>
          ) : null}
        </Coluna>
      ))}
    </Linha>
  </Secao>
);

const estilos = StyleSheet.create({
  notas: { padding: spacing.md, borderLeftWidth: 3 },
  foto: { width: '48%' },
  imagem: { height: 100, borderRadius: radius.sm, backgroundColor: FUNDO_DE_IMAGEM },
});
