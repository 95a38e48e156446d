/*
 * Decides, before the builder window opens, whether a march to a hex can go ahead. A check reads
 * the continent, the player's state or the tutorial, then either reacts with a text, a question or
 * a dispatched action and returns true, or returns false so that its caller goes on.
 * TryToShowInvalidTargetPrompts chains the checks for harvestables, commanders and sites, and the
 * first that returns true ends the chain. The checks that look up a hex dereference context, so it
 * must be set before they run. During the guided part of the tutorial, the march itself can be
 * sent from here.
 */
#include <algorithm>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/map/ArmyActions.h"
#include "client/army/map/ArmyItems.h"
#include "client/army/march/MarchBuilderStore.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/SelectionActions.h"
#include "client/world/map/SelectionStore.h"
#include "engine/core/Find.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::ObjectType;
using WorldShared::SacredSiteState;

namespace MarchBuilder {

// Shows why the march cannot start. Always returns true, so that the `TryTo...` functions can pass it on.
static bool Refuse(const std::string& text) {
  // Callers pass either a bare localization key or a sentence that is already substituted.
  FloatingTextManager::SpawnTextUI(text);
  return true;
}

// Falls back to an empty name if there is no config, so a message can still be built.
static std::string CommonsName() {
  const BuildingConfig* commons = LocalPlayerUtils::GetCommonsConfig();
  return commons ? commons->FlavorName() : "";
}

// The hex only supplies the verb for the message; the caller has already compared the levels. The
// result is always true, as it comes from Refuse.
static bool RefuseForLevel(const ClientContinentContext& context, HexPos hex, std::int32_t required) {
  const std::string verb = Localizer::ToLower(HarvestUtils::GetHarvestTypeVerbText(context, hex));
  return Refuse(Localizer::Substitute("ID_COMMONS_LEVEL_REQUIRED")
                    .Param("number", std::to_string(required))
                    .Param("building", CommonsName())
                    .Param("harvestType", verb)
                    .Build());
}

bool MarchBuilderStore::TryToShowInvalidUserStatePrompts(HexPos hex, TargetType moveType) const {
  // Only starting a harvest rally is stopped here for want of an alliance; other move types pass
  // on to the tutorial check.
  if (moveType == TargetType::StartHarvestRally && !AllianceUtils::GetLocalAlliance()) {
    return Refuse("ID_RALLY_ALLIANCE_REQUIRED");
  }
  // Tutorial locks apply only until the island is complete, and only to attackable objects. After
  // that, the lookup below is skipped.
  if (NUEUtils::IsNUEIslandComplete(context.get())) return false;
  const auto object = context->continent().GetObjectAt(hex);
  if (!object || object->type != ObjectType::Attackable) return false;
  const auto lock = NUEUtils::HandleAttackNUEWMObject(object->configId);
  // The action carries the module and message of the lock, so its handlers can explain the
  // refusal. Without a lock nothing is dispatched and the march goes on.
  if (lock) Dispatcher::Dispatch(AttackLockedNPC{lock->moduleId, lock->errorMessage, hex});
  return lock.has_value();
}

// Returns true once the tutorial has explained healing.
static bool HasLearnedHealing() {
  // Missing tutorial progress counts as not having learned it.
  const auto progress = NUEDataManager::Tutorial();
  return progress && engine::Contains(progress->completed, "90");
}

// While the tutorial guides every step, a tap is enough to attack or encamp: sends the only suitable commander without
// asking. Never starts a harvest, but refuses one that requires a higher Commons level.
bool MarchBuilderStore::TryToAutoSelectCommander(HexPos hex, TargetType moveType) const {
  if (!NUEUtils::IsNUEOnRails()) return false;
  const auto object = context->continent().GetObjectAt(hex);
  auto commanders = ClientCommanderUtils::GetValidCommandersForHex(*context, hex);
  // The gate commander has to go before the list is counted. With one ordinary commander and the
  // gate commander, the size drops from 2 to 1, so the ordinary one can be sent without a
  // question.
  std::erase_if(commanders,
                [](const auto& commander) { return commander->commanderId == LocalPlayerUtils::GateCommanderId(); });
  if (commanders.empty()) {
    return Refuse("No commanders available to " + ClientCommanderUtils::GetValidCommanderActionForNode(object.get()) +
                  " this node");
  }
  CommanderData& commander = *commanders.front();
  // With two or more candidates the choice is the player's, and a commander without health can't
  // be sent; both cases fall back to the normal flow.
  if (commanders.size() > 1 || ClientCommanderUtils::GetHealth(commander) <= 0) return false;

  const WorldHarvestableConfig* harvestable =
      object && object->type == ObjectType::Harvestable
          ? WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId)
          : nullptr;
  if (harvestable) {
    // IsUnlocked reports the level it wants through requiredLevel, which the refusal below shows.
    // An unlocked harvestable returns false, which leaves the harvest to the normal flow.
    std::int32_t requiredLevel = 0;
    if (HarvestUtils::IsUnlocked(*harvestable, LocalPlayerUtils::GetCommonsLevel(), LocalPlayerUtils::EntityFaction(),
                                 requiredLevel)) {
      return false;
    }
    return RefuseForLevel(*context, SelectionStore::Instance().GetState()->SelectedHexPos, requiredLevel);
  }
  if (ClientCommanderUtils::IsBusy(*context, commander, /*countGateArmiesAsBusy=*/true)) return false;

  const std::string armyId(ArmyUtils::DefaultArmyId);
  // One destroyed building is enough to count as hurt, even at 0.9 health. Without such damage the
  // limit is inclusive: 0.5 is hurt, 0.51 is not.
  const bool isHurt = ClientCommanderUtils::HasAtleastOneBuildingDestroy(commander) ||
                      ClientCommanderUtils::GetHealth(commander) <= 0.5f;
  // Filled in by CanAffordMoveOrder, so that HandleNotAffordMove knows which resource is lacking.
  std::optional<RedeemerObject> cost;
  if (isHurt && !HasLearnedHealing()) {
    Dispatcher::Dispatch(CommanderNeedsHeal{commander.commanderId, hex});
  } else if (!isHurt && !ClientCommanderUtils::CanAffordMoveOrder(*context, hex, cost)) {
    HandleNotAffordMove(cost);
  } else if (!isHurt && (moveType == TargetType::StartAttackRally || moveType == TargetType::StartHarvestRally)) {
    // The final 0 is the index of the waiting time. No window has asked for one here, so the rally
    // uses the first entry.
    Dispatcher::Dispatch(AssembleAndStartRally{commander.commanderId, armyId, hex, 0});
  } else {
    Dispatcher::Dispatch(AssembleAndSendArmy{commander.commanderId, armyId, hex});
  }
  // Reached from all the branches above, also when no army left because the commander needs
  // healing or the cost can't be paid. The tap has been answered in these cases too, hence true.
  Dispatcher::Dispatch(ClearSelectionAction{});
  return true;
}

// The order decides which reason the player sees: first the harvestable itself, then the lack of a
// commander, then the owner of the hex. A hex without an owner has nothing more to check after the
// commanders.
bool MarchBuilderStore::TryToShowInvalidTargetPrompts(HexPos hex, TargetType moveType) const {
  const auto object = context->continent().GetObjectAt(hex);
  const auto owner = context->continent().GetOwnerAt(hex);
  if (object && object->type == ObjectType::Harvestable && TryToShowInvalidHarvestablePrompts(*object, hex, moveType)) {
    return true;
  }
  if (TryToShowNoCommanderPrompts(hex, moveType)) return true;
  if (!owner) return false;
  if (WorldShared::EntityUtils::IsSite(*owner)) return TryToShowInvalidSitePrompts(*owner);
  if (!WorldShared::CombatUtils::IsNPCBase(*owner)) return false;
  // The level limit holds for attacking an NPC base and for starting an attack rally, but not for
  // joining one. If the base requires level 8, a Commons of level 7 is refused and one of level 8
  // passes.
  const std::int32_t requiredLevel = WorldShared::RallyUtils::GetMinCommonsLevelForNPCRally(owner->level);
  const bool isAttack = moveType == TargetType::StartAttackRally || moveType == TargetType::Attack;
  if (!isAttack || LocalPlayerUtils::GetCommonsLevel() >= requiredLevel) return false;
  return Refuse(Localizer::Substitute("ID_RALLY_COMMONS_LEVEL_REQUIRED",
                                      {{"level", std::to_string(requiredLevel)}, {"building", CommonsName()}}));
}

bool MarchBuilderStore::TryToShowInvalidHarvestablePrompts(const WorldShared::ObjectData& object, HexPos hex,
                                                           TargetType moveType) const {
  // An aid of 0 means that the object belongs to no alliance and is open to everyone. An object of
  // alliance 12 is refused to a player of alliance 7, and also to one whose local aid is 0.
  if (object.aid > 0 && object.aid != AllianceUtils::LocalAID()) return Refuse("ID_UI_NOT_IN_ALLIANCE");
  const std::int64_t now = Hux::Time::NowMS();
  // Timestamps are in milliseconds and the display takes whole seconds, rounded down: with 90,500
  // ms left the player reads the text for 90 seconds.
  if (object.refreshTS > 0 && object.refreshTS > now) {
    return Refuse(Localizer::Substitute("ID_SS_HARVESTABLE_CD", "time",
                                        TimeUtils::GameFormatSeconds((object.refreshTS - now) / 1000)));
  }
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const WorldHarvestableConfig* config = rules.GetWorldHarvestableConfig(object.configId);
  // An object without a config has no known level, so it doesn't hold up the march here.
  if (!config) return false;
  std::int32_t requiredLevel = 0;
  // A rally must meet both limits, so the higher one counts: 10 for rallies and 12 for this
  // harvestable gives 12. Joining a rally matches neither branch and keeps 0, which sets no level
  // requirement.
  if (moveType == TargetType::StartHarvestRally) {
    requiredLevel = std::max(rules.GetUnlockLevelForRallyHarvest(LocalPlayerUtils::Faction()), config->minCommonsLevel);
  } else if (moveType == TargetType::Harvest) {
    requiredLevel = config->minCommonsLevel;
  }
  if (LocalPlayerUtils::GetCommonsLevel() >= requiredLevel) return false;
  return RefuseForLevel(*context, hex, requiredLevel);
}

// If no commander is available for the target, lets the tutorial explain what to do. Returns false if the tutorial has
// no step for this case; the window that opens next then shows the problem.
bool MarchBuilderStore::TryToShowNoCommanderPrompts(HexPos hex, TargetType moveType) const {
  // The kind of work at the hex, such as "Hunt" or "Mine", selects the commanders that qualify. A
  // single available one ends the check.
  const std::string action = ClientCommanderUtils::GetValidCommanderActionForHex(*context, hex);
  if (!ClientCommanderUtils::GetAvailableCommandersForAction(*context, action).empty()) return false;
  const bool isRally = moveType == TargetType::StartHarvestRally || moveType == TargetType::JoinHarvestRally ||
                       moveType == TargetType::StartAttackRally || moveType == TargetType::JoinAttackRally;
  // The steps that unlock a first hunter or gatherer are tried before the general island step,
  // because they name the commander that this target needs. isRally tells their handlers whether
  // the player was after a rally.
  if ((action == "Hunt" || action == "Research") && NUEUtils::WantsFirstHunterUnlockContextual()) {
    Dispatcher::Dispatch(HunterReadyToUnlock{isRally});
  } else if ((action == "Forage" || action == "Mine") && NUEUtils::WantsFirstGathererUnlockContextual()) {
    Dispatcher::Dispatch(GathererReadyToUnlock{isRally});
  } else if (!NUEUtils::IsNUEIslandComplete(context.get())) {
    Dispatcher::Dispatch(NoCommanderOnNUEIsland{});
  } else {
    return false;
  }
  return true;
}

bool MarchBuilderStore::TryToShowInvalidSitePrompts(const WorldShared::EntityData& site) const {
  // A sacred site can still be marked Contested after its time has run out. Comparing expireTS
  // with the clock treats it as completed already; an expireTS of 0 means there is no end to
  // compare.
  const bool isOver = site.type == EntityType::SacredSite && site.ssState == SacredSiteState::Contested &&
                      site.expireTS > 0 && site.expireTS < Hux::Time::NowMS();
  if (site.ssState == SacredSiteState::Claimed || isOver) return Refuse("ID_SS_COMPLETED");
  if (site.ssState == SacredSiteState::Inactive) return Refuse("ID_SS_INACTIVE");
  // Asked last, so a player without an alliance hears first that a site is completed or inactive,
  // where joining an alliance would not help.
  if (!AllianceUtils::GetLocalAlliance()) return Refuse("ID_SS_ALLIANCE_REQUIRED");
  return false;
}

// ---- All march slots are taken

static std::string NextMarchUnlock() {
  // Tries the slots in order and returns the first that is still locked but can be unlocked now.
  // The id depends on the player's side, for example "slot1" or "slot1_Kovant". An empty result
  // means that neither slot qualifies.
  for (const char* slot : {"slot1", "slot2"}) {
    const std::string unlock = slot + std::string(BySide("", "_Kovant"));
    if (!LocalPlayerUtils::IsUnlocked(unlock) && LocalPlayerUtils::CanUnlock(unlock)) return unlock;
  }
  return {};
}

bool MarchBuilderStore::TryToPromptUserToRentArmySlot() const {
  // A free army entity is the only case that returns false. Past this line all the paths return
  // true, so the march stops even if the player dismisses the question.
  if (ClientCommanderUtils::GetNumAvailableArmyEntities(*context) > 0) return false;
  const std::int32_t unlocked = ClientCommanderUtils::GetNumUnlockedMarches();
  // The tutorial step needs the id of a concrete unlock, so it is skipped when three or more
  // marches are unlocked or no slot can be unlocked at the moment.
  const std::string unlock = unlocked <= 2 ? NextMarchUnlock() : std::string();
  if (!unlock.empty() && NUEUtils::WantsMarchUnlockContextual()) {
    Dispatcher::Dispatch(NeedsMarchUnlock{unlock});
    return true;
  }

  const bool hasAllPermanentSlots = unlocked >= 3;  // some old accounts have a fourth
  const std::string commons = Localizer::GetString("ID_COMMONS");
  GenericModal::InitInfo question{.title = "ID_NO_ARMIES_AVAILABLE_TITLE"};
  // The message has two halves: what is possible with permanent slots, then what is possible with
  // temporary ones. The branches below append the second half, so the first must be localized text
  // and not a bare key.
  question.msg = (hasAllPermanentSlots ? Localizer::GetString("ID_UNLOCKED_ALL_PERMANENT_ARMIES")
                                       : Localizer::Substitute("ID_UNLOCK_PERMANENT_ARMY", "buildingName", commons)) +
                 "\n\n";
  // With two rented slots there is nothing left to rent. The button then leads to the Commons, or
  // merely closes the question if the permanent slots are complete as well.
  if (ClientCommanderUtils::GetNumRentedSlots() == 2) {
    question.msg += Localizer::GetString("ID_ACTIVATED_ALL_TEMPORARY_ARMIES");
    question.leftButtonText =
        hasAllPermanentSlots ? "ID_UI_OKAY" : Localizer::GetString("ID_UI_GOTO_BUTTON") + " " + commons;
    // The flag is captured by value because the answer can arrive after this function has
    // returned.
    GenericModal::Open(question, [hasAllPermanentSlots](bool isConfirmed) {
      if (isConfirmed && !hasAllPermanentSlots) HomeMapController::RegionFindItem("commons", "RequiredBuildingClass");
    });
    return true;
  }
  // An own copy of the id, as the callback below keeps it until the player answers.
  const std::string rental(ClientCommanderUtils::GetRentalConfigId());
  // The tutorial may explain renting in place of the question, but only while the first rental is
  // the one on offer.
  if (rental == "rental1" && NUEUtils::WantsMarchRentalContextual()) {
    Dispatcher::Dispatch(MarchRentalContextual{});
    return true;
  }
  question.msg += Localizer::GetString("ID_ACTIVATE_TEMPORARY_ARMY");
  question.leftButtonText = "ID_ADD_EXTRA_ARMY";
  GenericModal::Open(question, [rental](bool isConfirmed) {
    if (isConfirmed) Hux::UIUtils::ShowArmyRentalItemSelector(rental);
  });
  return true;
}

}  // namespace MarchBuilder
