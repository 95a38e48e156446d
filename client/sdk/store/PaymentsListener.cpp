/*
 * Passes payment events on to subscribers, and in the default listener also to the scene objects.
 * Each default override calls its base method first, so subscribers hear of an event before the
 * broadcast goes out. Timeouts have no such override and reach subscribers only.
 */
#include "client/sdk/store/PaymentsListener.h"

#include "client/core/runtime/Util.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/NotifyAll.h"

namespace Hux::Zentro {

using engine::NotifyAll;

void EventedPaymentsListener::OnOffersFetched() { NotifyAll("EventedPaymentsListener.OffersFetched", OffersFetched); }
void EventedPaymentsListener::OnOfferPurchaseFailed(const std::string& error, bool duringVerify) {
  NotifyAll("EventedPaymentsListener.OfferPurchaseFailed", OfferPurchaseFailed, error, duringVerify);
}
void EventedPaymentsListener::OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) {
  NotifyAll("EventedPaymentsListener.OfferPurchaseSuceeded", OfferPurchaseSuceeded, item, redeems);
}
void EventedPaymentsListener::OnOfferPurchaseCanceled() {
  NotifyAll("EventedPaymentsListener.OfferPurchaseCanceled", OfferPurchaseCanceled);
}
void EventedPaymentsListener::OnOfferPurchaseTimeout(const std::string& error) {
  NotifyAll("EventedPaymentsListener.OfferPurchaseTimeout", OfferPurchaseTimeout, error);
}

void DefaultPaymentsListener::OnOffersFetched() {
  EventedPaymentsListener::OnOffersFetched();
  Util::BroadcastMessage("OnOffersFetched");
}
void DefaultPaymentsListener::OnOfferPurchaseFailed(const std::string& error, bool duringVerify) {
  EventedPaymentsListener::OnOfferPurchaseFailed(error, duringVerify);
  // The message carries just the error. Whoever needs duringVerify must subscribe to the event
  // instead.
  Util::BroadcastMessage("OnOfferPurchaseFailed", error);
}
void DefaultPaymentsListener::OnOfferPurchaseSuceeded(const Item& item, const Rewards& redeems) {
  EventedPaymentsListener::OnOfferPurchaseSuceeded(item, redeems);
  // Item and rewards are packed into one pair, because the message takes them as a single
  // argument.
  Util::BroadcastMessage("OnOfferPurchaseSuceeded", Purchase(item, redeems));
}
void DefaultPaymentsListener::OnOfferPurchaseCanceled() {
  EventedPaymentsListener::OnOfferPurchaseCanceled();
  Util::BroadcastMessage("OnOfferPurchaseCanceled");
}

}  // namespace Hux::Zentro
