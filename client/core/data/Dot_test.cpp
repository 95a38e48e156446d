/*
 * Feeds small JSON trees to the static functions of Dot and compares what comes back, in several
 * tests as JSON text, so that the shape of a whole tree is checked at once. Tables of cases hold
 * path, tree and expected result side by side. Prize stands in for a game record wherever lists
 * and maps are turned into objects. The tests share no data of their own, but the static
 * LocOverride outlives a test and must be null again when the test that sets it ends.
 */
#include "client/core/data/Dot.h"

#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "engine/core/Class.h"
#include "engine/core/CountAllocations.h"

namespace Hux {
namespace {

using engine::Json;
using testing::ElementsAre;

// An index below zero or past the end gives null, while a name applied to a list is skipped, so
// "a.b" in {"a":[7]} returns the whole list. A path without segments returns the tree itself.
TEST(Dot, FindsValuesByPath) {
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"a.1.b", R"({"a":[{"b":1},{"b":2}]})", "2"},
      {"a.5", R"({"a":[1]})", "null"},
      {"a.-1.b", R"({"a":[1]})", "null"},
      {"a.b", R"({"a":7})", "7"},
      {"a.b", R"({"a":[7]})", "[7]"},
      {".a..b.", R"({"a":{"b":3}})", "3"},
      {"a.b.c", R"({"x":1})", "null"},
      {"", "[1]", "[1]"},
      {"a", "null", "null"},
  };
  for (const auto& [path, tree, expected] : cases) {
    const Json obj = JSON::Parse(tree);
    EXPECT_EQ(Dot::Find(path, obj).ToText(), expected) << path << " in " << tree;
  }
}

TEST(Dot, ConvertsTextsToNumbersAndBooleans) {
  const Json obj = JSON::Parse(R"({"n":-2.7, "big":5000000000, "t":"1,000", "abc":"abc", "d":"12.5", "three":3,
                                   "TRUE":"TRUE", "yes":"yes", "half":0.5, "id":"9007199254740993", "on":true})");
  EXPECT_EQ(Dot::Integer("n", obj), -2);
  EXPECT_EQ(Dot::Integer("big", obj), INT32_MAX);
  // The comma counts as a thousands separator.
  EXPECT_EQ(Dot::Integer("t", obj), 1000);
  EXPECT_EQ(Dot::Integer("abc", obj, 5), 5);
  // The search also passes over values that do not convert: "none" is missing, "abc" is no number,
  // so "three" supplies the 3.
  EXPECT_EQ(Dot::Integer({"none", "abc", "three"}, obj), 3);
  // -2.7 is first cut to -2, which then wraps around to 4294967296 - 2.
  EXPECT_EQ(Dot::UInteger("n", obj), 4294967294u);
  // Unlike the number -2.7, a text with a fraction is not cut to an integer, so the default is
  // returned.
  EXPECT_EQ(Dot::UInteger("d", obj, 9), 9u);
  // This is 2^53 + 1, which a double cannot hold, so the test fails if the text is ever converted
  // by way of a double.
  EXPECT_EQ(Dot::Long("id", obj), 9007199254740993);
  EXPECT_EQ(Dot::Long("big", obj), 5000000000);
  EXPECT_EQ(Dot::Single("d", obj), 12.5f);
  EXPECT_TRUE(Dot::Bool({"half", "TRUE"}, obj));
  EXPECT_TRUE(Dot::Bool("three", obj));
  EXPECT_TRUE(Dot::Bool("yes", obj, true));
  // "none" leads to nothing, so the kind of "on" decides.
  EXPECT_TRUE(Dot::Is<Json::Kind::Bool>({"none", "on"}, obj));
  EXPECT_EQ(Dot::ZentroId("id", obj), Zentro::Id(9007199254740993));
  EXPECT_EQ(Dot::ZentroId("half", obj), Zentro::Id::Null);
  EXPECT_EQ(Zentro::Id("-7"), Zentro::Id(-7));
}

// The tree is parsed before counting starts, so only the reads are measured. "gold" is short
// enough for std::string to store without the heap; a long text would allocate.
TEST(Dot, ReadsWithoutAllocating) {
  const Json obj = JSON::Parse(R"({"rewards":[{"amount":3, "kind":"gold", "on":"true"}]})");
  EXPECT_EQ(engine::CountAllocations([&] {
              Dot::Integer({"rewards.0.none", "rewards.0.amount"}, obj);
              Dot::Bool("rewards.0.on", obj);
              Dot::String("rewards.0.kind", obj);
              Dot::Array("rewards", obj);
            }),
            0);
}

TEST(Dot, ReadsTextsAndLists) {
  const Json obj =
      JSON::Parse(R"({"on":true, "d":12.5, "one":"lk_a", "list":["lk_a", 5, "b"], "mixed":[1,"2",3.9,"z",null],
                                   "side":"RIGHT"})");
  const Json lookup = JSON::Parse(R"({"keyPrefix":"lk_","lookupMap":{"lk_a":"apple"}})");
  EXPECT_EQ(Dot::String("on", obj), "True");
  EXPECT_EQ(Dot::String("d", obj), "12.5");
  EXPECT_EQ(Dot::String("none", obj, std::nullopt), std::nullopt);
  EXPECT_EQ(Dot::String("one", obj, "", lookup), "apple");
  // The number 5 is left out, and "b" stays as it is because it lacks the prefix "lk_".
  EXPECT_THAT(Dot::StringList("list", obj, {}, lookup), ElementsAre("apple", "b"));
  EXPECT_THAT(Dot::StringList("one", obj), ElementsAre("lk_a"));
  // The default is for missing data. Here a number is found, which yields no items, so the result
  // is an empty list.
  EXPECT_THAT(Dot::StringList("d", obj, {"default"}), ElementsAre());
  // "one" is a text and not a list, so the next path is tried. There "2" is converted, 3.9 is cut
  // to 3, and "z" and null are left out.
  EXPECT_THAT(Dot::IntegerList({"one", "mixed"}, obj), ElementsAre(1, 2, 3));
  enum class Side { Left, Right };
  // Names of enumerators match regardless of case.
  EXPECT_EQ(Dot::Enum("side", obj, Side::Left), Side::Right);
  EXPECT_EQ(Dot::Enum("one", obj, Side::Right), Side::Right);
}

TEST(Dot, ReadsColours) {
  const Json obj =
      Json::Table({{"text", "rgba(255,0,0,0.5)"}, {"table", Json::Table({{"r", 0}})}, {"short", "rgba(1,2,3)"}});
  EXPECT_EQ(Dot::Colour("text", obj), (engine::Color{1, 0, 0, 0.5f}));
  // "short" lacks the fourth number and is passed over. In the table, the missing "g", "b" and "a"
  // count as 1.
  EXPECT_EQ(Dot::Colour({"short", "table"}, obj), (engine::Color{0, 1, 1, 1}));
  EXPECT_EQ(Dot::Colour("short", obj, {0, 0, 1, 1}), (engine::Color{0, 0, 1, 1}));
}

// Has one constructor for a table alone and one for a number before the table, which serves both
// the index and the `d` of Dot::List. A name that is empty or ends in "!" makes the record
// invalid.
struct Prize {
  explicit Prize(const Json& data) : name(Dot::String("name", data)) {}
  Prize(int index, const Json& data) : name(std::to_string(index) + Dot::String("name", data)) {}
  bool IsValid() const { return !name.empty() && name.back() != '!'; }
  std::string name;
};

TEST(Dot, CreatesRecords) {
  const Json obj =
      JSON::Parse(R"({"list":[{"name":"a"}, 5, {"name":"bad!"}, {"name":"c"}], "map":{"x":{"name":"a"}, "y":null}})");
  const auto names = [](const std::vector<Prize>& prizes) {
    std::string joined;
    for (const Prize& prize : prizes) joined += prize.name + " ";
    return joined;
  };
  // "map" holds a table and not a list, so the records come from "list".
  EXPECT_EQ(names(Dot::List<Prize>({"map", "list"}, obj)), "a c ");
  // The index counts tables, including those whose record is invalid: "a" is 0, the 5 gets no
  // index, "bad!" is 1 and "c" is 2.
  EXPECT_EQ(names(Dot::IndexedList<Prize>("list", obj)), "0a 2c ");
  // 7 does not convert to a vector, which selects the overload that passes it to each constructor;
  // {} is the default list.
  EXPECT_EQ(names(Dot::List<Prize>("list", obj, 7, {})), "7a 7c ");
  EXPECT_EQ(Dot::List<std::shared_ptr<Prize>>("list", obj).at(1)->name, "c");
  // The null member "y" is left out.
  EXPECT_EQ((Dot::Dictionary<std::string, Prize>("map", obj)).size(), 1u);
}

// Ids may be texts or numbers when read, and also keys of a map. They are written as plain numbers
// with all digits, even above 2^53. Text that is no id throws here, whereas Dot::ZentroId returned
// Null for an unusable value.
TEST(Id, IsReadAndWrittenInRecords) {
  using Zentro::Id;
  const auto owners =
      engine::ReadRecord<std::map<Id, std::vector<Id>>>(JSON::Parse(R"({"5": ["90071992547409931", 7]})"));
  EXPECT_EQ(owners, (std::map<Id, std::vector<Id>>{{Id(5), {Id(90071992547409931), Id(7)}}}));
  EXPECT_EQ(Json::Table({{"owners", owners.at(Id(5))}}).ToText(), R"({"owners":[90071992547409931,7]})");
  EXPECT_THROW(engine::ReadRecord<Id>("nobody"), engine::RecordError);
  EXPECT_EQ(engine::Format("player {0}", Id(5)), "player 5");
}

TEST(Dot, LocalizesTextsAndPictures) {
  const Json obj = JSON::Parse(R"({"name":"plain", "name_loc":{"en":"localized"}, "img":"a.png", "s3img":true})");
  EXPECT_EQ(Dot::Loc("name", obj), "localized");
  // Without a name for the flag, "s3" + "img" is looked up, which is true here.
  EXPECT_EQ(Dot::Image("img", "http://cdn", obj), "http://cdn/a.png");
  // "other" is missing, which counts as not set.
  EXPECT_EQ(Dot::Image("img", "http://cdn", obj, "", "other"), "a.png");
  Dot::LocOverride = [](std::string_view path, const Json&, std::string_view) { return "<" + std::string(path) + ">"; };
  EXPECT_EQ(Dot::Loc("name", obj), "<name>");
  EXPECT_EQ(Dot::Loc("name", obj, "", false), "localized");
  // Otherwise the override would go on answering Dot::Loc in the tests that run later.
  Dot::LocOverride = nullptr;
}

// The next segment decides what is created: a number makes a list, a name makes a table. Gaps in a
// list are filled with null, but a huge index is refused.
TEST(Dot, SetsValuesByPath) {
  const std::tuple<const char*, const char*, bool, const char*> cases[] = {
      {"a.0.b", "{}", true, R"({"a":[{"b":5}]})"},
      {"l.2", R"({"l":[]})", true, R"({"l":[null,null,5]})"},
      {"a.b", R"({"a":1})", false, R"({"a":1})"},
      {".a..b.", "{}", true, R"({"a":{"b":5}})"},
      {".", "{}", false, "{}"},
      {"l.x", R"({"l":[]})", false, R"({"l":[]})"},
      {"l.2000000000", R"({"l":[]})", false, R"({"l":[]})"},
      {"l.-1", R"({"l":[]})", false, R"({"l":[]})"},
  };
  for (const auto& [path, before, isSet, after] : cases) {
    const Json obj = JSON::Parse(before);
    EXPECT_EQ(Dot::Set(path, obj, 5), isSet) << path;
    // `Set` takes its tree by value, yet the change shows in `obj` because copies share the tree.
    // After a failure the tree must be unchanged.
    EXPECT_EQ(obj.ToText(), after);
  }
}

TEST(Dot, FlattensAndMerges) {
  // Null and the empty table hold no plain value, so they leave no entry.
  EXPECT_EQ(Dot::Flatten(JSON::Parse(R"({"a":{"b":1},"c":[true,null,{}]})")).ToText(), R"({"a.b":1,"c.0":true})");
  const Json dest = JSON::Parse(R"({"a":{"y":3}})");
  Dot::DeepCopy(JSON::Parse(R"({"a":{"x":1},"b":2})"), dest);
  EXPECT_EQ(dest.ToText(), R"({"a":{"y":3,"x":1},"b":2})");
  // A table cannot be merged into the plain value 1.
  EXPECT_THROW(Dot::DeepCopy(dest, Json::Table({{"a", 1}})), std::invalid_argument);
}

TEST(Dot, EmptyContainersCanBeRecognized) {
  // Compares identity, not content: another empty list would not pass.
  EXPECT_TRUE(Dot::Array("a", {}, Dot::EmptyArray()).IsSameTree(Dot::EmptyArray()));
  // A caller that stores into the table must not spoil it for the next one.
  Dot::EmptyObject().Set("spoilt", 1);
  EXPECT_EQ(Dot::EmptyObject().Size(), 0u);
}

}  // namespace
}  // namespace Hux
