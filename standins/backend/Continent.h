#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/rules/world/ContinentFacade.h"
#include "engine/assets/FileSet.h"
#include "engine/core/Json.h"

namespace standins {

// A continent as the folder content/text/standins/<cid>/ draws it.
struct Continent {
  engine::Json data;     // continent.json: its properties, and what stands on it
  std::string hexTypes;  // a number for each hex, as clients read them once they have unpacked them
  std::string hexTiers;
};
Continent ReadContinent(const engine::FileSet& content, std::string_view cid);  // throws where something is wrong

// The same ground for the rules of the world, with what stands and marches on it.
class Ground : public WorldShared::ContinentContext {
 public:
  Ground(const Continent& drawn, const std::string& cid);

  const WorldShared::ContinentFacade& continent() const override { return facade_; }
  const WorldShared::IClock& clock() const override { return clock_; }
  bool IsInCombat(WorldShared::EntityData& entity) const override;

  // In place of what has the same id. What does not fit on the map throws.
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

HexPos ReadPlace(const engine::Json& pair);  // [column, row]

}  // namespace standins
