/*
 * Reads a map that is drawn as text and keeps it in the form that the rules of the world work
 * with. ReadContinent turns each drawing into CSV, with one number per hex, and checks it against
 * the size in continent.json. MapContext parses that CSV into its caches and then tracks what
 * stands on the map. Objects and entities are each held twice, by position and by id, so every
 * change has to reach both.
 */
#include "standins/backend/Continent.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HexType.h"
#include "client/rules/world/HexUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"

namespace standins {
namespace {

using WorldShared::ContinentData;
using WorldShared::eHexType;
using WorldShared::EntityData;
using WorldShared::HexUtils;
using WorldShared::ObjectData;

// Returns the type of hex for which a character in hexes.txt stands; -1 if it is unknown.
int HexTypeOf(char character) {
  switch (character) {
    case '.': return static_cast<int>(eHexType::Void);
    case '~': return static_cast<int>(eHexType::River);
    case 'p': return static_cast<int>(eHexType::Plains);
    case 'j': return static_cast<int>(eHexType::Jungle_S);
    case 'm': return static_cast<int>(eHexType::Mountain_M_Up);
    default: break;
  }
  // The digits count up from the first landmark: '1' is POI_Min and '3' is POI_Min + 2. '0' is not
  // a landmark.
  const bool isLandmark = character >= '1' && character <= '9';
  return isLandmark ? static_cast<int>(eHexType::POI_Min) + character - '1' : -1;
}

// '7' is tier 7. As with hex types, -1 makes ReadDrawing refuse the file.
int TierOf(char character) {
  return engine::IsAsciiDigit(static_cast<unsigned char>(character)) ? character - '0' : -1;
}

// Converts a drawing to CSV, with `numberOf` translating each letter. With a width of 3 and a
// height of 2, the lines "1 2 3" and " 4 5 6" become an empty line, "1,2,3" and "4,5,6".
std::string ReadDrawing(const std::string& drawing, const engine::Json& properties, int (*numberOf)(char)) {
  std::string numbers;
  std::int64_t rows = 0;
  for (const std::string_view line : engine::Split(drawing, '\n')) {
    std::int64_t columns = 0;
    for (const char character : line) {
      // Spaces only shape the drawing, for example to shift every other row; they do not count as
      // columns.
      if (character == ' ') continue;
      const int number = numberOf(character);
      if (number < 0) throw std::runtime_error(fmt::format("line {}: unknown letter \"{}\"", rows + 1, character));
      if (columns > 0) numbers += ',';
      numbers += std::to_string(number);
      ++columns;
    }
    // An empty line has 0 columns, so it is an error too unless the width is 0.
    if (columns != properties["width"].Integer()) {
      throw std::runtime_error(fmt::format("line {}: {} hexes do not match the width", rows + 1, columns));
    }
    numbers += '\n';
    ++rows;
  }
  if (rows != properties["height"].Integer())
    throw std::runtime_error(fmt::format("{} lines do not match the height", rows));
  // Clients expect a square map, so empty lines fill up the north.
  const std::int64_t missingRows = std::max<std::int64_t>(properties["width"].Integer() - rows, 0);
  // The height was compared before this, so it counts only the drawn rows. A map with more rows
  // than columns gets no extra lines.
  return std::string(static_cast<std::size_t>(missingRows), '\n') + numbers;
}

// `data_` is const and has to be complete when it is initialized, hence a function that fills it.
ContinentData MakeData(const Continent& continent, const std::string& cid) {
  ContinentData data;
  data.cid = cid;
  data.properties =
      engine::ReadRecord<WorldShared::ContinentProperties>(continent.data["properties"], "continent.json");
  return data;
}

}  // namespace

Continent ReadContinent(const engine::FileSet& content, std::string_view cid) {
  const auto read = [&](std::string_view name, auto make) {
    const std::string file = fmt::format("text/standins/{}/{}", cid, name);
    try {
      return make(std::string(engine::AsText(content.Read(file))));
    } catch (const std::exception& error) {
      throw std::runtime_error(file + ": " + error.what());
    }
  };
  Continent continent;
  // Has to be read before the drawings, which take their width and height from it.
  continent.data = read("continent.json", [](const std::string& text) {
    const engine::ParsedJson json = engine::ReadJson(text);
    if (!json.error.empty()) throw std::runtime_error(json.error);
    return json.value;
  });
  const auto drawing = [&](int (*numberOf)(char)) {
    // `numberOf` is copied because the outer lambda has returned by the time this one runs.
    return [&, numberOf](const std::string& text) { return ReadDrawing(text, continent.data["properties"], numberOf); };
  };
  continent.hexTypes = read("hexes.txt", drawing(HexTypeOf));
  continent.hexTiers = read("tiers.txt", drawing(TierOf));
  return continent;
}

// Members are initialized in the order of their declaration: the caches need the size from
// `data_`, and the facade needs both. Keep that order in the class.
MapContext::MapContext(const Continent& continent, const std::string& cid)
    : data_(MakeData(continent, cid)),
      caches_(std::make_shared<WorldShared::HexTypeMap>(HexUtils::ParseCSV(std::string_view(continent.hexTypes))),
              std::make_shared<WorldShared::TierMap>(HexUtils::ParseCSV(std::string_view(continent.hexTiers))),
              std::make_shared<WorldShared::SpawnTargetMap>(),
              std::make_unique<WorldShared::ArrayEntityMap>(data_.Width(), data_.Height()),
              std::make_unique<WorldShared::ArrayObjectMap>(data_.Width(), data_.Height())),
      facade_(*this, cid, data_, caches_) {}

bool MapContext::IsInCombat(EntityData& entity) const { return WorldShared::CombatUtils::IsInCombat(*this, entity); }

void MapContext::Add(const std::shared_ptr<ObjectData>& object) {
  // The previous object may stand elsewhere, so it leaves the map and the lookup before the new
  // one enters.
  if (const auto previous = caches_.objectLookup.Get(object->oid)) Remove(previous);
  caches_.objectMap->Add(object);
  caches_.objectLookup.Add(object);
}

void MapContext::Add(const std::shared_ptr<EntityData>& entity) {
  caches_.entityMap->Update(entity);
  // The lookup also receives the entity that it held under this id so far, which is null for a new
  // one.
  caches_.entityLookup.Update(entity, caches_.entityLookup.Get(entity->eid).get());
}

// Taken by value, so that the object stays alive for the second removal even if the caller passed
// a pointer that the first one drops.
void MapContext::Remove(const std::shared_ptr<ObjectData> object) {
  caches_.objectMap->Remove(*object);
  caches_.objectLookup.Remove(*object);
}

void MapContext::Remove(const std::shared_ptr<EntityData> entity) {
  caches_.entityMap->Remove(*entity);
  caches_.entityLookup.Remove(*entity);
}

// -1 is the fallback for a number that cannot be read, which lies outside any map.
HexPos ReadColumnAndRow(const engine::Json& pair) {
  return {static_cast<int>(pair[0].Integer(-1)), static_cast<int>(pair[1].Integer(-1))};
}

}  // namespace standins
