/*
 * Sends the player's requests through the endpoint and turns the replies into callbacks, where an
 * empty error means success. The fetches and the gacha share one handler, which hands over the
 * reply's table as it is. Switching the faction reads the reply into a record first, and the two
 * simple posts look at nothing but the error.
 */
#include "client/session/PlayerDataAPI.h"

#include "client/core/runtime/Debug.h"
#include "client/rules/world/ContinentData.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"
#include "engine/core/Log.h"

using Hux::Zentro::Response;

namespace {

// Returns a handler for replies, which passes the error or the reply's table to `callback`.
Hux::Action<Response&> WrapTable(PlayerDataAPI::Callback callback) {
  // The handler owns the callback, because the reply comes after the request's caller has
  // returned. A failed reply passes a null value instead of a table.
  return [callback = std::move(callback)](Response& response) {
    callback(response.localizedError(), response.sucessful ? response.hashtable() : engine::Json());
  };
}

}  // namespace

void PlayerDataAPI::Fetch(std::string_view path, Callback callback) {
  _api.Get(path, {{"api", PlayerDataAPIVersion}}, WrapTable(std::move(callback)));
}

void PlayerDataAPI::OpenParticipationGacha(Callback callback) {
  _api.Get("/player/gacha/participation_reward", {}, WrapTable(std::move(callback)));
}

void PlayerDataAPI::UpdateBlockedUsers(const std::vector<std::int64_t>& blockedUserIds) {
  _api.Post("/player/updateBlockedUsers", {{"api", PlayerDataAPIVersion}, {"ids", blockedUserIds}},
            [](const std::string& error) {
              if (!error.empty()) Hux::Debug::Log("Update blocked users failed: {0}", error);
            });
}

void PlayerDataAPI::SwitchFaction(const std::string& faction, const std::string& playerTemplate,
                                  const std::string& desiredContinent, OnSwitched callback) {
  _api.Post("/player/switch_faction",
            {{"api", PlayerDataAPIVersion},
             {"faction", faction},
             {"template", playerTemplate},
             {"continent", desiredContinent}},
            [callback = std::move(callback)](Response& response) {
              if (!response.sucessful) {
                // Text made for the player goes first; the plain error is used when the reply has
                // none.
                return callback(response.isLocalized() ? response.localizedError() : response.errorStr(), nullptr);
              }
              WorldShared::PrepareContinentContextData continent;
              // A reply that can't be read counts as a failure: the callback gets the unknown
              // error and null, not a partly filled continent.
              const bool isSound = engine::Guarded("reading the reply to SwitchFaction",
                                                   [&] { continent = decltype(continent)::Read(response.result); });
              // The pointer refers to a local variable, so a receiver must copy what it needs
              // after the callback returns.
              callback(isSound ? std::string() : Response::UnknownError(), isSound ? &continent : nullptr);
            });
}

void PlayerDataAPI::IncrementNUEStat(const std::string& name, const std::string& module, Hux::Action<bool> onFinished) {
  _api.Post("/player/nueStats", {{"name", name}, {"module", module}},
            [onFinished = std::move(onFinished)](const std::string& error) {
              if (!error.empty()) Hux::Debug::Log("IncrementStat failed: {0}", error);
              // The callback may be empty. It is told about failures too, with false.
              if (onFinished) onFinished(error.empty());
            });
}
