/*
 * Runs requests against a test backend and checks the names, pictures, profile searches and
 * rankings that come out. Some tests send requests as the fixture's player, while others call a
 * route's handler inside a transaction, which lets them act as another player or read the result
 * directly. The pushes that wait for a player show what a connected client would hear.
 */
#include <gmock/gmock.h>

#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

TEST_F(RoutesTest, NamesAreValidAndUniqueAndTheFirstIsFree) {
  const auto rename = [&](const char* name) {
    return SendRequest("POST /account/name", Json::Table({{"name", name}}));
  };
  // The refused names are, in order, empty, padded, too short, broken over two lines, and changed
  // by an invisible direction mark. Then come one that differs from "Reed Sila" just in case, the
  // official names, and one longer than 24 characters.
  for (const char* name : {"", " Ada", "A", "Ada\nBob", "Ada\u202E", "reed sila", "SERVER", "Support", "System",
                           "Admin", "Moderator", "A name that nobody could ever remember"}) {
    EXPECT_FALSE(rename(name)) << name;
  }
  const double before = AccountValue("res.hc.v");
  // Clearing the name brings the player back to the start. The refused names above did not count,
  // because SetName checks a name before it counts it.
  backend.SetState(uid, "user.name", "");
  EXPECT_TRUE(rename("Settler-2147483648")) << "the client's own name for a nameless player must be allowed";
  EXPECT_TRUE(rename("Ada"));
  EXPECT_EQ(AccountValue("res.hc.v"), before) << "the first name must be free";
  EXPECT_TRUE(rename("Bea"));
  EXPECT_EQ(AccountValue("res.hc.v"), before - 50);
}

TEST_F(RoutesTest, PicturesOfMissingCommandersAreRefused) {
  EXPECT_FALSE(SendCommand("Player/SetProfilePicture", R"("profile": "icn_cmdr_tl_ombo_01")"))
      << "the picture of a commander whom the player lacks must be refused";
}

TEST_F(RoutesTest, FriendsHearOfANewNameAtOnce) {
  // NotifyOfProfile skips players who are offline, so the fixture's player has to be connected to
  // get the push.
  Connect();
  std::int64_t other = 0;
  backend.Transact([&](Call& call) {
    call.player = call.players.Create("device", "other");
    other = call.Uid();
    call.data = Json::Table({{"target", uid}});
    Routes::Find("POST /chat/inviteFriend")->handler(call);
    call.data = Json::Table({{"name", "Ada"}});
    Routes::Find("POST /account/name")->handler(call);
  });
  std::vector<std::string> names;
  backend.Transact([&](Call& call) {
    for (const Json& push : call.players.Pushes(uid)) {
      const Json& profile = push["payload"];
      if (push["component"].Text() == "UserProfileManager" && profile["uid"].Integer() == other) {
        names.emplace_back(profile["name"].Text());
      }
    }
  });
  // Exactly one push is expected, so a second one for the same change would fail as well.
  EXPECT_THAT(names, testing::ElementsAre("Ada"));
}

TEST_F(RoutesTest, PlayersAreFoundByAPartOfTheirNames) {
  ASSERT_TRUE(SendRequest("POST /account/name", Json::Table({{"name", "Ada Reedling"}})));
  const auto find = [&](const char* name, int most) {
    std::vector<std::string> names;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = Json::Table({{"name", name}, {"maxResults", most}});
      Routes::Find("POST /userprofile/find")->handler(call);
      for (const Json& user : call.result["users"].Items()) names.emplace_back(user["name"].Text());
    });
    return names;
  };
  EXPECT_THAT(find("REED", 10), testing::IsSupersetOf({"Reed Sila", "Ada Reedling"}));
  EXPECT_EQ(find("reed", 1).size(), 1u);
  EXPECT_TRUE(find("", 10).empty());
  EXPECT_TRUE(SendRequest("POST /userprofile/bulk", Json::Table({{"uids", Json::Table({{"1001", true}})}})))
      << "a map in place of a list must cause no error";
}

// Reads the public files of the rankings.
TEST_F(RoutesTest, RankingsListEverybodyBestFirst) {
  for (const char* board : {"players", "alliances"}) {
    Json file;
    backend.Transact([&](Call& call) {
      call.pathSuffix = std::string(board) + "-7.json";
      Routes::Find("GET /open/boards/*")->handler(call);
      file = Hux::JSON::Parse(engine::AsText(*call.file));
    });
    // Starting at the largest value lets the first row pass. Equal scores may follow each other,
    // but ranks must rise by one from 1.
    std::int64_t last = INT64_MAX, rank = 0;
    bool hasPlayer = false;
    for (const Json& row : file["ranks"].Items()) {
      EXPECT_EQ(row["r"].Integer(), ++rank);
      EXPECT_LE(row["s"].Integer(), last);
      last = row["s"].Integer();
      hasPlayer |= row["u"].Integer() == uid;
    }
    EXPECT_EQ(hasPlayer, board == std::string_view("players"));
    EXPECT_EQ(file["maxRank"].Integer(), rank);
    EXPECT_GE(rank, 6);
  }
}

}  // namespace
}  // namespace standins
