#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "client/rules/PlayerFacts.h"
#include "standins/backend/Call.h"

namespace standins {

// The player of a call, as needed by the rules that client and backend share. Buffs and buildings are cached at their
// first use.
class Facts : public PlayerFacts {
 public:
  explicit Facts(Call& call) : call_(call) {}

  std::string_view Faction() const override;
  std::int32_t Level() const override;
  std::int32_t Timezone() const override;
  std::int64_t CountOf(std::string_view id) const override;
  bool HasUnlocked(std::string_view unlockId) const override;
  Purchases PurchasesOf(std::string_view group) const override;
  const Hux::Zentro::BuffList& Buffs() const override;
  const Hux::Zentro::BuffsDB& BuffCatalog() const override;
  std::span<const Building> Buildings() const override;

 private:
  Call& call_;
  mutable std::optional<Hux::Zentro::BuffList> buffs_;
  mutable std::optional<std::vector<Building>> buildings_;
};

}  // namespace standins
