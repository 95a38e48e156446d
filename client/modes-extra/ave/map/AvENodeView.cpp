/*
 * Builds one island of the map as a tree of prefabs and then adjusts the objects created from it.
 * Render picks the prefabs from the node's status and type. After mounting and after later
 * updates, UpdateFromProps puts tap targets, materials, vine data, animation speed and sound on
 * those objects. OnUpdate then moves the island with each tick of the time manager and stretches
 * its vines to the ends that UpdateVineEnds stored. variation_ links the two halves: Render copies
 * it from the store, and OnUpdate uses it to place the island.
 */
#include "client/modes-extra/ave/map/AvENodeView.h"

#include <vector>

#include "client/core/runtime/Util.h"
#include "client/fx/AudioManager.h"
#include "client/fx/VFXBobController.h"
#include "client/fx/VFXManager.h"
#include "client/modes-extra/ave/map/AvEMaterialPicker.h"
#include "client/modes-extra/ave/map/AvEParticipantView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/world/HexUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Layers.h"

using AvE::NodeStatus;
using AvE::NodeType;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;
using WorldShared::HexUtils;

namespace {

// kVineIds and vines_ are indexed by the value of the direction, not by its place in this list, so
// the values must stay within 0 to 5.
constexpr std::array kDirections{HexDir::NorthWest, HexDir::NorthEast, HexDir::East,
                                 HexDir::SouthEast, HexDir::SouthWest, HexDir::West};
constexpr std::array kVineIds{"0", "1", "2", "3", "4", "5"};  // names of the vine objects, by direction

// One bit per direction; the shift binds tighter than the &. A mask of 5 (binary 101) has vines in
// the directions with values 0 and 2.
bool HasVine(const AvE::NodeData& node, HexDir direction) { return node.adjMask >> static_cast<int>(direction) & 1; }

// Of two opposite directions exactly one is western. AddVines relies on this so that two neighbors
// don't both draw the vine between them.
bool IsWestern(HexDir direction) {
  return direction == HexDir::NorthWest || direction == HexDir::SouthWest || direction == HexDir::West;
}

void SetAnimationSpeed(engine::Animator* anim, const AvE::NodeData& node) {
  if (anim) anim->speed = node.status == NodeStatus::Actionable ? 1 : AvEUIConfig::Instance().NPCPartialAnimSpeed;
}

}  // namespace

// ---- Rendering

int AvENodeView::GetLayer() const {
  static const int worldLayer = engine::layers::Find("World");
  // During a capture the caller's layer wins, whether or not the island is visible.
  if (AvEStore::Instance().GetState()->renderState == AvEStore::RenderState::Capture) return props->layer;
  return props->isVisible ? worldLayer : engine::layers::kDefault;
}

ElementPtr AvENodeView::Render() {
  const AvE::NodeData& node = *props->node;
  // Without a variation in the store, the previous one stays. This must come before the island and
  // its outline are added, because both take rotation and scale from it.
  if (const auto* variation = AvEStore::Instance().GetState()->VariationAt(node.pos)) variation_ = *variation;
  auto root = GetComponentRoot();
  root->Add(Prefab("Island", AvEUtils::GetIslandPrefab(node),
                   GOP().SetLocalRotation(variation_.rotation).SetLocalScale(variation_.scale).SetLayer(GetLayer())));
  if (props->inAttackRange) AddAttackTarget(*root);
  if (node.type != NodeType::Empty) {
    const auto state = AvEStore::Instance().GetState();
    if (state->VineStyle != AvEStore::VineStyle::None) AddVines(*root);
    const NodeStatus status = AvEUtils::GetNodeStatus(node);
    // A cleared normal combat gets no model at all, while other cleared islands keep theirs in its
    // destroyed form. With the remaining statuses only the island, its vines and a possible tent
    // or attack marker are shown.
    if (status == NodeStatus::Revealed || status == NodeStatus::Actionable) {
      root->Add(Model("Model", /*isActive=*/true));
      const bool isOutlined = state->AttackTargetStyle == AvEStore::AttackTargetStyle::Outline;
      // A second copy of the model, which OnModelOutline turns into a plain outline once it is
      // created.
      if (props->inAttackRange && isOutlined) root->Add(Model("ModelOutline", /*isActive=*/true));
    } else if (status == NodeStatus::Cleared && !node.IsNormalCombat()) {
      root->Add(Model("Model", /*isActive=*/false));
    }
  }
  // The prefix "Tent of" keeps small uids apart from the names of vines.
  if (props->participantData && node.type != NodeType::Boss) {
    root->Add(
        Element<AvEParticipantView>("Tent of " + std::to_string(props->participantData->uid),
                                    {.node = props->node, .uid = props->participantData->uid, .layer = GetLayer()}));
  }
  return root;
}

void AvENodeView::AddAttackTarget(ViewElement& root) const {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const AvE::NodeData& node = *props->node;
  const auto style = AvEStore::Instance().GetState()->AttackTargetStyle;
  if (style == AvEStore::AttackTargetStyle::Reticle) {
    root.Add(Prefab("Reticle", "AvEReticle",
                    GOP()
                        .SetLocalPosition(config.ReticleOffset)
                        .SetLocalScale(config.GetNodeConfig(node.type).ReticleScale)
                        .SetLayer(GetLayer())));
  } else if (style == AvEStore::AttackTargetStyle::Outline) {
    // Same prefab, rotation and scale as the island itself, so that the outline lies exactly
    // around it.
    root.Add(Prefab("IslandOutline", AvEUtils::GetIslandPrefab(node),
                    GOP().SetLocalRotation(variation_.rotation).SetLocalScale(variation_.scale)));
    root.Add(Prefab("GlowVFX", node.IsNormalCombat() ? "AvEGlowVFX" : "AvEGlowVFX_Large",
                    GOP().SetLocalPosition(config.GlowOffset)));
  }
}

// Of two connected islands, the western one has the vine. A vine into a gap of the map belongs to the island it starts
// from.
void AvENodeView::AddVines(ViewElement& root) const {
  const AvE::NodeData& node = *props->node;
  for (const HexDir direction : kDirections) {
    if (!HasVine(node, direction)) continue;
    // If B lies east of A and both masks have the bit, A adds its East vine and B skips its West
    // one. With no node to the west, B has to add the vine itself or it would be missing.
    if (IsWestern(direction) && props->instanceData->NodeAt(HexUtils::GetHexCorner(node.pos, direction))) continue;
    // UpdateVineEnds looks the object up under this same id.
    root.Add(Prefab(kVineIds[static_cast<std::size_t>(direction)], "env_ave_sky_vine_01_pre",
                    GOP().SetLayer(GetLayer()), Flags::RequiresReference));
  }
}

ElementPtr AvENodeView::Model(const char* id, bool isActive) const {
  const AvE::NodeData& node = *props->node;
  // The string_view makes this compare the text, not the pointers.
  const bool isOutline = id != std::string_view("Model");
  const std::string prefab = AvEUtils::GetNodePrefab(props->instanceData->aveConfigId, node);
  // The empty group keeps a child with this id in the tree even though there is nothing to show.
  if (prefab.empty()) return Group(id);
  ElementPtr model = Prefab(id, prefab, isOutline ? GOP() : GOP().SetLayer(GetLayer()));
  // Only the special islands below have parts that are switched by state.
  if (node.type == NodeType::Empty || node.IsNormalCombat()) return model;

  const NodeStatus status = AvEUtils::GetNodeStatus(node);
  // All bits are set, so that the check isn't limited to certain reward types.
  constexpr std::int32_t kAllRewardTypes = ~0;
  const auto hasUnclaimedRewards = [&] {
    return AvEUtils::HasRewards(node, kAllRewardTypes) || AvEUtils::HasRewardOptions(node);
  };
  // A crate shows its reward until it is cleared, and after that only while something is left to
  // claim. A participant on the island hides it in both cases. The rewards are only looked up for
  // cleared crates.
  const bool hasReward = node.type == NodeType::SupplyCrate && !props->participantData &&
                         (status != NodeStatus::Cleared || hasUnclaimedRewards());
  model->Add(BindOptional("actionable", GOP().SetActive(status == NodeStatus::Actionable)));
  model->Add(BindOptional("reward", GOP().SetActive(hasReward)));
  // Render passes false for a cleared island, which turns "active" off and both "destroyed" parts
  // on.
  model->Add(BindOptional("active", GOP().SetActive(isActive)));
  model->Add(BindOptional("destroyed", GOP().SetActive(!isActive)));
  model->Add(BindOptional("destroyed_persistent", GOP().SetActive(!isActive)));
  if (node.type == NodeType::MiniBoss) AddMiniBossUnits(*model);
  return model;
}

void AvENodeView::AddMiniBossUnits(ViewElement& model) const {
  const AvE::NodeData& node = *props->node;
  // The armies fall in order, so the index of the first one still standing is also the number
  // defeated: index 1 means that only army 0 is shown as destroyed. A cleared node has none
  // standing, so there the length of the list is used.
  const int defeated =
      AvEUtils::IsCleared(node) ? static_cast<int>(node.npcData.size()) : AvEUtils::GetFirstNonClearedNPCIndex(node);
  constexpr std::array<std::array<const char*, 2>, 3> kUnits{
      {{"CombatUnit_A", "ChildA"}, {"CombatUnit_B", "ChildB"}, {"CombatUnit_C", "ChildC"}}};
  for (int i = 0; i < 3; ++i) {
    const auto& [unit, id] = kUnits[i];
    // The army is still created in this place, but its model is inactive.
    const bool isTaken = i == 1 && props->participantData;  // the participant's tent stands in this place
    model.Add(Bind(unit))
        ->Add(Element<AvEMiniBossChildView>(id, {.node = props->node,
                                                 .revealDelay = props->revealDelay,
                                                 .revealTime = props->revealTime,
                                                 .isVisible = !isTaken,
                                                 .defeated = defeated > i}));
  }
}

// ---- Updates after rendering

void AvENodeView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnUpdate, &AvENodeView::OnUpdate);
  UpdateFromProps();
}

// The order matters: UpdateVineMats and OnUpdate both work on the vine objects that UpdateVineEnds
// has just stored. The final OnUpdate puts everything in place at once instead of at the next
// tick.
void AvENodeView::UpdateFromProps() {
  ShowCleared();
  MarkAsNode(modelGO);
  MarkAsNode(islandGO);
  UpdateMats(islandGO);
  UpdateMats(modelGO);
  UpdateVineEnds();
  UpdateVineMats();
  UpdateAnims();
  UpdateAudio();
  OnUpdate();
}

// Plays the effect once, when a node that this view already showed turns to Cleared. If the view
// is new or has switched to another node or instance, an island that was cleared before stays
// quiet.
void AvENodeView::ShowCleared() {
  const AvE::NodeData& node = *props->node;
  const bool isSameNode = shownNode_ == node.nodeId && shownInstance_ == props->instanceData->_id;
  const bool wasJustCleared = isSameNode && shownStatus_ != NodeStatus::Cleared && node.status == NodeStatus::Cleared;
  // Recorded before the early return, so that every call leaves the current state for the next
  // comparison.
  shownInstance_ = props->instanceData->_id;
  shownNode_ = node.nodeId;
  shownStatus_ = node.status;
  if (!wasJustCleared) return;
  const bool isTower = node.type == NodeType::Tower;
  const float effectLifetime = isTower ? 8 : 3;  // seconds
  WorldVFXUtils::FireAndForget(isTower ? "vfx_AvE_fogClearTower_pre" : "vfx_AvE_fogClear_pre",
                               AvEUtils::HexToWorld(node.pos), effectLifetime);
  // Cleared islands of other types get the effect without a sound.
  if (isTower) {
    WylGameplay::AudioManager::Play("ui_ave_fog_clear_watchtower");
  } else if (node.IsNormalCombat()) {
    WylGameplay::AudioManager::Play("ui_ave_fog_clear_combat");
  } else if (node.type == NodeType::Boss) {
    WylGameplay::AudioManager::Play("ui_ave_elite_defeated");
  }
}

void AvENodeView::UpdateMats(const Ref<SceneObject>& object) {
  // Shared by all views, so nothing called in the loop may lead back into this method.
  static std::vector<AvEMaterialPicker*> sPickerList;  // reused to save allocations
  Hux::Util::FindAllComponents(object, sPickerList);
  for (AvEMaterialPicker* picker : sPickerList)
    picker->UpdateState(*props->node, props->revealDelay, props->revealTime);
}

// Stores where each vine leads. This stays valid until the next render, because islands appear or vanish only then.
void AvENodeView::UpdateVineEnds() {
  // All six entries are rewritten, so no vine from an earlier render is left behind. Directions
  // without a vine get a null object, which the later loops skip.
  const auto state = AvEStore::Instance().GetState();
  for (const HexDir direction : kDirections) {
    const auto index = static_cast<std::size_t>(direction);
    const HexPos pos = HexUtils::GetHexCorner(props->node->pos, direction);
    // An island's own position comes from its variation. A gap has none, so the vine ends at the
    // plain position of the hex and stays still.
    const auto* island = state->VariationAt(pos);
    const auto* node = props->instanceData->NodeAt(pos);
    vines_[index] = {.object = dynamic_cast<SceneObject*>(refs.TryGetRef(kVineIds[index])),
                     .target = island ? island->pos : AvEUtils::HexToWorld(pos),
                     .temporalOffset = island ? island->TemporalOffset : 0,
                     .bobs = island != nullptr,
                     .isTower = node && node->type == NodeType::Tower};
  }
}

// A vine takes its look from the end with the lower status.
void AvENodeView::UpdateVineMats() {
  for (const HexDir direction : kDirections) {
    const auto& vine = vines_[static_cast<std::size_t>(direction)].object;
    if (!vine) continue;
    auto* picker = vine->Get<AvEMaterialPicker>();
    if (!picker) {
      // One faulty prefab is reported and skipped, so that the other vines still get their
      // materials.
      engine::log::Error("Vine prefab {} has no AvEMaterialPicker", vine->Path());
      continue;
    }
    const auto* neighbor = props->instanceData->NodeAt(HexUtils::GetHexCorner(props->node->pos, direction));
    if (!neighbor) {
      // A gap has no node whose status could be compared.
      picker->UpdateState(AvEMaterialPicker::State::Obscured);
    } else {
      // This depends on the order in which the NodeStatus values are declared. On a tie the
      // island's own node is used.
      picker->UpdateState(neighbor->status < props->node->status ? *neighbor : *props->node, props->revealDelay,
                          props->revealTime);
    }
  }
}

void AvENodeView::UpdateAnims() { SetAnimationSpeed(anim.Get(), *props->node); }

void AvENodeView::UpdateAudio() {
  // The setting is read only here, so a change to it reaches a crate with the next update of its
  // props.
  if (props->node->type != NodeType::SupplyCrate) return;
  if (auto* sound = Hux::Util::FindComponent<engine::AudioSource>(refGameObject)) {
    sound->SetEnabled(SettingsUtils::IsSoundFXEnabled());
  }
}

// ---- Each frame

void AvENodeView::OnUpdate() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  // This has to run first, because the rotation read below and the start of the vines must belong
  // to the same frame.
  const Vector3 position = AvEUtils::UpdateNodePositionAndRotation(variation_, *refGameObject, /*isTower=*/false);
  // Undoes the island's rotation for its vines. The local rotation is enough, because no object above the island is
  // rotated.
  const engine::Quaternion inverseRotation = glm::conjugate(refGameObject->LocalRotation());
  for (const Vine& vine : vines_) {
    SceneObject* object = vine.object.Get();
    if (!object) continue;
    Vector3 target = vine.target;
    if (vine.bobs) {
      // Uses the neighbor's own time offset, so that the end of the vine follows the neighbor's
      // bobbing and not this island's.
      target += VFXBobController::CalcOffset(config.IslandBobPeriod, config.IslandBobMagnitude, vine.temporalOffset);
    }
    if (vine.isTower) {
      // Pulls the end back from the tower's center toward this island, horizontally only. With
      // this island at x = 0, the tower at x = 10 and an anchor offset of 2, the vine ends at x =
      // 8.
      const Vector3 toNode(position.x - target.x, 0, position.z - target.z);
      target += glm::normalize(toNode) * config.VineAnchorOffsetForTower;
      target.y += config.VineHeightOffsetForTower;
    }
    const Vector3 offset = target - position;
    const Vector3& scale = config.VineScale;
    // Only the length along z follows the distance: a z scale of 0.5 and a distance of 8 give 4.
    // The rotation below points that axis at the target.
    object->SetLocalScale({scale.x, scale.y, scale.z * glm::length(offset)});
    // The vine is a child of the rotated island, so the inverse rotation keeps this offset
    // pointing straight up in the world.
    object->SetLocalPosition(inverseRotation * Vector3(0, config.VineHeightOffset, 0));
    object->SetLocalRotation(inverseRotation * engine::LookRotation(offset));
  }
}

// ---- Newly created objects

// Makes a tap on the object select this island.
void AvENodeView::MarkAsNode(const Ref<SceneObject>& object) const {
  // The object may be null, for instance when the status allows no model.
  if (object) WorldObjectComponent::SetUp(*object, WorldObjectType::AvENode, std::to_string(props->node->nodeId));
}

void AvENodeView::OnModel(SceneObject* object) {
  // Animators on inactive children count too. When the model goes away this becomes null, which
  // SetAnimationSpeed accepts.
  anim = object ? object->GetInChildren<engine::Animator>(engine::Inactive::Included) : nullptr;
}

static void ApplyOutlineMaterial(const Ref<SceneObject>& object) {
  const auto& material = AvEUIConfig::Instance().OutlineMaterial;
  for (auto* renderer : Hux::Util::FindAllComponents<engine::Renderer>(object)) {
    if (dynamic_cast<engine::ParticleSystem*>(renderer)) continue;
    // The list keeps its length, so a renderer with three materials gets the outline material
    // three times and no part keeps its old look.
    renderer->SetSharedMaterials(std::vector(renderer->SharedMaterials().size(), material));
  }
  // The copy is only for show; without this its colliders would overlap those of the real object.
  for (auto* collider : Hux::Util::FindAllComponents<engine::Collider>(object)) collider->SetEnabled(false);
}

void AvENodeView::OnIslandOutline(SceneObject* object) { ApplyOutlineMaterial(object); }

void AvENodeView::OnModelOutline(SceneObject* object) {
  ApplyOutlineMaterial(object);
  for (auto* renderer : Hux::Util::FindAllComponents<engine::Renderer>(object)) {
    // Parts with this tag are left out of the outline altogether.
    if (renderer->Owner().tag == "WMDirt") renderer->SetEnabled(false);
  }
}

// ---- One of three armies

const char* AvEMiniBossChildView::GetPrefab() const {
  static constexpr const char* kKovantActive = "pce_AvE_kovant_miniBossCombat_01_pre";
  static constexpr const char* kTehlaniActive = "pce_AvE_tehlani_miniBossCombat_01_pre";
  static constexpr const char* kKovantDefeated = "pce_AvE_kovant_miniBossCombat_destroyed_01_pre";
  static constexpr const char* kTehlaniDefeated = "pce_AvE_tehlani_miniBossCombat_destroyed_01_pre";
  // The side is that of the node's faction, not of the player.
  if (PlayerFaction::IsTehlani(AvEUtils::GetFactionForNode(*props->node))) {
    return props->defeated ? kTehlaniDefeated : kTehlaniActive;
  }
  return props->defeated ? kKovantDefeated : kKovantActive;
}

ElementPtr AvEMiniBossChildView::Render() {
  auto root = GetComponentRoot();
  root->Add(Prefab("Model", GetPrefab(), GOP().SetActive(props->isVisible), Flags::UsePooledPrefab));
  return root;
}

void AvEMiniBossChildView::UpdateFromProps() {
  // There is nothing to set up while the model doesn't exist.
  if (!modelGO) return;
  const AvE::NodeData& node = *props->node;
  WorldObjectComponent::SetUp(*modelGO, WorldObjectType::AvENode, std::to_string(node.nodeId));
  if (auto* picker = modelGO->Get<AvEMaterialPicker>()) {
    picker->UpdateState(node, props->revealDelay, props->revealTime);
  } else {
    engine::log::Error("Prefab {} has no AvEMaterialPicker", GetPrefab());
  }
  // The parent view sets the speed of just one animator, so each army takes care of its own.
  SetAnimationSpeed(modelGO->GetInChildren<engine::Animator>(engine::Inactive::Included), node);
}
