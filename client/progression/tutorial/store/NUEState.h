#pragma once

#include <cstdint>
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

// Where the tutorial stands, beside the player's record. Each With... is the state that comes next: the game actions
// that wait, the campaign's node and the count of deployed units do not come along.
struct NUEState {
  std::shared_ptr<NUEData> nueData;  // that of NUEDataManager; null before it has come
  bool validModeForActiveModule = false;
  std::string gameMode;  // "Region", "World", "Campaign", "Combat", "AccountSelect", "AVE"; "None" in between
  std::int64_t nueDelay = 0, delayStart = 0;           // in milliseconds: the step ends by itself; 0: it does not
  bool roostsRegistered = false;                       // those of the home base, without which it is not ready
  std::int32_t deploys = 0;                            // units that the player has deployed in this battle
  std::string selectedCID;                             // the campaign's node for which he chooses an army
  std::vector<std::string> hiddenCommanders;           // whom the map must not show
  std::shared_ptr<WorldShared::EntityData> nueEntity;  // an army that the map shows, and that is not there
  std::int64_t entityTimer = 0, entityTimerStart = 0;  // in milliseconds, as long as it stays; 0: it stays
  bool nueBlocked = false;                             // no module begins
  engine::Ref<SacredSiteControllerNUE> cachedSSController;
  std::map<std::string, std::int64_t, std::less<>> delayedGameActions;  // and when each is due

  // ---- What may be asked at any time
  bool NUEEnabled() const;  // the player has a tutorial, and has chosen his side
  bool NUEActive() const { return NUEEnabled() && !nueData->currentModule.empty(); }
  bool NUEOnRails() const;
  bool NUEIsValid() const { return NUEEnabled() && validModeForActiveModule; }
  bool OnLastStepInModule() const;
  bool IsInRegion() const { return gameMode == "Region"; }
  bool IsInWorld() const { return gameMode == "World"; }
  bool IsFullyInitialized() const { return nueData && !gameMode.empty() && (!IsInRegion() || roostsRegistered); }
  bool HasHiddenCommanders() const { return !hiddenCommanders.empty(); }
  bool IsCommanderHidden(std::string_view commanderId) const;

  // ---- What comes next
  NUEState WithRecord(std::shared_ptr<NUEData> data) const;  // nobody is hidden then
  NUEState WithMode(std::shared_ptr<NUEData> data, std::string_view mode, bool resetRoosts = false) const;
  NUEState WithMode(std::string_view mode) const;
  NUEState WithDelay(float seconds) const;
  NUEState WithRoosts(bool areRegistered) const;
  NUEState WithCampaignNode(const std::string& cid) const;
  NUEState WithHiddenCommanders(std::vector<std::string> ids) const;
  NUEState WithEntity(std::shared_ptr<WorldShared::EntityData> entity, std::int64_t travelTime) const;

  // ---- What changes in place, and nobody is told of
  void UpdateNUEValid();
  void SetNUEBlocked(bool blocked) { nueBlocked = blocked; }
  void AddDelayedGameAction(const std::string& gameAction, float delay);  // in seconds

 private:
  NUEState Next() const;
};
