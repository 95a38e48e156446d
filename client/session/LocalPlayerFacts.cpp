/*
 * Implements the rules' view of a player with the live data of the logged-in one. Each call reads
 * the current managers, so nothing has to be refreshed after a login. While a manager or the
 * player's data is missing, the functions here fall back to empty values. LocalPlayer hands out
 * one shared object, whose buffers are reused from call to call.
 */
#include "client/session/LocalPlayerFacts.h"

#include <string>
#include <vector>

#include "client/region/data/BaseData.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Find.h"

namespace {

class LocalFacts : public PlayerFacts {
 public:
  // The view points into faction_ and holds until the next call, which overwrites it.
  std::string_view Faction() const override {
    faction_ = LocalizerFacade::GetFaction();
    return faction_;
  }
  std::int32_t Level() const override { return LocalPlayerUtils::Level(); }
  std::int32_t Timezone() const override { return LocalPlayerUtils::Timezone(); }
  std::int64_t CountOf(std::string_view id) const override { return LocalItemUtils::GetItemCount(id); }

  bool HasUnlocked(std::string_view unlockId) const override {
    const auto player = LocalPlayerUtils::PlayerData();
    return player && engine::Contains(player->unlocks, unlockId);
  }

  Purchases PurchasesOf(std::string_view group) const override {
    const auto player = LocalPlayerUtils::PlayerData();
    const EscalatingCostData* purchases = player ? player->ecd.Find(group) : nullptr;
    // Division by 1000 drops the remainder: a stored ts of 90500 becomes 90. A group without
    // purchases gives a default Purchases.
    return purchases ? Purchases{purchases->ts / 1000, purchases->count} : Purchases();
  }

  const Hux::Zentro::BuffList& Buffs() const override {
    // Static, because the function returns a reference, which must outlive the call.
    static const Hux::Zentro::BuffList none;
    const auto* buffs = TheBuffs();
    if (!buffs) return none;
    const auto* localBuffs = engine::FindByKey(buffs->activeBuffs(), LocalPlayerUtils::uid());
    return localBuffs ? *localBuffs : none;
  }

  const Hux::Zentro::BuffsDB& BuffCatalog() const override {
    static const Hux::Zentro::BuffsDB none;
    const auto* buffs = TheBuffs();
    return buffs ? buffs->DB() : none;
  }

  // The span covers buildings_, so the next call invalidates it. Copy what has to last longer.
  std::span<const Building> Buildings() const override {
    buildings_.clear();
    // Must come before HomeBase, which throws if there is no hub.
    if (!LocalPlayerUtils::HasBase()) return {};
    for (const auto& building : LocalPlayerUtils::HomeBase()->buildingData) {
      // Buildings that the rules don't list are left out, so the result can be shorter than the
      // base's own list.
      if (const auto* config = building->Config()) buildings_.push_back({config, building->ts, building->builderIndex});
    }
    return buildings_;
  }

 private:
  static const Hux::Zentro::BuffsManager* TheBuffs() {
    const auto* hub = Hux::Zentro::Hub::Instance();
    return hub ? hub->BuffsManager : nullptr;
  }

  // Kept between calls to avoid allocations, because screens call these functions very often.
  mutable std::string faction_;
  mutable std::vector<Building> buildings_;
};

}  // namespace

const PlayerFacts& LocalPlayer() {
  static const LocalFacts facts;
  return facts;
}
