// Groups of armies in the details window: rallies, and the defenders of a place.

#include <algorithm>

#include "client/army/rallies/RallyActions.h"
#include "client/core/text/Localizer.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/TimeUtils.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/kit/LayoutContainerComponent.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/ParticipantStateManager.h"
#include "client/world/details/DetailsControllerView.h"
#include "client/world/details/GroupWidgetView.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

using ReactiveViewLayer::Dispatcher, ReactiveViewLayer::ElementPtr;
using WorldShared::CombatUtils, WorldShared::GroupState, WorldShared::HarvestUtils, WorldShared::MovementUtils,
    WorldShared::RallyUtils;

// ---- Layout

ElementPtr DetailsControllerView::Row() {
  return LayoutContainerComponent::Element("LayoutContainer", toolkit::Cells::Arrangement::Horizontal,
                                           kScrollerViewWidth);
}

// Wraps the child in a layout of the given width whose ID is "Layout" plus the child's own, so a
// card with ID "ours" sits in "Layoutours"; the tests find cards by that name. A null child adds
// nothing, so callers can pass the result of a render method without checking it, and a row to
// which only null children were added stays empty.
void DetailsControllerView::AddToLayout(const ElementPtr& child, int width, ReactiveViewLayer::ViewElement& row) {
  if (child) row.Add(LayoutComponent::Element("Layout" + child->ID, width))->Add(child);
}

ElementPtr DetailsControllerView::RenderScrollingLayout(const ElementPtr& row) {
  ElementPtr scroller =
      Element<SimpleScrollViewComponent>("Scroller", {.movement = toolkit::ScrollView::Movement::Horizontal,
                                                      .width = kScrollerViewWidth,
                                                      .height = kScrollViewHeight});
  scroller->Add(row);
  return scroller;
}

// ---- All groups on a hex

ElementPtr DetailsControllerView::RenderGroupList(HexPos hex) {
  const ElementPtr row = Row();
  RenderGroupIntoLayout(hex, *row);
  return RenderScrollingLayout(row);
}

// Adds groups that fight each other first, then the others. Gathering rallies are left out, because they have a window
// of their own.
void DetailsControllerView::RenderGroupIntoLayout(HexPos hex, ReactiveViewLayer::ViewElement& row) {
  // `groups` holds what is still to be shown, while the first loop walks a copy, because erasing
  // from the list being iterated would invalidate its iterators. Example: with ours, theirs and
  // others, where the first two fight, ours takes theirs along and both are erased. The copy still
  // yields theirs, but it is no longer in `groups` and is skipped. The second loop then finds only
  // others.
  const ClientContinentContext& context = **continentContext;
  Entities groups = RallyUtils::GetGroupsAt(context, hex);
  for (const Entity& group : Entities(groups)) {
    const EntityData* found = group->groupData->stateTS > 0 ? RallyUtils::FindOpponentGroup(context, *group) : nullptr;
    const bool isAlreadyAdded = !engine::Contains(groups, group);  // as the opponent of another group
    if (!found || isAlreadyAdded) continue;
    // The opponent is looked up again by its eid because the card needs an Entity handle, not the
    // plain pointer from FindOpponentGroup. The group met first in the list takes the left side.
    const Entity opponent = context.continent().TryGetEntity(found->eid);
    AddToLayout(RenderGroupBattleView(group, opponent), 2 * kDetailCardWidth, row);
    std::erase(groups, group);
    std::erase(groups, opponent);
  }
  for (const Entity& group : groups) {
    if (!RallyUtils::IsGathering(*group)) AddToLayout(RenderGroupView(group), kDetailCardWidth, row);
  }
}

// Fills in only what the secondary buttons have in common. Callers set width, mode or icon on the
// returned value afterwards.
CTAButtonView::Properties DetailsControllerView::SecondaryButton(std::string label, const Hux::Action<>& onClick) {
  CTAButtonView::Properties button;
  button.label1 = std::move(label);
  button.color = CTAButton::StyleColor::Secondary;
  button.height = kButtonHeight;
  button.onClick = onClick;
  return button;
}

// The eid is captured by value, because the click comes long after the reference passed in here
// has gone.
static Hux::Action<> OpenMembers(const std::string& eid) {
  return [eid] { Dispatcher::Dispatch(OpenRallyMemberList{eid}); };
}

// The members of a computer-controlled base take the full area of the panel and get no button.
// Other groups show them in the center, above a button that opens the member list.
ElementPtr DetailsControllerView::RenderGroupView(const Entity& group) {
  DetailsViewProperties card;
  DetailsContent content{.title = GetGroupTitle(*group), .subtitle = GetGroupSubtitle(*group)};
  const ElementPtr members = GroupWidgetView::Element(group->eid, group);
  if (CombatUtils::IsNPCBase(*group)) {
    content.contentFull = members;
  } else {
    content.contentCenter = members;
    card.centerButtonData = SecondaryButton("ID_RALLY_MEMBERS", OpenMembers(group->eid));
    card.centerButtonData->width = 282;
  }
  // `content` is moved from here, so it must be complete before this line.
  card.panels = {std::move(content)};
  card.getLabelProperties = GetGroupLabelProperties(group, nullptr);
  return Element<DetailsView>(group->eid, std::move(card));
}

// The order of the panels matters: DetailsView puts the first on the left and the second on the
// right. The defender is dereferenced for the button and the card's ID, so it must not be null. A
// null attacker only leaves its side empty, since both the content and the label methods check for
// it.
ElementPtr DetailsControllerView::RenderGroupBattleView(const Entity& defender, const Entity& attacker) {
  DetailsViewProperties card;
  card.panels = {GetGroupOrSoloBattleContentProperties(defender), GetGroupOrSoloBattleContentProperties(attacker)};
  card.centerButtonData =
      SecondaryButton("ID_RALLY_BATTLES", [eid = defender->eid] { Dispatcher::Dispatch(OpenRallyBattleList{eid}); });
  card.getLabelProperties = GetGroupLabelProperties(defender, attacker);
  return Element<DetailsView>(defender->eid, std::move(card));
}

// Fills one side of a battle card. A missing entity or missing group data is logged and gives an
// empty side, so the other side can still be shown.
DetailsContent DetailsControllerView::GetGroupOrSoloBattleContentProperties(const Entity& group) {
  if (!group) {
    engine::log::Error("GetGroupOrSoloBattleContentProperties groupEntity = null");
    return {};
  }
  if (!group->groupData) {
    engine::log::Error("GetGroupOrSoloBattleContentProperties groupEntity.groupData = null");
    return {};
  }
  const std::string title = GetGroupTitle(*group);
  // A group with room for a single participant is one army on its own, so it is shown as a
  // commander and not as a list of members.
  if (group->groupData->maxParticipants == 1)
    return ContentOf(EntityCommanderDisplayInfo(**continentContext, *group, title));
  DetailsContent content{.title = title,
                         .subtitle = GetGroupSubtitle(*group),
                         .contentCenter = GroupWidgetView::Element(group->eid, group)};
  if (CombatUtils::IsNPCBase(*group)) return content;
  // This button carries an icon instead of a text, and DetailsView draws it only on cards with two
  // sides.
  content.buttonData = SecondaryButton({}, OpenMembers(group->eid));
  content.buttonData->mode = CTAButton::Mode::OneLineWithIcon;
  content.buttonData->icon = kMemberListIcon;
  content.buttonData->width = 88;
  return content;
}

// ---- Texts

std::string DetailsControllerView::GetGroupTitle(const EntityData& entity) const {
  // The order of the checks decides the title. A moving group is never compared with the owner of
  // its destination; of the others, whoever is not the owner group of the hex counts as attacking,
  // also when there is no owner at all. Only an owning base that isn't fighting gets the title for
  // reinforcements. That last check reads `groupData`, so callers make sure beforehand that the
  // entity has a group.
  if (MovementUtils::IsMoving(entity)) return "ID_MOVING";
  const EntityData* owner = RallyUtils::GetOwnerGroup(**continentContext, entity.pos.next);
  if (!owner || owner->eid != entity.eid) return "ID_ATTACKING";
  const bool isWaitingBase =
      entity.type == WorldShared::EntityType::Base && entity.groupData->state != GroupState::Fighting;
  return isWaitingBase ? "ID_BASE_REINFORCEMENTS" : "ID_DEFENDING";
}

// Players are shown with their alliance. For other groups the text counts who is left: with five
// participants of whom two are out, number1 is 3 and number2 is 5.
std::string DetailsControllerView::GetGroupSubtitle(const EntityData& group) {
  if (CombatUtils::IsPlayer(group)) return AllianceStore::Instance().GetAllianceName(group.aid);
  const auto& participants = group.groupData->participants;
  const auto remainingCount = std::ranges::count_if(participants, [](const WorldShared::ParticipantData& participant) {
    return !ParticipantStateManager::IsOut(participant.state);
  });
  return Hux::Localizer::Substitute(
      "ID_BASE_REINFORCEMENTS_REMAINING",
      {{"number1", std::to_string(remainingCount)}, {"number2", std::to_string(participants.size())}});
}

// Returns a function instead of finished texts, because DetailsView calls it every second and the
// countdowns must follow the clock without a new rendering. The context and the group are captured
// by value for that reason. Whether a rally is being fought is settled once, here; an attacker
// that isn't null must have group data.
DetailsControllerView::LabelFunction DetailsControllerView::GetGroupLabelProperties(const Entity& group,
                                                                                    const Entity& attacker) const {
  const bool fightsRally = attacker && attacker->groupData->maxParticipants != 1 && !CombatUtils::IsPlayerBase(*group);
  return [context = *continentContext, group, fightsRally]() -> DetailsLabels {
    const WorldShared::GroupData& data = *group->groupData;
    const std::int64_t now = context->clock().GetTime();
    const auto timeUntil = [now](std::int64_t time) { return TimeUtils::GameFormatMS(time - now); };
    // The first state that matches wins, so a waiting group shows the time until `stateTS` even if
    // a later check would match too. With `stateTS` at 5000 and the clock at 2000, 3000 ms are
    // formatted.
    if (data.state == GroupState::Waiting) return {"ID_ALLIANCE_RALLY_MESSAGE_STATUS_PENDING", timeUntil(data.stateTS)};
    if (MovementUtils::IsMoving(*group)) {
      const auto seconds = static_cast<std::int64_t>(MovementUtils::GetSecondsRemaining(*context, *group));
      return {"ID_ALLIANCE_RALLY_MESSAGE_STATUS_TRAVELING", TimeUtils::GameFormatSeconds(seconds)};
    }
    if (data.state == GroupState::Fighting) {
      if (!fightsRally) return {};
      // stateTS is the time of the next fight; during a fight it is in the past.
      return {"ID_ALLIANCE_RALLY_MESSAGE_STATUS_FIGHTING", data.stateTS > now ? timeUntil(data.stateTS) : ""};
    }
    if (HarvestUtils::IsHarvesting(*context, *group)) {
      return {GetHarvestText(*context, *group),
              TimeUtils::GameFormatSeconds(HarvestUtils::GetSecondsRemaining(*context, *group))};
    }
    if (group->type != WorldShared::EntityType::SacredSite || !WorldShared::HexRules::IsOpenForBattle(*group))
      return {};
    // The time is clamped to the present, so an `expireTS` of 900 at time 1000 shows zero and not
    // a negative duration.
    return {"ID_CLAIMING", timeUntil(std::max(group->expireTS, now))};
  };
}
