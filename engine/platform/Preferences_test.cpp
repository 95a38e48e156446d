/*
 * Checks that preferences survive restarts, failed saves, damaged files and a second running
 * instance. Reload stands in for a restart: it finishes a waiting save, drops what was not saved
 * and reads the file again. Several tests write to the file or its neighbours directly, to create
 * states that the interface alone would not produce.
 */
#include "engine/platform/Preferences.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <limits>

#include "engine/core/AtomicFile.h"
#include "engine/core/Json.h"
#include "engine/platform/Directories.h"

namespace engine {
namespace {

// Begins with a slash because the directory's path has no separator at the end.
const std::string kFile = "/preferences.json";

TEST(Preferences, KeepTheirTypesAcrossARestart) {
  preferences::SetText("name", "Zoë \"\n\x01");
  preferences::SetInteger("whole", -7);
  preferences::SetNumber("three", 3);
  preferences::SetNumber("fraction", 0.1f);
  preferences::SetNumber("endless", std::numeric_limits<float>::infinity());
  preferences::SetInteger("gone", 1);
  preferences::Delete("gone");
  preferences::Save();
  // Reload must finish the save above with -7, its copy of the values, and drop this 8.
  preferences::SetInteger("whole", 8);  // never saved
  preferences::Reload();

  EXPECT_EQ(preferences::Text("name"), "Zoë \"\n\x01");
  EXPECT_EQ(preferences::Integer("whole"), -7);
  EXPECT_EQ(preferences::Number("three"), 3);
  EXPECT_EQ(preferences::Number("fraction"), 0.1f);
  EXPECT_EQ(preferences::Number("endless"), std::numeric_limits<float>::infinity());
  EXPECT_FALSE(preferences::Has("gone"));

  EXPECT_EQ(preferences::Integer("three", 5), 5);  // stored as another type
  EXPECT_EQ(preferences::Text("whole", "none"), "none");
}

TEST(Preferences, ACrashWhileSavingKeepsTheOldValues) {
  preferences::SetInteger("a", 1);
  preferences::SaveNow();
  // Saving writes to this name first and then renames it over the real file. Reload reads only the
  // real file, and the next save overwrites this one.
  std::ofstream(directories::Persistent() + kFile + ".new") << "{\"integers\": {\"a\"";  // an incomplete file
  preferences::Reload();
  EXPECT_EQ(preferences::Integer("a"), 1);
  preferences::SetInteger("a", 2);
  preferences::Save();
  preferences::Reload();
  EXPECT_EQ(preferences::Integer("a"), 2);
}

TEST(Preferences, ChangesOfAFailedSaveAreSavedByTheNextOne) {
  const std::string inTheWay = directories::Persistent() + kFile + ".new";
  // A folder with the name of the new file makes opening it for writing fail, and with it the
  // save.
  std::filesystem::create_directories(inTheWay);
  preferences::SetInteger("a", 7);
  preferences::SaveNow();
  std::filesystem::remove(inTheWay);
  // Nothing has changed since the failed save, but Save goes on because the last write failed. The
  // writer has kept a = 7 for this.
  preferences::SaveNow();
  preferences::Reload();
  EXPECT_EQ(preferences::Integer("a"), 7);
}

TEST(Preferences, TwoRunsKeepTheChangesOfEachOther) {
  const auto changeElsewhere = [](const char* key, int value) {  // as another instance of the game does
    const std::string name = directories::Persistent() + kFile;
    const Json all = ReadJson(AsText(ReadFile(name))).value;
    Json(all["integers"]).Set(key, value);
    WriteFile(name, AsBytes(all.ToText()));
  };
  preferences::SetInteger("a", 1);
  preferences::SaveNow();
  changeElsewhere("b", 2);
  preferences::SetInteger("c", 3);
  // This run does not know b. It survives because the save reads the file again and applies only
  // the change of c to it.
  preferences::SaveNow();
  changeElsewhere("a", 5);
  preferences::SetInteger("d", 4);
  // Only d has changed since the last save, so the 5 written elsewhere stays, although this run
  // still holds a = 1.
  preferences::SaveNow();
  preferences::Reload();
  EXPECT_EQ(preferences::Integer("a"), 5) << "a run must not repeat what it has saved before";
  EXPECT_EQ(preferences::Integer("b"), 2);
  EXPECT_EQ(preferences::Integer("c"), 3);
  EXPECT_EQ(preferences::Integer("d"), 4);
}

TEST(Preferences, ValuesOfTheWrongTypeOrSizeAreAbsent) {
  // 4294967297 is 2^32 + 1, which would turn into 1 if it were cut to 32 bits. Numbers must be
  // stored as text that is a number to its end, which rules out both "much" and a plain 1.
  std::ofstream(directories::Persistent() + kFile)
      << R"({"texts": {"a": 5}, "integers": {"b": 4294967297, "c": "1", "d": 1.5}, "numbers": {"e": "much", "f": 1}})";
  preferences::Reload();
  for (const char* key : {"a", "b", "c", "d", "e", "f"}) EXPECT_FALSE(preferences::Has(key)) << key;
}

TEST(Preferences, ABrokenFileIsRenamedAndIgnored) {
  std::ofstream(directories::Persistent() + kFile) << "{\"integers\": {\"a\": 1,,}}";
  preferences::Reload();
  EXPECT_FALSE(preferences::Has("a"));
  // The damaged file is moved aside, so a later save does not overwrite it.
  EXPECT_TRUE(std::filesystem::exists(directories::Persistent() + kFile + ".broken"));
}

}  // namespace
}  // namespace engine
