#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/store/GameStoreItem.h"

namespace Hux::Zentro {

// So many of something, at one of its prices: to buy, to give away or to sell.
struct GameStoreOrder {
  GameStorePricing Pricing;
  std::int32_t Quantity = 1;
  engine::Json Context = {};

  engine::Json ToTable() const;
};

struct GameStoreUseOrder {
  GameStoreItemPtr Item;
  engine::Json Context = {};

  engine::Json ToTable() const;
};

// Asks the backend to buy and sell. Callbacks take what went wrong, as the player may read it, or nothing, and the
// reply's table, if it has one that counts.
class GameStoreAPI {
 public:
  static constexpr int GameStoreAPIVersion = 5;
  using Json = engine::Json;
  using Orders = std::vector<GameStoreOrder>;
  using Callback = Action<const std::string&, const Json&>;

  explicit GameStoreAPI(EndPoint& endpoint) : _endpoint(endpoint) {}

  // Who cannot pay hears "nsf", or with `translateNSF` what he lacks. The table names that too.
  void BuyItems(const Orders& buyOrders, bool autoUseItems, bool translateNSF, Callback cb);
  void GiftItems(const Orders& buyOrders, const std::vector<Id>& giftToIds, bool translateNSF, Callback cb);
  void SellItems(const Orders& sellOrders, Callback cb);
  void UseItems(const std::vector<GameStoreUseOrder>& useOrders, const Json& context, Callback cb);

 private:
  enum class Refusal { Told, Translated, WithoutTable };
  void Post(const char* path, Json data, Refusal nsf, bool tellsBadGift, Callback cb);

  EndPoint& _endpoint;
};

}  // namespace Hux::Zentro
