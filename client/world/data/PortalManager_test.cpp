/*
 * Exercises the portal against a local backend, in both directions. Receive passes frames straight
 * to HandleMessage, and CallsOf shows what the backend got from the portal. Parsing and delivery
 * finish later, so the tests wait with Until before they check what a handler received. Each test
 * logs in first.
 */
#include "client/world/data/PortalManager.h"

#include <gmock/gmock.h>

#include "client/core/data/GzipStream.h"
#include "client/rules/world/RallyCommands.h"
#include "client/rules/world/SectorData.h"
#include "client/session/LocalBackendTest.h"
#include "client/world/data/WorldAPI.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Stream.h"
#include "engine/core/Text.h"

namespace {

using engine::Json;
using Hux::Zentro::ProdderMessage;
using testing::ElementsAre;
using Sectors = WorldAPI::Sectors;

struct PortalTest : LocalBackendTest {
  static PortalManager& portal() { return *hub().GetManager<PortalManager>(); }
  static engine::Bytes Bytes(std::string_view text) { return {text.begin(), text.end()}; }
  void Receive(ProdderMessage::Properties properties, std::vector<engine::Bytes> frames) {
    portal().HandleMessage(std::make_shared<ProdderMessage>(std::move(properties), std::move(frames)));
  }
  // Returns the timestamps of the sectors that a handler receives for the message; -1 for a null sector.
  std::vector<std::int64_t> TimestampsOf(ProdderMessage::Properties properties, std::vector<engine::Bytes> frames) {
    std::vector<std::int64_t> timestamps;
    bool isDone = false;
    // Kept in a variable because Unsubscribe compares its argument with the stored handler; it
    // refers to locals here, so it must be removed before they go.
    const PortalManager::MessageHandler<Sectors> onSectors = [&](const auto&, const Sectors& sectors) {
      for (const auto& sector : sectors) timestamps.push_back(sector ? sector->ts : -1);
      // A flag of its own, because an empty list adds no timestamps.
      isDone = true;
    };
    portal().Subscribe<Sectors>("seen", onSectors);
    Receive(std::move(properties), std::move(frames));
    EXPECT_TRUE(Until([&] { return isDone; }));
    portal().Unsubscribe<Sectors>("seen", onSectors);
    return timestamps;
  }

  engine::LogForTest log;
};

TEST_F(PortalTest, ReadsMessagesInAllEncodings) {
  LogIn();
  EXPECT_THAT(TimestampsOf({{"messageType", "seen"}}, {Bytes(R"([{"ts": 1}, {"ts": 2}])")}), ElementsAre(1, 2));
  EXPECT_THAT(
      TimestampsOf({{"messageType", "seen"}, {"enc", "json[]"}}, {Bytes(R"({"ts": 3})"), Bytes(R"({"ts": 4})")}),
      ElementsAre(3, 4));
  // Frame 1 is not gzip and frame 2 unpacks to incomplete JSON. Both leave a null sector, and the
  // 6 keeps its place at index 3.
  EXPECT_THAT(TimestampsOf({{"messageType", "seen"}, {"enc", "json+gz[]"}, {"fids", "a,b"}},
                           {Hux::CompressText(R"({"ts": 5})"), Bytes("broken"), Hux::CompressText("{"),
                            Hux::CompressText(R"({"ts": 6})")}),
              ElementsAre(5, -1, -1, 6));
  // A single empty frame counts as no items, so the handler gets an empty list.
  EXPECT_THAT(TimestampsOf({{"messageType", "seen"}, {"enc", "json+gz[]"}}, {{}}), ElementsAre());
}

TEST_F(PortalTest, MessagesWithoutAHandlerAreLoggedAndLost) {
  LogIn();
  std::vector<std::string> newsTexts;
  const PortalManager::MessageHandler<Json> onNews = [&](const auto&, const Json& news) {
    newsTexts.emplace_back(news["says"].Text());
  };
  const auto sendNews = [&](const char* text) {
    Receive({{"messageType", "early"}}, {Bytes(Json::Table({{"says", text}}).ToText())});
  };
  sendNews("before");
  // Waiting for the log entry makes sure that the first message was looked up before the handler
  // exists.
  EXPECT_TRUE(Until([&] { return engine::ContainsText(log.TakeText(), "No handler for msgType=early"); }));
  portal().Subscribe<Json>("early", onNews);
  sendNews("after");
  EXPECT_TRUE(Until([&] { return !newsTexts.empty(); }));
  EXPECT_THAT(newsTexts, ElementsAre("after"));
}

TEST_F(PortalTest, MessagesMayHaveTheirTypeInTheText) {
  LogIn();
  std::string canceledRally;
  portal().Subscribe<WorldShared::RallyCanceledMessage>(
      "old", [&](const PortalManager::Properties& message, const WorldShared::RallyCanceledMessage& rally) {
        canceledRally = message.GetProperty("messageType").value_or("") + " " + rally.eid;
      });
  Receive({}, {Bytes(R"({"eid": "a1", "msgType":  "old"})")});
  EXPECT_TRUE(Until([&] { return canceledRally == "old a1"; }));
  // A type that isn't a string counts as missing. HandleMessage throws on the calling thread, so
  // there is nothing to wait for.
  EXPECT_THROW(Receive({}, {Bytes(R"({"msgType": 5})")}), std::runtime_error);
  EXPECT_THROW(Receive({}, {Bytes("{}"), Bytes("{}")}), std::runtime_error);
}

TEST_F(PortalTest, EachRequestGetsItsResponseOnce) {
  LogIn();
  std::vector<std::string> responses;
  const auto sendRequest = [&](std::string name) {
    portal().SendRequest<Json>("nobody-answers", Json::Table({{"name", name}}), [&responses, name](const Json* reply) {
      responses.push_back(name + (reply ? (*reply)["a"].ToText() : " nothing"));
    });
  };
  sendRequest("first");
  sendRequest("second");
  std::vector<Json> requests;
  ASSERT_TRUE(Until([&] {
    // Until may run this several times, so requests found by an earlier run must not be counted
    // twice.
    requests.clear();
    for (const Json& call : CallsOf("portal")) {
      if (call["name"].IsText()) requests.push_back(call);
    }
    return requests.size() == 2;
  }));
  const auto reply = [&](const Json& request, std::vector<engine::Bytes> frames) {
    Receive({{"requestId", std::string(request["requestId"].Text())}}, std::move(frames));
  };
  // The second request is answered first, which shows that replies are matched by id and not by
  // order.
  reply(requests[1], {Bytes(R"({"a": 2})")});
  ASSERT_TRUE(Until([&] { return responses.size() == 1; }));
  // The id was used up by the first reply, so this 3 never reaches a handler.
  reply(requests[1], {Bytes(R"({"a": 3})")});
  // Two frames can't be read as one Json, so the handler gets null and adds "first nothing".
  reply(requests[0], {Bytes("{}"), Bytes("{}")});
  ASSERT_TRUE(Until([&] { return responses.size() == 2; }));
  EXPECT_THAT(responses, ElementsAre("second2", "first nothing"));
}

TEST_F(PortalTest, RegistersTheContinentAfterEachReconnect) {
  LogIn();
  const auto registered = [this] {
    std::vector<std::string> cids;
    for (const Json& call : CallsOf("portal")) {
      if (call["pmsgtype"].Text() == "register") cids.emplace_back(call["cid"].Text());
    }
    return cids;
  };
  int registrations = 0;
  portal().OnRegistered += [&] { ++registrations; };
  // An empty id returns at once, so it neither sends nor counts.
  portal().Register("");
  portal().Register("c1");
  EXPECT_EQ(registrations, 1);
  ASSERT_TRUE(Until([&] { return registered().size() == 1; }));
  // The portal keeps the id, so it registers c1 again when the socket is back, without another
  // call.
  backend.DropSockets();
  ASSERT_TRUE(Until([&] { return registered().size() == 2; }));
  EXPECT_EQ(registrations, 2);
  EXPECT_THAT(registered(), ElementsAre("c1", "c1"));
}

}  // namespace
