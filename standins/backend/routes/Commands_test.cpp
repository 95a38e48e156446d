#include "standins/backend/routes/Commands.h"

#include "client/session/ZindleCommand.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

// Commands that no screen uses yet. Without a handler, a screen that sends one seems to work until the next login. If
// you add such a screen, add the handler and remove the command from this list.
constexpr std::string_view kToCome[] = {
    "Commander/SetCommanderHealth",
    "Player/BuyResource",
    "Player/RemoveBaseItem",
    "Region/SetBuildingLevel",
};
// Only developers use these.
constexpr std::string_view kForDevelopers[] = {
    "Army/SetDeckName",  // the client refuses these two
    "Army/SetDefaultDeck",
    "Region/BaseHealthUpdateCooldown",
    "Region/BaseHealthUpdateCriticalCooldown",
};

TEST(PlayerCommands, AllHaveAHandler) {
  for (const engine::Class* each : engine::Class::FindSelfAndDerived(*engine::Class::Of<ZindleCommand>())) {
    const std::string_view shortName = each->ShortName();
    if (each->Name() == "ZindleCommand" || shortName.starts_with("Debug_") || shortName.starts_with("Cheat")) continue;
    std::string name = each->Name().substr(each->Name().find('.') + 1);
    name[name.rfind('.')] = '/';
    const bool isHandled = !Routes::Find("POST /world/zindleCommand/" + name)->name.ends_with('*');
    const bool isExcused = std::ranges::count(kToCome, name) + std::ranges::count(kForDevelopers, name) > 0;
    EXPECT_NE(isHandled, isExcused) << name
                                    << (isHandled ? " has a handler, so it must leave the lists above"
                                                  : " has no handler");
  }
}

// All players wait while a request is handled. Each of these would take minutes if its handler searched the map for
// each entry of the list, or removed surplus events one by one.
TEST_F(RoutesTest, LongListsAreHandledQuickly) {
  engine::Json many = engine::Json::List();
  for (int i = 0; i < 300'000; ++i) many.Append(0);
  const engine::Json command = engine::Json::Table({{"objectTypes", many}, {"configId", "nothing"}});
  EXPECT_TRUE(SendRequest("POST /world/cmd/FindObjectCommand/*", engine::Json::Table({{"cmdData", command.ToText()}})));
  EXPECT_TRUE(SendRequest("POST /telemetry", engine::Json::Table({{"events", many}})));
  EXPECT_EQ(backend.State(fmt::format("telemetry-{}", uid))["events"].Size(), 1000u);
}

// Returns how much wood a new player has after a cheat; negative if it was refused.
std::int64_t WoodAfterCheat(bool isAllowed, const std::string& command, const std::string& fields) {
  Backend backend({.allowsCheats = isAllowed});
  std::int64_t uid = 0, wood = -1;
  backend.Transact([&](Call& call) {
    call.player = call.players.Create("device", "d");
    uid = call.Uid();
    Routes::Find("GET /world/data")->handler(call);
  });
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    call.pathSuffix = command;
    call.data = engine::Json::Table(
        {{"cmd", fmt::format(R"({{"uid": {}, "tid": "t", "nowMS": {}, {}}})", uid, call.NowMS(), fields)}});
    Routes::Find("POST /world/zindleCommand/" + command)->handler(call);
    if (call.error.IsNull()) wood = CountGoods(call, "base_wood");
  });
  return wood;
}

TEST(PlayerCommands, OnlyDevelopersCanCheat) {
  const std::string grant = R"("res": "base_wood", "count": 5000)";
  EXPECT_EQ(WoodAfterCheat(false, "Player/CheatDeltaResource", grant), -1);
  EXPECT_GE(WoodAfterCheat(true, "Player/CheatDeltaResource", grant), 5000);
  EXPECT_EQ(WoodAfterCheat(true, "Player/CheatDeltaResource", R"("res": "no such thing", "count": 5)"), -1);
  EXPECT_EQ(WoodAfterCheat(true, "Player/CheatClearInventory", R"("x": 0)"), 0);
  EXPECT_EQ(WoodAfterCheat(true, "Player/Debug_NobodyKnows", R"("x": 0)"), -1);
}

TEST(PlayerCommands, SentTogetherTakeEffectTogetherUpToALimit) {
  Backend backend({.allowsCheats = true});
  std::int64_t uid = 0;
  backend.Transact([&](Call& call) {
    call.player = call.players.Create("device", "d");
    uid = call.Uid();
    Routes::Find("GET /world/data")->handler(call);
  });
  const auto woodAfter = [&](const std::vector<const char*>& resources) {
    std::int64_t wood = 0;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      engine::Json commands = engine::Json::List();
      for (const char* resource : resources) {
        const std::string text = fmt::format(R"({{"uid": {}, "tid": "{}", "nowMS": {}, "res": "{}", "count": 5000}})",
                                             uid, resource, call.NowMS(), resource);
        commands.Append(engine::Json::Table({{"type", "Player/CheatDeltaResource"}, {"cmd", text}}));
      }
      call.data = engine::Json::Table({{"cmds", commands}});
      Routes::Find("POST /world/zindleCommands")->handler(call);
      for (const char* resource : resources) EXPECT_TRUE(!call.error.IsNull() || call.result.Has(resource));
    });
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      wood = CountGoods(call, "base_wood");
    });
    return wood;
  };
  const std::int64_t first = woodAfter({"base_wood", "base_wood"});
  EXPECT_GE(first, 10000);
  EXPECT_EQ(woodAfter({"base_wood", "no such thing"}), first);
  EXPECT_EQ(woodAfter(std::vector<const char*>(1000, "base_wood")), first) << "others must not wait for so many";
}

}  // namespace
}  // namespace standins
