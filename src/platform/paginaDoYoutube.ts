/** Ids come from other people's posts and end up in a script: nothing else may pass. */
export const ehIdDoYoutube = (id: string) => /^[\w-]{11}$/.test(id);

/** A page with the player alone, which tells its host each change of state. */
export function buildHtml(id: string) {
  if (!ehIdDoYoutube(id)) return '';
  return `<!doctype html><html><head>
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<style>html, body { height: 100%; margin: 0; overflow: hidden; background: #000 } #player { width: 100%; height: 100% }</style>
</head><body><div id="player"></div><script>
function onYouTubeIframeAPIReady() {
  new YT.Player('player', {
    videoId: '${id}',
    playerVars: { autoplay: 0, playsinline: 1, rel: 0, modestbranding: 1 },
    events: { onStateChange: (e) => window.ReactNativeWebView.postMessage(JSON.stringify({ state: e.data })) },
  });
}
</script><script src="https://www.youtube.com/iframe_api"></script></body></html>`;
}

/** The state in a player's message; nothing for any other message. */
export function estadoDaMensagem(texto: string): number | undefined {
  try {
    const { state, event, info } = JSON.parse(texto);
    const estado = event === 'onStateChange' ? info : (state ?? info?.playerState);
    return typeof estado === 'number' ? estado : undefined;
  } catch {
    return undefined;
  }
}
