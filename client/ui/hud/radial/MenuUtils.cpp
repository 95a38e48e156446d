/*
 * Decides which entries the menu offers for the selected position or army. GetValidMenuItems picks
 * a builder by the menu's type, and the builder appends entries in the order of its checks. For
 * places, SelectedHex reads the position, owner, object and home base once, and the helpers share
 * it. As a rule, an entry that doesn't apply is left out, while one that the player can't use yet
 * is added but disabled, with a reason that a tap later explains. AddMenuItem applies the feature
 * switches, so an entry pushed straight into a list doesn't pass them.
 */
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
  // The entry starts empty because action and icon have separate keys here. The constructor that
  // takes an action would use one name for both.
  MenuItemData item;
  item.id = std::move(id);
  item.actionName = std::move(action);
  // Locking this way sets no reason, so disableType stays NoReason. Use Disable where a tap should
  // explain the lock.
  item.enabled = !buttonIsLocked;
  item.SetRadialData(configId);
  return item;
}

// The entry is created unlocked and then disabled, so that a locked one carries the reason from
// which the tap finds the required level.
MenuItemData MenuUtils::CreateMoveBaseItemData(const EntityData& baseEntity, bool buttonIsLocked) {
  MenuItemData item =
      CreateMenuItem(baseEntity.eid, "MoveBase", "MoveHomeBase", /*buttonIsLocked=*/false).SetEntityId(baseEntity.eid);
  if (buttonIsLocked) item.Disable(DisableType::AdvancedRelocate);
  return item;
}

void MenuUtils::AddMenuItem(MenuItemData item, Items& list) {
  // The switches go by actionName and not by id. One switch for "HarvestObject" therefore covers
  // all types of harvestables.
  if (FeatureKillManager::IsFeatureHidden(item.actionName)) return;
  // This replaces an earlier reason: an attack that was disabled because of a shield ends up with
  // FeatureKilled if its feature is off.
  if (FeatureKillManager::IsFeatureDisabled(item.actionName)) item.Disable(DisableType::FeatureKilled);
  list.push_back(std::move(item));
}

void MenuUtils::AddItemSelectorMenuItem(const Context&, const EntityData& targetEntity, const std::string& menuItemId,
                                        Items& list) {
  AddMenuItem(MenuItemData(menuItemId).SetEntityId(targetEntity.eid), list);
}

// ---- Reasons for disabled entries

DisableType MenuUtils::GetDisableTypeForCanAttack(CanAttack canAttack) {
  // Results without a case end in CanAttackFailure, and that includes Success. AddAttack therefore
  // filters out the results that allow an attack before it asks for a reason.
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
    // Other outcomes have no reason of their own. A tap on such an entry ends in the general
    // notice for disabled entries.
    default: return DisableType::NoReason;
  }
}

bool MenuUtils::ShouldDisableAttacksForMaintenance() {
  // While there is no cog, maintenance counts as off and attacks stay enabled.
  const auto cog = WylApp::NetZentroFusionCog::GetInstance();
  return cog && cog->SoftMaintenance();
}

namespace {

const GlobalValues::Info& Limits() { return BalanceDataFacade::Instance().global_values(); }

// The selected hex with its owner and object, and the local player, for whom the menu is made.
struct SelectedHex {
  explicit SelectedHex(const ClientContinentContext& context)
      : context(context),
        pos(SelectionStore::Instance().GetState()->SelectedHexPos),
        owner(context.continent().GetOwnerAt(pos)),
        object(context.continent().GetObjectAt(pos)),
        home(context.GetHomeBaseEntity()) {}

  bool Has(ObjectType type) const { return object && object->type == type; }
  // Whether the land belongs to nobody or to this alliance.
  bool IsOpenTo(std::int64_t alliance) const {
    // A controlling alliance of 0 means free land. Land of alliance 7 is open to 7, but not to 9,
    // nor to a player without an alliance, whose id is 0.
    const std::int64_t controllingAlliance = WorldShared::AllianceHomeUtils::GetControllingAlliance(context, pos);
    return controllingAlliance == 0 || controllingAlliance == alliance;
  }

  // This is only a reference, so a SelectedHex must not outlive the context it was made from.
  const ClientContinentContext& context;
  // The owner and the object are looked up with this position, so it must stay declared before
  // them.
  const HexPos pos;
  const std::shared_ptr<EntityData> owner;
  const std::shared_ptr<ObjectData> object;
  const std::shared_ptr<EntityData> home;
  const std::int64_t uid = LocalPlayerUtils::uid();
  // 0 if the player has no alliance. Comparisons with the id of a place or group must rule out 0
  // first where two missing alliances shouldn't match.
  const std::int64_t aid = AllianceUtils::LocalAID();
};

// ---- A hex

void AddHarvestBoost(const SelectedHex& hex, MenuItems& items) {
  // This is for a group led by somebody else in which the player takes part. The player's own
  // armies get the same entry from AddArmiesAt.
  EntityData* group = hex.aid != 0 ? RallyUtils::GetOwnerGroup(hex.context, hex.pos) : nullptr;
  if (group && group->uid != hex.uid && RallyUtils::IsUserInvolved(*group, hex.uid) &&
      HarvestUtils::IsHarvesting(hex.context, *group) && !hex.context.IsInCombat(*group)) {
    MenuUtils::AddItemSelectorMenuItem(hex.context, *group, "BoostHarvestSpeed", items);
  }
}

void AddMoveBase(const SelectedHex& hex, MenuItems& items) {
  // The target must be empty, on open land and not beside a sacred site, and both the base and the
  // tutorial must allow the move. If one of these fails, there is no entry. The test for a missing
  // home has to come first, because the others read through it.
  if (!hex.home || !hex.IsOpenTo(hex.home->aid) || !MovementUtils::CanMove(hex.context, *hex.home) ||
      !NUEUtils::CanBaseMove(&hex.context) || WorldShared::WorldUtils::IsSomethingOnTheHex(hex.context, hex.pos) ||
      WorldShared::WorldUtils::IsAdjacentToSacredSite(hex.context, hex.pos)) {
    return;
  }
  // A level that is too low only locks the entry. With a minimum of 10, level 9 is locked and
  // level 10 isn't.
  const bool isLocked = LocalPlayerUtils::GetHomeBaseStrongholdLevel() < Limits().AdvancedRelocateMinCommonsLv;
  items.push_back(MenuUtils::CreateMoveBaseItemData(*hex.home, isLocked));
}

void AddHarvest(const SelectedHex& hex, MenuItems& items) {
  // A harvestable that already has an owner is left to the other helpers. One that belongs to an
  // alliance is offered only to its members, and an aid of 0 leaves it open to everyone.
  if (!hex.Has(ObjectType::Harvestable) || hex.owner || (hex.object->aid != 0 && hex.object->aid != hex.aid)) return;
  const auto* config = WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(hex.object->configId);
  if (!config || config->activity == WorldHarvestableActivity::RallyOnly) return;
  // The same string is the entry's id and the key of its icon: a type "Wood" gives "WoodObject".
  // The action stays "HarvestObject" for all types.
  const std::string id =
      HarvestUtils::GetHarvestableTypeAtPos(hex.context, hex.pos, LocalPlayerUtils::EntityFaction()) + "Object";
  MenuUtils::AddMenuItem(MenuUtils::CreateMenuItem(id, "HarvestObject", id, /*buttonIsLocked=*/false), items);
}

void AddAttack(const SelectedHex& hex, MenuItems& items) {
  MenuItemData item("AttackObject");
  // An enemy owner goes before an attackable object on the same hex. If the owner is no enemy or
  // can't battle, the object still gets its chance.
  if (hex.owner && CombatUtils::AreEnemies(*hex.owner, hex.uid, hex.aid) && CombatUtils::CanBattle(hex.owner.get())) {
    const CanAttack result = CombatUtils::CanInitiateAttack(hex.context, hex.home.get(), *hex.owner);
    // These two results remove the entry. Other failures keep it visible but disabled, and
    // InCombat counts like Success.
    if (result == CanAttack::NoGroup || result == CanAttack::NotEnemy) return;
    if (result != CanAttack::Success && result != CanAttack::InCombat) {
      item.Disable(MenuUtils::GetDisableTypeForCanAttack(result));
    }
    item.titleOverride = CombatViewUtils::GetBattleTextForButton(*hex.owner);
  } else if (hex.Has(ObjectType::Attackable)) {
    const CanAttack result = CombatUtils::CanInitiateAttack(hex.context, *hex.object, hex.aid);
    // For an object, a failure removes the entry instead of disabling it, so there is no reason to
    // explain.
    if (result != CanAttack::Success && result != CanAttack::InCombat) return;
    item.titleOverride = CombatViewUtils::GetBattleTextForButton(*hex.object);
  } else {
    return;
  }
  // This comes after the checks above, so that maintenance replaces a reason such as Shield.
  if (MenuUtils::ShouldDisableAttacksForMaintenance()) item.Disable(DisableType::SoftMaintenace);
  MenuUtils::AddMenuItem(std::move(item), items);
}

// CanAttackFailure only says that the attack is impossible. To learn why, the attack is checked
// again against the owner. Without an owner there is nothing to check, and the reason stays
// NoReason.
DisableType FindRallyDisableType(const SelectedHex& hex, RallyUtils::CanRally result) {
  if (result == RallyUtils::CanRally::DefeatedBase) return DisableType::DefeatedBase;
  if (result != RallyUtils::CanRally::CanAttackFailure || !hex.owner) return DisableType::NoReason;
  return MenuUtils::GetDisableTypeForCanAttack(CombatUtils::CanInitiateAttack(hex.context, hex.home.get(), *hex.owner));
}

void AddRally(const SelectedHex& hex, MenuItems& items) {
  if (!RallyUtils::IsRallyableLocation(hex.context, hex.pos, hex.uid, hex.aid)) return;
  // If the player's alliance already has a group here, no second rally is offered. The test for 0
  // keeps players without an alliance from matching groups that have none either.
  const bool hasAllianceGroup =
      hex.aid != 0 && std::ranges::any_of(RallyUtils::GetGroupsAt(hex.context, hex.pos),
                                          [&](const auto& group) { return group->aid == hex.aid; });
  // A harvestable that gives the player's faction nothing gets no rally, while other types of
  // objects aren't tested for rewards.
  const bool hasNoRewards =
      hex.Has(ObjectType::Harvestable) &&
      !HarvestUtils::HasRewardsForFaction(hex.context, *hex.object, LocalPlayerUtils::EntityFaction());
  if (hasAllianceGroup || hasNoRewards) return;

  MenuItemData item("StartRally");
  const auto result = RallyUtils::CanStartRallyAt(hex.context, hex.pos, hex.uid, hex.aid);
  // Maintenance is tested first, so it is the reason given even if the rally would also fail for
  // another one.
  if (MenuUtils::ShouldDisableAttacksForMaintenance()) {
    item.Disable(DisableType::SoftMaintenace);
  } else if (result != RallyUtils::CanRally::Success) {
    item.Disable(FindRallyDisableType(hex, result));
  }
  MenuUtils::AddMenuItem(std::move(item), items);
}

void AddWatch(const SelectedHex& hex, MenuItems& items) {
  // Only a battle of somebody else's entity without a group can be watched. The player's own
  // entities are left out here, and AddOwnBase offers to defend the base.
  if (!hex.owner || !CombatUtils::IsInCombat(hex.context, *hex.owner) || RallyUtils::HasGroup(*hex.owner) ||
      hex.context.IsLocalEntity(*hex.owner)) {
    return;
  }
  // Here `id` holds the battle and `targetId` the entity, whereas an entry made from an action
  // alone has the action's name as its id.
  items.push_back(MenuItemData("WatchCombat").SetId(hex.owner->combatId).SetEntityId(hex.owner->eid));
}

void AddEncamp(const SelectedHex& hex, MenuItems& items) {
  // The hex must hold neither an object nor an owner. Since a player without an alliance has the
  // id 0, they can encamp only on land that nobody controls.
  if (hex.object || hex.owner || !NUEUtils::IsNUEIslandComplete(&hex.context) || !hex.IsOpenTo(hex.aid)) return;
  MenuItemData item("EncampHex");
  if (LocalPlayerUtils::GetHomeBaseStrongholdLevel() < Limits().EncampMinCommonsLv) item.Disable(DisableType::Encamp);
  MenuUtils::AddMenuItem(std::move(item), items);
}

}  // namespace

MenuItems MenuUtils::GetValidMenuItemsForHex(const Context& context) {
  const SelectedHex hex(context);
  Items items;
  // The order of this list is the order of the entries in the menu. Each helper adds one entry or
  // none, and all need the same signature to fit into one list.
  for (const auto add : {AddHarvestBoost, AddMoveBase, AddHarvest, AddAttack, AddRally, AddWatch, AddEncamp}) {
    add(hex, items);
  }
  return items;
}

// ---- Armies

std::shared_ptr<EntityData> MenuUtils::GetFirstSelectedArmy(const Context& context) {
  const SelectionState& selection = *SelectionStore::Instance().GetState();
  // A selected entity goes before a hex. If it isn't an army, the result is null, and its hex
  // isn't searched.
  if (selection.IsEntitySelected()) {
    const auto entity = context.continent().TryGetEntity(selection.SelectedEntityID);
    return entity && entity->type == EntityType::Army ? entity : nullptr;
  }
  if (!selection.IsHexSelected()) return nullptr;
  for (const auto& entity : context.continent().GetEntitiesAt(selection.SelectedHexPos)) {
    // This takes the first army on the hex, whoever owns it, so callers must check the owner
    // themselves.
    if (entity->type == EntityType::Army) return entity;
  }
  return nullptr;
}

namespace {

// Both sides use pos.next, so an army whose pos.next is the home's hex no longer counts as away.
// Without a home nothing counts as away, and no way home is offered.
bool IsAwayFrom(const std::shared_ptr<EntityData>& home, const EntityData& army) {
  return home && army.pos.next != home->pos.next;
}

void AddMovingArmy(const ClientContinentContext& context, const EntityData& army, MenuItems& items) {
  const std::int64_t uid = LocalPlayerUtils::uid();
  // An army of another player gets at most the boost, and only if it is an ally's group in which
  // the player takes part. The player's own army can also be sent home if it isn't there.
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
  // The rally is found by place and alliance, but only its participants are held back. Another
  // army of the player on the same hex can still go home.
  const EntityData* rally = RallyUtils::GetPendingRallyAt(context, army.pos.next, army.aid);
  return rally && RallyUtils::FindParticipant(*rally, army.eid);
}

// If there are several armies, each entry is for the first one that can do it.
void AddArmiesAt(const ClientContinentContext& context, HexPos pos, MenuItems& items) {
  const auto home = context.GetHomeBaseEntity();
  // The flags are set only once an army qualifies. If armies A and B are both harvesting and A is
  // in combat, hasBoost is still false after A, so the boost is for B.
  bool hasGoHome = false, hasBoost = false;
  for (const auto& army : context.continent().GetEntitiesAt(pos)) {
    // Armies of other players can stand on the same hex, and the player can't command those.
    if (army->type != EntityType::Army || army->uid != LocalPlayerUtils::uid()) continue;
    const bool isHarvesting = HarvestUtils::IsHarvesting(context, *army);
    if (!hasGoHome && IsAwayFrom(home, *army) && MovementUtils::CanMove(context, *army) &&
        !IsInPendingRally(context, *army)) {
      hasGoHome = true;
      MenuItemData item = MenuItemData("ArmyGoHome").SetEntityId(army->eid);
      // Only the icon and the title change for a harvesting army. The action is still
      // "ArmyGoHome".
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
  // A selected entity is handled on its own. For a selected hex, the army found only proves that
  // there is one, perhaps of another player, so the whole hex is searched for the player's own.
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
std::shared_ptr<EntityData> OwnerOfType(const SelectedHex& hex, EntityType type, std::string_view name) {
  if (hex.owner && hex.owner->type == type) return hex.owner;
  engine::log::Error("Can't find {} at hex={}", name, hex.pos.ToString());
  return nullptr;
}

void AddOwnBaseOutOfCombat(const SelectedHex& hex, MenuItems& items) {
  const bool isInstanced = hex.context.continent().IsInstancedMap();
  // An instanced map offers neither the random move here nor the shield below.
  if (!isInstanced) {
    MenuItemData item("TeleportBaseToRandom");
    const bool isLocked = LocalPlayerUtils::GetHomeBaseStrongholdLevel() < Limits().RelocateRandomMinCommonsLv;
    if (isLocked) item.Disable(DisableType::RandomRelocate);
    MenuUtils::AddMenuItem(std::move(item), items);
  }
  MenuUtils::AddMenuItem(MenuItemData("EnterBaseRegion"), items);
  if (!isInstanced) MenuUtils::AddMenuItem(MenuItemData("ActivateAttackShield"), items);
  const auto isAllianceHome = [](const auto& entity) { return entity->type == EntityType::AllianceHome; };
  // Moving to the alliance's home needs at least one such home among the alliance's entities, and
  // a base that isn't marked isSafe.
  if (hex.aid != 0 && !hex.owner->isSafe && std::ranges::any_of(hex.context.AllianceEntities(), isAllianceHome)) {
    MenuUtils::AddMenuItem(MenuItemData("TeleportBaseToHome"), items);
  }
}

// Reads through hex.owner without a test. GetValidMenuItemsForBase calls it only after OwnerOfType
// has found a base.
void AddOwnBase(const SelectedHex& hex, MenuItems& items) {
  if (!hex.context.IsInCombat(*hex.owner)) {
    AddOwnBaseOutOfCombat(hex, items);
  } else if (!hex.owner->combatId.empty()) {
    // The id of the battle goes into the entry, so that its action knows which one to join. A base
    // in combat without a combatId gets no entry for this.
    MenuUtils::AddMenuItem(MenuItemData("DefendBase").SetId(hex.owner->combatId), items);
  }
  // This stands outside the branches above, so it is offered both in and out of combat.
  if (!FeatureKillManager::IsFeatureHidden(FeatureKillManager::FRAY_LOBBY) &&
      NUEUtils::IsNUEIslandComplete(&hex.context)) {
    MenuUtils::AddMenuItem(MenuItemData("FrayBrowse"), items);
  }
}

}  // namespace

MenuItems MenuUtils::GetValidMenuItemsForBase(const Context& context) {
  const SelectedHex hex(context);
  Items items;
  const auto base = OwnerOfType(hex, EntityType::Base, "base");
  if (!base) return items;
  // Another player's base offers only reinforcement. It must belong to the same alliance and be
  // out of combat, and if it has a group, the player must be able to join it. Otherwise the list
  // stays empty.
  if (context.IsLocalEntity(*base)) {
    AddOwnBase(hex, items);
  } else if (hex.aid != 0 && base->aid == hex.aid && !context.IsInCombat(*base) &&
             (!RallyUtils::HasGroup(*base) ||
              RallyUtils::CanJoinGroup(context, *base, hex.uid, hex.aid) == RallyJoinOutcome::Success)) {
    AddMenuItem(MenuItemData("ReinforceBase"), items);
  }
  return items;
}

// ---- Places that alliances fight over

namespace {

// The first check that fails sets the reason. A player without an alliance gets RequiresAlliance,
// even if the level is too low as well. The entry is returned in each case, so a site without a
// group shows that it can be claimed.
MenuItemData ClaimItem(const SelectedHex& hex) {
  MenuItemData item("ClaimControlPoint");
  item.titleOverride = "ID_WORLD_CLAIM_CONTROL_POINT";
  if (hex.aid == 0) {
    item.Disable(DisableType::RequiresAlliance);
  } else if (!WorldShared::HexRules::IsOpenForBattle(*hex.owner)) {
    // This disables the entry without a specific reason, so a tap shows only the general notice.
    item.Disable(DisableType::NoReason);
  } else if (LocalPlayerUtils::GetCommonsLevel() < Limits().MinLvToAtk) {
    item.Disable(DisableType::AttackerTooLow);
  }
  return item;
}

// Serves control points and sacred sites, whose callers have checked that hex.owner is set. A site
// without a group offers only the claim. One with a group offers entries only to members of the
// alliance that holds it.
MenuItems SiteItems(const SelectedHex& hex) {
  MenuItems items;
  EntityData& site = *hex.owner;
  if (!RallyUtils::HasGroup(site)) {
    MenuUtils::AddMenuItem(ClaimItem(hex), items);
    return items;
  }
  if (hex.aid == 0 || site.aid != hex.aid) return items;
  const RallyJoinOutcome outcome = RallyUtils::CanJoinGroup(hex.context, site, hex.uid, hex.aid);
  // A player who already takes part gets no entry to join again. After other failures the entry
  // stays, disabled.
  if (outcome != RallyJoinOutcome::Failed_UserInvolved) {
    MenuItemData item("ReinforceControlPoint");
    item.titleOverride = "ID_WORLD_REINFORCE_CONTROL_POINT";
    if (outcome != RallyJoinOutcome::Success) item.Disable(MenuUtils::GetDisableTypeForCanJoinRally(outcome));
    MenuUtils::AddMenuItem(std::move(item), items);
  }
  // This doesn't depend on the outcome above, so players who already take part can donate too.
  // Sacred sites don't offer it.
  if (site.type == EntityType::ControlPoint) MenuUtils::AddMenuItem(MenuItemData("RallyDonate"), items);
  return items;
}

}  // namespace

MenuItems MenuUtils::GetValidMenuItemsForControlPoint(const Context& context) {
  const SelectedHex hex(context);
  // OwnerOfType serves only as a test here, since SiteItems reads the owner from `hex` again.
  return OwnerOfType(hex, EntityType::ControlPoint, "control point") ? SiteItems(hex) : Items();
}

MenuItems MenuUtils::GetValidMenuItemsForSacredSite(const Context& context) {
  const SelectedHex hex(context);
  return OwnerOfType(hex, EntityType::SacredSite, "sacredsite") ? SiteItems(hex) : Items();
}

MenuItems MenuUtils::GetValidMenuItemsForAllianceHome(const Context& context) {
  const SelectedHex hex(context);
  Items items;
  const auto alliance = AllianceUtils::GetLocalAlliance();
  // This applies to the whole menu: an alliance that can't claim a home isn't offered to abandon
  // one either.
  if (!alliance || !AllianceUtils::CanClaimElderspire(*alliance)) return items;
  if (!hex.owner || hex.owner->type != EntityType::AllianceHome) return items;
  const EntityData& tree = *hex.owner;
  if (tree.aid != 0) {
    // A home that belongs to another alliance gives an empty list.
    if (tree.aid == hex.aid) AddMenuItem(MenuItemData("AbandonHome").SetEntityId(tree.eid), items);
    return items;
  }
  const std::int32_t limit = AllianceUtils::GetAllianceConfig(*alliance)->numElderspires;
  const std::int32_t claimed = AllianceUtils::GetNumClaimedElderspires(*alliance);
  engine::log::Info("trees owned : {} max {}", claimed, limit);
  // With a limit of 2, an alliance that has claimed 1 still gets the entry, and one that has
  // claimed 2 gets an empty list.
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
  // The builders read the selection themselves, so the type must fit what is selected. BaseActions
  // for a hex without a base logs an error and gives an empty list. A type without a case also
  // gives an empty list, but logs nothing.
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
