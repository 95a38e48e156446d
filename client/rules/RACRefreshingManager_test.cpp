#include "client/rules/RACRefreshingManager.h"

#include <gmock/gmock.h>

#include <chrono>

#include "client/core/text/Localizer.h"
#include "client/modes/GameModeCog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/RulesFileLoader.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/RulesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/AssetClientCog.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/startup/ClientForTest.h"
#include "engine/core/Await.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "standins/backend/Backend.h"

namespace {

using engine::Json;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using WylApp::AssetClientCog;
using WylApp::NetZentroFusionCog;

// The game without windows, and its backend.
struct GameDataTest : testing::Test {
  GameDataTest() {
    // Stored files outlive a test on the disk. Left in place, they could count as local in the
    // next test, and downloads that it relies on would not happen.
    std::filesystem::remove_all(RulesFileLoader::GetRootConfigPath());
    WylApp::AddClientWithoutStart();
    // The end of a session leads to this mode, and entering it during the next session would end that one, too.
    auto& modes = *WylGameplay::GameModeCog::GetInstance();
    modes.TransitionTo(modes.MODE_STARTUP, {}, WylGameplay::TransitionType::None);
    EXPECT_TRUE(Until(world, [&] { return !modes.IsTransitioning(); }));
    TakeErrors();  // expected: without windows, the logo's text styles are missing
    NetZentroFusionCog& cog = *NetZentroFusionCog::GetInstance();
    cog.SetServerEndpoint(backend.Url());
    cog.ConfigureQueltZentroHubSubsystem();
  }

  // One frame runs before the first check, so that a second login is not taken for finished
  // because the first one is still connected.
  bool LogIn() {
    NetZentroFusionCog::GetInstance()->ForStartup_BeginZentroSetupAndLogin();
    world.RunFrame();
    return Until(world, [] { return NetZentroFusionCog::GetInstance()->IsConnected(); });
  }
  // Also empties the list of errors, which is why some tests call it and ignore the result.
  std::vector<std::string> TakeErrors() { return log.Take(engine::log::Level::Error); }
  // Needs installed rules with a rating for id 1, because the row is used without a check.
  static int MaxInArmy() { return RulesFacade::Instance().GetUnitRating(1)->maxInArmy; }

  const std::string refresh = R"({"component":"RulesManager","message":"refresh","payload":{"immediate":true}})";
  // Members are destroyed in reverse order, so the world goes before the log and the backend.
  standins::Backend backend;
  engine::LogForTest log;
  engine::World world;
  const engine::time::FixedStep step{0.001f};
};

TEST_F(GameDataTest, RefreshChangesLookupsAndKeepsOldRowsValid) {
  ASSERT_TRUE(LogIn());
  EXPECT_THAT(TakeErrors(), IsEmpty());
  const UnitRating* before = RulesFacade::Instance().GetUnitRating(1);
  ASSERT_TRUE(before);
  const int maxInArmy = before->maxInArmy;

  ASSERT_TRUE(LogIn());  // the backend has nothing new
  // The same address shows that an unchanged list does not replace the installed rows.
  EXPECT_EQ(RulesFacade::Instance().GetUnitRating(1), before);

  backend.SetFile("rules", "UnitRating.csv", "id,maxInArmy,maxAllArmies\n1,77,100\n");
  backend.Push(engine::ReadJson(refresh).value);
  EXPECT_TRUE(Until(world, [] { return MaxInArmy() == 77; }));
  // The old row keeps its old value: a refresh installs new rows beside it instead of overwriting
  // it, so a pointer taken earlier stays usable.
  EXPECT_EQ(before->maxInArmy, maxInArmy);

  // An empty list stands for the files listed last, see RemoteAssetClient::LoadLatest. Taken
  // literally, it would clear the rules.
  RulesManager::Instance()->OnData(Json::Table({{"list", Json::List()}}), [](bool) {});
  EXPECT_TRUE(Until(world, [] { return !RulesManager::Instance()->IsLoading(); }));
  EXPECT_FALSE(RulesManager::Instance()->rules->RadialMenu.empty());
}

TEST_F(GameDataTest, UnreadableFilesAreLoggedAndLoginSucceeds) {
  backend.SetFile("rules", "HarvesterConfig.csv", "id,Level\na,1\nb,high\n");
  backend.SetFile("pyxlocalization", "en_more.csv", "id,text\nID_MORE,More\n");
  // Four failures use up the first try and the three retries of MaxRetry, so this login ends
  // without RadialMenu.csv.
  backend.AddFault({.route = "/rules/dist/RadialMenu.csv", .times = 4, .status = 500});
  ASSERT_TRUE(LogIn());
  const std::vector<std::string> errors = TakeErrors();
  // Four failed downloads, one failure to read the absent RadialMenu.csv and one for the word in
  // the Level column of HarvesterConfig.csv make six.
  EXPECT_EQ(errors.size(), 6u) << testing::PrintToString(errors);
  EXPECT_THAT(errors, Contains(HasSubstr("Failed to download item=RadialMenu.csv")).Times(4));
  EXPECT_THAT(errors, Contains(HasSubstr("Failed parsing rules file: RadialMenu.csv")));
  EXPECT_THAT(errors, Contains(testing::AllOf(HasSubstr("Failed parsing rules file: HarvesterConfig.csv"),
                                              HasSubstr("Level"))));
  EXPECT_GT(MaxInArmy(), 0);
  EXPECT_EQ(Hux::Localizer::GetString("ID_MORE"), "More");

  // The fault was spent on the first login, so the download works this time.
  ASSERT_TRUE(LogIn());  // requests the missing file again
  EXPECT_FALSE(RulesManager::Instance()->rules->RadialMenu.empty());
}

TEST_F(GameDataTest, ContradictoryDataAreNotInstalled) {
  ASSERT_TRUE(LogIn());
  const int maxInArmy = MaxInArmy();
  backend.SetFile("rules", "DisplayableResources.csv", "id\nbase_wood\n");  // an item has the same id
  // This file is fine by itself, but it arrives together with the contradiction, so its 77 must
  // not show up either.
  backend.SetFile("rules", "UnitRating.csv", "id,maxInArmy\n1,77\n");
  TakeErrors();
  const auto listeningForExceptions = engine::ExpectNoExceptions();
  ASSERT_TRUE(LogIn());
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(MaxInArmy(), maxInArmy);
}

TEST_F(GameDataTest, SetsThatChangeTogetherAreCheckedTogether) {
  const auto setResources = [&](const std::string& resource, const std::string& collected) {
    backend.SetFile("rules", "DisplayableResources.csv", "id\n" + resource + "\n");
    backend.SetFile("world", "RedeemerCollection.csv", "id\n" + collected + "\n");
  };
  setResources("one", "other");
  ASSERT_TRUE(LogIn());
  // The two ids change places. Checked against the old collection, the new resource "other" would
  // look like a duplicate, although the new files do not clash.
  setResources("other", "one");
  backend.SetFile("rules", "UnitRating.csv", "id,maxInArmy\n1,77\n");
  ASSERT_TRUE(LogIn());
  EXPECT_THAT(TakeErrors(), IsEmpty());
  EXPECT_EQ(MaxInArmy(), 77);
}

TEST_F(GameDataTest, LoadingSurvivesAnotherLoginAndTheEndOfTheHub) {
  const auto beginLogin = [&] {
    backend.SetFile("rules", "UnitRating.csv", "id,maxInArmy\n1,77\n");
    // The delay keeps the load going long enough for the test to see it and to interrupt it.
    backend.AddFault({.route = "/rules/dist/UnitRating.csv", .delayMS = 200});
    NetZentroFusionCog::GetInstance()->ForStartup_BeginZentroSetupAndLogin();
    return Until(world, [] { return RulesManager::Instance()->IsLoading(); });
  };
  RulesManager::Instance()->OnData({}, [](bool) {});  // a notice without a list
  EXPECT_FALSE(RulesManager::Instance()->dataLoaded);
  ASSERT_TRUE(beginLogin());
  ASSERT_TRUE(LogIn());
  EXPECT_TRUE(RulesManager::Instance()->dataLoaded);
  EXPECT_EQ(MaxInArmy(), 77);
  TakeErrors();  // the backend may have refused files to the first login once the second had begun

  // UnitRating.csv gets the same content as before, so another file has to change for the next
  // login to have something new to load.
  backend.SetFile("rules", "RadialMenu.csv", "id\n");
  ASSERT_TRUE(beginLogin());
  engine::DestroyNow(&Hux::Zentro::Hub::Instance()->Owner());
  // Measured in real time and longer than the delay of 200 ms, so that late answers arrive while
  // frames still run without the hub.
  const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(500);
  EXPECT_TRUE(Until(world, [&] { return std::chrono::steady_clock::now() > end; }));
}

TEST_F(GameDataTest, BattleFilesAreDownloadedSeparately) {
  ASSERT_TRUE(LogIn());
  AssetClientCog& cog = *AssetClientCog::GetInstance();
  EXPECT_FALSE(cog.AreAllDownloadsComplete());
  cog.StartAllDownloads();
  EXPECT_TRUE(Until(world, [&] { return cog.AreAllDownloadsComplete(); }));
  EXPECT_TRUE(std::filesystem::exists(RulesFileLoader::GetRootConfigPath() + "/combat/config.json"));

  // This reply is not a list, so there are no files to wait for and the download has to end as
  // failed.
  backend.AddFault({.route = "/combat/list", .reply = Json::Table({{"err", "^Not now."}})});
  cog.StartAllDownloads();
  EXPECT_TRUE(Until(world, [&] { return cog.HasDownloadFailed(); }));
  EXPECT_FALSE(cog.AreAllDownloadsComplete());

  cog.StartAllDownloads();
  cog.StartAllDownloads();  // as after another login
  EXPECT_TRUE(Until(world, [&] { return cog.AreAllDownloadsComplete(); }));
  // The extra frames give a late result of the first start the chance to disturb the finished
  // state.
  WaitFrames(world, 100);
  EXPECT_TRUE(cog.AreAllDownloadsComplete());
}

}  // namespace
