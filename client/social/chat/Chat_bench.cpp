/*
 * Times three things the chat does: receiving a message, rebuilding the store's modes and
 * channels, and rendering a channel's history. Each benchmark creates a ChatStage before its loop,
 * so logging in and filling the rooms isn't timed. The baseline inserts messages straight into a
 * room's list, and its distance from ReceiveMessage shows what the path through the chat manager
 * costs.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/ChatStore.h"
#include "client/social/chat/views/HistoryForTest.h"
#include "client/world/data/ClientContinentForTest.h"

// Benchmarks of the chat with 30 rooms of 100 messages each.
namespace SocialActivity {
namespace {

using engine::Json;
using Hux::Zentro::ChatItem;
using ReactiveViewLayer::ViewContext;

constexpr int kRooms = 30, kMessages = 100;

// Reuses the test fixture as an ordinary object. Since the benchmarks create it themselves,
// GoogleTest doesn't call SetUp, and the constructor does the preparation.
struct ChatStage : LocalBackendTest {
  ChatStage() {
    LogIn();
    backend.Transact([](standins::Call& call) {
      Json player = call.players.Find(LocalPlayerUtils::uid());
      Json rooms = Json::List();
      // With kRooms at 30 this adds rooms 1 to 28, which together with the other two makes 30.
      // Each room goes into both the player's list and the backend's table of private rooms.
      for (int i = 1; i <= kRooms - 2; ++i) {  // besides the global room and the faction's
        rooms.Append(fmt::format("{},{}--1", i, LocalPlayerUtils::uid()));
        call.state["chat-private"].Set(rooms[rooms.Size() - 1].Text(), Json::List({i, LocalPlayerUtils::uid()}));
      }
      player.Set("privateRooms", rooms);
    });
    // The rooms were added to the backend after the login, so the chat has to connect again to get
    // them.
    chat().Reconnect();
    // Waits for the number of rooms as well, so that the wait doesn't end while only the earlier
    // rooms are there and ready.
    Until([] { return chat().RoomNames().size() == kRooms && chat().AllRoomsReady(); });
    for (const std::string& name : chat().RoomNames()) {
      // Removes whatever the backend has sent, so that each room has exactly kMessages messages.
      chat().GetRoom(name)->list.clear();
      for (int i = 0; i < kMessages; ++i) Add(chat().GetRoom(name)->list, i);
    }
  }
  ~ChatStage() override { ReactiveViewLayer::Dispatcher::Dispatch(ContinentContextChanged{}); }
  // The fixture's base class leaves this function abstract; without a body no ChatStage could be
  // created.
  void TestBody() override {}

  void OpenContinentChat() {
    ReactiveViewLayer::Dispatcher::Dispatch(ContinentContextChanged{context});
    ReactiveViewLayer::Dispatcher::Dispatch(SelectModeAction{ModeType::CONTINENT});
    game.RunFrames(3);
  }
  static Hux::Zentro::ChatManager& chat() { return *hub().ChatManager; }
  // Spreads the messages over seven players with the uids 1 to 7: message 9 leaves the remainder 2
  // and belongs to uid 3. The iid differs for each number.
  static Json AttributesOf(int number) {
    return Json::Table({{"uid", 1 + number % 7}, {"iid", fmt::format("{}", number)}});
  }
  // Inserts a message with as little work as possible, for comparison.
  static void Add(Hux::Zentro::ChatList& list, int number) {
    const auto item = std::make_shared<ChatItem>();
    item->id = item->iid = fmt::format("{}", number);
    item->text = item->filtered = "Who has seen my other boot?";
    item->attributes = AttributesOf(number);
    item->channel = "general--1";
    item->name = fmt::format("Player {}", number % 7);
    item->ts = Hux::Time::Now();
    // The upper bound puts a message behind those with the same time, which keeps the order of
    // insertion.
    list.insert(std::ranges::upper_bound(list, item->ts, {}, [](const auto& each) { return each->ts; }), item);
    // Drops the oldest message once there are 101, so the list doesn't grow with the number of
    // iterations.
    if (list.size() > kMessages) list.erase(list.begin());
  }
  int CountMeasured() const {  // number of messages whose text size is cached
    int count = 0;
    for (const auto& mode : Store::Instance().GetState()->Modes) {
      for (const auto& channel : mode->Channels) {
        count += static_cast<int>(
            std::ranges::count_if(channel->Messages, [](const auto& entry) { return !entry->measuredText.empty(); }));
      }
    }
    return count;
  }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
};

void ReceiveMessage(benchmark::State& state) {
  ChatStage stage;
  // The stage has used the numbers 0 to 99, so counting on from here gives each new message an iid
  // of its own.
  int number = kMessages;
  for (auto _ : state) {
    ++number;
    stage.chat().AddMessagePreview("general--1", "Who has seen my other boot?", stage.AttributesOf(number));
  }
}
BENCHMARK(ReceiveMessage)->Unit(benchmark::kMicrosecond);

void ReceiveMessageBaseline(benchmark::State& state) {
  ChatStage stage;
  int number = kMessages;
  for (auto _ : state) stage.Add(stage.chat().GetRoom("general--1")->list, ++number);
}
BENCHMARK(ReceiveMessageBaseline)->Unit(benchmark::kMicrosecond);

void RecreateModesAndChannels(benchmark::State& state) {
  ChatStage stage;
  stage.OpenContinentChat();
  for (auto _ : state) Store::Instance().CreateModesAndChannels();
  // Reported beside the time: how many messages have a cached text size after the last rebuild.
  state.counters["measured"] = stage.CountMeasured();
}
BENCHMARK(RecreateModesAndChannels)->Unit(benchmark::kMicrosecond);

void RenderHundredRows(benchmark::State& state) {
  ChatStage stage;
  stage.OpenContinentChat();
  engine::SceneObject* top = engine::SceneObject::Create("Top", stage.windows->GetUiRoot());
  const auto channel = Store::Instance().GetState()->CurrentChannel();
  // Rendering the hierarchy and running some frames comes before the loop, which then times only
  // the Render call of the existing history.
  ViewContext::RenderHierarchy(ViewContext::Element<HistoryForTest>("Stage", {.channel = channel}), top);
  stage.game.RunFrames(3);
  for (auto _ : state) benchmark::DoNotOptimize(HistoryForTest::latest->history->Render());
  state.counters["rows"] = static_cast<double>(channel->Messages.size());
  // Only the rows near the visible part have objects.
  state.counters["live"] = static_cast<double>(top->Find("Stage/History/Scroller/ScrollView")->Children().size());
}
BENCHMARK(RenderHundredRows)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace SocialActivity
