#pragma once

#include <string>
#include <string_view>
#include <vector>

struct BuildingConfig;
struct UnitStatsViewData;

// Lists what the next level of a building changes, with one row per change, in display order.
class BuildingUpgradeBenefits {
 public:
  struct BenefitData {
    std::string IconPath, ItemTitle, ItemOldValue, ItemValue;  // without an old value only the new one is shown
  };

  static std::vector<BenefitData> GetUpgradeBenefits(const BuildingConfig& current, const BuildingConfig& target);
  static std::vector<BenefitData> GetBenefits(const BuildingConfig& current);  // for a building at its maximum level

 private:
  BuildingUpgradeBenefits(const BuildingConfig& current, const BuildingConfig& target) : from_(current), to_(target) {}

  void AddCraftables();
  void AddProtectedSC();
  void AddBaseHealth();
  void AddBaseDefenseLevelBenefitData();
  void AddMaxCraftBenefitData();
  void AddBuffs();
  void AddHarvest();
  void AddTurrets();
  void AddTurret(const char* title, const std::string& unitId, float UnitStatsViewData::*value);
  void AddTradingPostBenefits();
  void Add(std::string_view icon, std::string title, std::string oldValue, std::string value);

  const BuildingConfig &from_, &to_;
  std::vector<BenefitData> rows_;
};
