/*
 * Defines the requests for searching the continent and the two responses that carry positions or
 * lists of results. The types hold data only and do no searching. Each struct names its fields in
 * a static `describe`, which hands them to `Fields` for whatever visitor is passed in. A new field
 * has to be added there as well, or visitors won't see it. The order in `describe` is separate
 * from the order of declaration, and the two differ in FindNPCCommanderCommand and
 * FindStealableCommand.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"
#include "client/rules/world/Request.h"

// Commands that search the continent.
namespace WorldShared {

// The values count up from 0 (HarvestWithItem) to 11 (RallyHarvestWithItem). Inserting one in the
// middle renumbers those after it, which matters wherever the number itself is stored or sent.
enum class FindType {
  HarvestWithItem,
  PatrolWithItem,
  Harvestable,
  SoloHarvestSteal,
  RallyHarvestSteal,
  OutpostByLevel,
  OutpostByCommander,
  HarvestableType,
  RallyHarvestableType,
  PatrolByCommander,
  BaseSteal,
  RallyHarvestWithItem
};
// Count must stay last: it equals the number of real kinds, now 6, and is no kind itself.
enum class SearchResultType { Harvestable, Patrol, PlayerHarvesting, PlayerBase, Outpost, RallyHarvestable, Count };

struct WorldSearchResult {
  // Starts as Harvestable, the enumerator with value 0, so a result whose type was never set looks
  // like a harvestable.
  SearchResultType targetType{};
  HexPos hexPos;
  std::shared_ptr<EntityData> entityData;  // null if an object was found
  std::shared_ptr<ObjectData> objectData;

  static void describe(auto& type) {
    Fields<&WorldSearchResult::targetType, &WorldSearchResult::hexPos, &WorldSearchResult::entityData,
           &WorldSearchResult::objectData>(type);
  }
};

// The numeric filters start at -1 and the optional ones empty, so a filter left alone differs from
// one set to 0 or to an empty string. The struct is an aggregate, so callers can name just the
// fields they need and the others keep these defaults.
struct FindObjectCommand {
  std::int64_t uid = 0;
  HexPos searchPos = HexPos::Invalid;
  std::vector<ObjectType> objectTypes = {};
  std::optional<std::string> faction = {};
  bool isRally = false;
  std::optional<std::string> configId = {};
  std::int32_t minTier = -1;
  std::int32_t maxTier = -1;
  std::int32_t minQuality = -1;
  // A float here, while the `combatPower` of the other commands is an integer.
  float armyPower = -1;
  std::int32_t level = -1;
  std::optional<std::string> harvestableType = {};

  static void describe(auto& type) {
    Fields<&FindObjectCommand::uid, &FindObjectCommand::searchPos, &FindObjectCommand::objectTypes,
           &FindObjectCommand::faction, &FindObjectCommand::isRally, &FindObjectCommand::configId,
           &FindObjectCommand::minTier, &FindObjectCommand::maxTier, &FindObjectCommand::minQuality,
           &FindObjectCommand::armyPower, &FindObjectCommand::level, &FindObjectCommand::harvestableType>(type);
  }
};

struct FindAttackableCommand {
  std::int64_t uid = 0;
  // Being optional, it can tell a missing id from an empty one.
  std::optional<std::string> harvestableId;
  std::int32_t combatPower = 0;
  std::int64_t aid = 0;
  // The braces set the enumerator with value 0; without them the field could be left
  // uninitialized.
  EntityFaction faction{};

  static void describe(auto& type) {
    Fields<&FindAttackableCommand::uid, &FindAttackableCommand::harvestableId, &FindAttackableCommand::combatPower,
           &FindAttackableCommand::aid, &FindAttackableCommand::faction>(type);
  }
};

struct FindEntityCommand {
  std::int64_t uid = 0;
  bool isNPC = false;
  // Invalid marks a missing position, since {0, 0} is a real hex.
  HexPos searchPos = HexPos::Invalid;
  std::vector<EntityType> entityTypes;

  static void describe(auto& type) {
    Fields<&FindEntityCommand::uid, &FindEntityCommand::isNPC, &FindEntityCommand::searchPos,
           &FindEntityCommand::entityTypes>(type);
  }
};

struct FindHarvestableCommand {
  std::int64_t uid = 0;
  std::optional<std::string> harvestableId;

  static void describe(auto& type) {
    Fields<&FindHarvestableCommand::uid, &FindHarvestableCommand::harvestableId>(type);
  }
};

struct FindHarvestableTypeCommand {
  std::int64_t uid = 0;
  std::optional<std::string> harvestableType;
  bool isRally = false;

  static void describe(auto& type) {
    Fields<&FindHarvestableTypeCommand::uid, &FindHarvestableTypeCommand::harvestableType,
           &FindHarvestableTypeCommand::isRally>(type);
  }
};

struct FindHarvestableAtTierCommand {
  std::int64_t uid = 0;
  std::optional<std::string> harvestableId;
  // Starts at 0, unlike the tiers of FindObjectCommand, so a tier that was never set can't be told
  // from tier 0.
  std::int32_t tier = 0;
  // A number, although the name reads like a yes-or-no question.
  std::int32_t spawnIfOutsideRadius = 0;

  static void describe(auto& type) {
    Fields<&FindHarvestableAtTierCommand::uid, &FindHarvestableAtTierCommand::harvestableId,
           &FindHarvestableAtTierCommand::tier, &FindHarvestableAtTierCommand::spawnIfOutsideRadius>(type);
  }
};

// All three fields are 64-bit ids, so the compiler won't notice if two are swapped. Naming them
// when filling the command avoids that.
struct FindHexNearAllianceLeaderCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::int64_t aleader = 0;  // user id of the alliance's leader

  static void describe(auto& type) {
    Fields<&FindHexNearAllianceLeaderCommand::uid, &FindHexNearAllianceLeaderCommand::aid,
           &FindHexNearAllianceLeaderCommand::aleader>(type);
  }
};

struct FindItemCommand {
  std::int64_t uid = 0;
  // Starts as HarvestWithItem, the first FindType, so callers that want another kind of search
  // must set it.
  FindType type{};
  std::optional<std::string> itemId;
  std::int32_t combatPower = 0;

  static void describe(auto& type) {
    Fields<&FindItemCommand::uid, &FindItemCommand::type, &FindItemCommand::itemId, &FindItemCommand::combatPower>(
        type);
  }
};

struct FindNPCCommanderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;
  std::int32_t combatPower = 0;

  static void describe(auto& type) {
    // Lists `combatPower` before `commanderId`, the reverse of the declaration.
    Fields<&FindNPCCommanderCommand::uid, &FindNPCCommanderCommand::combatPower, &FindNPCCommanderCommand::commanderId>(
        type);
  }
};

struct FindOutpostCommanderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;

  static void describe(auto& type) {
    Fields<&FindOutpostCommanderCommand::uid, &FindOutpostCommanderCommand::commanderId>(type);
  }
};

struct FindOutpostOfLevelCommand {
  std::int64_t uid = 0;
  // Starts at 0, while the level in FindObjectCommand starts at -1.
  std::int32_t level = 0;

  static void describe(auto& type) { Fields<&FindOutpostOfLevelCommand::uid, &FindOutpostOfLevelCommand::level>(type); }
};

struct FindStealableCommand {
  std::int64_t uid = 0;
  std::optional<std::string> itemId;
  std::int32_t combatPower = 0;
  std::int64_t aid = 0;
  bool isRally = false;
  EntityFaction faction{};

  static void describe(auto& type) {
    // This order differs from the declaration: `itemId` comes after `aid`, and `faction` before
    // `isRally`.
    Fields<&FindStealableCommand::uid, &FindStealableCommand::combatPower, &FindStealableCommand::aid,
           &FindStealableCommand::itemId, &FindStealableCommand::faction, &FindStealableCommand::isRally>(type);
  }
};

struct FindTargetsCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::optional<std::string> itemId;
  // 64 bits wide, while the other commands use 32 for it. Copying the value into one of those can
  // lose the upper bits.
  std::int64_t combatPower = 0;

  static void describe(auto& type) {
    Fields<&FindTargetsCommand::uid, &FindTargetsCommand::aid, &FindTargetsCommand::itemId,
           &FindTargetsCommand::combatPower>(type);
  }
};

struct FindAllCombatsCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::int32_t combatPower = 0;

  static void describe(auto& type) {
    Fields<&FindAllCombatsCommand::uid, &FindAllCombatsCommand::aid, &FindAllCombatsCommand::combatPower>(type);
  }
};

struct FindObjectResponse : Response {
  HexPos pos;  // HexPos::Invalid if nothing was found

  // Declared because the constructor below would otherwise suppress it. It leaves `pos` at the
  // default of HexPos, so pass HexPos::Invalid explicitly to report that nothing was found.
  FindObjectResponse() = default;
  // Explicit, so a bare HexPos doesn't turn into a response by accident.
  explicit FindObjectResponse(HexPos pos) : pos(pos) {}

  static void describe(auto& type) { Fields<&FindObjectResponse::pos>(type); }
};

struct FindTargetsResponse : Response {
  std::vector<WorldSearchResult> searchResults;

  FindTargetsResponse() = default;
  // Takes the list by value and moves it into place, so a caller that moves its vector in avoids
  // copying the results.
  explicit FindTargetsResponse(std::vector<WorldSearchResult> searchResults)
      : searchResults(std::move(searchResults)) {}

  static void describe(auto& type) { Fields<&FindTargetsResponse::searchResults>(type); }
};

}  // namespace WorldShared
