/*
 * Turns the rows of commanders, talents and stats into texts, text ids and icon names for display.
 * Description, Headers and FormatValue walk `buffs` in order and check each id against a cache of
 * earlier ones, so the order of the buffs decides which are left out. Description and Headers
 * share one filter, which keeps value N and header N on the same buff. FormatValue applies only
 * the rally part of it, and also needs the amounts of the previous rank.
 */
#include "client/rules/data/CommanderRows.h"

#include <fmt/format.h>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/LocalizerFacade.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace {

std::string TalentText(std::string_view kind, std::string_view talentId) {
  return LocalizerFacade::GetString(fmt::format("ID_CMDR_TALENT_{}_{}", kind, talentId));
}

// Returns the buffs that a talent's description and headers mention.
std::vector<const CommanderTalentConfig::BuffInfo*> ShownBuffs(const CommanderTalentConfig& talent) {
  // The pointers lead into `talent.buffs`, so they hold only while the talent lives and that
  // vector is unchanged.
  std::vector<const CommanderTalentConfig::BuffInfo*> shownBuffs;
  CommanderTalentConfig::IdCache idCache;
  for (const auto& buff : talent.buffs) {
    if (!CommanderTalentConfig::ShouldIgnoreTalent(buff.buffId, idCache)) shownBuffs.push_back(&buff);
  }
  return shownBuffs;
}

}  // namespace

std::string CommanderConfig::TalentInfo::Name() const { return TalentText("NAME", talentId); }

std::string CommanderConfig::GetDisplayClass() const { return LocalizerFacade::GetString("ID_CMDR_CLASS_" + classId); }

std::string CommanderConfig::GetRarityString() const {
  return LocalizerFacade::GetString(fmt::format("ID_RARITY_{}", rarity));
}

std::string CommanderTalentConfig::Name() const { return TalentText("NAME", talentId); }

std::string CommanderTalentConfig::Description() const {
  engine::Json values = engine::Json::Table();
  // Numbers the values by shown buffs, not by place in `buffs`: if the second of three is hidden,
  // the third becomes val1.
  for (const BuffInfo* buff : ShownBuffs(*this)) values.Set(fmt::format("val{}", values.Size()), buff->amount);
  return LocalizerFacade::Substitute(fmt::format("ID_CMDR_TALENT_DESC_{}", std::string_view(talentId)), values);
}

std::vector<std::string> CommanderTalentConfig::Headers() const {
  std::vector<std::string> headers(ShownBuffs(*this).size());
  for (std::size_t i = 0; i < headers.size(); ++i) {
    const std::string plain = fmt::format("{}_{}", std::string_view(talentId), i);
    const std::string key = "ID_CMDR_TALENT_HEADER_" + plain;
    // A header without a text shows its plain id, such as t_0 for the first shown buff of talent
    // t.
    headers[i] = LocalizerFacade::HasString(key) ? LocalizerFacade::GetString(key) : plain;
  }
  return headers;
}

std::vector<std::string> CommanderTalentConfig::FormatValue(AmountCache& amountCache) const {
  // A talent without buffs still fills one cell, from a text of its own.
  if (buffs.empty()) return {TalentText("FORMAT", talentId)};
  std::vector<std::string> cells;
  IdCache idCache;
  for (const BuffInfo& buff : buffs) {
    if (IsRally(buff.buffId, idCache)) continue;
    const std::string_view key = GetTalentFormatKey(engine::ToLower(buff.buffId));
    if (key.empty()) {
      cells.push_back(fmt::format("unhandled={}", std::string_view(buff.buffId)));
      continue;
    }
    std::string text = LocalizerFacade::Substitute(key, "val", buff.amount);
    // For a buff seen at an earlier rank, try_emplace leaves the old amount in place, so `before`
    // holds that rank's amount. `isNew` is needed because a fresh entry equals `buff.amount` by
    // itself.
    const auto [before, isNew] = amountCache.try_emplace(buff.buffId, buff.amount);
    if (!isNew && before->second == buff.amount) {
      text = LocalizerFacade::Substitute("ID_CMDR_TALENT_FORMAT_SAME_AMOUNT", "val", text);
    }
    // Must follow the comparison. Amounts of 1, 9 and 9 over three ranks mark only the third.
    before->second = buff.amount;
    cells.push_back(std::move(text));
  }
  return cells;
}

std::string CommanderTalentConfig::iconPath() const {
  const std::string_view sprite = spriteName;
  return "Bundles/UITextures/" +
         (sprite.empty() ? fmt::format("talent_{}_01", std::string_view(talentId)) : std::string(sprite));
}

bool CommanderTalentConfig::ShouldIgnoreTalent(std::string_view buffId, IdCache& idCache) {
  return IsRally(buffId, idCache) || IsPatrol(buffId) || IsDuplicateSacredSite(buffId, idCache);
}

bool CommanderTalentConfig::IsRally(std::string_view buffId, IdCache& idCache) {
  const std::string id = engine::ToLower(buffId);
  std::string idWithoutRally = id;
  engine::ReplaceAll(idWithoutRally, "rally", "");
  // The plain id must come first: "a", "aRally" hides the second, but "aRally", "a" keeps both.
  if (idWithoutRally != id && idCache.contains(idWithoutRally)) return true;
  idCache.insert(std::move(idWithoutRally));
  return false;
}

bool CommanderTalentConfig::IsPatrol(std::string_view buffId) {
  const std::string id = engine::ToLower(buffId);
  return id.ends_with("_rkovant") || id.ends_with("_rtehlani");
}

bool CommanderTalentConfig::IsDuplicateSacredSite(std::string_view buffId, IdCache& idCache) {
  std::string id = engine::ToLower(buffId);
  // When ShouldIgnoreTalent gets here, IsRally has already put this same id into the cache;
  // without `other != id`, a sacred site would hide itself.
  const auto isAnother = [&](const std::string& other) { return other != id && IsSacredSite(other); };
  // The first site seen wins: of x_ss and y_cp, only x_ss stays.
  if (IsSacredSite(id) && std::ranges::any_of(idCache, isAnother)) return true;
  idCache.insert(std::move(id));
  return false;
}

bool CommanderTalentConfig::IsSacredSite(std::string_view buffLower) {
  return buffLower.ends_with("_ss") || buffLower.ends_with("_cp");
}

std::string_view CommanderTalentConfig::GetTalentFormatKey(std::string_view id) {
  const BalanceData* data = BalanceDataFacade::Instance().balancedata;
  if (!data || !data->client_config) return {};
  for (const auto& [fragment, key] : data->client_config->CommanderTalentFormat) {
    // The first fragment found in the id wins, so a longer fragment must stand before a shorter
    // one that it contains: "troopdamage" before "damage".
    if (engine::ContainsText(id, fragment)) return key;
  }
  return {};
}

std::string CommanderStatID::GetEntityAttributeType(std::string_view statID) { return fmt::format("stat.{}", statID); }

std::string CommanderStatID::GetLocKey(std::string_view statID) { return "ID_CMDR_STAT_" + engine::ToUpper(statID); }

std::string CommanderStatID::GetFormatLocKey(std::string_view statID) {
  return "ID_CMDR_STAT_FORMAT_" + engine::ToUpper(statID);
}

std::string CommanderStatID::GetHarvestableSkillID(std::string_view harvestableType) {
  return engine::ToLower(harvestableType) + "Skill";
}

std::string CommanderStatID::GetHarvestableSpeedID(std::string_view harvestableType) {
  return engine::ToLower(harvestableType) + "Speed";
}

std::string CommanderStatID::GetHarvestableCapacityID(std::string_view harvestableType) {
  return engine::ToLower(harvestableType) + "Capacity";
}

std::string CommanderStatID::GetSpriteName(std::string_view statID) {
  // Has to precede the test for "Speed", which this id would also pass.
  if (statID == RecoverySpeed) return "ui_01_icn_stat_health_01";
  if (statID == LootSteal) return "ui_01_icn_stat_loot_01";
  if (engine::ContainsText(statID, "Speed") || engine::ContainsText(statID, "speed")) return "ui_01_icn_stat_time_01";
  if (engine::ContainsText(statID, "Skill") || engine::ContainsText(statID, "skill")) return "ui_01_icn_stat_skill_01";
  if (statID == TroopLevel) return "ui_01_icn_stat_troop_01";
  // Other stats name their sprite themselves, so a new id needs a sprite to match: "supplies"
  // gives ui_01_icn_stat_supplies.
  return fmt::format("ui_01_icn_stat_{}", statID);
}
