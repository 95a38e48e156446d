/*
 * Opens the donation popup on a local backend and checks through the selection indicators that a
 * tap moves the selection from one card to another.
 */
#include "client/army/rallies/RallyDonatePopup.h"

#include <gtest/gtest.h>

#include "client/session/LocalBackendTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "engine/render/Camera.h"
#include "toolkit/core/Widget.h"

namespace {

using RallyDonatePopupTest = LocalBackendTest;

TEST_F(RallyDonatePopupTest, TapSelectsDonation) {
  LogIn();
  RallyDonatePopup::Open({9, 9});
  Settle();
  engine::SceneObject& body = *windows->Peek(QueltWindowLayer::Popup())->screenObject->Find("Body");
  const auto isChosen = [&](const char* card) {
    return body.Find("Grid/" + std::string(card) + "/SelecttionIndicator")->Get<toolkit::Widget>()->IsRendering();
  };
  // Nothing has been tapped yet: the view selects the first recipe by itself.
  EXPECT_TRUE(isChosen("garlands"));
  game.RunFrames(2);
  const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
  // The tap needs screen coordinates, so the title's world position goes through the UI camera.
  game.Tap(engine::Vector2(eye->WorldToScreen(body.Find("Grid/incense/LabelTitle")->Position())));
  Settle();
  EXPECT_TRUE(isChosen("incense"));
  EXPECT_FALSE(isChosen("garlands"));
  EXPECT_TRUE(game.SavePicture("build/pictures/rally-donate.png"));
}

}  // namespace
