/*
 * Turns the stats of a building or a unit into rows of title, text and icon, and shows them in a
 * tooltip that has a fixed set of row widgets. The two Make functions collect the rows and leave
 * out stats that are zero, empty or None. RefreshTooltip then assigns the rows to the widgets by
 * index, so the order of the Add calls is the order of the widgets filled.
 */
#include "client/combat/reports/cards/CombatDefenseCardTooltip.h"

#include "client/army/units/UnitStatsViewData.h"
#include "engine/core/Enum.h"
#include "engine/core/Format.h"

REGISTER_CLASS(CombatDefenseCardTooltip, engine::Component);
REGISTER_CLASS(CombatDefenseCardTooltipRow, engine::Component);

// ---- A row

void CombatDefenseCardTooltipRow::Show(bool isShown) {
  constexpr float kBlankAlpha = 0.5f;
  for (toolkit::Widget* part : std::initializer_list<toolkit::Widget*>{Icon.Get(), LabelTitle.Get(), LabelInfo.Get()}) {
    part->Owner().SetActive(isShown);
  }
  // A blank row hides its icon and labels but keeps its background, at half opacity.
  Background->SetAlpha(isShown ? 1 : kBlankAlpha);
}

void CombatDefenseCardTooltipRow::Refresh(const std::string& spriteName, const std::string& title,
                                          const std::string& info) {
  Icon->SetSpriteName(spriteName);
  LabelTitle->SetText(title);
  LabelInfo->SetText(info);
  // The widgets are reused, so a row that was blank before must have its parts switched on again.
  Show(true);
}

void CombatDefenseCardTooltipRow::RefreshFromData(const CombatDefenseCardTooltipRowData* data) {
  if (data) {
    Refresh(data->spriteName, data->title, data->info);
  } else {
    RefreshAsBlank();
  }
}

void CombatDefenseCardTooltipRow::RefreshAsBlank() { Show(false); }

// ---- Tooltip

void CombatDefenseCardTooltip::RefreshTooltip(const std::string& title, const RowTexts& rows) {
  TitleLabel->SetText(title);
  // Loops over the widgets and not over the data, so that leftovers from a longer list are
  // blanked. With 8 widgets and 3 rows, the widgets 3 to 7 receive null.
  for (std::size_t i = 0; i < Rows.size(); ++i) Rows[i]->RefreshFromData(i < rows.size() ? &rows[i] : nullptr);
}

namespace {

struct RowList {
  void Add(const char* title, double value, const char* format, const char* sprite) {
    // The test uses the number and not its formatted text, so negative values get a row too.
    if (value != 0) rows.push_back({title, engine::Printable(value).ToText(format), sprite});
  }
  void Add(const char* title, const std::string& text, const char* sprite) {
    if (!text.empty()) rows.push_back({title, text, sprite});
  }
  template <class T>
  void AddEnum(const char* title, T kind, const char* sprite) {
    // Shows the enumerator's own name, such as AoE, so renaming an enumerator changes the tooltip.
    // The enum must have a None.
    if (kind != T::None) rows.push_back({title, std::string(engine::EnumName(kind)), sprite});
  }

  CombatDefenseCardTooltip::RowTexts rows;
};

constexpr const char *kFight = "icn_combat_01", *kHealth = "icn_healing_01", *kCount = "icn_events_01",
                     *kStun = "icn_mail_01", *kSpeed = "icn_attack_01", *kSquad = "icn_hunt_01";

}  // namespace

CombatDefenseCardTooltip::RowTexts CombatDefenseCardTooltip::MakeFromDefenseData(const CommanderDefenseViewData& data) {
  RowList list;
  list.Add("DoT DPS", data.dotDps, "#.#", kFight);
  list.Add("DoT DURATION", data.dotDuration, "#.#", kFight);
  list.Add("HEALTH", data.health, "#", kHealth);
  list.AddEnum("DAMAGE TYPE", data.primaryDamageType, kFight);
  // Zero damage becomes an empty text, which makes Add skip the row.
  list.Add("DAMAGE", data.damage != 0 ? CombatViewUtils::FormatDamage(data.damage, data.clipSize) : "", kFight);
  list.Add("SPAWN COUNT", data.primarySpawnCount, "#", kCount);
  list.Add("SPAWN UNIT", data.primarySpawnUnit, kCount);
  list.Add("STUN DURATION", data.stunDuration, "#.#", kStun);
  // `rows` is a member of a local object, so a plain return would copy it.
  return std::move(list.rows);
}

CombatDefenseCardTooltip::RowTexts CombatDefenseCardTooltip::MakeFromUnitData(const UnitStatsViewData& data) {
  RowList list;
  list.Add("ATTACK DAMAGE", data.damage, "#", kFight);
  list.Add("ATTACK RANGE", data.attackRange, "#", kFight);
  list.AddEnum("ATTACK TYPE", data.attackRangeType, kFight);
  list.Add("HEALTH", data.health, "#", kHealth);
  list.Add("SPAWN SPEED", data.spawnSpeed, "0.#", kSpeed);
  list.Add("SQUAD SIZE", data.squadSize, "#", kSquad);
  return std::move(list.rows);
}
