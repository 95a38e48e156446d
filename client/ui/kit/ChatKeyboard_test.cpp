/*
 * Checks, with simulated typing in a headless game, that the static calls follow the latest
 * keyboard and that a pause cancels one that is still open.
 */
#include "client/ui/kit/ChatKeyboard.h"

#include <gtest/gtest.h>

#include "engine/app/Driver.h"
#include "engine/scene/World.h"

namespace {

using Status = ChatKeyboard::Status;

TEST(ChatKeyboard, ReportsLatestKeyboardAndClosesOnPause) {
  engine::Headless game;
  ChatKeyboard::Open("Wait");
  ChatKeyboard::Open("Come");
  game.Type("!");
  EXPECT_EQ(ChatKeyboard::text(), "Come!");
  game.Tap(engine::Key::Return);
  EXPECT_EQ(ChatKeyboard::status(), Status::Done);
  ChatKeyboard::Hide();
  EXPECT_EQ(ChatKeyboard::status(), Status::Done) << "hiding the keyboard must not cancel what was written";

  ChatKeyboard::Open("");
  // Nothing was confirmed on this keyboard, so closing it gives Cancelled, while the one above was
  // already Done.
  engine::World::Instance().Pause(true);
  EXPECT_EQ(ChatKeyboard::status(), Status::Cancelled);
}

}  // namespace
