/*
 * Runs the popup against the local backend: waits for the list, taps the automatic choice, and
 * checks both the reported id and the closing of the window.
 */
#include "client/world/map/ContinentSelectPopup.h"

#include <gmock/gmock.h>

#include "client/session/LocalBackendTest.h"

namespace {

using ContinentSelectPopupTest = LocalBackendTest;

TEST_F(ContinentSelectPopupTest, AContinentIsChosenFromAList) {
  LogIn();
  std::string chosenContinent;
  ContinentSelectPopup::Show([&](const std::string& continent) { chosenContinent = continent; });
  const std::string grid = "Body/ButtonGridContainer/View/Grid/";
  // Yields null while the popup, its screen object or the button does not exist yet, so it can be
  // polled.
  const auto find = [&](const std::string& name) -> engine::SceneObject* {
    const auto popup = windows->Peek(Layer("Popup"));
    return popup && popup->screenObject ? popup->screenObject->Find(grid + name) : nullptr;
  };
  // The buttons exist only after the continent list has arrived, hence the wait for one that comes
  // from that list.
  ASSERT_TRUE(Until([&] { return find("c1"); }));
  Settle();
  EXPECT_TRUE(game.SavePicture("build/pictures/continents.png"));
  Tap("Popup", grid + "AUTO");
  Settle();
  EXPECT_EQ(chosenContinent, "auto");
  EXPECT_FALSE(windows->Peek(Layer("Popup")));
}

}  // namespace
