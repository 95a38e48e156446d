#pragma once

#include <memory>
#include <string>

#include "client/rules/world/PlayerCommands.h"
#include "client/ui/view/Store.h"
#include "client/world/data/PortalListening.h"
#include "client/world/data/WorldActions.h"

// A home tree on the map, which an alliance can claim as far as its level allows.
struct ClaimAllianceHome {
  std::string eid;
};
struct AbandonAllianceHome {
  std::string eid;
};
struct GoToAllianceHome {};  // to the first that the player's alliance has

struct AllianceHomeState {};  // the map has the homes

// Claims homes for the player's alliance and gives them up, and tells of it as the backend does.
class AllianceHomeStore : public ReactiveViewLayer::Store<AllianceHomeStore, AllianceHomeState> {
 public:
  AllianceHomeStore();

 private:
  void OnContinentContextChanged(const ContinentContextChanged& action);
  void HandleClaimAllianceHome(const ClaimAllianceHome& action);
  void HandleAbandonAllianceHome(const AbandonAllianceHome& action);
  void HandleGotoHome(const GoToAllianceHome&);
  void HandleHomeClaimedMessage(const PortalManager::Properties&, const WorldShared::HomeClaimedMessage& message);
  void HandleHomeAbandonedMessage(const PortalManager::Properties&, const WorldShared::HomeAbandonedMessage& message);

  std::shared_ptr<ClientContinentContext> context;
  PortalListening messages_;
};
