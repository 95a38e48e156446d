/*
 * Builds a small picture of a map target inside a widget, then adapts the built model to its
 * surroundings. Render picks what to show from the properties: an entity, the target that entity
 * moves to, or a target given by type and id. Once the objects exist, UpdateFromProps prepares
 * them for the interface: layer, colliders, rider, owner color, clipping and scale. It runs after
 * mounting and after each update, so its steps must bear repetition. Between updates, a per-object
 * updater keeps the stencil quad in step with the fading of the surrounding area.
 */
#include "client/world/map/objects/WorldTargetView.h"

#include "client/army/map/CommanderRider.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/GenericMessageListener.h"
#include "client/ui/view/Updaters.h"
#include "client/world/map/objects/BaseColorComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/sacred-sites/SiteLocationViews.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"
#include "toolkit/core/Area.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityType;
using WorldShared::MoveTargetType;

ElementPtr WorldTargetView::Element(std::string id, MoveTargetType targetType, std::string targetId, float scale,
                                    bool isRendering) {
  return ViewContext::Element<WorldTargetView>(
      std::move(id),
      {.targetType = targetType, .targetId = std::move(targetId), .scale = scale, .isRendering = isRendering});
}

ElementPtr WorldTargetView::Element(std::string id, EntityPtr entity, float scale, bool isRendering) {
  return ViewContext::Element<WorldTargetView>(
      std::move(id), {.entity = std::move(entity), .scale = scale, .isRendering = isRendering});
}

ElementPtr WorldTargetView::Render() {
  auto root = GetComponentRoot();
  // The id has to match the name given to the stencilQuad member, through which FadeWithWidgets
  // switches this quad on and off.
  root->Add(Prefab("StencilQuad", "UI/SharedComponents/StencilQuad",
                   GOP().SetLocalScale(engine::Vector3(SidebarConfig::Instance()->StencilQuadSize))));
  const auto& entity = props->entity;
  // An entity takes precedence over targetType and targetId. With an empty moveTargetId it is
  // shown itself; otherwise its target is. For example, an army that moves to an NPC shows the
  // commander's model, while the same army without a target shows an encampment.
  const ElementPtr target = !entity                        ? RenderTarget(props->targetType, props->targetId)
                            : entity->moveTargetId.empty() ? RenderEntity(*entity)
                                                           : RenderTarget(entity->moveTargetType, entity->moveTargetId);
  if (target) root->Add(target);
  return root;
}

ElementPtr WorldTargetView::RenderTarget(MoveTargetType type, const std::string& id) const {
  // Applies to every type, even to Encamp, whose model does not depend on the id.
  if (id.empty()) return nullptr;
  switch (type) {
    case MoveTargetType::Harvestable: return RenderTargetHarvestable(id);
    case MoveTargetType::Encamp: return RenderEncampment(LocalPlayerUtils::EntityFaction());
    case MoveTargetType::NPC: return RenderTargetNPC(id);
    // Goes straight to RenderEntity, which ignores the moveTargetId of the entity it gets. An army
    // that targets another moving army therefore shows that army's encampment and does not follow
    // the chain further.
    case MoveTargetType::Entity: {
      const auto entity = EntityStore::Instance().GetEntity(id);
      return entity ? RenderEntity(*entity) : nullptr;
    }
    default: return nullptr;
  }
}

ElementPtr WorldTargetView::RenderEntity(WorldShared::EntityData& entity) const {
  // Comes before the context check because an encampment depends on the faction alone, so armies
  // can be shown while there is no continent context. Sites and bases below dereference the
  // context.
  if (entity.type == EntityType::Army) return RenderEncampment(entity.faction);
  if (!*continentContext) return nullptr;
  if (WorldShared::EntityUtils::IsSite(entity)) return RenderSite(entity);
  // An empty group rather than null, so the name of this case appears among the rendered elements.
  if (entity.type != EntityType::Base) return ViewContext::Group("UnhandledEntityType");
  return RenderModel(WorldViewUtils::GetBasePrefabPath(**continentContext, entity), &SidebarConfig::baseModel);
}

// Instead of a model, shows a small picture of the sacred site and its control points, with the target highlighted.
ElementPtr WorldTargetView::RenderSite(WorldShared::EntityData& entity) const {
  constexpr float kMinLargeScale = 2.5f;
  const bool isControlPoint = entity.type == EntityType::ControlPoint;
  // Only control points have an index; -1 stands for the site as a whole.
  const int index = isControlPoint ? WorldShared::EntityAttributeUtils::GetValueAsInt(
                                         **continentContext, entity, WorldShared::EntityAttribute::SACRED_SITE_CP_INDEX)
                                   : -1;
  // The scale selects between two picture sizes here instead of stretching one. The comparison is
  // strict: 2.5 still gives the small picture, 3 the large one.
  return ViewContext::Element<SacredSiteNodeLocaitonView>(
      "SSIcon", {.isLarge = props->scale > kMinLargeScale, .cpIndex = index, .isRendering = props->isRendering});
}

ElementPtr WorldTargetView::RenderTargetHarvestable(const std::string& id) const {
  const auto* harvestable = WorldRulesFacade::Instance().GetWorldHarvestableConfig(id);
  if (!harvestable) return nullptr;
  // Harvestables that only a rally can take have a default pose of their own.
  const bool isRally = harvestable->activity == WorldHarvestableActivity::RallyOnly;
  return RenderModel(WorldViewUtils::GetHarvestablePrefabPath(*harvestable),
                     isRally ? &SidebarConfig::rallyHarvestableModel : &SidebarConfig::harvestableModel);
}

ElementPtr WorldTargetView::RenderTargetNPC(const std::string& id) const {
  const auto object = ObjectStore::Instance().GetObject(id);
  // Null at any step, whether the object is not in the store or its commander has no row, ends in
  // no model.
  const auto* commander = object ? WorldRulesFacade::Instance().GetCommanderConfig(object->commanderId) : nullptr;
  return commander ? RenderModel(commander->worldPrefab, &SidebarConfig::npcModel) : nullptr;
}

ElementPtr WorldTargetView::RenderEncampment(WorldShared::EntityFaction faction) const {
  return RenderModel(WorldViewUtils::GetHarvestBuildingPrefab(faction), &SidebarConfig::encampModel);
}

// Callers name their default pose as a pointer to a member, so that the config instance is needed
// in this one place. GetModelConfig receives the path together with that default and decides on
// the pose.
ElementPtr WorldTargetView::RenderModel(const std::string& path, ModelConfig SidebarConfig::*defaultPose) const {
  if (path.empty()) return nullptr;
  const SidebarConfig& config = *SidebarConfig::Instance();
  const ModelConfig& pose = config.GetModelConfig(path, config.*defaultPose);
  return Prefab("Model", path,
                GOP()
                    .SetLocalPosition(pose.offset)
                    .SetLocalRotation(engine::FromEuler({pose.pitch, pose.yaw, 0}))
                    .SetLocalScale(pose.scale)
                    .SetActive(props->isRendering));
}

void WorldTargetView::ComponentDidMount() {
  // Has to be found before UpdateFromProps runs, because that already calls FadeWithWidgets.
  // Without an area the model counts as fully visible.
  surroundingArea = refGameObject->GetInParents<toolkit::Area>();
  ReactiveViewLayer::GenericMessageListener::Get(*refGameObject).onMessage = {this, &WorldTargetView::OnGenericMessage};
  refGameObject->GetOrAdd<ReactiveViewLayer::GenericUpdater>().onUpdate = {this, &WorldTargetView::FadeWithWidgets};
  UpdateFromProps();
}

void WorldTargetView::UpdateFromProps() {
  static const int gui = engine::layers::Find("GUI");
  // Repeated on each update, since a render may have brought in a new model whose parts still have
  // the layers and colliders of their template.
  Hux::Util::SetLayerRecursive(refGameObject, gui);
  UIUtils::SetChildrenWithTagActive(refGameObject, "WMDirt", /*active=*/false);
  for (auto* collider : Hux::Util::FindAllComponents<engine::Collider>(refGameObject)) {
    collider->SetEnabled(false);  // lets taps through to the widgets behind
  }
  ShowRider();
  ColorByOwner();
  ShowAmongWidgets();
  FadeWithWidgets();
  const auto& context = *continentContext;
  const auto target = context ? context->continent().TryGetEntity(props->targetId) : nullptr;
  const bool isSite = target && WorldShared::EntityUtils::IsSite(*target);
  refGameObject->SetLocalScale(engine::Vector3(isSite ? 1 : props->scale));
}

void WorldTargetView::ShowRider() {
  const auto& army = props->entity;
  // Follows the same precedence as Render: the army's target if there is an army, otherwise the
  // target from the properties. Only NPC models get a rider.
  if ((army ? army->moveTargetType : props->targetType) != MoveTargetType::NPC) return;
  const auto raiderObject = ObjectStore::Instance().GetObject(army ? army->moveTargetId : props->targetId);
  // While the object is unknown the model keeps its current state; the next update tries again.
  if (raiderObject) CommanderRider::SetRider(*refGameObject, raiderObject->commanderId);
}

// Uses the color of the target's owner; if the target has none, of the army's owner.
void WorldTargetView::ColorByOwner() {
  // Includes inactive objects because the model is inactive while isRendering is false, and should
  // have its color by the time it is shown.
  auto* color = refGameObject->GetInChildren<BaseColorComponent>(engine::Inactive::Included);
  if (!color) return;
  const auto& army = props->entity;
  const MoveTargetType type = army ? army->moveTargetType : props->targetType;
  const std::string& id = army ? army->moveTargetId : props->targetId;
  // Only targets of type Entity can have an owner in the store. For an army on its way to a
  // harvestable this stays null, and the next line falls back to the army.
  EntityPtr owner = type == MoveTargetType::Entity && !id.empty() ? EntityStore::Instance().GetEntity(id) : nullptr;
  if (!owner) owner = army;
  if (owner) {
    color->SetState(owner->uid, owner->aid);
  } else if (type == MoveTargetType::Encamp) {
    // An encampment without an army is about to be the local player's own, so it takes their user
    // id, with 0 as the alliance id.
    color->SetState(LocalPlayerUtils::uid(), 0);
  }
}

// Clips the model at the edges of the stencil quad.
void WorldTargetView::ShowAmongWidgets() {
  constexpr int kStencilTestEqual = 3;
  UIUtils::SetChildrenShadersToUIMode(*refGameObject, false);
  for (const auto* renderer : Hux::Util::FindAllComponents<engine::Renderer>(refGameObject)) {
    for (const auto& material : renderer->SharedMaterials()) {
      // Renderers can have empty material slots, and not all shaders have this property; both are
      // skipped.
      if (material && material->Has("_StencilTest")) material->SetInt("_StencilTest", kStencilTestEqual);
    }
  }
}

// Hides the model while the widgets around it are faded out: without the stencil quad, it is invisible.
void WorldTargetView::FadeWithWidgets() {
  // An alpha of exactly 0.5 already switches the quad off. The models need no change of their own,
  // as their stencil test fails without it.
  if (stencilQuad) stencilQuad->SetActive(!surroundingArea || surroundingArea->FinalAlpha() > 0.5f);
}

// "UIScrollViewReady" means that the surrounding list has set its clipping area.
void WorldTargetView::OnGenericMessage(const std::string& message) {
  if (message == "UIScrollViewReady") ShowAmongWidgets();
}
