/*
 * Shows the loot an army would take along if it left its harvest now, under a title about leaving
 * early, with a button that explains the rule.
 */
#include "client/ui/items/ItemSelectorLeaveSolo.h"

#include "client/army/map/ArmyItems.h"
#include "client/assets/BundleManager.h"
#include "client/fx/AudioClick.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/GenericModal.h"
#include "client/world/data/ClientContinentContext.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(ItemSelectorLeaveSolo, engine::Component);

engine::SceneObject* ItemSelectorLeaveSolo::GetPrefab() {
  return BundleManager::Load("UI/StackablePopups/ItemSelectorLeaveSolo");
}

// Meant for one call per instance, because it adds a click handler and loot without removing
// earlier ones.
void ItemSelectorLeaveSolo::init(const ClientContinentContext& context, std::string_view entityId) {
  // Attached before the check below, so the info button works even without a harvest. The handler
  // captures nothing and does not depend on this component.
  toolkit::Listener::Get(*Info).onClick += [](engine::SceneObject*) {
    AudioClick::Play();
    GenericModal::Open({.title = "ID_LEAVESOLO_INFO_TITLE", .msg = "ID_LEAVESOLO_INFO"});
  };
  const auto army = context.continent().TryGetEntity(entityId);
  if (!army || !army->harvestData) return;  // the army has already left its harvest
  Title->SetText(ArmyLeaveSoloISDP::GetLeaveEarlyString(context, *army));
  for (const RedeemerObject& loot : WorldShared::HarvestUtils::CalcLootRedeems(context, *army)) {
    CostItemFactory::AddCostItem(Grid->Owner(), CostButton::InitData(loot, CostButton::LabelStyle::Reward),
                                 /*useGoTo=*/true);
  }
  // Runs after the loop so that the layout includes all the loot.
  Grid->Reposition();
}
