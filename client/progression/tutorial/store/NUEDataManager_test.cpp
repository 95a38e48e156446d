#include "client/progression/tutorial/store/NUEDataManager.h"

#include <gmock/gmock.h>

#include "client/session/PlayerTest.h"

namespace {

struct TutorialRecordTest : PlayerTest {
  void Push(const char* message, const char* payload) {
    Of<NUEDataManager>().Async(message, Hux::JSON::Parse(payload));
  }
};

TEST_F(TutorialRecordTest, TellsOfAnotherModule) {
  Login();
  NUEDataManager& tutorial = Of<NUEDataManager>();
  EXPECT_EQ(tutorial.Data()->currentModule, "m1");
  Push("dataUpdated", R"({"currentModule": "m1", "chosenFaction": true})");
  EXPECT_TRUE(tutorial.Data()->chosenFaction);  // also while nobody listens
  int changes = 0;
  tutorial.OnNUEDataChanged = [&](const auto&) { ++changes; };
  Push("dataUpdated", R"({"currentModule": "m1", "currentStep": "s2"})");
  EXPECT_EQ(tutorial.Data()->currentStep, "") << "here he may be further than the backend knows";
  EXPECT_EQ(changes, 0);
  Push("debugDataUpdated", R"({"currentModule": "m1"})");
  EXPECT_EQ(changes, 1);
  Push("dataUpdated", R"({"currentModule": "m2"})");
  EXPECT_EQ(changes, 2);
}

TEST_F(TutorialRecordTest, NoLoginWaitsForWhatCannotBeFetched) {
  loginData.Remove("nueData");
  Refuse("/player/fetchNUEData", "^Not now.");
  Login();
  EXPECT_EQ(Of<NUEDataManager>().Data(), nullptr);
}

}  // namespace
