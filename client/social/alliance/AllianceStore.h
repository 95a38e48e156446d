#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "client/social/alliance/AllianceActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

namespace Hux::Zentro {
struct Alliance;
class AlliancesDB;
}  // namespace Hux::Zentro

struct AllianceState {
  std::int64_t aid = 0;  // that the player has joined since the game started; 0 after he left
};

// Does what screens want of alliances, and names any of them: one that is not known yet is fetched, and whoever shows
// the store is then rendered anew.
class AllianceStore : public ReactiveViewLayer::Store<AllianceStore, AllianceState> {
 public:
  AllianceStore();

  std::string GetAllianceName(std::int64_t aid);  // "[TAG] Name"; "" while it is unknown, and for 0
  std::int32_t GetAlliancBadge(std::int64_t aid);  // 0 likewise; see AllianceBadge
  void ForceRefresh() { Notify(); }

  static void ShowError(const std::string& textId);  // why the backend refuses something

 private:
  using AlliancePtr = std::shared_ptr<Hux::Zentro::Alliance>;

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void HandleAllianceQuit(const AlliancePtr&);
  void HandleLocalUserJoined(const AlliancePtr& alliance);
  void HandleAllianceUpdated(const AlliancePtr&) { Notify(); }
  void HandleAllianceJoined(const AllianceActions::AllianceJoined& action) { SetState({action.aid}); }
  void HandleJoinAlliance(const AllianceActions::TryToJoinAlliance& action);
  void HandleSwitchAlliance(const AllianceActions::SwitchAlliance&);
  void HandleRequestJoinAlliance(const AllianceActions::RequestJoinAlliance& action);
  void HandleShowEditDetails(const AllianceActions::ShowEditDetails&);
  void HandleShowCreateDetails(const AllianceActions::ShowCreateDetails&);
  AlliancePtr Find(std::int64_t aid);  // null, and it is on its way
  void QueryAlliance(std::int64_t aid);

  std::set<std::int64_t> pendingRequests;
};
