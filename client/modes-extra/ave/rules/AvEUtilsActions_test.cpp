/*
 * Tests the sale of action points through the dialogs that players see. The fixture hands a run to
 * the manager, and TextsFor opens the dialog for an amount and collects its labels. The tests then
 * look for prices among these texts, or check which window is on top after a tap.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"

namespace {

using testing::Contains;
using testing::Not;

// The player has bought one of five action points in a run that began ten seconds ago.
struct ActionPointSaleTest : PlayerGoodsTest {
  ActionPointSaleTest() {
    auto* runs = Hux::Zentro::Hub::Instance()->AddManager<AvEManager>();
    AvE::AvEData run;
    // The map and the run need the same id, as the dialog finds the run by the map's aveId.
    run.aveId = map.aveId = "raid";
    run.startTS = Hux::Time::Now() - 10;
    run.endTS = Hux::Time::Now() + 1000;
    // This also makes the player a participant, without which no dialog would open.
    run.participants[LocalPlayerUtils::uid()].actionsPurchased = 1;
    runs->Async("AvECreated", engine::WriteRecord(run));
  }
  std::vector<std::string> TextsFor(int amount) {
    AvEUtils::ShowNoActionPointsModal(map, amount);
    Settle();
    std::vector<std::string> texts;
    const auto dialog = windows->Peek(QueltWindowLayer::Modal());
    if (!dialog) return texts;
    for (const auto& label : Hux::Util::FindAllComponents<toolkit::Label>(dialog->screenObject.Get())) {
      texts.push_back(label->Text());
    }
    // Lets a test call this function repeatedly without reading the labels of an earlier dialog.
    windows->CloseAll();
    Settle();
    return texts;
  }

  const DataForTest data{{"ave.json", R"({"actionCost": {"type": "res", "data": "hc"}, "actionRefreshDurationS": 100,
                                       "actionPointCosts": [5, 10, 20, 40, 80]})"}};
  AvE::InstanceData map;
};

TEST_F(ActionPointSaleTest, PriceRisesWithEachActionPoint) {
  // The first price, 5, is used up. One point costs 10, two cost 10 + 20, and four cost 10 + 20 +
  // 40 + 80 = 150.
  EXPECT_THAT(TextsFor(1), Contains("10"));
  EXPECT_THAT(TextsFor(2), Contains("30"));
  EXPECT_THAT(TextsFor(4), Contains("150"));
  EXPECT_THAT(TextsFor(5), Not(Contains("150"))) << "no price may be shown for more points than are on sale";
}

TEST_F(ActionPointSaleTest, TheStoreIsNotCoveredByOtherDialogs) {
  AddWindow("Modal", "Note");
  Open("Modal", "Note");
  Settle();
  AvEUtils::ShowNoActionPointsModal(map, 1);
  Settle();
  // The left button is the one with the price, so this tap accepts the purchase, which then leads
  // to the store for lack of currency.
  GenericModal::Close(/*leftTapped=*/true);  // the player has no pearls
  Settle();
  EXPECT_FALSE(windows->Peek(QueltWindowLayer::Modal()));
  ASSERT_TRUE(windows->Peek(QueltWindowLayer::Popup()));
  EXPECT_EQ(windows->Peek(QueltWindowLayer::Popup())->name, "StoreWindow");
}

}  // namespace
