/*
 * Builds the view of one map object and keeps it in step with its data. Render lays out named
 * elements, and the mounting and update steps then reach them by name to fill in numbers, colors
 * and riders. Tick picks which part of the model shows; it runs after mounting and each update,
 * and also on the time manager's ticks while a refresh time is set. Unmounting ends those ticks
 * and decides whether a camp goes out with an explosion.
 */
#include "client/world/map/objects/ObjectViewComponent.h"

#include "client/army/loot/LootCollectionComponent.h"
#include "client/army/loot/LootColorComponent.h"
#include "client/army/map/CommanderRider.h"
#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/fx/VFXManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/PlayerColorView.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;
using WorldShared::EntityData;
using WorldShared::EntityType;

namespace {

constexpr engine::Vector3 kHarvestBldgOffset{8.5f, 0, -5.5f};
constexpr engine::Vector3 kHarvestRallyTierIndicatorOffset{0, 0, -12};
constexpr const char* kSparkle = "vfx_sparkle_01_pre";
constexpr const char* kExplosion = "vfx_walker_explosion_pre";
constexpr float kExplosionSeconds = 5;
constexpr float kMinShownSeconds = 2;  // camps that were shown for a shorter time disappear without an explosion

bool IsControlPointOfOtherFaction(std::string_view configId) {
  return configId == BySide("npc_controlPoint_kovant_nue", "npc_controlPoint_tl_nue");
}

}  // namespace

ElementPtr ObjectViewComponent::Render() {
  auto root = GetComponentRoot();
  const Vector3 position = HexGrid::HexToWorld(props->data->pos);
  if (IsHarvestable()) {
    AddHarvestable(*root, position);
  } else {
    AddCamp(*root, position);
  }
  if (props->isChallengeActive) {
    root->Add(Prefab("SparkleFX", kSparkle, GOP().SetGlobalPosition(position), Flags::UsePooledPrefab));
  }
  return root;
}

// The tutorial's sacred site and the enemy control point are not camps, so they show no level. Beside the site, there
// is only a chest.
void ObjectViewComponent::AddCamp(ViewElement& root, const Vector3& position) const {
  const bool isSacredSite = props->data->configId == "npc_sacredSite_nue";
  if (!isSacredSite && !IsControlPointOfOtherFaction(props->data->configId)) {
    root.Add(
        Prefab("LevelIndicator", "pce_hexNPCLevel_pre", GOP().SetGlobalPosition(position), Flags::UsePooledPrefab));
  }
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(props->data->commanderId);
  // Without a commander there is neither a prefab nor a faction to choose the crate by. An empty
  // group then stands in under the name "Model", and dirt and crate are left out.
  if (!commander) {
    engine::log::Error("Failed to find commanderId={}", props->data->commanderId);
    root.Add(Group("Model"));
    return;
  }
  const std::string_view faction = commander->faction;
  root.Add(Prefab("Model", commander->worldPrefab,
                  GOP().SetGlobalPosition(position + WorldViewUtils::GetNPCModelOffset(faction)),
                  Flags::UsePooledPrefab));
  root.Add(RenderDirt(position));
  root.Add(Prefab("LootCrate", WorldViewUtils::GetNPCLootCratePrefab(faction), GOP().SetGlobalPosition(position),
                  Flags::UsePooledPrefab))
      ->Add(Bind("Camp", GOP().SetActive(!isSacredSite)));
}

void ObjectViewComponent::AddHarvestable(ViewElement& root, const Vector3& position) const {
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(props->data->configId);
  const std::string path = config ? WorldViewUtils::GetHarvestablePrefabPath(*config) : "";
  std::shared_ptr<EntityData> source;
  // This also fills source, which the check for the tier number below reads, so it has to come
  // first.
  const engine::Quaternion rotation = GetModelRotation(source);
  if (path.empty()) {
    engine::log::Error("No WM prefab found for harvestable id= {}", props->data->configId);
    root.Add(Group("Model"));
  } else {
    root.Add(
        Prefab("Model", path, GOP().SetGlobalPosition(position).SetGlobalRotation(rotation), Flags::UsePooledPrefab));
  }
  root.Add(RenderDirt(position));
  const auto owner = HexOwner();
  // A refreshTS that has passed still hides the loot; it has to be back at 0, and the owner of the
  // hex must have harvest data.
  if (owner && owner->harvestData && props->data->refreshTS == 0) {
    root.Add(Element<LootCollectionComponent>("LootUI", {.tier = props->tier, .entity = owner},
                                              GOP().SetGlobalPosition(position)));
  }
  // Harvestables from a sacred site show no tier. One whose source can't be found, or is of
  // another type, does.
  if (!source || source->type != EntityType::SacredSite) {
    // A missing config counts as not solo, so the number then moves by -12 along z as well.
    const bool isSolo = config && config->activity == WorldHarvestableActivity::SoloOnly;
    const Vector3 offset = isSolo ? Vector3(0) : kHarvestRallyTierIndicatorOffset;
    root.Add(Prefab("QuantityIndicator", "pce_hextier_pre", GOP().SetGlobalPosition(position + offset),
                    Flags::UsePooledPrefab));
  }
  if (owner && owner->type == EntityType::Army) AddTent(root, position, *owner);
}

// The name of the tent decides who colors it. An army without groupData gets
// "CommanderHarvestBldg", which tentColor refers to, so UpdateFromProps sets its color and rider.
// An army with groupData gets a PlayerColorView under another name, which takes the ids as props
// and colors itself.
void ObjectViewComponent::AddTent(ViewElement& root, const Vector3& position, const EntityData& army) const {
  const Vector3 tentPosition = position + kHarvestBldgOffset;
  if (!army.groupData) {
    root.Add(Prefab("CommanderHarvestBldg", WorldViewUtils::GetHarvestBuildingPrefab(army.faction),
                    GOP().SetGlobalPosition(tentPosition), Flags::UsePooledPrefab));
    return;
  }
  const auto& offerings = BalanceDataFacade::Instance().Section(&BalanceData::sacred_sites).HarvestablePrefabs;
  const std::string* offeringName = offerings.Find(LocalPlayerUtils::Faction());
  // There is no tent on the harvestable that the balance data lists for the local player's
  // faction. If the faction has no entry, the tent is shown.
  if (offeringName && *offeringName == props->data->configId) return;
  PlayerColorProperties owner;
  owner.uid = army.uid;
  owner.aid = army.aid;
  owner.SetGlobalPosition(tentPosition);
  root.Add(Element<PlayerColorView>("CommanderHarvestRallyBldg", WorldViewUtils::GetHarvestRallyPrefab(army.faction),
                                    std::move(owner), Flags::UsePooledPrefab));
}

ElementPtr ObjectViewComponent::RenderDirt(const Vector3& position) const {
  // A radius of 1 spans a hex and its six neighbors, hence the dirt for 1 + 6 = 7 hexes. Camps get
  // the small patch whatever their radius is.
  const bool isSmall = !IsHarvestable() || props->data->radius < 1;
  return Prefab("Dirt", isSmall ? "env_world_dirt_1hex_pre" : "env_world_dirt_7hex_pre",
                GOP().SetGlobalPosition(position), Flags::UsePooledPrefab);
}

// Harvestables that were spawned by a sacred site face the site.
engine::Quaternion ObjectViewComponent::GetModelRotation(std::shared_ptr<EntityData>& source) const {
  const auto& continent = (*continentContext)->continent();
  // The caller gets the source even when it isn't a sacred site and the model stays unrotated.
  source = props->data->sourceId.empty() ? nullptr : continent.TryGetEntity(props->data->sourceId);
  if (!source || source->type != EntityType::SacredSite) return engine::kNoRotation;
  // The direction runs from the object to the site: a site at x = 10 and an object at x = 4, with
  // equal z, give (6, 0, 0).
  return engine::LookRotation(HexGrid::HexToWorld(source->pos.next) - HexGrid::HexToWorld(props->data->pos));
}

// The owner is looked up anew on each call instead of being kept, so a tick notices when an army
// arrives or leaves. Callers must expect null.
std::shared_ptr<EntityData> ObjectViewComponent::HexOwner() const {
  return (*continentContext)->continent().GetOwnerAt(props->data->pos);
}

void ObjectViewComponent::ComponentDidMount() {
  mountTime = engine::time::Game();
  if (model) {
    // A model may lack some of these parts, which is why UpdateHarvestableVisualState tests each
    // one before using it.
    activeGO = Hux::Util::GetObjectExactMatch(model, "active");
    inactiveGO = Hux::Util::GetObjectExactMatch(model, "inactive");
    cooldownGO = Hux::Util::GetObjectExactMatch(model, "cooldown");
  }
  // The state is still None here, so this counts as a change and sets each part that was found,
  // however the pooled model was left. It must follow the lookups: an unchanged state is skipped
  // later, and the parts would keep their old look.
  UpdateHarvestableVisualState(HarvestableVisualState::Inactive);
  TryToSetNPCLootColor();
  UpdateFromProps();
}

void ObjectViewComponent::TryToSetNPCLootColor() {
  // Loot is stored by faction, and the crate shows what the local player's faction would get.
  // Without an entry its color is left alone.
  const auto* loot = props->data->lootData ? props->data->lootData->Find(LocalPlayerUtils::Faction()) : nullptr;
  if (lootColor && loot) lootColor->SetLoot(*loot);
}

void ObjectViewComponent::UpdateFromProps() {
  UpdateSparkle();
  if (model) {
    WorldObjectComponent::SetUp(*model, WorldObjectType::Object, props->data->oid);
    CommanderRider::SetRider(*model, props->data->commanderId);
  }
  const auto owner = HexOwner();
  const bool isHeldByArmy = owner && owner->type == EntityType::Army;
  if (tentColor && isHeldByArmy) {
    tentColor->SetState(owner->uid, owner->aid);
    CommanderRider::SetRider(tentColor->Owner(), owner->configId);
  }
  // Camps have no "QuantityIndicator" and harvestables no "LevelIndicator", so at least one of
  // these two calls is for an element that wasn't rendered.
  WorldViewUtils::SetNumber(quantityGO.Get(), props->tier);
  WorldViewUtils::SetNumber(levelGO.Get(), props->data->commanderLv);

  const Hux::Action<> tick(this, &ObjectViewComponent::Tick);
  // Removing the handler first keeps repeated updates from adding it twice, and ends the ticks
  // once refreshTS is back at 0.
  NoxTimeManager::Instance().OnHuxTick -= tick;
  if (props->data->refreshTS > 0) NoxTimeManager::Instance().OnHuxTick += tick;
  // Objects without a refresh time get no ticks, so this call is what brings their state up to
  // date.
  Tick();
}

// Shows the sparkle above the model during a challenge.
void ObjectViewComponent::UpdateSparkle() {
  if (sparkle) return sparkle->SetActive(props->isChallengeActive);
  if (!props->isChallengeActive || !model) return;
  const auto* prefab = BundleManager::Load<engine::SceneObject>(kSparkle);
  if (!prefab) engine::log::Error("{} not found", kSparkle);
  // If the prefab is missing, an empty object takes its place. The sparkle then counts as created,
  // and later updates neither load it nor log the error again.
  sparkle = prefab ? prefab->Instantiate(model->Parent()) : engine::SceneObject::Create("Sparkle", model->Parent());
  auto* renderer = prefab ? Hux::Util::FindComponent<engine::MeshRenderer>(model) : nullptr;
  // A model at height 1 with bounds 3 high gets its sparkle at height 4. Without a prefab or
  // renderer, the sparkle stays at the model's own position.
  sparkle->SetLocalPosition(model->LocalPosition() + Vector3(0, renderer ? renderer->WorldBounds().size.y : 0, 0));
}

void ObjectViewComponent::Tick() {
  // Cooldown takes priority over ownership. With a refreshTS of 500, a clock at 499 still gives
  // Cooldown, while at 500 the owner of the hex decides.
  if ((*continentContext)->clock().GetTime() < props->data->refreshTS) {
    return UpdateHarvestableVisualState(HarvestableVisualState::Cooldown);
  }
  UpdateHarvestableVisualState(HexOwner() ? HarvestableVisualState::Active : HarvestableVisualState::Inactive);
}

void ObjectViewComponent::UpdateHarvestableVisualState(HarvestableVisualState state) {
  // Ticks mostly repeat the current state, so this returns before touching the scene.
  if (!engine::SetIfChanged(harvestableVisualState, state)) return;
  if (inactiveGO) inactiveGO->SetActive(state == HarvestableVisualState::Inactive);
  if (activeGO) activeGO->SetActive(state == HarvestableVisualState::Active);
  if (cooldownGO) cooldownGO->SetActive(state == HarvestableVisualState::Cooldown);
}

void ObjectViewComponent::ComponentWillUnmount() {
  // The handler points to this component and must not outlive it.
  NoxTimeManager::Instance().OnHuxTick -= {this, &ObjectViewComponent::Tick};
  const auto& context = **continentContext;
  const WorldShared::ObjectData& object = *props->data;
  // Defeat is inferred: the camp has vanished from the continent's data before its time ran out.
  // With an expireTS of 900, a camp that is gone at 700 after 10 seconds on view explodes; one
  // gone at 900 has merely expired. A camp that only went out of view is still found by its oid
  // and gets no explosion.
  const bool isDefeated = !IsHarvestable() && engine::time::Game() - mountTime > kMinShownSeconds &&
                          context.clock().GetTime() < object.expireTS &&
                          // Otherwise the player has left the object's continent.
                          object.cid == context.continent().CID() && !context.continent().TryGetObjectData(object.oid);
  // The effect gets a position instead of the model as its anchor, since the view is about to go.
  if (isDefeated) WorldVFXUtils::FireAndForget(kExplosion, object.pos, kExplosionSeconds);
}
