#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/combat/session/CombatLiveScore.h"
#include "client/core/runtime/Action.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/sdk/hub/ManagerShell.h"
#include "client/session/FeatureKillManager.h"

// Knows the battles that the player has a part in, and joins them.
class CombatManager : public Hux::Zentro::UpdatableShell {
 public:
  static bool HasLocalCombats() { return false; }  // whether one is going on
  bool IsLocalCommanderInCombat(std::string_view /*commanderId*/) const { return false; }

  std::shared_ptr<const CombatInstanceData> GetCombatByCommanderId(std::string_view /*commanderId*/) const {
    return nullptr;
  }
  // Takes the player there, to fight or to watch. There are no battles to play yet.
  void JoinCombat(const std::string& /*battleKnobId*/, bool /*isObserver*/, std::int32_t /*positionHash*/) {
    FeatureKillManager::DisabledUI();
  }

  // Null while the battle is not known; `fetch` then asks for it.
  std::shared_ptr<const CombatInstanceData> GetCombat(std::string_view /*battleKnobId*/, bool /*fetch*/) const {
    return nullptr;
  }
  static std::int32_t GetElapsedSeconds(const CombatInstanceData& combat) {
    return static_cast<std::int32_t>((Hux::Time::NowCombatMS() - combat.StartTimestamp) / 1000);
  }

  // How battles of anybody stand. The callback takes what went wrong, or nothing, and the reply, or null; a failure
  // bothers nobody else.
  using OnLiveScore = Hux::Action<const std::string&, const std::shared_ptr<CombatLiveScoreReply>&>;
  void FetchLiveScore(const CombatLiveScoreQuery& query, OnLiveScore callback);
};
