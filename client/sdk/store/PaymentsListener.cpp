#include "client/sdk/store/PaymentsListener.h"

#include "client/core/runtime/Util.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/TellAll.h"

namespace Hux::Zentro {

using engine::TellAll;

void EventedPaymentsListener::OnOffersFetched() { TellAll("EventedPaymentsListener.OffersFetched", OffersFetched); }
void EventedPaymentsListener::OnOfferPurchaseFailed(const std::string& error, bool duringVerify) {
  TellAll("EventedPaymentsListener.OfferPurchaseFailed", OfferPurchaseFailed, error, duringVerify);
}
void EventedPaymentsListener::OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) {
  TellAll("EventedPaymentsListener.OfferPurchaseSuceeded", OfferPurchaseSuceeded, item, redeems);
}
void EventedPaymentsListener::OnOfferPurchaseCanceled() {
  TellAll("EventedPaymentsListener.OfferPurchaseCanceled", OfferPurchaseCanceled);
}
void EventedPaymentsListener::OnOfferPurchaseTimeout(const std::string& error) {
  TellAll("EventedPaymentsListener.OfferPurchaseTimeout", OfferPurchaseTimeout, error);
}

void DefaultPaymentsListener::OnOffersFetched() {
  EventedPaymentsListener::OnOffersFetched();
  Util::BroadcastMessage("OnOffersFetched");
}
void DefaultPaymentsListener::OnOfferPurchaseFailed(const std::string& error, bool duringVerify) {
  EventedPaymentsListener::OnOfferPurchaseFailed(error, duringVerify);
  Util::BroadcastMessage("OnOfferPurchaseFailed", error);
}
void DefaultPaymentsListener::OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) {
  EventedPaymentsListener::OnOfferPurchaseSuceeded(item, redeems);
  Util::BroadcastMessage("OnOfferPurchaseSuceeded", Purchase(item, redeems));
}
void DefaultPaymentsListener::OnOfferPurchaseCanceled() {
  EventedPaymentsListener::OnOfferPurchaseCanceled();
  Util::BroadcastMessage("OnOfferPurchaseCanceled");
}

}  // namespace Hux::Zentro
