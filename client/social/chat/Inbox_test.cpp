/*
 * Tests the inbox and the player's titles against a local backend. Messages come in three ways:
 * with the login, through the backend's mail handler in Send, or handed directly to
 * MessageManager. Since the backend answers later, the tests wait with Until before they check
 * results that depend on it. Logging in brings three mails, so messages sent by a test start at
 * index 3.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/chat/UserTitleManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/AllianceMessages.h"
#include "client/social/chat/Sources.h"
#include "standins/backend/Routes.h"

namespace {

using engine::Json;
using Hux::Zentro::BasicMessage;
using Hux::Zentro::MessageManager;
using Hux::Zentro::UserTitleManager;
using testing::ElementsAre;

struct InboxTest : LocalBackendTest {
  void SetUp() override { LogIn(); }
  static MessageManager& inbox() { return *hub().MessageManager; }
  void Send(const std::string& message) {
    // Waits until the backend sees the player's connection, then runs its mail handler as if this
    // player had called it. The message may reach the inbox only after Send has returned.
    ASSERT_TRUE(Until([&] { return backend.IsConnected(hub().LocalUserId()); }));
    const Json data = Json::Table({{"message", Hux::JSON::Parse(message)}});
    backend.Transact([&](standins::Call& call) {
      call.player = call.players.Find(hub().LocalUserId());
      call.data = data;
      standins::Routes::Find("SCRIPT mail")->handler(call);
    });
  }
};

TEST_F(InboxTest, ShowsMailAndGrantsItsGiftOnce) {
  ASSERT_EQ(inbox().Messages.size(), 3);
  EXPECT_EQ(inbox().NumUnread(), 3);
  const auto welcome = std::dynamic_pointer_cast<BasicMessage>(inbox().Messages.front());
  ASSERT_TRUE(welcome && welcome->Gift.IsValid());
  EXPECT_THAT(welcome->BodyWithSubstitution(), testing::StartsWith("We have put something"));

  std::vector<bool> answers;
  const std::int64_t coins = LocalPlayerUtils::GetInventoryCount("sc");
  welcome->ClaimGift([&](bool isGiven) { answers.push_back(isGiven); });
  EXPECT_TRUE(Until([&] { return welcome->Gift.Claimed && answers.size() == 1; }));
  // Claims the same gift again. The answer must be true at once, without another request, which is
  // why nothing waits here and only one call is expected below.
  welcome->ClaimGift([&](bool isGiven) { answers.push_back(isGiven); });
  EXPECT_THAT(answers, ElementsAre(true, true));
  EXPECT_EQ(CallsOf("/messages/claim/" + welcome->MessageID).size(), 1);
  // The count must rise by exactly 300, the amount of a single gift.
  EXPECT_TRUE(Until([&] { return LocalPlayerUtils::GetInventoryCount("sc") == coins + 300; }));
}

TEST_F(InboxTest, ReadsAndDeletesInBatchesUntilOneFails) {
  std::vector<std::string> ids;
  for (const auto& message : inbox().Messages) ids.push_back(message->MessageID);
  // With one id per request, the three mails need three calls.
  inbox().MaxReadsPerRequest = 1;
  // Starts with a text that is not empty, so that an empty answer proves that the callback ran
  // without an error.
  std::string answer = "none";
  inbox().Read(ids, [&](const std::string& error) { answer = error; });
  EXPECT_TRUE(Until([&] { return answer.empty() && inbox().NumUnread() == 0; }));
  EXPECT_EQ(CallsOf("/messages/readmulti").size(), 3);

  // Three ids in batches of two would need two requests. The first one fails, so the second must
  // not be sent and all three mails must remain.
  inbox().MaxDeletesPerRequest = 2;
  backend.AddFault(
      {.route = "/messages/deletemulti", .reply = Hux::JSON::Parse(R"({"err": "ID_NO", "result": {"fatal": false}})")});
  inbox().Delete(ids, [&](const std::string& error, const auto&) { answer = error; });
  EXPECT_TRUE(Until([&] { return !answer.empty(); }));
  EXPECT_EQ(CallsOf("/messages/deletemulti").size(), 1);
  EXPECT_EQ(inbox().Messages.size(), 3);
}

// All mails have the same time, so sorting by time alone can't settle their order. They arrive
// first as one list, then as a list with "a" followed by "b" and "c" one by one, and both ways
// must show "abc".
TEST_F(InboxTest, MailFromTheSameSecondKeepsItsOrder) {
  const auto mail = [](const char* id) {
    return Json::Table({{"mid", id}, {"mtype", "mass_basic"}, {"subject", "S"}, {"_ts", 5}});
  };
  const auto shownIds = [] {
    const SocialActivity::SystemSource mails;
    std::string ids;
    for (const auto& entry : mails.Messages()) ids += entry->systemMessage->MessageID;
    return ids;
  };
  inbox().OnData(Json::Table({{"messages", Json::List({mail("a"), mail("b"), mail("c")})}}), [](bool) {});
  EXPECT_EQ(shownIds(), "abc");
  inbox().OnData(Json::Table({{"messages", Json::List({mail("a")})}}), [](bool) {});
  for (const char* id : {"b", "c"}) inbox().Async("new_message", mail(id));
  EXPECT_EQ(shownIds(), "abc");
}

TEST_F(InboxTest, FillsInTheValuesSentWithAMessage) {
  // The placeholder {who.name} could mean the nested value "Ana" or the key "who.name" with "Bo",
  // and the nested one must win. {items.1} counts from zero and gives 5, while {items.0} is a text
  // id that must be localized.
  Send(R"({"mtype": "mass_basic", "subject": "S", "body": "{who.name} has {items.1}, {items.0}",
           "extra": {"who": {"name": "Ana"}, "who.name": "Bo", "items": ["ID_UI_OK", 5]}})");
  // A message of an unknown type must not be added, so the inbox is expected to hold the three
  // mails from the login and the one above.
  Send(R"({"mtype": "unheard_of", "subject": "S"})");
  EXPECT_TRUE(Until([] { return inbox().Messages.size() == 4; }));
  const auto& text = dynamic_cast<const BasicMessage&>(*inbox().Messages.back());
  EXPECT_EQ(text.BodyWithSubstitution(), "Ana has 5, " + Hux::Localizer::GetString("ID_UI_OK"));
}

TEST_F(InboxTest, AllianceAndSiteMessagesHaveTheirOwnTexts) {
  Send(R"({"mtype": "alliance_invite-accept", "subject": "S", "body": "{sendername} joins {alliancename}",
           "sendername": "Ana", "alliancename": "Reeds"})");
  Send(R"({"mtype": "alliance_invite", "subject": "S", "aid": 12, "body": "{who} asks", "extra": {"who": "[b]Bo"}})");
  EXPECT_TRUE(Until([] { return inbox().Messages.size() == 5; }));
  // The names are closed with "[-]" even though they open no tag, so a name can't change the style
  // of the text after it.
  EXPECT_EQ(MessageWrapper(inbox().Messages[3]).GetBody(), "Ana[-] joins Reeds[-]");
  const auto& invitation = dynamic_cast<const AllianceInviteMessage&>(*inbox().Messages[4]);
  EXPECT_EQ(invitation.BodyWithSubstitution(), "[b]Bo[-][/b] asks");
  EXPECT_EQ(invitation.GetAid(), 12);

  // These rules know only the site "ss1". Its value "0" must be shown as the text for none, and
  // the text must end with that line although "unheard" has a value too.
  const DataForTest rules{kRequiredRules, {"SSConfigs.json", R"({"ss1": {"name": "ID_UI_OK"}})"}};
  const Json sites = Hux::JSON::Parse(R"({"mid": "1", "body": "{siteName}: {allianceName}",
                                          "extra": {"ss1": "0", "unheard": "Reeds"}})");
  EXPECT_THAT(SacredSiteEndMessage(0, "", sites).BodyWithSubstitution(),
              testing::EndsWith("\nOK: " + Hux::Localizer::GetString("ID_UI_NONE")));
}

TEST_F(InboxTest, NewTitleIsAnnouncedOnce) {
  UserTitleManager& titles = *UserTitleManager::Instance();
  int news = 0;
  std::string rank;
  titles.OnNewTitle += [&] { ++news; };
  titles.OnNewRank += [&](const std::string& highest) { rank = highest; };
  ASSERT_EQ(titles.LocalTitles.size(), 1);
  const Json won = Hux::JSON::Parse(
      R"({"newTitle": {"id": "first", "title": "First", "rank": "legend"}, "newRank": true, "highestRankId": "legend"})");
  // The same title arrives twice, but only the first arrival may count as news.
  titles.Async("new-title", won);
  titles.Async("new-title", won);
  EXPECT_EQ(news, 1);
  EXPECT_EQ(rank, "legend");
  EXPECT_EQ(titles.LocalTitles.back().title(), "First");
  EXPECT_EQ(UserTitleManager::GetLocalizedTitle("nobody's"), "unknown");
}

}  // namespace
