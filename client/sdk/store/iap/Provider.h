#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/sdk/login/Device.h"
#include "client/sdk/store/iap/Config.h"
#include "client/sdk/store/iap/Item.h"
#include "engine/scene/SceneObject.h"

namespace Hux::IAP {

using Items = std::vector<std::shared_ptr<Item>>;

namespace Internal {

// Talks to one kind of app store. The store on the device sends its messages to the provider's own scene object.
class Provider : public engine::Component {
 public:
  virtual std::string_view Name() const = 0;  // the backend's name for the store
  virtual bool IsPurchasing() const = 0;
  virtual void PurchaseItem(const std::shared_ptr<const Item>& item) = 0;
  virtual void Enumerate(const engine::Json& providerData, const Items& items) = 0;
  virtual void Complete(const Transaction& transaction) = 0;
  virtual void ReadyForReceipts() = 0;
  virtual void CheckPromoEligible(const Action<const std::string&>& /*callback*/) {}  // few stores support it

 protected:
  // Creates a provider on a scene object of that name. Any older object with this name is destroyed first, because it
  // would receive the store's messages.
  template <class T>
  static T& CreateOn(const char* name, Config config) {
    T& provider = *NewObject(name).Add<T>();
    provider._config = std::move(config);
    return provider;
  }
  // Calls Config::Verify. If it is not set, completes the receipt.
  void VerifyOrComplete(const Transaction& receipt);
  static std::string JoinIds(const Items& items);  // product ids, separated by commas
  // Marks all items as valid although the store is not available. They stay visible, and a tap on one says why it can't
  // be bought.
  static void SetAllValid(const Items& items);
  // Names of the members in the store's list of products.
  struct ProductKeys {
    std::string_view id, price, currency, amount;
    double centsPerUnit;  // cents per unit of `amount`
  };
  // Sets the items' prices from `products`, the store's list as JSON.
  static void ReadPrices(const Items& items, const std::string& products, const ProductKeys& keys);

  Config _config;

 private:
  static engine::SceneObject& NewObject(const char* name);
};

// An app store in which every purchase fails.
class DefaultProvider : public Provider {
 public:
  static DefaultProvider& Create(Config config) {
    return CreateOn<DefaultProvider>("iap_plugin_default", std::move(config));
  }

  std::string_view Name() const override { return "default"; }
  bool IsPurchasing() const override { return false; }
  void PurchaseItem(const std::shared_ptr<const Item>& item) override;
  void Enumerate(const engine::Json& providerData, const Items& items) override;
  void Complete(const Transaction&) override {}
  void ReadyForReceipts() override {}
};

struct ProviderFactory {
  static Provider& Create(Config config, std::string_view platform = Zentro::Device::MobilePlatform);
};

}  // namespace Internal
}  // namespace Hux::IAP
