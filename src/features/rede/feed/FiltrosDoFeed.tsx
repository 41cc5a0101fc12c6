import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useContorno, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Abas } from '@/ui/widgets/Abas';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { ABAS, buscarEmAlta, FILTROS, mesmaTag, type Recorte, tagsDoFeed } from './feed';

type Props = { recorte: Recorte; mudar: (mudanca: Partial<Recorte>) => void };

export function FiltrosDoFeed({ recorte, mudar }: Props) {
  const marca = useTom('marca');
  const contorno = useContorno();
  const [emAlta, setEmAlta] = useState<string[]>([]);
  // Without the trending tags, the suggested ones serve.
  useEffect(() => void buscarEmAlta().then(setEmAlta, () => undefined), []);
  const changeAba = (aba: Recorte['aba']) => mudar({ aba });
  const changeFiltro = (filtro: Recorte['filtro']) => mudar({ filtro });
  const toggleTag = (tag: string) => mudar({ tag: mesmaTag(tag, recorte.tag) ? undefined : tag });
  return (
    <>
      <Abas opcoes={ABAS} valor={recorte.aba} aoMudar={changeAba} />
      <Abas opcoes={FILTROS} valor={recorte.filtro} aoMudar={changeFiltro} justas />
      <View style={estilos.tags}>
        <Fileira>
          {tagsDoFeed(emAlta).map((tag) => {
            const escolhida = mesmaTag(tag, recorte.tag);
            const alta = !escolhida && emAlta.includes(tag);
            return (
              <Toque
                key={tag}
                role="checkbox"
                aria-checked={escolhida}
                rotulo={alta ? `${tag}, em alta` : tag}
                onPress={() => toggleTag(tag)}
                style={[
                  estilos.tag,
                  { borderColor: alta ? marca.cor : contorno },
                  escolhida && { backgroundColor: marca.cheio, borderColor: marca.cheio },
                ]}
              >
                <Texto tamanho="sm" peso="semibold" cor={escolhida ? 'branco' : alta ? 'marca' : 'secundario'}>
                  {tag}
                </Texto>
              </Toque>
            );
          })}
        </Fileira>
      </View>
    </>
  );
}

const estilos = StyleSheet.create({
  tags: { paddingHorizontal: spacing.lg, paddingVertical: spacing.sm },
  tag: { paddingHorizontal: spacing.md, paddingVertical: 6, borderWidth: 1, borderRadius: radius.full },
});
