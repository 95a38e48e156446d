/*
 * Joins the fragment files of a rules set into whole tables. JoinSet groups the files by table in
 * sorted order and hands each group to Join, which picks JSON or CSV by the extension. The joiners
 * throw on invalid input, and JoinSet catches this for each table, so a broken table turns into an
 * error message while the others are still delivered.
 */
#include "standins/backend/RulesSets.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace standins {
namespace {

using engine::Json;
using Fragments = std::vector<std::pair<std::string, std::string>>;  // path and content of a table's files, sorted

// Expands strings such as "inv:sc:50" to {"type": "inv", "data": "sc", "quantity": 50}.
Json ExpandGoods(const Json& value) {
  if (value.IsText()) {
    std::string_view rest = value.Text();
    // Text with a space or tab is treated as prose and stays as it is, even if it contains colons.
    const bool isPlain = rest.find_first_of(" \t") == std::string_view::npos;
    const std::string_view type = engine::TakeUntil(':', rest);
    const std::string_view data = engine::TakeUntil(':', rest);
    // What follows the second colon must be a number. "inv:sc:2" leaves "2" and is expanded, but
    // "a:b" leaves nothing and remains a string.
    const auto quantity = engine::TextToInteger<std::int64_t>(rest);
    if (!isPlain || type.empty() || data.empty() || !quantity) return value;
    return Json::Table({{"type", type}, {"data", data}, {"quantity", *quantity}});
  }
  if (value.IsList()) {
    Json items = Json::List();
    for (const Json& item : value.Items()) items.Append(ExpandGoods(item));
    return items;
  }
  if (!value.IsTable()) return value;
  Json members = Json::Table();
  for (const auto& [name, member] : value.Members()) members.Set(name, ExpandGoods(member));
  return members;
}

// Collects the rows of all fragments in one table, in the order in which they were added. A key
// may occur only once across all fragments.
class JsonJoiner {
 public:
  explicit JsonJoiner(bool hasIds) : hasIds_(hasIds) {}

  void Add(const Json& fragment) {
    if (!fragment.IsTable()) throw std::runtime_error("expected a table");
    for (const auto& [key, row] : fragment.Members()) {
      // Only a list counts as levels. A row in which "levels" is something else stays a single
      // row, and an empty list adds no row at all.
      if (row["levels"].IsList()) {
        AddLevels(key, row);
      } else {
        AddRow(std::string(key), {&row});
      }
    }
  }
  std::string Text() const { return table_.ToText(); }

 private:
  // Expands "gate": { .., "levels": [{..}, {..}] } to the rows gate_00 and gate_01, the first of which can be upgraded
  // to the second.
  void AddLevels(std::string_view key, const Json& row) {
    const std::span<const Json> levels = row["levels"].Items();
    const auto keyOf = [&](std::size_t level) { return fmt::format("{}_{:02}", key, level); };
    for (std::size_t level = 0; level < levels.size(); ++level) {
      Json levelFields = Json::Table({{"Level", level}});
      // The last level gets no "UpgradesTo", since no row follows it.
      if (level + 1 < levels.size()) levelFields.Set("UpgradesTo", keyOf(level + 1));
      // Later parts replace fields of earlier ones, so a level overrides what all levels share.
      // With "wide": true in the row and false in its second level, gate_00 is wide and gate_01 is
      // not.
      AddRow(keyOf(level), {&levelFields, &row, &levels[level]});
    }
  }

  void AddRow(const std::string& key, std::initializer_list<const Json*> parts) {
    // Generated keys are checked too, so a plain row "gate_01" collides with the second level of
    // "gate".
    if (table_.Has(key)) throw std::runtime_error(fmt::format("duplicate key \"{}\"", key));
    const Json& first = **parts.begin();
    // A plain value or list has no fields, so it gets no id even in sets whose rows have one.
    if (!first.IsTable()) return table_.Set(key, ExpandGoods(first));
    Json row = Json::Table();
    // The id comes first in the row, and a field "id" in the data would replace it.
    if (hasIds_) row.Set("id", key);
    for (const Json* part : parts) {
      for (const auto& [name, value] : part->Members()) {
        // The list of levels is left out of the rows made from it; a single row keeps its field of
        // that name.
        if (parts.size() == 1 || name != "levels") row.Set(name, ExpandGoods(value));
      }
    }
    table_.Set(key, row);
  }

  const bool hasIds_;
  Json table_ = Json::Table();
};

std::string JoinJson(const Fragments& fragments, bool hasIds) {
  JsonJoiner joiner(hasIds);
  for (const auto& [path, text] : fragments) {
    try {
      const engine::ParsedJson json = engine::ReadJson(text);
      if (!json.error.empty()) throw std::runtime_error(json.error);
      joiner.Add(json.value);
    } catch (const std::exception& error) {
      // The joiner does not know which file it reads, so the path is put before the message here.
      throw std::runtime_error(path + ": " + error.what());
    }
  }
  return joiner.Text();
}

// Removes the header line from `rest`, with all comments before it, and returns it.
std::string_view TakeHeader(std::string_view& rest) {
  // Each step cuts one line off `rest`, which therefore begins with the first data row when the
  // header is returned. If there are only comments and empty lines, both the result and `rest` are
  // empty.
  while (!rest.empty()) {
    const std::string_view line = engine::Trim(engine::TakeUntil('\n', rest));
    if (!line.empty() && !line.starts_with('#')) return line;
  }
  return {};
}

std::string JoinCsv(const Fragments& fragments) {
  std::string joinedText;
  std::string_view header;
  for (const auto& [path, text] : fragments) {
    std::string_view rest = text;
    const std::string_view fileHeader = TakeHeader(rest);
    // The first header is used for the whole table, and every later file must repeat it exactly,
    // including the order of columns.
    if (header.empty()) {
      header = fileHeader;
      joinedText = header;
    }
    if (fileHeader != header)
      throw std::runtime_error(path + ": the columns differ from those of " + fragments.front().first);
    // The line break is needed because a file may end without one. If the file before does end
    // with one, an empty line appears: "a,1\n" and "b,2" become "a,1\n\nb,2".
    joinedText += '\n';
    joinedText += rest;
  }
  return joinedText;
}

// Needs at least one fragment, because the error message names the first one.
std::string Join(const std::string& extension, const Fragments& fragments, bool hasIds) {
  if (extension == ".json") return JoinJson(fragments, hasIds);
  if (extension == ".csv") return JoinCsv(fragments);
  throw std::runtime_error(fragments.front().first + ": a table must be a .json or .csv file");
}

// Without a dot, rfind returns npos, which substr would reject with an exception; the minimum
// turns this into an empty extension.
std::string ExtensionOf(const std::string& path) { return path.substr(std::min(path.rfind('.'), path.size())); }

}  // namespace

RulesSet JoinSet(const engine::FileSet& content, std::string_view set) {
  const std::string folder = fmt::format("rules/{}/", set);
  std::vector<std::string> paths = content.List();
  // The order of paths decides the order of rows, so "10-core.json" comes before "30-more.json".
  // Paths compare as text, which puts "100-a.json" before "20-b.json".
  std::ranges::sort(paths);
  std::map<std::string, Fragments> tables;  // by name
  for (const std::string& path : paths) {
    if (!path.starts_with(folder)) continue;
    const std::string file = path.substr(folder.size());
    // Only the first folder names the table: "Items/30-more.json" belongs to "Items.json", and
    // "Walls.json" is a table by itself.
    const auto slash = file.find('/');
    // Battles look up their files by path, so the set "combat" keeps each file as it is.
    const std::string name = set == "combat"              ? "combat/" + file
                             : slash == std::string::npos ? file
                                                          : file.substr(0, slash) + ExtensionOf(file);
    tables[name].emplace_back(path, engine::DecodeText(engine::AsText(content.Read(path))));
  }
  const bool hasIds = set == "rules" || set == "world";  // rows of these sets contain their own key
  RulesSet joinedSet;
  std::map<std::string, std::string> firstFiles;  // first file of each table, by the table's name without the extension
  for (const auto& [name, fragments] : tables) {
    try {
      const std::string& path = fragments.front().first;
      // Tables are compared without their extension, so "Sites.csv" and "Sites.json" collide. The
      // first in sorted order keeps the name, here the CSV file, even if joining it fails
      // afterwards.
      const auto [first, isNew] = firstFiles.emplace(name.substr(0, name.rfind('.')), path);
      if (!isNew) throw std::runtime_error(fmt::format("{}: {} fills the same table", path, first->second));
      // The right side is evaluated first, so a failing Join leaves no empty entry in `files`.
      joinedSet.files[name] = Join(ExtensionOf(name), fragments, hasIds);
    } catch (const std::exception& error) {
      joinedSet.errors.push_back(error.what());
    }
  }
  return joinedSet;
}

}  // namespace standins
