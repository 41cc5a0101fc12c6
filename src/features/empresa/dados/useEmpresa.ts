import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { lerRecusa } from '@/core/session/recusa';
import type { Destino } from '@/core/sync/envio/envioDireto';
import { push } from '@/core/sync/envio/push';
import { alertar } from '@/platform/alertas';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { buscarEmpresa, comEdicoes, hasPendingEmpresaSync, lerEmpresa, salvarEmpresa } from './empresa';
import type { CampoDeTexto, Edicoes } from './registro';

/** The company's record on the screen: what the phone knows, beneath the edits, which no load touches. */
export function useEmpresa(aoSalvar: (destino: Destino) => void) {
  const carga = useCarga(lerEmpresa);
  const { recarregar } = carga;
  const [edicoes, setEdicoes] = useState<Edicoes>({});
  const recusada = useRef(false);

  useFocusEffect(
    useCallback(() => {
      let emFoco = true;
      const renovar = async () => {
        await push().catch(() => undefined); // what it could not send is still in the queue
        if (recusada.current || (await hasPendingEmpresaSync(await getDb()))) return;
        await buscarEmpresa(() => emFoco);
        await recarregar();
      };
      renovar().catch(() => undefined); // without signal the phone's own record serves
      return () => {
        emFoco = false;
      };
    }, [recarregar]),
  );

  const esquecer = (sai: (campo: CampoDeTexto, valor: string) => boolean) =>
    setEdicoes((antes) =>
      Object.fromEntries(Object.entries(antes).filter(([campo, valor]) => !sai(campo as CampoDeTexto, valor))),
    );

  const handleSave = useAcao(
    async () => {
      const empresa = await comEdicoes(edicoes);
      if (!empresa.razao_social.trim())
        return alertar(empresa.tipo_pessoa === 'pf' ? 'Informe seu nome completo' : 'Informe o nome da empresa');
      const destino = await salvarEmpresa(edicoes).catch((erro: unknown) => {
        recusada.current = true;
        throw erro;
      });
      if (destino === 'enviado') recusada.current = false;
      await recarregar();
      // What was typed during the save is still to be saved.
      esquecer((campo, valor) => empresa[campo] === valor);
      aoSalvar(destino);
    },
    { mensagem: (erro) => lerRecusa(erro).corpo?.erro || 'Não foi possível salvar os dados. Tente novamente.' },
  );

  return {
    carga,
    edicoes,
    alterada: Object.entries(edicoes).some(([campo, valor]) => carga.dados?.[campo as CampoDeTexto] !== valor),
    descartar: () => setEdicoes({}),
    handleSave,
    editar: (campos: Edicoes) => setEdicoes((antes) => ({ ...antes, ...campos })),
    /** These fields were stored by another way. */
    async assumir(campos: Edicoes) {
      await recarregar();
      esquecer((campo) => campo in campos);
    },
  };
}
