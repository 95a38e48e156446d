/*
 * Opens the briefing room on a local test backend and checks how it behaves in two awkward
 * moments: when events for a run arrive while another popup covers it, and when the start button
 * is tapped twice in quick succession. Settle() between the steps lets opened windows and sent
 * events take effect before the next check.
 */
#include "client/modes-extra/ave/screens/AvEBriefingRoomControllerView.h"

#include "client/core/data/JSON.h"
#include "client/core/runtime/Util.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/session/LocalBackendTest.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using ReactiveViewLayer::Dispatcher;

// An empty popup that only serves to cover the briefing room with a title of its own.
struct OtherScreen : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
};

using AvEBriefingRoomTest = LocalBackendTest;

TEST_F(AvEBriefingRoomTest, UpdateOfARunDoesNotChangeTheTitleOfAnotherPopup) {
  LogInWithRules();
  const auto title = [] { return MenuStore::Instance().GetState()->HeaderTitle; };
  AvEBriefingRoomControllerView::Open();
  Settle();
  EXPECT_EQ(title(), "ID_AVE_BRIEFING_ROOM_START_TITLE");
  ReactPopup::Open<OtherScreen>("Other", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal);
  Settle();
  ASSERT_EQ(title(), "Other");
  auto& runs = *hub().GetManager<AvEManager>();
  const auto run = Hux::JSON::Parse(R"({"aveId": "raid", "aveConfigId": "ave_1", "endTS": 2000000000, "status": 0})");
  // The first event redraws the covered room and the second goes straight to UpdateHeader, so both
  // ways to the header are tried.
  runs.Async("AvECreated", run);
  runs.Async("AvEUpdated", run);
  Settle();
  EXPECT_EQ(title(), "Other");
  windows->CloseTop(QueltWindowLayer::Popup());
  Settle();
  EXPECT_NE(title(), "ID_AVE_BRIEFING_ROOM_START_TITLE") << "the popup must update its title once it is in front again";
  EXPECT_NE(title(), "Other");
}

TEST_F(AvEBriefingRoomTest, DoubleTapThatOpensTheChoiceOfADifficultyStartsNothing) {
  LogInWithRules();
  // Counts the dispatched requests to start a run.
  struct Ear {
    int raids = 0;
    void On(const AvE::TryToStartAvE&) { ++raids; }
  } ear;
  Dispatcher::RegisterHandler(&ear, &Ear::On);
  AvEBriefingRoomControllerView::Open();
  Settle();
  engine::SceneObject& room = windows->Peek(Layer("Popup"))->window->Owner();
  // Presses the start button of the page with the given name. The panel contains both pages at
  // once and only fades them, so the name is needed to get the right button.
  const auto setOut = [&](const char* page) {
    auto* container =
        Hux::Util::GetObjectExactMatch(Hux::Util::GetObjectExactMatch(&room, page), "StartButtonContainer");
    Hux::Util::FindComponent<CTAButton>(container)->TriggerOnClick();
  };
  setOut("StartDetails");
  Settle();
  // The pause that began with the first press is still active, so this press must have no effect.
  setOut("DifficultySelect");
  EXPECT_EQ(ear.raids, 0);
  // Lets the pause run out, after which the same press counts.
  game.RunFrames(40);
  setOut("DifficultySelect");
  EXPECT_EQ(ear.raids, 1);
  // ear is a local variable, so it must be unregistered before it goes out of scope.
  Dispatcher::UnregisterHandler(&ear, &Ear::On);
}

}  // namespace
