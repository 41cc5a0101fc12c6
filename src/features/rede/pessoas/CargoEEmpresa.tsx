/*
 * Joins a job title and a company name as bare pieces of text, so the `Texto` around them sets
 * their style and line limit. The dot needs both values; without a slug the company is plain text.
 */
import { useAbrir } from '@/ui/navegacao/abrir';
import { Trecho } from '@/ui/widgets/Texto';

/**
 * `sublinhada` underlines the linked company only; without a slug it changes nothing.
 */
type Props = { cargo?: string | null; empresa?: string | null; slug?: string | null; sublinhada?: boolean };

/** "Eletricista · Luz Forte" within a `Texto`; a company that has a page leads to it. */
export function CargoEEmpresa({ cargo, empresa, slug, sublinhada }: Props) {
  const abrir = useAbrir();
  return (
    <>
      {cargo}
      {cargo && empresa ? ' · ' : null}
      {empresa && slug ? (
        <Trecho
          role="link"
          aria-label={`Abrir perfil da empresa ${empresa}`}
          cor="marca"
          peso="semibold"
          style={sublinhada && { textDecorationLine: 'underline' }}
          onPress={() => abrir('EmpresaPerfil', { slug })}
        >
          {empresa}
        </Trecho>
      ) : (
        empresa
      )}
    </>
  );
}
