/*
 * Tests the window manager by opening and closing small windows in a running game. The basic
 * fixture adds windows A, B and C to four layers, and they write their setup, teardown and
 * broadcasts into one shared string, which shows the order of events. Opening and closing go on
 * over later frames, so tests let the game settle or run single frames between their steps. A
 * second fixture adds a window that fades and runs a function of the test in a chosen step, in
 * order to close or to throw there.
 */
#include "client/ui/window/WindowManager.h"

#include <gmock/gmock.h>

#include <fstream>

#include "client/assets/AssetBundleManager.h"
#include "client/ui/window/transitions/HuxUI_Transition.h"
#include "client/ui/window/WindowTest.h"
#include "engine/assets/Zip.h"
#include "engine/core/Enum.h"
#include "engine/core/LogForTest.h"
#include "engine/platform/TemporaryFolder.h"

namespace Hux {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using State = Window::State;

// Tests compare the whole text, so they empty it, often with std::exchange, before the part that
// they check.
std::string report;  // what windows report about themselves

// Writes its own words after the base method, so a base method that throws leaves no trace in the
// report. Note that "ends" stands for the teardown, while " is gone" in Listen stands for a
// notification of the manager, which also comes when a window is merely covered. The using
// declaration lets tests read and write windowData.
struct TalkingWindow : Window {
  void SetupWindow() override {
    Window::SetupWindow();
    report += ObjectName() + " is set up, ";
  }
  void TeardownWindow() override {
    Window::TeardownWindow();
    report += ObjectName() + " ends, ";
  }
  void HandleBroadcastEvent(const std::string& eventName, const engine::Value& parameter) override {
    report += ObjectName() + " hears " + eventName + parameter.As<std::string>() + ", ";
  }
  using Window::windowData;
};
REGISTER_CLASS(TalkingWindow, Window, "TalkingWindow");

struct WindowManagerTest : WindowTest {
  WindowManagerTest() {
    for (const char* name : {"A", "B", "C"}) {
      AddWindow<TalkingWindow>("Popup", name);
      AddWindow<TalkingWindow>("Overlay", name);
      AddWindow<TalkingWindow>("Modal", name);
      AddWindow<TalkingWindow>("Screen", name);
    }
    Settle();
    // The string outlives the fixture, so words from the previous test must go.
    report.clear();
  }
  // The source is part of what identifies a window: the same name from another source is another
  // window.
  WindowInfoPtr OpenFrom(const std::string& source, const std::string& name) {
    const auto init = std::make_shared<WindowInitInfo>();
    init->sourceName = source;
    return Open("Popup", name, init);
  }
  // Returns the lowest depth of a layer's panels.
  static int DepthOf(std::string_view layer) {
    return static_cast<int>(*Layer(layer)) * WindowManager::Config.PanelDepthPerLayer;
  }
  // Records the notifications of the window manager from now on.
  void Listen() {
    const auto record = [](const char* what) {
      return [what](const WindowInfoPtr& info) { report += info->name + what + ", "; };
    };
    windows->WindowTransitionInBeginNotification += record(" comes");
    windows->WindowOpenNotification += record(" is open");
    windows->WindowTransitionOutBeginNotification += record(" goes");
    windows->WindowCloseNotification += record(" is gone");
  }
};

TEST_F(WindowManagerTest, ACoveredWindowHidesAndReturns) {
  Listen();
  const WindowInfoPtr a = Open("Popup", "A");
  Settle();
  const auto closed = [](const WindowInfoPtr&) { report += "(closed), "; };
  const WindowInfoPtr b = windows->Open(Layer("Popup"), "B", nullptr, closed);
  Settle();
  EXPECT_TRUE(IsOpen(b));
  EXPECT_FALSE(a->screenObject->IsActive());
  // The covered window A goes without "ends", as it is hidden but not torn down. It also goes
  // completely before B is set up.
  EXPECT_EQ(std::exchange(report, ""),
            "A is set up, A comes, A is open, A goes, A is gone, B is set up, B comes, B is open, ");
  b->window->CloseWindow();
  Settle();
  EXPECT_TRUE(IsOpen(a));
  EXPECT_FALSE(b->window);
  EXPECT_EQ(b->state, WindowInfo::State::Destroyed);
  // The callback given to Open runs before the teardown, and the notification comes after it. A
  // returns without a second "is set up", because its window was kept.
  EXPECT_EQ(report, "B goes, (closed), B ends, B is gone, A comes, A is open, ");
  EXPECT_THAT(windows->GetStack(Layer("Popup")), ElementsAre(a));
}

TEST_F(WindowManagerTest, OpensAWindowOncePerSourceExceptOnPersistentLayers) {
  const WindowInfoPtr a = Open("Popup", "A");
  Settle();
  EXPECT_EQ(Open("Popup", "A"), a);
  const WindowInfoPtr fromSource = OpenFrom("me", "A");
  EXPECT_NE(fromSource, a) << "a source must get a window of its own";
  Settle();
  EXPECT_EQ(OpenFrom("me", "A"), fromSource);
  EXPECT_EQ(Open("Popup", "A"), a) << "the covered window without a source must come back";
  Settle();
  EXPECT_TRUE(IsOpen(a));
  // The stack was A and then A from "me". Opening the first one again moves its entry to the top
  // instead of adding a third.
  EXPECT_THAT(windows->GetStack(Layer("Popup")), ElementsAre(fromSource, a));

  const WindowInfoPtr one = Open("Overlay", "A");
  const WindowInfoPtr two = Open("Overlay", "A");
  Settle();
  EXPECT_NE(one, two);
  EXPECT_TRUE(IsOpen(one) && IsOpen(two));
}

TEST_F(WindowManagerTest, AllWindowsOfALayerMayCloseInALoop) {
  for (const char* name : {"A", "B", "C"}) Open("Popup", name);
  Settle();
  // Closing changes the stack while the loop runs over the result of GetStack, and the loop must
  // still reach all three windows.
  for (const WindowInfoPtr& info : windows->GetStack(Layer("Popup"))) info->window->CloseWindow();
  Settle();
  EXPECT_THAT(windows->GetStack(Layer("Popup")), IsEmpty());
  EXPECT_THROW(Open("Popups", "A"), std::invalid_argument) << "a layer that does not exist must be refused";
}

TEST_F(WindowManagerTest, AMissingTemplateIsLoggedAndLeavesAnEntryWithoutAWindow) {
  engine::LogForTest log;
  const WindowInfoPtr none = Open("Popup", "Nobody");
  Settle();
  EXPECT_THAT(log.TakeText(), HasSubstr("Request to open window at 'UI/Popups/Nobody' which does not exist!"));
  // Ready means that loading is over, not that it succeeded. Code that waits for Ready has to
  // check the window as well.
  EXPECT_EQ(none->state, WindowInfo::State::Ready);
  EXPECT_FALSE(none->window);
  bool isOver = false;
  // The callback of a preload must come even without a template, or a caller that waits for it
  // would never go on.
  windows->PreloadWindow(Layer("Popup"), "Nobody", [&] { isOver = true; });
  EXPECT_TRUE(isOver);
  windows->CloseTop(Layer("Popup"));
  EXPECT_THAT(windows->GetStack(Layer("Popup")), IsEmpty());
}

TEST_F(WindowManagerTest, WindowsThatFailedToLoadAreIgnored) {
  const WindowInfoPtr a = Open("Popup", "A");
  Settle();
  Open("Popup", "Later");
  // The entry of the window that failed lies on top of A, but the back button must reach A.
  EXPECT_EQ(windows->GetBackButtonHandler(), a);
  AddWindow("Popup", "Later");  // its package has been downloaded by now
  // A failed entry must not be reused for good: once the template exists, opening the same name
  // has to load it.
  const WindowInfoPtr later = Open("Popup", "Later");
  Settle();
  EXPECT_TRUE(IsOpen(later));
  Open("Popup", "Nobody");
  windows->Close(Layer("Popup"), "Later");
  Settle();
  // "Nobody" is still on top of the stack without a window, and A must open below it all the same.
  EXPECT_TRUE(IsOpen(a));
}

TEST_F(WindowManagerTest, AWindowClosedWhileLoadingNeverOpens) {
  const engine::TemporaryFolder folder;
  std::vector<std::pair<std::string, std::string>> templates;
  engine::Json paths;
  // Packs templates for the three windows into a bundle on disk, so that loading takes time and
  // the test can close windows in between.
  for (const char* name : {"A", "B", "C"}) {
    const std::string path = engine::ToLower(windows->GetWindowPath(Layer("Popup"), name));
    templates.emplace_back("templates/" + path + ".json", R"({ "TalkingWindow": {} })");
    paths.Set(path, path);
  }
  const std::string file = std::string(folder.Path()) + "/windows.bundle";
  std::ofstream(file) << engine::AsText(engine::Zip(templates));
  AssetBundleManager::Instance().Register("windows", "file://" + file, engine::Json::Table({{"paths", paths}}),
                                          nullptr);

  WindowManager::Config.LoadWindowTemplatesAsynchronously = true;
  const WindowInfoPtr a = Open("Popup", "A");
  const WindowInfoPtr b = Open("Popup", "B");
  EXPECT_EQ(a->state, WindowInfo::State::Loading);
  // A is closed by its name and B by closing the whole layer, both before they could be set up. C
  // is opened after that and must not be affected.
  windows->Close(Layer("Popup"), "A");
  windows->CloseAll(Layer("Popup"));
  const WindowInfoPtr c = Open("Popup", "C");
  EXPECT_TRUE(Until([&] { return IsOpen(c); }));
  // Neither A nor B may report a setup. B is torn down all the same, while A never gets an object.
  EXPECT_EQ(report, "B ends, C is set up, ");
  EXPECT_EQ(a->screenObject, nullptr);
  // The blocker has to come back to its place directly below the popups, where the open window C
  // wants it.
  EXPECT_TRUE(Until([&] { return windows->InputBlocker()->CurrentDepth() == DepthOf("Popup") - 1; }))
      << "input must not stay blocked";
}

TEST_F(WindowManagerTest, ReplaceOpensTheNewWindowOnceTheOldOneIsGone) {
  const WindowInfoPtr a = windows->Replace(Layer("Popup"), "A");
  Settle();
  const WindowInfoPtr b = windows->Replace(Layer("Popup"), "B");
  Settle();
  // The teardown of A must come before the setup of B. The first Replace finds an empty layer and
  // simply opens its window.
  EXPECT_EQ(report, "A is set up, A ends, B is set up, ");
  EXPECT_THAT(windows->GetStack(Layer("Popup")), ElementsAre(b));
}

TEST_F(WindowManagerTest, CloseAllCallsBackAfterTheLastWindow) {
  const auto closed = [](const WindowInfoPtr& info) { report += info->name + " closed, "; };
  const auto done = [] { report += "done, "; };
  const auto openAll = [&] {
    windows->Open(Layer("Popup"), "A", nullptr, closed);
    Settle();
    windows->Open(Layer("Popup"), "B", nullptr, closed);
    windows->Open(Layer("Modal"), "C", nullptr, closed);
    Settle();
    report.clear();
  };
  openAll();
  // The last argument leaves out the Modal layer, so C stays open and is missing from the report.
  windows->CloseAll(done, /*forceDisableAllWindowCloseCallbacks=*/false, Layer("Modal"));
  EXPECT_EQ(std::exchange(report, ""), "A closed, A ends, B closed, B ends, done, ");
  windows->CloseAll(Layer("Popup"), done);
  EXPECT_EQ(std::exchange(report, ""), "done, ") << "closing an empty layer must call back immediately";
  openAll();
  windows->CloseAll(done, /*forceDisableAllWindowCloseCallbacks=*/true);
  EXPECT_EQ(report, "A ends, B ends, C ends, done, ") << "disabled close callbacks must not be called";
  openAll();
  windows->PreloadWindow(Layer("Screen"), "A");
  windows->CloseAllImmediately();
  // Close callbacks are not called here, though openAll has set them. The second "A ends" comes
  // from the preloaded screen, which must go too.
  EXPECT_EQ(report, "A ends, B ends, C ends, A ends, ");
}

TEST_F(WindowManagerTest, PassesClosingDataToTheWindowBelow) {
  const WindowInfoPtr a = Open("Popup", "A");
  Settle();
  const WindowInfoPtr b = Open("Popup", "B");
  Settle();
  const auto data = std::make_shared<WindowInitInfo>();
  // There is no Settle after this, so the data must have reached both entries by the time
  // CloseWindow returns.
  b->window->CloseWindow(data);
  EXPECT_EQ(a->closingData, data);
  EXPECT_EQ(b->closingData, data);
}

TEST_F(WindowManagerTest, WindowDataIsKeptForTheNextOpening) {
  // Opens A, or finds it if it is already open, and returns the data of its window by reference.
  // So an assignment to open() changes the window that is open now, and a call after CloseTop sees
  // what a new window was given.
  const auto open = [&]() -> engine::Value& {
    const WindowInfoPtr a = Open("Popup", "A");
    Settle();
    return dynamic_cast<TalkingWindow&>(*a->window).windowData;
  };
  EXPECT_TRUE(open().IsEmpty());
  open() = 7;
  windows->CloseTop(Layer("Popup"));
  EXPECT_EQ(open().As<int>(), 7);
  // Storing an empty value must clear the old 7, not leave it in place.
  open() = {};
  windows->CloseTop(Layer("Popup"));
  EXPECT_TRUE(open().IsEmpty());
}

TEST_F(WindowManagerTest, APreloadedWindowIsSeenInTheNextFrame) {
  const WindowInfoPtr a = windows->PreloadWindow(Layer("Popup"), "A");
  Settle();
  EXPECT_FALSE(IsOpen(a));
  // Opening must take over the preloaded entry instead of loading the window a second time.
  EXPECT_EQ(Open("Popup", "A"), a);
  game.RunFrames(2);  // the first frame sets up the window, the second one shows it
  EXPECT_TRUE(IsOpen(a));
}

TEST_F(WindowManagerTest, LayersHideAndBlockWhatIsBelow) {
  const int seen = Window::Config.GUILayer, hidden = Window::Config.GUIDisabledLayer;
  const auto depth = [&] { return windows->InputBlocker()->CurrentDepth(); };
  // The fixture adds no window A to this layer, so the entry stays without a window, and the later
  // steps must cope with it.
  const WindowInfoPtr below = Open("Background", "A");
  EXPECT_EQ(below->window, nullptr);
  const WindowInfoPtr popup = Open("Popup", "A");
  Settle();
  EXPECT_EQ(popup->screenObject->Layer(), seen);
  EXPECT_EQ(depth(), DepthOf("Popup") - 1);
  const WindowInfoPtr modal = Open("Modal", "B");
  // The blocker moves below the modal as soon as it is opened. During the opening it rises to the
  // BusyBlocker layer, and then it returns.
  EXPECT_EQ(depth(), DepthOf("Modal") - 1);
  game.RunFrames(1);
  EXPECT_EQ(depth(), DepthOf("BusyBlocker")) << "a window that is opening must block all touches";
  Settle();
  EXPECT_EQ(depth(), DepthOf("Modal") - 1);
  EXPECT_THAT(windows->GetTopInputHandlers(), ElementsAre(modal));
  EXPECT_EQ(windows->GetBackButtonHandler(), modal);
  modal->window->SetBlocking(false);
  // The test asks for the update itself after changing the flag. The modal no longer blocks, so
  // the popup below decides the depth.
  windows->UpdateInputBlocker();
  EXPECT_EQ(depth(), DepthOf("Popup") - 1);

  windows->SetLayerEnabled(Layer("Popup"), /*enabled=*/false, "a cinematic");
  windows->SetLayerEnabled(Layer("Popup"), /*enabled=*/false, "a cinematic");
  windows->SetLayerEnabled(Layer("Popup"), /*enabled=*/true, "a cinematic");
  EXPECT_EQ(popup->screenObject->Layer(), hidden) << "a layer that was disabled twice must be enabled twice";
  windows->ResetLayersEnabled();
  EXPECT_EQ(popup->screenObject->Layer(), seen);
}

TEST_F(WindowManagerTest, AScreenHidesTheLayersBelowWhileItIsOpen) {
  AddWindow("Background", "Sea");
  const WindowInfoPtr sea = Open("Background", "Sea");
  Settle();
  EXPECT_EQ(sea->screenObject->Layer(), Window::Config.GUILayer);
  Open("Screen", "A");
  Settle();
  EXPECT_EQ(sea->screenObject->Layer(), Window::Config.GUIDisabledLayer);
  // Hiding changes the layer of the objects, not the state of the window, so the window can be
  // seen again at once when the screen closes.
  EXPECT_TRUE(IsOpen(sea));
  windows->CloseTop(Layer("Screen"));
  EXPECT_EQ(sea->screenObject->Layer(), Window::Config.GUILayer);
}

TEST_F(WindowManagerTest, ModelsKeepTheirLayerButHideBelowAWindowThatBlocks) {
  const int modelLayer = Window::Config.GUI3DLayer, hiddenLayer = Window::Config.GUIDisabledLayer;
  // The model has a layer of its own inside the window, which must survive when the window is
  // shown and must come back after it was hidden.
  engine::SceneObject::Create("Model", AddWindow("Popup", "Harbour"))->SetLayer(modelLayer);
  const engine::SceneObject* harbour = Open("Popup", "Harbour")->screenObject.Get();
  Settle();
  const auto layer = [&] { return harbour->Find("Model")->Layer(); };
  EXPECT_EQ(layer(), modelLayer);
  // Another popup covers the harbour on its own layer, and a modal covers it from above. An
  // overlay does neither, so the model stays visible.
  for (const auto& [above, expected] :
       {std::pair("Popup", hiddenLayer), std::pair("Modal", hiddenLayer), std::pair("Overlay", modelLayer)}) {
    Open(above, "A");
    Settle();
    EXPECT_EQ(layer(), expected) << "below a window on " << above;
    windows->Close(Layer(above), "A");
    Settle();
    EXPECT_EQ(layer(), modelLayer);
  }
}

TEST_F(WindowManagerTest, PanelsKeepTheirOrderWithinTheDepthsOfTheirLayer) {
  // Opens a window with an inner panel of the given depth and returns the depths of its root panel
  // and its inner panel.
  const auto openWithPanel = [&](const std::string& layer, int depth) {
    const std::string name = "Panel" + std::to_string(depth);
    engine::SceneObject* window = AddWindow(layer, name);
    engine::SceneObject::Create("Inner", window)->Add<toolkit::Panel>()->depth = depth;
    const engine::SceneObject* screen = Open(layer, name)->screenObject.Get();
    return std::pair(screen->Get<toolkit::Panel>()->depth, screen->Find("Inner")->Get<toolkit::Panel>()->depth);
  };
  const int popup = DepthOf("Popup");
  const int busy = DepthOf("BusyBlocker");
  EXPECT_EQ(openWithPanel("Popup", 3), std::pair(popup, popup + 3));
  // 25 is outside the range of the layer and is cut to its highest depth, which is 18 above the
  // lowest.
  EXPECT_EQ(openWithPanel("Popup", 25), std::pair(popup, popup + 18));
  // Persistent windows are visible together, so their depths must not overlap.
  EXPECT_EQ(openWithPanel("BusyBlocker", 3), std::pair(busy + 1, busy + 4));
  // The window before ends at busy + 4, so the root panel gets 4 + 0 + 1 = 5 and the inner one 4 +
  // 1 + 1 = 6.
  EXPECT_EQ(openWithPanel("BusyBlocker", 1), std::pair(busy + 5, busy + 6));
}

TEST_F(WindowManagerTest, TheLoadingScreenShowsWhileThereIsAReason) {
  EXPECT_FALSE(windows->IsLoadingScreenOpen());
  windows->ShowLoadingScreen(/*show=*/true, "a");
  // Giving the same reason again must not count twice, so hiding once for "a" is enough below, and
  // just "b" keeps the screen open.
  windows->ShowLoadingScreen(/*show=*/true, "a");
  windows->ShowLoadingScreen(/*show=*/true, "b");
  EXPECT_TRUE(windows->IsLoadingScreenOpen());
  windows->ShowLoadingScreen(/*show=*/false, "a");
  EXPECT_TRUE(windows->IsLoadingScreenOpen());
  windows->ShowLoadingScreen(/*show=*/false, "b");
  // A reason that was never given must neither fail nor show the screen again.
  windows->ShowLoadingScreen(/*show=*/false, "never given");
  EXPECT_FALSE(windows->IsLoadingScreenOpen());
}

TEST_F(WindowManagerTest, DeferredScreensReopenInOrder) {
  Open("Screen", "A");
  Open("Screen", "B");
  windows->StoreScreensAsDeferred(false);
  // Closing the screens must not touch the stored list, which is read after this.
  windows->CloseAll(Layer("Screen"));
  Settle();
  report.clear();
  bool isDone = false;
  const auto opened = windows->OpenDeferredScreens([&] { isDone = true; });
  Settle();
  EXPECT_TRUE(isDone);
  EXPECT_FALSE(windows->HaveDeferredScreens());
  EXPECT_EQ(report, "B is set up, ") << "deferred screens below the top one must not be set up yet";
  EXPECT_FALSE(opened.at(0)->screenObject->IsActive());
  // Closing the top screen brings back A, which has waited as an inactive object until now.
  windows->CloseTop(Layer("Screen"));
  Settle();
  EXPECT_TRUE(IsOpen(opened.at(0)));
}

TEST_F(WindowManagerTest, AllWindowsReceiveBroadcasts) {
  Open("Popup", "A");
  Open("Overlay", "B");
  windows->BroadcastToWindows("news of ", "peace");
  // There is no Settle before the broadcast, so the report has no setup in it: windows hear
  // broadcasts even before they are set up.
  EXPECT_EQ(report, "A hears news of peace, B hears news of peace, ");
}

TEST_F(WindowManagerTest, LogsScreensThatDoNotCallTheBaseMethod) {
  struct Forgetful : Window {
    void SetupWindow() override {}
  };
  // The registration is static because the class has to stay known for as long as its template can
  // be instantiated.
  static const engine::Registration<Forgetful, Window> known("Forgetful");
  engine::LogForTest log;
  AddWindow<Forgetful>("Popup", "Forgetful");
  EXPECT_TRUE((Open("Popup", "Forgetful"), Settle(), true));
  EXPECT_EQ(log.TakeText(), "Failed to call base.SetupWindow() from Forgetful setupCalls=0\n");
}

TEST_F(WindowManagerTest, FailingScreensCloseAndDoNotBlockTouches) {
  struct Failing : Window {
    void SetupWindow() override { throw std::runtime_error("no data"); }
  };
  static const engine::Registration<Failing, Window> known("Failing");
  AddWindow<Failing>("Popup", "Failing");
  const WindowInfoPtr failing = Open("Popup", "Failing");
  Settle();
  EXPECT_FALSE(failing->window);
  // Depth 0 means that no window blocks input. A window that failed must not leave the blocker
  // raised.
  EXPECT_EQ(windows->InputBlocker()->CurrentDepth(), 0);
}

// A window that fades in and out. The test can add a function to any of its methods, by the method's name.
struct FadingWindow : Window {
  // Maps the name of a method to the function that runs in it. The map belongs to the class, so a
  // test can fill it before the window exists.
  static inline std::map<std::string, std::function<void(FadingWindow&)>> at;
  void Do(const char* step) {
    if (at.contains(step)) at[step](*this);
  }
  // The function of the test runs after the base method in most steps, but before it in
  // InitializeEndPointCalls and WindowReEntry. OnIntroTransitionBegin runs nothing else. The keys
  // come from __func__, so they must match the names of the methods exactly.
  void OnAddedToStack() override { Window::OnAddedToStack(), Do(__func__); }
  void InitializeEndPointCalls() override { Do(__func__), Window::InitializeEndPointCalls(); }
  void SetupWindow() override { Window::SetupWindow(), Do(__func__); }
  void OnIntroTransitionBegin() override { Do(__func__); }
  void OnIntroTransitionComplete() override { Window::OnIntroTransitionComplete(), Do(__func__); }
  void OnOutroTransitionBegin() override { Window::OnOutroTransitionBegin(), Do(__func__); }
  void OnOutroTransitionComplete() override { Window::OnOutroTransitionComplete(), Do(__func__); }
  void WindowReEntry() override { Do(__func__), Window::WindowReEntry(); }
  void TeardownWindow() override { Window::TeardownWindow(), Do(__func__); }
};
REGISTER_CLASS(FadingWindow, Window, "FadingWindow");

struct WindowStepsTest : WindowManagerTest {
  WindowStepsTest() {
    // The short fades take several frames, which gives tests time to act while the window comes or
    // goes.
    auto& fade = *AddWindow<FadingWindow>("Popup", "Fading")->Add<HuxUI_TransitionInfo>();
    fade.transition_intro = {HuxUI_Transition::TransitionTypes::Intro_AlphaFromZero, 0.1f};
    fade.transition_outro = {HuxUI_Transition::TransitionTypes::Outro_AlphaToZero, 0.1f};
  }
  // The functions may refer to local variables of the test that has ended, so the next test must
  // not find them.
  ~WindowStepsTest() override { FadingWindow::at.clear(); }

  // Runs `act` in a step of the window "Fading". Expects that `below` is open in the end, and that touches are not
  // blocked.
  void ExpectReturnTo(const WindowInfoPtr& below, const char* step, const std::function<void(FadingWindow&)>& act) {
    SCOPED_TRACE(step);
    FadingWindow::at = {{step, act}};
    const WindowInfoPtr fading = Open("Popup", "Fading");
    Settle();
    // Covering the window and closing the cover makes it return, which is the way to reach
    // WindowReEntry. If the step has already closed the window, the later calls find nothing to
    // close.
    const WindowInfoPtr above = Open("Popup", "B");
    Settle();
    windows->Close(Layer("Popup"), "B");
    Settle();
    windows->Close(Layer("Popup"), "Fading");
    Settle();
    EXPECT_FALSE(fading->window || above->window);
    EXPECT_TRUE(IsOpen(below));
    EXPECT_THAT(windows->GetStack(Layer("Popup")), ElementsAre(below));
    EXPECT_FALSE(windows->InputBlocker()->IsBusy());
  }
};

TEST_F(WindowStepsTest, AWindowMayCloseOrFailInAnyOfItsSteps) {
  // All 18 runs, nine steps with two ways to end, use this same window A, so each run also checks
  // that the one before has left the stack in order.
  const WindowInfoPtr below = Open("Popup", "A");
  Settle();
  for (const char* step : {"OnAddedToStack", "InitializeEndPointCalls", "SetupWindow", "OnIntroTransitionBegin",
                           "OnIntroTransitionComplete", "OnOutroTransitionBegin", "OnOutroTransitionComplete",
                           "WindowReEntry", "TeardownWindow"}) {
    ExpectReturnTo(below, step, [](FadingWindow& window) { window.CloseWindow(); });
    ExpectReturnTo(below, step, [](FadingWindow&) { throw std::runtime_error("no data"); });
  }
}

TEST_F(WindowStepsTest, OnlyTheWindowThatFailsCloses) {
  AddWindow<FadingWindow>("Overlay", "Many");
  const WindowInfoPtr first = Open("Overlay", "Many");
  const WindowInfoPtr second = Open("Overlay", "Many");
  FadingWindow::at = {{"SetupWindow", [&](FadingWindow& window) {
                         // Both windows share the class and therefore the function, so the entry
                         // decides which of them fails.
                         if (window.Info() == first) throw std::runtime_error("no data");
                       }}};
  Settle();
  EXPECT_FALSE(first->window);
  EXPECT_TRUE(IsOpen(second));
  EXPECT_FALSE(windows->InputBlocker()->IsBusy());
}

TEST_F(WindowStepsTest, TouchesStayBlockedUntilAClosingWindowHasFadedOut) {
  // Closes the window at the moment its intro ends, so the blocking for the intro passes straight
  // into the blocking for the outro, with no gap between them.
  FadingWindow::at = {{"OnIntroTransitionComplete", [](FadingWindow& window) { window.CloseWindow(); }}};
  const WindowInfoPtr fading = Open("Popup", "Fading");
  bool isGoing = false;
  fading->AddListener(WindowInfo::Event::TransitionOutBegin, [&](const WindowInfoPtr&) { isGoing = true; });
  ASSERT_TRUE(Until([&] { return isGoing; }));
  EXPECT_TRUE(windows->InputBlocker()->IsBusy());
  Settle();
  EXPECT_FALSE(fading->window || windows->InputBlocker()->IsBusy());
}

TEST_F(WindowStepsTest, WindowsCanBeOpenedAgainWhileTheyClose) {
  const WindowInfoPtr old = Open("Popup", "Fading");
  Settle();
  old->window->CloseWindow();
  // The entry that is closing must not be reused, or the new window would vanish together with the
  // old one.
  const WindowInfoPtr next = Open("Popup", "Fading");
  Settle();
  EXPECT_FALSE(old->window);
  EXPECT_TRUE(IsOpen(next));
  EXPECT_THAT(windows->GetStack(Layer("Popup")), ElementsAre(next));
}

TEST_F(WindowStepsTest, AReplacementCanBeClosedOrCoveredWhileTheOldWindowFades) {
  const WindowLayer* popup = Layer("Popup");
  WindowInfoPtr last;
  std::string closed;
  // Replaces a window, runs `duringFade` while it fades, and returns which windows are open in the end.
  const auto replace = [&](const std::function<void()>& duringFade) {
    const WindowInfoPtr old = Open("Popup", "Fading");
    Settle();
    windows->Replace(popup, "B", nullptr, [&](const WindowInfoPtr& info) { closed += info->name; });
    duringFade();
    Settle();
    EXPECT_FALSE(old->window);
    std::string open;
    for (const WindowInfoPtr& info : windows->GetStack(popup)) open += info->name;
    EXPECT_TRUE(open.empty() || IsOpen(windows->Peek(popup)));
    closed.clear();
    windows->CloseAll(popup);
    Settle();
    return open;
  };
  // Closing the old window once more must not cancel its replacement.
  EXPECT_EQ(replace([&] { windows->Close(popup, "Fading"); }), "B");
  // Closing the replacement before it has opened cancels it, and nothing is left on the layer.
  EXPECT_EQ(replace([&] { windows->Close(popup, "B"); }), "");
  // Opening the window that is already waiting must not add a second one, while another window, as
  // in the next case, goes on top of it.
  EXPECT_EQ(replace([&] { Open("Popup", "B"); }), "B");
  EXPECT_EQ(replace([&] { Open("Popup", "C"); }), "BC");
  EXPECT_EQ(replace([&] { windows->CloseAll(popup); }), "");
  EXPECT_EQ(replace([&] {
              // A second replacement takes the place of the first, which never opens. The case
              // before leaves the layer empty, so `closed` holds nothing but the text of this one.
              windows->Replace(popup, "C");
              EXPECT_EQ(closed, "B") << "the callback of the replaced window must be called";
            }),
            "C");
}

TEST_F(WindowStepsTest, WindowsHiddenWhileClosingStillClose) {
  const WindowInfoPtr fading = Open("Popup", "Fading");
  Settle();
  fading->window->CloseWindow();
  // Hiding interrupts the fade, and the close that waits for it must still be carried out.
  fading->window->HideWindow();
  Settle();
  EXPECT_FALSE(fading->window);
  EXPECT_THAT(windows->GetStack(Layer("Popup")), IsEmpty());
}

TEST_F(WindowStepsTest, WindowsCloseEvenIfListenersFail) {
  const auto fail = [] { throw std::runtime_error("no data"); };
  const WindowInfoPtr fading = Open("Popup", "Fading");
  const WindowInfoPtr ready = windows->PreloadWindow(Layer("Popup"), "A");
  int closedCount = 0;
  // The first listener throws, and the second must still be called, exactly once.
  fading->AddListener(WindowInfo::Event::Closed, [&](const WindowInfoPtr&) { fail(); });
  fading->AddListener(WindowInfo::Event::Closed, [&](const WindowInfoPtr&) { ++closedCount; });
  Settle();
  windows->CloseAll(Layer("Popup"), fail);
  Settle();
  EXPECT_FALSE(fading->window || windows->InputBlocker()->IsBusy());
  EXPECT_EQ(closedCount, 1);
  // Closes all layers this time and must also remove the window that was preloaded and never
  // opened, though the callback throws again.
  windows->CloseAll(fail);
  Settle();
  EXPECT_FALSE(ready->screenObject);
}

TEST_F(WindowManagerTest, CanInitializeOverSeveralFrames) {
  WindowManager::Config.InitializeAsynchronously = true;
  auto* other = engine::SceneObject::Create("Other")->Add<WindowManager>();
  bool isReady = false;
  other->Initialize([&] { isReady = true; });
  // In this mode Initialize returns before the setup is complete, so the callback is the sign that
  // the manager can be used.
  EXPECT_FALSE(isReady);
  EXPECT_TRUE(Until([&] { return isReady; }));
  EXPECT_NE(other->GetWindow(Layer("Loading"), "Loading_Screen")->window, nullptr);
}

}  // namespace
}  // namespace Hux
