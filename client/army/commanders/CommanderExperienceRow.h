/*
 * Declares a row of cost cards whose title, level and requirements are set separately by its
 * owner, which can hide the cards alone or the whole row.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/text/Label.h"

struct BuildingConfig;

// Shows the costs of a commander's next rank or training step, and the building it requires.
class CommanderExperienceRow : public engine::Component {
 public:
  void SetTitle(const std::string& title);
  void SetLevel(std::int32_t level);
  void SetVisible(bool visible) { Owner().SetActive(visible); }
  // Switches off the grid of cards, not the row. Refresh switches it on again, so a caller that
  // wants the cards hidden has to call this after Refresh.
  void HideRequirements(bool hide) { CostsGrid->Owner().SetActive(!hide); }
  void Refresh(const std::vector<RedeemerObject>& costs, const BuildingConfig* requiredBuildingConfig,
               bool disableResourceFinder);

  static void describe(auto& type) {
    Fields<&CommanderExperienceRow::Type, &CommanderExperienceRow::Level, &CommanderExperienceRow::CostsScrollView,
           &CommanderExperienceRow::CostsGrid>(type);
  }

 private:
  void AddRequiredBuilding(const BuildingConfig& required);

  engine::Ref<toolkit::Label> Type, Level;
  engine::Ref<toolkit::ScrollView> CostsScrollView;
  engine::Ref<toolkit::Grid> CostsGrid;
};
