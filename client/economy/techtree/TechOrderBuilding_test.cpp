/*
 * Checks the barrels and reports of the order building on a small model, together with the Tehlani
 * light that reacts to them. The tests change the orders in post, pass them to the building, and
 * compare a string that names the visible part of each barrel. Reports are gathered in a second
 * string, which shows their number and order at once.
 */
#include "client/economy/techtree/TechOrderBuilding.h"

#include <gmock/gmock.h>

#include "client/core/runtime/Time.h"
#include "client/economy/techtree/TechOrderAnimTehlani.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/economy/TradingPostData.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::Dispatcher;

struct TechOrderBuildingTest : PlayerGoodsTest {
  TechOrderBuildingTest() {
    SceneObject* orders = SceneObject::Create("Orders", model);
    for (const char* barrel : {"1", "2", "3"}) {
      SceneObject* parts = SceneObject::Create(barrel, orders);
      for (const char* part : {"Locked_msh", "Fill_msh", "Full_msh"}) SceneObject::Create(part, parts);
    }
    // Two orders want the same good. The third wants clay, which the tests never supply, so its
    // barrel is open whenever it is not locked.
    post.caravans.emplace_back().orders = {{"reed", 2, 0}, {"reed", 2, 0}, {"clay", 1, 0}};
    SceneObject* light = SceneObject::Create("Light", model);
    light->Add<TechOrderAnimTehlani>();
    // Added after the barrels, because OnCreate collects the ones that exist at that moment.
    building = model->Add<TechOrderBuilding>();
    Dispatcher::RegisterHandler(this, &TechOrderBuildingTest::OnBegin);
    Dispatcher::RegisterHandler(this, &TechOrderBuildingTest::OnComplete);
  }
  ~TechOrderBuildingTest() override {
    Dispatcher::UnregisterHandler(this, &TechOrderBuildingTest::OnBegin);
    Dispatcher::UnregisterHandler(this, &TechOrderBuildingTest::OnComplete);
  }
  void OnBegin(const TechOrderInProgress&) { reports += "begun "; }
  void OnComplete(const TechOrderComplete&) { reports += "complete "; }

  // Updates the building, and returns the visible part of each barrel, or "open".
  std::string UpdateAndDescribe() {
    building->UpdateOrderVisuals({&post});
    return DescribeBarrels();
  }
  std::string DescribeBarrels() {
    std::string visibleParts;
    for (const auto& barrel : model->Find("Orders")->Children()) {
      // Remains if every part is hidden: the order is available, but neither delivered nor covered
      // by the player's goods.
      std::string visiblePart = "open";
      for (const auto& part : barrel->Children()) {
        if (part->IsActive()) visiblePart = part->Name().substr(0, part->Name().find('_'));
      }
      visibleParts += visiblePart + " ";
    }
    return visibleParts;
  }

  const DataForTest rules{{"Items.json", R"({"reed": {"id": "reed"}, "clay": {"id": "clay"}})"}};
  SceneObject* const model = SceneObject::Create("Model");
  TechOrderBuilding* building;
  TradingPostData post;
  std::string reports;
};

TEST_F(TechOrderBuildingTest, BarrelsShowOrdersAndFullSetLightsTheGround) {
  SetItemCount("reed", 2);
  // Two reed mark both barrels, although they suffice for just one of the orders: each order is
  // compared with the stock by itself.
  EXPECT_EQ(UpdateAndDescribe(), "Fill Fill open ");
  auto& orders = post.caravans[0].orders;
  orders[0].complete = 1;
  EXPECT_EQ(UpdateAndDescribe(), "Full Fill open ");
  orders[1].complete = 1;
  EXPECT_EQ(UpdateAndDescribe(), "Full Full open ");
  EXPECT_EQ(reports, "begun ") << "the start of a set must be reported only once";

  post.caravans[0].availableTS = Hux::Time::Now() + 60;
  // Imitates the arrival of the next set: the number of completed orders drops from 2 to 0, which
  // the building takes as the end of the old one.
  for (auto& order : orders) order.complete = 0;
  EXPECT_EQ(UpdateAndDescribe(), "Locked Locked Locked ");
  const SceneObject& light = *model->Find("Light");
  EXPECT_FALSE(light.IsActive());
  Dispatcher::Dispatch(TechOrderWindowClosed{});
  Dispatcher::Dispatch(TechOrderWindowClosed{});
  EXPECT_EQ(reports, "begun complete ") << "a complete set must be reported once, after the window has closed";
  EXPECT_TRUE(light.IsActive());
  // Together with the 4 frames below, this places the end of the run after frame 100 and no later
  // than frame 104.
  game.RunFrames(100);
  EXPECT_TRUE(light.IsActive());
  game.RunFrames(4);
  EXPECT_FALSE(light.IsActive()) << "the light must go out after its run over the ground";

  post.caravans.push_back(post.caravans[0]);
  EXPECT_THROW(UpdateAndDescribe(), std::runtime_error);
}

TEST_F(TechOrderBuildingTest, BarrelsOpenWhenNewOrdersAreAvailable) {
  SetItemCount("reed", 2);
  post.caravans[0].availableTS = Hux::Time::Now() + 60;
  EXPECT_EQ(UpdateAndDescribe(), "Locked Locked Locked ");
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_EQ(DescribeBarrels(), "Locked Locked Locked ");
  // The orders are not passed in again: the building has to open the barrels from its own copy.
  Hux::Time::SetNow(Hux::Time::Now() + 60);
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_EQ(DescribeBarrels(), "Fill Fill open ");
}

}  // namespace
