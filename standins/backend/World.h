#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/rules/world/SectorData.h"
#include "standins/backend/Call.h"
#include "standins/backend/Continent.h"

namespace standins {

struct ComputerPlayer;

// A map with everything on it: the continent where all players meet, or the private island of a new player. Records are
// immutable: Put replaces a record with a changed copy, saves it, and sends it to the players who watch its sector.
class World {
 public:
  using Entity = std::shared_ptr<WorldShared::EntityData>;
  using Object = std::shared_ptr<WorldShared::ObjectData>;
  using Sectors = std::set<std::int32_t>;  // indexes of sectors

  static constexpr const char* kContinent = "c1";  // cid of the continent

  // Returns the world where the player is, with its clock set to the time of the call. The default is the player of the
  // call; null means the continent.
  static World& Of(Call& call) { return Of(call, call.player); }
  static World& Of(Call& call, const engine::Json& player);
  static World& OfContinent(Call& call) { return Of(call, {}); }  // the continent, wherever the player is
  static bool IsOnIsland(const engine::Json& player);
  // Whether the player has yet to choose a side, or is on the tutorial's island.
  static bool IsNewcomer(const engine::Json& player);
  static void LeaveIsland(Call& call);  // deletes the player's island; the player then has no base on any map

  explicit World(std::string cid) : cid_(std::move(cid)) {}
  void Load(Call& call);  // reloads everything except the list of who watches which sector

  const std::string& Cid() const { return cid_; }
  std::string_view MapId() const;  // id by which clients request the map

  engine::Json properties;
  engine::Bytes hexTypes, hexTiers;                    // compressed, as clients receive them
  std::map<std::string, std::vector<HexPos>> patrols;  // route of each patrolling army, by eid

  const WorldShared::ContinentContext& Context() const { return *context_; }
  // Returns null if there is no such entity.
  Entity FindEntity(std::string_view eid) const { return context_->continent().TryGetEntity(eid); }
  // Returns null if there is no such object.
  Object FindObject(std::string_view oid) const { return context_->continent().TryGetObjectData(oid); }
  // Whether a base at this position would be too close to an object or outpost of the map files. Their positions stay
  // reserved while they are gone.
  bool IsReserved(HexPos pos) const;

  void Put(Call& call, WorldShared::EntityData entity);
  void Put(Call& call, const WorldShared::ObjectData& object);
  void Remove(Call& call, const Entity& entity);
  void Remove(Call& call, const Object& object);
  // Sends the entity there, at the speed that the rules allow.
  void March(Call& call, WorldShared::EntityData entity, HexPos to);

  WorldShared::SectorData Sector(std::int32_t index) const;
  void Watch(std::int64_t uid, std::int32_t sector) { watched_[uid].insert(sector); }
  void StopWatching(std::int64_t uid) { watched_.erase(uid); }
  // Whether a connected player watches a sector of the entity's path.
  bool IsWatched(const Call& call, const WorldShared::EntityData& entity) const;

 private:
  // Returns the name under which a part of this world is saved.
  std::string StatePartName(std::string_view kind, std::string_view id = {}) const;
  void AddObjects(const engine::Json& objects);
  void AddAllianceHome(HexPos pos);
  void AddOutpost(const engine::Json& outpost);
  void AddNeighbor(Call& call, const ComputerPlayer& computerPlayer, const engine::Json& neighbor);
  void ApplySavedChanges(Call& call);
  void ApplySavedEntity(const engine::Json& saved, std::string_view eid);
  void AddPlayerEntity(const Entity& entity);
  Sectors SectorsOf(const WorldShared::EntityData& entity) const;  // returns all sectors that the entity's path crosses
  std::int32_t SectorIndexAt(HexPos pos) const;
  void NotifyWatchers(Call& call, const Sectors& present, const Sectors& past);

  const std::string cid_;
  // Positions of the objects and outposts in the map files, each with the distance within which no base can be.
  std::vector<std::pair<HexPos, int>> reservedHexes_;
  std::unique_ptr<MapContext> context_;             // the map with everything on it, as the rules need it
  std::set<std::string> eidsInMapFiles_;            // entities that come from the map files
  std::map<std::int32_t, std::int64_t> changedAt_;  // time of the last change, by sector
  std::map<std::int64_t, Sectors> watched_;         // watched sectors, by the player's uid
};

}  // namespace standins
