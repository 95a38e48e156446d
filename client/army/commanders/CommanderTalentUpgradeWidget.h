#pragma once

#include <cstdint>

#include "client/army/commanders/CommanderTalentCard.h"
#include "client/army/commanders/CommanderTokenProgressMeter.h"
#include "client/rules/data/CommanderRows.h"
#include "client/ui/items/CurrencyWidgets.h"

// Shows what a talent does at its current rank. If it can be upgraded, also shows the next rank, its costs and any
// missing requirement.
class CommanderTalentUpgradeWidget : public engine::Component {
 public:
  static constexpr const char* kPath = "UI/SharedComponents/CommanderTalentUpgradeWidget";

  // Without `upgrade`, shows only the current rank.
  void Refresh(const CommanderConfig& commander, std::int32_t commanderLevel, std::int32_t talentIndex,
               const Hux::Action<>& upgrade);
  void HideDimmer();  // call this in windows that darken the screen themselves

  static void describe(auto& type) {
    Fields<&CommanderTalentUpgradeWidget::TalentCard, &CommanderTalentUpgradeWidget::TitleLabel,
           &CommanderTalentUpgradeWidget::NameLabel, &CommanderTalentUpgradeWidget::NextRankLabel,
           &CommanderTalentUpgradeWidget::CurrentRankLabel, &CommanderTalentUpgradeWidget::CurrentRankDescLabel,
           &CommanderTalentUpgradeWidget::NextRankDescLabel, &CommanderTalentUpgradeWidget::ErrorLabel,
           &CommanderTalentUpgradeWidget::TokenMeter, &CommanderTalentUpgradeWidget::buttonContainer,
           &CommanderTalentUpgradeWidget::BackgroundWidget, &CommanderTalentUpgradeWidget::NextRankContainer,
           &CommanderTalentUpgradeWidget::DimmerWidget, &CommanderTalentUpgradeWidget::DefaultHeight,
           &CommanderTalentUpgradeWidget::MaxRankHeight, &CommanderTalentUpgradeWidget::LockedHeight>(type);
  }

 protected:
  void OnCreate() override;

 private:
  struct Step;  // an upgrade from one rank to the next

  void ShowCurrentRank(const Step& step, const CommanderConfig::TalentInfo& talent);
  void ShowMissingRequirement(const Step& step);
  void ShowCosts(const Step& step, const Hux::Action<>& upgrade);
  CurrencyButton& UpgradeButton();
  void Hide(engine::SceneObject*) { Owner().SetActive(false); }

  engine::Ref<CommanderTalentCard> TalentCard;
  engine::Ref<toolkit::Label> TitleLabel, NameLabel, NextRankLabel, CurrentRankLabel, CurrentRankDescLabel,
      NextRankDescLabel, ErrorLabel;
  engine::Ref<CommanderTokenProgressMeter> TokenMeter;
  engine::Ref<engine::SceneObject> buttonContainer;
  engine::Ref<toolkit::Widget> BackgroundWidget, NextRankContainer, DimmerWidget;
  std::int32_t DefaultHeight = 0, MaxRankHeight = 0, LockedHeight = 0;
  engine::Ref<CurrencyButton> upgradeButton;
};
