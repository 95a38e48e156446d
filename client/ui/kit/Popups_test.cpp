/*
 * Tests how popups drive the HUD state in MenuStore, how closing them notifies listeners, and how
 * a panel's depth follows its window. Small popup classes set distinct HUD states in SetupWindow,
 * so a test can tell from the store which popup is on top. The fixture adds two of their templates
 * and dispatches a known starting state, which should come back once the popups are gone. Opening
 * takes effect only over frames, so tests let the game settle before they read results.
 */
#include "client/region/BaseManager.h"
#include "client/region/data/BuildingData.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/NoxSetPanelDepth.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/view/ViewComponent.h"

namespace {

using enum HUDVisibilityFlags;
using ReactiveViewLayer::Dispatcher;

struct TownPopup : NoxPopup {
  void SetupWindow() override {
    SetHudState(Minimal, HUDCurrencyFlags::Camp, "Town", "All is well");
    NoxPopup::SetupWindow();
  }
};
REGISTER_CLASS(TownPopup, NoxPopup, "TownPopup");

struct HousePopup : NoxPopup {
  void SetupWindow() override {
    SetHudState(NUEMinimal, HUDCurrencyFlags::AC, "House");
    NoxPopup::SetupWindow();
  }
};
REGISTER_CLASS(HousePopup, NoxPopup, "HousePopup");

// Starts from Combat and Region, which no popup here sets, so a restored HUD cannot be mistaken
// for one left behind by a popup. The destructor dispatches the defaults because the store is a
// singleton that the next test shares.
struct PopupTest : KitTest {
  PopupTest() {
    AddWindow<TownPopup>("Popup", "TownPopup");
    AddWindow<HousePopup>("Popup", "HousePopup");
    Dispatcher::Dispatch(SetHUDVisibilityFlags{Combat});
    Dispatcher::Dispatch(SetHUDCurrencyFlags{HUDCurrencyFlags::Region});
  }
  ~PopupTest() override {
    Dispatcher::Dispatch(SetHUDVisibilityFlags{Default});
    Dispatcher::Dispatch(SetHUDCurrencyFlags{HUDCurrencyFlags::Default});
  }
  // Settles first, so callers can use it right after opening or closing a window. The subtitle is
  // not compared.
  void ExpectHud(HUDVisibilityFlags parts, HUDCurrencyFlags currencies, const char* title) {
    Settle();
    const auto hud = MenuStore::Instance().GetState();
    EXPECT_EQ(hud->HUDVisibilityFlags, parts);
    EXPECT_EQ(hud->HUDCurrencyFlags, currencies);
    EXPECT_EQ(hud->HeaderTitle, title);
  }
};

TEST_F(PopupTest, HudFollowsTopPopupAndIsRestored) {
  Open("Popup", "TownPopup");
  ExpectHud(Minimal, HUDCurrencyFlags::Camp, "Town");
  const auto house = Open("Popup", "HousePopup");
  ExpectHud(NUEMinimal, HUDCurrencyFlags::AC, "House");
  house->window->CloseWindow();
  ExpectHud(Minimal, HUDCurrencyFlags::Camp, "Town");
  // This popup is closed before any frame has run, so its HUD state must never replace that of
  // TownPopup below it.
  Open("Popup", "HousePopup");
  windows->CloseTop(Layer("Popup"));  // closes it before it is set up
  ExpectHud(Minimal, HUDCurrencyFlags::Camp, "Town");
  windows->CloseTop(Layer("Popup"));
  ExpectHud(Combat, HUDCurrencyFlags::Region, "");
}

TEST_F(PopupTest, HudStateSetDuringPopupAppliesAfterIt) {
  Open("Popup", "TownPopup");
  Settle();
  // Set while TownPopup determines the HUD, so it must only replace the Combat state to return to.
  // The currencies are not passed and therefore stay at Region.
  NoxPopup::SetHudWithoutPopups(Overview);
  windows->CloseTop(Layer("Popup"));
  ExpectHud(Overview, HUDCurrencyFlags::Region, "");
}

TEST_F(PopupTest, CloseAllPopupsCallsBackBeforeAndAfter) {
  std::string calls;
  // The actions need names because the same objects are removed again at the end of the test.
  const Hux::Action<> before = [&] { calls += "before "; }, after = [&] { calls += "after "; };
  NoxPopup::onCloseAllPopups += before;
  NoxPopup::onCloseAllPopupsComplete += after;
  NoxPopup::CloseAllPopups();
  // Both callbacks run even when there is no popup to close.
  EXPECT_EQ(calls, "before after ");
  Open("Popup", "TownPopup");
  Open("Popup", "HousePopup");
  Settle();
  NoxPopup::CloseAllPopups();
  Settle();
  // Closing two popups adds one more pair of calls, not one pair per popup.
  EXPECT_EQ(calls, "before after before after ");
  EXPECT_FALSE(windows->Peek(Layer("Popup")));
  // The events are static while the actions refer to the local `calls`, so they must not stay
  // registered after the test.
  NoxPopup::onCloseAllPopups -= before;
  NoxPopup::onCloseAllPopupsComplete -= after;
}

struct BuildingPopup : NoxPopup {
  // Hands the building to the popup, which is opened without init data. Set it before the popup is
  // set up.
  static inline std::shared_ptr<BuildingData> building;
  void SetupWindow() override {
    SetHudState(Minimal, HUDCurrencyFlags::Default, building);
    NoxPopup::SetupWindow();
  }
};
REGISTER_CLASS(BuildingPopup, NoxPopup, "BuildingPopup");

TEST_F(PopupTest, HeaderFollowsItsBuilding) {
  Hux::Zentro::Config config;
  config.ApiEndpoint = "http://127.0.0.1:1";
  auto* bases = Hux::Zentro::Hub::Create(config).AddManager<BaseManager>();
  const auto makeBuilding = [](const char* id, int level) {
    BuildingData building;
    building.entityId = id;
    building.level = level;
    return std::make_shared<BuildingData>(building);
  };
  const auto level = [] { return MenuStore::Instance().GetState()->HeaderLevel; };
  BuildingPopup::building = makeBuilding("mill", 2);
  AddWindow<BuildingPopup>("Popup", "BuildingPopup");
  Open("Popup", "BuildingPopup");
  Settle();
  EXPECT_EQ(level(), 2);
  // Another building's id must leave the header alone, while the same id with level 3 must update
  // it. Neither check settles first, so the update has to happen within the call.
  bases->onBuildingFinalized(makeBuilding("barn", 5));
  EXPECT_EQ(level(), 2);
  bases->onBuildingFinalized(makeBuilding("mill", 3));
  EXPECT_EQ(level(), 3);
  NoxPopup::CloseAllPopups();
  Settle();
  EXPECT_EQ(level(), -1);
  // The event must be empty again, which shows that the closed popup has removed its handler.
  EXPECT_FALSE(bases->onBuildingFinalized);
}

struct CounterProps : ReactiveViewLayer::GameObjectProperties {
  int* renders = nullptr;
};
// Counts its renders in an integer owned by the test, which must outlive the view.
struct CounterView : ReactiveViewLayer::View<CounterProps> {
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  ReactiveViewLayer::ElementPtr Render() override {
    ++*props->renders;
    return GetComponentRoot();
  }
};

TEST_F(PopupTest, ViewInPopupCanHandleBackButton) {
  int renders = 0, backs = 0;
  const auto open = [&] {
    return ReactPopup::Open<CounterView>("Views", "", Overview, HUDCurrencyFlags::HC, {.renders = &renders});
  };
  const auto popup = open();
  ExpectHud(Overview, HUDCurrencyFlags::HC, "Views");
  EXPECT_EQ(renders, 1);
  // Opening the same view again returns the popup that is already open. It does not render again
  // either, as the later count of 2 shows.
  EXPECT_EQ(open(), popup);
  game.RunFrames(20);
  EXPECT_EQ(popup->screenObject->Get<toolkit::Panel>()->alpha, 1) << "the popup must have faded in";
  Open("Popup", "HousePopup");
  Settle();
  // Escape closes HousePopup, and uncovering the view popup renders it a second time.
  game.Tap(engine::Key::Escape);
  ExpectHud(Overview, HUDCurrencyFlags::HC, "Views");
  EXPECT_EQ(renders, 2);
  game.RunFrames(30);
  EXPECT_EQ(popup->screenObject->Get<toolkit::Panel>()->alpha, 1) << "the popup must be visible once uncovered";

  // With the callback set, Escape only counts and leaves the popup open, so the test has to close
  // it explicitly.
  dynamic_cast<ReactPopup&>(*popup->window).OnBackButtonClicked = [&] { ++backs; };
  game.Tap(engine::Key::Escape);
  EXPECT_EQ(backs, 1);
  EXPECT_TRUE(IsOpen(popup));
  ReactPopup::Close<CounterView>();
  Settle();
  EXPECT_FALSE(popup->window);
}

TEST_F(PopupTest, DepthStaysRelativeToNewWindow) {
  const auto town = Open("Popup", "TownPopup");
  const auto critical = Open("Critical", "CriticalError");
  Settle();
  engine::SceneObject* part = engine::SceneObject::CreateTemplate("Part");
  // This depth of 3 is the offset that must be kept above the panel of whichever window the part
  // is moved to.
  part->Add<toolkit::Panel>()->depth = 3;
  part->Add<NoxSetPanelDepth>();
  const auto* panel = part->Instantiate(town->screenObject.Get())->Get<toolkit::Panel>();
  for (const auto& window : {town, critical}) {
    panel->Owner().SetParent(window->screenObject.Get());
    game.RunFrames(1);
    EXPECT_EQ(panel->depth, window->screenObject->Get<toolkit::Panel>()->depth + 3);
  }
}

}  // namespace
