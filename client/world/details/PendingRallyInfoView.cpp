/*
 * Presents a rally that is still waiting to leave, from the leader's groupData, which must be
 * there. Render fills the cards, icons and button, and treats a target without a harvestable
 * config as a fight. The countdown takes a shorter path: OncePerSecond writes it straight into
 * label2 after mounting, after updates and on each tick, with no new rendering. The button only
 * dispatches actions; it doesn't change the rally itself.
 */
#include "client/world/details/PendingRallyInfoView.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/rallies/RallyActions.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::Dispatcher, ReactiveViewLayer::ElementPtr;
using WorldShared::HarvestUtils, WorldShared::MovementUtils, WorldShared::RallyUtils;

ElementPtr PendingRallyInfoView::CreateElement(const Entity& groupEntity) {
  Properties props;
  props.groupEntity = groupEntity;
  return Element<PendingRallyInfoView>("PendingHarvestRallyInfoView", kPrefab, std::move(props),
                                       Flags::ResizeAndAnchor);
}

void PendingRallyInfoView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &PendingRallyInfoView::OncePerSecond);
  // Fills the label at once, as the first tick may be up to a second away.
  OncePerSecond();
}

void PendingRallyInfoView::OncePerSecond() {
  // The difference is in milliseconds and the division drops the fraction: 61,500 ms left are
  // shown as 61 seconds.
  const std::int64_t remainingMS = props->groupEntity->groupData->stateTS - (*continentContext)->clock().GetTime();
  label2->SetText(TimeUtils::GameFormatSeconds(remainingMS / 1000));
}

ElementPtr PendingRallyInfoView::Render() {
  const WorldHarvestableConfig* harvestable =
      WorldRulesFacade::Instance().GetWorldHarvestableConfig(props->groupEntity->groupData->targetId);
  ElementPtr root = GetComponentRoot();
  ElementPtr grid =
      root->Add(Bind("StatGridContainer"))
          ->Add(Element<ReactiveViewLayer::GridViewComponent>(
              "Grid", {.maxPerLine = 2, .elementWidth = StatCardView::kWidth, .elementHeight = StatCardView::kHeight}));
  // These two cards suit both kinds of rally. A harvestable target adds two more and fills the
  // grid, so the padding below matters only for fights.
  std::vector<StatCardView::Properties> cards = {GetParticipantCount(), GetTravelTime()};
  if (harvestable) {
    cards.push_back(GetHarvestSpeedCardProps(*harvestable));
    cards.push_back(GetHarvestSkillCardProps(*harvestable));
  }
  cards.resize(4);  // fills the grid with empty cards
  // The number of children before the addition serves as the id, which names the cards 0 to 3.
  for (const auto& card : cards) grid->Add(StatCardView::CreateElement(std::to_string(grid->Children.size()), card));
  if (const auto button = GetButton())
    root->Add(Bind("ButtonContainer"))->Add(CTAButtonView::Element("Button", *button));
  // The icons are bound for both kinds of target and switched by SetActive, so one that doesn't
  // apply is turned off explicitly.
  root->Add(Bind("CombatIcon", GOP().SetActive(!harvestable)));
  root->Add(Bind("HarvestableTypeIcon", GOP().SetActive(harvestable)));
  root->Add(Bind("HarvestableIcon",
                 GOP()
                     .SetActive(harvestable)
                     .SetTexturePath(harvestable ? harvestable->IconPath(LocalPlayerUtils::Faction()) : "")));
  root->Add(Bind("Label1", GOP().SetLabelText("ID_LEAVES_IN")));
  // Bound without a text, because OncePerSecond supplies it.
  root->Add(Bind("Label2"));
  return root;
}

// ---- Stat cards

PendingRallyInfoView::Card PendingRallyInfoView::GetParticipantCount() const {
  // Counts the entries in participants whatever their state: three of at most five give number1 =
  // 3 and number2 = 5.
  const WorldShared::GroupData& group = *props->groupEntity->groupData;
  return {"ID_MEMBER_COUNT",
          Hux::Localizer::Substitute("ID_BASIC_RATIO", {{"number1", std::to_string(group.participants.size())},
                                                        {"number2", std::to_string(group.maxParticipants)}})};
}

PendingRallyInfoView::Card PendingRallyInfoView::GetTravelTime() const {
  WorldShared::EntityData& leader = *props->groupEntity;
  // Measured in a straight line from the leader's pos.next, so the result is independent of any
  // route around obstacles.
  const float distance =
      WorldShared::HexUtils::GetStraightLineDistance(leader.pos.next, leader.groupData->targetPos, {});
  const float seconds =
      MovementUtils::GetTravelTimeSeconds(MovementUtils::GetSpeed(**continentContext, leader), distance);
  // The cast drops the fraction: 90.7 seconds become 90.
  return {"ID_UI_TRAVEL_TIME", TimeUtils::GameFormatSeconds(static_cast<std::int64_t>(seconds))};
}

// One statId selects both the label and the way the value is displayed, so the two stay in step.
static StatCardView::Properties StatCard(const std::string& statId, float value) {
  return {CommanderStatID::GetLocKey(statId), ClientCommanderUtils::GetStatDisplayString(statId, value)};
}

PendingRallyInfoView::Card PendingRallyInfoView::GetHarvestSpeedCardProps(const WorldHarvestableConfig& config) const {
  // The type, and with it the label, follows the local player's faction, while the speed is worked
  // out for the rally's leader.
  const std::string& type = HarvestUtils::GetHarvestableType(config, LocalPlayerUtils::EntityFaction());
  return StatCard(CommanderStatID::GetHarvestableSpeedID(type),
                  HarvestUtils::GetHarvestSpeed(**continentContext, *props->groupEntity, config));
}

PendingRallyInfoView::Card PendingRallyInfoView::GetHarvestSkillCardProps(const WorldHarvestableConfig& config) const {
  const std::string& type = HarvestUtils::GetHarvestableType(config, LocalPlayerUtils::EntityFaction());
  const int skill = HarvestUtils::GetHarvestSkill(**continentContext, *props->groupEntity, config);
  return StatCard(CommanderStatID::GetHarvestableSkillID(type), static_cast<float>(skill));
}

// ---- Button

std::optional<CTAButtonView::Properties> PendingRallyInfoView::GetButton() {
  const ClientContinentContext& context = **continentContext;
  WorldShared::EntityData& leader = *props->groupEntity;
  CTAButtonView::Properties button;
  button.height = 58;
  button.onClick = {this, &PendingRallyInfoView::OnButtonClicked};
  // This test has to come before the next one: a leader who also counts as involved would
  // otherwise get no button and couldn't cancel.
  if (context.IsLocalEntity(leader)) {
    button.label1 = "ID_CANCEL";
    button.color = CTAButton::StyleColor::Secondary;
    return button;
  }
  if (RallyUtils::IsUserInvolvedOrEnrouteTo(context, leader, LocalPlayerUtils::uid())) return {};
  button.label1 = "ID_JOIN";
  const bool mayJoin =
      LocalPlayerUtils::ShouldAllowJoinGroup(context, leader) == WorldShared::RallyJoinOutcome::Success;
  // A player who may not join still sees the button, in the disabled style.
  if (!mayJoin) button.style = CTAButton::Style::Disabled;
  return button;
}

void PendingRallyInfoView::OnButtonClicked() {
  const std::string& eid = props->groupEntity->eid;
  // Repeats the test by which GetButton chose the label, so that the action fits it. A change to
  // one needs the same change in the other.
  if ((*continentContext)->IsLocalEntity(eid)) {
    Dispatcher::Dispatch(CancelRally{eid});
  } else {
    Dispatcher::Dispatch(RallyJoinClicked{eid});
  }
}
