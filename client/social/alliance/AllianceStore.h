#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "client/social/alliance/AllianceActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

namespace Hux::Zentro {
struct Alliance;
class AlliancesDB;
}  // namespace Hux::Zentro

struct AllianceState {
  std::int64_t aid = 0;  // the alliance joined since the game started; 0 after leaving it
};

// Carries out the alliance actions of screens, and knows the names and badges of all alliances. An unknown alliance is
// fetched, and the views that use the store are then rendered again.
class AllianceStore : public ReactiveViewLayer::Store<AllianceStore, AllianceState> {
 public:
  AllianceStore();

  // Returns "[TAG] Name"; "" while the alliance is unknown, and for 0. `playerName` takes the place of its name.
  std::string GetAllianceName(std::int64_t aid, const std::string& playerName = {});
  std::int32_t GetAlliancBadge(std::int64_t aid);  // 0 while it is unknown; see AllianceBadge
  void ForceRefresh() { Notify(); }

  // Shows why the backend has refused something. The arguments are those of RefusalText.
  static void ShowError(const std::string& error, std::string_view idPrefix);
  static bool HandleJoinError(const std::string& error);  // shows it if there is one, and returns whether there is

 private:
  using AlliancePtr = std::shared_ptr<Hux::Zentro::Alliance>;

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void HandleAllianceQuit(const AlliancePtr&) { SetState({}); }
  void HandleLocalUserJoined(const AlliancePtr& alliance);
  void HandleAllianceUpdated(const AlliancePtr&) { Notify(); }
  void HandleAllianceJoined(const AllianceActions::AllianceJoined& action) { SetState({action.aid}); }
  void HandleJoinAlliance(const AllianceActions::TryToJoinAlliance& action);
  void HandleSwitchAlliance(const AllianceActions::SwitchAlliance&);
  void HandleRequestJoinAlliance(const AllianceActions::RequestJoinAlliance& action);
  void HandleShowEditDetails(const AllianceActions::ShowEditDetails&);
  void HandleShowCreateDetails(const AllianceActions::ShowCreateDetails&);
  void HandleShowPermissions(const AllianceActions::ShowPermissions&);
  AlliancePtr Find(std::int64_t aid);  // null while it is being fetched
  void QueryAlliance(std::int64_t aid);

  std::set<std::int64_t> pendingRequests;
};
