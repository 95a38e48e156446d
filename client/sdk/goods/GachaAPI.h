#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/goods/GachaBox.h"
#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

// The result of a draw.
struct GachaPickResult {
  std::int32_t SoftCurrentToPay = 0, XpToGive = 0, Spins = 1;
  std::vector<RedeemerItem> Items;

  GachaPickResult() = default;
  explicit GachaPickResult(const engine::Json& table);
  std::string ToString() const;
};

// Asks the backend to draw from chests. Callbacks get an error that can be shown to the player, or "" and the result,
// which is null unless it is a table.
class GachaAPI {
 public:
  static constexpr int GachaAPIVersion = 8;
  using Json = engine::Json;
  using Callback = Action<const std::string&, const Json&>;

  explicit GachaAPI(EndPoint& endPoint) : _api(endPoint) {}

  void PickFromBox(const GachaBox& box, std::string_view payment, std::int32_t spins, Callback callback);
  void ClaimFreeBox(const GachaBox& box, Callback callback);
  void IncrementDirectPurchase(const std::string& boxName, Action<const std::string&> callback);

 private:
  EndPoint& _api;
};

}  // namespace Hux::Zentro
