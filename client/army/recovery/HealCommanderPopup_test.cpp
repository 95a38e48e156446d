#include "client/army/recovery/HealCommanderPopup.h"

#include <gtest/gtest.h>

#include "client/core/runtime/Util.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalBackendTest.h"
#include "engine/core/Time.h"

namespace {

struct HealCommanderPopupTest : LocalBackendTest {
  const engine::time::FixedStep step{0.1f};
};

TEST_F(HealCommanderPopupTest, HealthyCommanderNeedsNoItems) {
  LogIn();
  ASSERT_TRUE(Until([] {
    return BalanceDataFacade::Instance().IsReady() && RulesFacade::Instance().IsReady() &&
           WorldRulesFacade::Instance().IsReady();
  }));
  HealCommanderPopup::Open("cmdr_tl_sahri");
  Settle();
  Hux::Util::GetObjectExactMatch(windows->GetUiRoot(), "HealButtonContainer")
      ->GetInChildren<CTAButton>()
      ->TriggerOnClick();
  EXPECT_FALSE(windows->Peek(Layer("Modal")));
  game.RunFrames(40);
  EXPECT_FALSE(windows->Peek(Layer("Popup")));
}

}  // namespace
