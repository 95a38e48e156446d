/*
 * Checks Json through its public interface: sharing and copying of trees, reading and writing of
 * text, lookup in changing tables, lifetimes of temporary trees, and nesting limits. Most inputs
 * go through ReadJson, so these tests exercise the parser as well as the tree. Expected texts are
 * compared exactly, so a change in number format, escapes or error wording shows up here.
 */
#include "engine/core/Json.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Json, CopiesShareOneTreeUnlessTheyAreDeep) {
  Json a = ReadJson(R"({"list": [1, 2.5, "é"], "on": true})").value;
  Json b = a;
  const Json copy = a.DeepCopy();
  b.Set("on", nullptr);
  EXPECT_TRUE(a["on"].IsNull());
  EXPECT_TRUE(copy["on"].Bool());
  EXPECT_EQ(a["list"][1].Number(), 2.5);
  // Each missing step gives a null that can be indexed again, so the chain ends in the default.
  EXPECT_EQ(a["no"]["such"][7].Integer(3), 3);
}

TEST(Json, WritesAsciiThatReadsBackEqual) {
  const Json json =
      ReadJson("{\"t\": \"a\\\"\\u00e9\\ud83d\\ude00\\n\", \"n\": [1e16, 0.1, -7, 0.00001], \"e\": [{}, []]} // end")
          .value;
  const std::string text = json.ToText();
  EXPECT_EQ(text, R"({"t":"a\"\u00E9\uD83D\uDE00\n","n":[1.0E+16,0.1,-7,1.0E-05],"e":[{},[]]})");
  // The fractions and exponents must survive the round trip, as must the empty table and list.
  EXPECT_EQ(ReadJson(text).value, json);
}

TEST(Json, ReadsEveryEscape) {
  const Json text = ReadJson(R"("\u00e9\ud83d\ude00|\ud83dx|\ud83d\u0041|\ude00\/\b\t\"")").value;
  EXPECT_EQ(text, Json("é😀|\uFFFDx|\uFFFDA|\uFFFD/\b\t\""));
  // Too large for std::int64_t, so it is stored as a double. The value and the literal both round
  // to 2^64.
  EXPECT_EQ(Json(UINT64_MAX).Number(), 18446744073709551615.0);
}

TEST(Json, LargeTablesKeepTheirOrderAndFindTheirMembers) {
  Json table;
  // The first Set turns the null into a table.
  for (int i = 0; i < 1000; ++i) table.Set("member " + std::to_string(i), i);
  table.Set("member 7", "seven");
  table.Remove("member 500");
  EXPECT_EQ(table.Size(), 999u);
  EXPECT_EQ(table["member 7"].Text(), "seven");
  EXPECT_EQ(table["member 999"].Integer(), 999);
  EXPECT_FALSE(table.Has("member 500"));
  // Replacing the value kept position 7, and the member removed later stood behind it.
  EXPECT_EQ(table.Members()[7].value, Json("seven"));
  EXPECT_EQ(table.DeepCopy(), table);
  table.Clear();
  EXPECT_FALSE(table.Has("member 7"));
}

TEST(Json, ValuesFromATemporaryTreeStayValid) {
  const auto make = [] {
    return Json::Table({{"items", Json::List({1, 2, Json::Table({{"name", "longer than a node"}})})}});
  };
  std::int64_t sum = 0;
  for (const Json& item : make()["items"].Items()) sum += item.Integer();
  for (const auto& [name, value] : make().Members()) sum += static_cast<std::int64_t>(name.size() + value.Size());
  // The first loop adds 1 + 2 + 0, as a table has no integer value. The second adds 5 for the name
  // "items" and 3 for the list's size.
  EXPECT_EQ(sum, 11);
  // Indexing a temporary returns a Json by value, and the reference extends its life.
  const Json& item = make()["items"][2];
  EXPECT_EQ(item["name"].Text(), "longer than a node");
}

TEST(Json, MembersAreFoundAfterOthersAreRemoved) {
  Json table;
  for (int i = 0; i < 500; ++i) table.Set(std::to_string(i), i);
  for (int step = 0, at = 0; step < 499; ++step) {
    table.Remove(std::to_string(at));
    // 211 and 500 have no common factor, so 499 steps remove 499 different members in scattered
    // order.
    at = (at + 211) % 500;
    for (const auto& [name, value] : table.Members()) ASSERT_EQ(&table[name], &value);
  }
  EXPECT_EQ(table.Size(), 1u);
}

TEST(Json, VeryDeepTreesAreFreedButNotCopied) {
  Json tree;
  // Leaving the test frees a million levels, which would exhaust the stack if each level took a
  // nested call.
  for (int i = 0; i < 1'000'000; ++i) tree = i % 2 ? Json::List({tree}) : Json::Table({{"inner", tree}});
  EXPECT_THROW(tree.ToText(), std::length_error);
  EXPECT_THROW(tree.DeepCopy(), std::length_error);
}

TEST(Json, ErrorsNameLineAndColumn) {
  const std::pair<const char*, const char*> cases[] = {
      {"{\n  \"a\": 1\n  \"b\": 2}", "line 3, column 3: expected a comma or a closing brace"},
      {"{\"a\": 1, \"a\": 2}", "line 1, column 10: duplicate member \"a\""},
      {"[1, tru]", "line 1, column 5: invalid value"},
      {"[0.5e1, -0, .4]", "line 1, column 13: invalid value"},
      {"[1.]", "line 1, column 2: invalid value"},
      {"[-007]", "line 1, column 2: invalid value"},
      {"\"open", "line 1, column 6: the closing quote is missing"},
      {"[\"a\\q\"]", "line 1, column 5: unknown escape sequence"},
      {"", "line 1, column 1: expected a value, but the text ends"},
      {"[1] 2", "line 1, column 5: unexpected text after the first value"},
  };
  for (const auto& [text, error] : cases) EXPECT_EQ(ReadJson(text).error, error) << text;
  // Stopped by the depth limit, long before the text ends.
  EXPECT_NE(ReadJson(std::string(100000, '[')).error, "");
}

}  // namespace
}  // namespace engine
