#include "client/modes-extra/ave/screens/AvEBriefingRoomControllerView.h"

#include "client/core/data/JSON.h"
#include "client/session/LocalBackendTest.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactPopup.h"

namespace {

struct OtherScreen : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
};

using AvEBriefingRoomTest = LocalBackendTest;

TEST_F(AvEBriefingRoomTest, UpdateOfARunDoesNotChangeTheTitleOfAnotherPopup) {
  LogInWithRules();
  const auto title = [] { return MenuStore::Instance().GetState()->HeaderTitle; };
  AvEBriefingRoomControllerView::Open();
  Settle();
  EXPECT_EQ(title(), "ID_AVE_BRIEFING_ROOM_START_TITLE");
  ReactPopup::Open<OtherScreen>("Other", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal);
  Settle();
  ASSERT_EQ(title(), "Other");
  auto& runs = *hub().GetManager<AvEManager>();
  const auto run = Hux::JSON::Parse(R"({"aveId": "raid", "aveConfigId": "ave_1", "endTS": 2000000000, "status": 0})");
  runs.Async("AvECreated", run);
  runs.Async("AvEUpdated", run);
  Settle();
  EXPECT_EQ(title(), "Other");
  windows->CloseTop(QueltWindowLayer::Popup());
  Settle();
  EXPECT_NE(title(), "ID_AVE_BRIEFING_ROOM_START_TITLE") << "the popup must update its title once it is in front again";
  EXPECT_NE(title(), "Other");
}

}  // namespace
