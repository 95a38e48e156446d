/*
 * Holds the steps that store providers share: setting up the scene object, joining product ids and
 * turning a price list into item prices. Items are shared pointers, so ReadPrices and SetAllValid
 * write straight into the caller's items, and listeners of OnEnumerate find the result there.
 */
#include "client/sdk/store/iap/Provider.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/sdk/store/iap/GoogleProvider.h"
#include "client/sdk/store/iap/SamsungProvider.h"
#include "engine/core/NotifyAll.h"
#include "engine/scene/World.h"

namespace Hux::IAP::Internal {

using engine::Json;

REGISTER_CLASS(DefaultProvider, engine::Component);

// Any platform name other than "samsung" gets the Google provider, even an empty one.
Provider& ProviderFactory::Create(Config config, std::string_view platform) {
  if (platform == "samsung") return SamsungProvider::Create(std::move(config));
  return GoogleProvider::Create(std::move(config));
}

engine::SceneObject& Provider::NewObject(const char* name) {
  // Must come before the new object is created, or Find could return the new one.
  engine::DestroyNow(engine::World::Instance().Find(name));
  engine::SceneObject* object = engine::SceneObject::Create(name);
  object->KeepAcrossScenes();
  return *object;
}

void Provider::VerifyOrComplete(const Transaction& receipt) {
  if (!_config.Verify) return Complete(receipt);
  engine::NotifyAll("Provider.Verify", _config.Verify, receipt);
}

std::string Provider::JoinIds(const Items& items) {
  std::string ids;
  for (const std::shared_ptr<Item>& item : items) ids += (ids.empty() ? "" : ",") + item->productId;
  return ids;
}

void Provider::SetAllValid(const Items& items) {
  for (const std::shared_ptr<Item>& item : items) item->valid = true;
}

void Provider::ReadPrices(const Items& items, const std::string& products, const ProductKeys& keys) {
  // An empty text leaves the items as they are, while an empty list marks all of them as not
  // valid.
  if (products.empty()) return;
  const Json records = JSON::Parse(products);
  for (const std::shared_ptr<Item>& item : items) {
    const auto matches = [&](const Json& record) { return Dot::String(keys.id, record) == item->productId; };
    const auto record = std::ranges::find_if(records.Items(), matches);
    item->valid = record != records.Items().end();
    // An item that is not in the list keeps its earlier price and currency.
    if (!item->valid) continue;
    const float amount = Dot::Single(keys.amount, *record);
    item->localizedCost = Dot::String(keys.price, *record);
    item->currencyCode = amount > 0 ? Dot::String(keys.currency, *record) : "";
    // Without a currency, the backend's cost counts: a cost of 2 gives 200 cents. With one, an
    // amount of 1.99 at 100 cents per unit gives 199.
    item->cents = item->currencyCode.empty() ? item->cost * 100 : static_cast<float>(amount * keys.centsPerUnit);
  }
}

void DefaultProvider::PurchaseItem(const std::shared_ptr<const Item>&) {
  engine::NotifyAll("DefaultProvider.OnPurchaseFailed", _config.OnPurchaseFailed, "Not supported");
}

void DefaultProvider::Enumerate(const Json&, const Items& items) {
  SetAllValid(items);
  engine::NotifyAll("DefaultProvider.OnEnumerate", _config.OnEnumerate);
}

}  // namespace Hux::IAP::Internal
