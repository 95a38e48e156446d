#pragma once

#include <memory>
#include <string>

#include "client/rules/world/PlayerCommands.h"
#include "client/ui/view/Store.h"
#include "client/world/data/PortalListening.h"
#include "client/world/data/WorldActions.h"

// Claims a tree on the map as a home for the player's alliance, whose level limits the number of its homes.
struct ClaimAllianceHome {
  std::string eid;
};
struct AbandonAllianceHome {
  std::string eid;
};
struct GoToAllianceHome {};  // shows the first home of the player's alliance on the map

struct AllianceHomeState {};  // empty, because the map stores the homes

// Claims and abandons homes for the player's alliance, and announces both once the backend reports them.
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
