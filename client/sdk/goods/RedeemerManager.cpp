/*
 * Keeps the display mappings of rewards and costs, answers questions about single items from them,
 * and checks costs against what the player owns. Mappings come from the gacha translator at
 * initialisation, from the backend and from callers of AddRedeemerTranslator. Backend translations
 * arrive with the login data or through Refresh; both paths end in UpdateFrom, which applies them
 * only when their check value has changed and notes when the next refresh is due. Update starts
 * that refresh, and isRefreshing_ keeps it from starting another while a reply is pending.
 */
#include "client/sdk/goods/RedeemerManager.h"

#include <algorithm>
#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/store/GameEntitlementsManager.h"
#include "engine/core/Saturate.h"
#include "engine/core/SetIfChanged.h"

namespace Hux::Zentro {

// ---- Display

void RedeemerManager::AddRedeemerTranslator(const IRedeemerTranslator& translator) {
  for (const auto& mapping : translator.DisplayMappings()) {
    if (!mapping->IsValid()) continue;
    auto& mapper = TypeTexterMappers[mapping->Type];
    if (mapping->UseForAllData()) {
      mapper.Global = mapping;
    } else {
      mapper.DataMappings[mapping->Data] = mapping;
    }
  }
}

// Looks for the item's own data first and then falls back to the mapping for the whole type, which
// may be null. The map owns the result, so use the pointer at once: adding a mapping for the same
// key can destroy it.
const IRedeemerDisplayMapping* RedeemerManager::Find(const Item& item) const {
  const auto mapper = TypeTexterMappers.find(item.Type);
  if (mapper == TypeTexterMappers.end()) return nullptr;
  const auto found = mapper->second.DataMappings.find(item.Data);
  return found == mapper->second.DataMappings.end() ? mapper->second.Global.get() : found->second.get();
}

std::string RedeemerManager::GetTextureName(const Item& item, std::string_view tag) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetTexture(item, tag) : std::string();
}
engine::Color RedeemerManager::GetQuantityTextColour(const Item& item) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetQuantityColour(item) : engine::Color(1);
}
engine::Color RedeemerManager::GetBackgroundColour(const Item& item) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetBackgroundColour(item) : engine::Color(1);
}
std::string RedeemerManager::GetLabel(const Item& item) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetLabel(item) : std::string();
}
std::string RedeemerManager::GetDescription(const Item& item) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetDescription(item) : std::string();
}
std::string RedeemerManager::GetToolTip(const Item& item) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetTooltip(item) : std::string();
}
std::string RedeemerManager::GetNSFErrorMessage(const Item& item) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetNSFErrorMessage(item) : "ID_UI_NSF_COMMON";
}
bool RedeemerManager::DoVerifyRedeem(const Item& item) const {
  const auto* mapping = Find(item);
  // Without a mapping the answer is true.
  return !mapping || mapping->DoVerifyRedeem(item);
}
std::int64_t RedeemerManager::GetCurrentTotal(const Item& item) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetCurrentTotal(item) : -1;
}
std::int64_t RedeemerManager::GetMaxQuantity(const Item& item) const {
  const auto* mapping = Find(item);
  return mapping ? mapping->GetMaxQuantity(item) : -1;
}

// ---- Whether the player can pay

bool RedeemerManager::VerifySpend(const Item& item) const {
  if (item.Type == "gs" || item.Type == "inv" || item.Type == "chest") {
    const auto* inventory = Zentro::Hub::Find<InventoryManager>();
    // If the manager that knows the amount is not there, the item counts as unaffordable. The same
    // holds for resources and entitlements below.
    return inventory && inventory->GetCount(item.Data) >= item.Quantity;
  }
  if (item.Type == "res") {
    const auto* resources = Zentro::Hub::Find<ResourcesManager>();
    return resources && resources->GetAmount(item.Data) >= item.Quantity;
  }
  if (item.Type == "gent") {
    const auto* entitlements = Zentro::Hub::Find<GameEntitlementsManager>();
    // An entitlement is either held or not, so the quantity plays no part.
    return entitlements && entitlements->HasEntitlements(item.Data);
  }
  // Nothing here can check other types, so they count as payable.
  return true;
}

bool RedeemerManager::VerifySpend(const Items& items) const {
  // An empty list can be paid. With 3 wood, a list that asks for 3 wood twice passes too, since
  // amounts are not added up.
  return std::ranges::all_of(items, [this](const Item& item) { return VerifySpend(item); });
}

// ---- Interpolation

RedeemerManager::Items RedeemerManager::InterpolateRedeemers(const Items& minList, const Items& maxList, float t,
                                                             std::int32_t valueMultiple) {
  Items minimums = minList;
  // Without a lower list, each item of the upper list starts from 0.
  if (minimums.empty()) {
    for (const Item& maximum : maxList) minimums.emplace_back(maximum.Type, maximum.Data, 0);
  }
  t = engine::Clamp01(t);
  const auto multiple = static_cast<float>(valueMultiple);
  Items interpolated;
  for (const Item& from : minimums) {
    for (const Item& to : maxList) {
      // Only items found in both lists get a result; one that is in a single list is dropped.
      if (!from.IsSameItem(to)) continue;
      const auto start = static_cast<float>(from.Quantity);
      // Rounds up twice, first to a whole quantity and then to a multiple. From 10 to 100 at t =
      // 0.5 this gives 55; with a multiple of 10, 55 / 10 is rounded up to 6 and the result is 60.
      // It can exceed the upper quantity: 7 in multiples of 5 becomes 10.
      const float targetQuantity = std::ceil(t * (static_cast<float>(to.Quantity) - start) + start);
      // Multiplies as double and then saturates, because the product may not fit into 32 bits.
      const auto roundedQuantity =
          engine::Saturate<std::int32_t>(double{std::ceil(targetQuantity / multiple)} * valueMultiple);
      // Never goes below the starting quantity, so a falling range such as 10 to 4 stays at 10.
      const std::int32_t quantity = std::max(from.Quantity, roundedQuantity);
      if (quantity > 0) interpolated.emplace_back(from.Type, from.Data, quantity);
    }
  }
  return interpolated;
}

RedeemerManager::Items RedeemerManager::InterpolateRedeemers(const Items& minList, const Items& maxList,
                                                             float minScaler, float maxScaler, float scalerValue,
                                                             std::int32_t valueMultiple) {
  // Equal bounds must return here, as the division below would be by zero. Both early returns hand
  // back a list as it is, without rounding and with items that the other list lacks.
  if (minScaler == maxScaler || scalerValue <= minScaler) return minList;
  if (scalerValue >= maxScaler) return maxList;
  return InterpolateRedeemers(minList, maxList, (scalerValue - minScaler) / (maxScaler - minScaler), valueMultiple);
}

// ---- Updates from the backend

void RedeemerManager::Initialize(const Config& config) {
  // These mappings cover whole types, so a later backend translation of the same type takes their
  // place.
  AddRedeemerTranslator(GachaRedeemerTranslator(config.RedeemerConfig.GachaFallbackTokenTexture));
}

void RedeemerManager::Connect() {
  // If the login data brings a table, even an empty one, no request is needed.
  if (const Json& data = Hub().LoginManager->LoginData()["redeemers"]; data.IsTable()) {
    UpdateFrom(data);
    return SetState(SubSystemState::Connected);
  }
  // The result is ignored: a failed refresh must not keep the manager from becoming connected.
  Refresh([this](bool) { SetState(SubSystemState::Connected); });
}

// The mappings and CheckHash are kept, so labels still work afterwards and the next session
// applies translations only if their check value differs.
void RedeemerManager::Disconnect(bool) {
  SetState(SubSystemState::Disconnected);
  isRefreshing_ = false;  // a pending reply will be ignored
}

void RedeemerManager::Update() {
  // The time must have passed, not just been reached: with NextRefresh at 100 the request goes out
  // at 101.
  if (NextRefresh != kNever && Time::Now() > NextRefresh && !isRefreshing_) Refresh({});
}

void RedeemerManager::Refresh(Action<bool> callback) {
  constexpr int RedeemerAPIVersion = 6;
  isRefreshing_ = true;
  Hub().ApiEndPoint()->Get(
      "/redeemers/refresh", {{"api", RedeemerAPIVersion}, {"hash", CheckHash}},
      InSession([this, callback = std::move(callback)](const std::string& error, const Json& data) {
        OnRefreshed(callback, error, data);
      }));
}

void RedeemerManager::OnRefreshed(const Action<bool>& callback, const std::string& error, const Json& data) {
  isRefreshing_ = false;
  if (!error.empty()) {
    // A time still ahead is kept, and kNever stays, so a failure does not start timed refreshes
    // that the backend never asked for.
    if (NextRefresh != kNever) NextRefresh = std::max(NextRefresh, Time::Now());  // if overdue, retries in one second
    if (callback) callback(false);
    return;
  }
  // UpdateFrom overwrites CheckHash, so the old value has to be copied first to tell the callback
  // whether it changed.
  const std::string oldCheckHash = CheckHash;
  UpdateFrom(data);
  if (callback) callback(CheckHash != oldCheckHash);
}

// Applies the translations only if their check value has changed.
void RedeemerManager::UpdateFrom(const Json& data) {
  // Set even if the translations are unchanged. A reply without a time turns timed refreshes off.
  NextRefresh = Dot::Integer("nextrefresh", data, kNever);
  const std::string check = Dot::String("check", data);
  // SetIfChanged has to come first, as it also stores the new value. An empty check value is
  // stored too, but its translations are not applied.
  if (!engine::SetIfChanged(CheckHash, check) || check.empty()) return;
  OnServerTranslations(Dot::List<ServerRedeemerTranslation>("translators", data));
}

void RedeemerManager::OnServerTranslations(const Translations& translations) {
  if (translations.empty()) return;
  // Replacing the translator is harmless to mappings already added, as they share ownership of
  // their lists. Types that the new translations lack keep their old mappings.
  ServerRedeemerTranslator.emplace(translations);
  AddRedeemerTranslator(*ServerRedeemerTranslator);
}

std::string RedeemerManager::ToString() const {
  return "ServerTranslations:" + (ServerRedeemerTranslator ? ServerRedeemerTranslator->ToString() : "None");
}

// ---- RedeemerWithDescription

RedeemerWithDescription::RedeemerWithDescription(const engine::Json& table)
    : Redeemers(Dot::List<RedeemerItem>("redeemers", table)), description(Dot::String("description", table)) {}

std::string RedeemerWithDescription::Description() const {
  // Also returns early if there are no rewards, because front() below needs one. Otherwise the
  // text is looked up on each call and follows the current mappings.
  if (!description.empty() || Redeemers.empty()) return description;
  const auto* redeemers = Hub::Find<RedeemerManager>();
  return redeemers ? redeemers->GetDescription(Redeemers.front()) : std::string();
}

std::string RedeemerWithDescription::ToString() const {
  std::string text = "Redeemer:";
  for (const RedeemerItem& item : Redeemers) text += item.ToString();
  return text + " Description:" + Description() + " ";
}

}  // namespace Hux::Zentro
