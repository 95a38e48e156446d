// The radial menu's actions for the player's base on the map.

#include "client/modes/GameModeCog.h"
#include "client/modes/region/RegionModeInitData.h"
#include "client/region/relocation/BaseMoveActions.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/region/relocation/RelocateISDP.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/ui/hud/radial/MenuUtils.h"
#include "client/ui/items/AttackShieldISDP.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/MenuAction.h"

namespace {

using ReactiveViewLayer::Dispatcher;

// Switches from the map to the region of the tapped base. A tap without a home is logged as an
// error and leaves the mode as it is.
void EnterBase(const MenuTap& tap) {
  const auto home = tap.Home();
  if (!home) return engine::log::Error("TransitionToBaseAtHex invalid entity");
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_REGION, RegionModeInitData{home->baseId, {}, {}});
}

// Tests for a home before clearing the selection, so a tap without one keeps the selection and
// never reaches the error in EnterBase.
void ViewBase(const MenuTap& tap) {
  if (!tap.Home()) return;
  MenuTap::ClearSelection();
  EnterBase(tap);
}

// Starts choosing a destination, with the tapped hex as the first proposal. BaseMoveStore handles
// the action; nothing is paid for yet.
void MoveBase(const MenuTap& tap) {
  const auto home = tap.Home();
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_MOVE_BASE) || !home) return;
  MenuTap::ClearSelection();
  Dispatcher::Dispatch(InitBaseMove{home->eid, tap.pos});
}

// The hex is read once, when the popup opens, and RelocateISDP keeps it unchanged. If the base is
// being dragged, it is the hex under the finger at that moment.
void TeleportBase(const MenuTap&) {
  if (!MenuUtils::ValidateTeleportBase("base_move")) return;
  ItemSelectorPopup::Open(std::make_shared<RelocateISDP>(BaseMoveStore::Instance().GetState()->GetBaseMoveHex()));
}

void TeleportBaseToRandom(const MenuTap&) {
  if (!MenuUtils::ValidateTeleportBase("base_move_to_random")) return;
  ItemSelectorPopup::Open(std::make_shared<RelocateRandomISDP>());
}

void TeleportBaseToHome(const MenuTap&) {
  if (MenuUtils::ValidateTeleportBase("base_move_to_home")) engine::log::Error("TeleportBaseToHome not supported");
}

void ActivateShield(const MenuTap& tap) {
  if (const auto home = tap.Home()) ItemSelectorPopup::Open(std::make_shared<AttackShieldISDP>(home->eid));
}

// Actions are looked up by these names, as BaseMenu_test.cpp does with MenuAction::Find, and some
// differ from the function's name. Renaming one means changing its callers, too.
const MenuAction baseActions[] = {
    {"EnterBaseRegion", EnterBase},
    {"ViewBase", ViewBase},
    {"MoveBase", MoveBase},
    {"TeleportBase", TeleportBase},
    {"TeleportBaseToHome", TeleportBaseToHome},
    {"TeleportBaseToRandom", TeleportBaseToRandom},
    {"ActivateAttackShield", ActivateShield},
};

}  // namespace
