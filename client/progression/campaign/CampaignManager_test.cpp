/*
 * Checks when a stored battle result is sent again and when it is dropped, both through a login
 * against a scripted backend and by handing responses straight to the command.
 */
#include "client/progression/campaign/CampaignManager.h"

#include "client/combat/session/KeptResults.h"
#include "client/session/commands/CampaignCommands.h"
#include "client/session/PlayerTest.h"

namespace {

struct CampaignManagerTest : PlayerTest {
  CampaignManagerTest() { config.GameComponents.push_back(Hux::Zentro::CreateManager<CampaignManager>); }

  static std::size_t CountStoredResults() { return CampaignManager::StoredResults().All().Size(); }
};

TEST_F(CampaignManagerTest, ResultsAreStoredUntilTheBackendResponds) {
  const std::string path = "/world/zindleCommand/Campaign/EndCombat";
  Login();
  for (const char* id : {"first", "second"}) CampaignManager::StoredResults().Keep(id, id);
  ReplyText(path, "");  // an empty response: the result did not arrive
  Hub::Instance()->Disconnect(false);
  Login();
  ASSERT_TRUE(Until(world, [&] { return Calls(path).size() == 1; }));
  // The extra frames give the empty reply time to take effect, so the count of 2 shows that it
  // removed nothing.
  world.RunFrames(5);
  EXPECT_TRUE(Hub::Instance()->IsConnected());
  EXPECT_EQ(CountStoredResults(), 2u);

  Reply(path, Json::Table());
  EXPECT_TRUE(Until(world, [] { return CountStoredResults() == 0; }));
  std::vector<Json> sentCommands;
  for (const Call& call : TakeCalls()) {
    if (call.path == path) sentCommands.push_back(call.body["cmd"]);
  }
  // "first" went out twice because its first sending got no answer, and "second" had to wait until
  // "first" was settled.
  EXPECT_THAT(sentCommands, testing::ElementsAre("first", "first", "second"));
}

TEST_F(CampaignManagerTest, OnlyResultsWithoutAReplyRemainStored) {
  Login();
  Zindle::Campaign::EndCombat command("ef_1", "battle", 0, 3, false, {}, 0);
  const auto isStoredAfter = [&](const char* error) {
    CampaignManager::StoredResults().Keep(command.battleKnobId, command.ToText());
    command.HandleResponse(error, {});
    return CountStoredResults() == 1;
  };
  EXPECT_FALSE(isStoredAfter(""));
  // A refusal is still a reply, so the result goes, while the not-connected error below keeps it.
  EXPECT_FALSE(isStoredAfter("^Refused."));
  Hub::Instance()->Disconnect(false);
  EXPECT_TRUE(isStoredAfter("ID_ZENTRO_ERROR_NOT_CONNECTED"));
  EXPECT_FALSE(isStoredAfter(""));
}

}  // namespace
