import { fecharPorProximidadeDb, instanteDaChegada } from '@/features/deslocamentos/chegada';
import { abrirDeslocamento, conferirPartida } from '@/features/deslocamentos/registros';
import { type Cena, escolher, vivo } from './cena';

const LUGAR = { lat: -19.93, lng: -43.94 };

export const deslocamentos = {
  async sairParaOs(c: Cena) {
    const os = await escolher(c, 'os', `${vivo} AND server_id IS NOT NULL`);
    if (!os?.server_id || typeof (await conferirPartida(c.bd, os.server_id)) !== 'number') return;
    await abrirDeslocamento(c.bd, { osServerId: os.server_id, tecnicoNome: c.digitar(os.titulo), pos: LUGAR });
  },
  async chegarNaOs(c: Cena) {
    const aberta = `tipo = 'deslocamento' AND fim IS NULL AND os_id IN (SELECT id FROM os WHERE ${vivo})`;
    const viagem = await escolher(c, 'os_apontamentos', aberta);
    if (viagem)
      await fecharPorProximidadeDb(c.bd, { apId: viagem.id, origem: 'manual', pos: LUGAR, ...instanteDaChegada() });
  },
};
