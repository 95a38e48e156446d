// Actions of the radial menu for the player's armies on the map.

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/map/ArmyActions.h"
#include "client/army/map/ArmyItems.h"
#include "client/fx/UIVFX_GlowmoteCelebration.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/MenuAction.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityData;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;

// Orders the army named by the menu item to the selected entity's next position, or to the tapped
// hex if no such entity exists. The entity comes first because a selected ID may no longer
// resolve, and the hex is then the fallback.
void MoveArmy(const MenuTap& tap) {
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_MOVE_ARMY)) return;
  const auto target = tap.context->continent().TryGetEntity(tap.selection->SelectedEntityID);
  if (target) {
    Dispatcher::Dispatch(MoveArmyToHex{tap.item.targetId, target->pos.next});
  } else if (tap.selection->IsHexSelected()) {
    Dispatcher::Dispatch(MoveArmyToHex{tap.item.targetId, tap.pos});
  }
  // Runs even if neither branch sent an order, so a stale selection does not linger. A disabled
  // feature returns earlier and keeps the selection.
  MenuTap::ClearSelection();
}

void HealCommander(const MenuTap& tap) {
  const auto commander = CommanderUtils::GetCommanderData(tap.item.targetId);
  if (commander) ClientCommanderUtils::TryToHealCommander(*tap.context, *commander);
}

// Plays the boost effect once the selector reports a choice. The army is looked up again by its
// eid because it may have gone while the popup was open; a null item means that nothing was
// chosen.
void OnArmyItemSelected(const Item* item, const std::string& eid, bool /*needsBuy*/) {
  const auto context = WorldManager::PrimaryContinentContext();
  const auto army = context ? context->continent().TryGetEntity(eid) : nullptr;
  if (!item || !army) return;
  UIVFX_GlowmoteCelebration::SingleShot(*context, *army, "ui_boost");
}

// Each instantiation has the signature of a plain menu handler, so it can stand in armyActions
// directly. Provider needs a constructor that takes the eid, the context and the callback.
template <class Provider>
void OpenItemSelector(const MenuTap& tap) {
  ItemSelectorPopup::Open(std::make_shared<Provider>(tap.item.targetId, tap.context, &OnArmyItemSelected));
}

// Returns true if the army can leave its harvest only by using an item: an enemy is about to attack it, and the game
// has items for that.
bool LeavingCostsItem(const MenuTap& tap, const EntityData& army) {
  const auto& continent = tap.context->continent();
  const auto object = continent.GetObjectAt(army.pos.next);
  if (!HarvestUtils::IsHarvesting(*tap.context, army) || !object) return false;
  const bool isThreatened =
      std::ranges::any_of(continent.GetEntitiesAtOrEnrouteTo(army.pos.next), [&army](const auto& other) {
        return other->eid != army.eid && MovementUtils::IsMoving(*other) &&
               other->moveIntent == WorldShared::EntityEnteredHexOutcome::StartPVPCombat;
      });
  // Without a consumable for this object's tier the result is false even under threat, so GoHome
  // sends the army home without an item instead of opening a selector for which no item is
  // configured.
  return isThreatened &&
         WorldRulesFacade::Instance().worldRules->Consumables.FindFirst([&object](const ConsumableConfigData& config) {
           return ArmyLeaveSoloISDP::IsConsumableFor(config, object->tier);
         });
}

// Movement is tested first: a marching army needs an item to turn back, a threatened harvester
// needs one to leave, and any other army goes home by a plain order. Only that last path clears
// the selection here.
void GoHome(const MenuTap& tap) {
  const std::string& eid = tap.item.targetId;
  const auto army = tap.context->continent().TryGetEntity(eid);
  if (!army) return;
  if (MovementUtils::IsMoving(*army)) {
    OpenItemSelector<ArmyGoHomeISDP>(tap);
  } else if (LeavingCostsItem(tap, *army)) {
    OpenItemSelector<ArmyLeaveSoloISDP>(tap);
  } else {
    Dispatcher::Dispatch(SendArmyHome{eid});
    MenuTap::ClearSelection();
  }
}

const MenuAction armyActions[] = {
    {"MoveArmy", MoveArmy},
    {"HealCommander", HealCommander},
    {"ArmyGoHome", GoHome},
    {"BoostMoveSpeed", OpenItemSelector<ArmyMoveSpeedISDP>},
    {"BoostHarvestSpeed", OpenItemSelector<ArmyBoostHarvestSpeedISDP>},
    {"BoostHarvestSkill", OpenItemSelector<ArmyBoostHarvestSkillISDP>},
};

}  // namespace
