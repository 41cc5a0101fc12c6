import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useState } from 'react';
import { lerRegistro } from '@/core/json';

const tipo = (valor: unknown) => (Array.isArray(valor) ? 'lista' : valor === null ? 'nada' : typeof valor);

/** Takes over the stored values that have the kind of the current ones. */
export function restaurar<T extends object>(atuais: T, texto: string | null): T {
  const guardados = lerRegistro(texto);
  const servem = Object.entries(atuais).filter(([nome, valor]) => tipo(guardados[nome]) === tipo(valor));
  return { ...atuais, ...Object.fromEntries(servem.map(([nome]) => [nome, guardados[nome]])) };
}

/**
 * A calculator's inputs. They belong to the phone, not to an account: the last ones return whenever the calculator is
 * opened again.
 */
export function useValoresSalvos<T extends object>(id: string, padrao: T) {
  const [{ valores, restaurado, mexido }, setEstado] = useState({ valores: padrao, restaurado: false, mexido: false });
  const chave = `ferr:${id}`;

  useEffect(() => {
    let aberta = true;
    const receber = (texto: string | null) => {
      if (aberta) setEstado((antes) => ({ ...antes, valores: restaurar(antes.valores, texto), restaurado: true }));
    };
    AsyncStorage.getItem(chave).then(receber, () => receber(null));
    return () => {
      aberta = false;
    };
  }, [chave]);

  const texto = JSON.stringify(valores);
  useEffect(() => {
    if (!restaurado || !mexido) return;
    // The kept values are a convenience: the calculation does not need them.
    const espera = setTimeout(() => AsyncStorage.setItem(chave, texto).catch(() => undefined), 400);
    return () => clearTimeout(espera);
  }, [chave, texto, restaurado, mexido]);

  const trocar = (novos: (atuais: T) => T) =>
    setEstado((antes) => ({ ...antes, valores: novos(antes.valores), mexido: true }));
  return {
    valores,
    mudar: (parte: Partial<T>) => trocar((atuais) => ({ ...atuais, ...parte })),
    /** What a control of one input needs. */
    campo: <K extends keyof T>(nome: K) => ({
      value: valores[nome],
      onChange: (valor: T[K]) => trocar((atuais) => ({ ...atuais, [nome]: valor })),
    }),
  };
}
