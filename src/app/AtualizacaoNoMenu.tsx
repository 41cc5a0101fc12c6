import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { AtualizacaoModal } from '@/features/atualizacao/AtualizacaoModal';
import { useAtualizacaoApp, verificarAtualizacao } from '@/features/atualizacao/oferta';
import { useCor } from '@/ui/tema/cores';
import { LinhaDoMenu } from './LinhaDoMenu';

/** Looks for a newer app whenever this one comes to the front; the entry is there while there is one. */
export function AtualizacaoNoMenu() {
  const oferta = useAtualizacaoApp();
  const [aberta, setAberta] = useState(false);
  const vermelho = useCor('perigo');
  useEffect(() => {
    void verificarAtualizacao();
    const ouvinte = AppState.addEventListener('change', (estado) => {
      if (estado === 'active') void verificarAtualizacao();
    });
    return () => ouvinte.remove();
  }, []);
  if (!oferta) return null;
  return (
    <>
      <LinhaDoMenu
        rotulo="Nova atualização disponível"
        icone="download"
        aviso={vermelho}
        onPress={() => setAberta(true)}
      />
      <AtualizacaoModal visible={aberta} info={oferta} onClose={() => setAberta(false)} />
    </>
  );
}
