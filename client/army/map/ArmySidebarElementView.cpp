/*
 * Draws one slot of the army sidebar and handles taps on it and on the matching perches in the
 * home base. Render chooses a state widget from displayStatus and fills in texts, timer and
 * target; between renders, a tick each second rewrites only the timer label. A tap on the slot
 * leads to a rental, an unlock or the army itself. A tap on a perch reaches the mounted slots as a
 * dispatched action, so each slot must work out whether the tap is meant for it. lastStatus is
 * updated after rendering, which lets the status text depend on what the army did before.
 */
#include "client/army/map/ArmySidebarElementView.h"

#include "client/army/map/ArmyItems.h"
#include "client/army/map/ArmyStatusText.h"
#include "client/army/map/SidebarStore.h"
#include "client/army/rallies/PendingRallyListControllerView.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/levelups/CelebrationManager.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/ItemSourceInfo.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/data/WorldManager.h"
#include "client/world/finder/LocateUtils.h"
#include "client/world/map/objects/WorldTargetView.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;
using enum CmdrDisplayStatus;

// ---- Rendering

ElementPtr ArmySidebarElementView::Render() {
  auto root = GetComponentRoot();
  // Inactive rather than hidden: hidden widgets still take taps.
  auto display = root->Add(
      Prefab("StatusDisplay", "UI/SharedComponents/HUD/ArmySidebarWidget", GOP().SetActive(props->isRendering)));
  // Stays true unless one of the four states below matches, so every other status, including None,
  // uses ActiveState.
  bool isActive = true;
  for (const auto& [id, status] : {std::pair{"LockedState", Locked},
                                   {"RentState", Rental},
                                   {"IdleState", Idle},
                                   {"UnlockableState", Unlockable}}) {
    const bool isShown = props->displayStatus == status;
    // All four states are bound in each render, not just the matching one, so that the state shown
    // before is switched off.
    display->Add(Bind(id, GOP().SetActive(isShown).SetOnClick(this, &ArmySidebarElementView::OnBackgroundClicked)));
    if (isShown) isActive = false;
  }
  AddActiveState(*display->Add(
      Bind("ActiveState", GOP().SetActive(isActive).SetOnClick(this, &ArmySidebarElementView::OnBackgroundClicked))));
  return root;
}

// Danger is wider than fighting: a harvesting army with showCombatWarning gets the combat
// background and a red status, but no join button, because that needs the status Combat. Exactly
// one of the two backgrounds is active, and a selected slot gets the frame that goes with it.
void ArmySidebarElementView::AddActiveState(ReactiveViewLayer::ViewElement& activeState) {
  const auto show = [&](const char* id, bool isShown) { activeState.Add(Bind(id, GOP().SetActive(isShown))); };
  const bool isFighting = props->displayStatus == Combat || props->displayStatus == PotentionalCombat;
  const bool isInDanger = isFighting || props->showCombatWarning;
  show("Background", !isInDanger);
  show("BackgroundCombat", isInDanger);
  show("Selected", props->isSelected && !isInDanger);
  show("SelectedCombat", props->isSelected && isInDanger);
  show("RallyIndicator", props->entity && RallyUtils::HasGroup(*props->entity));
  const std::string status = StatusText();
  activeState.Add(Bind("StatusLabel", GOP()
                                          .SetActive(!status.empty())
                                          .SetLabelText(status)
                                          .SetWidgetColor(isInDanger ? StyleGuide::red() : StyleGuide::secondary())));
  const std::string time = TimerText();
  // The plate follows the timer text, which is empty when there is no time to show. The tick
  // changes only the label, so the plate appears or disappears with a render.
  show("TimerPlate", !time.empty());
  activeState.Add(Bind("TimerLabel", GOP().SetLabelText(time)));
  activeState.Add(Bind(
      "JoinButton",
      GOP().SetActive(props->displayStatus == Combat).SetOnClick(this, &ArmySidebarElementView::JoinButtonClicked)));
  auto target = activeState.Add(Bind("TargetContainer"));
  if (props->entity) target->Add(WorldTargetView::Element("TargetView", props->entity, 1, props->isRendering));
}

void ArmySidebarElementView::ComponentDidMount() {
  // The state widgets are looked up here and not in Render because the button offset is to be
  // added once per widget, after the widgets have been created.
  for (const auto& state : refGameObject->Find("StatusDisplay")->Children()) StyleGuide::AddButtonOffset(state.get());
  Listen(NoxTimeManager::Instance().OnHuxTick, &ArmySidebarElementView::OncePerSecond);
  Dispatcher::RegisterHandler(this, &ArmySidebarElementView::OnPerchObjectClicked);
  lastStatus = props->displayStatus;
}

// Must name the same handler as ComponentDidMount, or a removed slot would go on receiving perch
// taps.
void ArmySidebarElementView::ComponentWillUnmount() {
  Dispatcher::UnregisterHandler(this, &ArmySidebarElementView::OnPerchObjectClicked);
}

// Returns a text or a text ID for the status label; an empty result hides the label. Moving,
// Returning and Harvesting dereference the entity, so these statuses must come with one.
std::string ArmySidebarElementView::StatusText() const {
  switch (props->displayStatus) {
    case Moving:
    case Returning: return ArmyStatusText::Moving(**continentContext, *props->entity);
    case RallyWaiting: return "ID_ARMYSIDEBAR_RALLY_WAITING";
    case PotentionalCombat:
      if (props->entity && RallyUtils::HasGroup(*props->entity)) return "ID_ARMYSIDEBAR_COMBAT_PENDING";
      // In the first render after a change, lastStatus still holds the old status. An army that
      // was Moving therefore reads as about to fight, while one that was Harvesting reads as
      // fighting.
      return lastStatus == Moving || lastStatus == Returning ? "ID_STATUS_PRE_FIGHTING"
                                                             : "ID_ALLIANCE_RALLY_MESSAGE_STATUS_FIGHTING";
    case Harvesting: return ArmyStatusText::Harvesting(**continentContext, *props->entity);
    case DefendingBase:
    case DefendingControlPoint:
    case DefendingSacredSite: return "ID_ARMYSIDEBAR_DEFENDING";
    case Encamping: return "ID_ARMYSIDEBAR_ENCAMPED";
    default: return {};
  }
}

// ---- Remaining time

// Returns the time at which the rally's battle enters its next phase; 0 if unknown. It may be stored in the opponent's
// group.
static std::int64_t NextPhaseTime(const ClientContinentContext& context, const EntityData& rally) {
  // The rally's own time wins if it is set. If it is 0 and the opponent's group has 5000, the
  // result is 5000. The rally must have a group, which the caller checks first.
  if (rally.groupData->stateTS > 0) return rally.groupData->stateTS;
  const EntityData* opponent = RallyUtils::FindOpponentGroup(context, rally);
  return opponent && RallyUtils::HasGroup(*opponent) ? opponent->groupData->stateTS : 0;
}

// Computes the remaining time afresh on each call instead of counting down, so a missed tick does
// not make the display drift. Both Render and the tick use it, and an empty result means that
// there is no time to show.
std::string ArmySidebarElementView::TimerText() const {
  if (!props->entity) return {};
  const ClientContinentContext& context = **continentContext;
  const EntityData& army = *props->entity;
  const bool isRally = RallyUtils::HasGroup(army);
  switch (props->displayStatus) {
    case Moving:
    case Returning:
      return TimeUtils::CombatFormatSeconds(
          static_cast<std::int64_t>(MovementUtils::GetSecondsRemaining(context, army)));
    case RallyWaiting:
      return isRally ? TimeUtils::CombatFormatMS(army.groupData->stateTS - context.clock().GetTime()) : "";
    case PotentionalCombat: {
      // An unknown phase time of 0 minus the current time is far below zero, so it ends up as an
      // empty text just like a phase that is already over.
      const std::int64_t millisLeft = isRally ? NextPhaseTime(context, army) - Hux::Time::NowMS() : 0;
      return millisLeft > 0 ? TimeUtils::GameFormatMS(millisLeft) : "";
    }
    case Harvesting:
      return army.harvestData ? TimeUtils::GameFormatSeconds(HarvestUtils::GetSecondsRemaining(context, army)) : "";
    default: return {};
  }
}

// Writes straight to the label, which spares a full render each second. The label is checked first
// because it may not be bound.
void ArmySidebarElementView::OncePerSecond() {
  if (timerLabel) timerLabel->SetText(TimerText());
}

// ---- Taps

void ArmySidebarElementView::OnBackgroundClicked() {
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::ARMY_HUD_TAP)) return;
  switch (props->displayStatus) {
    case Rental: return UIUtils::ShowArmyRentalItemSelector(std::string(ClientCommanderUtils::GetRentalConfigId()));
    case Locked:
    case Unlockable: return Unlock();
    default: return SendCommander();
  }
}

// A Locked slot goes straight to the message about the required building. An Unlockable slot first
// tries to unlock and falls through to that message if the player cannot unlock it yet.
void ArmySidebarElementView::Unlock() const {
  const std::string ownUnlockId = SidebarStore::GetUnlockId(props->index);
  if (props->displayStatus == Unlockable) {  // the first slot must be unlocked before the second
    const std::string id = RegionViewUtils::ShouldUnlockSlot1Perch() ? SidebarStore::GetUnlockId(0) : ownUnlockId;
    if (LocalPlayerUtils::IsUnlocked(id)) return;  // unlocked by the previous tap
    if (LocalPlayerUtils::CanUnlock(id)) {
      LocalPlayerUtils::DoUnlock(id, {}, /*buyMissing=*/false);
      return CelebrationManager::DisplayNewArmyScreen();
    }
  }
  const UnlocksConfig* unlock = RulesFacade::Instance().GetUnlocksConfig(ownUnlockId);
  // Both lists are read with front() below, so neither may be empty. Only the first requirement is
  // shown, even if there are more.
  if (!unlock || unlock->RequiredBuildingLevel.empty() || unlock->RequiredBuildingType.empty()) return;
  const std::string building =
      RulesFacade::Instance().GetFlavorNameFromBuildingType(unlock->RequiredBuildingType.front());
  FloatingTextManager::SpawnTextUI(
      Localizer::Substitute("ID_COMMAND_SLOT_LOCKED",
                            {{"lvl", std::to_string(unlock->RequiredBuildingLevel.front())}, {"building", building}}));
}

// Leads the player to the nearest object to attack or harvest.
static void StartTourToNearestObject() {
  using WorldShared::ObjectType;
  const std::string& attackCost = BalanceDataFacade::Instance().Section(&BalanceData::army).NPCAttackCost;
  const auto costs = RedeemerObject::FromRedeemerString(attackCost);
  WorldShared::FindObjectCommand nearest{.uid = LocalPlayerUtils::uid(), .faction = LocalPlayerUtils::Faction()};
  // An empty cost list means that attacking is free. Otherwise attackable objects are included
  // only if the player can pay the first cost, so the tour does not lead to a fight the player
  // cannot start. Harvestable objects are always included.
  if (costs.empty() || LocalPlayerUtils::CanAffordCost(costs.front()))
    nearest.objectTypes.push_back(ObjectType::Attackable);
  nearest.objectTypes.push_back(ObjectType::Harvestable);
  if (const auto continent = WorldManager::PrimaryContinentContext()) {
    nearest.armyPower = static_cast<float>(LocateUtils::GetBestGuessAttackPower(*continent));
  }
  TourManager::Instance().GoThere(
      LocateUtils::SourceOnMap({}, LocateUtils::SourceType::WorldHarvest, WorldManager::Command(nearest)));
}

// Shared by taps on the slot and on its perch. The missing entity must be handled first because
// the other steps dereference it. A rally that is still gathering opens the rally list instead of
// being followed on the map.
void ArmySidebarElementView::SendCommander() const {
  if (!props->entity) return StartTourToNearestObject();
  if (RallyUtils::IsGathering(*props->entity)) return PendingRallyListControllerView::Open();
  Dispatcher::Dispatch(SelectAndFollowEntity{props->entity->eid});
}

void ArmySidebarElementView::JoinButtonClicked() {
  auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  // The manager or the combat may be missing by the time of the tap, for example if the battle has
  // just ended; the tap then does nothing.
  const auto combat = combats ? combats->GetCombatByCommanderId(props->commanderId) : nullptr;
  if (combat) combats->JoinCombat(combat->BattleKnobId, /*observer=*/false, WorldViewUtils::GetLookAtPositionHash());
}

// ---- Perches in the home base

// Whether this is the first slot with this status. Only the first one reacts to taps on perches.
static bool IsFirstWith(CmdrDisplayStatus status, std::int32_t index) {
  const auto state = SidebarStore::Instance().GetState();
  // Finds the first element in sidebar order with this status. If slots 1 and 2 are both Idle,
  // only slot 1 gets true, so one tap does not trigger both.
  const SidebarData* firstElement = engine::Find(state->sidebarElements, status, &SidebarData::status);
  return firstElement && firstElement->index == index;
}

// Runs in every mounted slot for the same tap. The checks below must let at most one slot act, or
// sounds and popups would come twice.
void ArmySidebarElementView::OnPerchObjectClicked(const PerchObjectClicked& action) {
  auto& log = WylCommon::WylLogger::GetLogger<ArmySidebarElementView>();
  if (!action.RegionObject) return log.Error("OnPerchObjectClicked perchObjectClicked.RegionObject == null");
  const std::string& name = action.RegionObject->Name();
  const RegionObjects* perch = RulesFacade::Instance().GetRegionObjectsConfig(name);
  if (!perch) return log.Error("OnPerchObjectClicked regionObjConfig == null");
  // Takes the last character of the name as a number that starts at 1: a name ending in '3' gives
  // index 2. This works for a single digit only.
  const std::int32_t perchIndex = name.back() - '1';
  const std::string& unlockId = perch->unlockId;
  if (props->displayStatus == Rental) {
    const bool isFree = (unlockId == "rental1" && !ClientCommanderUtils::HasActiveRentalSlot1()) ||
                        (unlockId == "rental2" && !ClientCommanderUtils::HasActiveRentalSlot2());
    // Ignores the tap if the tapped perch is already rented or belongs to no rental, if an earlier
    // Rental slot answers for it, or if a selector is already open.
    if (!isFree || !IsFirstWith(Rental, props->index) || ItemSelectorPopup::IsOpen()) return;
    AudioClick::Play();
    UIUtils::ShowArmyRentalItemSelector(std::string(ClientCommanderUtils::GetRentalConfigId()));
  } else if (props->displayStatus == Locked) {
    TapLockedPerch(unlockId, perchIndex);
  } else if (IsPerchOfArmy(unlockId, perchIndex)) {
    AudioClick::Play();
    SendCommander();
  }
}

// While both unlockable slots are locked, each one handles only taps on its own perch.
void ArmySidebarElementView::TapLockedPerch(const std::string& unlockId, std::int32_t perchIndex) const {
  // Perches with a rental ID or without an unlock ID are not handled here.
  if (!engine::ContainsText(unlockId, "slot")) return;
  // The last two elements of the sidebar are the slots that can be unlocked.
  const std::string firstSlotId = SidebarStore::GetUnlockId(3);
  const std::string secondSlotId = SidebarStore::GetUnlockId(4);
  const bool areBothLocked = !LocalPlayerUtils::IsUnlocked(firstSlotId) && !LocalPlayerUtils::IsUnlocked(secondSlotId);
  // Pairs slot and perch by parity: slot 3 takes perch index 3 and slot 4 takes perch index 4,
  // since 3 % 2 is 1 and 4 % 2 is 0. Once one of the two is unlocked, the test is skipped, so the
  // remaining locked slot answers whatever the parity.
  if (areBothLocked && props->index % 2 != perchIndex % 2) return;
  WylGameplay::AudioManager::Play("ui_generic_locked");
  // A tap on the second slot's perch is redirected to the first slot while that one has to be
  // unlocked first.
  const bool mustUnlockFirstSlot = unlockId == secondSlotId && RegionViewUtils::ShouldUnlockSlot1Perch();
  Dispatcher::Dispatch(UnlockObjectTapped{mustUnlockFirstSlot ? firstSlotId : unlockId});
}

bool ArmySidebarElementView::IsPerchOfArmy(const std::string& unlockId, std::int32_t perchIndex) const {
  // A perch without an unlock ID needs no unlocking, and rentals are not tracked as unlocks, so
  // IsUnlocked decides only for the rest.
  const bool isInUse =
      unlockId.empty() || engine::ContainsText(unlockId, "rental") || LocalPlayerUtils::IsUnlocked(unlockId);
  const RegionManager* region = RegionManager::Instance();
  const auto* controller = region ? region->SkyreaverRoostController() : nullptr;
  // The index comes from an object name, so it is checked against the number of roosts before it
  // is used. The controller is tested earlier in the same condition because it is null without a
  // region.
  if (!isInUse || !controller || perchIndex >= std::ssize(controller->Roosts)) return false;
  const SkyreaverRoostBehaviour& roost = *controller->Roosts[perchIndex];
  const auto army = roost.GetArmy();
  // A slot with an army or rally answers only for the roost that holds the same eid. A slot
  // without one goes on to the last line, where the first Idle slot answers for any roost that is
  // home.
  if (props->entity) return army && army->eid == props->entity->eid;
  const bool isGathering = army && RallyUtils::HasGroup(*army);  // a gathering rally has a slot of its own
  return roost.IsHome() && !isGathering && IsFirstWith(Idle, props->index);
}
