/*
 * Drives the overview window against a local backend with prepared replies. One test checks that a
 * map which arrives late is not shown under another squad's tab, the other that the store leaves
 * its Capture state even if the window never came up.
 */
#include "client/modes-extra/ave/screens/AvEOverviewModal.h"

#include "client/core/data/JSON.h"
#include "client/core/runtime/Util.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/session/LocalBackendTest.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/TabsWidget.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using Hux::JSON;
using ReactiveViewLayer::Dispatcher;

struct AvEOverviewTest : LocalBackendTest {
  void SetUp() override { LogInWithRules(); }
};

TEST_F(AvEOverviewTest, SquadsTabNeverShowsTheMapOfAnotherSquad) {
  constexpr const char* kPath = "/ave/fetchInstance/";
  // The replies are meant for the two fetches in order: the first squad gets a map and the second
  // an error, so the second tab has no map of its own to show.
  backend.AddFault({.route = kPath, .reply = JSON::Parse(R"({"err": null, "result": {
      "_id": "boat", "aveId": "raid", "endTS": 2000000000, "mapWidth": 4, "mapHeight": 4}})")});
  backend.AddFault({.route = kPath, .reply = JSON::Parse(R"({"err": "ID_NO", "result": {"fatal": false}})")});
  auto& runs = *hub().GetManager<AvEManager>();
  runs.Async("AvECreated", JSON::Parse(R"({"aveId": "raid", "aveConfigId": "ave_1", "endTS": 2000000000,
                                           "instanceIds": ["boat", "raft"]})"));
  AvEOverviewModal::Open("raid");
  Settle();
  const auto window = windows->Peek(QueltWindowLayer::Modal())->screenObject;
  const auto& tabs = *Hux::Util::FindComponent<TabsWidget>(window);
  // Selects the second squad before the first squad's map arrives.
  for (const int squad : {1, 2}) tabs.OnClickTab(tabs.GetTab(squad));
  ASSERT_TRUE(Until([&] { return CallsOf(kPath).size() == 2 && hub().ApiEndPoint()->IsIdle(); }));
  // Proves that the first squad's map did arrive. Without this, the check for the loading state
  // would pass even if nothing had been received.
  ASSERT_TRUE(runs.GetInstanceData("boat"));
  game.RunFrames(3);
  EXPECT_TRUE(Hux::Util::GetObjectExactMatch(window, "MapContainer/Loading"));
}

TEST_F(AvEOverviewTest, AnOverviewThatNeverAppearsLeavesTheIslandsVisible) {
  AvEStore::EnsureInstance();
  // Puts the store into Capture. The popups are closed before the window appears, so its
  // ComponentWillUnmount can't restore Normal and ModeShutdown has to do it.
  Dispatcher::Dispatch(AvE::ShowOverview{"raid"});
  NoxPopup::CloseAllPopups();
  ASSERT_EQ(AvEStore::Instance().GetState()->renderState, AvERenderState::Capture);
  Dispatcher::Dispatch(AvE::ModeShutdown());
  EXPECT_EQ(AvEStore::Instance().GetState()->renderState, AvERenderState::Normal);
}

}  // namespace
