/*
 * Fetches the summaries of both factions' accounts in one request and keeps them for the getters.
 * Initialize has to run first, because it creates the _api that Sync uses. Connect is a Sync whose
 * callback reports the subsystem as connected.
 */
#include "client/startup/AccountSelectDataManager.h"

#include "client/sdk/hub/Hub.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

using Hux::Zentro::SubSystemState;

void AccountSelectDataManager::Initialize(const Hux::Zentro::Config&) { _api.emplace(*Hub().ApiEndPoint()); }

// Counts as connected even after a failure, because the game works without the summaries.
void AccountSelectDataManager::Connect() {
  Sync([this](const Json&) { SetState(SubSystemState::Connected); });
}

void AccountSelectDataManager::Disconnect(bool) { SetState(SubSystemState::Disconnected); }

void AccountSelectDataManager::Sync(const Hux::Action<const Json&>& callback) {
  _api->FetchAccountSelectData(InSession(
      [this, callback](const std::string& error, const Json& reply) { OnFetchedAccountData(callback, error, reply); }));
}

void AccountSelectDataManager::OnFetchedAccountData(const Hux::Action<const Json&>& callback, const std::string& error,
                                                    const Json& reply) {
  if (!error.empty()) engine::log::Error("OnFetchedAccountData {}", error);
  // A reply that isn't a table leaves the summaries of an earlier Sync in place. The callback runs
  // in that case too, which Connect relies on.
  if (reply.IsTable()) {
    engine::Guarded("reading the summary of the player's accounts", [&] {
      tehlaniData = engine::ReadRecord<std::shared_ptr<AccountSelectData>>(reply["tehlaniAccount"], "tehlaniAccount");
      kovantData = engine::ReadRecord<std::shared_ptr<AccountSelectData>>(reply["kovantAccount"], "kovantAccount");
    });
  }
  if (callback) callback(reply);
}
