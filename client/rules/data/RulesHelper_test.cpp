/*
 * Checks how data files become fields, using a small root, Village, in place of the real ones.
 * Tests pass the text and a file name to PopulateTable and then look at the village, at the thrown
 * message or at the findings. Together they fix which input is skipped, which is an error, and
 * what remains of a table or a record after an error. The messages are compared word for word in
 * places, so a change of their wording has to be made here too.
 */
#include "client/rules/data/RulesHelper.h"

#include <gmock/gmock.h>

#include "client/rules/data/Table.h"

namespace {

using testing::ElementsAre;

// The members have different types to cover the conversions of cells. Name and level have defaults
// other than empty or zero, which shows whether an empty cell leaves them alone.
struct Hut {
  std::string id, name = "hut";
  int level = 1;
  float cost = 0;
  bool isOpen = false;
  std::vector<int> sizes;
  // Only members listed here can be filled by name; a column such as "note" or "height" counts as
  // unknown.
  static void describe(auto& type) {
    Fields<&Hut::id, &Hut::name, &Hut::level, &Hut::cost, &Hut::isOpen, &Hut::sizes>(type);
  }
};

// A root with the kinds of fields that are read differently: a table of records, a table of lists,
// a single record and a plain string.
struct Village {
  Table<Hut> Huts;
  Table<std::vector<std::string>> credits;
  std::optional<Hut> hall;
  std::string versionHash;
  static void describe(auto& type) {
    Fields<&Village::Huts, &Village::credits, &Village::hall, &Village::versionHash>(type);
  }
};

// Gives the keys in the order of the table, so tests can check that rows keep the order of the
// file.
std::vector<std::string> Keys(const Table<Hut>& huts) {
  std::vector<std::string> keys;
  for (const auto& [key, hut] : huts) keys.push_back(key);
  return keys;
}

TEST(RulesHelperTest, ReadsSheets) {
  Village village;
  // Mixes what sheets may contain: comment lines, a blank line, both line endings, spaces around
  // cells, a thousands separator and an unknown column. The name of "b" has its own pair of quotes
  // inside the CSV quotes; decoding leaves "Big, "old" hut" with the outer pair, which is then
  // dropped.
  RulesHelper::PopulateTable(village,
                             "# written by hand\r\n"
                             "id, name,level,cost,isOpen,sizes,note\r\n"
                             "b, \"\"\"Big, \"\"old\"\" hut\"\"\" ,2,\"1,500.25\",TRUE,\"1, 2,3\",x\r\n"
                             "  \r\n"
                             "#c,,,,,,\n"
                             " ,nobody,x,x,x,x,\n"
                             "a,,,,,,",
                             "Huts.csv");
  // The line starting with "#c" is a comment, and the one with a blank key is skipped although its
  // "x" cells would not fit their columns.
  EXPECT_THAT(Keys(village.Huts), ElementsAre("b", "a"));
  const Hut& big = village.Huts.At("b");
  EXPECT_EQ(big.name, "Big, \"old\" hut");
  EXPECT_EQ(big.level, 2);
  EXPECT_EQ(big.cost, 1500.25f);
  EXPECT_TRUE(big.isOpen);
  EXPECT_THAT(big.sizes, ElementsAre(1, 2, 3));
  // Empty cells leave the defaults of the members in place.
  EXPECT_EQ(village.Huts.At("a").name, "hut");
  EXPECT_EQ(village.Huts.At("a").level, 1);
}

TEST(RulesHelperTest, AFileFillsTheFieldOfItsName) {
  Village village;
  RulesHelper::PopulateTable(village, "id\na\n", "Huts.csv");
  // The second file for the same field replaces the rows of the first, so "a" disappears. The row
  // with the empty key is skipped without an error.
  RulesHelper::PopulateTable(village, R"({"c": {"level": 3}, "": {}, "b": {}})", "Huts.json");
  EXPECT_EQ(village.Huts.Find(""), nullptr);
  // The name differs in case, so the file matches no field and changes nothing.
  RulesHelper::PopulateTable(village, "id\na\n", "huts.csv");
  EXPECT_THAT(Keys(village.Huts), ElementsAre("c", "b"));
  RulesHelper::PopulateTable(village, R"({"artists": ["Ann", "Bo"]})", "credits.json");
  EXPECT_THAT(village.credits.At("artists"), ElementsAre("Ann", "Bo"));
  // For a field that is not a table the extension does not matter.
  RulesHelper::PopulateTable(village, R"({"level": 7})", "hall.txt");
  EXPECT_EQ(village.hall->level, 7);
  RulesHelper::PopulateTable(village, R"("1a")", "versionHash.json");
  EXPECT_EQ(village.versionHash, "1a");
  // The table is cleared before the extension is looked at, so it ends up empty without an
  // exception.
  RulesHelper::PopulateTable(village, "{}", "Huts.xml");
  EXPECT_TRUE(village.Huts.empty());
}

TEST(RulesHelperTest, KeepsRowsBeforeAnError) {
  const struct {
    std::string_view text, file, message;
  } cases[] = {
      {"id,level\na,1\nb\n", "Huts.csv", "Huts.csv: line 3: 1 values for 2 columns"},
      {"id,sizes\na,1\nb,1,2\n", "Huts.csv", "Huts.csv: line 3: 3 values for 2 columns"},
      {"id,level\na,1\na,1\n", "Huts.csv", "Huts.csv: a: duplicate key"},
      {"id,level\na,1\nb,1.5\n", "Huts.csv",
       "Invalid Type for field=level in config=Huts.csv: b expecting=int value=1.5"},
      {"id,level\na,1\nb,\"1", "Huts.csv", "Huts.csv: line 3: a quote is not closed"},
      {"id,level\na,1\nb,\"1\"0\n", "Huts.csv", "Huts.csv: line 3: text follows a closed quote"},
      {R"({"a": {}, "b": {"level": []}})", "Huts.json",
       "Huts.json: b.level: expected a whole number that the field can hold, not a list"},
  };
  for (const auto& [text, file, message] : cases) {
    Village village;
    try {
      RulesHelper::PopulateTable(village, text, file);
      ADD_FAILURE() << text;
    } catch (const std::runtime_error& error) {
      EXPECT_EQ(error.what(), message);
    }
    EXPECT_THAT(Keys(village.Huts), ElementsAre("a")) << text;
  }
  Village village;
  EXPECT_THROW(RulesHelper::PopulateTable(village, "null", "hall.json"), std::runtime_error);
  // The level is valid and the cost is not. The record is read into a temporary value first, so
  // the hall stays unset.
  EXPECT_THROW(RulesHelper::PopulateTable(village, R"({"level": 7, "cost": []})", "hall.json"), std::runtime_error);
  EXPECT_FALSE(village.hall) << "a record with an error must not be kept in part";
  // A repeated column is refused from the header alone, even when no rows follow.
  EXPECT_THROW(RulesHelper::PopulateTable(village, "id,level,level\n", "Huts.csv"), std::runtime_error);
}

TEST(RulesHelperTest, FindingsContainAllErrors) {
  Village village;
  RulesHelper::Findings findings;
  RulesHelper::PopulateTable(village, "key,height,level\na,3,x\nb,3\nc,3,4", "Huts.csv", &findings);
  RulesHelper::PopulateTable(village, R"({"c": {"height": 1}})", "Huts.json", &findings);
  // Broken JSON is collected as well instead of being thrown.
  RulesHelper::PopulateTable(village, "{", "hall.json", &findings);
  // "Hall" differs in case from the field "hall", so the file is listed as unknown and not as an
  // error.
  RulesHelper::PopulateTable(village, "{}", "Hall.json", &findings);
  RulesHelper::PopulateTable(village, R"({"d": {"sizes": null}})", "Huts.json", &findings);
  EXPECT_THAT(findings.unknown, ElementsAre("Huts.csv: height", "Huts.json: c.height", "Hall.json"));
  EXPECT_THAT(findings.errors,
              ElementsAre(testing::HasSubstr("Huts.csv: a.level:"), testing::HasSubstr("line 3:"),
                          testing::StartsWith("hall.json: "), "Huts.json: d.sizes: expected a list, not null"));
}

}  // namespace
