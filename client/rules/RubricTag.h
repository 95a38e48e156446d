#pragma once

#include <string>
#include <string_view>

namespace Wyl {

// Names a set of rules and the versions of its files.
struct RubricTag {
  static constexpr std::string_view TAG_NoVersion = "NoVersion";

  RubricTag(std::string_view name, std::string_view verHash_BalanceData, std::string_view verHash_Combat,
            std::string_view verHash_Rules, std::string_view verHash_World);

  std::string FullTag;  // for example "base.b.1a.c.NoVersion.r.3c.w.NoVersion"
  std::string RubricName;
  std::string RubricVerHash_BalanceData;
  std::string RubricVerHash_Combat;
  std::string RubricVerHash_Rules;
  std::string RubricVerHash_World;
};

}  // namespace Wyl
