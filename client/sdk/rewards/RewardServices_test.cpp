/*
 * Checks the reward services against one fixed login reply that mixes good entries with ones to be
 * dropped. The fixture registers the managers, sets the login data and logs in, so each test
 * starts with connected services. Most tests then query or update a manager directly, while the
 * match test also sends requests and waits for the replies. Expected values follow from the JSON
 * in the constructor, so a change there can affect several tests.
 */
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/rewards/LoginRewards2Manager.h"
#include "client/sdk/rewards/LoginRewardsManager.h"
#include "client/sdk/rewards/MatchManager.h"
#include "client/sdk/rewards/ModesManager.h"
#include "client/sdk/rewards/TuningManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

// Services that no screen of this game shows.
struct RewardServicesTest : FixedRepliesTest {
  RewardServicesTest() {
    config.GameComponents = {CreateManager<LoginRewardsManager>, CreateManager<LoginRewards2Manager>,
                             CreateManager<ModesManager>, CreateManager<TuningManager>, CreateManager<MatchManager>};
    // The entries cover edge cases: a huge row count, cells as lists and as tables, types as
    // numbers and as names in different case, a claim outside the board, progress for a calendar
    // that doesn't exist, and a list of tunings that ends in a plain number.
    loginData = JSON::Parse(R"({
      "loginrewards": {"source": {"rows": 2000000000, "columns": 3, "items": {
                         "1": [{"type": "prize", "prizes": [{"t": "inv", "n": "sc", "q": 5}]}, {}, {"type": 2}],
                         "7": {"0": {"type": "Advance"}, "9": {"type": "Prize"}}}},
                       "claimed": [{"x": 1, "y": 0}, {"x": 1, "y": 8}], "newlyclaimed": [{"x": 1, "y": 0}, {"x": 7, "y": 0}]},
      "loginrewards2": {"loginRewardsUser": {"last": 5, "sources": {"may": {"step": 4}, "gone": {"step": 1}}},
                        "prizesAwarded": {"may": [{"t": "inv", "n": "sc", "q": 5}]},
                        "sources": {"may": {"name": "may", "rows": 2, "columns": 2, "items": [[{}, {}], [{}, {"type": 3}]]}}},
      "modes": {"modeGroups": {"A": {"name": "A", "modes": ["x", "y"]}, "B": {"name": "B", "modes": ["x"]},
                               "y_z": {"name": "C", "modes": ["z"]}, "none": {"name": "D"}},
                "modeData": {"x": {"p": ["y"]}, "y": {}}},
      "tuning": [{"a": {"x": 1, "y": 2}}, {"a": {"y": 3, "kind": "PRIZE", "tint": {"a": 128}, "deep": {"count": 4}}}, 5],
      "matches": {"matchTypes": {"duel": {"retry": true}}, "pendingRetries": {"duel": true}}})");
    // Has to come last, since the managers read their sections of `loginData` when they connect.
    Login();
  }
  template <class T>
  static T& Get() {
    return *Hub::Instance()->GetManager<T>();
  }
};

TEST_F(RewardServicesTest, BoardHasOnlyValidTiles) {
  auto& rewards = Get<LoginRewardsManager>();
  // Row 1 gives the tiles in columns 0 and 2, and row 7 the one in column 0. The empty cell is
  // dropped, and so is column 9, because there are 3 columns.
  ASSERT_EQ(rewards.Tiles().size(), 3u);
  EXPECT_EQ(rewards.GetTilesForRow(1).back().Type, LoginRewardsTile::TileType::Mystery);
  EXPECT_EQ(rewards.Tiles().front().Prizes.size(), 1u);
  bool isNew = false;
  // This tile is in both lists, so it is claimed and also new.
  EXPECT_TRUE(rewards.IsTileClaimed(1, 0, isNew) && isNew);
  EXPECT_FALSE(rewards.IsTileClaimed(1, 8, isNew)) << "a tile outside the board must not count as claimed";
  // This tile is listed as newly claimed but not as claimed, which must count as neither.
  EXPECT_FALSE(rewards.IsTileClaimed(7, 0, isNew) || isNew);
  rewards.ClaimPrizes();
  EXPECT_TRUE(rewards.IsTileClaimed(1, 0, isNew) && !isNew);

  // The update has no "source", so the old board must not survive it.
  rewards.Async("admin-update", R"({"claimed": []})");
  EXPECT_TRUE(rewards.Tiles().empty());
}

TEST_F(RewardServicesTest, CalendarTracksProgress) {
  auto& rewards = Get<LoginRewards2Manager>();
  // The progress for "gone" has no matching calendar and must not create a board.
  ASSERT_EQ(rewards.Boards.size(), 1u);
  const LoginRewards2BoardData& may = rewards.Boards.front();
  // Unlike the login board, a calendar keeps its empty tiles: 2 rows of 2 give 4.
  EXPECT_EQ(may.tiles.size(), 4u);
  EXPECT_EQ(may.tiles.back().type, LoginRewards2TileData::TileType::Special);
  EXPECT_TRUE(may.HasPrizes && rewards.HasNewPrizes);
  // The boards must be updated in place, because `may` still refers to one of them. The new data
  // awards no prizes, so the flag has to be cleared.
  rewards.UpdateBoardsProgress(JSON::Parse(R"({"result": {"loginRewardsUser": {"sources": {"may": {"step": 5}}}}})"));
  EXPECT_EQ(may.progress, 5);
  EXPECT_FALSE(may.HasPrizes);
}

TEST_F(RewardServicesTest, FindsGroupsOfModes) {
  const auto& modes = Get<ModesManager>();
  const auto names = [&](const ModeNames& wanted) {
    std::string found;
    for (const ModeGroup* group : modes.GetGroupsForModes(wanted)) found += group->name;
    return found;
  };
  // The entry "none" has no modes and is dropped.
  EXPECT_EQ(modes.modegroups().size(), 3u);
  // No group has the key "x_y", so both matching groups are returned in the order of their keys.
  EXPECT_EQ(names({"y", "x"}), "AB");
  EXPECT_EQ(names({"z", "y"}), "C") << "a group whose key names exactly these modes must be the only result";
  EXPECT_EQ(names({"q"}), "");
  EXPECT_EQ(modes.GetBestSingleGroupForModes({"y", "x"})->name, "A");
  // The entry for y has no parents, so x is the only one found.
  EXPECT_EQ(modes.GetModeHierarchys({"y", "x"}).size(), 1u);
}

// Its fields differ from the tuning data on purpose, in case, in type or by being absent there, to
// show how each is converted or kept.
struct TunedRecord {
  struct Deep {
    int count = 1;
    static void describe(auto& type) { Fields<&Deep::count>(type); }
  };
  float X = 0;
  std::string y = "old";
  int missing = 7;
  LoginRewardsTile::TileType kind = {};
  engine::Color tint{1, 0, 0, 1};
  engine::Vector2 place{1, 2};
  Deep deep;
  static void describe(auto& type) {
    using T = TunedRecord;
    Fields<&T::X, &T::y, &T::missing, &T::kind, &T::tint, &T::place, &T::deep>(type);
  }
};

TEST_F(RewardServicesTest, AppliesTuningToRecords) {
  const auto& tuning = Get<TuningManager>();
  // Both tables define a.y, and the later one wins.
  EXPECT_EQ(tuning.GetInt("a.y"), 3);
  EXPECT_EQ(tuning.GetInt("a.z", 7), 7);
  TunedRecord record;
  tuning.Apply(record, "a");
  // The value comes from the first table, so the second one adds to "a" instead of replacing it.
  // The key "x" also reaches the field X.
  EXPECT_EQ(record.X, 1);
  // The number 3 is converted to the field's type.
  EXPECT_EQ(record.y, "3");
  EXPECT_EQ(record.missing, 7);
  EXPECT_EQ(record.kind, LoginRewardsTile::TileType::Prize);
  // Just the alpha is tuned, from a range of 0 to 255; the other channels keep their defaults.
  EXPECT_EQ(record.tint, engine::Color(1, 0, 0, 128 / 255.0f));
  EXPECT_EQ(record.deep.count, 4);
}

TEST_F(RewardServicesTest, MatchIsPendingUntilResolved) {
  auto& matches = Get<MatchManager>();
  EXPECT_TRUE(matches.HasPendingMatch("duel") && matches.IsRetryAllowed("duel"));
  int answers = 0;
  // Counts replies without an error, so a failed request would keep the wait below from
  // succeeding.
  const auto onReply = [&](const std::string& error, const Json&) { answers += error.empty(); };
  Reply("/matches/activate-match/race", Json::Table({{"pendingRetry", true}}));
  matches.ActivateMatch(
      "race", [](Request& request) { request.AddData("boats", 3); }, onReply);
  ASSERT_TRUE(Until(world, [&] { return answers == 1; }));
  // The pending type from the login data stays next to the new one, in alphabetical order.
  EXPECT_THAT(matches.GetAllPendingMatches(), ElementsAre("duel", "race"));
  // Leaves out the results and stats, which Send must accept.
  matches.ResolveMatch("race", "m1", {}, {}, onReply);
  ASSERT_TRUE(Until(world, [&] { return answers == 2; }));
  EXPECT_THAT(matches.GetAllPendingMatches(), ElementsAre("duel"));
}

}  // namespace
}  // namespace Hux::Zentro
