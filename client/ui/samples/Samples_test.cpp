/*
 * Drives the sample windows through taps, keys and drags, and checks what is then on screen. Each
 * test opens its popup, waits until a late part of it exists, and goes on step by step, so later
 * checks rely on earlier taps. Stores are reached through shared instances, so the fleet test
 * reads the crew before it changes it. Pictures are mostly for people to look at, but the model
 * test also reads its pixels.
 */
#include <gmock/gmock.h>

#include "client/core/runtime/Util.h"
#include "client/session/NoxTimeManager.h"
#include "client/startup/ContentForTest.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/samples/FleetStore.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/Screen.h"
#include "engine/core/Stream.h"
#include "engine/render/Picture.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/text/Label.h"

namespace Hux::Samples {
namespace {

// Uses the screens as a player would, and saves a picture of each step in build/pictures.
struct SamplesTest : WindowTest {
  SamplesTest() {
    SetUpTexts(Language::English);
    MountShippedContent();
    // Windows and rows are built from shipped assets, so no test may start before these are ready.
    EXPECT_TRUE(Until(Assets::IsInitialized));
  }

  void Show(const char* step) {
    Settle();
    EXPECT_TRUE(game.SavePicture(fmt::format("build/pictures/windows-{}.png", step)));
  }
  std::string TextOf(std::string_view layer, std::string_view path) {
    // Reads the window that Peek gives for the layer. With two popups open that is the upper one,
    // so Body/Crew is found in the ship's popup.
    return windows->Peek(Layer(layer))->screenObject->Find(path)->GetInChildren<toolkit::Label>()->Text();
  }
};

TEST_F(SamplesTest, WindowsAcceptTextAndCloseWithBackKey) {
  const WindowInfoPtr fleet = Open("Popup", "FleetPopup");
  ASSERT_TRUE(Until([&] { return fleet->screenObject->Find("Body/Ships/List/Rows/Ship3"); }));
  Show("1-fleet");
  Tap("Popup", "Body/Ships/List/Rows/Ship1/Action");
  Settle();
  // The next tap changes the crew, so the expected number must be taken first.
  const int crew = FleetStore::Instance().GetState()->Find(1)->crew;
  Tap("Popup", "Body/Buttons/Hire");
  Show("2-ship");
  EXPECT_EQ(windows->GetStack(Layer("Popup")).size(), 2u);
  EXPECT_EQ(TextOf("Popup", "Body/Crew"), fmt::format("Crew {} of 20", crew + 1));

  Tap("Popup", "Body/Buttons/Rename");
  Settle();
  Tap("Modal", "Body/NameInput");
  game.Type("Grey Goose");
  Show("3-rename");
  game.Tap(engine::Key::Return);
  Show("4-renamed");
  EXPECT_EQ(TextOf("Popup", "Body/Title"), "Grey Goose");

  int wishesToQuit = 0;
  windows->AppWantsCloseNotification += [&] { ++wishesToQuit; };
  // The first pass closes the ship's popup, the second the fleet's. Only the key press after the
  // loop finds no window to close and asks to quit.
  for (const char* step : {"5-back", "6-back"}) {
    game.Tap(engine::Key::Escape);
    game.Tap(engine::Key::Escape);  // must do nothing, because the window is still fading out
    Show(step);
  }
  EXPECT_EQ(wishesToQuit, 0);
  game.Tap(engine::Key::Escape);
  EXPECT_EQ(wishesToQuit, 1);
  EXPECT_TRUE(windows->GetStack(Layer("Popup")).empty());
}

TEST_F(SamplesTest, LettersCanBeSearchedSortedAndDeleted) {
  const WindowInfoPtr popup = Open("Popup", "LettersPopup");
  // Collects the senders from the rows anew at each call, in the order on screen, so the same call
  // can check sorting, searching and deleting.
  const auto senders = [&] {
    std::vector<std::string> senders;
    const engine::SceneObject* rows = popup->screenObject->Find("Body/Letters/List/Rows");
    for (const auto& row : rows->Children()) senders.push_back(row->Find("Note")->Get<toolkit::Label>()->Text());
    return senders;
  };
  ASSERT_TRUE(Until([&] { return senders().size() == 7; }));
  Show("7-letters");
  Tap("Popup", "Body/BySender");
  Settle();
  // The order must come from the names alone, with both letters of a repeated sender side by side.
  EXPECT_THAT(senders(), testing::ElementsAre("Bero", "Ilse", "Marta", "Marta", "Osric", "Osric", "Tilda"));
  Tap("Popup", "Body/Search");
  game.Type("mar");
  Settle();
  // The toggle is still on, so this is the search on top of the sorting.
  EXPECT_THAT(senders(), testing::ElementsAre("Marta", "Marta"));

  // "No" must come first: it leaves the letter in place, so the second pass can ask about the same
  // letter and still find two rows.
  for (const auto& [answer, late] : {std::pair("No", "Yes"), std::pair("Yes", "No")}) {
    Tap("Popup", "Body/Letters/List/Rows/Letter5/Action");
    Settle();
    Show(fmt::format("8-{}", answer).c_str());
    EXPECT_EQ(senders().size(), 2u);
    Tap("Modal", fmt::format("Body/Buttons/{}", answer));
    Tap("Modal", fmt::format("Body/Buttons/{}", late));  // ignored: the question is already answered and fading out
    Settle();
  }
  // Of Marta's two letters, letter 1 is left.
  EXPECT_TRUE(Until([&] { return senders().size() == 1; }));
  Tap("Popup", "Body/Search");
  // One for each character of "mar".
  for (int i = 0; i < 3; ++i) game.Tap(engine::Key::Backspace);
  Settle();
  // Six of the seven letters, still sorted: the search is gone, the deletion stays.
  EXPECT_THAT(senders(), testing::ElementsAre("Bero", "Ilse", "Marta", "Osric", "Osric", "Tilda"));
  Show("9-letters");
}

TEST_F(SamplesTest, KitComponentsReactToTouches) {
  const WindowInfoPtr popup = Open("Popup", "KitPopup");
  ASSERT_TRUE(Until([&] { return popup->screenObject->Find("Body/Layouts/OneLine/OneLine/Label1"); }));
  Show("12-kit");
  // Two different buttons, one counter: together they must give the "Pressed 2 times" below.
  Tap("Popup", "Body/Layouts/TwoLines/Button");
  Tap("Popup", "Body/Layouts/OneLine/Button");
  Tap("Popup", "Body/Sorting");
  Tap("Popup", "Body/Checkbox/CheckBox");
  Tap("Popup", "Body/Tabs/Buttons/Tabs/Town");
  Tap("Popup", "Body/Bar/Bar/Tabs/Mail");
  Tap("Popup", "Body/Toggles/Sound/ToggleButton/Collider");
  Tap("Popup", "Body/Slider/Track");
  Show("13-kit");
  EXPECT_EQ(TextOf("Popup", "Body/Layouts/OneLine/OneLine"), "Pressed 2 times");
  // One tap moves from the first order, "By level", to the second.
  EXPECT_EQ(TextOf("Popup", "Body/Sorting"), "By name");
  EXPECT_EQ(TextOf("Popup", "Body/Slider/Value"), "0");
  EXPECT_TRUE(popup->screenObject->Find("Body/Checkbox/CheckBox/CheckSprite")->Get<toolkit::Widget>()->IsRendering());
}

TEST_F(SamplesTest, DialogsReportAnswersToPopupBelow) {
  const WindowInfoPtr popup = Open("Popup", "DialogsPopup");
  ASSERT_TRUE(Until([&] { return popup->screenObject->Find("Body/Buttons/Curtain"); }));
  Show("20-dialogs");
  // Settles before the tap too, because the dialog of the step before may still be fading out over
  // the button.
  const auto show = [&](const char* name) {
    Settle();
    Tap("Popup", fmt::format("Body/Buttons/{}/Button", name));
    Settle();
    Show(fmt::format("21-{}", name).c_str());
  };
  // The answers end up in the header title, so that is where the test looks for them. It is read
  // again at each call.
  const auto title = [] { return MenuStore::Instance().GetState()->HeaderTitle; };
  show("Question");
  Tap("Modal", "ContentFrame/CtaGrid/CTAButton(Clone)/Button");
  Settle();
  EXPECT_EQ(title(), "Sold");
  show("Choice");
  Tap("Modal", "RootWidget/CtaGrid/CTAButton(Clone)/Button");
  EXPECT_EQ(title(), "To the island");
  show("Name");
  Tap("Modal", "Body/ConfirmButton/Button");
  EXPECT_EQ(title(), "Heron");
  // For these the test only checks that they open and that the back key closes them, so none may
  // be left on the Modal layer at the end.
  for (const char* name : {"Picture", "Number", "View", "Tags"}) {
    show(name);
    game.Tap(engine::Key::Escape);
  }
  Settle();
  EXPECT_FALSE(windows->Peek(Layer("Modal")));
}

TEST_F(SamplesTest, LongListScrollsAndReactsToTaps) {
  const engine::Ref<engine::SceneObject> time = engine::SceneObject::Create("Time");
  time->Add<NoxTimeManagerBehaviour>();
  const WindowInfoPtr popup = Open("Popup", "ListsPopup");
  const auto find = [&](const std::string& path) { return popup->screenObject->Find("Body/" + path); };
  ASSERT_TRUE(Until([&] { return find("Members/List/ScrollView/Member1"); }));
  Show("14-lists");
  Tap("Popup", "Body/Members/List/ScrollView/Member2/Row/Action");
  // A fixed number of frames and not Show, which settles first and could outlast the floating
  // message.
  game.RunFrames(20);
  EXPECT_TRUE(game.SavePicture("build/pictures/windows-15-greeting.png"));
  const engine::Vector2 center(engine::screen::Width() / 2, engine::screen::Height() / 2);
  for (int i = 0; i < 4; ++i) game.Drag(center, center + engine::Vector2(0, 250), 4);
  Show("16-scrolled");
  // A row that is scrolled far out of view is taken out of the tree, so it can't be found any
  // more.
  EXPECT_FALSE(find("Members/List/ScrollView/Member1"));
  Tap("Popup", "Body/Pages/Next/Button/Collider");
  // From page 0 the button leads to page 1, whose first member is 200 + 1.
  EXPECT_TRUE(Until([&] { return find("Members/List/ScrollView/Member201"); }));
  Show("17-next-page");
}

TEST_F(SamplesTest, ModelIsDrawnInFrontOfWindow) {
  const WindowInfoPtr popup = Open("Popup", "FleetPopup");
  Settle();
  // Reads back the file that Show has just written, so both must build the same path from the
  // step.
  const auto centerPixel = [&](const char* step) {
    Show(step);
    const auto picture = engine::DecodePicture(engine::ReadFile(fmt::format("build/pictures/windows-{}.png", step)));
    return picture.At(picture.width / 2, picture.height / 2);
  };
  const engine::Pixel before = centerPixel("10-fleet");
  const auto* model = Assets::Load<engine::SceneObject>("Props/Boat");
  engine::SceneObject* boat = model->Instantiate(popup->screenObject->Find("Body"));
  boat->SetLocalScale(engine::Vector3(120));
  boat->SetLocalRotation(engine::Quaternion(engine::Vector3(0, 1, 0)));
  // The model's children need the layer as well, not just its root.
  Util::SetLayerRecursive(boat, Window::Config.GUI3DLayer);
  const engine::Pixel hull = centerPixel("11-model");
  EXPECT_GT(hull.r, hull.b) << "the wooden hull must be seen in front of the window";
  // Proves that the red comes from the boat: the same pixel was more blue than red before.
  EXPECT_LT(before.r, before.b);
}

}  // namespace
}  // namespace Hux::Samples
