// The radial menu's actions for the player's base on the map.

#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/region/RegionModeInitData.h"
#include "client/region/relocation/BaseMoveActions.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/region/relocation/RelocateISDP.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/ui/hud/radial/MenuUtils.h"
#include "client/ui/items/AttackShieldISDP.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/map/MenuAction.h"

namespace {

using ReactiveViewLayer::Dispatcher;

void EnterBase(const MenuTap& tap) {
  const auto home = tap.Home();
  if (!home) return engine::log::Error("TransitionToBaseAtHex invalid entity");
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_REGION, RegionModeInitData{home->baseId, {}, {}});
}

void ViewBase(const MenuTap& tap) {
  if (!tap.Home()) return;
  MenuTap::ClearSelection();
  EnterBase(tap);
}

void MoveBase(const MenuTap& tap) {
  const auto home = tap.Home();
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_MOVE_BASE) || !home) return;
  MenuTap::ClearSelection();
  Dispatcher::Dispatch(SetBaseMoveHex{home->eid, tap.pos});
}

void TeleportBase(const MenuTap&) {
  if (!MenuUtils::ValidateTeleportBase("base_move")) return;
  ItemSelectorPopup::Open(std::make_shared<RelocateISDP>(BaseMoveStore::Instance().GetState()->GetBaseMoveHex()));
}

void TeleportBaseToRandom(const MenuTap&) {
  if (!MenuUtils::ValidateTeleportBase("base_move_to_random")) return;
  ItemSelectorPopup::Open(std::make_shared<RelocateRandomISDP>());
}

// Suggests the free hex closest to the alliance's home tree. The move costs as much as any other.
void TeleportBaseToHome(const MenuTap& tap) {
  using WorldShared::WorldUtils;
  constexpr int kMaxDistance = 16;
  const auto home = tap.Home();
  const auto tree = tap.context->AllianceEntities().Find(
      [](const auto& entity) { return entity.type == WorldShared::EntityType::AllianceHome; });
  if (!home || !tree || !MenuUtils::ValidateTeleportBase("base_move_to_home")) return;
  const auto isFree = [&](HexPos pos) {
    return pos != home->pos.next && WorldUtils::CanPlaceBaseAtHex(*tap.context, *home, pos) &&
           !WorldUtils::IsAdjacentToSacredSite(*tap.context, pos);
  };
  const HexPos hex = WorldShared::HexUtils::IterateBFS(tree->pos.next, isFree, nullptr, kMaxDistance);
  if (hex == HexPos::Invalid) return FloatingTextManager::SpawnTextUI("ID_BUILDOPTION_INVALIDLOCATION");
  MenuTap::ClearSelection();
  Dispatcher::Dispatch(CenterOnHex{hex});
  Dispatcher::Dispatch(SetBaseMoveHex{home->eid, hex});
}

void ActivateShield(const MenuTap& tap) {
  if (const auto home = tap.Home()) ItemSelectorPopup::Open(std::make_shared<AttackShieldISDP>(home->eid));
}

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
