/*
 * Writes small files into the folder that the managers read, runs ConfigManager::init on them and
 * checks what was loaded, skipped and logged. The main test calls init three times: with broken
 * maps, after their removal, and without the settings file. A second test checks the text of a
 * RubricTag.
 */
#include "client/rules/ConfigManager.h"

#include <gmock/gmock.h>

#include "client/rules/CombatConfigManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/RulesFileLoader.h"
#include "client/rules/MapConfigManager.h"
#include "client/rules/RubricTag.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Stream.h"

namespace config {
namespace {

struct ConfigManagersTest : testing::Test {
  // The managers read from this fixed folder, so files left behind would be loaded by a later
  // test.
  ~ConfigManagersTest() override { std::filesystem::remove_all(folder); }
  void Write(const std::string& name, std::string_view text) const {
    const std::filesystem::path path = folder / name;
    std::filesystem::create_directories(path.parent_path());
    engine::FileStream file = engine::FileStream::Create(path);
    file.Write(engine::AsBytes(text));
    file.Close();
  }

  const std::filesystem::path folder = RulesFileLoader::GetRootConfigPath() + "/combat";
  engine::LogForTest log;
  const engine::log::Subscription listening = engine::ExpectNoExceptions();
};

TEST_F(ConfigManagersTest, SkipUnreadableMapsButRequireSettings) {
  Write("config.json", R"({"EnergyMaxLevel": 10, "Lighting": {"Position": [0, 30, 0]}})");
  // The layout b comes before the a that it extends. Extends is read as a plain name, so the order
  // does not matter.
  Write("commander_layouts.json", R"({"b": {"Extends": "a"}, "a": {"Objects": [{"EntityID": "tower", "PosX": -34}]}})");
  Write("special_powers.json", "{}");
  Write("maps/Plains.json", R"({"Map": {"PrefabName": "first"}})");
  // Subfolders are read first, so the file above replaces this one.
  Write("maps/old/Plains.json", R"({"Map": {"PrefabName": "second"}})");
  Write("maps/old/Hills.json", R"({"Map": {"PrefabName": "hills"}})");
  // Would fail to parse, but is passed over because of its extension.
  Write("maps/notes.txt", "{");
  // A row needs GridWidth * Digits = 2 * 3 = 6 characters and this one has 3, so the map is
  // refused although its JSON is valid.
  Write("maps/Torn.json",
        R"({"Map": {"GridWidth": 2, "GridHeight": 1, "Precision": 1, "Digits": 3, "GridData": ["002"]}})");
  Write("maps/Broken.json", "{");
  ConfigManager::init();
  EXPECT_FALSE(ConfigManager::isDoneLoading()) << "not all maps could be read";
  EXPECT_EQ(CombatConfigManager::Instance()->Data->EnergyMaxLevel, 10);
  EXPECT_EQ(CommanderLayoutConfigManager::Instance()->Data.At("b").Extends, "a");
  const WylCombatSim::MapConfigManager& maps = *WylCombatSim::MapConfigManager::Instance();
  EXPECT_EQ(maps.GetMap("Plains")->Map.PrefabName, "first");
  EXPECT_EQ(maps.GetMap("Hills")->Map.PrefabName, "hills");
  EXPECT_EQ(maps.mapLookup.size(), 2u) << "maps that cannot be read must be skipped";

  WylCombatSim::MapConfig map = *maps.GetMap("Plains");
  map.Map.EdgeLengthX = 80;
  map.VisualObjects = {{.Name = "Rock", .PosX = 1.5f}};
  maps.SaveMap(folder / "maps/Saved.json", map);
  EXPECT_EQ(engine::AsText(engine::ReadFile(folder / "maps/Saved.json")), R"({
  "Map": {
    "PrefabName": "first",
    "EdgeLengthX": 80,
    "GridData": []
  },
  "Objects": [],
  "VisualObjects": [
    {
      "Name": "Rock",
      "PosX": 1.5
    }
  ]
}
)");

  std::filesystem::remove(folder / "maps/Torn.json");
  std::filesystem::remove(folder / "maps/Broken.json");
  // Drops the messages about the broken maps, so that the last check sees only the one about the
  // settings file.
  log.Take();
  ConfigManager::init();
  EXPECT_TRUE(ConfigManager::isDoneLoading());
  std::filesystem::remove(folder / "config.json");
  ConfigManager::init();
  EXPECT_FALSE(ConfigManager::isDoneLoading());
  // The new instance starts without settings and does not fall back on those of the previous one.
  EXPECT_FALSE(CombatConfigManager::Instance()->Data);
  EXPECT_THAT(log.Take(), testing::ElementsAre(testing::HasSubstr("/combat/config.json")));
}

TEST(RubricTag, NamesTheVersionsOfItsFiles) {
  // The second and fourth versions are empty and show up as NoVersion.
  EXPECT_EQ(Wyl::RubricTag("base", "1a", "", "3c", "").FullTag, "base.b.1a.c.NoVersion.r.3c.w.NoVersion");
}

}  // namespace
}  // namespace config
