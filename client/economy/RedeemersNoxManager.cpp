#include "client/economy/RedeemersNoxManager.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"

using engine::Json;

static Json ListOf(const std::vector<RedeemerObject>& lines) {
  Json list = Json::List();
  for (const RedeemerObject& line : lines) list.Append(line.Serialize());
  return list;
}

void RedeemersNoxManager::RedeemAndSpend(const RedeemerPayload& payload,
                                         const Hux::Action<const std::string&>& callback) {
  constexpr int kApi = 1;
  Hub().ApiEndPoint()->Post("/redeemers_nox/redeem-spend",
                            {{"api", kApi}, {"redeems", ListOf(payload.redeems)}, {"spends", ListOf(payload.spends)}},
                            [callback](Hux::Zentro::Response& response) {
                              if (callback) callback(response.localizedError());
                            });
}
