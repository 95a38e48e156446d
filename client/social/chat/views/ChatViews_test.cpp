#include <gmock/gmock.h>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatTest.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/TranslationStore.h"
#include "client/social/chat/views/ChatPopupControllerView.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/IsTypingView.h"
#include "client/social/chat/views/MiniChatEmoji.h"
#include "client/social/chat/views/MiniChatView.h"
#include "client/social/chat/views/TranslationButtonView.h"
#include "client/ui/kit/ChatKeyboard.h"
#include "client/world/data/WorldManager.h"
#include "engine/assets/Resources.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "toolkit/text/Label.h"

namespace {

using namespace SocialActivity;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;
using testing::ElementsAre;

// Gives each test a frame to render into. The frame takes over the UI root's layer, and Touch uses
// the UI root's camera to find where an object is on the screen.
struct ChatViewsTest : ChatTest {
  void SetUp() override {
    ChatTest::SetUp();
    Frame()->SetLayer(windows->GetUiRoot()->Layer());
  }
  engine::SceneObject* Frame() { return frame_.Get(); }
  // Rendering into the same frame again replaces what the last call showed, which lets a test
  // switch channels as the real window does.
  void Show(ReactiveViewLayer::ElementPtr element) {
    ViewContext::RenderHierarchy(element, frame_);
    Settle();
  }
  // The object must exist under exactly this name, since the result of the search is used without
  // a check.
  void Touch(const char* name) {
    const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
    game.Tap(engine::Vector2(eye->WorldToScreen(Hux::Util::GetObjectExactMatch(frame_, name)->Position())));
    Settle();
  }

  const engine::Ref<engine::SceneObject> frame_ = engine::SceneObject::Create("Frame", windows->GetUiRoot());
};

TEST_F(ChatViewsTest, TextBeingTypedSurvivesAReconnect) {
  Show(ChatInputBar(Current()));
  Touch("TextBG");
  ASSERT_EQ(ChatKeyboard::status(), ChatKeyboard::Status::Visible);
  game.Type("Who has ");
  // Holding the old channel keeps its address from being reused, so the comparison after the
  // rebuild really tells two objects apart.
  const auto before = Current();
  // Rebuilding the channels is the part of a reconnect that matters here: the new channel has the
  // same ID but is another object, and the draft must reach it.
  Store::Instance().CreateModesAndChannels();
  Dispatcher::Dispatch(SelectChannelAction{before->ID});
  ASSERT_NE(Current(), before);
  Show(ChatInputBar(Current()));
  EXPECT_EQ(ChatKeyboard::status(), ChatKeyboard::Status::Visible);
  game.Type("wood?");
  game.Tap(engine::Key::Return);
  ASSERT_TRUE(Until([] { return !Current()->Messages.empty(); }));
  // The first half was typed before the rebuild and the second half after it, so the full sentence
  // proves that nothing was lost.
  EXPECT_EQ(Current()->Messages.back()->chatItem->text, "Who has wood?");
  EXPECT_EQ(Current()->TextInputAccepter->SavedInput(), "");
}

TEST_F(ChatViewsTest, UnsentTextStaysADraftOfItsChannel) {
  Show(ChatInputBar(Current()));
  Touch("TextBG");
  game.Type("later");
  // Kept so that the draft can be read after another channel has become the current one.
  const auto faction = Current();
  Dispatcher::Dispatch(SelectChannelAction{"CONTINENT_GENERAL"});
  Show(ChatInputBar(Current()));
  EXPECT_NE(ChatKeyboard::status(), ChatKeyboard::Status::Visible);
  EXPECT_EQ(faction->TextInputAccepter->SavedInput(), "later");
  EXPECT_EQ(Current()->TextInputAccepter->SavedInput(), "");
}

TEST_F(ChatViewsTest, PastedTextIsCutToTheLengthOfAMessage) {
  Show(ChatInputBar(Current()));
  Touch("TextBG");
  // Of the 600 characters, 100 must be dropped.
  game.Type(std::string(600, 'a'));
  EXPECT_EQ(ChatKeyboard::text().size(), 500u);
}

TEST_F(ChatViewsTest, ShoutingEndsWithAChangeOfChannel) {
  Dispatcher::Dispatch(SelectChannelAction{"CONTINENT_GENERAL"});
  Show(ChatInputBar(Current()));
  // Shouting is turned on in the general channel only. The message typed later must still arrive
  // in the faction channel.
  Touch("ShoutButton");
  Dispatcher::Dispatch(SelectChannelAction{"CONTINENT_FACTION"});
  Show(ChatInputBar(Current()));
  Touch("TextBG");
  game.Type("Psst!");
  game.Tap(engine::Key::Return);
  EXPECT_TRUE(Until([] { return !Current()->Messages.empty(); }));
}

TEST_F(ChatViewsTest, ShowsBrieflyWhoIsTypingAndNotifiesTheOthers) {
  ASSERT_TRUE(Until([] { return BalanceDataFacade::Instance().IsReady(); }));
  ChannelConfig config;
  config.sendIsTypingUpdates = true;
  // Participants are keyed by uid: 4 is another player, and the second key is the local player.
  // The doubled braces are fmt's way to write single ones.
  config.participants =
      Hux::JSON::Parse(fmt::format(R"({{"4": {{"name": "Ana"}}, "{}": {{"name": "Bo"}}}})", LocalPlayerUtils::uid()));
  const auto channel = std::make_shared<Channel>("room", "", std::vector<Channel::SourcePtr>(), config);
  Show(ViewContext::Element<IsTypingView>("Typing", "UI/SharedComponents/Chat/MessageText", {.channel = channel},
                                          ViewContext::Flags::LoadPrefabSync));
  // The label is invisible until someone types, so the search includes inactive objects.
  const auto* label = Frame()->GetInChildren<toolkit::Label>(engine::Inactive::Included);
  EXPECT_EQ(label->Alpha(), 0);
  hub().ChatManager->OnIsTyping(4, "room");
  EXPECT_THAT(label->Text(), testing::HasSubstr("Ana"));
  EXPECT_EQ(label->Alpha(), 1);
  // A frame lasts 0.1 seconds here. Half the alpha with half a second left fits a fade during the
  // last second, and ten more frames go past the end.
  game.RunFrames(25);  // 2.5 of 3 seconds
  EXPECT_NEAR(label->Alpha(), 0.5, 0.1);
  game.RunFrames(10);
  EXPECT_EQ(label->Alpha(), 0);

  const auto notified = [this] { return CallsOf("/chat_nox/broadcast_is_typing"); };
  EXPECT_TRUE(notified().empty());
  // Opening the keyboard is enough to count as typing; no text is needed.
  ChatKeyboard::Open("");
  ASSERT_TRUE(Until([&] { return !notified().empty(); }));
  EXPECT_EQ(Hux::Dot::Long("targetUids.0", notified()[0]), 4);
  EXPECT_EQ(notified()[0]["targetUids"].Size(), 1u) << "the player must not be notified";
  ChatKeyboard::Hide();
}

TEST_F(ChatViewsTest, RowHeightFitsItsText) {
  const auto height = [](const std::string& text) {
    const auto item = std::make_shared<Hux::Zentro::ChatItem>();
    // Both texts are set, so the result doesn't depend on which of them the row measures.
    item->text = item->filtered = text;
    const Message message(item, /*isActionable=*/false);
    return ChatRow::For(message)->HeightOf(message);
  };
  const float one = height("Hello");
  EXPECT_NEAR(one, 80, 2);
  EXPECT_GT(height(std::string(100, 'w') + " " + std::string(100, 'w')), one + 20);
  // The height of a line depends on the font, so the test compares two steps instead: the third
  // line must add as much as the fourth.
  EXPECT_EQ(height("one\ntwo\nthree") - height("one\ntwo"),
            height("one\ntwo\nthree\nfour") - height("one\ntwo\nthree"));
}

TEST_F(ChatViewsTest, BubblesAreAsWideAsTheirTextNeeds) {
  for (const auto language : {Hux::Language::English, Hux::Language::Arabic}) {
    Hux::Localizer::SetCurrentLanguage(language);
    auto* message = engine::resources::LoadTemplate("UI/SharedComponents/Chat/MessageText")->Instantiate(Frame());
    auto* label = message->Get<toolkit::Label>();
    for (const char* text : {"abc {0} {0} {0} {0} {0} {0} {0} {0} abc abc", "السلام عليكم", "قرية صغيرة"}) {
      // The measured width is cut to whole units before use. Even then the label must not wrap,
      // which would show as a line break in its processed text.
      label->SetDimensions(static_cast<int>(ChatUtils::CalcTextSize(text).x), label->Height());
      label->SetText(text);
      EXPECT_EQ(label->ProcessedText().find('\n'), std::string::npos) << text;
    }
  }
  // The language is global, so it is set back for the tests that follow.
  Hux::Localizer::SetCurrentLanguage(Hux::Language::English);
}

TEST_F(ChatViewsTest, RowsHaveRoomForAllLinesInArabic) {
  Hux::Localizer::SetCurrentLanguage(Hux::Language::Arabic);
  auto* label = engine::resources::LoadTemplate("UI/SharedComponents/Chat/MessageText")
                    ->Instantiate(Frame())
                    ->Get<toolkit::Label>();
  // The link is 120 characters long and has no spaces, so there is no natural place to wrap it. It
  // is combined with Arabic text before it, after it and on a line of its own.
  const std::string link = "https://example.com/" + std::string(100, 'w');
  for (const std::string& text : {"انظر " + link, link + " [b]انظر[/b]", "السلام عليكم\n" + link}) {
    const engine::Vector2 size = ChatUtils::CalcTextSize(text);
    label->SetDimensions(static_cast<int>(size.x), label->Height());
    label->SetText(text);
    // A row is only as high as the measured size allows, so that size has to agree with what the
    // label prints.
    EXPECT_NEAR(label->PrintedSize().y, size.y, 2) << text;
  }
  Hux::Localizer::SetCurrentLanguage(Hux::Language::English);
}

TEST_F(ChatViewsTest, RallyIsOverOnceItsLeaderIsAtHome) {
  hub().GetManager<WorldManager>()->SetPrimaryContinentContext(context);
  const auto item = std::make_shared<Hux::Zentro::ChatItem>();
  // The event lies in the past, so the army may have come home in the meantime.
  item->ts = Hux::Time::Now() - 600;
  item->attributes = Hux::JSON::Parse(R"({"type": "allianceEvent", "eventType": "alliance-rallyStarted",
                                          "data": {"senderEntityId": "army", "groupId": "rally"}})");
  MessageViewProperties row;
  row.message = std::make_shared<Message>(item, false);
  Show(ChatRow::For(*row.message)->make("Row", row));
  const auto* state = Hux::Util::FindComponent<toolkit::Label>(frame_, "MessageStateLabel");
  EXPECT_TRUE(Until([&] { return state->Text() == "Over"; }));
  // At 0.1 seconds a frame this is 20 seconds, long enough for a repeated request to show up in
  // the calls.
  game.RunFrames(200);
  EXPECT_EQ(CallsOf("/world/entitiesById/c1").size(), 1u) << "the army must not be requested again";
}

TEST_F(ChatViewsTest, TranslationReplacesTextCharacterByCharacter) {
  std::vector<std::string> texts;
  Show(ViewContext::Element<TranslationButtonView>(
      "Button", {.originalText = "Beweise es!",
                 .preferredLang = "en",
                 .updateText = [&](const std::string& text) { texts.push_back(text); },
                 .animate = true}));
  Touch("RequestTranslate");
  ASSERT_TRUE(Until([&] { return !texts.empty() && texts.back() == "Prove it!"; }));
  EXPECT_EQ(texts[0], "Peweise es!");
  // Entry i holds the first i + 1 characters of the translation and then the rest of the original.
  // Entry 6 is therefore "Prove i" followed by " es!".
  EXPECT_EQ(texts[6], "Prove i es!");
  // One update more than the 11 characters of the original, which is longer than the translation.
  EXPECT_EQ(texts.size(), 12u);
}

TEST_F(ChatViewsTest, TextWithoutATranslationIsRequestedOnlyOnce) {
  std::int64_t other = 0;
  // The messages must come from another player, because translation is chosen by sender.
  backend.Transact([&](standins::Call& call) { other = standins::Uid(call.players.Create("another device", "d")); });
  const auto sendMessage = [&](const char* text) {
    backend.Transact([&](standins::Call& call) {
      call.Get<standins::ChatRooms>().PostMessage(call, other, LocalPlayerUtils::Faction() + "--1", text);
    });
  };
  const auto requested = [&] {
    std::vector<std::string> texts;
    for (const engine::Json& call : CallsOf("/translation/translate")) texts.emplace_back(call["text"].Text());
    return texts;
  };
  ChatPersistanceUtils::Instance().AlwaysTranslateForUid(other);
  backend.AddTime(60);  // only messages after this choice are translated
  sendMessage("Wer hat Holz?");
  ASSERT_TRUE(Until([] { return TranslationStore::Instance().HasNoTranslation("Wer hat Holz?"); }));
  // A second message gives the chat a reason to look at its messages again. The first text must
  // not be requested once more, which the exact list of requests checks.
  sendMessage("Oder Stein?");
  ASSERT_TRUE(Until([] { return TranslationStore::Instance().HasNoTranslation("Oder Stein?"); }));
  EXPECT_THAT(requested(), ElementsAre("Wer hat Holz?", "Oder Stein?"));
  // The choice lives in a singleton that outlasts the test, so it is dropped here.
  ChatPersistanceUtils::Instance().FlushTranslateForUid();
}

TEST_F(ChatViewsTest, MailCanBeOpenedAndClaimedOnce) {
  Dispatcher::Dispatch(SelectChannelAction{"CONTINENT_SYSTEM"});
  ASSERT_EQ(Current()->Messages.size(), 3u);
  const auto welcome = Current()->Messages.back();
  MessageViewProperties row;
  row.message = welcome;
  Show(ChatRow::For(*welcome)->make("Row", row));
  Touch("MessageBodyBkg");
  // Tapping the mail makes it the override of its channel, so the channel's content is now the
  // opened mail.
  ASSERT_EQ(Current()->Config.overrideId, welcome->ID());
  EXPECT_EQ(Current()->GetUnreadMessageCount(), 3);  // unread until its gift is claimed

  ASSERT_TRUE(Current()->Config.channelOverride);
  Show(Current()->Config.channelOverride());
  // Read before the tap, so that only the 300 coins of the gift are counted.
  const std::int64_t coins = LocalPlayerUtils::GetInventoryCount("sc");
  Touch("CTAContainer");
  ASSERT_TRUE(Until([&] { return LocalPlayerUtils::GetInventoryCount("sc") == coins + 300; }));
  // The gift has been received by now, so another tap must not send a second claim.
  Touch("CTAContainer");
  EXPECT_EQ(CallsOf("/messages/claim/" + welcome->ID()).size(), 1u);
  EXPECT_EQ(Current()->GetUnreadMessageCount(), 2);

  Touch("RightArrow");
  // The welcome mail is the last of the three, so the arrow wraps round to the first. Opening that
  // one is enough to mark it as read, which takes the count from 2 to 1.
  EXPECT_EQ(Current()->Config.overrideId, Current()->Messages.front()->ID());
  EXPECT_TRUE(Until([&] { return Current()->GetUnreadMessageCount() == 1; }));
}

TEST_F(ChatViewsTest, DonationCanBeRepeatedAfterARefusal) {
  constexpr std::int64_t kNeighbour = 9;
  const std::int64_t me = LocalPlayerUtils::uid();
  const auto& requests = hub().GetManager<Hux::Zentro::InvitesManager>()->requests();
  // Puts the player into an alliance and lets a neighbour ask for an item there, which arrives at
  // the client as an invite.
  backend.Transact([&](standins::Call& call) {
    call.data = engine::Json::Table({{"uid", me}, {"tag", "REED"}});
    standins::Routes::Find("SCRIPT alliance")->handler(call);
    call.data = engine::Json::Table({{"uid", kNeighbour}, {"does", "need"}});
    standins::Routes::Find("SCRIPT people")->handler(call);
  });
  ASSERT_TRUE(Until([&] { return !requests.empty(); }));
  const std::string item = Hux::Dot::String("data.id", requests[0]->data);
  // The client is told that it owns three of the item while the backend's state is set to none.
  // The button therefore sends the donation, and the backend refuses it.
  backend.Push(engine::Json::Table({{"component", "InventoryManager"},
                                    {"message", "update"},
                                    {"payload", engine::Json::Table({{"item", item}, {"quantity", 3}})}}),
               me);
  ASSERT_TRUE(Until([&] { return LocalPlayerUtils::GetInventoryCount(item) == 3; }));
  backend.SetState(me, "account.inventory." + item, 0);

  MessageViewProperties props;
  props.message = std::make_shared<Message>(requests[0], true);
  Show(ChatRow::For(*props.message)->make("row", props));
  for (std::size_t times = 1; times <= 2; ++times) {
    Touch("DonateButton");
    EXPECT_TRUE(Until([&] { return CallsOf("/invites/accept").size() == times; }));
    // Gives the refusal time to arrive. The row counts donations without a response, and one that
    // stayed in the count could block the second tap.
    game.RunFrames(30);
  }
}

// Opens and closes the whole chat three times. An open chat may allocate in at most 6 of 600 idle
// frames, and closing it must remove its objects.
TEST_F(ChatViewsTest, IdleChatAllocatesLittleAndLeavesNoObjects) {
  const auto count = [] { return engine::World::Instance().AllObjects().size(); };
  std::size_t left = 0;
  for (int i = 0; i < 3; ++i) {
    Show(ViewContext::Element<ChatPopupControllerView>("Chat", "UI/SharedComponents/Chat/ChatPopupWidget", {},
                                                       ViewContext::Flags::LoadPrefabSync));
    ASSERT_TRUE(StopsAllocating());
    int busy = 0;
    for (int frame = 0; frame < 600; ++frame) {
      busy += engine::CountAllocations([] { engine::World::Instance().Update(); }) > 0;
    }
    EXPECT_LE(busy, 6);  // relative timestamps change now and then
    Show(ViewContext::Group("Nothing"));
    // Counted after the second round, so that objects which the first round creates once and keeps
    // don't look like a leak. The third round must end with the same number.
    if (i == 1) left = count();
  }
  EXPECT_EQ(count(), left);
}

TEST_F(ChatViewsTest, SpinnerOfALostConnectionHasNoArrowToNewMessages) {
  const auto has = [&](const char* name) { return Hux::Util::GetObjectExactMatch(frame_, name) != nullptr; };
  // Failing token requests keep the dropped connection from coming back at once, which leaves time
  // to see the spinner.
  backend.AddFault({.route = "/chat/token", .times = 5, .status = 500});
  backend.DropSockets();
  ASSERT_TRUE(Until([] { return !hub().ChatManager->AllRoomsReady(); }));
  // An unread message makes the store ask for the separator when the channel is selected. Without
  // it the button would be missing anyway and the test would prove nothing.
  Store::Instance().GetState()->CurrentMode->Find("CONTINENT_GENERAL")->NewMessageCount = 1;
  Dispatcher::Dispatch(SelectChannelAction{"CONTINENT_GENERAL"});
  ASSERT_TRUE(Store::Instance().GetState()->ShouldShowNewMessageSeperator);
  Show(ViewContext::Element<ChatPopupControllerView>("Chat", "UI/SharedComponents/Chat/ChatPopupWidget", {},
                                                     ViewContext::Flags::LoadPrefabSync));
  // Waits for the spinner first, so that the missing button can't be explained by a view that
  // isn't rendered yet.
  EXPECT_TRUE(Until([&] { return has("ChatDisconnected"); }));
  Settle();
  EXPECT_FALSE(has("NewMessageButton"));
}

TEST_F(ChatViewsTest, MiniChatShowsTheNewestMessagesAndSwitchesOnASwipe) {
  std::string room = "general--1";
  const auto sendMessage = [&](const std::string& text, const engine::Json& attributes = engine::Json::Table()) {
    // The room is captured by reference: once it is changed below, the same helper posts to the
    // alliance.
    backend.Transact([&](standins::Call& call) {
      call.Get<standins::ChatRooms>().PostMessage(call, 4, room, text, attributes.DeepCopy());
    });
  };
  const auto shows = [&](const char* label, std::string_view text) {
    return Until([&] {
      return Hux::Util::GetObjectExactMatch(frame_, "ContinentMessageWidget")
                 ->Find(label)
                 ->Get<toolkit::Label>()
                 ->Text() == text;
    });
  };
  Show(ViewContext::Element<MiniChatView>("MiniChat", "UI/SharedComponents/Chat/MiniChat"));
  sendMessage("one");
  sendMessage("two");
  // The newest message is in the lower label and the one before it in the upper.
  EXPECT_TRUE(shows("LMessageLabel", "two"));
  EXPECT_TRUE(shows("UMessageLabel", "one"));

  // Emojis fly out of the mini chat only if they were sent to the alliance.
  backend.Transact([&](standins::Call& call) {
    const std::int64_t reeds = standins::FindAllianceIdByTag(call, "REED");
    standins::SetMembership(call, 1001, reeds);
    room = std::to_string(reeds) + "--1";
  });
  // The swipe needs the alliance's room to exist and the rooms to be ready after the change of
  // membership.
  ASSERT_TRUE(Until([&] { return ChatUtils::GetAllianceChatRoom(20000000001) && hub().ChatManager->AllRoomsReady(); }));
  game.RunFrames(3);
  const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
  const engine::Vector2 center(eye->WorldToScreen(Hux::Util::GetObjectExactMatch(frame_, "DragZone")->Position()));
  const auto mode = [] { return Store::Instance().GetState()->MiniChatMode->ID; };
  // Dragging to the left leads to the alliance, and the drag to the right at the end leads back to
  // the continent.
  game.Drag(center, center - engine::Vector2(100, 0));
  EXPECT_EQ(mode(), ModeType::ALLIANCE);
  std::vector<MiniChatEmoji*> flying;
  // This emoji attribute is an address instead of a name. The count of one further down shows that
  // only the second message makes an emoji fly.
  sendMessage("an address", engine::Json::Table({{"emoji", "http://example.com/picture.png"}}));
  sendMessage("ID_EMOJI_EMOJI_TEA", engine::Json::Table({{"emoji", "emoji_tea"}}));
  EXPECT_TRUE(Until([&] {
    Frame()->GetAllInChildren(flying);
    return !flying.empty();
  }));
  EXPECT_EQ(flying.at(0)->Owner().Find("Icon")->Layer(), Frame()->Layer());
  // Rebuilds the channels during the flight. The emoji must neither vanish nor be launched a
  // second time for the same message.
  Store::Instance().CreateModesAndChannels();
  game.RunFrames(3);
  Frame()->GetAllInChildren(flying);
  EXPECT_EQ(flying.size(), 1u);
  // Four more seconds are enough for the flight to end and the object to be removed.
  game.RunFrames(40);
  Frame()->GetAllInChildren(flying);
  EXPECT_TRUE(flying.empty());
  game.Drag(center, center + engine::Vector2(100, 0));
  EXPECT_EQ(mode(), ModeType::CONTINENT);
}

}  // namespace
