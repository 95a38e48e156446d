// The details window for a single target: a base, an army, a camp or a battle.

#include "client/combat/reports/details/BattleActions.h"
#include "client/combat/session/CombatManager.h"
#include "client/progression/levelups/ProgressBasedRewardsView.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/kit/LayoutContainerComponent.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/details/DetailsControllerView.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

using ReactiveViewLayer::Dispatcher, ReactiveViewLayer::ElementPtr;
using WorldShared::CombatUtils, WorldShared::HarvestUtils, WorldShared::MovementUtils, WorldShared::RallyUtils;
using WorldShared::ParticipantState;

// Describes one side of a card. Single cards and battles share it; contentBottom stays empty for
// the caller to fill.
DetailsContent DetailsControllerView::ContentOf(const CommanderDisplayInfo& info) {
  return {.title = info.Title,
          .subtitle = info.Subtitle,
          .contentTop = DetailsCommanderWidgetView::CreateElement(info),
          .onHeaderClicked = info.OnHeaderClicked};
}

ElementPtr DetailsControllerView::RenderCommanderView(const std::string& id, const CommanderDisplayInfo& info,
                                                      const Button& centerButton, const ElementPtr& contentBottom) {
  DetailsContent content = ContentOf(info);
  content.contentBottom = contentBottom;
  DetailsViewProperties card;
  card.panels = {std::move(content)};
  card.centerButtonData = centerButton;
  return Element<DetailsView>(id, std::move(card));
}

// ---- Battles

ElementPtr DetailsControllerView::RenderBattleView(const std::string& id, const CommanderDisplayInfo& defender,
                                                   const CommanderDisplayInfo& attacker, const std::string& combatId,
                                                   bool canJoin) {
  DetailsViewProperties card;
  // The order matters: the defender is the first panel, the attacker the second.
  card.panels = {ContentOf(defender), ContentOf(attacker)};
  card.centerButtonData = GetBattleJoinOrWatchButtonData(combatId, canJoin);
  // A function instead of fixed texts, so that the status and the timer can be read anew without
  // rendering the card again. It holds its own copy of the id because it outlives this call.
  card.getLabelProperties = [combatId] {
    return DetailsLabels{.labelBottom1 = std::string(WorldViewUtils::GetCombatStatus(combatId)),
                         .labelBottom2 = WorldViewUtils::GetCombatTimerText(combatId)};
  };
  return Element<DetailsView>(id, std::move(card));
}

// Shows an entity and whoever fights it, or returns null if there is no opponent. The entity takes
// the first panel whatever its action is, and the opponent gets the opposite action:
// "ID_DEFENDING" for the entity makes the other side "ID_ATTACKING". The local player can join if
// either side is their own; otherwise they can only watch.
ElementPtr DetailsControllerView::RenderBattleView(const Entity& entity, const std::string& action) {
  const ClientContinentContext& context = **continentContext;
  const Entity opponent = CombatUtils::FindOpponent(context, *entity);
  if (!opponent) return nullptr;
  const char* opponentAction = action == "ID_ATTACKING" ? "ID_DEFENDING" : "ID_ATTACKING";
  return RenderBattleView(entity->eid, EntityCommanderDisplayInfo(context, *entity, action, ParticipantState::Fighting),
                          EntityCommanderDisplayInfo(context, *opponent, opponentAction, ParticipantState::Fighting),
                          entity->combatId, context.IsLocalEntity(*entity) || context.IsLocalEntity(*opponent));
}

DetailsControllerView::Button DetailsControllerView::GetBattleJoinOrWatchButtonData(const std::string& combatId,
                                                                                    bool canJoin) {
  const auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  // No button for the battle that is already active, as there is nothing left to join or watch.
  if (combats && combats->ActiveBattleKnobId() == combatId) return {};
  CTAButtonView::Properties button;
  button.label1 = canJoin ? "ID_JOIN" : "ID_WATCH";
  button.height = kButtonHeight;
  // Without an id there is no combat to open yet, so the button is visible but disabled.
  if (combatId.empty()) button.style = CTAButton::Style::Disabled;
  // Captures copies, since the click comes long after the parameters are gone.
  button.onClick = [combatId, canJoin] {
    if (canJoin) {
      Dispatcher::Dispatch(JoinCombat{combatId});
    } else {
      Dispatcher::Dispatch(WatchCombat{combatId});
    }
  };
  return button;
}

// ---- Bases, armies, camps

ElementPtr DetailsControllerView::RenderBaseDetails() {
  const Entity& base = state->entity;
  const ClientContinentContext& context = **continentContext;
  const Entity opponent = CombatUtils::FindOpponent(context, *base);
  // A lone attacker fits on a card with two sides. If the attacker has a group, the base gets a
  // card of its own and the groups on its hex follow in the same row.
  if (opponent && !RallyUtils::HasGroup(*opponent)) return RenderBattleView(base, "ID_DEFENDING");

  ElementPtr rewards;
  // The rewards go below the commander, and only if the base has any; a null element leaves that
  // place empty.
  if (!base->rewardData.empty()) {
    rewards =
        Element<ProgressBasedRewardsView>("ProgressBasedRewardsView", ProgressBasedRewardsView::MakeProperties(*base));
  }
  const ElementPtr row = Row();
  row->Add(LayoutComponent::Element("BaseColumn", kDetailCardWidth))
      ->Add(RenderCommanderView("BaseCommanderDetails",
                                EntityCommanderDisplayInfo(context, *base, GetEntityTitle(*base)), {}, rewards));
  // Adds its cards to the row that already holds the base's column, so the base comes first.
  RenderGroupIntoLayout(base->pos.next, *row);
  return RenderScrollingLayout(row);
}

// Goes from the most specific case to the plainest: a gathering rally, an army with a group, a
// lone army out of combat, one with an opponent, one in another group, one at a camp. The order
// matters, because a gathering rally must not reach the group views, and the search for a camp
// makes sense only once no entity turned out to be the opponent.
ElementPtr DetailsControllerView::RenderArmyDetails() {
  const Entity& army = state->entity;
  const ClientContinentContext& context = **continentContext;
  if (RallyUtils::IsGathering(*army)) return RenderPendingRally(army);
  if (RallyUtils::HasGroup(*army)) {
    // A marching group is shown by itself. One that has arrived is shown along with the other
    // groups on its hex.
    return MovementUtils::IsMoving(*army) ? RenderGroupView(army) : RenderGroupList(army->pos.next);
  }
  // A function, so that the card is built only in the two cases that use it.
  const auto card = [&] {
    return RenderCommanderView(army->eid, EntityCommanderDisplayInfo(context, *army, GetEntityTitle(*army)));
  };
  if (!context.IsInCombat(*army)) return card();
  if (const Entity opponent = CombatUtils::FindOpponent(context, *army)) {
    // The combat's id comes from the opponent here, whereas the overload for entities takes it
    // from the entity itself.
    return RenderBattleView("BattleView", EntityCommanderDisplayInfo(context, *army, "ID_DEFENDING"),
                            EntityCommanderDisplayInfo(context, *opponent, "ID_ATTACKING"), opponent->combatId,
                            context.IsLocalEntity(*army) || context.IsLocalEntity(*opponent));
  }
  // The army may be waiting for its turn in somebody else's group.
  if (RallyUtils::FindGroupWithParticipant(context, army->pos.next, army->eid)) return RenderGroupList(army->pos.next);
  // In combat, but with neither an opponent nor a group: the enemy may be a camp on this hex,
  // which has object data and isn't an entity. If there is no camp either, the army's plain card
  // is shown.
  const auto object = context.continent().GetObjectAt(army->pos.next);
  return object && CombatUtils::IsNPC(*object) ? RenderNPCDetails(*object) : card();
}

ElementPtr DetailsControllerView::RenderNPCDetails(const WorldShared::ObjectData& camp) {
  const ClientContinentContext& context = **continentContext;
  const AttackableCommanderDisplayInfo defender(camp, "ID_DEFENDING");
  const Entity owner = context.continent().GetOwnerAt(camp.pos);
  // Nobody holds the hex, so the camp isn't under attack: its defender is shown alone and without
  // a button.
  if (!owner) return RenderCommanderView(camp.oid, defender);
  // The owner of the hex is presented as the attacker. The combat's id is the owner's, and only
  // the owner's side can be the local player's, so that alone decides between joining and
  // watching.
  return RenderBattleView("BattleView", defender,
                          EntityCommanderDisplayInfo(context, *owner, "ID_ATTACKING", ParticipantState::Fighting),
                          owner->combatId, context.IsLocalEntity(*owner));
}

// Returns the id of a text that says what the entity is doing.
std::string DetailsControllerView::GetEntityTitle(EntityData& entity) const {
  const ClientContinentContext& context = **continentContext;
  // Checked first, so movement hides whatever else the entity may be doing.
  if (MovementUtils::IsMoving(entity)) return "ID_MOVING";
  if (entity.type != WorldShared::EntityType::Base) {
    return HarvestUtils::IsHarvesting(context, entity) ? GetHarvestText(context, entity) : "ID_DEFENDING";
  }
  // A base counts as undefended without a commander and also when its defender has no health left.
  // EntityCommanderDisplayInfo leaves out the commander at health 0 too, so title and portrait
  // agree.
  if (entity.configId.empty() || WorldShared::EntityUtils::GetHealth(context, entity) == 0) return "ID_UNDEFENDED";
  // Combines the kind of owner and the faction: a player's base gives ID_BASE_DEFENDER_PLAYER_
  // followed by the faction's name in capitals.
  return fmt::format("ID_BASE_DEFENDER_{}_{}", CombatUtils::IsPlayer(entity) ? "PLAYER" : "NPC",
                     engine::ToUpper(engine::EnumName(entity.faction)));
}

// Expects an army that is harvesting, which GetEntityTitle checks first. A type named "wood" would
// give ID_UI_HARVESTTYPE_PP_WOOD.
std::string DetailsControllerView::GetHarvestText(const ClientContinentContext& context, const EntityData& army) {
  return "ID_UI_HARVESTTYPE_PP_" + engine::ToUpper(HarvestUtils::GetHarvestableTypeAtEntity(context, army));
}
