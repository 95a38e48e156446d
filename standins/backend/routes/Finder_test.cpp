/*
 * Checks the searches against the backend's own map by calling the route handlers inside a
 * transaction. The helpers build the request and reduce the reply to a text such as "31,24", so
 * most tests compare positions. Expected positions belong to the objects on that map; tests that
 * need another situation first change it with script requests.
 */
#include "client/rules/world/FindCommands.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

// A player whose base is at 30,30.
struct FinderTest : RoutesTest {
  // `data` holds the fields without the outer braces. The result is copied inside the transaction,
  // so that it no longer depends on the call.
  Json Find(const std::string& route, const std::string& data) {
    Json result;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = Hux::JSON::Parse("{" + data + "}");
      Routes::Find("POST /world/" + route + "/*")->handler(call);
      result = call.result.DeepCopy();
    });
    return result;
  }
  // The command travels as JSON text inside JSON. Making a Json of the text and writing it adds
  // the quotes and escapes that this needs.
  std::string Nearest(const std::string& command, const std::string& fields) {
    const Json pos = Find("cmd/" + command, R"("cmdData": )" + Json("{" + fields + "}").ToText())["pos"];
    return fmt::format("{},{}", pos["q"].Integer(), pos["r"].Integer());
  }
};

TEST_F(FinderTest, FindsTheNearestTargetsOfEachKind) {
  const Json found = Find("findTargets", R"("itemId": "base_wood", "combatPower": 0)")["searchResults"];
  std::map<std::int64_t, int> counts;
  for (const Json& target : found.Items()) ++counts[target["targetType"].Integer()];
  EXPECT_EQ(counts[0], 3) << found.ToText();  // woods
  EXPECT_GE(counts[3], 1);                    // bases with wood
  EXPECT_EQ(found[0]["objectData"]["c"].Text(), "wmh_timber");
  const Json fights = Find("findAllCombats", R"("combatPower": 0)")["searchResults"];
  EXPECT_GT(fights.Size(), 0u);
  // A power of 1 is too low for each listed kind, so all of them fall back to a search without a
  // limit and give the same list as a power of 0.
  EXPECT_EQ(Find("findAllCombats", R"("combatPower": 1)")["searchResults"].ToText(), fights.ToText())
      << "if no target is weak enough, stronger ones must be listed";
}

TEST_F(FinderTest, AnswersEachCommand) {
  EXPECT_EQ(Nearest("FindHarvestableCommand", R"("harvestableId": "wmh_grove")"), "31,24");
  EXPECT_EQ(Nearest("FindHarvestableTypeCommand", R"("harvestableType": "", "isRally": true)"), "31,24");
  // No patrol has this commander, so even the fallback without a power limit finds nothing.
  EXPECT_EQ(Nearest("FindNPCCommanderCommand", R"("commanderId": "nobody")"), "-1,-1");
  EXPECT_EQ(Nearest("FindOutpostOfLevelCommand", R"("level": 1)"), "25,35");
  EXPECT_EQ(Nearest("FindOutpostOfLevelCommand", R"("level": -1)"), "25,35")
      << "without a level, an outpost of any level must be found";
  EXPECT_NE(Nearest("FindItemCommand", R"("type": 0, "itemId": "base_wood")"), "-1,-1");
}

TEST_F(FinderTest, FindsAPositionNextToAnotherMemberOfTheAlliance) {
  const auto hexNearAllies = [&](const char* rank) {
    EXPECT_TRUE(SendRequest("SCRIPT alliance", Json::Table({{"uid", uid}, {"tag", "REED"}, {"rank", rank}})));
    return Nearest("FindHexNearAllianceLeaderCommand", "");
  };
  // As a member, the player is led to the leader's base. As the leader, they are left out of the
  // list themselves, and another member's base must give the same position.
  const std::string nearLeader = hexNearAllies("member");
  EXPECT_NE(nearLeader, "-1,-1");
  EXPECT_EQ(hexNearAllies("leader"), nearLeader) << "leaders must find their members, not their own base";
}

TEST_F(FinderTest, PrefersSafeTargets) {
  const auto put = [&](const char* object) { ASSERT_TRUE(SendRequest("SCRIPT world", Hux::JSON::Parse(object))); };
  // This one is nearer than the one at 31,24, but its tier puts it at the end of the list for a
  // small town. Only the command that names the tier may find it.
  put(R"({"oid": "dangerous", "at": [30, 27], "record": {"c": "wmh_grove", "tier": 2}})");
  EXPECT_EQ(Nearest("FindHarvestableCommand", R"("harvestableId": "wmh_grove")"), "31,24");
  EXPECT_EQ(Nearest("FindHarvestableAtTierCommand", R"("harvestableId": "wmh_grove", "tier": 2)"), "30,27");

  // Two hexes from the base, but far stronger than the camp at 35,25. A power of 1 beats neither,
  // so the weaker one must win despite its distance.
  put(R"({"oid": "strong", "at": [32, 30],
          "record": {"c": "npc_sculler_3", "t": 1, "ci": "cmdr_npc_sculler", "ap": 99999}})");
  EXPECT_EQ(Nearest("FindNPCCommanderCommand", R"("commanderId": "cmdr_npc_sculler", "combatPower": 1)"), "35,25")
      << "players who can't beat any must be led to the weakest";
}

TEST_F(FinderTest, FindsTheRequestedCamp) {
  const auto camp = [&](const std::string& wish) {
    return Nearest("FindObjectCommand", fmt::format(R"("objectTypes": [{}]{})",
                                                    static_cast<int>(WorldShared::ObjectType::Attackable), wish));
  };
  EXPECT_EQ(camp(R"(, "configId": "npc_sculler_1")"), "35,25") << "nearer camps of another kind must be skipped";
  EXPECT_EQ(camp(R"(, "configId": "npc_sculler_1", "armyPower": 1)"), "35,25")
      << "a stronger one is better than others";
  EXPECT_EQ(camp(R"(, "level": 5)"), "53,46");
  EXPECT_EQ(camp(R"(, "armyPower": 1)"), camp("")) << "if no camp is weak enough, the nearest one must be found";

  const std::string nearest = camp("");
  Json army = Json::Table({{"eid", "own"}, {"uid", uid}, {"at", Json::List({30, 30})}});
  // Sends the player's own army from the base to the nearest camp, which the next search must then
  // leave out.
  army.Set("to", Hux::JSON::Parse("[" + nearest + "]"));
  ASSERT_TRUE(SendRequest("SCRIPT world", army));
  EXPECT_NE(camp(""), nearest) << "the player's next army must be led elsewhere";
  // The march must not change the answer for a camp that is asked for by its kind.
  EXPECT_EQ(camp(R"(, "configId": "npc_sculler_1")"), "35,25");
}

}  // namespace
}  // namespace standins
