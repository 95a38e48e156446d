/*
 * Builds the requests to draw from a chest and filters the replies. Both kinds of draw share one
 * set of identifying fields and one wrapper around the caller's callback, which logs errors and
 * lets nothing but tables through. Counting a direct purchase uses neither, as it sends just the
 * chest's name and hands back just the error.
 */
#include "client/sdk/goods/GachaAPI.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/sdk/hub/Nonce.h"

namespace Hux::Zentro {
namespace {

GachaAPI::Callback MakeTableCallback(const char* request, GachaAPI::Callback callback) {
  // Captures copies, so that the callback may run after the requesting method has returned.
  // `request` is copied as a pointer, so pass a string literal.
  return [=](const std::string& error, const engine::Json& result) {
    if (!error.empty()) Debug::Log("{0} Error: {1}", request, error);
    // Null with an empty error means that the request went through but the reply was no table, so
    // callers have to check both.
    callback(error, error.empty() && result.IsTable() ? result : engine::Json());
  };
}

engine::Json MakeRequestData(const GachaBox& box) {
  return engine::Json::Table({{"group", box.Group},
                              {"api", GachaAPI::GachaAPIVersion},
                              {"version", box.Version},
                              {"set", box.PickSet},
                              {"box", box.Name},
                              {"nonce", Nonce::Generate()}});
}

}  // namespace

GachaPickResult::GachaPickResult(const engine::Json& table)
    : SoftCurrentToPay(Dot::Integer("softToPay", table)),
      XpToGive(Dot::Integer("xpToGive", table)),
      Spins(Dot::Integer("spins", table, 1)),
      Items(Dot::List<RedeemerItem>("items", table)) {}

std::string GachaPickResult::ToString() const {
  return fmt::format("SoftCurrentToPay:{} XpToGive:{} Items #:{}", SoftCurrentToPay, XpToGive, Items.size());
}

void GachaAPI::PickFromBox(const GachaBox& box, std::string_view payment, std::int32_t spins, Callback callback) {
  Json data = MakeRequestData(box);
  data.Set("payment", payment);
  data.Set("spins", spins);
  _api.Post("/gacha/pick", data, MakeTableCallback("PickFromBox", std::move(callback)));
}

void GachaAPI::ClaimFreeBox(const GachaBox& box, Callback callback) {
  _api.Post("/gacha/claimfree", MakeRequestData(box), MakeTableCallback("ClaimFreeBox", std::move(callback)));
}

void GachaAPI::IncrementDirectPurchase(const std::string& boxName, Action<const std::string&> callback) {
  _api.Post("/gacha/incrementDirectPurchase", {{"box", boxName}}, [=](const std::string& error) {
    if (!error.empty()) Debug::Log("IncrementDirectPurchase Error: {0}", error);
    callback(error);
  });
}

}  // namespace Hux::Zentro
