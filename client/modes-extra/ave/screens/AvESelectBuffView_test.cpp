/*
 * Checks which callbacks the selection window makes, and in what order, for a tap, an early close
 * and a close without a choice. Both callbacks append to one string, so a missing, repeated or
 * misplaced call changes the text that is compared.
 */
#include "client/modes-extra/ave/screens/AvESelectBuffView.h"

#include "client/core/data/JSON.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/QueltWindowLayer.h"

namespace {

// The player has no units, so only unlocks can be chosen.
struct AvESelectBuffTest : PlayerGoodsTest {
  AvESelectBuffTest() {
    auto& hub = *Hux::Zentro::Hub::Instance();
    hub.AddManager<BaseManager>();
    hub.AddManager<PlayerDataManager>()->Async("updatePlayerData", Hux::JSON::Parse("{}"));
  }
  // Leaves instanceData null, so the options are judged without a run.
  void Offer(std::vector<AvE::RewardOptionData> options) {
    AvESelectBuffProperties props;
    props.options = std::move(options);
    props.onRewardSelected = [this](int index) { said += "chosen " + std::to_string(index) + ", "; };
    props.onClosed = [this] { said += "closed, "; };
    AvESelectBuffView::Open(std::move(props));
    Settle();
  }
  // Counts the buttons on screen, not the options. The two agree only until a choice is made,
  // since the buttons are then removed.
  void TapOption(std::size_t index) { TapOn(Hux::Util::FindAllComponents<CTAButton>(&Top()).at(index)->Owner()); }
  engine::SceneObject& Top() { return *windows->Peek(QueltWindowLayer::Modal())->screenObject; }
  bool IsOpen() const { return windows->Peek(QueltWindowLayer::Modal()) != nullptr; }

  const DataForTest data{{"UnitConfigs.json", R"({"bow": {"id": "bow"}, "spear": {"id": "spear"}})"}};
  std::string said;
};

TEST_F(AvESelectBuffTest, ReportsOnlyOneChoice) {
  // The bow is a boost and the spear, with its third field true, an unlock.
  Offer({{"bow", 2}, {"spear", 3, true}});
  TapOption(0);
  game.RunFrames(200);
  EXPECT_TRUE(IsOpen()) << "a reward for a unit that the player lacks must not be selectable";
  TapOption(1);
  // Two options lie 340 apart around the centre, hence x = -170 for the first.
  TapOn(Top(), {-170, -178});  // where the first option's button was
  game.RunFrames(200);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(said, "chosen 1, ");
}

TEST_F(AvESelectBuffTest, ChoiceCountsEvenIfAllWindowsClose) {
  Offer({{"spear", 3, true}});
  TapOption(0);
  // Closes before the animation's delays have passed, so the report must come from unmounting.
  windows->CloseAll();
  game.RunFrames(200);
  EXPECT_EQ(said, "chosen 0, ");
}

TEST_F(AvESelectBuffTest, ReportsClosingWithoutAChoice) {
  Offer({{"spear", 3, true}});
  windows->CloseAll();
  game.RunFrames(60);
  EXPECT_EQ(said, "closed, ");
  said.clear();
  // With a single option the random choice can only be 0, which keeps the expected text fixed.
  Offer({{"bow", 2}});
  windows->CloseAll();
  game.RunFrames(60);
  EXPECT_EQ(said, "closed, chosen 0, ") << "if no option can be chosen, closing must choose one at random";
}

}  // namespace
