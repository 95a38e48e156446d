#include "client/progression/quests/region/QuestViewUtils.h"

#include "client/rules/data/ProgressionRows.h"
#include "client/session/PlayerTest.h"
#include "client/startup/UiSetup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

namespace {

struct QuestGuidanceTest : PlayerTest {};

TEST_F(QuestGuidanceTest, EventsOpenDirectlyBeforeTheHudHasTheirButton) {
  Hux::SetUpWindows();
  loginData.Set("nueData", Hux::JSON::Parse(R"({"enabled": true, "completed": []})"));
  Login();
  QuestsConfig quest;
  quest.type = "OTAProgress";
  quest.items = {"train"};
  quest.itemCount = {1};
  QuestViewUtils::FindQuestItem(nullptr, &quest, 0);
  EXPECT_TRUE(Until(world, [] {
    const auto window = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup());
    return window && window->name == "EventCenterPopup";
  }));
  Hux::WindowManager::Instance()->CloseAllImmediately();
}

}  // namespace
