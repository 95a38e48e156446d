/*
 * Checks that healing a commander who is already healthy asks for no items and still closes the
 * popup.
 */
#include "client/army/recovery/HealCommanderPopup.h"

#include <gtest/gtest.h>

#include "client/core/runtime/Util.h"
#include "client/session/LocalBackendTest.h"
#include "engine/core/Time.h"

namespace {

struct HealCommanderPopupTest : LocalBackendTest {
  const engine::time::FixedStep step{0.1f};
};

TEST_F(HealCommanderPopupTest, HealthyCommanderNeedsNoItems) {
  LogInWithRules();
  HealCommanderPopup::Open("cmdr_tl_sahri");
  Settle();
  Hux::Util::GetObjectExactMatch(windows->GetUiRoot(), "HealButtonContainer")
      ->GetInChildren<CTAButton>()
      ->TriggerOnClick();
  EXPECT_FALSE(windows->Peek(Layer("Modal")));
  // At 0.1 s a frame this is 4 s, enough for the 2.45 s that PlayHealing takes.
  game.RunFrames(40);
  EXPECT_FALSE(windows->Peek(Layer("Popup")));
}

}  // namespace
