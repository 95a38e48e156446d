#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/store/GameStoreItem.h"

namespace Hux::Zentro {

// An order to buy, give away or sell a quantity of an item at one of its prices.
struct GameStoreOrder {
  GameStorePricing Pricing;
  std::int32_t Quantity = 1;
  engine::Json Context = {};

  engine::Json ToTable() const;
};

struct GameStoreBuyOrder : GameStoreOrder {};  // also for gifts
struct GameStoreSellOrder : GameStoreOrder {};

struct GameStoreUseOrder {
  GameStoreItemPtr Item;
  engine::Json Context = {};

  engine::Json ToTable() const;
};

// Buys and sells through the backend. Callbacks receive an error for the player (empty on success), and the response's
// table if it is relevant.
class GameStoreAPI {
 public:
  static constexpr int GameStoreAPIVersion = 5;
  using Json = engine::Json;
  using Orders = std::vector<GameStoreOrder>;
  using Callback = Action<const std::string&, const Json&>;

  explicit GameStoreAPI(EndPoint& endpoint) : _endpoint(endpoint) {}

  // If the player can't pay, the error is "nsf" or, with `translateNSF`, a text about what is missing. The table also
  // tells what is missing.
  void BuyItems(const Orders& buyOrders, bool autoUseItems, bool translateNSF, Callback cb);
  void GiftItems(const Orders& buyOrders, const std::vector<Id>& giftToIds, bool translateNSF, Callback cb);
  void SellItems(const Orders& sellOrders, Callback cb);
  void UseItems(const std::vector<GameStoreUseOrder>& useOrders, const Json& context, Callback cb);

 private:
  // What callbacks get if the player can't pay: the error "nsf" or a text, with or without the response's table.
  enum class NsfResponse { RawError, Text, TextWithoutTable };
  // `passesBadGiftTable`: callbacks also get the table if the error is "badgift".
  void Post(const char* path, Json data, NsfResponse nsf, bool passesBadGiftTable, Callback cb);

  EndPoint& _endpoint;
};

}  // namespace Hux::Zentro
