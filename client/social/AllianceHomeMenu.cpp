// What the radial menu does with the homes of alliances.

#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/world/map/MenuAction.h"
#include "client/world/data/WorldManager.h"

namespace {

void ClaimHome(const MenuTap& tap) {
  // The empty callback drops the reply, so a refused claim shows nothing here.
  Hux::Zentro::Hub::Find<WorldManager>()->ClaimAllianceHome(LocalPlayerUtils::cid(), tap.item.targetId,
                                                            AllianceUtils::LocalAID(), [](bool) {});
  // The selection is cleared whatever the reply says.
  MenuTap::ClearSelection();
}

void AbandonHome(const MenuTap& tap) {
  // As in ClaimHome, the reply is dropped. LocalAID() is 0 without an alliance, and is sent
  // unchecked.
  Hux::Zentro::Hub::Find<WorldManager>()->AbandonAllianceHome(LocalPlayerUtils::cid(), tap.item.targetId,
                                                              AllianceUtils::LocalAID(), [](bool) {});
  MenuTap::ClearSelection();
}

const MenuAction allianceHomeActions[] = {{"ClaimHome", ClaimHome}, {"AbandonHome", AbandonHome}};

}  // namespace
