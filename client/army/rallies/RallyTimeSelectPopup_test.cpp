/*
 * Checks the popup that offers rally durations, from the rules it reads to the actions it sends.
 * The fixture loads small rule tables, listens for the duration and march builder actions, and
 * notes both as text in one shared list. A test opens the popup for a kind of target, then reads
 * or taps its buttons and compares the outcome.
 */
#include "client/army/rallies/RallyTimeSelectPopup.h"

#include <gmock/gmock.h>

#include "client/army/march/MarchActions.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/ui/items/PlayerGoodsTest.h"

namespace {

using ArmySelect::TargetInfo;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using WorldShared::EntityType;

struct RallyTimeSelectPopupTest : PlayerGoodsTest {
  RallyTimeSelectPopupTest() {
    Dispatcher::RegisterHandler(this, &RallyTimeSelectPopupTest::OnDuration);
    Dispatcher::RegisterHandler(this, &RallyTimeSelectPopupTest::OnShown);
  }
  // The handlers are bound to this object, so they must be removed before it is gone.
  ~RallyTimeSelectPopupTest() override {
    Dispatcher::UnregisterHandler(this, &RallyTimeSelectPopupTest::OnDuration);
    Dispatcher::UnregisterHandler(this, &RallyTimeSelectPopupTest::OnShown);
  }
  void OnDuration(const MarchBuilder::SetRallyDuration& action) {
    actions.push_back(std::to_string(action.durationIndex));
  }
  void OnShown(const MarchBuilder::ShowMarchBuilder& action) {
    actions.push_back("march, deck " + action.deckIds.at(0));
  }

  engine::SceneObject& Open(EntityType type) {
    auto target = std::make_shared<TargetInfo>();
    target->type = ArmySelect::TargetType::StartHarvestRally;
    target->entity = EntityForTest(type, "target", {3, 3}, 55);
    RallyTimeSelectPopup::Open(target);
    Settle();
    return *windows->Peek(Layer("Popup"))->screenObject;
  }

  std::vector<std::string> actions;
  const LocalizerForTest localizer;
  // The durations are in seconds: 90 is shown as "1 min", without the remainder, and 3600 as "60
  // min".
  const DataForTest rules{
      {"global_values.json", R"({"RallyDurations": [90, 900, 1800, 3600], "SSRallyDurations": [60]})"},
      {"audio.json", "{}"}};
};

TEST_F(RallyTimeSelectPopupTest, ChoosingATimeOpensTheMarchBuilder) {
  engine::SceneObject& popup = Open(EntityType::Base);
  EXPECT_EQ(TextOf(popup, "Label1"), "1 min");
  EXPECT_EQ(TextOf(popup, "Label4"), "60 min");
  EXPECT_EQ(TextOf(popup, "LabelMembersOnline"), "0/0");
  EXPECT_TRUE(game.SavePicture("build/pictures/rally-time.png"));
  TapOn(*popup.Find("Body/Times/Button3"));
  Settle();
  // Button3 is the third time, index 2 when counted from zero. The duration must be sent before
  // the march builder is shown.
  EXPECT_THAT(actions, ElementsAre("2", "march, deck 0"));
}

TEST_F(RallyTimeSelectPopupTest, SitesHaveTheirOwnTimes) {
  const engine::SceneObject& popup = Open(EntityType::ControlPoint);
  // SSRallyDurations has a single entry, so the second button has no time to show.
  EXPECT_TRUE(popup.Find("Body/Times/Button1")->IsActive());
  EXPECT_FALSE(popup.Find("Body/Times/Button2")->IsActive()) << "sites must offer only one time";
}

}  // namespace
