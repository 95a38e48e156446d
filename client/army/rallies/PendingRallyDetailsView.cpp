/*
 * Lists the armies of a pending rally under a header with the participant count and a countdown.
 * The list merges the leader's group with the armies en route, and each row has one button, whose
 * effect depends on who owns the rally, who owns the army and whether it is moving. Header and
 * rows listen to the same tick and write their timers straight into the labels, without a new
 * Render. A click works out the button's state afresh instead of using the one drawn.
 */
#include "client/army/rallies/PendingRallyDetailsView.h"

#include <algorithm>
#include <cmath>

#include "client/army/commanders/CommanderSmallViews.h"
#include "client/army/map/ArmyActions.h"
#include "client/army/map/ArmyItems.h"
#include "client/army/rallies/RallyActions.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/NoxRowListModal.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Find.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using WorldShared::ArmyPowerUtils;
using WorldShared::EntityData;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;

// ---- The list

ElementPtr PendingRallyDetailsView::Render() {
  constexpr int kWidth = 476, kHeight = 440, kRowHeight = 122;
  const auto& rally = props->pendingRally;
  const auto& leader = rally->leaderEntity;
  RallyUtils::Entities armies;
  // Without a group the list starts empty, and en-route armies alone can fill it.
  if (RallyUtils::HasGroup(*leader)) armies = RallyUtils::GetRallyParticipantEntities(**continentContext, *leader);
  for (const auto& army : rally->enrouteEntities) {  // may include the leader, who is in `armies` already
    // Armies with another aid than the leader's are left out. With A and B in the group and B and
    // C en route, the list becomes A, B, C.
    if (army->aid == leader->aid && !engine::Contains(armies, army->eid, &EntityData::eid)) armies.push_back(army);
  }

  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("PendingRallyDetailsWidget", kPrefab));
  widget->Add(Bind("HeaderContainer"))
      ->Add(Element<PendingRallyDetailsHeaderView>("PendingRallyDetailsHeaderView", {.pendingRally = rally}));
  auto grid = SimpleScrollViewComponent::AddVerticalScrollingGrid(widget->Add(Bind("GridContainer")), kWidth, kHeight,
                                                                  kRowHeight, leader->eid, toolkit::Pivot::Top);
  for (const auto& army : armies) {
    grid->Add(Element<PendingRallyDetailsListEntryView>(army->eid, {.groupEntity = leader, .entity = army}));
  }
  return root;
}

// ---- Header

ElementPtr PendingRallyDetailsHeaderView::Render() {
  const auto& group = props->pendingRally->leaderEntity->groupData;
  std::string count;
  if (group) {
    count = Localizer::Substitute("ID_BASIC_RATIO")
                .Param("number1", std::to_string(group->participants.size()))
                .Param("number2", std::to_string(group->maxParticipants))
                .Build();
  }
  CTAButtonProperties info;
  info.mode = CTAButton::Mode::OneLineWithIcon;
  info.icon = "ui_01_icn_rally";
  info.color = CTAButton::StyleColor::Secondary;
  info.useContainerBounds = true;
  info.onClick = {this, &PendingRallyDetailsHeaderView::OnInfoClicked};

  auto root = GetComponentRoot();
  auto header = root->Add(Prefab("PendingRallyDetailsHeaderWidget", kPrefab));
  header->Add(Bind("ParticipantCountLabel", GOP().SetLabelText(count)));
  header->Add(Bind("TimerLabel"));
  header->Add(Bind("InfoButtonContainer"))->Add(CTAButtonView::Element("CTAButton", info));
  header->Add(Bind("InfoCollider", GOP().SetOnClick(this, &PendingRallyDetailsHeaderView::OnInfoClicked)));
  return root;
}

void PendingRallyDetailsHeaderView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &PendingRallyDetailsHeaderView::OncePerSecond);
  // Fills the label at once instead of leaving it blank until the first tick.
  OncePerSecond();
}

void PendingRallyDetailsHeaderView::OncePerSecond() {
  const WorldShared::ActiveRallyData& rally = *props->pendingRally;
  // The expiry time is asked for only if a base defense has its target entity, or any other rally
  // its leader's group; otherwise the timer shows zero.
  const bool hasTime =
      rally.IsBaseDefenseRally() ? rally.targetEntity != nullptr : RallyUtils::HasGroup(*rally.leaderEntity);
  const std::int64_t millisLeft = hasTime ? rally.GetRallyExpTime() - (*continentContext)->clock().GetTime() : 0;
  // An expiry of 90,000 ms at a clock time of 95,000 gives -5,000, which is raised to 0.
  if (timerLabel) timerLabel->SetText(TimeUtils::GameFormatMS(std::max<std::int64_t>(0, millisLeft)));
}

// Shows how the maximum number of participants grows with the alliance's level.
void PendingRallyDetailsHeaderView::OnInfoClicked() {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const auto& group = props->pendingRally->leaderEntity->groupData;
  const std::int32_t size = group ? group->maxParticipants : 0;
  std::vector<NoxRowListModal::RowData> rows{{"ID_UI_ALLIANCE_LEVEL", "ID_UI_RALLY_SIZE"}};
  // Row 0 holds the column titles, so the first size is row 1. Since lastSize starts at 0, the
  // first level with a positive size gets a row.
  std::int32_t selectedRow = 1, lastSize = 0;
  for (std::int32_t level = 1; level <= std::ssize(rules.worldRules->AllianceConfig); ++level) {
    const AllianceConfig* config = rules.GetAllianceConfigForLevel(level);
    if (!config || config->rallySize == lastSize) continue;
    lastSize = config->rallySize;
    rows.emplace_back(std::to_string(level), std::to_string(lastSize));
    // Counts the rows with sizes below the group's, which finds the right row only while sizes
    // grow with the level. For sizes 10, 10, 15, 20 and a group of 15, the rows are levels 1, 3
    // and 4; only 10 is below 15, so selectedRow ends at 2, which is level 3.
    if (lastSize < size) ++selectedRow;
  }
  const auto alliance = AllianceUtils::GetLocalAlliance();
  // The selected row is capped at the last one. In the example above, a group of 25 would count up
  // to 4, while the last index is 3.
  NoxRowListModal::Open(
      "ID_UI_RALLY_SIZE_TITLE",
      Localizer::Substitute("ID_UI_ALLIANCE_LEVEL_NUMBER", "number", alliance ? AllianceUtils::GetLevel(*alliance) : 0),
      std::move(rows), /*numColumns=*/1, std::min(selectedRow, static_cast<std::int32_t>(rows.size()) - 1));
}

// ---- One army

PendingRallyDetailsListEntryView::ButtonState PendingRallyDetailsListEntryView::GetButtonState() const {
  const ClientContinentContext& context = **continentContext;
  const EntityData &army = *props->entity, &leader = *props->groupEntity;
  const bool isOwnRally = context.IsLocalEntity(leader);
  const bool isOwnArmy = context.IsLocalEntity(army);
  // This test comes before the one for movement, so the leader's own row offers Cancel even while
  // that army is moving.
  if (isOwnRally && army.eid == leader.eid) return ButtonState::Cancel;
  // The rally's leader may speed up any other moving army, a different player only their own.
  if (MovementUtils::IsMoving(army)) return isOwnRally || isOwnArmy ? ButtonState::SpeedUp : ButtonState::Moving;
  // In their own rally, players get Kick even for a further army of their own; Kick and Leave both
  // send it home.
  if (isOwnRally) return ButtonState::Kick;
  return isOwnArmy ? ButtonState::Leave : ButtonState::Ready;
}

ElementPtr PendingRallyDetailsListEntryView::Render() {
  // Indexed by ButtonState, so the icons must stay in the order of the enum.
  constexpr const char* kIcons[] = {"ui_01_icn_ready", "ui_01_icn_cancel", "ui_01_icn_kick",
                                    "ui_01_icn_leave", "ic_time",          "ic_time"};
  const ClientContinentContext& context = **continentContext;
  EntityData& army = *props->entity;
  const ButtonState state = GetButtonState();
  const bool isMoving = state == ButtonState::Moving || state == ButtonState::SpeedUp;
  CTAButtonProperties button;
  button.mode = CTAButton::Mode::OneLineWithIcon;
  button.icon = kIcons[static_cast<std::size_t>(state)];
  // For these two states OnButtonClicked takes its default branch, which does nothing.
  const bool hasNoAction = state == ButtonState::Ready || state == ButtonState::Moving;
  button.style = hasNoAction ? CTAButton::Style::Disabled : CTAButton::Style::Active;
  button.color = state == ButtonState::Cancel ? CTAButton::StyleColor::Destructive : CTAButton::StyleColor::Secondary;
  button.useContainerBounds = true;
  button.onClick = {this, &PendingRallyDetailsListEntryView::OnButtonClicked};

  auto root = GetComponentRoot();
  auto row = root->Add(Prefab("PendingRallyDetailsListEntryWidget", kPrefab));
  row->Add(Bind("HeroIconContainer"))
      ->Add(HeroIconView::Element("HeroIcon", army.configId, army.level,
                                  WorldShared::EntityUtils::GetHealth(context, army)));
  row->Add(Bind("NameLabel", GOP().SetLabelText(WorldViewUtils::GetColoredDisplayName(army))));
  // The leader's tags are used for every army, as in the total of PendingRallyDetailsTargetView,
  // so a participant's row shows what it adds there.
  const std::string tags = ArmyPowerUtils::GetTagsFromEntity(context, *props->groupEntity);
  row->Add(Bind("PowerLabel", GOP().SetLabelText(std::to_string(ArmyPowerUtils::GetArmyPower(context, army, tags)))));
  row->Add(Bind("StateLabel", GOP().SetLabelText(isMoving ? "ID_MOVING" : "ID_READY")));
  row->Add(Bind("TimerLabel"));
  row->Add(Bind("InfoCollider", GOP().SetOnClick(this, &PendingRallyDetailsListEntryView::OnInfoClicked)));
  row->Add(Bind("ButtonContainer"))->Add(CTAButtonView::Element("CTAButton", button));
  return root;
}

void PendingRallyDetailsListEntryView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &PendingRallyDetailsListEntryView::OncePerSecond);
  OncePerSecond();
}

void PendingRallyDetailsListEntryView::OncePerSecond() {
  if (!timerLabel) return;
  const float secondsLeft = MovementUtils::GetSecondsRemaining(**continentContext, *props->entity);
  // Rounds up, so 0.2 seconds left show as 1. The label is cleared once the army stands still.
  timerLabel->SetText(MovementUtils::IsMoving(*props->entity)
                          ? TimeUtils::GameFormatSeconds(static_cast<std::int64_t>(std::ceil(secondsLeft)))
                          : "");
}

void PendingRallyDetailsListEntryView::OnButtonClicked() {
  // The state may have changed since the row was drawn: an army that has arrived in the meantime
  // is no longer in SpeedUp.
  switch (GetButtonState()) {
    case ButtonState::Kick:
    case ButtonState::Leave: return Dispatcher::Dispatch(SendArmyHome{props->entity->eid});
    case ButtonState::Cancel: return Dispatcher::Dispatch(CancelRally{props->groupEntity->eid});
    case ButtonState::SpeedUp:
      return ItemSelectorPopup::Open(std::make_shared<ArmyMoveSpeedISDP>(props->entity->eid, *continentContext));
    default: return;
  }
}

// Passes the uid and not the eid, as the menu is about the player and not the army.
void PendingRallyDetailsListEntryView::OnInfoClicked() { PromptUtils::ShowPlayerContextMenu(props->entity->uid); }
