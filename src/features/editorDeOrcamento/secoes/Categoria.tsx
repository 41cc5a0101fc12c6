import { useState } from 'react';
import { ScrollView } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { useCarga } from '@/ui/tela/useCarga';
import { contem } from '@/ui/textos/semAcento';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Chip } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { lerCategorias } from '../estado/carregar';
import { useValor } from '../estado/contexto';
import { FieldLabel } from '../pecas/campos';

export function Categoria() {
  const [categoria, mudar] = useValor('categoria');
  const [aberta, setAberta] = useState(false);
  const [comDica, setComDica] = useState(false);
  const [criadas, setCriadas] = useState<string[]>([]);
  const { dados: guardadas = [] } = useCarga(lerCategorias);
  const conhecidas = [...new Set([...guardadas, ...criadas])].sort((a, b) => a.localeCompare(b));
  const digitada = categoria.trim();
  const procurada = digitada.toLowerCase();
  const escolher = (nome: string) => {
    mudar(nome);
    setCriadas([...criadas, nome]);
    setAberta(false);
  };
  return (
    <Coluna gap="xs">
      <Linha gap="xs">
        <FieldLabel label="CATEGORIA" />
        <Texto tipo="legenda">(opcional)</Texto>
        <BotaoDeIcone
          icone="information-outline"
          rotulo="O que é a categoria?"
          tamanho={16}
          style={{ width: 24, height: 24 }}
          onPress={() => setComDica(!comDica)}
        />
      </Linha>
      {comDica && (
        <Toque onPress={() => setComDica(false)}>
          <Aviso texto="Classifique o orçamento por tipo de serviço. Use para filtrar a lista e ver relatórios por categoria." />
        </Toque>
      )}
      <Input
        accessibilityLabel="Categoria"
        placeholder={aberta ? 'Buscar ou criar categoria...' : 'Toque para selecionar ou criar categoria...'}
        value={categoria}
        onChangeText={(texto) => {
          mudar(texto);
          setAberta(true);
        }}
        onFocus={() => setAberta(true)}
        rowStyle={{ paddingRight: 0 }}
        rightIcon={
          aberta ? (
            <BotaoDeIcone icone="chevron-up" rotulo="Fechar" onPress={() => setAberta(false)} />
          ) : (
            categoria !== '' && <BotaoDeIcone icone="close" rotulo="Limpar categoria" onPress={() => mudar('')} />
          )
        }
      />
      {aberta && (
        <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={{ maxHeight: 180 }}>
          {digitada !== '' && !conhecidas.some((nome) => nome.toLowerCase() === procurada) && (
            <Linha>
              <Link texto={`+ Usar "${digitada}"`} onPress={() => escolher(digitada)} style={{ flexShrink: 1 }} />
              <Badge size="sm" tom="marca" label="nova" />
            </Linha>
          )}
          <Linha quebra>
            {conhecidas
              .filter((nome) => contem(nome, procurada))
              .map((nome) => (
                <Chip key={nome} label={nome} selected={nome === categoria} onPress={() => escolher(nome)} />
              ))}
          </Linha>
          {conhecidas.length === 0 && digitada === '' && (
            <Texto cor="secundario">Nenhuma categoria ainda. Digite acima para criar.</Texto>
          )}
        </ScrollView>
      )}
      <Texto tipo="legenda">Para filtrar e ver relatórios por tipo de serviço</Texto>
    </Coluna>
  );
}
