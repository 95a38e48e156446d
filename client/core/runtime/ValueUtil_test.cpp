#include "client/core/runtime/ValueUtil.h"

#include <gmock/gmock.h>

#include "client/core/runtime/Symbols.h"

namespace Hux {
namespace {

using engine::Color;
using engine::ReadJson;
using testing::ElementsAre;

TEST(ValueUtil, ReadsValuesFromTexts) {
  EXPECT_EQ(Util::GetEnumValueFromString<Language>("gerMAN"), Language::German);
  EXPECT_EQ(Util::GetEnumValueFromString<Language>(" 5"), Language::Spanish);
  EXPECT_EQ(Util::GetEnumValueFromString<Language>("Elvish"), Language::Unknown);
  EXPECT_EQ(Util::GetEnumValues<Language>().front(), Language::Unknown);

  const Color blue{0, 0, 1, 1};
  EXPECT_EQ(Util::ColourFromString("rgba(255, 0,510,0.5)", blue), (Color{1, 0, 2, 0.5f}));
  for (const char* broken :
       {"", "rgba(", "rgba()", "rgba(1,2,3)", "rgba(1,2,3,4,5)", "rgba(1,2,3,4", "rgba(1.5,2,3,4)"}) {
    EXPECT_EQ(Util::ColourFromString(broken, blue), blue) << broken;
  }
  const engine::Json mixed = ReadJson(R"([1, "2", "x", null, 3.5, " -4 ", true, 5000000000])").value;
  EXPECT_THAT(Util::GetIntArray(mixed), ElementsAre(1, 2, -4));
  EXPECT_THAT(Util::GetFloatArray(mixed), ElementsAre(1, 2, 3.5f, -4, 5e9f));
}

TEST(ValueUtil, RoundsToTheNearest) {
  const struct {
    int value, digits, rounded;
  } cases[] = {{12345, 2, 12000}, {-12345, 2, -12000}, {5651, 2, 5700},   {29012, 3, 29000},           {999, 3, 999},
               {999, 2, 1000},    {0, 5, 0},           {12500, 2, 12000}, {2147483647, 2, 2100000000}, {7, 0, 10},
               {7, 20, 7}};
  for (const auto& [value, digits, rounded] : cases) {
    EXPECT_EQ(Util::RoundToSignificantDigits(value, digits), rounded) << value << " to " << digits;
  }
  const auto yearOf = [](double seconds) {
    const auto day = std::chrono::floor<std::chrono::days>(Util::UnixTimeStampToDateTime(seconds));
    return static_cast<int>(std::chrono::year_month_day(day).year());
  };
  EXPECT_EQ(yearOf(1.7e9), 2023);
  EXPECT_GE(yearOf(1.7e12), 9999) << "milliseconds passed as seconds must be capped at the year 9999";
  EXPECT_TRUE(Util::FloatEquals(1, 1.5f, 0.5f));
  EXPECT_FALSE(Util::FloatEquals(1, 1.6f, 0.5f));
}

TEST(ValueUtil, GroupsLists) {
  EXPECT_THAT(Util::GroupJoin({"a", "b", "c", "d", "e"}, 2), ElementsAre("a,b", "c,d", "e"));
  EXPECT_TRUE(Util::GroupJoin({}, 2).empty());
  EXPECT_EQ(Util::FromList(ReadJson(R"(["a", 1, 7, "b"])").value).ToText(), R"({"a":1,"7":"b"})");
  for (const char* broken : {R"(["a", 1, "b"])", R"(["a", 1, "a", 2])"}) {
    EXPECT_THROW(Util::FromList(ReadJson(broken).value), std::invalid_argument);
  }
}

TEST(ValueUtil, ConvertsPointsToWorldSpaceAndBack) {
  const engine::Quaternion right = engine::LookRotation({1, 0, 0});
  const engine::Vector3 start(10, 0, 0), scale(1, 2, 3), local(1, 1, 1);
  const engine::Vector3 world = Util::TransformPoint(right, start, local, scale);
  EXPECT_TRUE(engine::Near(world, {13, 2, -1}));
  EXPECT_TRUE(engine::Near(Util::InverseTransformPoint(right, start, world, scale), local));
}

}  // namespace
}  // namespace Hux
