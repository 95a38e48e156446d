/*
 * Plays three small screens in a headless game as a user would. A tap or typed text ends in an
 * action, the dispatcher hands it to the store, and a screen that reads the store shows the new
 * state. The fixture renders a screen on the stage, finds objects by name and lets frames pass,
 * since rendering and input need some. One store instance serves the whole process, so each test
 * starts from what earlier ones left in it.
 */
#include <gtest/gtest.h>

#include <set>

#include "client/core/runtime/Util.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/ui/view/Store.h"
#include "client/ui/view/ViewRoot.h"
#include "engine/app/Driver.h"
#include "engine/scene/World.h"
#include "toolkit/controls/TextInput.h"

// Three screens as the game writes them: something that counts, a question, and cards that come and go.
namespace ReactiveViewLayer {
namespace {

// ---- What happens, and what is known

struct TroopsCalled {
  // May be negative: -10 sends ten away.
  int count = 0;
};
struct TownNamed {
  std::string name;
};
struct TownState {
  std::string name = "Saltmarsh";
  int troops = 3;
};
class TownStore : public Store<TownStore, TownState> {
 public:
  TownStore() {
    RegisterHandler(&TownStore::OnTroopsCalled);
    RegisterHandler(&TownStore::OnTownNamed);
  }

 private:
  void OnTroopsCalled(const TroopsCalled& action) {
    // Works on a copy, because readers may still hold the current record; SetState then swaps the
    // copy in and notifies.
    TownState state = *GetState();
    state.troops += action.count;
    SetState(std::move(state));
  }
  void OnTownNamed(const TownNamed& action) {
    TownState state = *GetState();
    state.name = action.name;
    SetState(std::move(state));
  }
};

// ---- What the player sees

struct Muster : View<> {
  FromStore<TownStore> town{this};

  ElementPtr Render() override {
    auto panel = Prefab("Panel", "Kit/Panel", GOP().SetWidgetSize(400, 240));
    panel->Add(Prefab("Troops", "Kit/Note", GOP().SetLocalPosition({0, 50, 0}).SetLabelText(
                                                fmt::format("{}: {} spears", town->name, town->troops))));
    panel->Add(Prefab("Call", "Kit/PrimaryButton", GOP().SetLocalPosition({0, -50, 0}).SetOnClick({this, &Muster::OnCall})))
        ->Add(Bind("Text", GOP().SetLabelText("Call to arms")));
    return panel;
  }
  void OnCall(SceneObject*) { Dispatcher::Dispatch(TroopsCalled{5}); }
};

struct NameQuestion : View<> {
  // Has the same name as the input that Render adds, whose text OnOK reads when the button is
  // tapped.
  Child<toolkit::TextInput> name{this, "Name"};

  ElementPtr Render() override {
    auto window = Prefab("Window", "Kit/Window", GOP().SetWidgetSize(560, 320));
    window->Add(Bind("Title", GOP().SetLabelText("Name your town")));
    window->Add(Prefab("Name", "Kit/TextInput", GOP().SetLocalPosition({0, 20, 0}).SetWidgetWidth(480)));
    window->Add(Prefab("OK", "Kit/PrimaryButton", GOP().SetLocalPosition({0, -90, 0}).SetOnClick({this, &NameQuestion::OnOK})))
        ->Add(Bind("Text", GOP().SetLabelText("So be it")));
    return window;
  }
  void OnOK(SceneObject*) { Dispatcher::Dispatch(TownNamed{name->Value()}); }
};

struct Barracks : View<> {
  FromStore<TownStore> town{this};

  ElementPtr Render() override {
    auto cards = Element<GridViewComponent>(
        "Cards", {.maxPerLine = 4, .elementWidth = 256, .elementHeight = 176, .pivot = toolkit::Pivot::Center});
    // One card per five troops, the last one possibly not full: 15 troops give 3 cards, 16 give 4,
    // 0 give none. Names depend only on the position, so a lower total drops cards from the end
    // and the others keep their names.
    for (int company = 0; company * 5 < town->troops; ++company) {
      cards->Add(Prefab(fmt::format("Company {}", company + 1), "Kit/Card", {}, Flags::PooledUI));
    }
    return cards;
  }
};

struct ScreensTest : testing::Test {
  template <class Screen>
  void Show() {
    ViewContext::RenderHierarchy(ViewContext::Element<Screen>("Screen"), stage);
    // Creating the objects may take several frames, so this waits for the root instead of counting
    // them.
    game.Until([&] { return stage->Get<ViewRoot>()->IsInitialized; });
    game.Frames(2);
  }
  SceneObject* Find(std::string_view name) { return Hux::Util::GetObjectExactMatch(stage, name); }
  void Tap(std::string_view name) {
    const Vector3 at = engine::Camera::Main()->WorldToScreen(Find(name)->Position());
    game.Tap({at.x, at.y});
    game.Frames(3);
  }
  engine::Headless game{{.scene = "Stage"}};
  // Must be declared after `game`: members are initialized in this order, and the lookup needs the
  // scene and its first frame.
  SceneObject* stage = (game.Frames(1), engine::World::Instance().Find("Screen/Stage"));
};

TEST_F(ScreensTest, ACounterFollowsItsStore) {
  Show<Muster>();
  Tap("Call");
  // Builds on the store's defaults: 3 troops and the 5 from one tap.
  EXPECT_EQ(Find("Troops")->Get<toolkit::Label>()->Text(), "Saltmarsh: 8 spears");
}

TEST_F(ScreensTest, AQuestionHearsItsAnswer) {
  Show<NameQuestion>();
  Tap("Name");
  game.Type("Oxford");
  Tap("OK");
  EXPECT_EQ(TownStore::Instance().GetState()->name, "Oxford");
}

TEST_F(ScreensTest, CardsComeAndGoWithoutBeingMadeAnew) {
  // Brings the total to 20 whatever it was before: from 8, it adds 12. That makes 4 cards; -10
  // leaves 2, and 5 more bring back the third.
  Dispatcher::Dispatch(TroopsCalled{20 - TownStore::Instance().GetState()->troops});
  Show<Barracks>();
  const std::set<SceneObject*> gone{Find("Company 3"), Find("Company 4")};
  Dispatcher::Dispatch(TroopsCalled{-10});
  game.Frames(3);
  // Searches below the screen, not the whole stage as Find does, so only a card that is part of
  // the screen counts.
  EXPECT_FALSE(Hux::Util::GetObjectExactMatch(stage->Find("Screen"), "Company 3"));
  Dispatcher::Dispatch(TroopsCalled{5});
  game.Frames(3);
  // Either of the two removed objects will do, whichever the pool hands out.
  EXPECT_TRUE(gone.contains(Find("Company 3"))) << "it comes back from the pool";
}

}  // namespace
}  // namespace ReactiveViewLayer
