import type { Armazem } from '@service/base/armazem';
import { dia } from '@service/base/dias';
import { diasEntre, somarDias } from '@/core/datas';
import { EMPRESA_DEMO } from './semeador';

/** The day that is the demo's today, and the version of the records that nobody has changed since. */
type Calendario = { hoje: string; versao: string };

const anotar = (armazem: Armazem, versao: string | undefined) =>
  armazem.anotar(EMPRESA_DEMO, 'calendario', { hoje: dia(0), versao });

/** Follows the seeding, in whose transaction every record got the same version. */
export const comecarCalendario = (armazem: Armazem) =>
  anotar(armazem, armazem.situacao(EMPRESA_DEMO, 'clientes', 1)?.versao);

/**
 * The demo's data stay between starts, and would soon be a company without work. So the records that nobody has touched
 * move on with the days; what people made or changed keeps its dates.
 */
export function adiantarDemo(armazem: Armazem) {
  const calendario = armazem.lembrar<Calendario>(EMPRESA_DEMO, 'calendario');
  const dias = calendario ? diasEntre(calendario.hoje, dia(0)) : 0;
  if (!calendario || dias <= 0) return;
  armazem.db.function('adiantar', (dados: string) =>
    dados.replace(/(?<=")20\d\d-\d\d-\d\d/g, (data) => somarDias(data, dias)),
  );
  armazem.transacao(() => {
    const versao = armazem.agora();
    armazem.db
      .prepare('UPDATE registros SET dados = adiantar(dados), versao = ? WHERE versao = ? AND excluido = 0')
      .run(versao, calendario.versao);
    anotar(armazem, versao);
  });
}
