/*
 * Checks how JSON and rows of texts become records, how records are written back, and what the
 * errors say. The small classes below differ in how they get the fields of Row: Unit describes
 * them itself, Own inherits them through its registration, and Whole does both. ReadRecord and
 * ReadRecordText are expected to throw at an error, whereas the data check passes Findings to a
 * RecordReader and expects it to go on to the end.
 */
#include "engine/core/RecordReader.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/Class.h"

namespace engine {
namespace {

enum class Rarity { Common, Rare };

// The default cost is 1 so that a field left alone can be told from one set to 0.
struct Stage {
  int cost = 1;
  std::optional<float> hours;
  static void describe(auto& type) { Fields<&Stage::cost, &Stage::hours>(type); }
};

struct Row {
  std::string id;
  int max_level = 3;
  static void describe(auto& type) { Fields<&Row::id, &Row::max_level>(type); }
};

struct Unit : Row {
  std::int64_t owner = 0;
  double power = 1;
  bool isNew = true;
  Rarity rarity = Rarity::Common;
  std::vector<int> costs;
  std::vector<bool> flags;
  std::vector<std::string> tags;
  std::map<std::string, int> talentRanks;
  std::map<std::int64_t, Stage> stages;
  std::shared_ptr<Unit> leader;
  Stage first;
  Bytes map;
  std::size_t tagLength = 0;  // total length of the tags
  // Adds to the total instead of replacing it, so a second call for the same record would show:
  // "air" and "fast" give 7, but would then give 14.
  void OnRead() {
    for (const std::string& tag : tags) tagLength += tag.size();
    if (tagLength > 100) throw std::runtime_error("too many tags");
  }
  static void describe(auto& type) {
    Row::describe(type);
    // The field is written as "o", but both "o" and "owner" are read.
    type.field("owner", &Unit::owner).tag("o").also("owner");
    Fields<&Unit::power, &Unit::isNew, &Unit::rarity, &Unit::costs, &Unit::flags, &Unit::tags, &Unit::talentRanks,
           &Unit::stages, &Unit::leader, &Unit::first, &Unit::map>(type);
  }
};

// Describes only its own members; id and max_level come from the base named in REGISTER_CLASS.
struct Own : Row {
  int cost = 0;
  int Level() const { return max_level; }
  void SetLevel(int level) { max_level = level; }
  static void describe(auto& type) {
    Fields<&Own::cost>(type);
    type.prop("level", &Own::Level, &Own::SetLevel);
  }
};

// Describes the fields of Row although Row is also its registered base, so they could be counted
// twice.
struct Whole : Row {
  int cost = 0;
  static void describe(auto& type) {
    Row::describe(type);
    Fields<&Whole::cost>(type);
  }
};

REGISTER_CLASS(Row, NoBase);
REGISTER_CLASS(Own, Row);
REGISTER_CLASS(Whole, Row);

Json Parse(std::string_view text) { return ReadJson(text).value; }

TEST(RecordReader, ConvertsWhatFitsAndIgnoresTheRest) {
  // "Max_Level" differs in case and "new" has no field, so both must be ignored. The owner is
  // above 2^53 and odd, so it would come out changed if it passed through a double.
  const auto unit = ReadRecord<Unit>(Parse(R"({
    "id": 17, "max_level": 30, "Max_Level": 4, "new": {"to": ["us"]}, "owner": "90071992547409931", "power": "1,500.5",
    "isNew": null, "rarity": "rare", "costs": [5, null, 7.0], "flags": [true, false, true], "tags": ["air", "fast"],
    "talentRanks": {"z": 1, "a": "2"}, "stages": {"12": {"cost": 9, "hours": 0.5}, "7": {"hours": null}},
    "leader": {"o": 5, "leader": null}, "first": null, "map": "AAH/"
  })"));
  EXPECT_EQ(unit.id, "17");
  EXPECT_EQ(unit.max_level, 30);
  EXPECT_EQ(unit.owner, 90071992547409931);
  EXPECT_EQ(unit.power, 1500.5);
  EXPECT_TRUE(unit.isNew);
  EXPECT_EQ(unit.rarity, Rarity::Rare);
  // The null item still takes its place in the list, with the 0 of a new int.
  EXPECT_EQ(unit.costs, (std::vector{5, 0, 7}));
  EXPECT_EQ(unit.flags, (std::vector{true, false, true}));
  EXPECT_EQ(unit.tagLength, 7u);
  EXPECT_EQ(unit.talentRanks, (std::map<std::string, int>{{"a", 2}, {"z", 1}}));
  EXPECT_EQ(unit.stages.at(12).hours, 0.5f);
  EXPECT_EQ(unit.stages.at(7).cost, 1);
  EXPECT_EQ(unit.leader->owner, 5);
  EXPECT_EQ(unit.first.cost, 1);
  EXPECT_EQ(unit.map, (Bytes{0, 1, 255}));

  const Json written = WriteRecord(unit);
  EXPECT_EQ(written["o"], Json(unit.owner));
  // The keys are integers in the record, so 7 comes before 12; sorted as texts, "12" would be
  // first.
  EXPECT_EQ(written["stages"].ToText(), R"({"7":{"cost":1,"hours":null},"12":{"cost":9,"hours":0.5}})");
  EXPECT_EQ(WriteRecord(ReadRecord<Unit>(written)), written);
  Unit strict;
  EXPECT_TRUE(FieldTypeOf<Unit>()->Read(&strict, written, nullptr));
  EXPECT_EQ(WriteRecord(strict), written);
}

TEST(RecordReader, IncludesTheFieldsOfABaseOnce) {
  const char* text = R"({"cost":7,"id":"gold","max_level":5})";
  EXPECT_EQ(WriteRecord(ReadRecordText<Whole>(text)), Parse(text));
  // These are id, max_level and cost; a repeated base would make it 5.
  EXPECT_EQ(RecordClass<Whole>().Fields().size(), 3u);
  Json written = WriteRecord(ReadRecordText<Own>(text));
  EXPECT_EQ(written["level"], Json(5));
  // The property is written next to max_level, from which it gets its value, so it has to go
  // before the comparison with the input.
  written.Remove("level");
  EXPECT_EQ(written, Parse(text));
}

TEST(RecordReader, ReadsPropertiesLikeFields) {
  EXPECT_EQ(ReadRecordText<Own>(R"({"level": "5"})").max_level, 5);
  // Null does not reach the setter as a 0: the level stays at the default of 3.
  EXPECT_EQ(ReadRecordText<Own>(R"({"level": null})").max_level, 3);
  EXPECT_THROW(ReadRecordText<Own>(R"({"level": "high"})"), RecordError);
}

TEST(RecordReader, AcceptsByteOrderMarksAndRepeatedNames) {
  const auto rows = ReadRecordText<std::map<std::string, int>>("\xEF\xBB\xBF{\"a\": 1, \"b\": 1e5, \"a\": 2}");
  EXPECT_EQ(rows, (std::map<std::string, int>{{"a", 2}, {"b", 100000}}));
}

TEST(RecordReader, RejectsIntegersThatTheFieldCannotHold) {
  // 2^63 is just one more than the largest std::int64_t, so it tests the exact limit.
  for (const double number : {1e300, -1e300, 0x1p63, std::nan("")}) {
    EXPECT_THROW(ReadRecord<std::int64_t>(number), RecordError) << number;
  }
  EXPECT_THROW(ReadRecord<std::uint64_t>(0x1p65), RecordError);
  // As a double, UINT64_MAX is rounded up to 2^64, which must be read back as the largest value.
  // The 2^65 above lies beyond that allowance.
  EXPECT_EQ(ReadRecord<std::uint64_t>(WriteRecord(UINT64_MAX)), UINT64_MAX);
  EXPECT_EQ(ReadRecord<std::int64_t>(INT64_MAX), INT64_MAX);
  EXPECT_EQ(ReadRecord<std::int64_t>(-0x1p62), -(std::int64_t{1} << 62));
}

TEST(RecordReader, ErrorsNameTheirSourceAndPosition) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"a": {"power": "ten"}})", "Units.json: a.power: expected a number, not \"ten\""},
      {R"({"a": {"stages": {"1": {"cost": [1]}}}})",
       "Units.json: a.stages.1.cost: expected a whole number that the field can hold, not a list"},
      {R"({"a": {"costs": [1, 3000000000]}})",
       "Units.json: a.costs.1: expected a whole number that the field can hold, not 3000000000"},
      {R"({"a": {"stages": {"one": {}}}})",
       "Units.json: a.stages.one: expected a whole number that the field can hold, not \"one\""},
      {R"({"a": {"rarity": "epic"}})", "Units.json: a.rarity: unknown value \"epic\""},
      {R"({"a": {"leader": "b"}})", "Units.json: a.leader: expected a table, not \"b\""},
      {R"([])", "Units.json: expected a table, not a list"},
      {R"({"a": )", "Units.json: line 1, column 7: expected a value, but the text ends"},
  };
  for (const auto& [text, expectedError] : cases) {
    try {
      ReadRecordText<std::map<std::string, Unit>>(text, "Units.json");
      // Reached only if the text was read without an error.
      ADD_FAILURE() << text;
    } catch (const RecordError& error) {
      EXPECT_STREQ(error.what(), expectedError);
    }
  }
  // A record needs data at the top level, whereas an optional becomes empty. The empty text below
  // is parsed as null too, which a list accepts.
  EXPECT_THROW(ReadRecord<Unit>(Json()), RecordError);
  EXPECT_FALSE(ReadRecord<std::optional<Unit>>(Json()));
  EXPECT_TRUE(ReadRecordText<std::vector<Unit>>("").empty());
}

TEST(RecordReader, CheckFindsAllErrors) {
  Json rows = Parse(R"({
    "a": {"helth": 1, "power": "ten", "max_level": 2.5, "leader": {"speed": 2}},
    "b": {"power": 5}
  })");
  // The 101 characters exceed the limit of 100 in Unit::OnRead. Set is called on a temporary Json,
  // so this relies on copies sharing their table with `rows`.
  Json(rows["b"]).Set("tags", std::vector{std::string(101, 'x')});
  RecordReader::Findings findings;
  std::map<std::string, Unit> units;
  RecordReader("Units.json", &findings).Read(rows, units);
  EXPECT_EQ(findings.unknown, (std::vector<std::string>{"Units.json: a.helth", "Units.json: a.leader.speed"}));
  EXPECT_EQ(findings.errors, (std::vector<std::string>{"Units.json: a.power: expected a number, not \"ten\"",
                                                       "Units.json: a.max_level: expected a whole number, not 2.5",
                                                       "Units.json: b: too many tags"}));
  // Without findings, 2.5 would be cut to 2; in a check it is reported, and the default stays.
  EXPECT_EQ(units["a"].max_level, 3);
  EXPECT_EQ(units["b"].power, 5);
}

TEST(RecordReader, ReadsRowsOfTexts) {
  const Class& type = RecordClass<Unit>();
  // Unit has no key "note", so its column is null and the cell "seen" is skipped.
  const Field* const columns[] = {type.FindKey("id"),    type.FindKey("note"),   type.FindKey("max_level"),
                                  type.FindKey("costs"), type.FindKey("rarity"), type.FindKey("tags")};
  Unit unit;
  unit.costs = {1};
  RecordReader reader("Units.csv");
  reader.ReadRow(type, &unit, columns, std::vector<std::string>{"a", "seen", "", "", "Rare", "air,,fast ,"});
  EXPECT_EQ(unit.id, "a");
  EXPECT_EQ(unit.max_level, 3);
  EXPECT_TRUE(unit.costs.empty());
  EXPECT_EQ(unit.rarity, Rarity::Rare);
  // Three commas make four items, two of them empty, and the blank after "fast" is kept, so the
  // lengths add up to 3 + 0 + 5 + 0 = 8.
  EXPECT_EQ(unit.tags, (std::vector<std::string>{"air", "", "fast ", ""}));
  EXPECT_EQ(unit.tagLength, 8u);
  // Five cells for six columns are fine; the error comes from "rare", which lacks its capital
  // letter.
  EXPECT_THROW(reader.ReadRow(type, &unit, columns, std::vector<std::string>{"", "", "", "", "rare"}), RecordError);
  // The row before this has thrown, so this also shows that the reader has left its row mode.
  EXPECT_THROW(reader.Read(Parse(R"({"tags": "air,fast"})"), unit), RecordError);  // only rows split strings
}

}  // namespace
}  // namespace engine
