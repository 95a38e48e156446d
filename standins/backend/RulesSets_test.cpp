/*
 * Checks how JoinSet turns files into tables, using a file set in memory. Valid and broken tables
 * lie side by side in one content, so the test also proves that an error in one table does not
 * hold back the others.
 */
#include "standins/backend/RulesSets.h"

#include <gmock/gmock.h>

namespace standins {
namespace {

struct FilesAsTexts : engine::FileSet {
  std::map<std::string, std::string> files;
  std::string Name() const override { return "content"; }
  std::vector<std::string> List() const override {
    std::vector<std::string> names;
    for (const auto& [name, text] : files) names.push_back(name);
    return names;
  }
  // Returns a copy of the stored text as bytes; at() throws if the test asks for a file that does
  // not exist.
  engine::Bytes Read(const std::string& file) const override {
    const engine::BytesView bytes = engine::AsBytes(files.at(file));
    return {bytes.begin(), bytes.end()};
  }
};

TEST(RulesSetsTest, ATableIsAFileOrAFolderOfFragments) {
  FilesAsTexts content;
  // Besides ordinary tables, this covers a file of another set, comments, and byte order marks.
  // The marks stand in separate ordinary literals, because a raw string would not interpret the
  // escape.
  content.files = {
      {"rules/rules/Towers.json", R"({"t": {"id": "t"}})"},
      {"rules/world/Items/30-more.json", R"({"a": {"cost": ["inv:sc:2", "a:b"]}}  // behind the core)"},
      {"rules/world/Items/10-core.json",
       "\uFEFF"
       R"({"b": {"cost": 1.5}})"},
      {"rules/world/Walls.json", R"({"gate": {"wide": true, "levels": [{"cost": 1}, {"wide": false}]}})"},
      {"rules/world/Sites/1.csv", "\uFEFF# sites\nid,size\na,1\n"},
      {"rules/world/Sites/2.csv", "id,size\nb,2"},
      {"rules/world/Sites.json", R"({"c": {}})"},
      {"rules/world/Sand/1.csv", "id,size\n"},
      {"rules/world/Sand/2.csv", "id\n"},
      {"rules/world/Twins/1.json", R"({"a": {}})"},
      {"rules/world/Twins/2.json", R"({"a": {}})"},
      {"rules/combat/maps/Plains.json", R"({"Map": {}})"},
  };
  const RulesSet set = JoinSet(content, "world");
  // Row "b" comes before "a" because its file sorts first; the keys themselves are not sorted. The
  // file from "rules/rules" must not show up.
  EXPECT_THAT(set.files,
              testing::ElementsAre(
                  std::pair("Items.json", R"({"b":{"id":"b","cost":1.5},)"
                                          R"("a":{"id":"a","cost":[{"type":"inv","data":"sc","quantity":2},"a:b"]}})"),
                  std::pair("Sites.csv", "id,size\na,1\n\nb,2"),
                  std::pair("Walls.json", R"({"gate_00":{"id":"gate_00","Level":0,"UpgradesTo":"gate_01","wide":true,)"
                                          R"("cost":1},"gate_01":{"id":"gate_01","Level":1,"wide":false}})")));
  // Errors follow the order of the table names. Each begins with the file at fault, which is the
  // later one of two that conflict.
  EXPECT_THAT(set.errors,
              testing::ElementsAre("rules/world/Sand/2.csv: the columns differ from those of rules/world/Sand/1.csv",
                                   "rules/world/Sites.json: rules/world/Sites/1.csv fills the same table",
                                   R"(rules/world/Twins/2.json: duplicate key "a")"));
  // In this set the folder remains part of the name, instead of naming a table.
  EXPECT_TRUE(JoinSet(content, "combat").files.contains("combat/maps/Plains.json"));
}

}  // namespace
}  // namespace standins
