/*
 * Renders a channel's history from hand-made events and checks the names of its rows, the notice
 * for an empty channel and the state of the separator in the store. Tests add to the shared event
 * source first and then call Show, which builds a new channel over that source and runs a few
 * frames. The scene is queried only after that, because its objects come from the rendering.
 */
#include <gmock/gmock.h>

#include "client/session/NoxTimeManager.h"
#include "client/social/chat/ChatStore.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/HistoryForTest.h"
#include "client/ui/kit/KitTest.h"

namespace {

using namespace SocialActivity;
using engine::Json;
using ReactiveViewLayer::ViewContext;
using testing::ElementsAre;

// The group is named after the message's id, so Rows() can be compared with ids directly.
const ChatRow eventRow(
    "test-event", [](std::string id, MessageViewProperties) { return ViewContext::Group(id); }, 100);

struct GivenEvents : Source {
  void Add(const std::string& id, std::int32_t ts, const char* eventType = "test-event") {
    const auto item = std::make_shared<Hux::Zentro::ChatItem>();
    item->id = id;
    item->ts = ts;
    item->attributes = Json::Table({{"type", "allianceEvent"}, {"eventType", eventType}});
    messages.push_back(std::make_shared<Message>(item, false));
  }
};

struct ChannelHistoryTest : KitTest {
  ChannelHistoryTest() { top->Add<NoxTimeManagerBehaviour>(); }

  void Show(std::int32_t seenUntil) {
    const auto channel = std::make_shared<Channel>("TEST", "", std::vector<Channel::SourcePtr>{events});
    ViewContext::RenderHierarchy(
        ViewContext::Element<HistoryForTest>(
            "Jump", {.channel = channel, .newMessagesSeperatorTS = seenUntil, .showNewMessagesSeperator = true}),
        top);
    game.RunFrames(3);
  }
  engine::SceneObject* List() const { return top->Find("Jump/History/Scroller/ScrollView"); }
  std::vector<std::string> Rows() const {
    std::vector<std::string> rows;
    for (const auto& row : List()->Children()) rows.push_back(row->Name());
    return rows;
  }
  static NewMessageVisibilityState NewMessageLineState() {
    return Store::Instance().GetState()->NewMessageVisibilityState;
  }

  const std::shared_ptr<GivenEvents> events = std::make_shared<GivenEvents>();
  engine::SceneObject* top = Create("Top");
};

TEST_F(ChannelHistoryTest, SeparatorMarksNewMessages) {
  events->Add("a", 100);
  events->Add("b", 200);
  // Same id and time as the entry before, so the list must show "b" once.
  events->Add("b", 200);
  events->Add("c", 300);
  // "b" at 200 isn't later than 200, so only "c" is new. With the newest row first, the separator
  // comes right after it.
  Show(200);
  EXPECT_THAT(Rows(), ElementsAre("c", "NewMessageSeperator", "b", "a"));
  Show(300);
  EXPECT_THAT(Rows(), ElementsAre("c", "b", "a"));
  // All three are later than 50, which puts the separator after the oldest row.
  Show(50);
  EXPECT_THAT(Rows(), ElementsAre("c", "b", "a", "NewMessageSeperator"));
}

TEST_F(ChannelHistoryTest, OnlyAnEmptyChannelSaysThatItIsQuiet) {
  const auto isQuiet = [this] { return top->Find("Jump/History/QuietChannel") != nullptr; };
  Show(0);
  EXPECT_TRUE(Until(isQuiet));
  events->Add("a", 100);
  Show(0);
  EXPECT_FALSE(isQuiet());
}

TEST_F(ChannelHistoryTest, EventsNamedLikeOtherEntriesAreNotShown) {
  events->Add("a", 100);
  for (const char* type : {"mail", "item_help", "reward", "alliance-found"}) events->Add(type, 200, type);
  Show(200);
  EXPECT_THAT(Rows(), ElementsAre("a"));
}

TEST_F(ChannelHistoryTest, JumpScrollsToTheFirstNewMessage) {
  for (int i = 0; i < 30; ++i) events->Add(std::to_string(i), i);
  // Messages 10 to 29 are new: 20 rows of height 100 lie before the separator. Scrolling by 2400
  // passes those 2000 units, and the state turns from Up to Down.
  Show(9);
  EXPECT_EQ(NewMessageLineState(), NewMessageVisibilityState::Up);
  List()->Get<toolkit::Panel>()->Scroll({0, -2400, 0});
  game.RunFrames(3);
  EXPECT_EQ(NewMessageLineState(), NewMessageVisibilityState::Down);
  HistoryForTest::latest->history->ScrollToNewMessageSeperator();
  game.RunFrames(120);
  EXPECT_EQ(NewMessageLineState(), NewMessageVisibilityState::Visible);
}

}  // namespace
