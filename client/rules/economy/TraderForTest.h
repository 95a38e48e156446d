/*
 * Gives rules code a player without a game session. A test fills the public containers directly
 * and the overrides read them at each call, so later changes show up immediately; the other facts
 * are fixed.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/PlayerFacts.h"

// For tests: a Tehlani player with these goods and buildings.
struct TraderForTest : PlayerFacts {
  // `std::less<>` lets CountOf search by string_view without creating a string.
  std::map<std::string, std::int64_t, std::less<>> goods;
  std::vector<Building> buildings;
  Hux::Zentro::BuffList buffs;
  Hux::Zentro::BuffsDB catalog;

  std::string_view Faction() const override { return "Tehlani"; }
  std::int32_t Level() const override { return 1; }
  std::int32_t Timezone() const override { return 0; }
  std::int64_t CountOf(std::string_view id) const override {
    const auto found = goods.find(id);
    return found == goods.end() ? 0 : found->second;
  }
  bool HasUnlocked(std::string_view) const override { return false; }
  Purchases PurchasesOf(std::string_view) const override { return {}; }
  const Hux::Zentro::BuffList& Buffs() const override { return buffs; }
  const Hux::Zentro::BuffsDB& BuffCatalog() const override { return catalog; }
  // The span refers to `buildings`, so get it again after adding any.
  std::span<const Building> Buildings() const override { return buildings; }
};
