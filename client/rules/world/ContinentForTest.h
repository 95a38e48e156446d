#pragma once

#include <algorithm>
#include <cctype>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "client/rules/data/DataForTest.h"
#include "client/rules/world/ContinentFacade.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

namespace WorldShared {

// A continent of 16 x 16 hexes for tests, which set its clock and add what they need:
//
//   const DataForTest data{{"global_values.json", R"({"MinLvToAtk": 4})"}};  // what the tested rules read
//   ContinentForTest world("..#\n"                              // rock among plains, in the southwest corner
//                          ".j.\n");
//   EntityData& base = world.AddBase({3, 4}, world.enemy);
//   EntityData& army = world.AddArmy({0, 0}, world.me, "scout");
//   world.March(army, {3, 4}, 60);                              // a march of one minute
//   world.now += 30'000;
//   EXPECT_FLOAT_EQ(MovementUtils::GetSecondsRemaining(world, army), 30);
//
// References to records stay valid. Change their fields as you like, but use MoveTo and March to change positions.
class ContinentForTest : public ContinentContext, private IClock {
 public:
  struct Player {
    std::int64_t uid;
    std::int64_t aid;
    EntityFaction faction;
  };
  static constexpr Player me{100, 10, EntityFaction::Tehlani};
  static constexpr Player ally{101, 10, EntityFaction::Tehlani};
  static constexpr Player loner{102, 0, EntityFaction::Tehlani};  // without an alliance
  static constexpr Player enemy{200, 20, EntityFaction::Kovant};
  static constexpr Player computer{1, 0, EntityFaction::Neutral};

  // `ground` and `tiers` are drawings of the southwest corner, with a line for each row, the northernmost first.
  // Ground: '.' is plains, 'j' jungle, '#' rock, '~' river, '_' void. Tiers are digits. The rest of the continent is
  // plains of tier 1.
  explicit ContinentForTest(std::string_view ground = {}, std::string_view tiers = {}, std::int32_t width = 16)
      : caches(std::make_shared<HexTypeMap>(ParseDrawing(ground, 3, ParseGround)),
               std::make_shared<TierMap>(ParseDrawing(tiers, 1, ParseTier)), nullptr,
               std::make_unique<DictionaryEntityMap>(), std::make_unique<DictionaryObjectMap>()),
        facade_(*this, "continent", MakeContinentData(width), caches) {}

  std::int64_t now = 1'600'000'000'000;  // in milliseconds

  // Adds an entity. Its id is its type and a running number, such as "army2".
  EntityData& Add(EntityType type, HexPos pos, const Player& owner = me, std::string configId = {}) {
    const std::string eid = NewId(engine::EnumName(type));
    const auto entity = std::make_shared<EntityData>(type, "continent", owner.uid, eid, owner.faction,
                                                     EntityPosData(pos, pos, now, now), 1);
    entity->aid = owner.aid;
    entity->configId = std::move(configId);
    caches.entityLookup.Add(entity);
    caches.entityMap->Update(entity);
    return *entity;
  }
  EntityData& AddBase(HexPos pos, const Player& owner = me) { return Add(EntityType::Base, pos, owner); }
  EntityData& AddArmy(HexPos pos, const Player& owner = me, std::string commanderId = {}) {
    return Add(EntityType::Army, pos, owner, std::move(commanderId));
  }

  ObjectData& Add(ObjectType type, HexPos pos, std::string configId) {
    const auto object =
        std::make_shared<ObjectData>(type, "continent", NewId(engine::EnumName(type)), std::move(configId), pos);
    object->tier = 1;
    caches.objectLookup.Add(object);
    caches.objectMap->Add(object);
    return *object;
  }

  // Makes the entity lead or host a group of these armies.
  GroupData& AddGroup(EntityData& leader, std::initializer_list<const EntityData*> armies,
                      GroupState state = GroupState::Waiting) {
    GroupData& group = leader.groupData.emplace(state, now, 5);
    for (const EntityData* army : armies) {
      group.participants.emplace_back(army->eid, army->uid, now, ParticipantState::Waiting);
    }
    return group;
  }

  void MoveTo(EntityData& entity, HexPos pos) { Move(entity, {pos, pos, now, now}); }
  void March(EntityData& entity, HexPos to, float seconds) {
    Move(entity, {entity.pos.next, to, now, now + static_cast<std::int64_t>(seconds * 1000)});
  }
  // Removes and destroys the entity.
  void Remove(EntityData& entity) {
    caches.entityMap->Remove(entity);
    caches.entityLookup.Remove(entity);
  }

  const ContinentFacade& continent() const override { return facade_; }
  const IClock& clock() const override { return *this; }
  bool IsInCombat(EntityData& entity) const override { return !entity.combatId.empty(); }

  ContinentCacheCollection caches;

 private:
  static std::int32_t ParseGround(char character) {
    constexpr std::string_view kGroundCharacters = "_?~.j#";  // in the order of eHexType
    const std::size_t type = kGroundCharacters.find(character);
    EXPECT_NE(type, kGroundCharacters.npos) << "no kind of ground has the character " << character;
    return static_cast<std::int32_t>(type);
  }
  static std::int32_t ParseTier(char digit) { return digit - '0'; }

  static HexGrid<std::int32_t> ParseDrawing(std::string_view drawing, std::int32_t defaultValue,
                                            std::int32_t (*valueOf)(char)) {
    HexGrid<std::int32_t> grid(16, 16);
    for (std::int32_t r = 0; r < 16; ++r) std::fill_n(grid.Row(r), 16, defaultValue);
    std::int32_t row = static_cast<std::int32_t>(std::ranges::count(drawing, '\n'));
    if (!drawing.ends_with('\n')) ++row;
    std::int32_t column = 0;
    for (const char character : drawing) {
      if (character == '\n') {
        --row;
        column = 0;
      } else {
        grid.At(column++, row - 1) = valueOf(character);
      }
    }
    return grid;
  }

  static ContinentData MakeContinentData(std::int32_t width) {
    ContinentData data;
    data.properties.width = data.properties.height = width;
    data.properties.sectorWidth = data.properties.sectorHeight = 8;
    return data;
  }

  std::string NewId(std::string_view kind) { return engine::ToLower(kind) + std::to_string(++count_); }

  void Move(EntityData& entity, const EntityPosData& pos) {
    entity.pos = pos;
    caches.entityMap->Update(caches.entityLookup.Get(entity.eid));
  }

  std::int64_t GetTime() const override { return now; }

  int count_ = 0;
  const ContinentFacade facade_;
};

}  // namespace WorldShared
