#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/progression/NUEData.h"
#include "client/world/sacred-sites/SacredSiteControllerNUE.h"

namespace WorldShared {
struct EntityData;
}

// The part of the tutorial's state that is not in the player's record. Each With... returns a changed copy, and resets
// delayed game actions, the campaign node and the number of deployed units.
struct NUEState {
  std::shared_ptr<NUEData> nueData;  // shared with NUEDataManager; null until it has arrived
  bool validModeForActiveModule = false;
  std::string gameMode;         // "Region", "World", "Campaign", "Combat", "AccountSelect", "AVE"; "None" between modes
  std::int64_t nueDelay = 0;    // milliseconds from `delayStart` to the end of the step; 0: no limit
  std::int64_t delayStart = 0;  // in milliseconds
  bool roostsRegistered = false;                       // the home base is ready only once its roosts exist
  std::int32_t deploys = 0;                            // units that the player has deployed in this battle
  std::string selectedCID;                             // the campaign node for which the player is choosing an army
  std::vector<std::string> hiddenCommanders;           // hidden on the map
  std::shared_ptr<WorldShared::EntityData> nueEntity;  // an army that the map shows although it does not exist
  std::int64_t entityTimer = 0;                        // how long `nueEntity` stays, in milliseconds; 0: forever
  std::int64_t entityTimerStart = 0;                   // in milliseconds
  bool nueBlocked = false;                             // HandleGameAction starts no modules
  engine::Ref<SacredSiteControllerNUE> cachedSSController;
  std::map<std::string, std::int64_t, std::less<>> delayedGameActions;  // due times in milliseconds, by game action

  // ---- Queries
  bool NUEEnabled() const;  // whether the player has a tutorial, and has chosen a faction
  bool NUEActive() const { return NUEEnabled() && !nueData->currentModule.empty(); }
  bool NUEOnRails() const;
  bool NUEIsValid() const { return NUEEnabled() && validModeForActiveModule; }
  bool OnLastStepInModule() const;
  bool IsInRegion() const { return gameMode == "Region"; }
  bool IsInWorld() const { return gameMode == "World"; }
  bool IsFullyInitialized() const { return nueData && !gameMode.empty() && (!IsInRegion() || roostsRegistered); }
  bool HasHiddenCommanders() const { return !hiddenCommanders.empty(); }
  bool IsCommanderHidden(std::string_view commanderId) const;

  // ---- Next states
  NUEState WithRecord(std::shared_ptr<NUEData> data) const;  // shows hidden commanders again
  NUEState WithMode(std::shared_ptr<NUEData> data, std::string_view mode, bool resetRoosts = false) const;
  NUEState WithMode(std::string_view mode) const;
  NUEState WithDelay(float seconds) const;
  NUEState WithRoosts(bool areRegistered) const;
  NUEState WithCampaignNode(const std::string& cid) const;
  NUEState WithHiddenCommanders(std::vector<std::string> ids) const;
  NUEState WithEntity(std::shared_ptr<WorldShared::EntityData> entity, std::int64_t travelTime) const;

  // ---- Changes in place, without notifying anybody
  void UpdateNUEValid();
  void SetNUEBlocked(bool blocked) { nueBlocked = blocked; }
  void AddDelayedGameAction(const std::string& gameAction, float delay);  // in seconds

 private:
  NUEState Next() const;
};
