/*
 * Checks that a free draw goes on to spend its token although the card that started it is gone.
 */
#include "client/store/cards/ChestSale.h"

#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"

namespace {

using ChestSaleTest = Hux::Zentro::FixedRepliesTest;

TEST_F(ChestSaleTest, FreeDrawContinuesAfterItsCardIsDestroyed) {
  config.GameComponents = {Hux::Zentro::CreateManager<Hux::Zentro::GachaManager>};
  Login();
  auto* sale = engine::SceneObject::Create("Card")->Add<ChestSale>();
  const Json box = Hux::JSON::Parse(R"({"name": "free", "token": "shell", "tokenc": {"cost": 1}, "free": 0})");
  sale->SetChest(std::make_shared<Hux::Zentro::GachaBox>(Hux::Zentro::GachaSet(), 0, box));
  // A count above 0 is what makes ClaimFree go on to Pick.
  Reply("/gacha/claimfree", Hux::JSON::Parse(R"({"token": "shell", "count": 1})"));
  sale->Draw();
  // From here the Ref in the callback is empty, so the pick depends on the chest captured there.
  engine::DestroyNow(&sale->Owner());
  EXPECT_TRUE(Until(world, [&] { return !Calls("/gacha/pick").empty(); }));
}

}  // namespace
