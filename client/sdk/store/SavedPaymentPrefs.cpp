/*
 * Keeps payment state in one JSON table, mMasterHT, which the setters change in memory only.
 * Saving first trims old orders and writes the table to the device's preferences, then hands this
 * object to SaveLoadManager. The two load methods replace the table as a whole. Each pending order
 * has an entry of its own, made of its time and payout, which is how the oldest ones are found.
 */
#include "client/sdk/store/SavedPaymentPrefs.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "client/core/data/JSON.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/SaveLoadManager.h"
#include "client/sdk/store/iap/Item.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {

using engine::Json;

namespace {

// The plain "pending_payment" entry lacks the final underscore, so truncation neither counts nor
// removes it.
constexpr std::string_view kOrderKeyPrefix = "pending_payment_";

std::string OrderKey(std::string_view orderId) { return std::string(kOrderKeyPrefix).append(orderId); }

// Returns the time in an order's entry, "time:payout".
std::int64_t TimeOf(const Json& order) {
  // "1700000000:42" gives 1700000000. A text without a readable time counts as 0, so its order is
  // the first to be dropped.
  const std::string_view text = order.Text();
  return engine::TextToInteger<std::int64_t>(text.substr(0, text.find(':'))).value_or(0);
}

}  // namespace

// ---- Saving and loading

void SavedPaymentPrefs::Save() {
  // This goes first because it also truncates the orders, so the player's document gets the
  // shortened table too.
  SaveLocalPlayerPrefs();
  Hub::Find<SaveLoadManager>()->Save({this});
}

void SavedPaymentPrefs::SaveLocalPlayerPrefs() {
  if (mMasterHT.Size() == 0) return;
  TruncatePendingPayments();
  engine::preferences::SetText(Key(), JSON::Stringify(mMasterHT));
  engine::preferences::Save();
}

void SavedPaymentPrefs::LoadFromLocalPlayerPrefs() {
  const Json savedPrefs = JSON::Parse(engine::preferences::Text(Key()));
  // If the stored text doesn't parse to a table, the current values stay.
  if (savedPrefs.IsTable()) mMasterHT = savedPrefs;
}

void SavedPaymentPrefs::TruncatePendingPayments() {
  std::vector<std::pair<std::int64_t, std::string>> orders;
  for (const auto& [name, value] : mMasterHT.Members()) {
    if (name.starts_with(kOrderKeyPrefix)) orders.emplace_back(TimeOf(value), name);
  }
  if (orders.size() <= MAX_PENDING_PAYMENTS) return;
  std::ranges::sort(orders);
  // After sorting by time, this leaves just the orders to delete: of 32 orders, the 2 oldest.
  // Their names were copied, so the table isn't changed while its members are being read.
  orders.resize(orders.size() - MAX_PENDING_PAYMENTS);
  for (const auto& [time, name] : orders) mMasterHT.Remove(name);
}

Coroutines::Routine SavedPaymentPrefs::Save(Id, Json data) {
  for (const auto& [name, value] : mMasterHT.Members()) data.Set(name, value);
  co_return;
}

Coroutines::Routine SavedPaymentPrefs::Load(Id, Json data) {
  // The deep copy keeps later setters from changing the caller's data.
  mMasterHT = data.DeepCopy();
  co_return;
}

// ---- Values

void SavedPaymentPrefs::SetPayout(std::string_view key, const IAP::Item* item) {
  mMasterHT.Set(key, item ? Json(std::to_string(item->payoutId)) : Json());
}

std::int32_t SavedPaymentPrefs::GetPayoutId(std::string_view key) const {
  return engine::TextToInteger(mMasterHT[key].Text()).value_or(kNoPayout);
}

void SavedPaymentPrefs::SetPendingPayment(const IAP::Item* item) { SetPayout("pending_payment", item); }
void SavedPaymentPrefs::SetPendingReward(const IAP::Item* item) { SetPayout("pending_reward", item); }

void SavedPaymentPrefs::SetPendingPayoutId(std::string_view orderId, std::int64_t timestamp, std::int32_t payoutId) {
  // Without an id, the key would be the bare prefix, shared by all such orders.
  if (!orderId.empty()) mMasterHT.Set(OrderKey(orderId), fmt::format("{}:{}", timestamp, payoutId));
}

std::int32_t SavedPaymentPrefs::GetPendingPayoutId(std::string_view orderId) const {
  const std::string_view order = mMasterHT[OrderKey(orderId)].Text();
  // "1700000000:42" gives 42. Without a colon, npos + 1 wraps to 0 and the whole text is read as
  // the payout.
  return engine::TextToInteger(order.substr(order.find(':') + 1)).value_or(kNoPayout);
}

void SavedPaymentPrefs::ClearPendingPayoutId(std::string_view orderId) { mMasterHT.Remove(OrderKey(orderId)); }

void SavedPaymentPrefs::SetPendingError(std::string_view error) {
  mMasterHT.Set("pending_error", error.empty() ? Json() : Json(error));
}

std::optional<std::string> SavedPaymentPrefs::GetPendingError() const {
  if (!HasPendingError()) return std::nullopt;
  return std::string(mMasterHT["pending_error"].Text());
}

}  // namespace Hux::Zentro
