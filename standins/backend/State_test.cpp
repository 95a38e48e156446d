/*
 * Checks what State keeps across commits, crashes, damage and restarts, and how its parts behave
 * in memory. Several tests edit state.log directly and then start a new State to see what it reads
 * back. A State locks its folder until it is destroyed, so inner scopes and temporaries end one
 * before the next begins. Two tests pass an empty path, which keeps everything in memory.
 */
#include "standins/backend/State.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Stream.h"
#include "engine/platform/TemporaryFolder.h"

namespace standins {
namespace {

using engine::Json;

TEST(StateTest, SavesCompleteChangesOnly) {
  const engine::TemporaryFolder folder;
  const std::string file = folder.Path() + "/state.log";
  const auto market = [&] { return State(folder.Path())["market"]["wood"].Integer(); };
  {
    State state(folder.Path());
    state["market"].Set("wood", 1);
    state["town"].Set("name", "Elm");
    EXPECT_TRUE(state.Commit());
    EXPECT_FALSE(state.Commit());
    state["market"].Set("wood", 2);
    state.Rollback();
    EXPECT_EQ(state["market"]["wood"].Integer(), 1);
    // An emptied part is saved as its name without JSON, which makes the next start drop the older
    // value.
    state["town"].Clear();
    EXPECT_TRUE(state.Commit());
    EXPECT_FALSE(state.Has("town"));
  }
  std::ofstream(file, std::ios::app) << "market {\"wood\":3}\n";  // an incomplete change, as after a crash
  EXPECT_EQ(market(), 1);
  EXPECT_FALSE(std::filesystem::exists(file + ".broken"));
  {
    // The first Commit of a new State rewrites the file from the parts it has read, without the
    // stray line. If it only appended, the empty line after the new change would complete the
    // stray one, and wood would become 3.
    State state(folder.Path());
    state["town"].Set("name", "Oak");
    state.Commit();
  }
  EXPECT_EQ(market(), 1);
  // Such files are read after state.log, so 4 wins over the saved 1.
  std::ofstream(folder.Path() + "/market.json") << "{\"wood\": 4}  // by hand";
  EXPECT_EQ(market(), 4);
}

TEST(StateTest, TwoProgramsCannotShareAFolder) {
  const engine::TemporaryFolder folder;
  const State state(folder.Path());
  // flock also conflicts between two separate opens in one process, so a second State is enough
  // here.
  EXPECT_THROW(State(folder.Path()), std::system_error);  // two programs would overwrite each other's changes
}

TEST(StateTest, OthersCannotReadTheFile) {
  using std::filesystem::perms;
  const engine::TemporaryFolder folder;
  State state(folder.Path());
  state["town"].Set("name", "Elm");
  state.Commit();
  const perms allowed = std::filesystem::status(folder.Path() + "/state.log").permissions();
  EXPECT_EQ(allowed & (perms::group_all | perms::others_all), perms::none);
}

TEST(StateTest, KeepsACopyOfADamagedFile) {
  const engine::TemporaryFolder folder;
  const std::string file = folder.Path() + "/state.log";
  const std::string zeros(4096, '\0');
  const auto woodAfterStart = [&](const std::string& text) {  // starts with this file, and returns the wood in it
    std::ofstream(file) << text;
    State state(folder.Path());
    const std::int64_t wood = state["market"]["wood"].Integer();
    state["town"].Set("name", "Elm");
    state.Commit();  // replaces the file
    return wood;
  };
  const auto copy = [&] { return std::string(engine::AsText(engine::ReadFile(file + ".broken"))); };
  EXPECT_EQ(woodAfterStart("no state at all"), 0);
  EXPECT_EQ(copy(), "no state at all");
  for (const std::string& nothing : {std::string(), zeros}) {
    EXPECT_EQ(woodAfterStart(nothing), 0);
    EXPECT_EQ(copy(), "no state at all") << "a file without text must not replace the copy";
  }
  const std::string partly = "market {\"wood\":1}\n\nmarket {\"wo" + zeros + "\n\n";
  EXPECT_EQ(woodAfterStart(partly), 1) << "an older value must replace a damaged one";
  EXPECT_EQ(copy(), partly);
}

TEST(StateTest, LeavesFilesOfLaterVersionsAlone) {
  const engine::TemporaryFolder folder;
  const std::string file = folder.Path() + "/state.log";
  {
    State state(folder.Path());
    state["market"].Set("wood", 1);
    state.Commit();
  }
  // Commit adds "time" itself. The version line is taken out while reading, so it is not listed.
  EXPECT_EQ(State(folder.Path()).Names(""), (std::vector<std::string>{"market", "time"}));
  std::string text(engine::AsText(engine::ReadFile(file)));
  const std::string version = "\"version\":";
  ASSERT_NE(text.find(version), text.npos);
  text.insert(text.find(version) + version.size(), "9");  // turns version 1 into 91
  std::ofstream(file) << text;
  EXPECT_THROW(State(folder.Path()), std::runtime_error);
  EXPECT_EQ(engine::AsText(engine::ReadFile(file)), text);
}

// Changing a branch that was added to two parts affects only one of them.
TEST(StateTest, PartsShareNothing) {
  State state({});
  state["a"].Set("army", Json::Table({{"size", 1}}));
  state["b"].Set("army", state["a"]["army"]);
  // Commit deep-copies each changed part, which separates the branch that both share until then.
  state.Commit();
  Json(state["a"]["army"]).Set("size", 2);
  state.Commit();
  EXPECT_EQ(state["b"]["army"]["size"].Integer(), 1);
}

TEST(StateTest, AnEmptiedPartCanBeFilledAgainAtOnce) {
  State state({});
  state["room"].Set("name", "Elm");
  state["room"] = {};
  // This access replaces the null with a table that the copy shares, so filling the copy fills the
  // part.
  Json room = state["room"];
  room.Set("name", "Oak");
  EXPECT_EQ(state["room"]["name"].Text(), "Oak");
}

TEST(StateTest, RemovesOutdatedValuesFromTheFile) {
  const engine::TemporaryFolder folder;
  State state(folder.Path());
  const std::string text(1 << 20, 'x');
  // Four commits bring the file just above its limit of about 4 MiB. The fifth first rewrites it
  // with the one saved value, about 1 MiB, and then appends, so the file ends near 3 MiB instead
  // of 6.
  for (int i = 0; i < 6; ++i) {
    state["large"].Set("text", text + std::to_string(i));
    state.Commit();
  }
  EXPECT_LT(std::filesystem::file_size(folder.Path() + "/state.log"), 4u << 20);
}

}  // namespace
}  // namespace standins
