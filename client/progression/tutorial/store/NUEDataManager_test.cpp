/*
 * Checks when a pushed record replaces the local one, when listeners hear of it, and that a login
 * survives a failed fetch.
 */
#include "client/progression/tutorial/store/NUEDataManager.h"

#include <gmock/gmock.h>

#include "client/session/PlayerTest.h"

namespace {

struct TutorialRecordTest : PlayerTest {
  void Push(const char* message, const char* payload) {
    Of<NUEDataManager>().Async(message, Hux::JSON::Parse(payload));
  }
};

TEST_F(TutorialRecordTest, ReportsChangeOfModule) {
  Login();
  NUEDataManager& tutorial = Of<NUEDataManager>();
  EXPECT_EQ(tutorial.Data()->currentModule, "m1");
  Push("dataUpdated", R"({"currentModule": "m1", "chosenFaction": true})");
  EXPECT_TRUE(tutorial.Data()->chosenFaction);  // even without listeners
  int changes = 0;
  tutorial.OnNUEDataChanged = [&](const auto&) { ++changes; };
  // The module is still "m1", so the pushed "s2" is dropped and no change is reported.
  Push("dataUpdated", R"({"currentModule": "m1", "currentStep": "s2"})");
  EXPECT_EQ(tutorial.Data()->currentStep, "") << "a push must not replace the step of the running module";
  EXPECT_EQ(changes, 0);
  // A debug update is reported even though the module is the same.
  Push("debugDataUpdated", R"({"currentModule": "m1"})");
  EXPECT_EQ(changes, 1);
  Push("dataUpdated", R"({"currentModule": "m2"})");
  EXPECT_EQ(changes, 2);
}

TEST_F(TutorialRecordTest, LoginSucceedsIfProgressCannotBeFetched) {
  // Without this entry the manager has to fetch the record. The error reply then leaves it null,
  // but the login must still finish.
  loginData.Remove("nueData");
  ReplyWithError("/player/fetchNUEData", "^Not now.");
  Login();
  EXPECT_EQ(Of<NUEDataManager>().Data(), nullptr);
}

}  // namespace
