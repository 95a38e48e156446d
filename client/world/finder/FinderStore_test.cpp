/*
 * Tests the finder's store against fixed server replies, and the opening of its popup against a
 * local backend. The store tests dispatch actions as the view does, wait with IsOver until the
 * state leaves Searching, and then inspect the state.
 */
#include "client/world/finder/FinderStore.h"

#include <gmock/gmock.h>

#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/session/LocalBackendTest.h"
#include "client/world/finder/FinderControllerView.h"

namespace {

using Finder::FinderStore;
using Finder::SearchState;
using Finder::TargetType;
using ReactiveViewLayer::Dispatcher;

struct FinderStoreTest : Hux::Zentro::FixedRepliesTest {
  FinderStoreTest() {
    // The store registers its handlers in its constructor, so it has to exist before an action is
    // dispatched.
    FinderStore::EnsureInstance();
    config.GameComponents = {Hux::Zentro::CreateManager<WorldManager>};
    loginData = Hux::JSON::Parse(R"({"cid": "c1", "mapId": "m1"})");
    Login();
    // Drops the calls made by the login, so that the first call a test takes is its own search.
    TakeCalls();
  }

  static std::shared_ptr<const Finder::FinderState> state() { return FinderStore::Instance().GetState(); }
  bool IsOver() {
    return Until(world, [] { return state()->searchState != SearchState::Searching; });
  }
};

TEST_F(FinderStoreTest, KeepsTheResultsOfTheLastSearch) {
  // Both results have type 1, which is Patrol. The first, at (5, 6), must win over the one at (8,
  // 8).
  Reply("/world/findTargets/c1", Hux::JSON::Parse(R"({"type": "WorldShared.FindTargetsResponse", "searchResults": [
      {"targetType": 1, "hexPos": {"q": 5, "r": 6}}, {"targetType": 1, "hexPos": {"q": 8, "r": 8}}]})"));
  Reply("/world/findAllCombats/c1", Hux::JSON::Parse(R"({"type": "WorldShared.FindTargetsResponse"})"));
  Dispatcher::Dispatch(Finder::SetItemToFind{"pearl"});
  EXPECT_EQ(state()->searchState, SearchState::Searching);
  EXPECT_TRUE(state()->searchResults.empty());
  ASSERT_TRUE(IsOver());
  EXPECT_EQ(TakeCalls().front().body["itemId"].Text(), "pearl");
  EXPECT_EQ(state()->itemToFind, "pearl");
  ASSERT_TRUE(state()->GetSearchResult(TargetType::Patrol));
  EXPECT_EQ(state()->GetSearchResult(TargetType::Patrol)->hexPos, HexPos(5, 6));
  EXPECT_FALSE(state()->GetSearchResult(TargetType::Outpost));

  // A late response to an earlier search is ignored.
  HoldReplies("/world/findTargets/c1");
  Dispatcher::Dispatch(Finder::SetItemToFind{"pearl"});
  // The first request has to be out before the second search starts; otherwise there would be no
  // late response to ignore.
  ASSERT_TRUE(Until(world, [&] { return !Calls("/world/findTargets/c1").empty(); }));
  Dispatcher::Dispatch(Finder::FindAllCombats{});
  HoldReplies("");
  ASSERT_TRUE(IsOver());
  world.RunFrames(50);
  EXPECT_EQ(state()->itemToFind, "");
  // This check is the one that exposes an accepted late response: it would bring two results,
  // while itemToFind would stay empty because the store keeps the current item.
  EXPECT_TRUE(state()->searchResults.empty());
}

TEST_F(FinderStoreTest, ReportsFailedSearches) {
  // One reply is an error, the other a success of the wrong type, which fails the store's cast.
  for (const char* reply : {R"({"err": "^Not now.", "result": {"fatal": false}})",
                            R"({"result": {"type": "WorldShared.FindObjectResponse"}})"}) {
    ReplyText("/world/findTargets/c1", reply);
    Dispatcher::Dispatch(Finder::SetItemToFind{"pearl"});
    ASSERT_TRUE(IsOver()) << reply;
    EXPECT_EQ(state()->searchState, SearchState::Error) << reply;
  }
}

TEST_F(LocalBackendTest, FinderCanBeOpenedForAnotherItemWhileOpen) {
  LogIn();
  // The second round calls Open while the popup of the first is still up. Neither id is a mark, so
  // the store's itemToFind equals the item passed in.
  for (const std::string item : {"base_wood", "sc"}) {
    Finder::FinderControllerView::Open(item);
    EXPECT_TRUE(Until([&] {
      const auto top = windows->Peek(Layer("Popup"));
      return FinderStore::Instance().GetState()->itemToFind == item && top && top->window &&
             top->window->GetState() == Hux::Window::State::Open;
    })) << item;
  }
}

}  // namespace
