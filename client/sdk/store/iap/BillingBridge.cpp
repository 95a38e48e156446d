/*
 * Answers store calls from a fixed table by posting a message to the provider's scene object, so
 * that callers take their usual paths for a missing store. A method that isn't in the table gets
 * no answer.
 */
#include "client/sdk/store/iap/BillingBridge.h"

#include "engine/scene/World.h"

namespace Hux::IAP {

void BillingBridge::Call(std::string_view className, std::string_view method, const std::vector<engine::Json>&) {
  struct Answer {
    std::string_view method, message, argument;
  };
  // For example, "Enumerate" posts OnIAPUnsupported, with which GoogleProvider ends its Enumerate
  // job and refuses later purchases.
  static constexpr Answer kGoogleAnswers[] = {{"Init", "OnInitComplete", "false"},
                                              {"Enumerate", "OnIAPUnsupported", ""},
                                              {"PurchaseItem", "OnItemPurchaseFailed", "ID_IAP_FAIL_GENERIC"},
                                              {"CompletePurchase", "OnItemPurchaseComplete", ""},
                                              {"CheckPromoEligible", "OnCheckPromoComplete", "false"}};
  const bool isSamsung = className == kSamsung;
  for (const Answer& answer : kGoogleAnswers) {
    if (answer.method != method || (isSamsung && method == "Init")) continue;  // Samsung's store doesn't answer it
    engine::World::Instance().PostMessage(isSamsung ? kSamsungObject : kGoogleObject, std::string(answer.message),
                                          std::string(answer.argument));
  }
}

}  // namespace Hux::IAP
