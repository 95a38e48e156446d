/*
 * Sends the payment requests through the shared endpoint and hands each reply to the caller's
 * callback. Nothing is remembered between calls, so the order of check, payment and verification
 * is up to the caller.
 */
#include "client/sdk/store/PaymentsAPI.h"

#include "client/core/runtime/Version.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"

namespace Hux::Zentro {

void PaymentsAPI::FetchPayouts(std::string_view platform, std::optional<bool> promoEligible, Callback callback) {
  Json data = Json::Table({{"platform", platform}, {"version", Version::GetVersion()}});
  // An unknown eligibility is left out of the request, which keeps it distinct from a known false.
  if (promoEligible) data.Set("promo_eligible", *promoEligible);
  _endPoint.Get("/payments/payouts", data, std::move(callback));
}

// Passes on the response even after an error, because it has the details of a refusal.
void PaymentsAPI::CheckPayout(std::string_view platform, const std::string& externalId, std::int32_t payoutId,
                              Callback callback) {
  _endPoint.Post("/payments/check-payout",
                 {{"platform", platform}, {"externalTrkid", externalId}, {"payoutId", payoutId}},
                 [callback = std::move(callback)](Response& reply) { callback(reply.errorStr(), reply.hashtable()); });
}

void PaymentsAPI::VerifyPayout(std::string_view platform, const Json& data, Callback callback) {
  // Unlike CheckPayout, passes on a localized error, while the table still carries the backend's
  // instructions for a retry.
  _endPoint.Post(
      "/payments/verify-payout", {{"data", data}, {"platform", platform}},
      [callback = std::move(callback)](Response& reply) { callback(reply.localizedError(), reply.hashtable()); });
}

void PaymentsAPI::FlagPromoEligible(bool eligible, Callback callback) {
  _endPoint.Post("/payments/promo-eligible", {{"eligible", eligible}}, std::move(callback));
}

}  // namespace Hux::Zentro
