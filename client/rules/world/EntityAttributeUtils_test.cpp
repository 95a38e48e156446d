/*
 * Checks how entity attributes combine, match actions, expire and get removed. Each test fills the
 * fixture's entity with attributes and passes it to static functions, which read or change its
 * attribute list directly. Time comes from the fixture's world, so a test expires attributes by
 * advancing `world.now`. Reading through the world can therefore shrink the list, while the
 * ContainsType overload without a world ignores the clock.
 */
#include "client/rules/world/EntityAttributeUtils.h"

#include <gmock/gmock.h>

#include "client/rules/world/ContinentForTest.h"

using testing::ElementsAre;

namespace WorldShared {
namespace {

using Utils = EntityAttributeUtils;

struct EntityAttributesTest : testing::Test {
  // The stack type is fixed to Add, so tests of percentages build their attributes themselves.
  void Add(std::string type, double data, std::int64_t expireTS = 0, std::vector<std::string> tags = {},
           std::string source = {}) {
    Utils::AddAttribute(entity, {std::move(type), data, expireTS, StackType::Add, std::move(tags), std::move(source)});
  }
  // GetModifiedValue edits the local copy of `value` by reference; its bool result is dropped
  // here.
  double Modified(double value, std::string_view type, const std::vector<std::string>& actionTags = {}) {
    Utils::GetModifiedValue(world, entity, type, value, actionTags);
    return value;
  }

  ContinentForTest world;
  EntityData entity;
};

TEST_F(EntityAttributesTest, ApplyPercentagesToOriginalValue) {
  Add("speed", 5);
  for (const double percent : {10, 20}) {
    Utils::AddAttribute(entity, {"speed", percent, 0, StackType::Percent, {}, {}});
  }
  double value = 100;
  // Both percentages are taken of the original 100, not of 105 or of each other's result: 100 + 5
  // + 10 + 20 = 135.
  EXPECT_TRUE(Utils::GetModifiedValue(world, entity, "speed", value));
  EXPECT_EQ(value, 135);
  EXPECT_FALSE(Utils::GetModifiedValue(world, entity, "skill", value));
  EXPECT_EQ(value, 135);
  EXPECT_EQ(Utils::GetValueAsInt(world, entity, "speed"), 5);
}

TEST_F(EntityAttributesTest, RoundHalvesToEven) {
  Add("a", 2.5);
  Add("b", 3.5);
  Add("c", 1e12);
  EXPECT_EQ(Utils::GetValueAsInt(world, entity, "a"), 2);
  EXPECT_EQ(Utils::GetValueAsInt(world, entity, "b"), 4);
  // A value beyond the 32-bit range is clamped to the limit instead of wrapping around.
  EXPECT_EQ(Utils::GetValueAsInt(world, entity, "c"), std::numeric_limits<std::int32_t>::max());
}

TEST_F(EntityAttributesTest, ApplyToActionsThatHaveAllTheirTags) {
  using Tags = std::vector<std::string>;
  // With an empty `required`, a side without tags matches whatever the other side has; otherwise
  // the action needs all of the attribute's own tags, in any order and with the same case. A
  // non-empty `required` must be among the attribute's own tags: the second case fails although
  // the action has "a".
  const struct {
    Tags own, action;
    std::string_view required;
    bool match;
  } cases[] = {
      {{}, {"a"}, "", true},
      {{}, {"a"}, "a", false},
      {{"a", "b"}, {"b", "a", "c"}, "", true},
      {{"a", "b"}, {"a"}, "", false},
      {{"a", "b"}, {}, "", true},
      {{"a"}, {"A"}, "", false},
      {{"a"}, {"a"}, "b", false},
      {{"a", "b"}, {"a", "b"}, "b", true},
  };
  for (const auto& [own, action, required, match] : cases) {
    EXPECT_EQ(Utils::DoTagsMatch(own, action, required), match)
        << testing::PrintToString(own) << " for " << testing::PrintToString(action) << " requiring " << required;
  }
  Add("speed", 1, 0, {"scout"});
  Add("speed", 2, 0, {"guard"});
  EXPECT_EQ(Modified(0, "speed", {"scout", "wood"}), 1);
  // GetValues does not filter by tags, so it also returns the 2 that did not apply to the scout
  // action.
  EXPECT_THAT(Utils::GetValues(world, entity, "speed"), ElementsAre(1, 2));
}

TEST_F(EntityAttributesTest, AreRemovedWhenReadAfterExpiry) {
  Add("shield", 1, world.now + 10);
  world.now += 9;
  EXPECT_TRUE(Utils::ContainsType(world, entity, "shield"));
  // The expiry time itself counts as expired: the attribute is present after 9 ms and gone after
  // 10.
  world.now += 1;
  EXPECT_TRUE(Utils::ContainsType(entity, "shield"));
  Add("level", 7);
  EXPECT_FALSE(Utils::ContainsType(world, entity, "shield"));
  EXPECT_EQ(entity.attributes.size(), 1u);
  EXPECT_TRUE(Utils::ContainsType(world, entity, "level"));
}

TEST_F(EntityAttributesTest, ReportTimeUntilLastExpiry) {
  std::int64_t left = 42;
  EXPECT_FALSE(Utils::GetRemainingTime(world, entity, "buff", 1.0, left));
  EXPECT_EQ(left, 42);  // unchanged, because there is no attribute
  Add("buff", 1, world.now + 500);
  Add("buff", 2, world.now + 300);
  Add("buff", 3);
  Add("mark", 1);
  // The longest remaining time wins, so "buff" gives 500 rather than 300. An attribute that never
  // expires has expireTS 0, which gives 0 - now; it counts as lasting when looked up by value, but
  // not by type alone. Without a matching value the result is -1 - now.
  const struct {
    std::string_view type;
    std::optional<double> data;
    bool lasts;
    std::int64_t left;
  } cases[] = {
      {"buff", {}, true, 500},       {"buff", 2, true, 300},
      {"buff", 3, true, -world.now}, {"buff", 4, false, -1 - world.now},
      {"none", {}, false, 0},        {"mark", {}, false, -world.now},
  };
  for (const auto& [type, data, lasts, expected] : cases) {
    const bool isLasting = data ? Utils::GetRemainingTime(world, entity, type, *data, left)
                                : Utils::GetRemainingTime(world, entity, type, left);
    EXPECT_EQ(isLasting, lasts) << type << data.value_or(0);
    EXPECT_EQ(left, expected) << type << data.value_or(0);
  }
}

TEST_F(EntityAttributesTest, AreListedBySourceAndByType) {
  Add("bth", 0, 0, {}, "tower1");
  Add("bth", 5, 0, {}, "tower2");
  Add("bth", 9);
  Add("bth", 6, 0, {}, "tower2");
  Add("power", 3, 0, {"wood"}, "tower1");
  const auto bySource = Utils::GetValuesSourceLookup(world, entity, "bth");
  EXPECT_EQ(bySource.size(), 2u);
  // A source has one value in the lookup: 6 for "tower2", not the sum 11.
  EXPECT_EQ(bySource.At("tower2"), 6);
  EXPECT_EQ(Utils::GetBySource(world, entity, "tower1").size(), 2u);
  const auto byType = Utils::GetValuesTypeLookup(world, entity, {}, "wood");
  EXPECT_EQ(byType.size(), 1u);
  EXPECT_EQ(byType.At("power"), 3);
}

TEST_F(EntityAttributesTest, AreRemovedByTypeValueOrSource) {
  Add("a", 1, 0, {}, "x");
  Add("a", 2, 0, {}, "y");
  Add("b", 2, 0, {}, "y");
  EXPECT_FALSE(Utils::RemoveByTypeAndData(entity, "a", 3));
  EXPECT_TRUE(Utils::RemoveByTypeAndData(entity, "a", 1));
  // Removes across types: both the remaining "a" and "b" came from "y", so nothing of type "a" is
  // left for the next call.
  EXPECT_TRUE(Utils::RemoveBySource(entity, "y"));
  EXPECT_FALSE(Utils::RemoveByType(entity, "a"));
  EXPECT_TRUE(entity.attributes.empty());
  // UpdateAttribute replaces the value of the same type, where AddAttribute would have left three
  // entries.
  for (const double value : {1, 2, 3}) Utils::UpdateAttribute(entity, {"a", value, 0, StackType::Add, {}, {}});
  EXPECT_THAT(Utils::GetValues(world, entity, "a"), ElementsAre(3));
}

}  // namespace
}  // namespace WorldShared
