#include "standins/backend/RulesSets.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace standins {
namespace {

using engine::Json;
using Fragments = std::vector<std::pair<std::string, std::string>>;  // texts by path, in the order of their names

void AddRow(Json table, const std::string& key, const Json& row) {
  if (table.Has(key)) throw std::runtime_error(fmt::format("\"{}\" is there twice", key));
  table.Set(key, row);
}

// "gate": { .., "levels": [{..}, {..}] } is short for the rows gate_00 and gate_01, of which the first leads to the
// second.
void AddLevels(const Json& table, std::string_view key, const Json& row) {
  const std::size_t count = row["levels"].Size();
  const auto keyOf = [&](std::size_t level) { return fmt::format("{}_{:02}", key, level); };
  for (std::size_t level = 0; level < count; ++level) {
    Json made = Json::Table({{"id", keyOf(level)}, {"Level", level}});
    if (level + 1 < count) made.Set("UpgradesTo", keyOf(level + 1));
    for (const auto& [name, value] : row.Members()) {
      if (name != "levels") made.Set(name, value);
    }
    for (const auto& [name, value] : row["levels"][level].Members()) made.Set(name, value);
    AddRow(table, keyOf(level), made);
  }
}

std::string JoinJson(const Fragments& fragments) {
  const Json table = Json::Table();
  for (const auto& [path, text] : fragments) {
    try {
      const engine::JsonText read = engine::ReadJson(text);
      if (!read.fault.empty()) throw std::runtime_error(read.fault);
      if (!read.value.IsTable()) throw std::runtime_error("this is no table");
      for (const auto& [key, row] : read.value.Members()) {
        row["levels"].IsList() ? AddLevels(table, key, row) : AddRow(table, std::string(key), row);
      }
    } catch (const std::exception& fault) {
      throw std::runtime_error(path + ": " + fault.what());
    }
  }
  return table.ToText();
}

// Takes the first line that names the columns off `rest`, with the comments before it.
std::string_view TakeHeader(std::string_view& rest) {
  while (!rest.empty()) {
    const std::string_view line = engine::Trim(engine::TakeUntil('\n', rest));
    if (!line.empty() && !line.starts_with('#')) return line;
  }
  return {};
}

std::string JoinCsv(const Fragments& fragments) {
  std::string joined;
  std::string_view header;
  for (const auto& [path, text] : fragments) {
    std::string_view rest = text;
    const std::string_view own = TakeHeader(rest);
    if (header.empty()) joined = header = own;
    if (own != header) throw std::runtime_error(path + ": its columns are not those of " + fragments.front().first);
    joined += '\n';
    joined += rest;
  }
  return joined;
}

std::string Join(const std::string& ending, const Fragments& fragments) {
  if (ending == ".json") return JoinJson(fragments);
  if (ending == ".csv") return JoinCsv(fragments);
  throw std::runtime_error(fragments.front().first + ": a table is a .json or a .csv");
}

std::string EndingOf(const std::string& path) { return path.substr(std::min(path.rfind('.'), path.size())); }

}  // namespace

RulesSet JoinSet(const engine::FileSet& content, std::string_view set) {
  const std::string folder = fmt::format("rules/{}/", set);
  std::vector<std::string> paths = content.List();
  std::ranges::sort(paths);
  std::map<std::string, Fragments> tables;  // by name
  for (const std::string& path : paths) {
    if (!path.starts_with(folder)) continue;
    const std::string file = path.substr(folder.size());
    const auto slash = file.find('/');
    // What battles read is found by its path.
    const std::string name = set == "combat"                 ? "combat/" + file
                             : slash == std::string::npos ? file
                                                          : file.substr(0, slash) + EndingOf(file);
    tables[name].emplace_back(path, engine::AsText(content.Read(path)));
  }
  RulesSet joined;
  for (const auto& [name, fragments] : tables) {
    try {
      joined.files[name] = Join(EndingOf(name), fragments);
    } catch (const std::exception& fault) {
      joined.faults.push_back(fault.what());
    }
  }
  return joined;
}

}  // namespace standins
