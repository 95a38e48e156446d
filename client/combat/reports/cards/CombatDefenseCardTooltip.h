#pragma once

#include <string>
#include <vector>

#include "client/combat/view/CommanderDefenseViewData.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

struct UnitStatsViewData;

struct CombatDefenseCardTooltipRowData {
  std::string title, info, spriteName;
};

class CombatDefenseCardTooltipRow : public engine::Component {
 public:
  engine::Ref<toolkit::Label> LabelTitle, LabelInfo;
  engine::Ref<toolkit::Sprite> Icon, Background;
  engine::Ref<toolkit::Widget> Widget;

  void Refresh(const std::string& spriteName, const std::string& title, const std::string& info);
  void RefreshFromData(const CombatDefenseCardTooltipRowData* data);  // null: leaves the row blank
  void RefreshAsBlank();

  static void describe(auto& type) {
    using Self = CombatDefenseCardTooltipRow;
    Fields<&Self::LabelTitle, &Self::LabelInfo, &Self::Icon, &Self::Background, &Self::Widget>(type);
  }

 private:
  void Show(bool isShown);
};

// Lists the stats of a building that fights alongside a commander, or of a unit. Only stats that exist have a row.
class CombatDefenseCardTooltip : public engine::Component {
 public:
  using RowTexts = std::vector<CombatDefenseCardTooltipRowData>;

  engine::Ref<toolkit::Widget> Widget;
  engine::Ref<toolkit::Label> TitleLabel;
  std::vector<engine::Ref<CombatDefenseCardTooltipRow>> Rows;

  void RefreshTooltip(const std::string& title, const RowTexts& rows);  // ignores `rows` beyond the number that fits

  static RowTexts MakeFromDefenseData(const CommanderDefenseViewData& data);
  static RowTexts MakeFromUnitData(const UnitStatsViewData& data);

  static void describe(auto& type) {
    using Self = CombatDefenseCardTooltip;
    Fields<&Self::Widget, &Self::TitleLabel, &Self::Rows>(type);
  }
};
