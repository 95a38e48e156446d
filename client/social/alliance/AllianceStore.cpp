/*
 * Links the alliance screens to the AlliancesManager. A HUD button opens the alliance popup or the
 * prompt to create or join one. Actions sent by views arrive in handlers that call the backend or
 * open popups, while events of the manager set the id in the store's state or just notify the
 * views. Lookups of names and badges read the manager's DB. A miss starts a request, whose
 * successful reply notifies the views so that they ask again.
 */
#include "client/social/alliance/AllianceStore.h"

#include "client/fx/FloatingTextManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/RefusalText.h"
#include "client/social/alliance/AllianceCreateOrJoinView.h"
#include "client/social/alliance/EditAllianceDetailsView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/chat/InviteManager.h"
#include "client/social/PlayerNameUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/kit/ReactPopup.h"

static void OpenAlliance() {
  // The flag passed on tells the prompt whether the player is still on the island, and so which
  // text to show.
  if (!AllianceUtils::IsInAlliance()) return AllianceCreateOrJoinView::Open(!NUEUtils::IsNUEIslandComplete());
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::ALLIANCE_MANAGEMENT)) {
    return FeatureKillManager::DisabledUI();
  }
  PromptUtils::ShowAllianceInfoPopup(AllianceUtils::LocalAID());
}
// Has no `feature`, because players can found or join an alliance even while the management of alliances is disabled.
static const HUDScreen allianceScreen(
    {.name = "AllianceInfoButton",
     .flag = HUDVisibilityFlags::AllianceButton,
     .element = GameElement::ALLIANCE_INFO,
     .isWanted = [] { return !FeatureKillManager::IsFeatureHidden(FeatureKillManager::ALLIANCE_MANAGEMENT); },
     .open = &OpenAlliance});

using Hux::Zentro::AlliancesDB;
using Hux::Zentro::AlliancesManager;

// Registers the handlers of actions only. Those for joining, leaving, being kicked and updates
// belong to events of the AlliancesManager, and are attached in OnContinentContextChanged.
AllianceStore::AllianceStore() {
  RegisterHandler(&AllianceStore::OnContinentContextChanged);
  RegisterHandler(&AllianceStore::HandleAllianceJoined);
  RegisterHandler(&AllianceStore::HandleJoinAlliance);
  RegisterHandler(&AllianceStore::HandleSwitchAlliance);
  RegisterHandler(&AllianceStore::HandleRequestJoinAlliance);
  RegisterHandler(&AllianceStore::HandleShowEditDetails);
  RegisterHandler(&AllianceStore::HandleShowCreateDetails);
  RegisterHandler(&AllianceStore::HandleShowPermissions);
}

// Subscribes to the AlliancesManager, which does not exist before this event. The event also comes whenever the manager
// is replaced.
void AllianceStore::OnContinentContextChanged(const ContinentContextChanged&) {
  pendingRequests.clear();  // requests of an ended session are never answered
  AlliancesManager* alliances = AlliancesManager::Instance();
  if (!alliances) return;
  const auto listen = [this](AlliancesManager::AllianceLocalUserEventDel& event,
                             void (AllianceStore::*handler)(const AlliancePtr&)) {
    // Removes the handler before adding it, because this event can come again with the same
    // manager. Otherwise each update would then be handled twice.
    event -= {this, handler};
    event += {this, handler};
  };
  listen(alliances->OnLocalUserJoined, &AllianceStore::HandleLocalUserJoined);
  listen(alliances->OnLocalUserLeft, &AllianceStore::HandleAllianceQuit);
  listen(alliances->OnLocalUserKicked, &AllianceStore::HandleAllianceQuit);
  listen(alliances->OnLocalUserAllianceUpdated, &AllianceStore::HandleAllianceUpdated);
}

void AllianceStore::HandleLocalUserJoined(const AlliancePtr& alliance) {
  // A missing alliance gives id 0, the same state as after leaving.
  SetState({alliance ? alliance->aid.Value() : 0});
}

// ---- Joining

void AllianceStore::ShowError(const std::string& error, std::string_view idPrefix) {
  FloatingTextManager::SpawnTextUI(RefusalText(error, idPrefix), engine::Color(1, 0.5f, 0, 1));
}

bool AllianceStore::HandleJoinError(const std::string& error) {
  if (error.empty()) return false;
  ShowError(error, "ID_ALLIANCE_JOIN_ERR_");
  return true;
}

void AllianceStore::HandleJoinAlliance(const AllianceActions::TryToJoinAlliance& action) {
  // The reply only serves to show errors. After a success the new id reaches the state through
  // HandleLocalUserJoined or HandleAllianceJoined.
  AllianceUtils::JoinAlliance(action.aid, [](const std::string& error, const AlliancesDB&) { HandleJoinError(error); });
}

void AllianceStore::HandleSwitchAlliance(const AllianceActions::SwitchAlliance&) { ChatPopup::OpenAtAllianceSearch(); }

void AllianceStore::HandleRequestJoinAlliance(const AllianceActions::RequestJoinAlliance& action) {
  AllianceUtils::RequestJoin(
      action.aid, [](const std::string& error, const std::string&, const AlliancesDB&) { HandleJoinError(error); });
}

void AllianceStore::HandleShowEditDetails(const AllianceActions::ShowEditDetails&) {
  ReactPopup::Open<EditAllianceControllerView>("ID_ALLIANCE_MANAGE_EDIT", "", HUDVisibilityFlags::Minimal,
                                               HUDCurrencyFlags::Minimal);
}

void AllianceStore::HandleShowCreateDetails(const AllianceActions::ShowCreateDetails&) {
  // Checked before opening, so that a player who may not join never gets to fill in the form.
  if (!InviteManager::CheckCanJoin()) return;
  ReactPopup::Open<CreateAllianceControllerView>("ID_ALLIANCE_MANAGE_CREATE", "", HUDVisibilityFlags::Minimal,
                                                 HUDCurrencyFlags::Minimal);
}

void AllianceStore::HandleShowPermissions(const AllianceActions::ShowPermissions&) { FeatureKillManager::DisabledUI(); }

// ---- Names and badges

std::string AllianceStore::GetAllianceName(std::int64_t aid, const std::string& playerName) {
  // The lookup may send a request, so even this getter has a side effect. With tag MARSH and name
  // Friends the result is "[MARSH] Friends[-]"; a given player name takes the place of Friends.
  const AlliancePtr alliance = Find(aid);
  return alliance ? PlayerNameUtils::BuildName(alliance->tag, playerName.empty() ? alliance->name : playerName) : "";
}

std::int32_t AllianceStore::GetAlliancBadge(std::int64_t aid) {
  const AlliancePtr alliance = Find(aid);
  return alliance ? AllianceUtils::GetAllianceBadgeId(*alliance) : 0;
}

AllianceStore::AlliancePtr AllianceStore::Find(std::int64_t aid) {
  AlliancesManager* alliances = AlliancesManager::Instance();
  // Id 0 stands for no alliance and must not cause a request. The check of the manager also covers
  // QueryAlliance, which uses it unchecked.
  if (!alliances || aid == 0) return nullptr;
  AlliancePtr alliance = alliances->DB.GetAlliance(aid);
  if (!alliance) QueryAlliance(aid);
  return alliance;
}

void AllianceStore::QueryAlliance(std::int64_t aid) {
  // The insertion fails if the id is already pending, so many views can ask for the same alliance
  // in every render at the cost of one request.
  if (!pendingRequests.insert(aid).second) return;
  AlliancesManager::Instance()->GetAllianceDetails(aid, [this, aid](const std::string& error, const AlliancesDB&) {
    // Erased before notifying and also after an error, so that a later lookup can send a new
    // request. Otherwise one failure would block the id until the next OnContinentContextChanged.
    pendingRequests.erase(aid);
    // An error does not notify: the views would render, miss again and send the next request at
    // once, in a loop for as long as the backend refuses.
    if (error.empty()) Notify();
  });
}
