/*
 * Runs the chat client against a local backend and checks that both agree after lost connections,
 * failed requests, restarts and refusals. The fixture logs in and waits until the rooms are ready
 * and a first message has arrived. Tests then act as the local player through the client, or as
 * others through backend transactions, and wait with Until for the effects. What the client shows
 * comes from Texts, what the server holds from Stored.
 */
#include <gmock/gmock.h>

#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/session/LocalBackendTest.h"
#include "engine/core/Time.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/routes/Alliances.h"

namespace {

using engine::Json;
using Hux::Zentro::ChatItem;
using Hux::Zentro::ChatList;
using Hux::Zentro::ChatManager;
using Hux::Zentro::Id;

struct ChatServiceTest : LocalBackendTest {
  void SetUp() override {
    LogIn();
    ASSERT_TRUE(Until([&] { return chat().AllRoomsReady(); }));
    Say("Good morning");
    // Leaves a known last message in the room, which later tests expect to find again. The check
    // for an empty list must come first, because back() needs an element.
    ASSERT_TRUE(Until([&] { return !Texts().empty() && Texts().back() == "Good morning"; }));
  }
  static ChatManager& chat() { return *hub().ChatManager; }
  void Say(const std::string& text) {  // sends a message as another player
    // The other player has uid 4, the same one with whom the tests open private conversations.
    backend.Transact([&](standins::Call& call) { call.Get<standins::ChatRooms>().PostMessage(call, 4, kRoom, text); });
  }
  std::vector<std::string> Texts() const {
    std::vector<std::string> texts;
    if (const ChatList* list = chat().GetChatList(kRoom)) {
      for (const auto& item : *list) texts.push_back(item->text);
    }
    return texts;
  }
  std::vector<std::string> Stored() {
    std::vector<std::string> texts;
    backend.Transact([&](standins::Call& call) {
      for (const Json& item : standins::ChatRooms::MessagesIn(call, kRoom)) texts.emplace_back(item["text"].Text());
    });
    return texts;
  }
  // Waits until the client shows exactly the messages that the server has stored.
  bool WaitUntilInSync() {
    // Compares order and number as well as content, so a duplicate, a gap or a swap keeps the two
    // apart.
    return Until([&] { return Texts() == Stored(); });
  }

  static constexpr const char* kRoom = "general--1";
  const engine::time::FixedStep step{0.1f};
};

TEST_F(ChatServiceTest, MessagesAreNeitherLostNorDuplicated) {
  std::vector<std::string> answers, said;
  for (int i = 1; i <= 20; ++i) {
    switch (i) {
      case 4: backend.DropSockets(); break;
      case 8:
        // Added before the sockets drop, so that the fault is in place when the client reconnects
        // and asks for a token.
        backend.AddFault({.route = "/chat/token", .status = 500});
        backend.DropSockets();
        break;
      case 12: backend.AddFault({.route = "/chat/send", .status = 500}); break;  // the request is lost
      case 16: backend.AddFault({.route = "/chat/send"}); break;                 // the response is lost
      default: break;
    }
    // Send returns false for an unknown room, so this waits for the room after a drop. It doesn't
    // wait for AllRoomsReady, so messages may also be written while the client is still
    // connecting.
    ASSERT_TRUE(Until([&] { return chat().GetRoom(kRoom) != nullptr; }));
    EXPECT_TRUE(chat().Send(kRoom, "mine " + std::to_string(i), {}, {},
                            [&](const std::string& error, const auto&) { answers.push_back(error); }));
    Say("theirs " + std::to_string(i));
    said.push_back("mine " + std::to_string(i));
    // A few frames, not a wait for the answer, so that later messages can overlap with those still
    // on their way.
    game.RunFrames(5);
  }
  EXPECT_TRUE(Until([&] { return answers.size() == 20; }));
  // An empty error means success. The sender must not hear of the lost requests and responses, so
  // all 20 answers are empty.
  EXPECT_EQ(answers, std::vector<std::string>(20, ""));
  EXPECT_TRUE(WaitUntilInSync()) << testing::PrintToString(Texts()) << "\n" << testing::PrintToString(Stored());
  std::vector<std::string> ownTexts = Texts();
  std::vector<std::string> otherTexts = Texts();
  std::erase_if(ownTexts, [](const std::string& text) { return !text.starts_with("mine"); });
  std::erase_if(otherTexts, [](const std::string& text) { return !text.starts_with("theirs"); });
  EXPECT_EQ(ownTexts, said);  // in the order of sending
  EXPECT_EQ(otherTexts.size(), 20);
}

TEST_F(ChatServiceTest, UnconfirmedMessagesAreSentAfterARestart) {
  // The first attempt fails, and the message must outlive the logout. After the new login the
  // client has to send it by itself, as the test doesn't call Send again.
  backend.AddFault({.route = "/chat/send", .status = 500});
  chat().Send(kRoom, "mine");
  game.RunFrames(5);
  hub().Logout();
  LogIn();
  EXPECT_TRUE(Until([&] { return std::ranges::count(Stored(), "mine") == 1; }));
}

// Messages written before the room is ready are sent gradually, because the server refuses floods.
TEST_F(ChatServiceTest, MessagesWrittenWhileConnectingKeepTheirOrder) {
  std::vector<std::string> said;
  const auto write = [&](int count) {
    for (int i = 0; i < count; ++i) {
      // The number is the count so far: the first call writes "mine 0" to "mine 11", the second
      // "mine 12".
      said.push_back(fmt::format("mine {}", said.size()));
      chat().Send(kRoom, said.back());
    }
  };
  backend.DropSockets();
  // Catches the moment when the room exists but isn't ready, so that the messages have to wait in
  // the client.
  ASSERT_TRUE(Until([&] { return !chat().AllRoomsReady() && chat().GetRoom(kRoom); }));
  write(12);
  // With "mine 9" stored, "mine 10" and "mine 11" may still be waiting. The next message is
  // written now to show that it doesn't overtake them.
  ASSERT_TRUE(Until([&] { return std::ranges::count(Stored(), "mine 9") == 1; }));
  write(1);
  EXPECT_TRUE(Until([&] { return std::ranges::count(Stored(), "mine 12") == 1; }));
  std::vector<std::string> ownTexts = Stored();
  std::erase_if(ownTexts, [](const std::string& text) { return !text.starts_with("mine"); });
  EXPECT_EQ(ownTexts, said);
}

TEST_F(ChatServiceTest, DropsClearedMessagesAndThoseOfLeftRooms) {
  const auto act = [&](const auto& step) {
    backend.Transact([&](standins::Call& call) { step(call, call.Get<standins::ChatRooms>()); });
  };
  // The connection goes first, so the client can miss the clearing and must find out about it when
  // it reconnects.
  backend.DropSockets();
  act([](standins::Call& call, standins::ChatRooms& rooms) { rooms.Clear(call, kRoom); });
  Say("Good evening");
  EXPECT_TRUE(WaitUntilInSync()) << testing::PrintToString(Texts());

  std::string room;
  const std::int64_t me = hub().LocalUserId();
  chat().CreatePrivateChannel({4, me}, [&](const std::string& name) { room = name; });
  ASSERT_TRUE(Until([&] { return chat().GetPrivateRoom(me, 4) && chat().AllRoomsReady(); }));
  act([&](standins::Call& call, standins::ChatRooms& rooms) {
    call.players.Find(me).Remove("privateRooms");
    rooms.RemoveFromOldRooms(call, me);
    // Posted after the player has been removed, within the same transaction, so it must not reach
    // the client.
    rooms.PostMessage(call, 4, room, "Not for the player who left");
  });
  Say("Good night");
  // Serves as a marker: this message was posted later than the one in the private room, so once it
  // is here, the empty list below means more than a slow delivery.
  EXPECT_TRUE(Until([&] { return Texts().back() == "Good night"; }));
  EXPECT_TRUE(chat().GetPrivateRoom(me, 4)->list.empty());
}

TEST_F(ChatServiceTest, RemovesMessagesThatTheServerRefuses) {
  std::string answer;
  const auto onReply = [&](const std::string& error, const std::string&) { answer = error; };
  chat().Send(kRoom, std::string(501, 'a'), {}, {}, onReply);
  EXPECT_EQ(Texts().back().size(), 501);  // shown immediately
  EXPECT_TRUE(Until([&] { return !answer.empty(); }));
  EXPECT_EQ(answer, "ID_CHAT_ERR_LONG");
  // The refused text has been taken out again, which leaves the message from SetUp as the last
  // one.
  EXPECT_EQ(Texts().back(), "Good morning");
  EXPECT_FALSE(chat().Send("elsewhere", "Hello", {}, {}, onReply));

  // Players can't impersonate others or the server.
  chat().Send(kRoom, "Me", Json::Table({{"clearRoom", true}, {"loc_name", "ID_OK"}, {"uid", 4}}));
  EXPECT_TRUE(WaitUntilInSync());
  const ChatItem& ownMessage = *chat().GetChatList(kRoom)->back();
  EXPECT_EQ(ownMessage.uid(), hub().LoginManager->LocalUserId());
  EXPECT_EQ(ownMessage.name, hub().LoginManager->LocalUser()->Name);
}

TEST_F(ChatServiceTest, ReportsBansAndTheirExpiry) {
  int news = 0;
  chat().OnBanned += [&](const auto&) { ++news; };
  chat().OnUnbanned += [&](const auto&) { news += 10; };
  for (const int expiry : {-1, -1, 0}) {
    chat().Async("ban-update", Json::Table({{"type", "global"}, {"expiry", expiry}}));
    EXPECT_EQ(chat().IsBanned("global"), expiry < 0);
  }
  // A ban counts 1 and its end counts 10. The repeated -1 changes nothing and must not be
  // reported, so the sum is 1 + 0 + 10 = 11.
  EXPECT_EQ(news, 11);
  EXPECT_EQ(chat().GetBanExpiryCountdown("global"), 0);
  EXPECT_FALSE(chat().IsBanned("private"));
}

TEST_F(ChatServiceTest, PlayersCanReportAfterTheSessionHasEnded) {
  hub().Disconnect(true);
  ASSERT_FALSE(hub().LoginManager->LocalUser());
  // Has no expectation on a result: the call must simply cope with the absence of a local user.
  chat().Report({});
}

TEST_F(ChatServiceTest, OnlyOfficersWriteAnnouncements) {
  const std::string room = "20000000001announce--1";
  const auto announce = [&](std::string_view rank) {
    backend.Transact([&](standins::Call& call) {
      standins::SetMembership(call, hub().LocalUserId(), standins::FindAllianceIdByTag(call, "REED"), rank);
    });
    EXPECT_TRUE(Until([&] { return chat().GetChatList(room) && chat().AllRoomsReady(); }));
    // Success is reported as an empty string, so the initial value must be something else to tell
    // an answer from none.
    std::string answer = "none";
    chat().Send(room, "Hear!", {}, {}, [&](const std::string& error, const std::string&) { answer = error; });
    EXPECT_TRUE(Until([&] { return answer != "none"; }));
    return answer;
  };
  EXPECT_EQ(announce("member"), "ID_CHAT_ERR_BANNED");
  EXPECT_EQ(announce("officer"), "");
}

TEST_F(ChatServiceTest, PrivateConversationHasItsOwnRoom) {
  const std::int64_t me = hub().LocalUserId();
  std::string room;
  chat().CreatePrivateChannel({4, me}, [&](const std::string& name) { room = name; });
  // The uids are given in the opposite order from the creation, and must lead to the same room.
  EXPECT_TRUE(Until([&] { return chat().GetPrivateRoom(me, 4) && chat().AllRoomsReady(); }));
  EXPECT_EQ(room, "4," + std::to_string(me) + "--1");
  EXPECT_EQ(chat().GetRoomFriendlyName(room), "4," + std::to_string(me));
  // A single uid is paired with itself, so the name still has two parts.
  EXPECT_EQ(chat().GetPrivateRoomName({me}), std::to_string(me) + "," + std::to_string(me) + "--1");
  EXPECT_EQ(Texts().back(), "Good morning");  // other rooms stay as they are
  ASSERT_EQ(chat().GetRoomsByType("private_users").size(), 1);
  const std::string name(chat().GetPrivateRoom(me, 4)->attributes["n"]["4"]["name"].Text());
  EXPECT_TRUE(name.starts_with("[")) << name << " must have the tag of the alliance, as in messages";

  const auto said = [&] { return backend.State("chat-" + room)["items"].Size(); };
  for (const char* text : {"Hello", "Are you there?", "Hm."}) chat().Send(room, text, {}, {}, {});
  EXPECT_TRUE(Until([&] { return said() == 3; }));
  // Moves the backend's time on so that the other player's answer falls due. Three messages plus
  // one answer make 4; an answer to each would make 6.
  backend.AddTime(60);
  EXPECT_EQ(said(), 4) << "several messages in a row must get a single answer";
}

}  // namespace
