#include "client/ui/hud/radial/MenuUtils.h"

#include <algorithm>

#include "client/combat/view/CombatViewUtils.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/AllianceHomeUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/social/AllianceUtils.h"
#include "client/world/map/SelectionStore.h"

using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;
using WorldShared::ObjectData;
using WorldShared::ObjectType;
using WorldShared::RallyJoinOutcome;
using WorldShared::RallyUtils;
using CanAttack = CombatUtils::CanAttack;
using DisableType = MenuItemData::DisableType;
using MenuItems = MenuUtils::Items;

// ---- Making entries

MenuItemData MenuUtils::CreateMenuItem(std::string id, std::string action, std::string_view configId,
                                       bool buttonIsLocked) {
  MenuItemData item;
  item.id = std::move(id);
  item.actionName = std::move(action);
  item.enabled = !buttonIsLocked;
  item.SetRadialData(configId);
  return item;
}

MenuItemData MenuUtils::CreateMoveBaseItemData(const EntityData& baseEntity, bool buttonIsLocked) {
  MenuItemData item = CreateMenuItem(baseEntity.eid, "MoveBase", "MoveHomeBase", false).SetEntityId(baseEntity.eid);
  if (buttonIsLocked) item.Disable(DisableType::AdvancedRelocate);
  return item;
}

void MenuUtils::AddMenuItem(MenuItemData item, Items& list) {
  if (FeatureKillManager::IsFeatureHidden(item.actionName)) return;
  if (FeatureKillManager::IsFeatureDisabled(item.actionName)) item.Disable(DisableType::FeatureKilled);
  list.push_back(std::move(item));
}

void MenuUtils::AddItemSelectorMenuItem(const Context&, const EntityData& targetEntity, const std::string& menuItemId,
                                        Items& list) {
  AddMenuItem(MenuItemData(menuItemId).SetEntityId(targetEntity.eid), list);
}

// ---- Reasons for disabled entries

DisableType MenuUtils::GetDisableTypeForCanAttack(CanAttack canAttack) {
  switch (canAttack) {
    case CanAttack::Safe: return DisableType::Safe;
    case CanAttack::AttackerTooLow: return DisableType::AttackerTooLow;
    case CanAttack::DefenderTooLow: return DisableType::DefenderTooLow;
    case CanAttack::Shield: return DisableType::Shield;
    default: return DisableType::CanAttackFailure;
  }
}

DisableType MenuUtils::GetDisableTypeForCanJoinRally(RallyJoinOutcome joinOutcome) {
  switch (joinOutcome) {
    case RallyJoinOutcome::Failed_NoAlliance: return DisableType::RequiresAlliance;
    case RallyJoinOutcome::Failed_JoinerTooLow: return DisableType::AttackerTooLow;
    default: return DisableType::NoReason;
  }
}

bool MenuUtils::ShouldDisableAttacksForMaintenance() {
  const auto cog = WylApp::NetZentroFusionCog::GetInstance();
  return cog && cog->SoftMaintenance();
}

namespace {

const GlobalValues::Info& Limits() { return BalanceDataFacade::Instance().global_values(); }

// The selected hex with its owner and object, and the local player, for whom the menu is made.
struct Place {
  explicit Place(const ClientContinentContext& context)
      : context(context),
        pos(SelectionStore::Instance().GetState()->SelectedHexPos),
        owner(context.continent().GetOwnerAt(pos)),
        object(context.continent().GetObjectAt(pos)),
        home(context.GetHomeBaseEntity()) {}

  bool Has(ObjectType type) const { return object && object->type == type; }
  // Whether the land belongs to nobody or to this alliance.
  bool IsOpenTo(std::int64_t alliance) const {
    const std::int64_t ruler = WorldShared::AllianceHomeUtils::GetControllingAlliance(context, pos);
    return ruler == 0 || ruler == alliance;
  }

  const ClientContinentContext& context;
  const HexPos pos;
  const std::shared_ptr<EntityData> owner;
  const std::shared_ptr<ObjectData> object;
  const std::shared_ptr<EntityData> home;
  const std::int64_t uid = LocalPlayerUtils::uid();
  const std::int64_t aid = AllianceUtils::LocalAID();
};

// ---- A hex

void AddHarvestBoost(const Place& at, MenuItems& items) {
  EntityData* group = at.aid != 0 ? RallyUtils::GetOwnerGroup(at.context, at.pos) : nullptr;
  if (group && group->uid != at.uid && RallyUtils::IsUserInvolved(*group, at.uid) &&
      HarvestUtils::IsHarvesting(at.context, *group) && !at.context.IsInCombat(*group)) {
    MenuUtils::AddItemSelectorMenuItem(at.context, *group, "BoostHarvestSpeed", items);
  }
}

void AddMoveBase(const Place& at, MenuItems& items) {
  if (!at.home || !at.IsOpenTo(at.home->aid) || !MovementUtils::CanMove(at.context, *at.home) ||
      !NUEUtils::CanBaseMove(&at.context) || WorldShared::WorldUtils::IsSomethingOnTheHex(at.context, at.pos) ||
      WorldShared::WorldUtils::IsAdjacentToSacredSite(at.context, at.pos)) {
    return;
  }
  const bool isLocked = LocalPlayerUtils::GetHomeBaseStrongholdLevel() < Limits().AdvancedRelocateMinCommonsLv;
  items.push_back(MenuUtils::CreateMoveBaseItemData(*at.home, isLocked));
}

void AddHarvest(const Place& at, MenuItems& items) {
  if (!at.Has(ObjectType::Harvestable) || at.owner || (at.object->aid != 0 && at.object->aid != at.aid)) return;
  const auto* config = WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(at.object->configId);
  if (!config || config->activity == WorldHarvestableActivity::RallyOnly) return;
  const std::string id =
      HarvestUtils::GetHarvestableTypeAtPos(at.context, at.pos, LocalPlayerUtils::EntityFaction()) + "Object";
  MenuUtils::AddMenuItem(MenuUtils::CreateMenuItem(id, "HarvestObject", id, false), items);
}

void AddAttack(const Place& at, MenuItems& items) {
  MenuItemData item("AttackObject");
  if (at.owner && CombatUtils::AreEnemies(*at.owner, at.uid, at.aid) && CombatUtils::CanBattle(at.owner.get())) {
    const CanAttack answer = CombatUtils::CanInitiateAttack(at.context, at.home.get(), *at.owner);
    if (answer == CanAttack::NoGroup || answer == CanAttack::NotEnemy) return;
    if (answer != CanAttack::Success && answer != CanAttack::InCombat) {
      item.Disable(MenuUtils::GetDisableTypeForCanAttack(answer));
    }
    item.titleOverride = CombatViewUtils::GetBattleTextForButton(*at.owner);
  } else if (at.Has(ObjectType::Attackable)) {
    const CanAttack answer = CombatUtils::CanInitiateAttack(at.context, *at.object, at.aid);
    if (answer != CanAttack::Success && answer != CanAttack::InCombat) return;
    item.titleOverride = CombatViewUtils::GetBattleTextForButton(*at.object);
  } else {
    return;
  }
  if (MenuUtils::ShouldDisableAttacksForMaintenance()) item.Disable(DisableType::SoftMaintenace);
  MenuUtils::AddMenuItem(std::move(item), items);
}

DisableType WhyNoRally(const Place& at, RallyUtils::CanRally answer) {
  if (answer == RallyUtils::CanRally::DefeatedBase) return DisableType::DefeatedBase;
  if (answer != RallyUtils::CanRally::CanAttackFailure || !at.owner) return DisableType::NoReason;
  return MenuUtils::GetDisableTypeForCanAttack(CombatUtils::CanInitiateAttack(at.context, at.home.get(), *at.owner));
}

void AddRally(const Place& at, MenuItems& items) {
  if (!RallyUtils::IsRallyableLocation(at.context, at.pos, at.uid, at.aid)) return;
  const bool hasOurs = at.aid != 0 && std::ranges::any_of(RallyUtils::GetGroupsAt(at.context, at.pos),
                                                          [&](const auto& group) { return group->aid == at.aid; });
  const bool isWorthless =
      at.Has(ObjectType::Harvestable) &&
      !HarvestUtils::HasRewardsForFaction(at.context, *at.object, LocalPlayerUtils::EntityFaction());
  if (hasOurs || isWorthless) return;

  MenuItemData item("StartRally");
  const auto answer = RallyUtils::CanStartRallyAt(at.context, at.pos, at.uid, at.aid);
  if (MenuUtils::ShouldDisableAttacksForMaintenance()) {
    item.Disable(DisableType::SoftMaintenace);
  } else if (answer != RallyUtils::CanRally::Success) {
    item.Disable(WhyNoRally(at, answer));
  }
  MenuUtils::AddMenuItem(std::move(item), items);
}

void AddWatch(const Place& at, MenuItems& items) {
  if (!at.owner || !CombatUtils::IsInCombat(at.context, *at.owner) || RallyUtils::HasGroup(*at.owner) ||
      at.context.IsLocalEntity(*at.owner)) {
    return;
  }
  items.push_back(MenuItemData("WatchCombat").SetId(at.owner->combatId).SetEntityId(at.owner->eid));
}

void AddEncamp(const Place& at, MenuItems& items) {
  if (at.object || at.owner || !NUEUtils::IsNUEIslandComplete(&at.context) || !at.IsOpenTo(at.aid)) return;
  MenuItemData item("EncampHex");
  if (LocalPlayerUtils::GetHomeBaseStrongholdLevel() < Limits().EncampMinCommonsLv) item.Disable(DisableType::Encamp);
  MenuUtils::AddMenuItem(std::move(item), items);
}

}  // namespace

MenuItems MenuUtils::GetValidMenuItemsForHex(const Context& context) {
  const Place place(context);
  Items items;
  for (const auto add : {AddHarvestBoost, AddMoveBase, AddHarvest, AddAttack, AddRally, AddWatch, AddEncamp}) {
    add(place, items);
  }
  return items;
}

// ---- Armies

std::shared_ptr<EntityData> MenuUtils::GetFirstSelectedArmy(const Context& context) {
  const SelectionState& selection = *SelectionStore::Instance().GetState();
  if (selection.IsEntitySelected()) {
    const auto entity = context.continent().TryGetEntity(selection.SelectedEntityID);
    return entity && entity->type == EntityType::Army ? entity : nullptr;
  }
  if (!selection.IsHexSelected()) return nullptr;
  for (const auto& entity : context.continent().GetEntitiesAt(selection.SelectedHexPos)) {
    if (entity->type == EntityType::Army) return entity;
  }
  return nullptr;
}

namespace {

bool IsAwayFrom(const std::shared_ptr<EntityData>& home, const EntityData& army) {
  return home && army.pos.next != home->pos.next;
}

void AddMovingArmy(const ClientContinentContext& context, const EntityData& army, MenuItems& items) {
  const std::int64_t uid = LocalPlayerUtils::uid();
  if (army.uid != uid) {
    const bool isOurRally =
        RallyUtils::HasGroup(army) && RallyUtils::IsUserInvolved(army, uid) && AllianceUtils::IsAlly(army.uid);
    if (!isOurRally) return;
  } else if (IsAwayFrom(context.GetHomeBaseEntity(), army) && context.IsLocalEntity(army)) {
    MenuUtils::AddMenuItem(MenuItemData("ArmyGoHome").SetEntityId(army.eid), items);
  }
  MenuUtils::AddItemSelectorMenuItem(context, army, "BoostMoveSpeed", items);
}

bool IsInPendingRally(const ClientContinentContext& context, const EntityData& army) {
  const EntityData* rally = RallyUtils::GetPendingRallyAt(context, army.pos.next, army.aid);
  return rally && RallyUtils::FindParticipant(*rally, army.eid);
}

// If there are several armies, each entry is for the first one that can do it.
void AddArmiesAt(const ClientContinentContext& context, HexPos pos, MenuItems& items) {
  const auto home = context.GetHomeBaseEntity();
  bool hasGoHome = false, hasBoost = false;
  for (const auto& army : context.continent().GetEntitiesAt(pos)) {
    if (army->type != EntityType::Army || army->uid != LocalPlayerUtils::uid()) continue;
    const bool isHarvesting = HarvestUtils::IsHarvesting(context, *army);
    if (!hasGoHome && IsAwayFrom(home, *army) && MovementUtils::CanMove(context, *army) &&
        !IsInPendingRally(context, *army)) {
      hasGoHome = true;
      MenuItemData item = MenuItemData("ArmyGoHome").SetEntityId(army->eid);
      if (isHarvesting) item.SetRadialData("HarvestGoHome");
      MenuUtils::AddMenuItem(std::move(item), items);
    }
    if (!hasBoost && isHarvesting && !context.IsInCombat(*army)) {
      hasBoost = true;
      MenuUtils::AddItemSelectorMenuItem(context, *army, "BoostHarvestSpeed", items);
    }
  }
}

}  // namespace

MenuItems MenuUtils::GetValidMenuItemsForArmy(const Context& context) {
  Items items;
  const auto army = GetFirstSelectedArmy(context);
  if (!army) return items;
  if (SelectionStore::Instance().GetState()->IsEntitySelected()) {
    AddMovingArmy(context, *army, items);
  } else {
    AddArmiesAt(context, army->pos.next, items);
  }
  return items;
}

// ---- Bases

namespace {

// Returns the owner of the selected hex if it is of this type. Otherwise returns null and logs an error.
std::shared_ptr<EntityData> OwnerOfType(const Place& at, EntityType type, std::string_view name) {
  if (at.owner && at.owner->type == type) return at.owner;
  engine::log::Error("Can't find {} at hex={}", name, at.pos.ToString());
  return nullptr;
}

void AddOwnBaseAtPeace(const Place& at, MenuItems& items) {
  const bool isInstanced = at.context.continent().IsInstancedMap();
  if (!isInstanced) {
    MenuItemData item("TeleportBaseToRandom");
    const bool isLocked = LocalPlayerUtils::GetHomeBaseStrongholdLevel() < Limits().RelocateRandomMinCommonsLv;
    if (isLocked) item.Disable(DisableType::RandomRelocate);
    MenuUtils::AddMenuItem(std::move(item), items);
  }
  MenuUtils::AddMenuItem(MenuItemData("EnterBaseRegion"), items);
  if (!isInstanced) MenuUtils::AddMenuItem(MenuItemData("ActivateAttackShield"), items);
  const auto isAllianceHome = [](const auto& entity) { return entity->type == EntityType::AllianceHome; };
  if (at.aid != 0 && !at.owner->isSafe && std::ranges::any_of(at.context.AllianceEntities(), isAllianceHome)) {
    MenuUtils::AddMenuItem(MenuItemData("TeleportBaseToHome"), items);
  }
}

void AddOwnBase(const Place& at, MenuItems& items) {
  if (!at.context.IsInCombat(*at.owner)) {
    AddOwnBaseAtPeace(at, items);
  } else if (!at.owner->combatId.empty()) {
    MenuUtils::AddMenuItem(MenuItemData("DefendBase").SetId(at.owner->combatId), items);
  }
  if (!FeatureKillManager::IsFeatureHidden(FeatureKillManager::FRAY_LOBBY) &&
      NUEUtils::IsNUEIslandComplete(&at.context)) {
    MenuUtils::AddMenuItem(MenuItemData("FrayBrowse"), items);
  }
}

}  // namespace

MenuItems MenuUtils::GetValidMenuItemsForBase(const Context& context) {
  const Place place(context);
  Items items;
  const auto base = OwnerOfType(place, EntityType::Base, "base");
  if (!base) return items;
  if (context.IsLocalEntity(*base)) {
    AddOwnBase(place, items);
  } else if (place.aid != 0 && base->aid == place.aid && !context.IsInCombat(*base) &&
             (!RallyUtils::HasGroup(*base) ||
              RallyUtils::CanJoinGroup(context, *base, place.uid, place.aid) == RallyJoinOutcome::Success)) {
    AddMenuItem(MenuItemData("ReinforceBase"), items);
  }
  return items;
}

// ---- Places that alliances fight over

namespace {

MenuItemData ClaimOf(const Place& at) {
  MenuItemData item("ClaimControlPoint");
  item.titleOverride = "ID_WORLD_CLAIM_CONTROL_POINT";
  if (at.aid == 0) {
    item.Disable(DisableType::RequiresAlliance);
  } else if (!WorldShared::HexRules::IsFoughtFor(*at.owner)) {
    item.Disable(DisableType::NoReason);
  } else if (LocalPlayerUtils::GetCommonsLevel() < Limits().MinLvToAtk) {
    item.Disable(DisableType::AttackerTooLow);
  }
  return item;
}

MenuItems SiteItems(const Place& at) {
  MenuItems items;
  EntityData& site = *at.owner;
  if (!RallyUtils::HasGroup(site)) {
    MenuUtils::AddMenuItem(ClaimOf(at), items);
    return items;
  }
  if (at.aid == 0 || site.aid != at.aid) return items;
  const RallyJoinOutcome outcome = RallyUtils::CanJoinGroup(at.context, site, at.uid, at.aid);
  if (outcome != RallyJoinOutcome::Failed_UserInvolved) {
    MenuItemData item("ReinforceControlPoint");
    item.titleOverride = "ID_WORLD_REINFORCE_CONTROL_POINT";
    if (outcome != RallyJoinOutcome::Success) item.Disable(MenuUtils::GetDisableTypeForCanJoinRally(outcome));
    MenuUtils::AddMenuItem(std::move(item), items);
  }
  if (site.type == EntityType::ControlPoint) MenuUtils::AddMenuItem(MenuItemData("RallyDonate"), items);
  return items;
}

}  // namespace

MenuItems MenuUtils::GetValidMenuItemsForControlPoint(const Context& context) {
  const Place place(context);
  return OwnerOfType(place, EntityType::ControlPoint, "control point") ? SiteItems(place) : Items();
}

MenuItems MenuUtils::GetValidMenuItemsForSacredSite(const Context& context) {
  const Place place(context);
  return OwnerOfType(place, EntityType::SacredSite, "sacredsite") ? SiteItems(place) : Items();
}

MenuItems MenuUtils::GetValidMenuItemsForAllianceHome(const Context& context) {
  const Place place(context);
  Items items;
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance || !AllianceUtils::CanClaimElderspire(*alliance)) return items;
  if (!place.owner || place.owner->type != EntityType::AllianceHome) return items;
  const EntityData& tree = *place.owner;
  if (tree.aid != 0) {
    if (tree.aid == place.aid) AddMenuItem(MenuItemData("AbandonHome").SetEntityId(tree.eid), items);
    return items;
  }
  const std::int32_t limit = AllianceUtils::GetAllianceConfig(*alliance)->numElderspires;
  const std::int32_t claimed = AllianceUtils::GetNumClaimedElderspires(*alliance);
  engine::log::Info("trees owned : {} max {}", claimed, limit);
  if (claimed >= limit) {
    engine::log::Info("Already have alliance home tree");
  } else {
    AddMenuItem(MenuItemData("ClaimHome").SetEntityId(tree.eid), items);
  }
  return items;
}

// ---- All types

MenuItems MenuUtils::GetValidMenuItemsForMoveBaseActions(const Context&) { return {MenuItemData("TeleportBase")}; }

MenuItems MenuUtils::GetValidMenuItemsForNUELocalBase() { return {MenuItemData("EnterBaseRegion")}; }

MenuItems MenuUtils::GetValidMenuItems(MenuType menuType, const Context& context) {
  switch (menuType) {
    case MenuType::ArmyActions: return GetValidMenuItemsForArmy(context);
    case MenuType::HexActions: return GetValidMenuItemsForHex(context);
    case MenuType::BaseActions: return GetValidMenuItemsForBase(context);
    case MenuType::ControlPointActions: return GetValidMenuItemsForControlPoint(context);
    case MenuType::SacredSite: return GetValidMenuItemsForSacredSite(context);
    case MenuType::AllianceHomeActions: return GetValidMenuItemsForAllianceHome(context);
    case MenuType::MoveBaseActions: return GetValidMenuItemsForMoveBaseActions(context);
    default: return {};
  }
}
