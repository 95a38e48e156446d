/*
 * Holds the handlers behind the type strings of rewards and costs; RedeemerBase::Create picks one
 * by its string. Some change the local inventory, resources, caps or units, while others just log
 * and leave the change to the backend. Checking and applying are separate steps: Redeem and Spend
 * don't look at balances, so CheckRedeem and VerifySpend have to run first for the whole payload
 * if a refusal is to leave everything unchanged. A handler that doesn't override VerifySpend
 * refuses to be a cost.
 */
#include "client/session/goods/ClientRedeemers.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/rules/data/GameData.h"
#include "client/rules/data/UnitData.h"
#include "client/rules/data/UnitRows.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

namespace {

// Quantities are wider than the 32 bits that the inventory works with, so large ones are clamped
// rather than wrapped.
std::int32_t CountOf(const RedeemerObject& item) {
  return engine::Saturate<std::int32_t>(static_cast<double>(item.quantity));
}

// Giving and taking share one call, UseInGame, which takes the amount used. A reward of 5 is
// therefore a use of -5.
struct InventoryRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject& item) override { Use(item.data, -CountOf(item)); }
  void Spend(const RedeemerObject& item) override { Use(item.data, CountOf(item)); }
  std::int64_t GetCount(const RedeemerObject& item) const override {
    return Hux::Zentro::Hub::Instance()->InventoryManager->GetCount(item.data);
  }
  // Zero is accepted. A negative cost has to be refused here, because Spend would turn it into a
  // gain. The comparison uses the full quantity, before CountOf clamps it.
  bool VerifySpend(const RedeemerObject& item) const override {
    return item.quantity >= 0 && LocalItemUtils::GetItemCount(item.data) >= item.quantity;
  }
  static void Use(const std::string& id, std::int32_t quantity) {
    Hux::Zentro::Hub::Instance()->InventoryManager->UseInGame(id, quantity);
  }
};

// The quantity is the new cap itself and not an increase: a reward of 500 sets the cap to 500
// whatever it was before.
struct InventoryMaxRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject& item) override {
    engine::log::Info("Calling REDEEM on InventoryMax redeemer for: {} to level: {}", item.data, item.quantity);
    LocalPlayerUtils::InventoryCaps()[item.data] = CountOf(item);
    // Comes after the write, so that whoever reacts to the notification finds the new cap.
    WYL::NoxInventoryListener::NotifyMaxChanged();
  }
  std::int64_t GetCount(const RedeemerObject& item) const override {
    return LocalPlayerUtils::InventoryCaps().At(item.data);
  }
};

// Stricter than the inventory: zero is refused as well as negative quantities, and an id without a
// resource throws. As with items, a reward is a negative use.
struct ResourcesRedeemer : RedeemerBase {
  void CheckRedeem(const RedeemerObject& item) const override {
    if (item.quantity <= 0) throw std::invalid_argument("RES REDEEM must be a positive integer");
    // Called just for its exception, so an unknown resource is found before anything has been
    // applied.
    ResourceOf(item);
  }
  void Redeem(const RedeemerObject& item) override {
    engine::log::Info("Calling REDEEM on RES Redeemer");
    ResourceOf(item).UseInGame(-item.quantity);
  }
  std::int64_t GetCount(const RedeemerObject& item) const override {
    engine::log::Info("Calling GETCOUNT on RES Redeemer");
    return ResourceOf(item).Amount();
  }
  bool VerifySpend(const RedeemerObject& item) const override {
    engine::log::Info("Calling VERIFYSPEND on RES Redeemer");
    // Throws where the inventory would return false, so "res:hc:-5" fails with this message, and
    // "inv:wood:-5" with the general one of a failed VerifySpend.
    if (item.quantity <= 0) throw std::invalid_argument("RES Spend must be a positive integer");
    return ResourceOf(item).Amount() >= item.quantity;
  }
  void Spend(const RedeemerObject& item) override {
    engine::log::Info("Calling SPEND on RES Redeemer of type {} with amount: {}", item.data, item.quantity);
    ResourceOf(item).UseInGame(item.quantity);
  }

  // Looks the resource up on each call and never returns a null reference. It is static so that
  // ResourcesMaxRedeemer can share it.
  static Hux::Zentro::ResourcesType& ResourceOf(const RedeemerObject& item) {
    auto* resource = Hux::Zentro::Hub::Instance()->ResourcesManager->GetResource(item.data);
    if (!resource) throw std::invalid_argument("unknown resource " + item.data);
    return *resource;
  }
};

struct ResourcesMaxRedeemer : RedeemerBase {
  // Checks the id alone; the quantity is passed on to Redeem as it is.
  void CheckRedeem(const RedeemerObject& item) const override { ResourcesRedeemer::ResourceOf(item); }
  void Redeem(const RedeemerObject& item) override {
    ResourcesRedeemer::ResourceOf(item).Internal_SetMax(item.quantity);
  }
  std::int64_t GetCount(const RedeemerObject& item) const override {
    return ResourcesRedeemer::ResourceOf(item).Amount();
  }
};

struct UnitUnlockRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject& item) override {
    engine::log::Info("Calling REDEEM on UnitUnlock redeemer for: {} to level: {}", item.data, item.quantity);
    const UnitConfig* config = RulesFacade::Instance().GetUnitConfig(item.data);
    auto& units = LocalPlayerUtils::UnitData();
    // An unknown unit is skipped without an error. So is one that the player already has, which
    // keeps its rank and upgrade level when the same unlock is given twice.
    if (!config || units.Find(item.data)) return;
    UnitData& unit = units.Add(item.data, UnitData(item.data));
    // The starting level comes from the unit's config. The quantity of the reward appears in the
    // log but isn't used.
    unit.rank = unit.upgradeLevel = config->StartsAtLevel();
  }
  std::int64_t GetCount(const RedeemerObject& item) const override {
    engine::log::Info("Calling GETCOUNT on UnitUnlock redeemer for: {} to level: {}", item.data, item.quantity);
    return static_cast<std::int64_t>(LocalPlayerUtils::UnitData().size());
  }
};

// ---- Types that are left to the backend's pushes

struct UnitUpgradeRedeemer : RedeemerBase {
  // This handler and the four after it don't override VerifySpend, so they can be given but not
  // used as costs.
  void Redeem(const RedeemerObject& item) override {
    engine::log::Info("Calling REDEEM on UnitUpgrade redeemer for: {}", item.data);
  }
};
struct SetStatRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject&) override { engine::log::Info("Calling REDEEM on SETSTAT Redeemer"); }
};
struct GameStatIncrement : RedeemerBase {
  void Redeem(const RedeemerObject&) override { engine::log::Info("Calling REDEEM on GameStatIncrement Redeemer"); }
};
struct AllEventsPointRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject&) override { engine::log::Info("Calling REDEEM on AllEventsPoint Redeemer"); }
};
struct BuffRedeemer : RedeemerBase {
  void Redeem(const RedeemerObject&) override { engine::log::Info("Calling REDEEM on BuffRedeemer Redeemer"); }
};

// Goods that only the backend counts and takes. The client accepts any cost in them.
struct TokenRedeemer : RedeemerBase {
  // The name is a view that isn't copied, so its text must outlive the object. The derived types
  // pass string literals.
  explicit TokenRedeemer(std::string_view name) : name(name) {}
  void Redeem(const RedeemerObject&) override { engine::log::Info("Calling REDEEM on {} Redeemer", name); }
  std::int64_t GetCount(const RedeemerObject&) const override {
    engine::log::Info("Calling GETCOUNT on {} Redeemer", name);
    // Zero means that the client doesn't know the count, not that the player has none. VerifySpend
    // is the one to ask whether a cost can be paid.
    return 0;
  }
  bool VerifySpend(const RedeemerObject&) const override {
    engine::log::Info("Calling VERIFYSPEND on {} Redeemer", name);
    return true;
  }
  void Spend(const RedeemerObject& item) override {
    engine::log::Info("Calling SPEND on {} Redeemer with amount: {}", name, item.quantity);
  }

  const std::string_view name;
};

struct GachaSpinRedeemer : TokenRedeemer {
  GachaSpinRedeemer() : TokenRedeemer("GS") {}
};

struct ShardRedeemer : TokenRedeemer {
  ShardRedeemer() : TokenRedeemer("SHRD") {}
  // Runs before anything is applied, so "shrd::1" as a reward also stops the costs that came with
  // it. Costs don't pass through this check.
  void CheckRedeem(const RedeemerObject& item) const override {
    if (!item.data.empty()) return;
    throw std::invalid_argument(fmt::format(
        "'Data' field for {} redeemer cannot be empty. Check RedeemerUtils for proper strings.", item.type));
  }
};

}  // namespace

// Matches the whole string exactly and creates a new object on each call. A new type needs a line
// here even if the client has nothing to do for it. Some constants in RedeemerUtil, such as "asb"
// and "cycle", have none and give null.
std::unique_ptr<RedeemerBase> RedeemerBase::Create(std::string_view type) {
  using Util = RedeemerUtil;
  if (type == Util::INVENTORY_REDEEMER) return std::make_unique<InventoryRedeemer>();
  if (type == "inv_max") return std::make_unique<InventoryMaxRedeemer>();
  if (type == Util::RESOURCE_REDEEMER) return std::make_unique<ResourcesRedeemer>();
  if (type == "res_max") return std::make_unique<ResourcesMaxRedeemer>();
  if (type == Util::UNIT_UNLOCK_ID) return std::make_unique<UnitUnlockRedeemer>();
  if (type == Util::UNIT_UPGRADE_ID) return std::make_unique<UnitUpgradeRedeemer>();
  if (type == Util::SHARD_REDEEMER) return std::make_unique<ShardRedeemer>();
  // The plain base class accepts commanders as a reward without changing anything, and refuses
  // them as a cost.
  if (type == Util::SHARD_COMMANDER) return std::make_unique<RedeemerBase>();
  if (type == Util::GACHA_TYPE) return std::make_unique<GachaSpinRedeemer>();
  if (type == Util::SET_STAT_REDEEMER) return std::make_unique<SetStatRedeemer>();
  if (type == Util::INC_STAT_REDEEMER) return std::make_unique<GameStatIncrement>();
  if (type == Util::ALL_EVENTS_POINT_REDEEMER) return std::make_unique<AllEventsPointRedeemer>();
  if (type == Util::BUFF_REDEEMER) return std::make_unique<BuffRedeemer>();
  return nullptr;
}

std::int64_t BuffRemoveRedeemer::GetCount(const RedeemerObject& item) const {
  engine::log::Info("Calling GETCOUNT on BuffRemoveRedeemer for item: {}", item.data);
  return std::ssize(BuffUtils::GetActiveBuff(item.data));
}

void BuffRemoveRedeemer::VerifyRedeemSpend(const RedeemerObject& item) {
  engine::log::Info("Calling VERIFYSPEND on BuffRemoveRedeemer for item: {} of amount: {}", item.data, item.quantity);
  // Zero passes this test and reaches Redeem, which is the inherited one and changes nothing.
  if (item.quantity < 0) return engine::log::Info("Can't spend a negative quantity.");
  Redeem(item);
}
