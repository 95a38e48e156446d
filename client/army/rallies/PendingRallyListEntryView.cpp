/*
 * Draws one rally as a row of the popup and handles the taps on it. Render starts with FindState,
 * which stores rallyState and incomingEntity; the helpers for colors, labels and times read these
 * two fields and so depend on that order. Everything else comes from the rally in the props. One
 * button state decides the button's text, its look and the effect of a tap. Between renders, a
 * tick rewrites only the time texts, and it still uses the state found by the last render.
 */
#include "client/army/rallies/PendingRallyListEntryView.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderSmallViews.h"
#include "client/army/map/ArmyActions.h"
#include "client/army/map/ArmyItems.h"
#include "client/army/rallies/RallyActions.h"
#include "client/combat/reports/details/BattleDetailsConfig.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/details/WorldDetailsPopup.h"
#include "client/world/map/objects/WorldTargetView.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;

// CloseTop takes whatever popup is on top, so this must run while the list is the topmost one. The
// position is passed by value and therefore outlives the row, should closing the list destroy it.
static void CloseListAndShow(HexPos pos) {
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
  AudioSelect::Play();
  Dispatcher::Dispatch(SelectAndCenterOnHex{pos});
}

ElementPtr PendingRallyListEntryView::Render() {
  FindState();
  const bool isDefenseRally = Rally().IsDefenseRally();
  auto root = GetComponentRoot();
  // The code below binds nodes by name in whichever prefab is chosen, so both need the common
  // ones. MainActionLabel is bound only for defense rallies, ActionStateLabel only for the others.
  auto row = root->Add(
      Prefab("PendingRallyListEntryWidget", isDefenseRally ? kBaseEntryPrefab : kEntryPrefab, GOP(), Flags::PooledUI));
  for (const char* info : {"InfoButton", "InfoButtonCollider"}) {
    row->Add(Bind(info, GOP().SetOnClick(this, &PendingRallyListEntryView::OnInfoClicked)));
  }
  AddLeader(*row);
  // Each call returns false without adding anything if its kind of target is absent, so just one
  // of the three fills the title and the second container. A target entity wins over a target
  // object.
  if (!AddTargetEntity(*row) && !AddTargetObject(*row)) AddOpponent(*row, incomingEntity, "ID_DEFENSE_RALLY");
  AddActionArea(*row->Add(Bind("ActionArea")));
  AddIcons(*row, BannerColor());
  return root;
}

void PendingRallyListEntryView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &PendingRallyListEntryView::OncePerSecond);
  // Fills in the times right away; otherwise they would wait for the first tick.
  OncePerSecond();
}

void PendingRallyListEntryView::FindState() {
  // The call returns the state and also fills in incomingEntity, so the two fields belong together
  // and describe the same moment. Ticks and taps don't refresh them.
  rallyState = ActiveRallyUtils::GetActiveRallyState(Continent(), Rally(), incomingEntity);
}

// ---- Leader and target

bool PendingRallyListEntryView::HasTarget() const {
  // A rally whose target is its own leader counts as having none. The IDs are compared because two
  // pointers can refer to the same entity.
  return Rally().targetEntity && Rally().targetEntity->eid != Rally().leaderEntity->eid;
}

void PendingRallyListEntryView::AddText(ViewElement& row, const char* container, const std::string& text,
                                        const std::string& count, const Color& color) {
  // Switched on explicitly because AddOpponent may have hidden this container earlier, and the row
  // comes from a pool.
  auto group = row.Add(Bind(container, GOP().SetActive(true)));
  group->Add(Bind("Text", GOP().SetLabelText(text).SetWidgetColor(color)));
  group->Add(Bind("Count", GOP().SetLabelText(count).SetWidgetColor(color)));
  // An empty count hides the icon too, so that a target without participants shows only its name.
  group->Add(Bind("CountIcon", GOP().SetWidgetColor(color).SetIsRendering(!count.empty())));
}

// The player's own alliance sees the count and the maximum, such as 3 and 10; for others only "3"
// is shown. An entity without a group yields 0 and the general maximum in a base defense, and an
// empty text otherwise.
std::string PendingRallyListEntryView::GetDisplayedParticipantCount(const EntityData& entity) const {
  const auto ratio = [](std::size_t count, std::int32_t maximum) {
    return Localizer::Substitute("ID_BASIC_RATIO")
        .Param("number1", std::to_string(count))
        .Param("number2", std::to_string(maximum))
        .Build();
  };
  if (const auto& group = entity.groupData) {
    const std::size_t count = group->participants.size();
    return entity.aid == AllianceUtils::LocalAID() ? ratio(count, group->maxParticipants) : std::to_string(count);
  }
  return ActiveRallyUtils::IsBaseDefense(Rally()) ? ratio(0, WorldRulesFacade::Instance().GetMaxRallySize()) : "";
}

std::string PendingRallyListEntryView::LeaderName() const {
  EntityData& leader = *Rally().leaderEntity;
  return ActiveRallyUtils::IsSSNode(Rally()) ? WorldViewUtils::GetControlPointName(Continent(), leader)
                                             : WorldViewUtils::GetDisplayName(leader);
}

void PendingRallyListEntryView::AddLeader(ViewElement& row) const {
  AddText(row, "Container1", LeaderName(), GetDisplayedParticipantCount(*Rally().leaderEntity),
          StyleGuide::textLightAlpha70());
}

bool PendingRallyListEntryView::AddTargetEntity(ViewElement& row) const {
  if (!HasTarget()) return false;
  const EntityData& target = *Rally().targetEntity;
  AddText(row, "Container2", WorldViewUtils::GetDisplayName(target), GetDisplayedParticipantCount(target),
          GetTextColor());
  // In a base defense the target entity is the attacker, hence the different title.
  const bool isDefense = ActiveRallyUtils::IsBaseDefense(Rally());
  row.Add(Bind("TitleLabel", GOP().SetLabelText(isDefense ? "ID_DEFENSE_RALLY" : "ID_COMBAT_RALLY")));
  return true;
}

std::string PendingRallyListEntryView::HarvestTitle() const {
  const std::string type =
      HarvestUtils::GetHarvestableType(Rally().targetObject.get(), LocalPlayerUtils::EntityFaction());
  // Builds a localization key: a type of "gold" gives "ID_GOLD_RALLY". An empty type gives an
  // empty title rather than the broken key "ID__RALLY".
  return type.empty() ? "" : "ID_" + engine::ToUpper(type) + "_RALLY";
}

bool PendingRallyListEntryView::AddTargetObject(ViewElement& row) const {
  const auto& object = Rally().targetObject;
  if (!object) return false;
  // The config can be missing. The texts are then blank, but the method still returns true,
  // because the rally does have a target and must not be drawn as a defense.
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  AddText(row, "Container2", config ? config->FlavorName() : "", "", StyleGuide::textLightAlpha70());
  row.Add(Bind("TitleLabel", GOP().SetLabelText(config ? HarvestTitle() : "")));
  return true;
}

void PendingRallyListEntryView::AddOpponent(ViewElement& row, const Entity& opponent, const std::string& title) {
  row.Add(Bind("TitleLabel", GOP().SetLabelText(title)));
  // With no opponent known, the title stays and the second container disappears.
  if (!opponent) {
    row.Add(Bind("Container2", GOP().SetActive(false)));
    return;
  }
  AddText(row, "Container2", WorldViewUtils::GetDisplayName(*opponent), GetDisplayedParticipantCount(*opponent),
          GetTextColor());
  // The handler reads incomingEntity and not `opponent`, so a caller that passed another entity
  // would send the player to the wrong place.
  row.Add(Bind("Container2Collider", GOP().SetOnClick(this, &PendingRallyListEntryView::OnContainer2Clicked)));
}

engine::Color PendingRallyListEntryView::GetTextColor() const {
  // A base defense is red in every state; other rallies turn red only during a fight or when an
  // attack is coming.
  const bool isInDanger = rallyState == ActiveRallyState::Combat || rallyState == ActiveRallyState::PendingAttack ||
                          rallyState == ActiveRallyState::IncomingAttack || ActiveRallyUtils::IsBaseDefense(Rally());
  return isInDanger ? StyleGuide::red() : StyleGuide::textLightAlpha70();
}

engine::Color PendingRallyListEntryView::BannerColor() const {
  // Unlike GetTextColor, this ignores rallyState: a defense rally keeps its red banner even while
  // nothing threatens it. The target test comes first, so green is left for rallies that have only
  // an object.
  if (HasTarget() || Rally().IsDefenseRally()) return StyleGuide::red();
  return Rally().targetObject ? StyleGuide::green() : StyleGuide::textLightAlpha70();
}

void PendingRallyListEntryView::AddIcons(ViewElement& row, const Color& bannerColor) {
  const Entity& leader = Rally().leaderEntity;
  const Entity& ownArmy = Rally().localEntity;
  const Entity& target = Rally().targetEntity;
  // localEntity is null when the player has no army in this rally; the hero container then stays
  // empty.
  row.Add(Bind("LocalHeroLabel", GOP().SetIsRendering(ownArmy != nullptr)));
  row.Add(Bind("LocalHeroIndicator", GOP().SetIsRendering(ownArmy != nullptr)));
  auto hero = row.Add(Bind("LocalHeroContainer"));
  if (ownArmy) {
    hero->Add(HeroIconView::Element("HeroIconView", ownArmy->configId, ownArmy->level,
                                    WorldShared::EntityUtils::GetHealth(Continent(), *ownArmy)));
  }

  const auto& object = Rally().targetObject;
  // An entity's level goes before an object's tier. A level 12 NPC base shows 12 on a background,
  // a tier 4 object shows 4 without one. With neither, the badge is switched off, so the 0 in its
  // label is not seen.
  const bool hasLevel = target && (WorldShared::CombatUtils::IsNPCBase(*target) || !target->baseId.empty());
  std::int32_t level = 0;
  if (hasLevel) {
    level = target->level;
  } else if (object) {
    level = object->tier;
  }
  auto badge = row.Add(Bind("LevelIndicator", GOP().SetActive(hasLevel || object)));
  badge->Add(Bind("Bg", GOP().SetIsRendering(hasLevel)));
  badge->Add(Bind("Label", GOP().SetLabelText(std::to_string(level))));

  row.Add(Bind("ViewTargetButton", GOP().SetOnClick(this, &PendingRallyListEntryView::OnTargetClicked)));
  auto picture = row.Add(Bind("TargetContainer"));
  picture->Add(WorldTargetView::Element("TargetView", leader, BattleDetailsConfig::Instance().TargetScale,
                                        /*isRendering=*/true));
  picture->Add(Bind("Tier", GOP().SetIsRendering(object != nullptr)));

  // Without a group there is no target ID to look up, so the icon falls back to the one for an
  // attack.
  const std::string action = leader->groupData ? ClientCommanderUtils::GetActionForTargetId(leader->groupData->targetId)
                                               : std::string(CommanderClassConfig::CMDR_ACTION_Attack);
  const CommanderClassConfig* commanderClass = ClientCommanderUtils::GetCommanderClassConfigForAction(action);
  row.Add(Bind("RallyTypeIcon", GOP().SetSpriteName(commanderClass ? commanderClass->icon : "")));
  row.Add(Bind("RallyFlagIconBG", GOP().SetWidgetColor(bannerColor)));
}

// ---- Action button

PendingRallyListEntryView::ButtonState PendingRallyListEntryView::GetButtonState() const {
  // Worked out at each call and not stored, so a tap acts on the current state even if the button
  // was drawn earlier.
  return ActiveRallyUtils::GetActionButtonState(Rally(), Rally().localEntity);
}

static std::string GetActionButtonText(ActiveRallyUtils::ActionButtonState state) {
  using State = ActiveRallyUtils::ActionButtonState;
  // There is no default case, which lets the compiler warn when a new state has no text.
  switch (state) {
    case State::Join: return "ID_UI_JOIN_PENDING_RALLY";
    case State::SpeedUp: return "";  // the button shows the remaining time instead
    case State::Leave: return "ID_UI_LEAVE_PENDING_RALLY";
    case State::Launch: return "ID_UI_LAUNCH_PENDING_RALLY";
    case State::Members: return "ID_MEMBERS";
    case State::Watch: return "ID_WATCH";
    case State::Reinforce: return "ID_BUTTON_REINFORCE";
  }
  return {};
}

bool PendingRallyListEntryView::IsButtonEnabled(ButtonState state) const {
  // Launching follows the rules for the whole rally, while Join and Reinforce ask whether this
  // player may join the leader's group. The remaining states are always enabled.
  if (state == ButtonState::Launch) return RallyUtils::CanLaunchNow(Continent(), Rally());
  if (state != ButtonState::Join && state != ButtonState::Reinforce) return true;
  return LocalPlayerUtils::ShouldAllowJoinGroup(Continent(), *Rally().leaderEntity) ==
         WorldShared::RallyJoinOutcome::Success;
}

void PendingRallyListEntryView::AddActionButton(ViewElement& area) {
  const ButtonState state = GetButtonState();
  CTAButtonProperties button;
  button.color = CTAButton::StyleColor::Secondary;
  button.label1 = GetActionButtonText(state);
  button.style = IsButtonEnabled(state) ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  // The label is still empty in this state; ShowTimeLeftOnButton writes the time into it.
  if (state == ButtonState::SpeedUp) {
    button.mode = CTAButton::Mode::OneLineWithIcon;
    button.icon = "ic_time";
  }
  button.useContainerBounds = true;
  button.onClick = {this, &PendingRallyListEntryView::OnActionButtonClicked};
  area.Add(Bind("ActionButtonContainer"))->Add(CTAButtonView::Element("ActionButton", button));

  const bool wantsTimer = WantsActionTimer();
  // Only the visibility is set here. The text comes from OncePerSecond.
  area.Add(Bind("TimeRemainingLabel", GOP().SetIsRendering(wantsTimer)));
  area.Add(Bind("TimeRemainingDescLabel", GOP().SetIsRendering(wantsTimer).SetLabelText(GetActionTimerLabel())));
}

void PendingRallyListEntryView::AddActionArea(ViewElement& area) {
  AddActionButton(area);
  const Entity& leader = Rally().leaderEntity;
  const Entity& ownArmy = Rally().localEntity;
  if (Rally().IsDefenseRally()) {
    area.Add(Bind("MainActionLabel", GOP().SetLabelText(GetMainActionLabel()).SetWidgetColor(GetTextColor())));
  } else {
    area.Add(Bind("ActionStateLabel", GOP().SetLabelText(GetActionStateLabel())));
  }
  const ButtonState state = GetButtonState();
  // Late means that the player's army arrives after the group's stateTS: with a nextTS of 130000
  // and a stateTS of 120000 it is 10 seconds late. The order of the tests matters, as HasGroup
  // guards groupData, and the code relies on SpeedUp implying that ownArmy is set.
  const bool isLate = !Rally().IsDefenseRally() && state == ButtonState::SpeedUp && RallyUtils::HasGroup(*leader) &&
                      ownArmy->pos.nextTS > leader->groupData->stateTS;
  area.Add(Bind("ArrivedBadge", GOP().SetIsRendering(state == ButtonState::Leave)));
  area.Add(Bind("WarningBadge", GOP().SetIsRendering(isLate)));
}

bool PendingRallyListEntryView::WantsActionTimer() const {
  // While the rally moves, a player with an army in it gets no timer here, since OncePerSecond
  // shows the time of a moving army on the button.
  return RallyUtils::IsGathering(*Rally().leaderEntity) ||
         (rallyState == ActiveRallyState::Moving && !Rally().localEntity) ||
         rallyState == ActiveRallyState::PendingAttack || rallyState == ActiveRallyState::IncomingAttack;
}

// A null army counts as not moving, which spares the callers a test of their own.
static bool IsOnItsWay(const ActiveRallyUtils::Entity& army) { return army && MovementUtils::IsMoving(*army); }

std::string PendingRallyListEntryView::GetActionTimerLabel() const {
  // The wording has to match what GetMillisecondsLeft counts down to: an attacker's arrival in
  // these two cases, a launch in the rest.
  const bool arrives = (ActiveRallyUtils::IsBaseDefense(Rally()) && IsOnItsWay(Rally().targetEntity)) ||
                       (ActiveRallyUtils::IsSSNode(Rally()) && IsOnItsWay(incomingEntity));
  return arrives ? "ID_UI_BATTLE_DETAILS_STATUS_ARRIVES_IN" : "ID_UI_BATTLE_DETAILS_STATUS_LAUNCHES_IN";
}

std::string PendingRallyListEntryView::GetActionStateLabel() const {
  const Entity& ownArmy = Rally().localEntity;
  if (!ownArmy) return {};
  // Only an army in someone else's rally can be shown as moving. A player who leads the rally sees
  // ID_READY even while marching.
  return ownArmy->eid != Rally().leaderEntity->eid && MovementUtils::IsMoving(*ownArmy) ? "ID_MOVING" : "ID_READY";
}

std::string PendingRallyListEntryView::GetMainActionLabel() const {
  if (ActiveRallyUtils::IsBaseDefense(Rally())) {
    // A base defense goes by the attacker's current movement, whereas a node below goes by the
    // stored rallyState.
    return IsOnItsWay(Rally().targetEntity) ? "ID_INCOMING_ATTACK" : "ID_PENDING_ATTACK";
  }
  if (!ActiveRallyUtils::IsSSNode(Rally())) return {};
  if (rallyState == ActiveRallyState::IncomingAttack) return "ID_INCOMING_ATTACK";
  return rallyState == ActiveRallyState::PendingAttack ? "ID_PENDING_ATTACK" : "ID_DEFENDING";
}

// ---- Remaining time

int PendingRallyListEntryView::SecondsUntilArrival(const Entity& army) const {
  // Dereferences the army without a test, so callers must know that it is set, for instance
  // through IsOnItsWay. The cast drops any fraction of a second.
  return static_cast<int>(MovementUtils::GetSecondsRemaining(Continent(), *army));
}

std::int64_t PendingRallyListEntryView::GetMillisecondsLeft() const {
  const std::int64_t now = Continent().clock().GetTime();
  if (ActiveRallyUtils::IsSSNode(Rally())) {
    if (rallyState == ActiveRallyState::PendingAttack) return incomingEntity->groupData->stateTS - now;
    // The 64-bit factor keeps the product from overflowing: 3,000,000 seconds become 3,000,000,000
    // ms, more than a 32-bit int can hold.
    return rallyState == ActiveRallyState::IncomingAttack ? SecondsUntilArrival(incomingEntity) * std::int64_t{1000}
                                                          : 0;
  }
  const Entity& target = Rally().targetEntity;
  const bool isDefense = ActiveRallyUtils::IsBaseDefense(Rally());
  if (isDefense && IsOnItsWay(target)) return SecondsUntilArrival(target) * std::int64_t{1000};
  // GetRallyExpTime is used only if there is something to count down for: an attacker in a base
  // defense, or otherwise a leader with a group. If not, the time left is 0.
  const bool hasTime = isDefense ? target != nullptr : RallyUtils::HasGroup(*Rally().leaderEntity);
  return hasTime ? Rally().GetRallyExpTime() - now : 0;
}

void PendingRallyListEntryView::ShowTimeLeftOnButton(const Entity& army) {
  if (actionButton) actionButton->SetLabel1(TimeUtils::GameFormatSeconds(SecondsUntilArrival(army)));
}

// Writes straight into the labels instead of rendering the row again each second. Colors, badges
// and the button's kind therefore change only with the next render, and the button keeps its last
// time once the army has arrived.
void PendingRallyListEntryView::OncePerSecond() {
  if (timeRemainingLabel) timeRemainingLabel->SetText(TimeUtils::GameFormatMS(GetMillisecondsLeft()));
  if (IsOnItsWay(Rally().localEntity)) ShowTimeLeftOnButton(Rally().localEntity);
}

// ---- Taps

PendingRallyListEntryView::Entity PendingRallyListEntryView::GetArmyToSpeedUp() const { return Rally().localEntity; }

// If the player cannot join, `RallyStore` shows why.
void PendingRallyListEntryView::OnActionButtonClicked() {
  const Entity& leader = Rally().leaderEntity;
  const Entity& ownArmy = Rally().localEntity;
  const ButtonState state = GetButtonState();
  const bool isBase = ActiveRallyUtils::IsBaseDefense(Rally());
  switch (state) {
    case ButtonState::Join: return Dispatcher::Dispatch(RallyJoinClicked{leader->eid});
    case ButtonState::Reinforce: return Dispatcher::Dispatch(TryToReinforce{leader});
    case ButtonState::Leave: return Dispatcher::Dispatch(SendArmyHome{ownArmy->eid});
    case ButtonState::Launch:
      // The disabled style changes only the look and the tap still gets here, so Launch has to be
      // checked again. Join and Reinforce go through unchecked.
      if (!IsButtonEnabled(state)) return;
      return Dispatcher::Dispatch(LaunchRally{leader->eid});
    case ButtonState::SpeedUp:
      return ItemSelectorPopup::Open(std::make_shared<ArmyMoveSpeedISDP>(GetArmyToSpeedUp()->eid, *continentContext));
    case ButtonState::Members:
      // In a base defense the leader entity is the base itself, so the same ID has to be opened as
      // another type.
      return WorldDetailsPopup::Open(isBase ? EntityType::Base : EntityType::Army, leader->eid);
    case ButtonState::Watch: return WorldDetailsPopup::Open(WorldDetailsPopup::Mode::GroupBattles, leader->eid);
  }
}

void PendingRallyListEntryView::OnInfoClicked() {
  AudioSelect::Play();
  // The two kinds of defense have their own details and are tested first; whatever is left gets
  // the general rally details.
  if (ActiveRallyUtils::IsBaseDefense(Rally())) {
    return Dispatcher::Dispatch(ShowPendingBaseDefenseRallyDetails{props->entry});
  }
  if (ActiveRallyUtils::IsSSNode(Rally())) return Dispatcher::Dispatch(ShowPendingSSSDefenseRallyDetails{props->entry});
  Dispatcher::Dispatch(ShowPendingRallyDetails{props->entry});
}

void PendingRallyListEntryView::OnTargetClicked() {
  const EntityData& leader = *Rally().leaderEntity;
  // Invalid stands for nowhere to go. A defense rally leads to the leader's own position, any
  // other to the target of its group; if there is no group either, the tap does nothing and the
  // list stays open.
  HexPos pos = HexPos::Invalid;
  if (Rally().IsDefenseRally()) {
    pos = leader.pos.next;
  } else if (leader.groupData) {
    pos = leader.groupData->targetPos;
  }
  if (pos != HexPos::Invalid) CloseListAndShow(pos);
}

void PendingRallyListEntryView::OnContainer2Clicked() {
  // Tested again at the tap, because a render since the handler was bound may have left the field
  // empty.
  if (incomingEntity) CloseListAndShow(incomingEntity->pos.next);
}
