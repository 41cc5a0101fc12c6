import { fecharPorProximidadeDb, instanteDaChegada } from '@/features/deslocamentos/chegada';
import { inserirPonto } from '@/features/deslocamentos/pontos';
import { abrirDeslocamento, conferirPartida } from '@/features/deslocamentos/registros';
import { type Cena, direta, escolher, vivo } from './cena';

const LUGAR = { lat: -19.93, lng: -43.94 };
const ABERTA = `tipo = 'deslocamento' AND fim IS NULL AND os_id IN (SELECT id FROM os WHERE ${vivo})`;

export const deslocamentos = {
  async sairParaOs(c: Cena) {
    const os = await escolher(c, 'os', `${vivo} AND server_id IS NOT NULL`);
    if (!os?.server_id || typeof (await conferirPartida(c.bd, os.server_id)) !== 'number') return;
    await abrirDeslocamento(c.bd, { osServerId: os.server_id, tecnicoNome: c.digitar(os.titulo), pos: LUGAR });
  },
  async chegarNaOs(c: Cena) {
    const viagem = await escolher(c, 'os_apontamentos', ABERTA);
    if (viagem)
      await fecharPorProximidadeDb(c.bd, { apId: viagem.id, origem: 'manual', pos: LUGAR, ...instanteDaChegada() });
  },
  passarPorUmPonto: direta(async (c) => {
    const viagem = await escolher(c, 'os_apontamentos', ABERTA);
    if (viagem) await inserirPonto(c.bd, viagem.id, { ...LUGAR, t: Date.now() }, 'gps');
    await c.app.enviarPontos(c.bd);
  }),
};
