/*
 * Plays through signing in and choosing a side against a test backend, then checks what each
 * player has in the stored state. Most steps go through SendRequest, which reports success. Where
 * a test needs the answer itself, it calls the route's handler inside a transaction and reads
 * call.result. State carries over between the steps of a test, so their order matters: a second
 * choice of side, for example, only means something after the first. The last test creates its
 * players directly and applies a developer's choices to them.
 */
#include "standins/backend/routes/Login.h"

#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "standins/backend/routes/Goals.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

// The town decides how far the test's player has come. In "undecided", the default, they still
// have to choose a side. Derived fixtures pass another town and keep the helpers.
struct SidesTest : RoutesTest {
  explicit SidesTest(const char* town = "undecided") : RoutesTest(town) {}
  bool Choose(const char* faction) {
    return SendRequest("POST /player/switch_faction", Json::Table({{"faction", faction}}));
  }
  // Returns the player that the device signs in as now.
  std::int64_t Chosen() {
    // The lookup goes by the device rather than by uid, so the result changes when a choice of
    // side makes the device sign in as another player.
    std::int64_t chosenUid = 0;
    backend.Transact([&](Call& call) { chosenUid = Uid(call.players.FindByIdentity("device", "d")); });
    return chosenUid;
  }
  std::string FactionOf(std::int64_t player) { return Hux::Dot::String("user.faction", backend.State(player)); }
};

TEST_F(SidesTest, OneDeviceHasAPlayerOnEachSide) {
  // This is set before the first choice, so that the checks below can tell whether settings
  // survive it and also reach the player of the second side.
  backend.SetState(uid, "account.ds.profile", Json::Table({{"music", false}}));
  // A refused side must not use up the choice: the next one still goes to the same player.
  EXPECT_FALSE(Choose("Nobody"));
  ASSERT_TRUE(Choose("Kovant"));
  EXPECT_EQ(Chosen(), uid);
  EXPECT_EQ(FactionOf(uid), "Kovant");
  EXPECT_EQ(Hux::Dot::String("account.bases.0.buildingData.0.buildingConfigId", backend.State(uid)),
            "kovant_commons_01");
  EXPECT_GT(Hux::Dot::Long("world.userEntities.0.ts", backend.State(uid)), 0) << "the base must be on the map";
  EXPECT_TRUE(Hux::Dot::Find("account.ds.profile", backend.State(uid)).IsTable()) << "the settings must be kept";

  ASSERT_TRUE(Choose("Tehlani"));
  const std::int64_t other = Chosen();
  EXPECT_EQ(FactionOf(other), "Tehlani");
  // The fallback is true, so the check also fails if the setting has not been carried over at all.
  EXPECT_FALSE(Hux::Dot::Bool("account.ds.profile.music", backend.State(other), true)) << "music must stay off";
  EXPECT_EQ(FactionOf(uid), "Kovant");
  // Returning to a side must bring back its first player instead of creating a third.
  ASSERT_TRUE(Choose("Kovant"));
  EXPECT_EQ(Chosen(), uid);
}

// After a player has been deactivated, their side starts with a new one, who may take the name.
TEST_F(SidesTest, DeactivatedPlayersFreeTheirNameAndPosition) {
  ASSERT_TRUE(Choose("Kovant"));
  ASSERT_TRUE(Choose("Tehlani"));
  const std::int64_t other = Chosen();
  // Going back to the first side makes uid the player who is renamed and deactivated, while the
  // other side still has a player to fall back on.
  ASSERT_TRUE(Choose("Kovant"));
  const auto rename = [&] { return SendRequest("POST /account/name", Json::Table({{"name", "Ada"}})); };
  EXPECT_TRUE(rename());
  ASSERT_TRUE(SendRequest("POST /account/deactivateUid", Json::Table()));
  EXPECT_EQ(Hux::Dot::Find("world.userEntities", backend.State(uid)).Size(), 0u) << "the base must leave the map";
  EXPECT_EQ(Chosen(), other);
  ASSERT_TRUE(Choose("Kovant"));
  // Neither of the two earlier players may come back. A uid above that of the second one shows
  // that the side has a player created later.
  EXPECT_GT(Chosen(), other);
  uid = Chosen();
  EXPECT_TRUE(rename());
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    // The limit leaves room for more than one match. With a limit of 1, a deactivated player who
    // still had the name could go unnoticed.
    call.data = Json::Table({{"name", "Ada"}, {"maxResults", 9}});
    Routes::Find("POST /userprofile/find")->handler(call);
    EXPECT_EQ(call.result["users"].Size(), 1u) << "the player who has left must not be found";
  });
}

struct SecondTownTest : SidesTest {
  SecondTownTest() : SidesTest("newcomer") {}
};

TEST_F(SecondTownTest, ClientNamesThePlayerOfASecondTown) {
  ASSERT_TRUE(Choose("Kovant"));
  ASSERT_TRUE(Choose("Tehlani"));
  // Without a separate second player, the check of the name would look at the first one again.
  ASSERT_NE(Chosen(), uid);
  EXPECT_EQ(Hux::Dot::String("user.name", backend.State(Chosen())), "")
      << "the backend must leave the name to the client, which only names players without one";
}

TEST_F(SecondTownTest, GoalsNameThePrizesOfTheirOwnSideBeforeThePlayerHasOne) {
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    // No side has been chosen here, so one answer must hold the goals for both: the plain key has
    // one commander's shards as its prize, and the key that ends in the side's name has another's.
    const Json goals = GoalsLoginData(call)["achievementData"];
    EXPECT_EQ(goals["day_all"]["prizes"][0]["data"], "shrd_cmdr_tl_ombo");
    EXPECT_EQ(goals["day_all_Kovant"]["prizes"][0]["data"], "shrd_cmdr_kovant_maru");
  });
}

// Logs in with a zone and returns the zone that is stored afterwards. The login must succeed even
// when the new zone is not taken over, as with 7200 on the first day, which leaves 3600 in place.
TEST_F(SidesTest, TheTimeZoneChangesAtMostOnceADay) {
  const auto zoneAfterLogin = [this](int zone) {
    const Json device = Json::Table({{"udid", "d"}});
    EXPECT_TRUE(SendRequest("POST /auth/login",
                            Json::Table({{"authenticator", "device"}, {"credentials", device}, {"tz", zone}})));
    return Hux::Dot::Long("user.tz", backend.State(uid));
  };
  EXPECT_EQ(zoneAfterLogin(3600), 3600);
  EXPECT_EQ(zoneAfterLogin(7200), 3600) << "another midnight must not reset the prices of the day";
  // A full day of 86400 seconds must pass before the same request for 7200 takes effect.
  backend.AddTime(86400);
  EXPECT_EQ(zoneAfterLogin(7200), 7200);
}

TEST_F(SidesTest, StoresSellGoodsOfTheChosenSide) {
  // Fetching first matters: goods picked while the player had no side must not remain once they
  // have chosen one.
  ASSERT_TRUE(SendRequest("GET /store/fetch", Json::Table()))
      << "the login fills the stores before the player has a side";
  ASSERT_TRUE(Choose("Tehlani"));
  int ownItems = 0;
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    Routes::Find("GET /store/fetch")->handler(call);
    for (const Json& store : call.result.Items()) {
      for (const Json& ware : store["items"].Items()) {
        for (const Json& good : ware["redeemers"].Items()) {
          // Goods are nested as stores, wares and redeemers. The pointer is null for goods that
          // have no item config, and these count for neither side.
          const Item* item = WorldRulesFacade::Instance().GetItemConfig(good["data"].Text());
          EXPECT_FALSE(item && item->faction == "Kovant") << good.ToText();
          if (item && item->faction == "Tehlani") ++ownItems;
        }
      }
    }
  });
  // Without this count, empty stores would pass the test, as there would be no goods of the wrong
  // side in them.
  EXPECT_GT(ownItems, 0);
}

TEST_F(SidesTest, NewcomersFindGoalsAndMailOnceTheyHaveASide) {
  // The account is loaded once before the choice, as a client without a side would do. What
  // depends on the side must still arrive with the refresh that follows it.
  ASSERT_TRUE(SendRequest("GET /account/data", Json::Table()));
  ASSERT_TRUE(Choose("Tehlani"));
  ASSERT_TRUE(SendRequest("GET /autorefresh/*", Json::Table(), "message"));
  const Json player = backend.State(uid);
  EXPECT_TRUE(player["account"]["playerData"]["otaLog"].Has("founder"));
  EXPECT_GT(player["account"]["playerData"]["cLog"].Size(), 0u) << "the newcomers' event must show its time";
  ASSERT_GT(player["inbox"].Size(), 0u);
  // Messages may lack an image, but one that is present must be text, not null or another type.
  for (const auto& [id, message] : player["inbox"].Members()) {
    EXPECT_TRUE(!message.Has("imageUrl") || message["imageUrl"].IsText()) << message.ToText();
  }
  // The mail comes with time, so the clock moves on by 100 seconds. The search covers the text of
  // the whole inbox because the message's id is not known here.
  backend.AddTime(100);
  EXPECT_NE(backend.State(uid)["inbox"].ToText().find("ID_MAIL_RECRUIT_SUBJECT"), std::string::npos)
      << "players who begin on the continent need a second commander, too";
}

// If an empty identity matched an account, anybody could sign in as any player.
TEST_F(SidesTest, AccountsAreFoundOnlyByIdentity) {
  // Returns how many accounts the backend lists for a set of identities, given as JSON with the
  // kind of identity as key.
  const auto found = [&](const char* identities) {
    std::size_t count = 0;
    backend.Transact([&](Call& call) {
      call.data = Json::Table({{"auth", Hux::JSON::Parse(identities)}});
      Routes::Find("POST /auth/enumerate")->handler(call);
      count = call.result.Size();
    });
    return count;
  };
  // The valid identity shows that the lookup works at all, so that the zeros below mean something.
  EXPECT_EQ(found(R"({"device": {"id": "d"}})"), 1u);
  // The cases are an identity without an id, one with an empty id, and a mix of another kind
  // without an id and an empty kind.
  for (const char* identities :
       {R"({"device": {}})", R"({"device": {"id": ""}})", R"({"facebook": {}, "": {"id": ""}})"}) {
    EXPECT_EQ(found(identities), 0u) << identities;
  }
}

TEST_F(SidesTest, AnAccountShowsTheLevelOfItsStronghold) {
  ASSERT_TRUE(Choose("Kovant"));
  // The level 7 is a decoy from the level rewards. The answer must still be 1, the level of a
  // stronghold that has just been founded.
  backend.SetState(uid, "account.levelrewards.xp.last_awarded_level", 7);
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    Routes::Find("GET /player/fetchAccountSelectData")->handler(call);
    EXPECT_EQ(Hux::Dot::Integer("kovantAccount.gameStats.cul", call.result), 1);
  });
}

// Changes the state into what an older world could hold, then signs in. SignIn runs within the
// caller's transaction and replaces call.data. Its assertion ends only SignIn itself, not the test
// that called it.
struct OldWorldsTest : RoutesTest {
  void SignIn(Call& call) {
    call.data = Hux::JSON::Parse(R"({"authenticator": "device", "credentials": {"udid": "d"}})");
    Routes::Find("POST /auth/login")->handler(call);
    ASSERT_EQ(call.Uid(), uid);
  }
};

TEST_F(OldWorldsTest, PlayersGetOnlyWhatTheyLack) {
  backend.SetState(uid, "account.events", Hux::JSON::Parse(R"({"check": "e0", "events": []})"));
  backend.SetState(uid, "account.dailyBonus", Json::Table());
  // This replaces the whole balance, so it loses its growth as well as its value, while the line
  // for "pve" changes only the value and keeps the rest.
  backend.SetState(uid, "account.res.rally", Json::Table({{"v", 0}}));
  backend.SetState(uid, "account.res.pve.v", 7);
  backend.SetState(uid, "account.buffs.activeBuffs",
                   Hux::JSON::Parse(R"([{"id": "max_marches", "c": 1, "s": {"room_ashore": 1}}])"));
  backend.Transact([&](Call& call) {
    // A copied Json refers to the same data, so removing from it changes the stored player.
    Json balances = call.players.Find(uid)["account"]["res"];
    balances.Remove("avec");
    SignIn(call);
    // The second login must add nothing more: one old buff and two new ones make 3, where adding
    // them twice would make 5.
    SignIn(call);
    Routes::Find("GET /account/data")->handler(call);
    EXPECT_GT(Hux::Dot::Find("events.events.events", call.result).Size(), 0u);
    EXPECT_FALSE(call.result.Has("dailyBonus")) << "clients only ask for the bonuses if this is missing";
    EXPECT_EQ(call.result["res"]["rally"]["v"], 5);
    EXPECT_TRUE(call.result["res"]["rally"].Has("growthInterval"));
    EXPECT_EQ(call.result["res"]["pve"]["v"], 7) << "stamina that grows must stay as it is";
    EXPECT_GT(call.result["res"]["avec"]["max"].Integer(), 0);
    EXPECT_EQ(call.result["buffs"]["activeBuffs"].Size(), 3u) << "old research must bring its two new buffs, once";
  });
}

TEST_F(OldWorldsTest, OnlyMarksWithAnEventRemain) {
  // Each mark says that an event is on its way. A mark without such an event would block it
  // forever, so the login must drop it. Here the event for room "2--1" saves that answer but not
  // "1--1", and the question of "aid" 2 saves "ask-2" but not "ask-1" or "rally-2". Two kinds of
  // event save patrols: "A-2" is setting out and "A-3" arriving.
  backend.Transact([&](Call& call) {
    const Json marks = Hux::JSON::Parse(R"({"chat-talk": {"isPlanned": true, "answers": {"1--1": true, "2--1": true}},
                                            "deeds": {"ask-1": true, "ask-2": true, "rally-2": true},
                                            "patrols": {"A-1": true, "A-2": true, "A-3": true},
                                            "island-mates": {"i1": true, "i2": true}})");
    for (const auto& [part, content] : marks.Members()) call.state[part] = content;
    const Json events = Hux::JSON::Parse(R"([{"event": "chat-reply", "data": {"room": "2--1"}},
                                             {"event": "people-ask", "data": {"aid": 2}},
                                             {"event": "patrol-sets-out", "data": {"eid": "A-2"}},
                                             {"event": "army-arrives", "data": {"eid": "A-3"}},
                                             {"event": "mates-go-on", "data": {"id": "i2"}}])");
    // Pending events lie beside the marks at the top of the state, under the keys "due-1" to
    // "due-5".
    for (std::size_t i = 0; i < events.Size(); ++i) call.state[fmt::format("due-{}", i + 1)] = events[i];
    call.players.Find(uid).Set("isRaidPlanned", /*value=*/true);
    SignIn(call);
  });
  EXPECT_EQ(backend.State("chat-talk"), Hux::JSON::Parse(R"({"answers": {"2--1": true}})"));
  EXPECT_EQ(backend.State("deeds"), Hux::JSON::Parse(R"({"ask-2": true})"));
  EXPECT_EQ(backend.State("patrols"), Hux::JSON::Parse(R"({"A-2": true, "A-3": true})"));
  EXPECT_EQ(backend.State("island-mates"), Hux::JSON::Parse(R"({"i2": true})"));
  EXPECT_FALSE(backend.State(uid)["isRaidPlanned"].Bool(true));
}

// Each case applies the choices twice, first to a player without the mark "isNew" and then with
// it. Only the second time may the town change. "Max" must lead to commons of level 3, the other
// towns to level 1, and empty choices leave the player without a town or side.
TEST(NewPlayers, BeginWithTheSideAndTownThatADeveloperChose) {
  static const struct {
    const char *faction, *begin;
    bool isFree;
    const char* commons;  // config id of the player's commons, which depends on the side and the level
  } kCases[] = {{"Kovant", "Default", true, "kovant_commons_01"},
                {"Tehlani", "Max", true, "tl_commons_03"},
                {"Tehlani", "SacredSite_1", true, "tl_commons_01"},
                {"", "", false, ""}};
  Backend backend({.allowsCheats = true});
  for (const auto& [faction, begin, isFree, commons] : kCases) {
    backend.Transact([&](Call& call) {
      call.player = call.players.Create("device", "d");
      // Reads call.player anew at each call, so it shows the town before and after the choices.
      const auto home = [&] {
        return Hux::Dot::String("account.bases.0.buildingData.0.buildingConfigId", call.player);
      };
      call.data = engine::Json::Table(
          {{"desiredFactionHack", faction}, {"desiredTemplateHack", begin}, {"disableNUE", isFree}});
      const std::string homeBefore = home();
      ApplyDeveloperChoices(call);
      EXPECT_EQ(home(), homeBefore) << "a player who is not new must keep their town";
      call.player.Set("isNew", /*value=*/true);
      ApplyDeveloperChoices(call);
      EXPECT_EQ(home(), commons);
      EXPECT_EQ(call.player["user"]["faction"].Text(), faction);
    });
  }
}

}  // namespace
}  // namespace standins
