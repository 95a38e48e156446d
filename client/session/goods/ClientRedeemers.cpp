#include "client/session/goods/ClientRedeemers.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "client/rules/data/GameData.h"
#include "client/rules/data/UnitData.h"
#include "client/rules/data/UnitRows.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Saturate.h"

namespace {

std::int32_t CountOf(const RedeemerObject& item) {
  return engine::Saturate<std::int32_t>(static_cast<double>(item.quantity));
}

struct InventoryRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject& item) override { Use(item.data, -CountOf(item)); }
  void Spend(const RedeemerObject& item) override { Use(item.data, CountOf(item)); }
  bool VerifySpend(const RedeemerObject& item) const override {
    return item.quantity >= 0 && LocalItemUtils::GetItemCount(item.data) >= item.quantity;
  }
  static void Use(const std::string& id, std::int32_t quantity) {
    Hux::Zentro::Hub::Instance()->InventoryManager->UseInGame(id, quantity);
  }
};

struct InventoryMaxRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject& item) override {
    Table<std::int32_t>& caps = LocalPlayerUtils::InventoryCaps();
    (caps.Find(item.data) ? *caps.Find(item.data) : caps.Add(item.data)) = CountOf(item);
    WYL::NoxInventoryListener::NotifyMaxChanged();
  }
};

struct ResourcesRedeemer : RedeemerBase {
  void CheckRedeem(const RedeemerObject& item) const override {
    if (item.quantity <= 0) throw std::invalid_argument("RES REDEEM must be a positive integer");
    Of(item);
  }
  void Redeem(const RedeemerObject& item) override { Of(item).UseInGame(-item.quantity); }
  bool VerifySpend(const RedeemerObject& item) const override {
    if (item.quantity <= 0) throw std::invalid_argument("RES Spend must be a positive integer");
    return Of(item).Amount() >= item.quantity;
  }
  void Spend(const RedeemerObject& item) override { Of(item).UseInGame(item.quantity); }

  static Hux::Zentro::ResourcesType& Of(const RedeemerObject& item) {
    auto* resource = Hux::Zentro::Hub::Instance()->ResourcesManager->GetResource(item.data);
    if (!resource) throw std::invalid_argument("unknown resource " + item.data);
    return *resource;
  }
};

struct ResourcesMaxRedeemer : RedeemerBase {
  void CheckRedeem(const RedeemerObject& item) const override { ResourcesRedeemer::Of(item); }
  void Redeem(const RedeemerObject& item) override { ResourcesRedeemer::Of(item).Internal_SetMax(item.quantity); }
};

struct UnitUnlockRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject& item) override {
    const UnitConfig* config = RulesFacade::Instance().GetUnitConfig(item.data);
    auto& units = LocalPlayerUtils::UnitData();
    if (!config || units.Find(item.data)) return;
    UnitData& unit = units.Add(item.data, UnitData(item.data));
    unit.rank = unit.upgradeLevel = config->StartsAtLevel();
  }
};

// Goods that only the backend counts and takes. The client accepts any cost in them.
struct TokenRedeemer : RedeemerBase {
  bool VerifySpend(const RedeemerObject&) const override { return true; }
};

struct ShardRedeemer : TokenRedeemer {
  void CheckRedeem(const RedeemerObject& item) const override {
    if (!item.data.empty()) return;
    throw std::invalid_argument(fmt::format(
        "'Data' field for {} redeemer cannot be empty. Check RedeemerUtils for proper strings.", item.type));
  }
};

}  // namespace

std::unique_ptr<RedeemerBase> RedeemerBase::Create(std::string_view type) {
  using Util = RedeemerUtil;
  static constexpr std::array kLeftToPushes = {Util::UNIT_UPGRADE_ID,           Util::SHARD_COMMANDER,
                                               Util::SET_STAT_REDEEMER,         Util::INC_STAT_REDEEMER,
                                               Util::ALL_EVENTS_POINT_REDEEMER, Util::BUFF_REDEEMER};
  if (type == Util::INVENTORY_REDEEMER) return std::make_unique<InventoryRedeemer>();
  if (type == "inv_max") return std::make_unique<InventoryMaxRedeemer>();
  if (type == Util::RESOURCE_REDEEMER) return std::make_unique<ResourcesRedeemer>();
  if (type == "res_max") return std::make_unique<ResourcesMaxRedeemer>();
  if (type == Util::UNIT_UNLOCK_ID) return std::make_unique<UnitUnlockRedeemer>();
  if (type == Util::SHARD_REDEEMER) return std::make_unique<ShardRedeemer>();
  if (type == Util::GACHA_TYPE) return std::make_unique<TokenRedeemer>();
  if (std::ranges::find(kLeftToPushes, type) != kLeftToPushes.end()) return std::make_unique<RedeemerBase>();
  return nullptr;
}
