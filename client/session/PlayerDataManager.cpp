/*
 * Keeps the current player's record and fills it from the login data, from fetches and from
 * pushes. Connect takes the record from the login data if it is there and fetches it otherwise,
 * then reports the connected state. A whole record replaces the shared pointer, while a partial
 * push writes into the current record and therefore needs one. Pushes that notify listeners store
 * their data first. Initialize has to run before any request, because it creates the API object.
 */
#include "client/session/PlayerDataManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Debug.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Class.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Saturate.h"
#include "engine/core/SetIfChanged.h"
#include "engine/platform/Directories.h"

using Hux::Dot;
using Hux::Zentro::SubSystemState;

namespace {

// Builds a new record instead of filling the current one. Holders of the old pointer see no
// change, and an exception while reading leaves the manager's record as it was.
PlayerDataManager::Record ReadPlayer(const engine::Json& data) {
  return std::make_shared<PlayerData>(engine::ReadRecord<PlayerData>(data, "playerData"));
}

// Saves the login data for developers, without the socket addresses, because they contain the session's keys.
void WriteLoginData(std::int64_t uid, const engine::Json& loginData) {
  engine::Json publicData = engine::Json::Table();
  for (const auto& [name, section] : loginData.Members()) {
    if (name != "push" && name != "chat") publicData.Set(name, section);
  }
  const std::string path = fmt::format("{}/loginData_{}.json", engine::directories::Persistent(), uid);
  engine::WriteFile(path, engine::AsBytes(Hux::JSON::Stringify(publicData)));
}

}  // namespace

void PlayerDataManager::Initialize(const Hux::Zentro::Config&) { _api.emplace(*Hub().ApiEndPoint()); }

void PlayerDataManager::Connect() {
  const Hux::Zentro::LoginManager& login = *Hub().LoginManager;
  if (DeveloperSettings::Instance().writeLoginDataToDisk) {
    // Guarded, because trouble with this developers' file must not keep the player from
    // connecting.
    engine::Guarded("writing the login data", [&] { WriteLoginData(login.LocalUserId().Value(), login.LoginData()); });
  }
  // Another user's record has to go before the fetch: if that fails, the new player sees null and
  // not the previous player's data. The same user keeps the record when connecting again.
  if (engine::SetIfChanged(_owner, login.LocalUserId())) playerData = nullptr;
  const Json loginRecord = Dot::Object("playerData", login.LoginData());
  // The state changes only when the fetch has been answered. Sync calls back after an error as
  // well, so a refused fetch doesn't hold up the login.
  if (loginRecord.IsNull()) return Sync([this](const Record&) { SetState(SubSystemState::Connected); });
  // Takes the same path as a fetched table, with an empty error, so listeners to completed fetches
  // hear about the login's record too.
  OnFetchedPlayerData({}, loginRecord);
  SetState(SubSystemState::Connected);
}

void PlayerDataManager::Disconnect(bool) {
  // A switch may still be waiting for its reply when the session ends, so the flag is reset here
  // as well.
  _isSwitchingFaction = false;
  SetState(SubSystemState::Disconnected);
}

void PlayerDataManager::OnEnteredForeground() {
  if (Hub().LoginManager->LoginState() != Hux::Zentro::LoginState::LoggedIn) return;
  Sync([this](const Record&) { SetState(SubSystemState::Connected); });
}

void PlayerDataManager::Sync(Hux::Action<const Record&> cb) {
  _api->FetchPlayerData(InSession([this, cb = std::move(cb)](const std::string& error, const Json& table) {
    OnFetchedPlayerData(error, table);
    // After a failed first fetch the record is still null, so callbacks must be ready for that.
    if (cb) cb(playerData);
  }));
}

void PlayerDataManager::FetchChallenges(Hux::Action<const Record&> cb) {
  _api->FetchChallenges(InSession([this, cb = std::move(cb)](const std::string& error, const Json& table) {
    OnFetchedPlayerData(error, table);
    if (error.empty() && cb) cb(playerData);
  }));
}

// Invalid data leaves the old record in place, and doesn't block the login.
void PlayerDataManager::OnFetchedPlayerData(const std::string& error, const Json& table) {
  if (!error.empty()) engine::log::Error("OnFetchedPlayerData {}", error);
  if (table.IsTable()) engine::Guarded("reading the player's data", [&] { playerData = ReadPlayer(table); });
  // Runs after failures too. Listeners then get the unchanged record, or null if none has been
  // loaded.
  engine::NotifyAll("PlayerDataManager.OnFetchPlayerDataComplete", OnFetchPlayerDataComplete, playerData);
}

void PlayerDataManager::OpenParticipationGacha(Hux::Action<const std::vector<Hux::Zentro::RedeemerItem>&> cb) {
  Hux::Debug::Log("PlayerDataManager OpenParticipationGacha");
  _api->OpenParticipationGacha([cb = std::move(cb)](const std::string&, const Json& table) {
    // The error isn't passed on, so the callback has only the list of items to go by.
    cb(Dot::List<Hux::Zentro::RedeemerItem>("redeemed", table));
  });
}

void PlayerDataManager::SwitchFaction(const std::string& faction, const std::string& desiredTemplate,
                                      const std::string& desiredContinent, PlayerDataAPI::OnSwitched callback) {
  _isSwitchingFaction = true;
  _api->SwitchFaction(faction, desiredTemplate, desiredContinent,
                      [this, callback = std::move(callback)](const std::string& error, const auto* continent) {
                        // Cleared before the callback, so that code called from there no longer
                        // sees a switch in progress.
                        _isSwitchingFaction = false;
                        callback(error, continent);
                      });
}

void PlayerDataManager::IncrementNUEMovieStat(const std::string& name, Hux::Action<bool> onFinished) {
  _api->IncrementNUEStat(name, "0", std::move(onFinished));
}

void PlayerDataManager::Refresh() {
  engine::NotifyAll("PlayerDataManager.onConsumableBuffDataUpdated", onConsumableBuffDataUpdated);
}
void PlayerDataManager::PortraitChanged() {
  engine::NotifyAll("PlayerDataManager.OnPortraitChanged", OnPortraitChanged);
}

// Routes a push by its message. The first four kinds work without a loaded record, because they
// bring a whole one or concern quests. The rest change parts of the current record and are dropped
// with a warning while it is null.
void PlayerDataManager::Async(const std::string& message, const Json& payload) {
  if (message == "updatePlayerData") {
    playerData = ReadPlayer(payload);
    engine::NotifyAll("PlayerDataManager.OnPlayerDataChanged", OnPlayerDataChanged, playerData);
  } else if (message == "questUpdated") {
    OnQuestUpdated(payload);
  } else if (message == "questCompleted") {
    OnQuestStep(payload, onQuestComplete);
  } else if (message == "questAccepted") {
    OnQuestStep(payload, onQuestAccept);
  } else if (playerData) {
    ApplyPartialUpdate(message, payload);
  } else {
    engine::log::Warning("Ignored \"{}\": the player's data is not loaded yet", message);
  }
}

void PlayerDataManager::OnQuestUpdated(const Json& payload) {
  // The record is optional here. It is replaced before the progress is dispatched, so quest
  // listeners already find the new data.
  if (payload["playerData"].IsTable()) {
    playerData = ReadPlayer(payload["playerData"]);
    engine::NotifyAll("PlayerDataManager.OnPlayerDataChanged", OnPlayerDataChanged, playerData);
  }
  const Json &questIds = payload["questIds"], &reqNames = payload["reqNames"], &deltas = payload["deltas"];
  // The lists are parallel: entry i of each belongs to the same step. Checking the lengths before
  // the loop means that a bad push dispatches no progress at all, though a record that came with
  // it is already in place. Deltas may be left out entirely, but two quests with one delta are an
  // error.
  if (questIds.Size() != reqNames.Size() || (!deltas.IsNull() && deltas.Size() != questIds.Size())) {
    throw engine::RecordError("A push about quests has lists of different lengths");
  }
  for (std::size_t i = 0; i < questIds.Size(); ++i) {
    // Without deltas each entry counts as 1. A fractional delta loses its fraction, so 2.7 is
    // dispatched as 2.
    QuestUtils::DispatchQuestProgress(std::string(questIds[i].Text()), std::string(reqNames[i].Text()), 0,
                                      deltas.IsNull() ? 1 : engine::Saturate<std::int32_t>(deltas[i].Number()));
  }
}

// Serves completed and accepted quests alike; `event` is the action to notify. A record in the
// payload is stored without notifying OnPlayerDataChanged, and an empty quest id notifies nobody.
void PlayerDataManager::OnQuestStep(const Json& payload, const Hux::Action<const std::string&>& event) {
  if (payload["playerData"].IsTable()) playerData = ReadPlayer(payload["playerData"]);
  const std::string questId = Dot::String("questId", payload);
  if (!questId.empty()) engine::NotifyAll("PlayerDataManager.OnQuestStep", event, questId);
}

// Requires a loaded record, which Async checks. The writes are visible to everyone who holds the
// current pointer, unlike the replacement of a whole record.
void PlayerDataManager::ApplyPartialUpdate(const std::string& message, const Json& payload) {
  if (message == "newUnlock") {
    const Json& unlocks = payload["unlocks"];
    // The push carries the full list, not just the new entry, so it replaces the old one. Without
    // a list, listeners still hear of the unlock.
    if (unlocks.IsList()) playerData->unlocks = engine::ReadRecord<std::vector<std::string>>(unlocks, message);
    engine::NotifyAll("PlayerDataManager.onDoUnlock", onDoUnlock, Dot::String("unlockId", payload));
  } else if (message == "updateUnits") {
    const Json& units = payload["unitData"];
    if (units.IsTable()) playerData->ud = engine::ReadRecord<Table<UnitData>>(units, message);
  } else if (message == "updateActiveConsumables") {
    playerData->acb = engine::ReadRecord<ConsumableBuffData>(payload, message);
    Refresh();
  } else if (message == "updateHighestCommanderLevel") {
    // The current level is the fallback, so a push without a level changes nothing. There is no
    // comparison with the old level: a lower one is stored too.
    playerData->hcl = Dot::Integer("level", payload, playerData->hcl);
  } else if (message == "updateECD") {
    // The payload itself is the whole table, so a group that is missing from it loses its count.
    playerData->ecd = engine::ReadRecord<Table<EscalatingCostData>>(payload, message);
    engine::NotifyAll("PlayerDataManager.onEscalatingCostDataUpdated", onEscalatingCostDataUpdated);
  }
}
