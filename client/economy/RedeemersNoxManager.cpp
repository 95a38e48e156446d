/*
 * Turns a payload of rewards and costs into one POST request and hands the outcome to the caller.
 * The manager creates its API object in Initialize, so RedeemAndSpend must not be called earlier.
 */
#include "client/economy/RedeemersNoxManager.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"

using engine::Json;

Json RedeemersNoxAPI::CreateRedeemArray(const std::vector<RedeemerObject>& redeemers) {
  Json list = Json::List();
  for (const RedeemerObject& entry : redeemers) list.Append(entry.Serialize());
  return list;
}

void RedeemersNoxAPI::RedeemAndSpend(const RedeemerPayload& payload,
                                     const Hux::Action<const std::string&, const Json&>& callback) const {
  _api.Post("/redeemers_nox/redeem-spend",
            {{"api", RedeemersNoxAPIVersion},
             {"redeems", CreateRedeemArray(payload.redeems)},
             {"spends", CreateRedeemArray(payload.spends)}},
            [callback](Hux::Zentro::Response& response) {
              // After a failure the caller gets a default Json instead of the result.
              callback(response.localizedError(), response.sucessful ? response.result : Json());
            });
}

void RedeemersNoxManager::Initialize(const Hux::Zentro::Config&) {
  // The API object keeps only a reference, so the end point must outlive it.
  _api.emplace(*Hub().ApiEndPoint());
  SetState(Hux::Zentro::SubSystemState::Connected);
}

void RedeemersNoxManager::RedeemAndSpend(const RedeemerPayload& payload,
                                         const Hux::Action<const std::string&>& callback) {
  // Captures a copy, which stays valid if the reply arrives after this call has returned.
  _api->RedeemAndSpend(payload, [callback](const std::string& error, const Json&) {
    if (callback) callback(error);
  });
}
