#include "client/core/text/Localizer.h"

#include <gmock/gmock.h>

#include <set>

#include "client/core/runtime/HubLink.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Culture.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/CsvReader.h"
#include "engine/core/Json.h"

namespace Hux {
namespace {

struct LocalizerTest : engine::ContentTest {
  LocalizerTest() { Localizer::SetCurrentLanguage(Language::English); }
  ~LocalizerTest() override {
    Localizer::SetCurrentLanguage(Language::Unknown);
    Localizer::Clear();
  }

  static bool Load(std::string_view csv) { return Localizer::LoadCSV(engine::AsBytes(csv)); }
};

TEST_F(LocalizerTest, ReadsATable) {
  EXPECT_TRUE(
      Load("\xEF\xBB\xBFid,text\r\n"
           "ID_QUOTED,\"a, \"\"b\"\"\nc\",note\n\n"
           "ID_ESCAPES,one\\ntwo\\tthree\\x &copy; & \n"
           "alone\n,\n,lost\n"
           "ID_EMPTY,\nID_TWICE,1\nID_TWICE,2"));
  EXPECT_EQ(Localizer::GetString("ID_QUOTED"), "a, \"b\"\nc");
  EXPECT_EQ(Localizer::GetString("ID_ESCAPES"), "one\ntwo\tthree\\x © & ");
  EXPECT_EQ(Localizer::GetString("ID_TWICE"), "2");
  EXPECT_TRUE(Localizer::HasString("ID_EMPTY"));
  EXPECT_FALSE(Localizer::HasString("id"));
  EXPECT_EQ(log.TakeText(), "Empty loc key found. Prev key: ID_ESCAPES path: next row:lost\n");

  EXPECT_FALSE(Load("id,text\n"));
  EXPECT_FALSE(Localizer::LoadCSV(std::filesystem::path("/none.csv")));
  EXPECT_EQ(log.TakeText(), "LoadCSV. Path not found: /none.csv\n");
}

TEST_F(LocalizerTest, BrokenTablesChangeNothing) {
  Load("ID_TWICE,2");
  EXPECT_THROW(Load("ID_TWICE,3\nID_X,\"open"), std::runtime_error);
  EXPECT_EQ(Localizer::GetString("ID_TWICE"), "2") << "a broken table must not change texts already loaded";
}

TEST_F(LocalizerTest, FindsATextById) {
  struct Hub : HubLink {
    bool IsConnected() const override { return true; }
    std::string LocalUserFaction() const override { return "Kovant"; }
  } hub;
  Load("ID_HI,Hello\nID_SIDE_KOVANT,For the colony");
  EXPECT_EQ(Localizer::GetString("^ID_HI"), "ID_HI");
  EXPECT_EQ(log.TakeText(), "");
  EXPECT_EQ(Localizer::GetString(""), "MS_NULL");
  EXPECT_EQ(Localizer::GetString("ID_SIDE"), "ID_SIDE");
  EXPECT_EQ(log.TakeText(), "empty or null string id\nMissing String (ID_SIDE) \n");
  HubLink::Install(&hub);
  EXPECT_EQ(Localizer::GetString("ID_SIDE"), "For the colony");
  EXPECT_FALSE(Localizer::HasString("ID_SIDE"));

  using engine::Json;
  const std::pair<Json, std::string> cases[] = {
      {"ID_HI", "Hello"},
      {"ID_NONE", "ID_NONE"},
      {"plain", "plain"},
      {7, ""},
      {nullptr, ""},
      {Json::Table({{"en", "ID_HI"}, {"de", "Hallo"}}), "Hello"},
      {Json::Table({{"de", "Hallo"}}), ""},
  };
  for (const auto& [data, text] : cases) EXPECT_EQ(Localizer::GetLocalization(data), text);
}

TEST_F(LocalizerTest, IdsCannotForgeLogLines) {
  EXPECT_EQ(Localizer::GetString("ID_x\nexception: forged"), "ID_x\nexception: forged");
  EXPECT_EQ(log.TakeText(), "Missing String (ID_x\\nexception: forged) \n");
}

TEST_F(LocalizerTest, LanguageAddsItsOwnTablesToTheCommonOnes) {
  Write("text/Languages/common/a.csv", "ID_A,a\nID_B,b");
  Write("text/Languages/zhs/a.csv", "ID_B,bb");
  Write("text/Languages/zhs/more/c.csv", "ID_C,cc");
  Write("text/Languages/common/Broken.csv", "ID_A,broken\nID_X,\"open");
  int changes = 0;
  const Action<> listener = [&] { ++changes; };
  Localizer::AddLocalizationChanged(listener);
  Localizer::LoadAllFromResources(Language::ChineseSimplified, /*loadCommon=*/true);
  Localizer::RemoveLocalizationChanged(listener);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(Localizer::GetString("ID_A") + Localizer::GetString("ID_B") + Localizer::GetString("ID_C"), "abbcc");
  EXPECT_EQ(Localizer::GetLanguageCode(Localizer::Current()), "zh-Hans");
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("common/Broken: std.runtime_error: line 2: a quote is not closed\n"));
}

TEST_F(LocalizerTest, EveryLanguageWritesNumbersAndDatesItsOwnWay) {
  struct {
    Language language;
    const char *number, *date, *upper;
    bool isMissing = false;
  } const cases[] = {
      {Language::English, "-1,234.50", "12/3/2026", "FILISS"},
      {Language::German, "-1.234,50", "3.12.2026", "FILISS"},
      {Language::French, "-1\u202F234,50", "03/12/2026", "FILISS"},
      {Language::Swedish, "\u22121\u00A0234,50", "2026-12-03", "FILISS"},
      {Language::Norwegian, "\u22121\u00A0234,50", "3.12.2026", "FILISS"},
      {Language::Turkish, "-1.234,50", "03.12.2026", "FİLİSS"},
      {Language::ChineseTraditional, "-1,234.50", "2026/12/3", "FILISS"},
      {Language::Thai, "-1,234.50", "3/12/2569", "FILISS"},
      {Language::Arabic, "-1,234.50", "12/3/2026", "FILISS", true},
      {Language::Dutch, "-1,234.50", "12/3/2026", "FILISS", true},
      {Language::Unknown, "-1,234.50", "12/3/2026", "FILISS", true},
  };
  for (const auto& at : cases) {
    Localizer::SetCurrentLanguage(at.language);
    EXPECT_EQ(Localizer::FormatDouble(-1234.5), at.number);
    EXPECT_EQ(Localizer::FormatDate(2026, 12, 3), at.date);
    EXPECT_EQ(Localizer::ToUpper("filiß"), at.upper);
    EXPECT_EQ(!log.TakeText().empty(), at.isMissing) << at.number;
  }
  for (const auto& [year, month, day] : {std::tuple(2026, 2, 30), {2024, 257, 257}, {67560, 3, 1}, {0, 1, 1}}) {
    EXPECT_THROW(Localizer::FormatDate(year, month, day), std::invalid_argument) << year;
  }
}

TEST_F(LocalizerTest, PlaceholdersAreFilled) {
  Load("ID_T,{a} {b} {a} {c}");
  EXPECT_EQ(Localizer::Substitute("ID_T", "a", "{a}"), "{a} {b} {a} {c}");
  EXPECT_EQ(Localizer::Substitute("ID_T", "a", 1234567), "1,234,567 {b} 1,234,567 {c}");
  EXPECT_EQ(Localizer::Substitute("ID_T", "a", std::string(1234, ' ').size()), "1,234 {b} 1,234 {c}");
  EXPECT_EQ(Localizer::Substitute("ID_T", {{"a", "{b}"}, {"b", "x"}}), "x x x {c}")
      << "placeholders in values must be filled, too";
  EXPECT_EQ(Localizer::Substitute("ID_T", engine::Json::Table({{"a", 1.5}, {"b", nullptr}})), "1.5  1.5 {c}");
  const std::string nested = Localizer::Substitute("ID_T")
                                 .Param("a", "1")
                                 .Param("b", Localizer::Substitute("ID_T").Param("a", "2").Build())
                                 .Build();
  EXPECT_EQ(nested, "1 2 {b} 2 {c} 1 {c}");
  EXPECT_THROW(Localizer::Substitute("ID_T").Param("a", "1").Param("a", "2"), std::invalid_argument);
}

TEST_F(LocalizerTest, NestedPlaceholdersCannotMakeTextsEndless) {
  Localizer::Substitutions values;
  for (char key = 'a'; key <= 'z'; ++key) {
    values.emplace_back(std::string(1, key), "");
    for (int i = 0; i < 12; ++i) values.back().second += fmt::format("{{{}}}", static_cast<char>(key + 1));
  }
  EXPECT_LT(Localizer::Substitute("^{a}", values).size(), 200'000u);
}

struct FormatsTest : LocalizerTest {
  FormatsTest() {
    engine::directories::SetPackageData(packageData);
    engine::resources::Reload();
    Localizer::LoadAllFromResources(Language::English, /*loadCommon=*/true);
  }
};

TEST_F(FormatsTest, LargeNumbersAreAbbreviated) {
  const std::pair<int, const char*> cases[] = {{9999, "9,999"},    {10000, "10K"},  {12399, "12.3K"},
                                               {999999, "999.9K"}, {1000000, "1M"}, {1234567, "1.23M"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(Localizer::AbbreviateAndRoundInteger(number), text);
  EXPECT_EQ(Localizer::AbbreviateAndRoundInteger(500000, true), "500,000");

  std::string whole, fraction;
  Localizer::SplitIntegralAndFractional(9.96f, whole, fraction, 1);
  EXPECT_EQ(whole + "|" + fraction, "10|.0");
  Localizer::SplitIntegralAndFractional(1.6f, whole, fraction, 0);
  EXPECT_EQ(whole + "|" + fraction, "2|");
  EXPECT_EQ(Localizer::FormatDouble(-1.5, /*separators=*/true, /*floor=*/true), "-2");

  Localizer::SetCurrentLanguage(Language::Korean);
  EXPECT_EQ(Localizer::AbbreviateAndRoundInteger(1234567), "1234567");
  Localizer::LoadAllFromResources(Language::German, /*loadCommon=*/true);
  EXPECT_EQ(Localizer::AbbreviateAndRoundInteger(12399), "12,3K");
  EXPECT_EQ(Localizer::AbbreviateAndRoundInteger(12000000), "12 Mio");
}

TEST_F(FormatsTest, TimesAndDurationsAreFormatted) {
  EXPECT_EQ(Localizer::FormatTime(3725, true), "1:02:05");
  EXPECT_EQ(Localizer::FormatTime(90061, true), "1d 1:01:01");
  EXPECT_EQ(Localizer::FormatTime(90061, /*showSeconds=*/true, /*showDays=*/false), "25:01:01");
  EXPECT_EQ(Localizer::FormatTime(59, false), "0");
  EXPECT_EQ(Localizer::FormatTime(-5, true), "0:00") << "a countdown past its end must show zero";
  EXPECT_EQ(Localizer::FormatTime(3, 7), "3:07");
  EXPECT_EQ(Localizer::FormatMilliSecondsTime(61.25f, true), "1:01.250");
  EXPECT_EQ(Localizer::FormatTimeHundredthsSeconds(6105), "1:01:05");

  using enum TimeUnits;
  const std::tuple<int, TimeUnits, const char*> durations[] = {
      {90061, Seconds, "1 day 1 hour 1 minute 1 second"},
      {90061, LargestOnly, "1 day"},
      {200000, Hours, "2 days 7 hours"},
      {45, Hours, "45 seconds"},
      {300, Hours, ""},
      {0, Seconds, ""},
      {-5, Seconds, ""},
  };
  for (const auto& [seconds, unit, text] : durations) EXPECT_EQ(Localizer::FormatDuration(seconds, unit), text);

  const std::pair<int, const char*> ago[] = {{36 * 3600, "2 days ago"},
                                             {12 * 3600, "12 hours ago"},
                                             {9000, "2 hours ago"},
                                             {90, "2 minutes ago"},
                                             {-30, "a moment ago"}};
  engine::SetUtcNow(engine::UtcNow());
  for (const auto& [seconds, text] : ago) EXPECT_EQ(Localizer::FormatTimeAgo(Time::Now() - seconds), text);
  engine::SetUtcNow({});
}

TEST_F(FormatsTest, TextsAreTruncatedAndColored) {
  EXPECT_EQ(Localizer::FormatColor(engine::Color{1, 0, 0, 1}, "x"), "[c][FF0000FF]x[-][/c]");
  EXPECT_EQ(Localizer::TruncateText("twenty letters long.", 6), "twenty letters long.");
  Localizer::LoadAllFromResources(Language::French, /*loadCommon=*/false);
  EXPECT_EQ(Localizer::TruncateText("ÀÀÀÀÀÀÀÀÀÀÀÀÀÀ"), "ÀÀÀÀÀÀÀÀÀÀÀÀ…");
  EXPECT_EQ(Localizer::TruncateText("ÀÀ", 2), "ÀÀ");
}

// Every translation must have the same placeholders as the original.
TEST_F(FormatsTest, TranslationsKeepThePlaceholders) {
  const auto placeholders = [](const std::string& text) {
    std::multiset<std::string> found;
    for (auto at = text.find('{'); at != std::string::npos; at = text.find('{', at + 1)) {
      found.insert(text.substr(at, text.find('}', at) - at));
    }
    return found;
  };
  for (auto* table : engine::resources::LoadAll<engine::TextAsset>("Languages")) {
    const std::string text = table->Text();
    engine::CsvReader records(text);
    for (std::vector<std::string> fields; records.Next(fields);) {
      if (fields[0] == "id") continue;
      ASSERT_GE(fields.size(), 2u);
      EXPECT_TRUE(Localizer::HasString(fields[0])) << fields[0] << ": must have a text in common/";
      EXPECT_EQ(placeholders(fields[1]), placeholders(Localizer::GetString(fields[0]))) << fields[1];
    }
  }
}

}  // namespace
}  // namespace Hux
