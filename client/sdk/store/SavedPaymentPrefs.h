#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/sdk/services/ISaveLoadInterface.h"

namespace Hux::IAP {
class Item;
}

namespace Hux::Zentro {

// The payout that the player is buying, the payouts of orders whose payment is still pending, and a reward or an error
// that no screen has shown yet. Saved with the player's document and on this device. Call Save after each change.
class SavedPaymentPrefs : public ISaveLoadInterface {
 public:
  static constexpr std::int32_t kNoPayout = -1;
  static constexpr std::size_t MAX_PENDING_PAYMENTS = 30;  // the latest orders are kept

  void Save();
  void SaveLocalPlayerPrefs();
  void LoadFromLocalPlayerPrefs();

  void SetPendingPayment(const IAP::Item* item);  // null: none
  std::int32_t GetPendingPayoutId() const { return GetPayoutId("pending_payment"); }

  void SetPendingPayoutId(std::string_view orderId, std::int64_t timestamp, std::int32_t payoutId);
  std::int32_t GetPendingPayoutId(std::string_view orderId) const;
  void ClearPendingPayoutId(std::string_view orderId);

  void SetPendingReward(const IAP::Item* item);
  std::int32_t GetPendingReward() const { return GetPayoutId("pending_reward"); }
  bool HasPendingReward() const { return !mMasterHT["pending_reward"].IsNull(); }

  void SetPendingError(std::string_view error);  // empty: none
  std::optional<std::string> GetPendingError() const;
  bool HasPendingError() const { return !mMasterHT["pending_error"].IsNull(); }

  std::string_view Key() const override { return "payments"; }
  Coroutines::Routine Save(Id userId, engine::Json data) override;
  Coroutines::Routine Load(Id userId, engine::Json data) override;

 private:
  void SetPayout(std::string_view key, const IAP::Item* item);
  std::int32_t GetPayoutId(std::string_view key) const;
  void TruncatePendingPayments();

  engine::Json mMasterHT = engine::Json::Table();
};

}  // namespace Hux::Zentro
