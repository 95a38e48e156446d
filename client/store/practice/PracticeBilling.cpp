#include "client/store/practice/PracticeBilling.h"

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/Device.h"
#include "client/sdk/store/PaymentsManager.h"
#include "client/store/practice/PracticeShopWindow.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Guid.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::Json;
using engine::Routine;
using Hux::Coroutines;

static void NotifyGame(const char* method, std::string argument = {}) {
  engine::World::Instance().PostMessage(Hux::IAP::BillingBridge::kGoogleObject, method, std::move(argument));
}

void PracticeBilling::Call(std::string_view className, std::string_view method, const std::vector<Json>& arguments) {
  const auto text = [&](std::size_t index) { return std::string(arguments.at(index).Text()); };
  if (className != kGoogle) {
    BillingBridge::Call(className, method, arguments);
  } else if (method == "Init") {
    NotifyGame("OnInitComplete", "true");
  } else if (method == "Enumerate") {
    Coroutines::Run(Enumerate(text(0)));
  } else if (method == "PurchaseItem") {
    Coroutines::Run(PurchaseItem(Json::Table({{"productId", text(0)}, {"developerPayload", text(2)}})));
  } else if (method == "CompletePurchase") {
    Coroutines::Run(CompletePurchase(text(0), text(1)));
  } else {
    BillingBridge::Call(className, method, arguments);
  }
}

// Sends a request to the shop, and stores the response in `reply`: null if the shop can't be reached for
// 30 seconds. Requests can be repeated without harm.
Routine PracticeBilling::SendRequest(std::string path, Json data, std::shared_ptr<Json> reply) {
  constexpr float kTimeoutSeconds = 30;
  data.Set("device", Hux::Zentro::Device::UniqueIdentifier());
  data.Set("language", Hux::Localizer::GetZentroLanguageCode(Hux::Localizer::Current()));
  const std::string text = data.ToText();
  const float deadline = engine::time::Real() + kTimeoutSeconds;
  while (engine::time::Real() < deadline) {
    const auto request = engine::WebRequest::Send(
        {.url = shop_ + path, .isPost = true, .timeout = 5, .body = engine::Bytes(text.begin(), text.end())});
    co_await engine::Done(request);
    *reply = request->IsOk() ? Hux::JSON::Parse(request->Text()) : Json();
    if (reply->IsTable()) co_return;
    co_await engine::RealSeconds(1);
  }
}

Routine PracticeBilling::Enumerate(std::string products) {
  const auto reply = std::make_shared<Json>();
  const Json query = Json::Table({{"products", products}});
  co_await SendRequest("products", query, reply);
  if (reply->IsNull()) {
    NotifyGame("OnIAPUnsupported");
    co_return;
  }
  NotifyGame("OnIAPSupported", Hux::JSON::Stringify((*reply)["products"]));
  SendReceipts(*reply);
  SetPendingCount((*reply)["pending"].Integer());
}

// Whether the balance data says to hide this error from the player. The purchase then ends as if the player had
// canceled it.
static bool IsIgnored(const Json& error) {
  const auto* payments = Hux::Zentro::Hub::Find<Hux::Zentro::PaymentsManager>();
  return payments && payments->ShouldIgnoreError(Hux::Dot::Integer("code", error), Hux::Dot::String("domain", error));
}

Routine PracticeBilling::PurchaseItem(Json order) {
  const auto reply = std::make_shared<Json>();
  co_await SendRequest("buy", order, reply);
  if (reply->Has("price")) {  // otherwise there is already an order, or an error
    const auto text = [&](const char* name) { return std::string((*reply)[name].Text()); };
    const Hux::WindowInfoPtr window = PracticeShopWindow::Open({text("title"), text("price")});
    co_await engine::Until([&window] { return PracticeShopWindow::IsOver(*window); });
    *reply = {};
    if (PracticeShopWindow::IsPaid(*window)) {
      order.Set("orderId", engine::Guid::New().ToString());
      co_await SendRequest("buy", order, reply);
      if (reply->IsNull()) SetPendingCount(pending_ + 1);  // the payment may have succeeded
    }
  }
  if (reply->Has("error") && !IsIgnored(*reply)) {
    NotifyGame("OnItemPurchaseFailed", std::string((*reply)["error"].Text()));
  } else if (reply->Has("pending")) {
    NotifyGame("OnItemPurchasePending", std::string((*reply)["pending"].Text()));
    SetPendingCount(pending_ + 1);
  } else if (reply->Has("receipts")) {
    SendReceipts(*reply);
  } else {
    NotifyGame("OnItemPurchaseCanceled");
  }
}

Routine PracticeBilling::CompletePurchase(std::string receipt, std::string signature) {
  const auto reply = std::make_shared<Json>();
  const Json order = Json::Table({{"receipt", receipt}, {"signature", signature}});
  co_await SendRequest("finish", order, reply);
  NotifyGame("OnItemPurchaseComplete");  // if the shop didn't get the request, it sends the receipt again
}

void PracticeBilling::SendReceipts(const Json& reply) {
  for (const Json& receipt : reply["receipts"].Items()) NotifyGame("OnItemPurchased", std::string(receipt.Text()));
}

// If there are pending orders, checks regularly whether some have been paid, and reports that as OnPurchasesUpdated.
// The GoogleProvider then requests everything again, including the receipts.
void PracticeBilling::SetPendingCount(std::int64_t pending) {
  pending_ = pending;
  if (pending_ > 0 && !watch_.IsRunning()) watch_ = Coroutines::Run(WatchPending());
}

Routine PracticeBilling::WatchPending() {
  const auto reply = std::make_shared<Json>();
  while (pending_ > 0) {
    co_await engine::RealSeconds(5);
    co_await SendRequest("products", Json::Table(), reply);
    if (!reply->IsTable() || (*reply)["pending"].Integer() >= pending_) continue;
    pending_ = (*reply)["pending"].Integer();
    NotifyGame("OnPurchasesUpdated");
  }
}
