import { useFormulario } from '@/ui/campos/useFormulario';

/** What a sheet holds until it is confirmed. */
export function useCampos<Campos extends object>(inicial: Campos | (() => Campos)) {
  const { dados: campos, alterado: mudou, mudar } = useFormulario(inicial);
  const aoMudar =
    <Campo extends keyof Campos>(campo: Campo) =>
    (valor: Campos[Campo]) =>
      mudar((antes) => ({ ...antes, [campo]: valor }));
  return { campos, mudou, mudar, aoMudar };
}
