/*
 * Lays out a group's participants as cards and keeps them current. Render looks the armies up
 * anew, stores them in armies_ and hands over to a fixed set of slots or a scrolling list. Entity
 * and state changes mark the view dirty, while the tick asks for fresh states of the armies in
 * battle. An army and its participant share an index, so the Add methods may run only after
 * armies_ has been filled from the same group.
 */
#include "client/world/details/GroupWidgetView.h"

#include <algorithm>

#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/ParticipantStateManager.h"
#include "client/world/details/GroupParticipantViews.h"
#include "client/world/details/WorldDetailsPopup.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::GridViewComponent;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::ParticipantData;

ElementPtr GroupWidgetView::Element(std::string id, std::shared_ptr<EntityData> groupEntity) {
  Properties properties;
  properties.groupEntity = std::move(groupEntity);
  return ViewContext::Element<GroupWidgetView>(std::move(id), std::move(properties));
}

// The entity listener can fire before the view has properties, which is why OnEntitiesChanged
// tests props before it calls FindArmies.
GroupWidgetView::GroupWidgetView() {
  Listen(EntityStore::Instance().onChanged, &GroupWidgetView::OnEntitiesChanged);
  Listen(NoxTimeManager::Instance().OnHuxTick, &GroupWidgetView::OncePerSecond);
  Listen<ParticipantStateManager>(&ParticipantStateManager::onParticipantStateChanged, &GroupWidgetView::MarkDirty);
}

GroupWidgetView::Entities GroupWidgetView::FindArmies() const {
  Entities armies;
  if (!props->groupEntity->groupData) return armies;
  for (const ParticipantData& participant : props->groupEntity->groupData->participants) {
    auto army = (*continentContext)->continent().TryGetEntity(participant.eid);
    if (!army) {  // an army that has left the map, for example after its last battle, is shown as it was
      // armies_ still holds the previous rendering here, because Render assigns it only after this
      // method returns. Null entries compare as an empty id.
      const auto previousArmy = std::ranges::find(armies_, participant.eid,
                                                  [](const auto& previous) { return previous ? previous->eid : ""; });
      army = previousArmy == armies_.end() ? EntityStore::Instance().GetEntity(participant.eid) : *previousArmy;
    }
    // A null is kept as well: leaving it out would shift the later armies away from their entries
    // in participants.
    armies.push_back(std::move(army));
  }
  return armies;
}

ElementPtr GroupWidgetView::Render() {
  auto root = GetComponentRoot();
  armies_ = FindArmies();
  const EntityData& group = *props->groupEntity;
  if (!group.groupData) return root;
  const bool isNPCBase = group.type == EntityType::Base && !CombatInstanceData::IsPlayer(group.uid);
  if (isNPCBase) {
    AddNPCs(*root);
  } else {
    AddSlots(*root);
  }
  return root;
}

void GroupWidgetView::AddSlots(ReactiveViewLayer::ViewElement& root) {
  const WorldShared::GroupData& group = *props->groupEntity->groupData;
  auto grid = root.Add(ViewContext::Element<GridViewComponent>("Grid", {.maxPerLine = 2,
                                                                        .elementWidth = kStatusCardWidth,
                                                                        .elementHeight = kStatusCardHeight,
                                                                        .pivot = toolkit::Pivot::Center}));
  // With a maximum rally size of 6, maxParticipants 4 and two participants, cards 0 and 1 show
  // armies, 2 and 3 are free, and 4 and 5 are locked.
  for (int i = 0; i < WorldRulesFacade::Instance().GetMaxRallySize(); ++i) {
    GroupParticipantStatusProperties card;
    card.isSlotAvailable = i < group.maxParticipants;
    card.slotIndex = i;
    if (const auto index = static_cast<std::size_t>(i); index < armies_.size()) {
      card.entity = armies_[index];
      card.participantState = group.participants[index].state;
      card.SetOnClick(this, &GroupWidgetView::OnParticipantTapped, group.participants[index].eid);
    }
    grid->Add(GroupParticipantStatusView::CreateElement("StatusView" + std::to_string(i), std::move(card)));
  }
}

void GroupWidgetView::AddNPCs(ReactiveViewLayer::ViewElement& root) {
  const WorldShared::GroupData& group = *props->groupEntity->groupData;
  auto grid = root.Add(ViewContext::Element<SimpleScrollViewComponent>("ScrollView"))
                  ->Add(ViewContext::Element<GridViewComponent>("GridView", {.maxPerLine = kNPCRallyStatusCardsPerRow,
                                                                             .elementWidth = kNPCRallyStatusCardWidth,
                                                                             .elementHeight = kNPCRallyStatusCardHeight,
                                                                             .pivot = toolkit::Pivot::Center}));
  for (std::size_t i = 0; i < armies_.size(); ++i) {
    const ParticipantData& participant = group.participants[i];
    GroupParticipantProperties card;
    card.entity = armies_[i];
    card.participantState = participant.state;
    card.SetOnClick(this, &GroupWidgetView::OnParticipantTapped, participant.eid);
    // The participant's id names the card, not the index, so the name stays with the army when an
    // earlier participant leaves.
    grid->Add(GroupParticipantNPCStatusView::CreateElement(**continentContext, participant.eid, std::move(card)));
  }
}

// ---- Updates

void GroupWidgetView::OnEntitiesChanged() {
  // Compares pointers, not contents: a different object or number of armies marks the view dirty,
  // a change inside the same object doesn't.
  if (props && FindArmies() != armies_) MarkDirty();
}

void GroupWidgetView::OncePerSecond() {
  constexpr int kSecondsPerUpdate = 2;
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::LIVE_RALLY_DETAILS)) return;
  // The counter starts at 0, so the first tick makes it -1 and an update is due at once. From then
  // on it runs 2, 1, 0, which makes every second tick due. While the feature is off it stands
  // still.
  --secondsPerUpdate;
  if (secondsPerUpdate > 0) return;
  secondsPerUpdate = kSecondsPerUpdate;
  std::vector<std::string> battles;
  for (const auto& army : armies_) {
    if (army && !army->combatId.empty()) battles.push_back(army->combatId);
  }
  auto* states = Hux::Zentro::Hub::Find<ParticipantStateManager>();
  if (states && !battles.empty()) states->UpdateStates(battles);
}

void GroupWidgetView::OnParticipantTapped(const std::string& eid) {
  // Asks the map again, because armies_ may hold armies that have left it. Those, and armies
  // without a battle, don't react to a tap.
  const auto army = (*continentContext)->continent().TryGetEntity(eid);
  if (army && !army->combatId.empty()) WorldDetailsPopup::Open(WorldDetailsPopup::Mode::Battle, eid);
}
