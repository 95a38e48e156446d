/*
 * Plays a small tutorial of two linked modules from start to end, and checks the progress and the
 * goods after the commands. The commands run through ZindleManager, as in the game.
 */
#include "client/session/commands/TutorialCommands.h"

#include <gmock/gmock.h>

#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"

namespace Zindle::NUE {
namespace {

using testing::ElementsAre;

struct TutorialCommandsTest : PlayerTest {
  template <class Command, class... Args>
  static std::shared_ptr<Command> Do(Args&&... args) {
    // Keeps a pointer to the command, because the tests read the results that ExecuteClient writes
    // into it.
    const auto command = std::make_shared<Command>(std::forward<Args>(args)...);
    ZindleManager::QueueCommand(command);
    return command;
  }
  // Dereferences the loaded data, so call Login() first.
  static const NUEData& Progress() { return *Of<NUEDataManager>().Data(); }

  // The path is "s1", "s2", then "s3": "s2" has no next step, so finishing it ends "m1" and starts
  // "m2".
  const DataForTest tutorial{{"NUEModules.json", R"({
        "m1": {"id": "m1", "refId": "first", "firstStepId": "s1", "linkedModuleIds": ["old"],
               "startModuleOnComplete": "m2",
               "minResources": [{"t": "inv", "n": "sc", "q": 80}, {"t": "res", "n": "hc", "q": 20}]},
        "m2": {"id": "m2", "refId": "second", "firstStepId": "s3"}})"},
                             {"NUESteps.json", R"({"s1": {"id": "s1", "nextStepId": "s2"},
                            "s2": {"id": "s2", "saveRedeemers": [{"t": "inv", "n": "wood", "q": 5}]},
                            "s3": {"id": "s3"}})"}};
};

TEST_F(TutorialCommandsTest, FinishedModuleStartsTheNext) {
  Login();
  EXPECT_EQ(Do<StartNUEModule>("m1")->firstStepId, "s1");
  Do<NUEVerifyMinResources>("m1");
  EXPECT_EQ(LocalPlayerUtils::sc(), 80);
  EXPECT_EQ(LocalPlayerUtils::hc(), 99) << "a player with enough hc must get no more";

  EXPECT_EQ(Do<SetNUEStepComplete>("m1", "s1", false)->nextStepId, "s2");
  EXPECT_EQ(Do<SetNUEStepComplete>("m1", "s2", false)->nextStepId, "s3");
  EXPECT_EQ(Progress().currentModule, "m2");
  // Finished modules are recorded by refId, not by id, and the linked "old" is recorded as well.
  EXPECT_THAT(Progress().completed, ElementsAre("old", "first"));
  // 50 from before, plus 5 from the rewards of "s2".
  EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("wood"), 55);

  // The unknown step must leave "m2" running, since the next line finishes it.
  EXPECT_ANY_THROW(Do<SetNUEStepComplete>("m2", "s9", false));
  Do<SetNUEStepComplete>("m2", "s3", false);
  // "m2" names no module to start afterwards, so nothing is current any more.
  EXPECT_EQ(Progress().currentModule, "");
  EXPECT_EQ(Progress().currentStep, "");
}

}  // namespace
}  // namespace Zindle::NUE
