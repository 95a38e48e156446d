/*
 * Plays one session through the fleet windows: open the list, manage a ship, hire, rename, then go
 * back until nothing is open. The steps build on each other, so their order matters. Checks read
 * the labels on screen, and the store gives the crew to start from.
 */
#include <filesystem>

#include "client/startup/ContentForTest.h"
#include "client/ui/samples/FleetStore.h"
#include "client/ui/text/Localizer.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/window/WindowTest.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/text/Label.h"

namespace Hux::Samples {
namespace {

// Plays as a person would, and leaves a picture of each step in build/pictures.
struct FleetTest : WindowTest {
  FleetTest() {
    SetUpTexts(Language::English);
    MountShippedContent();
    EXPECT_TRUE(Until(Assets::IsInitialized));
    std::filesystem::create_directories("build/pictures");
  }
  ~FleetTest() override { Localizer::Clear(); }

  void Show(const char* step) {
    // Waits first, so the picture doesn't catch a window halfway through its fade.
    Settle();
    EXPECT_TRUE(game.Picture(fmt::format("build/pictures/windows-{}.png", step)));
  }
  std::string TextOf(std::string_view layer, std::string_view path) {
    return windows->Peek(Layer(layer))->screenObject->Find(path)->GetInChildren<toolkit::Label>()->Text();
  }
};

TEST_F(FleetTest, ThreeWindowsOpenTakeTextAndCloseWithTheBackKey) {
  const WindowInfoPtr fleet = Open("Popup", "FleetPopup");
  // Rows exist only after the list has rendered, so the taps below must wait for one.
  ASSERT_TRUE(Until([&] { return fleet->screenObject->Find("Body/Ships/List/Rows/Ship3"); }));
  Show("1-fleet");
  Tap("Popup", "Body/Ships/List/Rows/Ship1/Action");
  Settle();
  // Taken before the tap: from 12, the label must then say 13.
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
  // The popup below the modal must show the new name without being reopened.
  EXPECT_EQ(TextOf("Popup", "Body/Title"), "Grey Goose");

  int wishesToQuit = 0;
  windows->AppWantsCloseNotification += [&] { ++wishesToQuit; };
  for (const char* step : {"5-back", "6-back"}) {
    game.Tap(engine::Key::Escape);
    game.Tap(engine::Key::Escape);  // an impatient player: the window is still fading
    Show(step);
  }
  // The two passes closed one popup each; the doubled key presses must not count as a wish to
  // quit.
  EXPECT_EQ(wishesToQuit, 0);
  game.Tap(engine::Key::Escape);
  EXPECT_EQ(wishesToQuit, 1);
  EXPECT_TRUE(windows->GetStack(Layer("Popup")).empty());
}

}  // namespace
}  // namespace Hux::Samples
