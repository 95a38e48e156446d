/*
 * Logs in, waits for the rules and asks for guidance to three quests under each of two factions,
 * expecting a tour after every request.
 */
#include "client/progression/quests/region/QuestViewUtils.h"

#include "client/progression/tours/TourManager.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/Factions.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"

namespace {

using QuestGuidanceTest = LocalBackendTest;

TEST_F(QuestGuidanceTest, LeadsToBuildingsAndScreensThatQuestsAskFor) {
  LogIn();
  ASSERT_TRUE(Until([] { return RulesFacade::Instance().IsReady(); }));
  for (const char* faction : {Factions::Tehlani, Factions::Kovant}) {
    hub().UserManager->GetUser(engine::Json::Table({{"uid", LocalPlayerUtils::uid()}, {"faction", faction}}));
    for (const char* quest : {"q_racks", "q_talent", "q_store"}) {
      // The delay of 0 makes the guidance run inside the call, so the next line can check for the
      // tour.
      QuestViewUtils::FindQuestItem(nullptr, RulesFacade::Instance().GetQuestsConfig(quest, faction), 0);
      EXPECT_TRUE(TourManager::Instance().HasTour()) << quest << " of the " << faction;
      // A tour left over from this quest would let the check for the next one pass.
      TourManager::Instance().CancelActiveTour();
    }
  }
}

}  // namespace
