// Tutorial actions on the world map.

#include "client/army/ArmyUtils.h"
#include "client/army/march/MarchActions.h"
#include "client/assets/BundleManager.h"
#include "client/fx/FadePrefabMaterialComponent.h"
#include "client/progression/levelups/WorldCombatRewardsManager.h"
#include "client/progression/tutorial/actions/StepPositions.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionManager.h"
#include "client/region/relocation/BaseMoveActions.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/world/WorldUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/SelectionActions.h"
#include "client/world/map/SelectionStore.h"
#include "client/world/sacred-sites/SacredSiteControllerNUE.h"
#include "engine/core/Enum.h"
#include "engine/core/RecordReader.h"
#include "engine/scene/World.h"

using ReactiveViewLayer::Dispatcher;
using WorldShared::HexUtils;
using enum HexDir;

// ---- Positions

// Moves one hex at a time, since `OffsetPos` does not follow a straight line over several hexes.
HexPos StepPositions::Walk(HexPos from, Path path) {
  // The legs are walked in the order given: {NorthEast, 3} and then {East, 1} makes four moves of
  // one hex. An empty path, or a leg of zero steps, leaves the position as it is.
  for (const auto& [direction, steps] : path) {
    for (int i = 0; i < steps; ++i) from = HexUtils::OffsetPos(from, direction, 1);
  }
  return from;
}

// Starts from the base's pos.next. The result is empty when there is no context or no home base,
// so callers must test it; a result that holds a value also proves that store.context is set.
std::optional<HexPos> StepPositions::FromHome(const NUEStore& store, Path path) {
  const auto home = store.context ? store.context->GetHomeBaseEntity() : nullptr;
  return home ? std::optional(Walk(home->pos.next, path)) : std::nullopt;
}

// The site has a position in the scene and not a hex, so it is converted before the walk. The
// result is empty while the store's state has no cached controller.
std::optional<HexPos> StepPositions::FromSacredSite(const NUEStore& store, Path path) {
  const auto site = store.GetState()->cachedSSController;
  return site ? std::optional(Walk(HexGrid::WorldToHex(site->Owner().Position()), path)) : std::nullopt;
}

// The index counts from 0. The result is null when there is no region, no roost controller or no
// roost with that index, and callers must test for it. With three roosts, 0 to 2 are accepted,
// while -1 and 3 give null.
SkyreaverRoostBehaviour* StepPositions::FindRoost(int index) {
  const auto* region = RegionManager::Instance();
  const auto* roosts = region ? region->SkyreaverRoostController() : nullptr;
  if (!roosts || index < 0 || index >= std::ssize(roosts->Roosts)) return nullptr;
  return roosts->Roosts[index].Get();
}

// Clears no list itself. It passes the current progress record back through WithRecord, so what
// becomes visible again depends on what WithRecord resets.
void StepPositions::ShowHiddenCommanders(NUEStore& store) {
  store.SetState(store.GetState()->WithRecord(store.GetState()->nueData));
}

// ---- Marches

static void AssembleAndSendArmy(const StepCall& call) {
  // The army is sent to the hex selected at this moment, so the step that selects the target has
  // to come first.
  Dispatcher::Dispatch(MarchBuilder::AssembleAndSendArmy{call.value, std::string(ArmyUtils::DefaultArmyId),
                                                         SelectionStore::Instance().GetState()->SelectedHexPos});
}

static void TryToBuildMarch(const StepCall& call) {
  const HexPos hex = SelectionStore::Instance().GetState()->SelectedHexPos;
  // Without a context, or with nothing on the hex, the object is null and the march is built as an
  // Attack.
  const auto object = call.store.context ? call.store.context->continent().GetObjectAt(hex) : nullptr;
  const bool isHarvestable = object && object->type == WorldShared::ObjectType::Harvestable;
  // The target type is StartHarvestRally in both cases; only the last argument differs, being the
  // harvestable's config id or Attack.
  Dispatcher::Dispatch(MarchBuilder::TryToBuildMarch(hex, HexPos::Invalid, ArmySelect::TargetType::StartHarvestRally,
                                                     isHarvestable ? object->configId : "Attack"));
}

// ---- Visible armies

static void Hide(NUEStore& store, const std::vector<std::string>& commanderIds) {
  // Works on a copy and then sets a new state. Commanders hidden earlier stay hidden, since the
  // new ids are appended to theirs. Duplicates are not removed.
  std::vector<std::string> hiddenIds = store.GetState()->hiddenCommanders;
  hiddenIds.insert(hiddenIds.end(), commanderIds.begin(), commanderIds.end());
  store.SetState(store.GetState()->WithHiddenCommanders(std::move(hiddenIds)));
}

// Takes the config ids of the armies present when the step runs, without a filter by owner. The
// ids are not collected again for armies that appear later.
static void HideTravelingCommanders(const StepCall& call) {
  if (!call.store.context) return;
  std::vector<std::string> commanderIds;
  for (const auto& army : call.store.context->GetEntitiesOfType(WorldShared::EntityType::Army)) {
    commanderIds.push_back(army->configId);
  }
  Hide(call.store, commanderIds);
}

// Shows an enemy army that flies past. It is only displayed, and does nothing.
static void ShowFlyingArmy(NUEStore& store, HexPos from, HexPos to, std::int64_t duration, std::int64_t expiresAfter) {
  // The context must not be null here. Both callers ensure this, because FromHome gives them a
  // position only if there is a context.
  const std::int64_t now = store.context->clock().GetTimeMS();
  auto army = std::make_shared<WorldShared::EntityData>();
  army->type = WorldShared::EntityType::Army;
  army->cid = "nue";
  army->uid = LocalPlayerUtils::uid();
  army->eid = "FakeNUEEntity";
  // Kovant comes first here but second in PreloadSacredSite, so the army belongs to the opposite
  // side from the assets loaded there. The config id in the next line must keep the same order.
  army->faction = BySide(WorldShared::EntityFaction::Kovant, WorldShared::EntityFaction::Tehlani);
  army->configId = BySide("military_01", "warrior_01");
  // The army leaves the first hex now and reaches the second after the duration. Times are in
  // milliseconds, so 15000 makes a flight of 15 seconds.
  army->pos = {from, to, now, now + duration};
  store.SetState(store.GetState()->WithEntity(std::move(army), expiresAfter));
}

// The flight ends at the hex reached by 3 steps northeast and 1 east from the base. It starts 8
// steps northeast and 8 east of that hex, so the army covers 16 steps towards the base.
static void ShowNPCFlyin(const StepCall& call) {
  const auto posNearHome = StepPositions::FromHome(call.store, {{NorthEast, 3}, {East, 1}});
  if (posNearHome)
    ShowFlyingArmy(call.store, StepPositions::Walk(*posNearHome, {{NorthEast, 8}, {East, 8}}), *posNearHome,
                   /*duration=*/15000, /*expiresAfter=*/0);
}

// Starts from the hex where ShowNPCFlyin ends, so the two steps join into one visit; a change to
// one path needs the same change in the other. The army then covers 7 + 13 = 20 steps, and its
// expiry equals the flight time of 20000 ms.
static void ShowNPCFlyAway(const StepCall& call) {
  const auto posNearHome = StepPositions::FromHome(call.store, {{NorthEast, 3}, {East, 1}});
  if (posNearHome)
    ShowFlyingArmy(call.store, *posNearHome, StepPositions::Walk(*posNearHome, {{NorthEast, 7}, {East, 13}}),
                   /*duration=*/20000, /*expiresAfter=*/20000);
}

// ---- Moving the base

static bool CanPlaceBaseAt(const NUEStore& store, const std::shared_ptr<WorldShared::EntityData>& base, HexPos hex) {
  // The pointers are tested first because the call dereferences both. A missing context or base
  // therefore counts as a hex that cannot be used.
  return store.context && base && WorldShared::WorldUtils::CanPlaceBaseAtHex(*store.context, *base, hex);
}

static void TeleportBaseToBaseMoveHex(const StepCall& call) {
  // Copied before the dispatches below, so that ending the base move cannot change the hex in use.
  const HexPos hex = BaseMoveStore::Instance().GetState()->BaseMoveHex;
  // If the base cannot go there, the player is led to the alliance leader instead. Nothing is
  // dispatched in that case, so the selection and the base move stay as they are.
  if (!CanPlaceBaseAt(call.store, WorldManager::HomeBaseEntity(), hex)) return LeadToAllianceLeader();
  Dispatcher::Dispatch(MoveBaseToHex{hex, 0});
  Dispatcher::Dispatch(ClearSelectionAction{});
  Dispatcher::Dispatch(StopBaseMove{});
}

static void TeleportBase(const StepCall& call) {
  const auto hex = StepPositions::FromHome(call.store, {{East, 14}, {NorthEast, 2}});
  if (hex) Dispatcher::Dispatch(MoveBaseToHex{*hex, 0});
}

static void TeleportBaseBack(const StepCall& call) {
  // Not the exact reverse of TeleportBase. The 2 steps southwest cancel its 2 northeast, but 12
  // west against 14 east leaves the base 2 hexes east of where it first stood.
  const auto hex = StepPositions::FromHome(call.store, {{West, 12}, {SouthWest, 2}});
  // The order of the tests matters: a hex exists only if the context does, so the context is
  // dereferenced only after the hex has been checked.
  if (!hex || !CanPlaceBaseAt(call.store, call.store.context->GetHomeBaseEntity(), *hex)) {
    return engine::log::Error("TeleportBaseBack failed -- probably skipped the first teleport");
  }
  Dispatcher::Dispatch(MoveBaseToHex{*hex, 0});
}

// ---- Rewards, the sacred site and the base

static void SpawnWMDoobers(const StepCall& call) {
  CombatDisplayRewards rewards;
  rewards.rewards = RedeemerObject::FromRedeemerString(call.value);
  const auto hex = StepPositions::BossPosition(call.store);
  // Rewards appear at a world position, so the hex is converted. Without a boss position nothing
  // is spawned.
  if (hex) WorldCombatRewardsManager::SpawnCombatDoobers(HexGrid::HexToWorld(*hex), rewards);
}

static void SetSacredSiteState(const StepCall& call) {
  // The value must be the name of a VisualState. An unknown name throws a RecordError and is not
  // skipped, unlike failed steps such as TeleportBaseBack, which only log.
  const auto state = engine::ParseEnum<SacredSiteControllerBase::VisualState>(call.value);
  if (!state) throw engine::RecordError("Unknown state of a sacred site");
  call.store.SetSacredSiteState(*state);
}

// Does nothing when the scene holds no controller of this kind.
static void EnableScorchedEarth(const StepCall&) {
  if (auto* site = engine::World::Instance().FindComponent<SacredSiteControllerNUE>()) site->EnableScorchedEarth(true);
}

static void PreloadSacredSite(const StepCall&) {
  const std::string faction = BySide("pce_tl_", "pce_kovant_");
  // One asset is shared and two take the faction prefix, as in pce_tl_sacredSite_med_01_pre. The
  // first entry is spelled out as a std::string because the elements of a braced list in a
  // range-for must all have one type.
  for (const std::string& address :
       {std::string("pce_sacredSite_med_01_pre"), faction + "sacredSite_med_01_pre", faction + "ss_fake_harvest"}) {
    BundleManager::LoadAsync<engine::SceneObject>(address, {});
  }
}

static void FadeOutHomeBase(const StepCall& call) {
  const auto home = call.store.context ? call.store.context->GetHomeBaseEntity() : nullptr;
  // Kept outside the lookup so that the error below can print it. It is blank when there is no
  // base, which tells that case apart from a base whose model is not in the scene.
  const std::string eid = home ? home->eid : "";
  engine::SceneObject* model = home ? engine::World::Instance().Find(eid) : nullptr;
  if (!model) return engine::log::Error("Cannot find homebase prefab with eid: {}", eid);
  model->Add<FadePrefabMaterialComponent>()->StartFadeOut(1, 0);
}

StepTable MapActions() {
  // Shared by both Show keywords. HideTravelingCommanders and HideWMCommanders add to one list, so
  // either Show keyword acts on what both have hidden.
  static const auto showAll = [](const StepCall& call) { StepPositions::ShowHiddenCommanders(call.store); };
  static const StepAction actions[] = {
      {"ClearWMSelection", 0, 0, [](const StepCall&) { Dispatcher::Dispatch(ClearSelectionAction{}); }},
      {"AssembleAndSendArmy", 1, 1, AssembleAndSendArmy},
      {"TryToBuildMarch", 0, 0, TryToBuildMarch},
      {"HideTravelingCommanders", 0, 0, HideTravelingCommanders},
      {"HideWMCommanders", 1, StepAction::kUnlimited, [](const StepCall& call) { Hide(call.store, call.parts); }},
      {"ShowTravelingCommanders", 0, 0, showAll},
      {"ShowWMCommanders", 0, 0, showAll},
      {"ShowNPCFlyin", 0, 0, ShowNPCFlyin},
      {"ShowNPCFlyAway", 0, 0, ShowNPCFlyAway},
      {"TeleportBaseToBaseMoveHex", 0, 0, TeleportBaseToBaseMoveHex},
      {"TeleportBase", 0, 0, TeleportBase},
      {"TeleportBaseBack", 0, 0, TeleportBaseBack},
      {"SpawnWMDoobers", 1, 1, SpawnWMDoobers},
      {"SetSacredSiteState", 1, 1, SetSacredSiteState},
      {"EnableScorchedEarth", 0, 0, EnableScorchedEarth},
      {"PreloadSacredSite", 0, 0, PreloadSacredSite},
      {"FadeOutHomeBase", 0, 0, FadeOutHomeBase},
  };
  return actions;
}
