/*
 * Tests the chat's store together with its sources, drafts and counters. The tests post messages
 * or create rooms, wait with Until or Shows for the client to catch up, and then check what the
 * store holds. The store is a singleton that lives on between tests, so some of them undo their
 * choice at the end. Rebuilds replace channels, which is why many checks look a channel up anew
 * instead of keeping a pointer.
 */
#include "client/social/chat/ChatStore.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerProfileManager.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatSource.h"
#include "client/social/chat/ChatTest.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/GameChatListener.h"
#include "client/social/PromptUtils.h"
#include "engine/platform/Preferences.h"
#include "standins/backend/chat/ChatRooms.h"

namespace {

using engine::Json;
using namespace SocialActivity;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;

struct ChatStoreTest : ChatTest {
  // Posts on the backend as the given player, in the room of the local player's faction. The
  // message reaches the client later, so wait for it with Shows.
  void Say(std::int64_t uid, const std::string& text, const Json& attributes = Json::Table()) {
    backend.Transact([&](standins::Call& call) {
      call.Get<standins::ChatRooms>().PostMessage(call, uid, LocalPlayerUtils::Faction() + "--1", text,
                                                  attributes.DeepCopy());
    });
  }
  static Store& store() { return Store::Instance(); }
  std::vector<std::string> Texts() const {  // "+" marks messages grouped with the previous one
    std::vector<std::string> texts;
    for (const auto& entry : Current()->Messages) {
      texts.push_back((entry->isRepeatSender ? "+" : "") + entry->chatItem->text);
    }
    return texts;
  }
  // Waits for exactly this list, so a surplus message also makes it fail. The failure prints the
  // texts that were there instead.
  testing::AssertionResult Shows(const std::vector<std::string>& texts) {
    if (Until([&] { return Texts() == texts; })) return testing::AssertionSuccess();
    return testing::AssertionFailure() << testing::PrintToString(Texts());
  }
};

TEST_F(ChatStoreTest, ShowsMessagesExceptThoseOfBlockedPlayers) {
  // Player 4 writes twice in a row, so the second message is grouped with the first; player 5
  // starts a new group.
  Say(4, "one");
  Say(4, "two");
  Say(5, "three");
  ASSERT_TRUE(Shows({"one", "+two", "three"}));
  const auto first = Current()->Messages[0];
  ChatPersistanceUtils::Instance().Block(5, "Bo");
  // Checked without waiting, because blocking refreshes the sources directly, with no reply from
  // the backend.
  EXPECT_THAT(Texts(), ElementsAre("one", "+two"));
  Say(4, "four");
  // With the message of player 5 gone, "four" follows "two" by the same player and joins the
  // group.
  ASSERT_TRUE(Shows({"one", "+two", "+four"}));
  EXPECT_EQ(Current()->Messages[0], first);  // the entry is reused, so its row isn't rendered again
  ChatPersistanceUtils::Instance().Unblock(5);
}

TEST_F(ChatStoreTest, SharedIslandShowsItsTypeAndCoordinates) {
  // The coordinates arrive as strings and appear without quotes: q "3" and r "4" end the text with
  // " (3,4)".
  const Json position = Json::Table({{"q", "3"}, {"r", "4"}});
  const Json message = Json::Table({{"data", Json::Table({{"pos", position}, {"nt", "Boss"}})}});
  EXPECT_THAT(ChatUtils::ShareNodeDefeatedText(message),
              testing::EndsWith(Hux::Localizer::GetString("ID_AVE_NODE_BOSS") + " (3,4)"));
}

TEST_F(ChatStoreTest, RefusedMessageBecomesTheDraftAgain) {
  // The spaces at both ends are removed before the message is shown.
  Dispatcher::Dispatch(SendChatMessage{.message = "  Hello  "});
  ASSERT_TRUE(Shows({"Hello"}));
  // The backend refuses a text of this length.
  const std::string tooLong(501, 'a');
  Dispatcher::Dispatch(SendChatMessage{.message = tooLong});
  // The message shows at once and the input line is empty, before the backend has answered. The
  // refusal then takes the message out of the list and puts its text back into the draft.
  EXPECT_EQ(Texts().size(), 2);
  EXPECT_EQ(Current()->TextInputAccepter->SavedInput(), "");
  EXPECT_TRUE(Until([&] { return Current()->TextInputAccepter->SavedInput() == tooLong; }));
  EXPECT_THAT(Texts(), ElementsAre("Hello"));

  // The draft survives a rebuild of the channels.
  const auto before = Current();
  store().CreateModesAndChannels();
  EXPECT_NE(Current(), before);
  // The rebuild may have opened another channel, so the one with the draft is chosen by its id.
  Dispatcher::Dispatch(SelectChannelAction{"CONTINENT_FACTION"});
  EXPECT_EQ(Current()->TextInputAccepter->SavedInput(), tooLong);
}

TEST_F(ChatStoreTest, MessageRefusedAfterReconnectBecomesTheDraftAgain) {
  const std::string tooLong(501, 'a');
  backend.DropSockets();
  // Waits for the moment when the client knows its rooms by name but has not joined all of them
  // again. The message is sent in that gap.
  ASSERT_TRUE(Until([] { return !hub().ChatManager->AllRoomsReady() && !hub().ChatManager->RoomNames().empty(); }));
  Dispatcher::Dispatch(SendChatMessage{.message = tooLong});
  EXPECT_TRUE(Until([&] { return Current()->TextInputAccepter->SavedInput() == tooLong; }));
  ASSERT_TRUE(Shows({}));
}

TEST_F(ChatStoreTest, MessageToAPlayerWhoHasStartedOverBecomesTheDraftAgain) {
  std::int64_t other = 0;
  backend.Transact([&](standins::Call& call) { other = standins::Uid(call.players.Create("device", "other")); });
  hub().ChatManager->CreatePrivateChannel({other, hub().LocalUserId()}, {});
  const std::string room = hub().ChatManager->GetPrivateRoomName({other, hub().LocalUserId()});
  const auto channel = [&] { return store().GetState()->Find(ModeType::PRIVATE)->Find(room); };
  ASSERT_TRUE(Until([&] { return channel() && hub().ChatManager->AllRoomsReady(); }));
  // Set after the room is ready, so the refusal is due to the player's state and not to a missing
  // room.
  backend.SetState(other, "hasLeft", /*value=*/true);
  // The id is needed because the conversation isn't in the mode that is open.
  Dispatcher::Dispatch(SendChatMessage{.message = "Hello?", .channelID = room});
  EXPECT_TRUE(Until([&] { return channel()->TextInputAccepter->SavedInput() == "Hello?"; }));
}

TEST_F(ChatStoreTest, OnlyTypedTextStaysInTheInputLineWhileThereAreNoRooms) {
  Current()->TextInputAccepter->SaveInput("Typed");
  hub().ChatManager->Reconnect();
  // The first text equals the draft, so without a room it simply stays in the input line and isn't
  // listed. The second was never typed there, so it would be lost if the list didn't show it.
  for (const char* text : {"Typed", "A wave"}) Dispatcher::Dispatch(SendChatMessage{.message = text});
  ASSERT_TRUE(Shows({"A wave"}));
  EXPECT_EQ(Current()->TextInputAccepter->SavedInput(), "Typed");
}

TEST_F(ChatStoreTest, DraftWrittenBeforeTheRoomExistsMovesIntoIt) {
  const std::string channel = "ALLIANCE_GENERAL";
  // Without a room, the draft is stored under the channel's id. Each source here is a temporary
  // object, so the text has to be kept outside it.
  ChatSource(nullptr, {}, {}, channel).SaveInput("Is anybody");
  EXPECT_EQ(ChatSource(nullptr, {}, {}, channel).SavedInput(), "Is anybody");
  const auto room = ChatUtils::GetGlobalChatRoom();
  // The first source moves the draft into the room. The second finds nothing left to move and must
  // not replace the draft with an empty one.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(ChatSource(room, {}, {}, channel).SavedInput(), "Is anybody");
  EXPECT_EQ(ChatSource(nullptr, {}, {}, channel).SavedInput(), "");
}

TEST_F(ChatStoreTest, ChosenConversationNeverGivesWayToAnother) {
  constexpr std::size_t kMany = 23;
  // The uids run from 2 to 24, which makes 23 conversations. There must be more than the list's
  // limit, or no room would be hidden below.
  for (std::size_t other = 2; other < kMany + 2; ++other) {
    hub().ChatManager->CreatePrivateChannel({static_cast<std::int64_t>(other), hub().LocalUserId()}, {});
  }
  ASSERT_TRUE(Until([&] { return hub().ChatManager->GetRoomsByType("private_users").size() == kMany; }));
  Settle();
  Dispatcher::Dispatch(SelectModeAction{ModeType::PRIVATE});
  ASSERT_TRUE(Until([] { return !store().GetState()->CurrentMode->Channels.empty(); }));
  const std::size_t channelCount = store().GetState()->CurrentMode->Channels.size();
  const auto rooms = hub().ChatManager->GetRoomsByType("private_users");
  const auto hiddenRoom =
      std::ranges::find_if(rooms, [](const auto& room) { return !store().GetState()->CurrentMode->Find(room->name); });
  ASSERT_NE(hiddenRoom, rooms.end());
  Dispatcher::Dispatch(SelectChannelAction{(*hiddenRoom)->name});
  ASSERT_TRUE(Current());
  EXPECT_EQ(Current()->ID, (*hiddenRoom)->name);
  // The hidden conversation took the place of another, so the list has not grown.
  EXPECT_EQ(store().GetState()->CurrentMode->Channels.size(), channelCount);

  Dispatcher::Dispatch(SelectChannelAction{hub().ChatManager->GetPrivateRoomName({99, hub().LocalUserId()})});
  EXPECT_FALSE(Current()) << "until the room exists, messages would reach another player";
  Dispatcher::Dispatch(SelectChannelAction{});  // the store outlives this test
}

TEST_F(ChatStoreTest, CountsMessagesSinceTheLastVisit) {
  const auto sendMessage = [&](const std::string& room, const std::string& text, std::int64_t uid = 4) {
    // Moves the backend's clock on by a minute and sets the client's clock to match. Times are
    // whole seconds, so a message from the same second as a visit could not be told apart from
    // those already seen.
    backend.AddTime(60);
    Hux::Time::SetNow(static_cast<int>(backend.Now()));
    backend.Transact([&](standins::Call& call) { call.Get<standins::ChatRooms>().PostMessage(call, uid, room, text); });
  };
  hub().ChatManager->CreatePrivateChannel({4, hub().LocalUserId()}, {});
  ASSERT_TRUE(Until([] { return store().GetState()->Find(ModeType::PRIVATE)->Channels.size() == 1; }));
  // Looked up each time, because channels may be rebuilt.
  const auto channel = [] { return store().GetState()->Find(ModeType::PRIVATE)->Channels[0]; };
  sendMessage(channel()->ID, "Hello!");
  ASSERT_TRUE(Until([&] { return channel()->Messages.size() == 1; }));
  Hux::Time::SetNow(static_cast<int>(backend.Now()));  // a late response may have set the clock back
  store().CreateModesAndChannels();
  EXPECT_EQ(channel()->NewMessageCount, 1) << "the player has never opened this conversation";
  channel()->ClearNewMessages();
  sendMessage(channel()->ID, "Good morning", hub().LocalUserId());
  ASSERT_TRUE(Until([&] { return channel()->Messages.size() == 2; }));
  EXPECT_EQ(channel()->NewMessageCount, 0) << "the player's own messages are not new to them";
  sendMessage(channel()->ID, "Are you there?");
  ASSERT_TRUE(Until([&] { return channel()->NewMessageCount == 1; }));
  // Without the stored time of the last visit, the messages themselves must show what has been
  // read. The player's own message at index 1 marks itself and the one before it as read, which
  // leaves the one at index 2 as new.
  engine::preferences::Delete(fmt::format("LastViewedTS_{}_{}", LocalPlayerUtils::uid(), channel()->ID));
  store().CreateModesAndChannels();  // loads the chat as another device would
  EXPECT_EQ(channel()->NewMessageCount, 1);
  EXPECT_EQ(channel()->ReadUntilTS, channel()->Messages[1]->TS()) << "whoever answers has read what comes before";
  EXPECT_EQ(Utils::GetBadgeCount({channel()}, nullptr, false), 1);
  // With this channel passed as the open one, its new message no longer adds to the badge.
  EXPECT_EQ(Utils::GetBadgeCount({channel()}, channel().get(), true), 0);

  Hux::Time::SetNow(static_cast<int>(backend.Now()));  // a late response may have set the clock back
  Dispatcher::Dispatch(SelectModeAction{ModeType::PRIVATE});
  // The separator was decided before the count was cleared, so it shows although the count is 0
  // again.
  EXPECT_TRUE(store().GetState()->ShouldShowNewMessageSeperator);
  EXPECT_EQ(channel()->NewMessageCount, 0);
  EXPECT_EQ(store().GetState()->MiniChatMode->ID, ModeType::CONTINENT);  // not changed by selecting the private mode

  sendMessage(channel()->ID, "Hello?");
  ASSERT_TRUE(Until([&] { return channel()->NewMessageCount == 1; }));
  // The popup was never opened in this test, so the rebuild doesn't mark the current channel as
  // read.
  store().CreateModesAndChannels();
  EXPECT_EQ(channel()->NewMessageCount, 1) << "messages must stay new while the chat is closed";
  EXPECT_EQ(store().GetState()->MiniChatMode->ID, ModeType::PRIVATE) << "a rebuild starts both chats in the same mode";

  const auto hiddenChannel = channel();
  // A message from the same second would reopen the channel.
  Hux::Time::SetNow(static_cast<int>(hiddenChannel->NewestMessageTS) + 60);
  const std::string blockedKey = "nox_chat_blocked_user" + std::to_string(LocalPlayerUtils::uid());
  engine::preferences::SetText(blockedKey, "of another run");
  ChatPersistanceUtils::Instance().Hide(hiddenChannel->ID);
  EXPECT_FALSE(ChatPersistanceUtils::Instance().IsVisible(hiddenChannel->ID, hiddenChannel->NewestMessageTS));
  EXPECT_EQ(engine::preferences::Text(blockedKey), "of another run")
      << "closing a conversation must not replace the list of blocked players that another run has saved";
}

TEST_F(ChatStoreTest, MessageDeliveredLateLeavesNewerOnesUnread) {
  const std::int64_t me = LocalPlayerUtils::uid();
  hub().ChatManager->CreatePrivateChannel({4, me}, {});
  ASSERT_TRUE(Until([] { return store().GetState()->Find(ModeType::PRIVATE)->Channels.size() == 1; }));
  const auto channel = [] { return store().GetState()->Find(ModeType::PRIVATE)->Channels[0]; };
  channel()->ClearNewMessages();
  const auto countUnread = [&](std::int32_t delay) {
    const std::size_t count = channel()->Messages.size();
    // The id holds the sender's uid and the time of writing, taken before the delay. Both messages
    // are then posted together, so the reply was written `delay` seconds before the question
    // arrived. After 5 seconds it still counts as an answer; after 60 it can't be one, and the
    // question stays unread.
    const Json written = Json::Table({{"iid", std::to_string(me) + std::to_string(backend.Now())}});
    backend.AddTime(delay);
    backend.Transact([&](standins::Call& call) {
      auto& rooms = call.Get<standins::ChatRooms>();
      rooms.PostMessage(call, 4, channel()->ID, "Which gate?");
      rooms.PostMessage(call, me, channel()->ID, "On my way", written);
    });
    EXPECT_TRUE(Until([&] { return channel()->Messages.size() == count + 2; }));
    return channel()->NewMessageCount;
  };
  EXPECT_EQ(countUnread(5), 0) << "the clocks can differ by as much";
  EXPECT_EQ(countUnread(60), 1);
}

TEST_F(ChatStoreTest, WritingToOnePlayerLeavesMessagesOfOthersUnread) {
  const std::int64_t me = LocalPlayerUtils::uid();
  const auto room = [&](std::int64_t uid) { return hub().ChatManager->GetPrivateRoomName({uid, me}); };
  const auto conversation = [&](std::int64_t uid) {
    return store().GetState()->Find(ModeType::PRIVATE)->Find(room(uid));
  };
  for (const std::int64_t uid : {4, 5}) hub().ChatManager->CreatePrivateChannel({uid, me}, {});
  ASSERT_TRUE(Until([&] { return conversation(4) && conversation(5) && hub().ChatManager->AllRoomsReady(); }));
  Settle();
  Dispatcher::Dispatch(SelectModeAction{ModeType::PRIVATE});
  // Leaves conversation 4 chosen in the private mode while the continent mode is open. Going back
  // to the private mode alone would therefore open it and mark its message as read.
  Dispatcher::Dispatch(SelectChannelAction{room(4)});
  Dispatcher::Dispatch(SelectModeAction{ModeType::CONTINENT});
  backend.AddTime(60);
  backend.Transact(
      [&](standins::Call& call) { call.Get<standins::ChatRooms>().PostMessage(call, 4, room(4), "Are you there?"); });
  ASSERT_TRUE(Until([&] { return conversation(4)->NewMessageCount == 1; }));
  Hux::Time::SetNow(static_cast<int>(backend.Now()));
  PromptUtils::StartPrivateChat(5);
  ASSERT_TRUE(Until([&] { return Current() == conversation(5); }));
  // Lets pending updates run, so that a late one can't clear the count unnoticed after the check.
  Settle();
  EXPECT_EQ(conversation(4)->NewMessageCount, 1);
  Dispatcher::Dispatch(SelectChannelAction{});  // the store outlives this test
}

TEST_F(ChatStoreTest, ManyNewRoomsRebuildTheChannelsOnce) {
  Dispatcher::Dispatch(SelectModeAction{ModeType::CONTINENT});
  // The open mode and the profile differ on purpose: the rebuild has to follow the profile, so the
  // test can tell which of them it used.
  PlayerProfileManager::SetMiniChatState(ModeType::ALLIANCE);  // the default for players who never chose
  int changes = 0;
  // Kept in a variable, because the same action has to be removed again below. It refers to a
  // local counter, which the store would otherwise outlive.
  const engine::Action<> count = [&] { ++changes; };
  store().onChanged += count;
  for (int i = 0; i < 30; ++i) GameChatListener::onJoin("room");
  // Several frames, so that a second rebuild would have time to show up in the count.
  game.RunFrames(3);
  store().onChanged -= count;
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(store().GetState()->CurrentMode->ID, ModeType::ALLIANCE) << "the mode of the player's profile must open";
}

TEST_F(ChatStoreTest, ChannelChosenBeforeARebuildStaysOpen) {
  // Marks the modes as stale. Selecting a mode then rebuilds them at once and resets the mark, so
  // the rebuild scheduled for the next frame does nothing and the channel chosen afterwards stays.
  GameChatListener::onJoin("room");
  Dispatcher::Dispatch(SelectModeAction{ModeType::CONTINENT});
  Dispatcher::Dispatch(SelectChannelAction{"CONTINENT_GENERAL"});
  game.RunFrames(3);
  EXPECT_EQ(Current()->ID, "CONTINENT_GENERAL");
}

}  // namespace
