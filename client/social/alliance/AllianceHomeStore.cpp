/*
 * Handles claiming, abandoning and visiting an alliance home. Menu taps become actions, which this
 * store turns into requests to the WorldManager; it does not change the map's data at that point.
 * The entity caches are updated when the backend's messages about claimed or abandoned homes
 * arrive. Everything but the subscription itself needs a continent context, so actions and
 * messages are dropped while there is none.
 */
#include "client/social/alliance/AllianceHomeStore.h"

#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/MenuAction.h"
#include "client/world/map/SelectionActions.h"

using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;
using WorldShared::HomeAbandonedMessage;
using WorldShared::HomeClaimedMessage;

AllianceHomeStore::AllianceHomeStore() {
  RegisterHandler(&AllianceHomeStore::OnContinentContextChanged);
  RegisterHandler(&AllianceHomeStore::HandleClaimAllianceHome);
  RegisterHandler(&AllianceHomeStore::HandleAbandonAllianceHome);
  RegisterHandler(&AllianceHomeStore::HandleGotoHome);
}

void AllianceHomeStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  context = action.context;
  // Ends the earlier subscriptions before making new ones; otherwise each change of context would
  // add another pair of handlers, and one message would be handled several times.
  messages_.Stop();
  messages_.Subscribe<HomeClaimedMessage>("homeClaimed", {this, &AllianceHomeStore::HandleHomeClaimedMessage});
  messages_.Subscribe<HomeAbandonedMessage>("homeAbandoned", {this, &AllianceHomeStore::HandleHomeAbandonedMessage});
}

// ---- Player actions

template <class Action>
static void SendTapped(const MenuTap& tap) {
  // The action is built from the tapped item's target id, which the handlers below pass on as the
  // entity's eid.
  Dispatcher::Dispatch(Action{tap.item.targetId});
  MenuTap::ClearSelection();
}
static const MenuAction allianceHomeActions[] = {{"ClaimHome", SendTapped<ClaimAllianceHome>},
                                                 {"AbandonHome", SendTapped<AbandonAllianceHome>}};

void AllianceHomeStore::HandleClaimAllianceHome(const ClaimAllianceHome& action) {
  // Both the context and the membership are checked again here, since the action can be dispatched
  // from elsewhere than the menu.
  if (!context || !AllianceUtils::IsInAlliance()) return;
  Hub::Find<WorldManager>()->ClaimAllianceHome(LocalPlayerUtils::cid(), action.eid, AllianceUtils::LocalAID(), {});
}

void AllianceHomeStore::HandleAbandonAllianceHome(const AbandonAllianceHome& action) {
  if (!context || !AllianceUtils::IsInAlliance()) return;
  Hub::Find<WorldManager>()->AbandonAllianceHome(LocalPlayerUtils::cid(), action.eid, AllianceUtils::LocalAID(), {});
}

void AllianceHomeStore::HandleGotoHome(const GoToAllianceHome&) {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!context || !alliance) return;
  const engine::Json homes = AllianceUtils::GetElderspireList(*alliance);
  // Only the first home in the alliance's list is visited. If the list is empty or the continent
  // doesn't have that entity, nothing happens.
  const auto home = homes.Size() > 0 ? context->continent().TryGetEntity(homes[0].Text()) : nullptr;
  if (!home) return;
  const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
  // On the world map it is enough to move the camera; from any other screen, or without a tracker,
  // the second action is used.
  if (tracker && tracker->AtWorld()) return Dispatcher::Dispatch(CenterOnHex{home->pos.next});
  Dispatcher::Dispatch(SelectAndCenterOnHex{home->pos.next});  // opens the map at the home
}

// ---- Backend messages

void AllianceHomeStore::HandleHomeClaimedMessage(const PortalManager::Properties&, const HomeClaimedMessage& message) {
  // A message without an entity is dropped: there is nothing to put into the caches, and no toast
  // appears.
  if (!context || !message.claimedEntity) return;
  context->caches().AddOrUpdate(message.claimedEntity);
  if (auto* toasts = ToasterManager::Instance()) {
    // A tap on the toast comes back to HandleGotoHome, which looks up the home at that moment
    // instead of keeping the entity from this message.
    toasts->QueueToaster("ID_ALLIANCE_CLAIMED_HOME", {}, [] { Dispatcher::Dispatch(GoToAllianceHome()); });
  }
}

void AllianceHomeStore::HandleHomeAbandonedMessage(const PortalManager::Properties&,
                                                   const HomeAbandonedMessage& message) {
  if (!context || !message.abandonedEntity) return;
  // The abandoned entity is stored again, not removed, because the place stays on the map and can
  // be claimed anew.
  context->caches().AddOrUpdate(message.abandonedEntity);
  ToasterManager::Toast("ID_ALLIANCE_ABANDONED_HOME");
}
