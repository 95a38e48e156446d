// The members of a rally, and their battles.

#include "client/army/map/ArmyActions.h"
#include "client/army/map/ArmyItems.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/details/DetailsControllerView.h"
#include "client/world/details/PendingRallyInfoView.h"
#include "engine/core/Find.h"

using ReactiveViewLayer::Dispatcher, ReactiveViewLayer::ElementPtr;
using WorldShared::MovementUtils, WorldShared::RallyUtils;
using WorldShared::ParticipantData, WorldShared::ParticipantState;

// Visits the participants in their stored order. One whose entity can't be found is logged and
// skipped, so visitors get no null entity, but they may see fewer entries than the group has. The
// group must have group data.
void DetailsControllerView::ForEachParticipant(
    const EntityData& group, const std::function<void(const Entity&, const ParticipantData&)>& visit) const {
  for (const ParticipantData& participant : group.groupData->participants) {
    const Entity entity = (*continentContext)->continent().TryGetEntity(participant.eid);
    if (entity) {
      visit(entity, participant);
    } else {
      engine::log::Error("Failed to find entity eid={} for group eid={}", participant.eid, group.eid);
    }
  }
}

ElementPtr DetailsControllerView::RenderGroupMemberList() {
  const ElementPtr row = Row();
  const EntityData& group = *state->entity;
  // This check must come before GetGroupTitle and ForEachParticipant, which read the group data.
  // Without a group the window shows an empty row. All members share the group's title, so it is
  // worked out once.
  if (RallyUtils::HasGroup(group)) {
    const std::string title = GetGroupTitle(group);
    ForEachParticipant(group, [&](const Entity& entity, const ParticipantData& participant) {
      AddToLayout(RenderCommanderView(
                      entity->eid, EntityCommanderDisplayInfo(**continentContext, *entity, title, participant.state)),
                  kDetailCardWidth, *row);
    });
  }
  return RenderScrollingLayout(row);
}

// Shows the fight of the hex's owner first, then those of the group's participants who fight
// elsewhere than in the owner's combat.
ElementPtr DetailsControllerView::RenderGroupBattleList() {
  const ElementPtr row = Row();
  const EntityData& group = *state->entity;
  const EntityData* owner = RallyUtils::GetOwnerGroup(**continentContext, group.pos.next);
  if (owner && RallyUtils::HasGroup(group)) {
    const std::string action = owner->eid == group.eid ? "ID_DEFENDING" : "ID_ATTACKING";
    const auto add = [&](const Entity& entity, const std::string& title) {
      AddToLayout(RenderBattleView(entity, title), 2 * kDetailCardWidth, *row);
    };
    add((*continentContext)->continent().TryGetEntity(owner->eid), "ID_DEFENDING");
    ForEachParticipant(group, [&](const Entity& entity, const ParticipantData&) {
      // Whoever shares the owner's combat already appears on the owner's card. With holders and
      // attackers both in combat "fight", only the card of the holders is added.
      if (entity->combatId != owner->combatId) add(entity, action);
    });
  }
  // The row can be empty for two reasons: there was no owner or no group, or AddToLayout got only
  // null cards.
  if (row->Children.empty()) return Prefab("NoBattles", "UI/SharedComponents/BattleDetails/NoBattles");
  return RenderScrollingLayout(row);
}

// ---- Gathering rallies

ElementPtr DetailsControllerView::RenderPendingRally(const Entity& group) {
  const ClientContinentContext& context = **continentContext;
  const ElementPtr row = Row();
  AddToLayout(PendingRallyInfoView::CreateElement(group), kDetailCardWidth, *row);

  // Only the army's owner and the leader of the rally get the button.
  const auto add = [&](const Entity& army, const char* title, const char* label, const Hux::Action<>& onClick) {
    Button button;
    // The leader's own card, where `army` is the group itself, gets no button even for the leader.
    if (army != group && (context.IsLocalEntity(*army) || context.IsLocalEntity(*group)))
      button = SecondaryButton(label, onClick);
    const EntityCommanderDisplayInfo info(context, *army, title, ParticipantState::Waiting);
    AddToLayout(RenderCommanderView(army->eid, info, button), kDetailCardWidth, *row);
  };
  // Kept in a variable because the second loop needs it to leave out armies that already have a
  // card.
  const Entities participants = RallyUtils::GetRallyParticipantEntities(context, *group);
  for (const Entity& army : participants) {
    add(army, "ID_READY", "ID_SEND_HOME", [eid = army->eid] { Dispatcher::Dispatch(SendArmyHome{eid}); });
  }
  for (const Entity& army : context.continent().GetIncomingEntitiesAt(group->pos.next)) {
    // Armies can head for this hex for other reasons, so only those that intend to join a group
    // are listed.
    if (army->moveIntent != WorldShared::EntityEnteredHexOutcome::JoinGroup || engine::Contains(participants, army))
      continue;
    // The continent is captured along with the eid, because the popup's data source is created
    // only at the click.
    add(army, "ID_ENROUTE", "ID_SPEED_UP", [eid = army->eid, continent = *continentContext] {
      ItemSelectorPopup::Open(std::make_shared<ArmyMoveSpeedISDP>(eid, continent));
    });
  }
  return RenderScrollingLayout(row);
}
