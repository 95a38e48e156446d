/*
 * Plays messages through the real manager and its widget, stepping the clock in fixed frames and
 * reading what the header label shows. The tests cover order, interruption, placement, answers,
 * taps and expiry. Their waiting times follow from the manager's check every 0.25 s and its delay
 * of 0.5 s between messages, so changing either value means working them out again.
 */
#include "client/ui/hud/ToasterManager.h"

#include "client/rules/data/DataForTest.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/AlertUI.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"
#include "toolkit/input/Listener.h"

namespace {

struct ToasterTest : KitTest {
  using enum AlertStyle;

  ToasterTest() {
    ToasterManager::Initialize();
    toaster = ToasterManager::Instance();
  }

  void RunSeconds(float seconds) {
    // Rounding matters: a quotient such as 0.2 / 0.05 may come out slightly below 4 in floating
    // point, and truncation would lose a frame.
    for (int i = std::lround(seconds / 0.05f); i > 0; --i) {
      game.RunFrames(1);
      NoxTimeManager::Instance().OnUpdate();
    }
  }
  engine::SceneObject& Part(const char* name) const { return *Hux::Util::GetObjectExactMatch(&toaster->Owner(), name); }
  std::string Shown() const {  // "" if there is no message
    const auto& header = *Part("Header").Get<toolkit::Label>();
    return header.IsShown() ? header.Text() : "";
  }
  // The tap goes through the screen position seen by the toaster's own camera, so it takes the
  // same way as a finger and can hit whatever lies on top there.
  void TapButton(const char* name) {
    const auto* eye = toaster->Owner().Find("Camera")->Get<engine::Camera>();
    game.Tap(engine::Vector2(eye->WorldToScreen(Part(name).Position())));
  }

  // Members are initialized before the constructor's body runs, so these rules are in place when
  // the manager is created.
  const DataForTest data{{"global_values.json", R"({"ToastExpirationThreshold": 20})"},
                         {"client_config.json", R"({"AlertVibrateCount": 2, "AlertVibrateFrequency": 0.5})"}};
  ToasterManager* toaster;
  const engine::time::FixedStep step{0.05f};
};

TEST_F(ToasterTest, MessagesAppearByPriorityAndThenInOrder) {
  for (const auto& [text, priority] : {std::pair{"a", 2}, {"b", 0}, {"c", 1}, {"d", 2}}) {
    ToasterManager::Toast(text, Notification, 1, priority);
  }
  // The routine first waits 0.25 s, so nothing may be visible yet and all four messages are sorted
  // before one is chosen.
  RunSeconds(0.2f);
  EXPECT_EQ(Shown(), "");
  std::string order;
  for (int i = 0; i < 4; ++i) {
    // A message of 1 s plus the 0.5 s delay expires after 1.5 s, and the next check past that
    // comes at 1.75 s. Stepping by that period samples each message at the same point of its
    // display.
    RunSeconds(i ? 1.75f : 0.3f);
    order += Shown();
  }
  EXPECT_EQ(order, "bcad");
  RunSeconds(1.3f);
  EXPECT_EQ(Shown(), "");
}

TEST_F(ToasterTest, UrgentMessageReplacesTheCurrentOne) {
  ToasterManager::Toast("a", Good, 10);
  RunSeconds(1);
  ToasterManager::Toast("b", Good, 10);
  RunSeconds(1);
  EXPECT_EQ(Shown(), "a");
  ToasterManager::Toast("c", Alert, 3, 0);
  RunSeconds(0.1f);
  EXPECT_EQ(Shown(), "");
  const int vibrations = engine::platform::Vibrations();
  RunSeconds(2.5f);
  // "c" overtakes "b", which has been waiting longer, because 0 is more urgent than 2. Afterwards
  // "b" follows and not "a", since a replaced message is not queued again.
  EXPECT_EQ(Shown(), "c");
  EXPECT_EQ(engine::platform::Vibrations(), vibrations + 2);
  RunSeconds(3);
  EXPECT_EQ(Shown(), "b");
  toaster->ClearAllToasts();
  // With no current message left, this call must do nothing rather than fail.
  toaster->ExpireCurrentToastNow();
  RunSeconds(1);
  EXPECT_EQ(Shown(), "");
}

TEST_F(ToasterTest, MessagesDoNotCoverTheLineOfAnEvent) {
  const auto announce = [](PersistentTickers events) {
    ReactiveViewLayer::Dispatcher::Dispatch(
        UpdatePersistentTickerUI{std::make_shared<PersistentTickers>(std::move(events))});
  };
  // The second wait lets the message disappear, so the next call starts from an empty queue and
  // its height is not affected by this one.
  const auto heightOfNext = [this] {
    ToasterManager::Toast("a", Notification, 1);
    RunSeconds(1);
    const float height = Part("ToasterMotion").LocalPosition().y;
    RunSeconds(2);
    return height;
  };
  TickerStore::EnsureInstance();
  ReactiveViewLayer::Dispatcher::Dispatch(SetNUEVisibilityFlags{HUDVisibilityFlags::Default});
  ReactiveViewLayer::Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default});
  const float usualHeight = heightOfNext();
  announce({PersistentTicker()});
  // Room for the event's line is an offset of 76, so a difference of 50 proves the shift without
  // fixing its exact size.
  EXPECT_LT(heightOfNext(), usualHeight - 50);
  GenericModal::Open({.title = "a"});
  EXPECT_EQ(heightOfNext(), usualHeight) << "a dialog hides the event's line, so messages must not leave room for it";
  windows->CloseTop(QueltWindowLayer::Modal());
  announce({});
  EXPECT_EQ(heightOfNext(), usualHeight);
}

TEST_F(ToasterTest, PlayerCanAcceptOrIgnoreMessages) {
  std::string answers;
  toaster->QueueToaster(
      "a", [&] { answers += "ignored "; }, [&] { answers += "accepted "; });
  toaster->QueueToaster("b", [&] { answers += "ignored "; });
  RunSeconds(0.8f);
  TapButton("AcceptButton");
  // The first tap has already closed the message, but its button is still there during the slide.
  TapButton("AcceptButton");
  EXPECT_EQ(answers, "accepted ") << "a message that is sliding out must not take another answer";
  RunSeconds(2);
  EXPECT_EQ(Shown(), "b");
  // "b" was queued without an accept callback, so it offers no such button.
  EXPECT_FALSE(Part("AcceptButton").IsActiveInHierarchy());
  TapButton("IgnoreButton");
  EXPECT_EQ(answers, "accepted ignored ");
}

TEST_F(ToasterTest, OnlyTheButtonsOfAMessageTakeTaps) {
  auto& behind = *Show<toolkit::Widget>("Kit/Button");
  behind.SetDimensions(1300, 740);
  int taps = 0;
  toolkit::Listener::Get(behind.Owner()).onClick += [&taps](engine::SceneObject*) { ++taps; };
  toaster->QueueToaster(
      "a", {}, [&taps] { taps += 10; }, Notification, 5);
  RunSeconds(1);
  TapButton("Header");
  // The widget behind adds 1 and accepting adds 10, so exactly 1 means that the tap on the text
  // went through to the widget and did not accept the message.
  EXPECT_EQ(taps, 1);
}

TEST_F(ToasterTest, OldMessagesAreDropped) {
  ToasterManager::Toast("long", Good, 25, 0);
  for (int i = 0; i < 3; ++i) ToasterManager::Toast("stale");
  RunSeconds(24);
  ToasterManager::Toast("fresh");
  // "long" gives way about 26 s after the start, when the stale messages have waited longer than
  // the threshold of 20. Dropping them takes one check of 0.25 s each, so "fresh" appears near
  // 26.75 s, within the 3.5 s that this loop allows.
  for (int i = 0; i < 70 && Shown() != "fresh"; ++i) {
    EXPECT_NE(Shown(), "stale");
    RunSeconds(0.05f);
  }
  EXPECT_EQ(Shown(), "fresh");
}

}  // namespace
