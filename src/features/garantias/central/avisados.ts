import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useState } from 'react';
import { diaCivilISO } from '@/core/datas';
import { lerRegistro } from '@/core/json';
import { tentarAbrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { linkWhatsApp } from '@/ui/textos/links';
import { soDigitos } from '@/ui/textos/mascaras';
import type { LinhaDaCentral } from './regras';

/** It outlasts a session: whoever signs in again must not remind the same clients twice. */
const CHAVE = 'gar:avisados:v1';

/** The day of the last reminder, by the line's key. */
type Avisados = Readonly<Record<string, string | undefined>>;

/** Which clients this phone has reminded of their warranties, and how to remind one. */
export function useAvisados() {
  const [avisados, setAvisados] = useState<Avisados>({});
  useEffect(() => {
    AsyncStorage.getItem(CHAVE).then(
      (texto) =>
        setAvisados((novos) => ({
          ...Object.fromEntries(Object.entries(lerRegistro(texto)).map(([c, d]) => [c, String(d)])),
          ...novos,
        })),
      // Marks that cannot be read count as none.
      () => undefined,
    );
  }, []);

  const avisar = async ({ chave, tel, mensagem }: LinhaDaCentral) => {
    if (soDigitos(tel).length < 10) return alertar('Sem telefone', 'Este cliente não tem telefone cadastrado.');
    try {
      await tentarAbrirLink(linkWhatsApp(tel ?? '', mensagem ?? ''));
    } catch {
      return alertar('Não foi possível abrir o WhatsApp');
    }
    const novos = { ...avisados, [chave]: diaCivilISO() };
    setAvisados(novos);
    // A mark that is lost only offers the reminder once more.
    AsyncStorage.setItem(CHAVE, JSON.stringify(novos)).catch(() => undefined);
  };
  return { avisados, avisar };
}
