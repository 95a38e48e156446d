/*
 * Loads the recording of a battle and passes it to CombatManager for playback. The callback `show`
 * handles both outcomes: it runs at once with empty JSON if there is no battle id, otherwise when
 * the fetch delivers its result.
 */
#include "client/combat/session/CombatReplay.h"

#include "client/combat/session/CombatManager.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"

void WatchReplay(const std::string& battleId, engine::Ref<engine::Object> requester, Hux::Action<> onFailed) {
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_REPLAYS)) return FeatureKillManager::DisabledUI();
  auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  if (!combats) return;
  AudioClick::Play();
  const auto show = [combats, requester = std::move(requester),
                     onFailed = std::move(onFailed)](const engine::Json& replay) {
    // This is checked when the replay arrives, since the requester or the mode may have changed
    // meanwhile. Leaving here is not a failure, so neither the message nor onFailed follows.
    const auto* modes = WylGameplay::GameModeCog::GetInstance();
    if (!requester || !modes || modes->IsTransitioning()) return;  // after a double tap, the replay is already starting
    const std::string record = replay.IsText() ? std::string(replay.Text()) : replay.ToText();
    if (!replay.IsNull() && combats->StartReplay(record)) return;
    FloatingTextManager::SpawnTextUI("ID_UI_REPLAY_FAIL");
    if (onFailed) onFailed();
  };
  if (battleId.empty()) {
    show({});
  } else {
    combats->FetchCombatReplay(battleId, show);
  }
}
