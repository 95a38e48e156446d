/*
 * Builds the map of a squad from the store: the fog, an outline for the selection, a ring for the
 * attack range, the nodes and the travelers. The fog has its own path: OnFogController sets it up
 * when its controller appears, and ComponentWillUpdate hands it later states to animate. AddNodes
 * takes its delays from the same helper and its duration from the same GetRevealTime, so that an
 * island appears in step with the fog over it. Without instance data, only the bare root is
 * returned.
 */
#include "client/modes-extra/ave/map/AvEControllerView.h"

#include "client/modes-extra/ave/map/AvENodeView.h"
#include "client/modes-extra/ave/map/AvETravelerView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/map/SelectionOutline.h"
#include "engine/core/Find.h"
#include "engine/scene/Layers.h"

using AvE::NodeStatus;
using AvE::NodeType;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

ElementPtr AvEControllerView::Render() {
  auto root = GetComponentRoot();
  const auto& instance = store->InstanceData;
  if (!instance) return root;
  root->Add(Group("Fog over " + instance->_id))
      ->Add(Prefab("FogController", "AvE_fog_controller_pre"));  // named by map, so that each map gets its own fog
  const auto* player = AvEUtils::GetParticipant(std::as_const(*instance), LocalPlayerUtils::uid());
  if (store->IsNodeSelected()) root->Add(RenderSelectionOutline(player));
  if (player && !store->IsReplaying()) root->Add(RenderPlayerAttackRadius(*player));
  AddNodes(*root->Add(Group("Nodes")), player);
  AddTravelers(*root->Add(Group("Travelers")));
  return root;
}

// ---- Fog

float AvEControllerView::GetRevealTime() const {
  const float moment = store->ReplayMomentDuration();
  // A replay squeezes the reveal into one of its moments. Otherwise the duration is the inverse of
  // the configured speed: a speed of 2 gives 0.5 seconds, which ComponentWillUpdate turns back
  // into a TransitionSpeed of 2.
  return moment > 0 ? moment : 1 / AvEUIConfig::Instance().FogRevealSpeed;
}

void AvEControllerView::OnFogController(AvEFogController* controller) {
  fogHelper.reset();
  if (!controller || !store->InstanceData) return;
  // UpdateFog calls Init only if the size differs. A new controller already reports 16x16 by
  // default, so a map of just that size depends on this call to get its mask.
  controller->Init(store->InstanceData->mapWidth, store->InstanceData->mapHeight);
  fogHelper.emplace(*controller);
  // What is already known when the fog appears is shown without a transition; later updates
  // animate.
  fogHelper->UpdateFog(store->InstanceData.get(), store->openNodeMap, /*animate=*/false);
}

void AvEControllerView::ComponentWillUpdate(const Properties&) {
  if (!fogHelper || !fogController) return;
  fogController->TransitionSpeed = 1 / GetRevealTime();
  fogHelper->UpdateFog(store->InstanceData.get(), store->openNodeMap, /*animate=*/true);
}

// ---- Islands

void AvEControllerView::AddNodes(ViewElement& nodes, const AvE::InstanceParticipantData* player) {
  const bool isCapturing = store->renderState == AvEStore::RenderState::Capture;
  static const int worldLayer = engine::layers::Find("World");
  const int layer = isCapturing ? engine::layers::kDefault : worldLayer;
  const auto& instance = store->InstanceData;
  const auto& participants = GetParticipantLookup();
  const float revealTime = GetRevealTime();
  for (const AvE::NodeData& node : instance->nodes) {
    const NodeStatus status = AvEUtils::GetNodeStatus(node);
    if (node.type == NodeType::Empty || status == NodeStatus::Hidden) continue;
    if (!store->VariationAt(node.pos)) continue;
    if (isCapturing && node.type != NodeType::Tower) continue;
    // While a node is selected, no island is marked as attackable. The color of the selection
    // outline then tells whether the selected node is valid.
    const bool canAttack = player && status == NodeStatus::Actionable && !store->IsNodeSelected() &&
                           AvEUtils::IsNodeInRange(*instance, player->pos, node.pos);
    // The aliasing shared_ptr points to one node but shares ownership of the whole instance, so
    // the node stays valid for as long as the view holds it. The helper's delay counts in
    // transitions, not seconds: a delay of 1.5 with a reveal time of 0.5 seconds gives 0.75
    // seconds.
    nodes.Add(Element<AvENodeView>(node.pos.ToString(),
                                   {.instanceData = instance,
                                    .node = std::shared_ptr<const AvE::NodeData>(instance, &node),
                                    .participantData = engine::FindByKey(participants, node.pos),
                                    .isVisible = IsNear(),
                                    .inAttackRange = canAttack,
                                    .layer = layer,
                                    .revealDelay = fogHelper ? revealTime * fogHelper->GetRevealDelay(node.pos) : 0,
                                    .revealTime = revealTime}));
  }
}

const AvEControllerView::ParticipantLookup& AvEControllerView::GetParticipantLookup() {
  _participantLookup.clear();
  for (const auto& [uid, participant] : store->InstanceData->participants) {
    // These pointers lead into the store's current instance, so the lookup is rebuilt on each
    // call. If participants share a position, the one visited last wins.
    _participantLookup[participant.pos] = &participant;
  }
  return _participantLookup;
}

void AvEControllerView::AddTravelers(ViewElement& travelers) const {
  for (const AvEStore::TravelerData& traveler : store->travelers) {
    travelers.Add(Element<AvETravelerView>(traveler.combatId, {.travelerData = traveler, .isVisible = IsNear()}));
  }
}

// ---- Selection and attack range

ElementPtr AvEControllerView::RenderSelectionOutline(const AvE::InstanceParticipantData* player) const {
  const auto& instance = store->InstanceData;
  const auto* node = AvEUtils::GetNode(std::as_const(*instance), store->SelectedNodeId);
  const auto* variation = node ? store->VariationAt(node->pos) : nullptr;
  if (!variation) return Group("SelectedHexOutline");
  const AvEUIConfig& config = AvEUIConfig::Instance();
  // Without a participant there is no position to measure from, so the selection counts as valid.
  // A cleared node is valid at any distance.
  const bool isValid =
      !player || AvEUtils::IsCleared(*node) || AvEUtils::IsNodeInRange(*instance, player->pos, node->pos);
  const engine::Vector3 position = variation->pos + config.GetNodeConfig(node->type).SelectionOffset;
  return Element<SelectionOutline>(
      "SelectedHexOutline",
      {.prefabPath = node->IsNormalCombat() ? "ui_selectionHex_01_pre" : "ui_selectionHex_07_pre",
       .getWorldPos = [position] { return position; },
       .color = isValid ? config.AttackValidColor : config.AttackInvalidColor},
      GOP().SetLocalScale(engine::Vector3(2)));
}

// A selected node that is cleared takes precedence and gets the ring in the color for moves,
// unless the style is Never. Otherwise the ring surrounds the player, but only with the style
// Always and away from the start node. In the remaining cases an empty group is returned.
ElementPtr AvEControllerView::RenderPlayerAttackRadius(const AvE::InstanceParticipantData& player) const {
  using Style = AvEStore::AttackRadiusStyle;
  const AvE::InstanceData& instance = *store->InstanceData;
  const auto* selected = AvEUtils::GetNode(instance, store->SelectedNodeId);
  if (selected && store->AttackRadiusStyle != Style::Never && AvEUtils::IsCleared(*selected)) {
    return RenderPlayerAttackRadius(selected->pos, AvEUIConfig::Instance().MoveColor);
  }
  const auto* start = AvEUtils::FindStartNode(instance);
  const bool isAtStart = start && start->pos == player.pos;
  if (store->AttackRadiusStyle != Style::Always || isAtStart) return Group("Empty");
  return RenderPlayerAttackRadius(player.pos, AvEUIConfig::Instance().PersistentRadiusColor);
}

ElementPtr AvEControllerView::RenderPlayerAttackRadius(HexPos posToUse, const engine::Color& colorToUse) {
  const engine::Vector3 position = AvEUtils::HexToWorld(posToUse);
  return Element<SelectionOutline>(
      "PlayerAttackRadius",
      {.prefabPath = "AvEAttackRing", .getWorldPos = [position] { return position; }, .color = colorToUse},
      GOP().SetLocalScale(engine::Vector3(AvEUIConfig::Instance().AttackRadiusScale)));
}
