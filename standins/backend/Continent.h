#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/rules/world/Clock.h"
#include "client/rules/world/ContinentFacade.h"
#include "engine/assets/FileSet.h"
#include "engine/core/Json.h"

namespace standins {

// A map, as the files in content/text/standins/<cid>/ describe it.
struct Continent {
  engine::Json data;     // continent.json: its properties, and the objects on it
  std::string hexTypes;  // CSV with one number per hex; clients receive it compressed
  std::string hexTiers;
};
Continent ReadContinent(const engine::FileSet& content, std::string_view cid);  // throws if a file is invalid

// A map in the form that the rules of the world need, with the objects and entities on it.
class MapContext : public WorldShared::ContinentContext {
 public:
  MapContext(const Continent& continent, const std::string& cid);

  const WorldShared::ContinentFacade& continent() const override { return facade_; }
  const WorldShared::IClock& clock() const override { return clock_; }
  bool IsInCombat(WorldShared::EntityData& entity) const override;

  // Adds an object or entity, or replaces the one with the same id. Throws if it does not fit on the map.
  void Add(const std::shared_ptr<WorldShared::ObjectData>& object);
  void Add(const std::shared_ptr<WorldShared::EntityData>& entity);
  void Remove(std::shared_ptr<WorldShared::ObjectData> object);
  void Remove(std::shared_ptr<WorldShared::EntityData> entity);

  void SetTime(std::int64_t milliseconds) { clock_.now = milliseconds; }

 private:
  struct Clock : WorldShared::IClock {
    std::int64_t GetTime() const override { return now; }
    std::int64_t now = 0;
  };
  Clock clock_;
  const WorldShared::ContinentData data_;
  WorldShared::ContinentCacheCollection caches_;
  const WorldShared::ContinentFacade facade_;
};

HexPos ReadColumnAndRow(const engine::Json& pair);  // reads [column, row]

}  // namespace standins
