/*
 * Runs GachaManager through a login with fixed data and checks lookups, pushed changes, and the
 * replies to draws and claims. Each test starts with the chests from kChests already loaded.
 * Pushes are passed straight to Async and checked at once, while draws get prepared replies and
 * must be awaited with Until.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::Pair;

// Mixes good entries with ones that loading must get past: a number among the groups and the
// attracts, a group without a set, a count without a token. The token "lost" has a count but no
// chest, so it must not show up in the totals.
constexpr const char* kChests = R"({
  "maxspins": 5,
  "groups": [3, {"group": "shore", "set": {"name": "spring", "version": "2", "attracts": ["a", 3, "b"], "boxes": [
      {"name": "free of charge", "token": "shell"},
      {"name": "reed", "token": "shell", "tokenc": {"cost": 1}, "free": 0, "ppl": ["goods", "none", "goods"],
       "cdn": "http://art/", "bg": "/reed.png", "bgs3": true},
      {"name": "clay", "token": "shell", "sc": {"cost": 100, "sale": 80}, "displayname": "Clay chest",
       "featured": [{"t": "inv", "n": "wood", "q": 1}], "cfpl": ["goods"]}]}},
    {"group": "nothing"}],
  "categories": {"x": {"name": "goods", "items": [{"t": "inv", "n": "wood", "q": 5}, {"t": "inv", "n": "salt", "q": 1}]}},
  "tokens": [{"token": "shell", "count": 3}, {"token": "lost", "count": 9}, {"count": 1}],
  "fragments": [{"token": "shell", "count": 2}]
})";

struct GachaTest : FixedRepliesTest {
  GachaTest() {
    config.GameComponents = {CreateManager<GachaManager>};
    loginData.Set("gacha", Json::Table({{"gacha", JSON::Parse(kChests)}, {"check", "1"}, {"refresh", 2'000'000'000}}));
    // Must come last, because the login needs the component and its data, and the tests read the
    // chests right after the constructor.
    Login();
  }
  GachaManager& chests() { return *Hub::Find<GachaManager>(); }
  static std::vector<std::string> Names(const std::vector<RedeemerItem>& items) {
    std::vector<std::string> names;
    for (const RedeemerItem& item : items) names.push_back(item.Data);
    return names;
  }
};

TEST_F(GachaTest, FindsChestsAndCountsTokens) {
  const GachaBoxPtr reed = chests().GetBox("reed");
  const GachaBoxPtr clay = chests().GetBoxForToken("shell");
  ASSERT_TRUE(reed);
  EXPECT_EQ(reed, clay) << "a token must stand for the first chest that it opens";
  EXPECT_EQ(chests().GetBox("free of charge"), nullptr) << "a chest without a price must be left out";
  EXPECT_EQ(reed->SortKey, 1) << "a chest that is left out must still count in the order";
  // Joins three fields to check them in one go: "spring", "2" and "shore".
  EXPECT_EQ(reed->PickSet + reed->Version + reed->Group, "spring2shore");
  // The cdn ends with a slash and bg begins with one, but only one may remain.
  EXPECT_EQ(reed->BackgroundImage, "http://art/reed.png");
  // "goods" is listed twice and gives wood and salt each time; "none" is no known category and
  // adds nothing.
  EXPECT_THAT(Names(reed->PossiblePrizes()), ElementsAre("wood", "salt", "wood", "salt"));
  // Wood is featured and is also in "goods", yet it is expected only once.
  EXPECT_THAT(Names(chests().GetBox("clay")->BoxFeaturedPrizes()), ElementsAre("wood", "salt"));
  EXPECT_TRUE(chests().GetBox("clay")->SoftCurrency.IsOnSale());
  // The images come in reverse order, without the number.
  EXPECT_THAT(chests().GetGachaSet("shore")->AttractImages, ElementsAre("b", "a"));
  // Reed comes first but has no display name, so the label comes from clay.
  EXPECT_EQ(chests().GetTokenLabel("shell"), "Clay chest");

  EXPECT_EQ(chests().MaxCombinedSpins(), 5);
  EXPECT_EQ(chests().GetTokenCount("shell"), 3);
  EXPECT_EQ(chests().GetTokenCount(""), 6) << "tokens must count once for each chest that they open";
  EXPECT_EQ(chests().GetGroupTokenCount("shore"), 6);
  EXPECT_EQ(chests().GetGroupTokenCount(""), 0);
  // 2 fragments of shell, counted for reed and for clay.
  EXPECT_EQ(chests().TotalFragments(), 4);
}

TEST_F(GachaTest, AppliesPushedChanges) {
  const GachaBoxPtr reed = chests().GetBox("reed");
  std::vector<GachaBoxPtr> changed;
  GachaManager::Counts notifiedCounts;
  chests().FreeTimesChanged += [&](const std::vector<GachaBoxPtr>& boxes) { changed = boxes; };
  chests().TokensChanged += [&](const GachaManager::Counts& counts) { notifiedCounts = counts; };
  // The fixture gives reed a free time of 0, which has already passed.
  EXPECT_EQ(reed->FreeState(), GachaBox::Free::Claimable);
  Json change = Json::Table({{"group", "shore"}, {"box", "reed"}, {"free", Time::Now() + 60}});
  chests().Async("FREE", Json::Table({{"changes", Json::List({change})}}));
  EXPECT_THAT(changed, ElementsAre(reed));
  EXPECT_EQ(reed->FreeState(), GachaBox::Free::Wait);
  // The wide tolerance allows for time that passes between the push and this check.
  EXPECT_NEAR(reed->FreeSecondsRemaining(), 60, 29);
  // No chest is called straw, so the listener must not be called. The list is emptied first
  // because it still holds reed from the push before.
  change.Set("box", "straw");
  changed.clear();
  chests().Async("free", Json::Table({{"changes", Json::List({change})}}));
  EXPECT_TRUE(changed.empty());
  chests().Async("token", JSON::Parse(R"({"changes": [{"token": "shell", "count": 1}]})"));
  EXPECT_THAT(notifiedCounts, ElementsAre(Pair("shell", 1)));
  // A token that the push does not mention keeps its count.
  EXPECT_EQ(chests().GetTokenCount("lost"), 9);
}

TEST_F(GachaTest, ReportsResultsOfDrawsAndClaims) {
  std::vector<std::string> heard;
  const auto onReply = [&](const std::string& error, const GachaPickResult* result) {
    // Keeps only the first line of an error, because the text of a chest continues after its name
    // with a line break. Errors of one line stay whole.
    heard.push_back(result ? result->Items.at(0).Data : error.substr(0, error.find('\n')));
  };
  chests().PickFromBox("ford", "reed", "sc", 1, onReply);
  chests().PickFromBox("shore", "straw", "sc", 1, onReply);
  // No waiting is needed: both errors are reported before PickFromBox returns.
  EXPECT_THAT(heard, ElementsAre("Requested a pick on an unknown group: ford", "Requested a pick on an null box"));
  heard.clear();
  // Drops the calls recorded so far, so that the first one taken below is the draw.
  TakeCalls();
  Reply("/gacha/pick", JSON::Parse(R"({"items": [{"t": "inv", "n": "salt", "q": 1}]})"));
  chests().PickFromBox("shore", "reed", "token", 1, onReply);
  ASSERT_TRUE(Until(world, [&] { return heard.size() == 1; }));
  const Json request = TakeCalls().at(0).body;
  // The request names the set "spring", not the group "shore".
  EXPECT_EQ(request["set"].Text(), "spring");
  EXPECT_EQ(request["payment"].Text(), "token");
  Reply("/gacha/pick", JSON::Parse(R"({"items": []})"));
  chests().PickFromBox("shore", "reed", "token", 1, onReply);
  ASSERT_TRUE(Until(world, [&] { return heard.size() == 2; }));
  // The leading ^ must not reach the callback, which hears "No."
  ReplyWithError("/gacha/pick", "^No.");
  chests().PickFromBox("shore", "reed", "token", 1, onReply);
  ASSERT_TRUE(Until(world, [&] { return heard.size() == 3; }));
  EXPECT_THAT(heard, ElementsAre("salt", "Couldn't afford the Gacha Spin Name:reed", "No."));

  std::int32_t next = 0, count = 0;
  Reply("/gacha/claimfree", JSON::Parse(R"({"token": "shell", "count": 4})"));
  chests().ClaimFreeBox(chests().GetBox("reed").get(),
                        [&](const std::string&, const GachaTokenCount* counter, std::int32_t free) {
                          count = counter->Count;
                          next = free;
                        });
  // next starts at 0, so the -1 for a reply without "free" is enough to end the wait.
  ASSERT_TRUE(Until(world, [&] { return next != 0; }));
  EXPECT_EQ(next, -1);
  EXPECT_EQ(count, 4);
}

}  // namespace
}  // namespace Hux::Zentro
