/*
 * Turns search results into cards for raiders, harvesting players, player bases and outposts. Each
 * Render deals first with a missing target, or with stealing that is still locked, through
 * RenderNoTarget; then it fills a Card and passes it to RenderCard. Some parts follow later: a
 * raider's rider and crate are set on the mounted objects, and a base's loot arrives in a callback
 * that marks the view dirty. Without a continent, raiders and harvesting players get a reduced
 * card, while bases and outposts count as not found.
 */
#include "client/world/finder/CombatTargetViews.h"

#include <algorithm>

#include "client/army/harvest/HarvestableGridView.h"
#include "client/army/loot/LootCollectionComponent.h"
#include "client/army/map/CommanderRider.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/map/objects/WorldViewUtils.h"

namespace Finder {

using engine::Vector3;
using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using WorldShared::EntityUtils;

// Positions are set outside a model's own scale, so an offset in model units has to be multiplied
// by this as well.
static constexpr float kModelScale = 11;

// The result may be null. Callers test it or pass it to IconOf, which turns null into an empty
// path.
static const CommanderConfig* GetCommanderRow(const std::string& commanderId) {
  return WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
}

static std::string IconOf(const CommanderConfig* commander) {
  return commander ? UIUtils::GetUITexturePath(commander->radialSpriteName) : "";
}

// Returns a model, tilted as the map's camera would show it.
static ElementPtr MapModel(const char* id, const std::string& path, float scale, const Vector3& position = Vector3(0),
                           float pitch = -45) {
  return ViewContext::Prefab(id, path,
                             ViewContext::GOP()
                                 .SetLocalPosition(position)
                                 .SetLocalRotation(engine::FromEuler({pitch, 0, 0}))
                                 .SetLocalScale(Vector3(scale)));
}

static std::string StealingLockedText() {
  return Localizer::Substitute("ID_UI_FINDER_STEAL_TARGET_LOCKED", "level",
                               BalanceDataFacade::Instance().global_values().MinLevelForStealFinder);
}

// ---- Raiders

ElementPtr FinderPatrolTargetView::Render() {
  const auto& found = props->targetInfo;
  if (!found || !found->objectData) return RenderNoTarget(kEnemy, "ID_UI_FIGHT", "ID_UI_NO_TARGET_FOUND");
  const CommanderConfig* commander = GetCommanderRow(found->objectData->commanderId);
  Card card{.action = "ID_UI_FIGHT",
            .name = commander ? commander->FlavorName() : "",
            .button = Localizer::GetString("ID_UI_GO_FIGHT")};
  card.isOnMap = true;
  card.icon = IconOf(commander);
  card.level = found->objectData->commanderLv;
  if (props->itemToFind == "markWarrior") {
    // Sets an empty list first, so that without a continent or marks the loot is empty rather than
    // unset.
    card.loot.emplace();
    const auto marks =
        Continent() ? FinderUtils::GetCombatMarks(*Continent(), *found, props->commanderToUse.get()) : std::nullopt;
    if (marks) card.loot->push_back(*marks);
  } else {
    card.loot = OwnLoot() ? *OwnLoot() : Loot();
  }
  if (commander) {
    // The faction's offset is in model units: 2 along an axis becomes 22 here.
    const Vector3 offset = WorldViewUtils::GetNPCModelOffset(commander->faction) * kModelScale;
    card.models = {MapModel("LootCrate", WorldViewUtils::GetNPCLootCratePrefab(commander->faction), kModelScale),
                   MapModel("Model", commander->worldPrefab, kModelScale, offset)};
  }
  return RenderCard(card);
}

// Callers must have checked targetInfo and objectData, which are read here without a test. Null
// means that there is no loot data or none for the player's faction.
const FinderTargetView::Loot* FinderPatrolTargetView::OwnLoot() const {
  const auto& loot = props->targetInfo->objectData->lootData;
  return loot ? loot->Find(LocalPlayerUtils::Faction()) : nullptr;
}

void FinderPatrolTargetView::ComponentDidMount() {
  FinderTargetView::ComponentDidMount();
  // Works on the game object, so it has to wait for mounting and can't be part of Render. It runs
  // again after updates because the target may have changed.
  UpdateCamp();
}

void FinderPatrolTargetView::ComponentDidUpdate() {
  FinderTargetView::ComponentDidUpdate();
  UpdateCamp();
}

void FinderPatrolTargetView::UpdateCamp() {
  const auto& found = props->targetInfo;
  if (found && found->objectData) CommanderRider::SetRider(*refGameObject, found->objectData->commanderId);
  if (lootCrate && OwnLoot()) lootCrate->SetLoot(*OwnLoot());
}

// ---- Harvesting players

ElementPtr FinderPlayerHarvestingTargetView::Render() {
  // Comes before the check for a target, so that a player below the level reads which level is
  // needed and not that nothing was found.
  if (!FinderUtils::CanFindStealTargets()) return RenderNoTarget(kEnemy, "ID_UI_STEAL", StealingLockedText());
  const auto& found = props->targetInfo;
  // The card needs both: entityData is the army, objectData the place where it harvests.
  if (!found || !found->entityData || !found->objectData)
    return RenderNoTarget(kEnemy, "ID_UI_STEAL", "ID_UI_NO_TARGET_FOUND");
  const auto& army = found->entityData;
  Card card{.action = "ID_UI_STEAL",
            .name = WorldViewUtils::GetDisplayName(*army),
            .button = Localizer::GetString("ID_UI_GO_STEAL")};
  card.isOnMap = true;
  card.icon = IconOf(GetCommanderRow(army->configId));
  card.level = army->level;
  card.loot = CalcLootList();
  // In model units; multiplied by kModelScale below, it becomes (93.5, 0, -60.5).
  constexpr Vector3 kTentPosition(8.5f, 0, -5.5f);
  card.models = {HarvestableContentView::CreateElement(found->objectData),
                 MapModel("CommanderHarvestBldg", WorldViewUtils::GetHarvestBuildingPrefab(army->faction), kModelScale,
                          kTentPosition * kModelScale)};
  // The loot display needs the tier at the army's position, which the continent supplies. Without
  // a continent the other models still appear.
  if (Continent()) {
    card.models.push_back(Element<LootCollectionComponent>(
        "LootUI", {.tier = Continent()->continent().GetTierAt(army->pos.next), .entity = army},
        GOP().SetLocalScale(Vector3(kModelScale))));
  }
  return RenderCard(card);
}

// A search for markWarrior lists the marks in place of the harvested goods; tokens, if any, come
// last in both cases. Without a continent nothing can be worked out and the list is empty.
FinderTargetView::Loot FinderPlayerHarvestingTargetView::CalcLootList() const {
  Loot loot;
  if (!Continent()) return loot;
  const auto& found = *props->targetInfo;
  const CommanderData* commander = props->commanderToUse.get();
  if (props->itemToFind != "markWarrior") {
    loot = HarvestableGridView::GetLootList(*Continent(), *found.entityData, *found.objectData, commander);
  } else if (const auto marks = FinderUtils::GetCombatMarks(*Continent(), found, commander)) {
    loot.push_back(*marks);
  }
  if (const auto tokens = FinderUtils::GetFightPvPTokenAmount(*Continent(), found, commander)) loot.push_back(*tokens);
  return loot;
}

// ---- Bases of players

ElementPtr FinderPlayerBaseTargetView::Render() {
  if (!FinderUtils::CanFindStealTargets()) return RenderNoTarget(kEnemy, "ID_UI_STEAL", StealingLockedText());
  const auto& found = props->targetInfo;
  if (!found || !found->entityData || !Continent())
    return RenderNoTarget(kEnemy, "ID_UI_STEAL", "ID_UI_NO_TARGET_FOUND");
  const auto& base = found->entityData;
  RequestLoot(base->uid);
  Card card{.action = "ID_UI_STEAL",
            .name = WorldViewUtils::GetDisplayName(*base),
            .button = Localizer::GetString("ID_UI_GO_STEAL")};
  card.isOnMap = true;
  const CommanderConfig* defender = GetCommanderRow(base->configId);
  // A commander with health 0 counts as no defender: the card then gets the undefended icon, and
  // its level isn't set.
  const bool isDefended = defender && EntityUtils::GetHealth(*Continent(), *base) != 0;
  card.icon = isDefended ? IconOf(defender) : UIUtils::GetUITexturePath("rdl_undefended_01");
  if (isDefended) card.level = base->level;
  card.hasMultipleDefenders = FinderUtils::HasMultipleDefenders(*base);
  card.loot = loot_;

  card.townLevel = EntityUtils::GetCommonsLevel(*Continent(), *base);
  card.models = {MapModel("Model", WorldViewUtils::GetBasePrefabPath(*Continent(), *base), 4.5f, Vector3(0), -65)};
  return RenderCard(card);
}

// Requests the loot once. Sets `isRequested_` first, because a cached response calls back immediately.
void FinderPlayerBaseTargetView::RequestLoot(std::int64_t uid) {
  auto* world = Hux::Zentro::Hub::Find<WorldManager>();
  // Render calls this each time, and the flag holds it to one request. Without a WorldManager the
  // flag stays false, so a later rendering tries again.
  if (!world || isRequested_) return;
  isRequested_ = true;
  world->GetStealableGoods(uid, [view = engine::Ref<FinderPlayerBaseTargetView>(this)](
                                    const WorldManager::StealableGoods& goods, std::int64_t) {
    // The response may come after the view has gone, or without goods; loot_ then stays as it was.
    if (!view || !goods) return;
    view->loot_ = WorldViewUtils::GetStealableResourcesForDisplay(goods.get());
    view->MarkDirty();
  });
}

// ---- Outposts

ElementPtr FinderOutpostTargetView::Render() {
  constexpr const char* kAction = "ID_UI_FINDER_FIGHT_OUTPOST";
  const auto& found = props->targetInfo;
  if (!found || !found->entityData || !Continent()) return RenderNoTarget(kEnemy, kAction, "ID_UI_NO_TARGET_FOUND");
  const auto& outpost = found->entityData;
  Card card{
      .action = kAction, .name = WorldViewUtils::GetDisplayName(*outpost), .button = Localizer::GetString(kAction)};
  // A locked outpost still gets its card, without the loot text, and a tap on it explains which
  // level is missing.
  card.isOpen = IsUnlocked();
  if (!card.isOpen) card.lootText.clear();
  card.isOnMap = true;
  card.icon = IconOf(GetCommanderRow(outpost->configId));
  // This is the commons level of the outpost, whereas RequiredLevel starts from entityData->level.
  // The two aren't interchangeable.
  card.level = EntityUtils::GetCommonsLevel(*Continent(), *outpost);
  card.loot = WorldViewUtils::CalcOutpostRewards(outpost.get());
  card.models = {MapModel("Model", WorldViewUtils::GetBasePrefabPath(*Continent(), *outpost), 6)};
  return RenderCard(card);
}

// Reads entityData without a test, so Render has to rule out a missing target before it calls
// IsUnlocked.
std::int32_t FinderOutpostTargetView::RequiredLevel() const {
  return WorldShared::RallyUtils::GetMinCommonsLevelForNPCRally(props->targetInfo->entityData->level);
}

// Reaching the level is enough: if 10 is required, 10 unlocks the outpost and 9 doesn't.
bool FinderOutpostTargetView::IsUnlocked() const { return LocalPlayerUtils::GetCommonsLevel() >= RequiredLevel(); }

void FinderOutpostTargetView::OnGoToClicked() {
  // Tests again at the tap, as the player's level may have risen since the card was rendered.
  if (IsUnlocked()) return FinderTargetView::OnGoToClicked();
  const BuildingConfig* commons = LocalPlayerUtils::GetCommonsConfig();
  FloatingTextManager::SpawnTextUI(Localizer::Substitute(
      "ID_RALLY_COMMONS_LEVEL_REQUIRED",
      {{"level", std::to_string(RequiredLevel())}, {"building", commons ? commons->FlavorName() : ""}}));
}

}  // namespace Finder
