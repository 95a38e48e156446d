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

// Carries out the alliance actions of screens, and looks up the names and badges of alliances. Fetches unknown
// alliances, and then re-renders the views that use the store.
class AllianceStore : public ReactiveViewLayer::Store<AllianceStore, AllianceState> {
 public:
  AllianceStore();

  // Returns "[TAG] Name" with the player's name, or by default the alliance's. Returns "" for 0, and until the alliance
  // is fetched.
  std::string GetAllianceName(std::int64_t aid, const std::string& playerName = {});
  std::int32_t GetAlliancBadge(std::int64_t aid);  // 0 until the alliance is fetched; see AllianceBadge
  void ForceRefresh() { Notify(); }

  // Shows why the backend has refused something. The arguments are those of RefusalText.
  static void ShowError(const std::string& error, std::string_view idPrefix);
  static bool HandleJoinError(const std::string& error);  // shows `error` unless it is empty; returns whether it did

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
