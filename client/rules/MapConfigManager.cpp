/*
 * Loads battle maps, writes them back for editing and looks up their names by biome. LoadConfig
 * turns a file into a MapConfig, checks its grid and stores it. SaveMap goes the other way: it
 * turns the map into JSON, drops default values and lays out the text. The biome functions use the
 * names in the balance data, not the loaded maps, so a listed name need not have a map in
 * mapLookup.
 */
#include "client/rules/MapConfigManager.h"

#include <algorithm>
#include <iterator>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"

namespace WylCombatSim {

const Table<std::vector<std::string>>& MapConfigManager::Biomes() {
  return BalanceDataFacade::Instance().Section(&BalanceData::biomes).BiomeMapping;
}

void MapConfigManager::GetSortedAvailableMapNames(std::string_view biome, std::vector<std::string>& names) {
  const std::vector<std::string>& maps = Biomes().At(biome);
  names.insert(names.end(), maps.begin(), maps.end());
  std::ranges::sort(names);
}

void MapConfigManager::GetSortedAvailableMapNames(std::span<const std::string> biomes,
                                                  std::vector<std::string>& names) {
  // A map that belongs to two biomes is added twice. If a later biome is unknown, the maps of the
  // earlier ones are already in the list.
  for (const std::string& biome : biomes) GetSortedAvailableMapNames(biome, names);
}

std::vector<std::string> MapConfigManager::GetBiomesForMap(std::string_view name) {
  std::vector<std::string> biomes;
  for (const auto& [biome, maps] : Biomes()) {
    if (engine::Contains(maps, name)) biomes.push_back(biome);
  }
  return biomes;
}

// ---- Files

static void AppendLines(const engine::Json& node, const std::string& indent, std::string& text) {
  const std::string innerIndent = indent + "  ";
  const bool isTable = node.IsTable();
  const auto start = text.size();
  // Compares the length with start to tell the first entry from later ones: the first writes the
  // opening bracket, the others a comma. The list [1, 2] thus takes four lines, with one number on
  // each of the two inner ones.
  const auto begin = [&] {
    text += (text.size() == start ? std::string(isTable ? "{" : "[") : ",") + "\n" + innerIndent;
  };
  if (!isTable && !node.IsList()) {
    text += node.ToText();
  } else if (node.Size() == 0) {
    text += isTable ? "{}" : "[]";
  } else {
    for (const auto& [name, value] : node.Members()) {
      begin();
      text += engine::Json(name).ToText() + ": ";
      AppendLines(value, innerIndent, text);
    }
    for (const engine::Json& item : node.Items()) {
      begin();
      AppendLines(item, innerIndent, text);
    }
    text += "\n" + indent + (isTable ? "}" : "]");
  }
}

// Removes members that are false, 0 or an empty string. Lists and tables stay.
static engine::Json WithoutDefaults(const engine::Json& node) {
  engine::Json copy = node.IsTable() ? engine::Json::Table() : node.IsList() ? engine::Json::List() : node;
  // Items of a list stay even if they are 0, because leaving one out would shift those after it.
  for (const engine::Json& item : node.Items()) copy.Append(WithoutDefaults(item));
  for (const auto& [name, value] : node.Members()) {
    const bool isSet =
        value.IsList() || value.IsTable() || value.Bool() || value.Number() != 0 || !value.Text().empty();
    if (isSet) copy.Set(name, WithoutDefaults(value));
  }
  return copy;
}

void MapConfigManager::SaveMap(const std::filesystem::path& filePath, const MapConfig& map) {
  std::string text;
  AppendLines(WithoutDefaults(engine::WriteRecord(map)), "", text);
  engine::WriteFile(filePath, engine::AsBytes(text + "\n"));
}

// Throws if the grid's size differs from the one that the map states, because the simulation reads it cell by cell.
static void CheckGrid(const MapInfo& map) {
  constexpr int kMaxCells = 256, kMaxDigits = 8;
  const bool hasSize = map.GridWidth > 0 && map.GridWidth <= kMaxCells && map.GridHeight <= kMaxCells &&
                       map.Digits > 0 && map.Digits <= kMaxDigits && map.Precision > 0;
  // hasSize is tested first, so the product is at most 256 * 8 = 2048 and cannot overflow.
  const auto isWhole = [&](const std::string& row) {
    return hasSize && row.size() == static_cast<std::size_t>(map.GridWidth * map.Digits);
  };
  // A map without a grid passes: with GridHeight 0 and no rows, isWhole is never called and
  // hasSize does not matter.
  if (std::ssize(map.GridData) != map.GridHeight || !std::ranges::all_of(map.GridData, isWhole)) {
    throw engine::RecordError("the size of GridData does not match GridWidth, GridHeight and Digits");
  }
}

void MapConfigManager::LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) {
  auto map = engine::ReadRecord<MapConfig>(config, filePath.native());
  CheckGrid(map.Map);
  // Stored only after the check, so a faulty file leaves an earlier map of that name in place. The
  // folder is not part of the key: maps/old/Plains.json and maps/Plains.json both become Plains,
  // and the later one wins.
  mapLookup[filePath.stem()] = std::move(map);
}

}  // namespace WylCombatSim
