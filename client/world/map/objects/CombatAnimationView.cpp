/*
 * Places the travel model of an entity's commander on the entity's hex and keeps it up to date.
 * Render requests the model, OnPlayerCommander gives it a path follower, and UpdateFromProps then
 * passes the entity, animation state, tap target and rider to it after each mount and update.
 */
#include "client/world/map/objects/CombatAnimationView.h"

#include "client/army/map/CommanderRider.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldObjectComponent.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

ElementPtr CombatAnimationView::Element(std::shared_ptr<WorldShared::EntityData> entity) {
  return ViewContext::Element<CombatAnimationView>("CombatAnimationView", {.entityData = std::move(entity)});
}

std::string CombatAnimationView::GetPrefabName(const WorldShared::EntityData& entity) {
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(entity.configId);
  return commander ? commander->travelPrefab : "";
}

ElementPtr CombatAnimationView::Render() {
  auto root = GetComponentRoot();
  // A commander without a travel model leaves the root empty, and with no follower UpdateFromProps
  // has nothing to do.
  if (std::string path = GetPrefabName(*props->entityData); !path.empty()) {
    root->Add(Prefab("PlayerCommander", std::move(path),
                     GOP().SetGlobalPosition(HexGrid::HexToWorld(props->entityData->pos.next))));
  }
  return root;
}

void CombatAnimationView::OnPlayerCommander(engine::SceneObject* commander) {
  // Cleared when there is no model, so that UpdateFromProps doesn't use the follower of an earlier
  // one.
  pathFollower = commander ? commander->Add<CommanderPathFollower>() : nullptr;
}

void CombatAnimationView::UpdateFromProps() {
  if (!pathFollower) return;
  pathFollower->SetParams(*continentContext, props->entityData);
  pathFollower->SetState(CommanderAnimUtils::GetAnimationState(**continentContext, props->entityData.get()));
  WorldObjectComponent::SetUp(pathFollower->Owner(), WorldObjectType::Entity, props->entityData->eid);
  CommanderRider::SetRider(pathFollower->Owner(), props->entityData->configId);
}
