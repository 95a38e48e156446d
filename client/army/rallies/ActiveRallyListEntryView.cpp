/*
 * Draws one entry in the list of running rallies and refreshes its times. Render calls FindState
 * before anything else, because the parts added after it read `rallyState` and `incomingEntity`.
 * The layout decides which labels and buttons exist, and OncePerSecond then fills those that are
 * present with the time left for the harvest, the march or the gathering of an enemy rally. Where
 * the player can shorten a wait, its time is put on the button for doing so.
 */
#include "client/army/rallies/ActiveRallyListEntryView.h"

#include "client/army/map/ArmyItems.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Text.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;

ElementPtr ActiveRallyListEntryView::Render() {
  FindState();
  auto root = GetComponentRoot();
  auto row = root->Add(Prefab("ActiveRallyListEntryWidget", kEntryPrefab, GOP(), Flags::PooledUI));
  AddLeader(*row);
  AddTarget(*row);
  auto area = row->Add(Bind("ActionArea"));
  AddActionButton(*area);
  area->Add(Bind("MainActionLabel", GOP().SetLabelText(GetMainActionLabel()).SetWidgetColor(GetTextColor())));
  area->Add(Bind("ArrivedBadge", GOP().SetIsRendering(Rally().localEntity != nullptr)));
  AddHarvestTime(*row);
  AddIcons(*row, GetTextColor());
  return root;
}

// ---- Target

void ActiveRallyListEntryView::AddTarget(ViewElement& row) {
  // Tries the sources in order: the target entity, then an attacker or opponent, then the target
  // object. An enemy therefore takes the place of the object. If nothing is found, the opponent
  // part is still added, with a null opponent.
  if (AddTargetEntity(row)) return;
  const Entity opponent = incomingEntity ? incomingEntity : FindOpponent();
  if (!opponent && AddTargetObject(row)) return;
  std::string title = HarvestTitle();
  if (title.empty()) title = ActiveRallyUtils::IsSSNode(Rally()) ? "ID_DEFENSE_RALLY" : "ID_COMBAT_RALLY";
  AddOpponent(row, opponent, title);
}

// Returns the enemy in battle with the rally's leader. If that enemy is in a group, returns the group's leader.
ActiveRallyListEntryView::Entity ActiveRallyListEntryView::FindOpponent() const {
  EntityData& leader = *Rally().leaderEntity;
  if (!Continent().IsInCombat(leader)) return nullptr;
  for (const Entity& other : Continent().continent().GetEntitiesAt(leader.pos.next)) {
    // The first entity on the hex that is neither the leader nor of its alliance decides the
    // result; later ones are not looked at.
    if (other->eid == leader.eid || other->aid == leader.aid) continue;
    if (RallyUtils::HasGroup(*other)) return other;
    const EntityData* group = RallyUtils::FindGroupWithParticipant(Continent(), leader.pos.next, other->eid);
    // The group may not resolve to an entity. The result is then null, which AddTarget treats as
    // having no opponent.
    return group ? Continent().continent().TryGetEntity(group->eid) : other;
  }
  return nullptr;
}

engine::Color ActiveRallyListEntryView::GetTextColor() const {
  switch (rallyState) {
    case ActiveRallyState::None:
    case ActiveRallyState::Outpost:
    case ActiveRallyState::Defending: return StyleGuide::textLightAlpha70();
    case ActiveRallyState::Harvesting: return StyleGuide::green();
    case ActiveRallyState::Moving:
      // GetActiveRallyState reports Moving before it looks for an outpost, so a leader whose next
      // position is at an outpost has to be recognized here.
      if (ActiveRallyUtils::IsAtOutpost(Continent(), *Rally().leaderEntity)) return StyleGuide::textLightAlpha70();
      return Rally().targetObject && !Rally().targetEntity ? StyleGuide::green() : StyleGuide::red();
    default: return StyleGuide::red();
  }
}

// ---- Status

bool ActiveRallyListEntryView::IsHarvesting() const {
  // Can hold while `rallyState` is something else, such as Combat. The harvest time is therefore
  // shown by this check and not by the state.
  return Rally().targetObject && HarvestUtils::IsHarvesting(Continent(), *Rally().leaderEntity);
}

std::string ActiveRallyListEntryView::GetMainActionLabel() const {
  const EntityData& leader = *Rally().leaderEntity;
  switch (rallyState) {
    case ActiveRallyState::Moving: return "ID_ENROUTE";
    case ActiveRallyState::Harvesting: {
      const std::string type = HarvestUtils::GetHarvestableTypeAtEntity(Continent(), leader);
      // A type "wood" gives ID_UI_HARVESTTYPE_PP_WOOD. An empty type would leave a key without an
      // ending, so it gives no label.
      return type.empty() ? "" : "ID_UI_HARVESTTYPE_PP_" + engine::ToUpper(type);
    }
    case ActiveRallyState::Outpost: return "ID_OUTPOST";
    case ActiveRallyState::Combat:
      return Rally().IsDefenseRally() || HarvestUtils::IsHarvesting(Continent(), leader) ? "ID_UNDER_ATTACK"
                                                                                         : "ID_ATTACKING";
    case ActiveRallyState::PendingAttack: return "ID_PENDING_ATTACK";
    case ActiveRallyState::IncomingAttack: return "ID_INCOMING_ATTACK";
    case ActiveRallyState::Queued: return "ID_IN_QUEUE";
    default: return {};
  }
}

std::string ActiveRallyListEntryView::GetActionTimerLabel() const {
  if (rallyState == ActiveRallyState::PendingAttack) return "ID_UI_BATTLE_DETAILS_STATUS_LAUNCHES_IN";
  const bool arrives = rallyState == ActiveRallyState::Moving || rallyState == ActiveRallyState::IncomingAttack;
  return arrives ? "ID_UI_BATTLE_DETAILS_STATUS_ARRIVES_IN" : "";
}

// Participants can speed up the harvest: for them, the time is on the button.
void ActiveRallyListEntryView::AddHarvestTime(ViewElement& row) {
  const bool takesPart = Rally().localEntity != nullptr;
  // During combat a participant gets neither the label nor the button, while other players still
  // see the time.
  const bool isTimeShown = IsHarvesting() && !(takesPart && rallyState == ActiveRallyState::Combat);
  row.Add(Bind("TargetTimeRemainingDescLabel", GOP().SetIsRendering(isTimeShown)));
  row.Add(Bind("TargetTimeRemainingLabel", GOP().SetIsRendering(isTimeShown && !takesPart)));
  auto container = row.Add(Bind("RushButtonContainer"));
  if (!isTimeShown || !takesPart) return;
  CTAButtonProperties button;
  button.color = CTAButton::StyleColor::Secondary;
  button.mode = CTAButton::Mode::OneLineWithIcon;
  button.icon = "ic_time";
  button.useContainerBounds = true;
  button.contentScale = 0.9f;
  button.onClick = {this, &ActiveRallyListEntryView::OnRushButtonClicked};
  container->Add(CTAButtonView::Element("RushButton", button));
}

void ActiveRallyListEntryView::OnRushButtonClicked() {
  // The boost goes to the leader's harvest, even if the player's own army is another participant.
  ItemSelectorPopup::Open(std::make_shared<ArmyBoostHarvestSpeedISDP>(Rally().leaderEntity->eid, *continentContext));
}

void ActiveRallyListEntryView::OncePerSecond() {
  const Entity& leader = Rally().leaderEntity;
  const Entity& ownArmy = Rally().localEntity;
  if (IsHarvesting()) {
    const std::string timeLeft = TimeUtils::GameFormatSeconds(HarvestUtils::GetSecondsRemaining(Continent(), *leader));
    if (rushButton) rushButton->SetLabel1(timeLeft);
    if (targetTimeRemainingLabel) targetTimeRemainingLabel->SetText(timeLeft);
  }
  if (GetButtonState() == ButtonState::SpeedUp) ShowTimeLeftOnButton(GetArmyToSpeedUp());

  const auto show = [&](std::int64_t seconds) {
    if (timeRemainingLabel) timeRemainingLabel->SetText(TimeUtils::GameFormatSeconds(seconds));
  };
  // With an army of the player in the rally, the time until arrival is on the speed-up button
  // instead, which was filled above.
  if (rallyState == ActiveRallyState::Moving && !ownArmy) {
    show(SecondsUntilArrival(leader));
  } else if (rallyState == ActiveRallyState::PendingAttack) {
    // Both times are in milliseconds: a `stateTS` of 95'000 at clock time 50'000 shows 45 seconds.
    // `incomingEntity` must be the gathering enemy here, since its group is read without a check.
    show((incomingEntity->groupData->stateTS - Continent().clock().GetTime()) / 1000);
  } else if (rallyState == ActiveRallyState::IncomingAttack) {
    show(SecondsUntilArrival(incomingEntity));
  }
}

// ---- Action button

ActiveRallyListEntryView::ButtonState ActiveRallyListEntryView::GetButtonState() const {
  return ActiveRallyUtils::GetActiveActionButtonState(Rally(), Rally().localEntity, rallyState);
}

ActiveRallyListEntryView::Entity ActiveRallyListEntryView::GetArmyToSpeedUp() const {
  const Entity& ownArmy = Rally().localEntity;
  // In a base defense the leader is the base, so the march to shorten is that of the player's own
  // army on its way there. In other rallies it is the leader's. GetActiveActionButtonState uses
  // the same distinction when it offers SpeedUp.
  const bool isOwnOnItsWay = ActiveRallyUtils::IsBaseDefense(Rally()) && ownArmy && MovementUtils::IsMoving(*ownArmy);
  return isOwnOnItsWay ? ownArmy : Rally().leaderEntity;
}
