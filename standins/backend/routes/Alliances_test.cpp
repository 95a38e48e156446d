#include "standins/backend/routes/Alliances.h"

#include <gmock/gmock.h>

#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/chat/ChatTexts.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

constexpr std::int64_t kReed = 20'000'000'001, kHush = kReed + 1, kMoon = kReed + 2, kRust = kReed + 3;

// Two players who have come far enough for an alliance, each with a session.
struct AlliancesTest : RoutesTest {
  AlliancesTest() : RoutesTest("city") {
    backend.Transact([&](Call& call) {
      call.player = call.players.Create("device", "other");
      other = call.Uid();
      Routes::Find("GET /world/data")->handler(call);
      for (const std::int64_t each : {uid, other}) call.players.BeginSession(call.players.Find(each));
    });
  }
  // Returns the reply to a request, or the reason for its refusal.
  Json RequestAs(std::int64_t who, const std::string& route, const std::string& data = "") {
    Json result;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(who);
      call.data = Hux::JSON::Parse("{" + data + "}");
      Routes::Find(route)->handler(call);
      result = call.error.IsNull() ? call.result.DeepCopy() : call.error;
    });
    return result;
  }
  void FoundAlliance() {
    const Json reply =
        RequestAs(uid, "POST /alliances/create",
                  R"("name": "Dry Feet", "tag": "DRY", "pubType": "p", "data": {"badge": 7, "numFreeEdits": 99})");
    ASSERT_EQ(reply["alliance"]["tag"].Text(), "DRY") << reply.ToText();
    EXPECT_TRUE(reply["alliance"]["res"].Has("xp")) << "the client ignores changes of resources that it does not know";
    ownAid = reply["alliance"]["uid"].Integer();
  }
  std::vector<std::int64_t> Members(std::int64_t aid) {
    std::vector<std::int64_t> members;
    backend.Transact([&](Call& call) { members = MembersOf(call, aid); });
    return members;
  }
  // Returns the names of all messages pushed since the last call, such as "join update".
  std::string TakePushes(std::int64_t who) {
    std::string messages;
    backend.Transact([&](Call& call) {
      for (const Json& push : call.players.Pushes(who)) {
        messages += (messages.empty() ? "" : " ") + std::string(push["message"].Text());
        call.players.Acknowledge(who, push["id"].Text());
      }
    });
    return messages;
  }
  // Returns the data for a reply to all requests and invitations that the player has received.
  std::string Answering(const std::string& list = "invites") {
    return "\"invites\": " + RequestAs(uid, "POST /invites/refresh")[list].ToText();
  }

  std::int64_t other = 0, ownAid = 0;
};

TEST_F(AlliancesTest, FullInboxKeepsUnclaimedGifts) {
  backend.Transact([&](Call& call) {
    SendMail(call, other, Json::Table({{"subject", "first"}, {"gift", Json::List({"inv:sc:10"})}}));
    for (int i = 0; i < 300; ++i) SendMail(call, other, Json::Table({{"subject", "again"}}));
    const Json inbox = call.players.Find(other)["inbox"];
    const auto isFirst = [](const Json::Member& message) { return message.value["subject"].Text() == "first"; };
    EXPECT_EQ(inbox.Size(), 200u);
    EXPECT_TRUE(std::ranges::any_of(inbox.Members(), isFirst)) << "mail with an unclaimed gift must not be deleted";
  });
}

// Every invitation and request sends mail, which must be deleted when the invitation or request ends.
TEST_F(AlliancesTest, InvitationsCannotFloodAnInbox) {
  FoundAlliance();
  const std::size_t before = backend.State(other)["inbox"].ToText().size();
  for (int i = 0; i < 3; ++i) {
    RequestAs(uid, "POST /alliances/invite", fmt::format(R"("target": {})", other));
    EXPECT_NE(backend.State(other)["inbox"].ToText().size(), before);
    const Json sentInvite = RequestAs(uid, "POST /invites/refresh")["sentInvites"][0];
    RequestAs(uid, "POST /invites/remove-invite", fmt::format(R"("inviteId": {})", sentInvite["_id"].ToText()));
  }
  const auto count = [&](std::int64_t who) {  // returns the number of mails about invitations and requests
    const Json inbox = backend.State(who)["inbox"];
    return std::ranges::count_if(inbox.Members(),
                                 [](const Json::Member& message) { return message.value.Has("invite"); });
  };
  EXPECT_EQ(count(other), 0);
  for (int i = 0; i < 3; ++i) {
    RequestAs(other, "POST /alliances/request-join", fmt::format(R"("aid": "{}")", ownAid));
    EXPECT_EQ(count(uid), 1);
    RequestAs(other, "POST /alliances/create", R"("name": "Wet Feet", "tag": "WET")");  // ends the request
    RequestAs(other, "POST /alliances/leave");
  }
  EXPECT_EQ(count(uid), 0);
}

TEST_F(AlliancesTest, SharingCannotFloodTheChat) {
  FoundAlliance();
  const auto shareBattle = [&] {
    return RequestAs(uid, "POST /world/allianceShareCombat", R"("blob": "b", "cd": "", "v": "1")");
  };
  for (int i = 0; i < 40; ++i) shareBattle();
  EXPECT_EQ(shareBattle().Text(), "ID_CHAT_ERR_FAST");
}

TEST_F(AlliancesTest, RanksDecideWhoAcceptsPromotesAndKicks) {
  FoundAlliance();
  backend.AddTime(60);
  EXPECT_EQ(RequestAs(uid, "POST /invites/refresh")["invites"].Size(), 1u);
  backend.AddTime(31);
  const Json asking = RequestAs(uid, "POST /invites/refresh")["invites"];
  ASSERT_EQ(asking.Size(), 2u);
  EXPECT_EQ(RequestAs(uid, "POST /invites/accept", Answering())["remove"].Size(), 2u);
  const std::int64_t first = asking[0]["s_uid"].Integer();
  const std::int64_t second = asking[1]["s_uid"].Integer();
  EXPECT_THAT(Members(ownAid), ElementsAre(uid, first, second));

  const std::string target = fmt::format("\"targetUid\": \"{}\"", first);
  EXPECT_EQ(RequestAs(uid, "POST /alliances/promote", target + R"(, "rank": "leader")").Text(), "no_right");
  EXPECT_EQ(RequestAs(uid, "POST /alliances/promote", target + R"(, "rank": "officer")")["rank"].Text(), "officer");
  EXPECT_EQ(RequestAs(uid, "POST /alliances/assignOwner", target).Text(), "declined")
      << "a computer player must not lead, because they never hand over";
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY", "rank": "officer")", other));
  const std::string heir = fmt::format("\"targetUid\": \"{}\"", other);
  EXPECT_EQ(RequestAs(uid, "POST /alliances/assignOwner", heir)["updatedUser"]["rank"].Text(), "officer");
  EXPECT_EQ(RequestAs(uid, "POST /alliances/kick", heir).Text(), "no_right");  // the heir leads now
  EXPECT_EQ(RequestAs(uid, "POST /alliances/kick", fmt::format("\"targetUid\": \"{}\"", second)), Json::Table());
  EXPECT_THAT(Members(ownAid), ElementsAre(uid, first, other));
  EXPECT_EQ(RequestAs(second, "POST /alliances/request-join", fmt::format("\"aid\": \"{}\"", ownAid)).Text(), "banned");
}

TEST_F(AlliancesTest, PlayersTakeOverFromALeaderBeforeComputerPlayers) {
  FoundAlliance();
  backend.AddTime(21);
  RequestAs(uid, "POST /invites/accept", Answering());
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY", "rank": "recruit")", other));
  ASSERT_EQ(Members(ownAid).size(), 3u);
  RequestAs(uid, "POST /alliances/leave");
  const auto leader = [&] {
    std::int64_t leaderUid = 0;
    backend.Transact([&](Call& call) { leaderUid = LeaderOf(call, FindAlliance(call, ownAid)); });
    return leaderUid;
  };
  EXPECT_EQ(leader(), other);
  RequestAs(other, "POST /alliances/leave");
  EXPECT_FALSE(IsHumanPlayer(leader()));
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY", "rank": "recruit")", uid));
  EXPECT_EQ(leader(), uid);
}

TEST_F(AlliancesTest, MembersOfOtherAlliancesAskToJoinIfNobodyElseIsLeft) {
  backend.Transact([&](Call& call) {
    for (const ComputerPlayer& each : call.Get<ComputerPlayers>().all) {
      if (each.faction == "Tehlani" && AllianceOf(call, each.uid).IsNull()) SetMembership(call, each.uid, kMoon);
    }
  });
  FoundAlliance();
  backend.AddTime(30);
  EXPECT_EQ(RequestAs(uid, "POST /invites/refresh")["invites"].Size(), 1u);
}

TEST_F(AlliancesTest, DeclinedPlayersDoNotAskAgainSoon) {
  FoundAlliance();
  backend.AddTime(30);
  const Json declined = RequestAs(uid, "POST /invites/refresh")["invites"];
  ASSERT_EQ(declined.Size(), 1u);
  RequestAs(uid, "POST /invites/reject", Answering());
  backend.AddTime(70);
  const Json asking = RequestAs(uid, "POST /invites/refresh")["invites"];
  ASSERT_EQ(asking.Size(), 1u);
  EXPECT_NE(asking[0]["s_uid"], declined[0]["s_uid"]);
}

TEST_F(AlliancesTest, MembersOfAnotherAllianceAreLetInAtTheirRequest) {
  FoundAlliance();
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED")", other));
  RequestAs(other, "POST /alliances/request-join", fmt::format(R"("aid": "{}")", ownAid));
  RequestAs(uid, "POST /invites/accept", Answering());
  EXPECT_THAT(Members(ownAid), ElementsAre(uid, other));
}

TEST_F(AlliancesTest, OnlyInvitedPlayersNeedNoRenown) {
  FoundAlliance();
  const std::string aid = fmt::format(R"("aid": "{}")", ownAid);
  RequestAs(uid, "POST /alliances/update", aid + R"(, "joinReqs": [{"path": "gamestats.pcs", "val": 1000000}])");
  EXPECT_EQ(RequestAs(other, "POST /alliances/request-join", aid).Text(), "low_score");
  RequestAs(uid, "POST /alliances/invite", fmt::format(R"("target": "{}")", other));
  RequestAs(other, "POST /alliances/join", aid);
  EXPECT_THAT(Members(ownAid), ElementsAre(uid, other));
}

TEST_F(AlliancesTest, RequestsEndOnceTheirSenderCannotJoin) {
  const auto requestToJoin = [&](std::int64_t aid) {
    RequestAs(other, "POST /alliances/request-join", fmt::format(R"("aid": "{}")", aid));
  };
  const auto countRequests = [&] { return RequestAs(other, "POST /invites/refresh")["sentInvites"].Size(); };
  backend.SetState(other, "account.levelrewards.xp.last_awarded_level", 30);  // enough renown for this alliance
  requestToJoin(kHush);
  EXPECT_EQ(countRequests(), 1u);
  backend.SetState(other, "user.faction", "Kovant");
  backend.AddTime(20);  // until its leader, a computer player, has answered
  EXPECT_EQ(countRequests(), 0u);
  backend.SetState(other, "user.faction", "Tehlani");

  FoundAlliance();
  requestToJoin(ownAid);
  RequestAs(other, "POST /account/deactivateUid");
  RequestAs(uid, "POST /invites/accept", Answering());
  EXPECT_THAT(Members(ownAid), ElementsAre(uid));
  EXPECT_EQ(RequestAs(uid, "POST /alliances/invite", fmt::format(R"("target": {})", other)).Text(), "no_member");
}

TEST_F(AlliancesTest, NewMemberIsGreetedByAnotherOne) {
  RequestAs(uid, "POST /alliances/join", fmt::format("\"aid\": \"{}\"", kReed));
  backend.AddTime(10);
  backend.Transact([&](Call& call) {
    const Json said = ChatRooms::MessagesIn(call, fmt::format("{}{}", kReed, ChatRooms::kPostfix)).back();
    const ComputerPlayer* speaker = call.Get<ComputerPlayers>().Find(said["uid"].Integer());
    ASSERT_NE(speaker, nullptr) << said.ToText();
    EXPECT_EQ(speaker->alliance, "REED");
    EXPECT_EQ(said["attributes"]["pp"].Text(), speaker->picture);
  });
}

TEST_F(AlliancesTest, ComputerPlayersDoNotRepeatVisibleLinesInAnyLanguage) {
  const std::string room = fmt::format("general{}", ChatRooms::kPostfix);
  for (int said = 0; said < 20; ++said) {
    backend.SetState(uid, "lang", said % 2 == 0 ? "zh-Hans" : "de");
    backend.Transact([&](Call& call) { ScheduleAnswer(call, uid, room); });
    backend.AddTime(10);
  }
  backend.Transact([&](Call& call) {
    std::set<std::string> lines;
    for (const Json& item : ChatRooms::MessagesIn(call, room)) {
      lines.insert(call.Get<ChatTexts>().Translate(item["text"].Text(), "en"));
    }
    EXPECT_EQ(lines.size(), 20u);
    EXPECT_FALSE(lines.contains(""));
  });
}

TEST_F(AlliancesTest, LastMemberLeavesNoDataAndGetsNoNewTokens) {
  FoundAlliance();
  const auto tokens = [&] { return Dot::Integer("alliance.res.avec.v", RequestAs(uid, "POST /alliances/refresh")); };
  EXPECT_EQ(tokens(), 100);
  RequestAs(uid, "SCRIPT ave", R"("do": "start")");
  const auto count = [&] {
    std::size_t count = 0;
    backend.Transact([&](Call& call) {
      for (const char* family : {"alliance", "chat", "ave", "marks"}) {
        count += call.state.Names(fmt::format("{}-{}", family, ownAid)).size();
      }
      count += call.state.Names("ave-map-").size();
    });
    return count;
  };
  EXPECT_GT(count(), 5u);
  RequestAs(uid, "POST /alliances/leave");
  EXPECT_EQ(count(), 0u);
  FoundAlliance();
  EXPECT_EQ(tokens(), 0) << "a second alliance must not bring its founder new tokens";
}

TEST_F(AlliancesTest, EachLevelPaysAPlayerOnce) {
  const auto addXP = [&](std::int64_t xp) {
    backend.Transact([&](Call& call) { AddAllianceXP(call, AllianceOf(call, uid), xp); });
  };
  double before = AccountValue("res.hc.v");
  const auto pearlsGained = [&] {  // returns the pearls gained since the last call
    const double now = AccountValue("res.hc.v");
    return now - std::exchange(before, now);
  };
  const auto claim = [&] { ASSERT_TRUE(SendRequest("POST /user_logs/claimAllRewards/*", {}, "reward")); };
  FoundAlliance();
  addXP(1000);
  EXPECT_EQ(pearlsGained(), 0) << "the gift must wait until the player claims it";
  claim();
  claim();
  EXPECT_EQ(pearlsGained(), 20);
  RequestAs(uid, "POST /alliances/leave");
  FoundAlliance();
  addXP(1000);
  claim();
  EXPECT_EQ(pearlsGained(), 0) << "a new alliance must not bring the same pearls again";
  addXP(2000);
  RequestAs(uid, "POST /alliances/leave");
  EXPECT_EQ(pearlsGained(), 30) << "players who leave must get what they have not claimed";
}

TEST_F(AlliancesTest, BuffsOfSacredSitesAreListedOnce) {
  const auto listed = [&] {
    std::vector<std::string> ids;
    const Json buffs = RequestAs(uid, "POST /alliances_nox/getBuffs", fmt::format(R"("aid": {})", kReed));
    for (const Json& buff : buffs.Items()) ids.emplace_back(buff["id"].Text());
    return ids;
  };
  EXPECT_THAT(listed(), ElementsAre());
  for (const char* site : {"ss_first_root", "ss_storm_stair"}) {
    RequestAs(uid, "SCRIPT site", fmt::format(R"("eid": "{}", "state": "Claimed", "aid": {})", site, kReed));
  }
  EXPECT_THAT(listed(), testing::UnorderedElementsAre("deep_baskets", "quick_hammers"));
}

TEST_F(AlliancesTest, InvitationExpiresAfterAWeek) {
  FoundAlliance();
  const std::string guest = fmt::format(R"("target": "{}")", other);
  const std::string door = fmt::format(R"("aid": "{}")", ownAid);
  RequestAs(uid, "POST /alliances/invite", guest);
  backend.AddTime(7 * 24 * 3600);
  EXPECT_EQ(RequestAs(other, "POST /alliances/join", door).Text(), "closed");
  RequestAs(uid, "POST /alliances/invite", guest);
  EXPECT_TRUE(RequestAs(other, "POST /alliances/join", door).Has("members"));
}

TEST_F(AlliancesTest, PromotedMemberAnswersEarlierRequests) {
  FoundAlliance();
  backend.AddTime(60);
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY")", other));
  EXPECT_EQ(RequestAs(other, "POST /invites/refresh")["invites"].Size(), 0u);
  RequestAs(uid, "POST /alliances/promote", fmt::format(R"("targetUid": "{}", "rank": "officer")", other));
  const Json asking = RequestAs(other, "POST /invites/refresh")["invites"];
  RequestAs(other, "POST /invites/accept", "\"invites\": " + asking.ToText());
  EXPECT_EQ(Members(ownAid).size(), 3u);
}

TEST_F(AlliancesTest, KickedMemberIsNotified) {
  FoundAlliance();
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY")", other));
  TakePushes(other);
  RequestAs(uid, "POST /alliances/kick", fmt::format(R"("target": "{}")", other));
  EXPECT_THAT(TakePushes(other), HasSubstr("new_message"));
}

TEST_F(AlliancesTest, OnlyTheFirstAllianceBringsAGift) {
  const auto giftMails = [&] {
    const Json inbox = backend.State(uid)["inbox"];
    std::vector<Json> found;
    for (const auto& [id, mail] : inbox.Members()) {
      if (mail["mtype"].Text() == "alliance_joinrewards") found.push_back(mail);
    }
    return found;
  };
  FoundAlliance();
  ASSERT_EQ(giftMails().size(), 1u);
  EXPECT_EQ(Dot::String("g.items.0.n", giftMails().front()), "hc");
  EXPECT_EQ(Dot::Integer("g.items.0.q", giftMails().front()), 25);
  RequestAs(uid, "POST /alliances/leave");
  RequestAs(uid, "POST /alliances/join", fmt::format("\"aid\": \"{}\"", kReed));
  ASSERT_THAT(Members(kReed), testing::Contains(uid));
  EXPECT_EQ(giftMails().size(), 1u);
}

TEST_F(AlliancesTest, RefusalsSayWhy) {
  const auto join = [&](std::int64_t aid) {
    return RequestAs(uid, "POST /alliances/join", fmt::format("\"aid\": \"{}\"", aid)).Text();
  };
  EXPECT_EQ(join(kMoon), "full");
  EXPECT_EQ(join(kHush), "closed");
  EXPECT_EQ(join(kRust), "faction");
  EXPECT_EQ(join(5), "no_member");
  const auto found = [&](const char* name, const char* tag) {
    return RequestAs(uid, "POST /alliances/create", fmt::format(R"("name": "{}", "tag": "{}")", name, tag)).Text();
  };
  EXPECT_EQ(found("Reed And Root", "NEW"), "name_taken");
  EXPECT_EQ(found("Something New", "reed"), "tag_taken");
  EXPECT_EQ(found("Something New", " "), "no_name");
  EXPECT_EQ(found("X", "NEW"), "bad_name");
  EXPECT_EQ(found("Something New", "TOOLONG"), "bad_name");
  EXPECT_EQ(found("Something New", "BE"), "bad_name");  // "[BE]" is a color
}

TEST_F(AlliancesTest, PlainMembersCannotManageTheirAlliance) {
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED", "rank": "member")", uid));
  EXPECT_EQ(RequestAs(uid, "POST /alliances/update", R"("msg": "Mine")").Text(), "no_right");
  EXPECT_EQ(RequestAs(uid, "POST /alliances/kick", R"("targetUid": "16")").Text(), "no_right");
  EXPECT_EQ(RequestAs(uid, "POST /bookmarks/create", fmt::format(R"("uid": {}, "q": 3, "r": 4)", kReed)).Text(),
            "no_right");
}

TEST_F(AlliancesTest, BookmarksOfOthersArePrivate) {
  EXPECT_EQ(RequestAs(other, "POST /bookmarks/fetch", fmt::format(R"("uid": {})", uid)).Text(), "no_right");
}

TEST_F(AlliancesTest, RenamingCostsPearlsAndKeepsBackendData) {
  FoundAlliance();
  const std::int64_t before = static_cast<std::int64_t>(AccountValue("res.hc.v"));
  const Json reply =
      RequestAs(uid, "POST /alliances/update", R"("tag": "WET", "data": {"badge": 8, "numFreeEdits": 9})");
  EXPECT_EQ(reply["alliance"]["data"]["numFreeEdits"].Integer(), 0);
  EXPECT_EQ(AccountValue("res.hc.v"), before);
  EXPECT_EQ(RequestAs(uid, "POST /alliances/update", R"("name": "Wet Feet")")["alliance"]["data"]["badge"].Integer(),
            8);
  EXPECT_EQ(AccountValue("res.hc.v"), before - 50);
  backend.SetState(uid, "account.res.hc.v", 0);
  EXPECT_EQ(RequestAs(uid, "POST /alliances/update", R"("name": "Cold Feet")").Text(), "cannot_afford");
  EXPECT_EQ(RequestAs(uid, "POST /alliances/refresh")["alliance"]["name"].Text(), "Wet Feet");
  EXPECT_EQ(RequestAs(uid, "POST /alliances/update", R"("data": {"badge": 0})")["alliance"]["data"]["badge"], 0)
      << "0 is a badge of the Tehlani";
}

TEST_F(AlliancesTest, AnnouncementsReachTheChatUnlessTheAuthorIsBanned) {
  FoundAlliance();
  const auto announced = [&] {
    std::string all;
    backend.Transact([&](Call& call) {
      const std::string room = fmt::format("{}announce{}", Aid(AllianceOf(call, uid)), ChatRooms::kPostfix);
      for (const Json& item : ChatRooms::MessagesIn(call, room)) all += fmt::format("{}. ", item["text"].Text());
    });
    return all;
  };
  for (const char* text : {"Soup", "Soup", "No soup"}) {
    RequestAs(uid, "POST /alliances/update", fmt::format(R"("msg": "{}")", text));
  }
  backend.SetState(uid, "chat_ban", Json::Table({{"private", -1}}));
  EXPECT_EQ(RequestAs(uid, "POST /alliances/update", R"("msg": "Soup!")").Text(), "ID_CHAT_ERR_BANNED");
  EXPECT_EQ(announced(), "Soup. No soup. ");
}

TEST_F(AlliancesTest, EachMemberHelpsABuildingOnce) {
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED")", uid));
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED")", other));
  const std::string wish = R"("category": "timer_help", "data": {"entityId": "e3"})";
  EXPECT_EQ(RequestAs(uid, "POST /alliances/request-all", wish).Text(), "no_right");  // nothing is being built there
  const std::string building = "account.bases.0.buildingData.2";
  backend.SetState(uid, building + ".ts", (backend.Now() + 3600) * 1000);
  TakePushes(uid);
  EXPECT_TRUE(RequestAs(uid, "POST /alliances/request-all", wish).Has("members"));
  EXPECT_EQ(RequestAs(uid, "POST /alliances/request-all", wish).Text(), "no_right") << "one request for each upgrade";
  EXPECT_EQ(TakePushes(uid), "req timer-help");

  Json invites = RequestAs(other, "POST /invites/refresh")["invites"];
  invites.Append(invites[0]);
  const std::string answer = "\"invites\": " + invites.ToText();
  RequestAs(other, "POST /invites/accept", answer);
  RequestAs(other, "POST /invites/accept", answer);  // each member can help only once
  const auto helps = [&] { return Dot::Integer(building + ".timerHelps", backend.State(uid)); };
  EXPECT_EQ(helps(), 1);
  EXPECT_THAT(TakePushes(uid), HasSubstr("timer-help"));
  backend.AddTime(61);
  EXPECT_EQ(helps(), 4);
  RequestAs(uid, "SCRIPT people", fmt::format(R"("uid": 9, "does": "help", "to": {})", uid));
  EXPECT_EQ(helps(), 5);
  EXPECT_EQ(RequestAs(uid, "POST /invites/refresh")["sentInvites"].Size(), 0u);  // no more help is possible
}

TEST_F(AlliancesTest, MembersWhoJoinLaterCanHelpOnce) {
  const std::string building = "account.bases.0.buildingData.2";
  backend.SetState(uid, building + ".ts", (backend.Now() + 3600) * 1000);
  const auto move = [&](std::int64_t who, const char* tag) {
    RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "{}")", who, tag));
  };
  const auto helps = [&] {
    RequestAs(other, "POST /invites/accept",
              "\"invites\": " + RequestAs(other, "POST /invites/refresh")["invites"].ToText());
    return Dot::Integer(building + ".timerHelps", backend.State(uid));
  };
  FoundAlliance();
  const Json reply =
      RequestAs(uid, "POST /alliances/request-all", R"("category": "timer_help", "data": {"entityId": "e3"})");
  ASSERT_TRUE(reply.Has("members")) << reply.ToText();
  for (const char* tag : {"DRY", "", "DRY"}) move(other, tag);  // leaves once without helping
  EXPECT_EQ(helps(), 1);
  for (const char* tag : {"", "DRY"}) move(other, tag);
  EXPECT_EQ(helps(), 1);
  move(9, "DRY");
  backend.AddTime(6);
  EXPECT_EQ(helps(), 2) << "computer players must help, too";
}

TEST_F(AlliancesTest, HelpWithABuildingCanBeAskedForAgainInANewAlliance) {
  backend.SetState(uid, "account.bases.0.buildingData.3.ts", (backend.Now() + 3600) * 1000);
  for (const char* tag : {"REED", "MOON"}) {
    RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "{}")", uid, tag));
    const Json reply =
        RequestAs(uid, "POST /alliances/request-all", R"("category": "timer_help", "data": {"entityId": "e4"})");
    EXPECT_TRUE(reply.Has("members")) << tag << ": " << reply.ToText();
  }
}

TEST_F(AlliancesTest, MembersDonateOnceAndAskAgainAfterACooldown) {
  FoundAlliance();
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY")", other));
  const auto requestItem = [&](const char* item) {
    const std::string wish = fmt::format(R"("category": "item_help", "data": {{"id": "{}"}})", item);
    return RequestAs(uid, "POST /alliances/request-all", wish);
  };
  const auto woodOf = [&](std::int64_t who) { return Dot::Integer("account.inventory.base_wood", backend.State(who)); };
  const int wood = woodOf(uid);
  EXPECT_EQ(requestItem("kovant_rations").Text(), "no_right");
  EXPECT_TRUE(requestItem("base_wood").Has("members"));
  const Json first = RequestAs(uid, "POST /invites/refresh")["sentInvites"][0];
  RequestAs(uid, "POST /invites/remove-invite",
            fmt::format(R"("orgId": {}, "inviteId": {})", ownAid, first["_id"].ToText()));
  EXPECT_EQ(requestItem("tl_tubers").Text(), "ID_REQUEST_TOO_EARLY");  // although the first request was withdrawn

  const Json invites = RequestAs(other, "POST /invites/refresh")["invites"];
  const std::string answer = "\"invites\": " + invites.ToText();
  backend.SetState(other, "account.inventory.base_wood", 0);
  EXPECT_EQ(RequestAs(other, "POST /invites/accept", answer).Text(), "cannot_afford");
  backend.SetState(other, "account.inventory.base_wood", 9);
  RequestAs(other, "POST /invites/accept", answer);
  RequestAs(other, "POST /invites/accept", answer);  // each member can donate only once
  EXPECT_EQ(woodOf(other), 8);
  EXPECT_EQ(woodOf(uid), wood + 1);
  const Json sentInvite = RequestAs(uid, "POST /invites/refresh")["sentInvites"][0];
  EXPECT_EQ(sentInvite["a"], Json::List({other}));
  EXPECT_EQ(sentInvite["d"]["data"]["max"].Integer(), 5);

  // Asks for an item after the cooldown, and buys it for the request.
  const auto buy = [&](const char* item) {
    backend.AddTime(4 * 3600 + 1);
    EXPECT_TRUE(requestItem(item).Has("members"));
    const Json latest = RequestAs(other, "POST /invites/refresh")["invites"];  // also has requests to join
    const Json* wish =
        engine::Find(latest.Items(), item, [](const Json& each) { return each["d"]["data"]["id"].Text(); });
    if (!wish) return Json();
    const Json alliance = Json::Table({{"Value", ownAid}, {"Valid", true}});
    const Json invite = Json::Table({{"_id", (*wish)["_id"]}, {"o_id", alliance}});
    const Json command =
        Json::Table({{"uid", other}, {"tid", "t"}, {"itemId", item}, {"invitesData", Json::List({invite})}});
    const std::string data = "\"cmd\": " + Json(command.ToText()).ToText();
    return RequestAs(other, "POST /world/zindleCommand/Player/BuyItemToDonate", data);
  };
  EXPECT_EQ(buy("base_wood")["t"]["remove"].Size(), 1u);
  EXPECT_EQ(woodOf(other), 8);
  EXPECT_EQ(woodOf(uid), wood + 2);
  EXPECT_TRUE(buy("shrd_tl_unit_thornspear").IsText()) << "an item that is not for sale must not be bought for others";

  RequestAs(uid, "POST /alliances/leave");
  const Json back = RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY")", uid));
  const Json* self = engine::Find(back["members"].Items(), Json(uid), [](const Json& each) { return each["uid"]; });
  ASSERT_TRUE(self);
  EXPECT_GT((*self)["dr_ts"].Integer(), backend.Now()) << "the client must know when the player may ask again";
  EXPECT_EQ(requestItem("base_wood").Text(), "ID_REQUEST_TOO_EARLY")
      << "leaving and coming back must not end the cooldown";
}

TEST_F(AlliancesTest, ComputerPlayersKeepItemsThatTheyAskForThemselves) {
  FoundAlliance();
  for (const std::int64_t each : {9, 10, 11})
    RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY")", each));
  for (const std::int64_t each : {std::int64_t{9}, uid, std::int64_t{10}}) {  // the last one before they would answer
    const Json reply =
        RequestAs(each, "POST /alliances/request-all", R"("category": "item_help", "data": {"id": "base_wood"})");
    ASSERT_TRUE(reply.Has("members")) << reply.ToText();
  }
  backend.AddTime(61);
  EXPECT_EQ(RequestAs(uid, "POST /invites/refresh")["sentInvites"][0]["a"], Json::List({11}));
}

TEST_F(AlliancesTest, ClientLearnsHowOftenThePlayerHasAskedForItems) {
  FoundAlliance();
  RequestAs(uid, "POST /alliances/request-all", R"("category": "item_help", "data": {"id": "base_wood"})");
  const Json login = RequestAs(uid, "GET /account/data")["gamestats"];
  EXPECT_EQ(login["userstats"]["arqd"].Integer(), 1);
  for (const auto& [name, value] : login["userstats"].Members()) {
    if (name != "gamestats_ts") {
      EXPECT_TRUE(login["setData"].Has(name)) << "clients ignore stats without a description, such as " << name;
    }
  }
}

TEST_F(AlliancesTest, ComputerPlayersAskForItemsOnlyWhenTheyMay) {
  FoundAlliance();
  const auto askForItem = [&] { return RequestAs(uid, "SCRIPT people", R"("uid": 9, "does": "need")"); };
  askForItem();
  EXPECT_GT(backend.State(9)["mayAskForItem"].Integer(), backend.Now());
  RequestAs(uid, "SCRIPT alliance", R"("uid": 9, "tag": "DRY")");
  EXPECT_TRUE(askForItem().IsTable()) << "a refusal would keep all members of this alliance from asking for an hour";
}

TEST_F(AlliancesTest, MembersSeeWhoJoinsAndOnlyLeadersClaimAHome) {
  const auto tagOf = [&](const std::string& eid) {
    std::string tag;
    backend.Transact([&](Call& call) { tag = World::Of(call).FindEntity(eid)->allianceTag; });
    return tag;
  };
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED")", other));
  TakePushes(other);
  EXPECT_EQ(RequestAs(uid, "POST /alliances/join", fmt::format("\"aid\": \"{}\"", kReed))["members"].Size(), 16u);
  const std::string pushes = TakePushes(uid);
  EXPECT_THAT(pushes, Not(HasSubstr("join"))) << "the reply has the alliance, so no push must repeat it";
  EXPECT_THAT(pushes, HasSubstr("refresh")) << "an alliance can bring another event";
  EXPECT_EQ(TakePushes(other), "join");
  EXPECT_EQ(tagOf(fmt::format("B-{}", uid)), "REED");
  EXPECT_EQ(tagOf("B-4"), "REED");
  const Json entities = RequestAs(uid, "GET /world/allianceEntities/*");
  EXPECT_GE(entities.Size(), 4u);

  RequestAs(uid, "SCRIPT world", R"("eid": "tree", "at": [32, 21], "record": {"t": 2, "f": 0})");
  RequestAs(uid, "SCRIPT world", R"("eid": "tree2", "at": [26, 42], "record": {"t": 2, "f": 0})");
  EXPECT_EQ(RequestAs(uid, "POST /alliances_nox/claimHome/*", R"("eid": "tree")").Text(), "no_right");
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED", "rank": "leader")", uid));
  RequestAs(uid, "POST /alliances_nox/claimHome/*", R"("eid": "tree")");
  EXPECT_EQ(tagOf("tree"), "REED");
  // An alliance of this level can have only one home.
  EXPECT_EQ(RequestAs(uid, "POST /alliances_nox/claimHome/*", R"("eid": "tree2")").Text(), "no_right");
  EXPECT_EQ(RequestAs(uid, "POST /alliances/refresh")["alliance"]["data"]["elderspires"], Json::List({"tree"}));

  RequestAs(uid, "POST /alliances/leave");
  EXPECT_EQ(TakePushes(other), "demote promote update leave promote");
  EXPECT_EQ(tagOf(fmt::format("B-{}", uid)), "");
}

TEST_F(AlliancesTest, ComputerPlayersWereThereWithinADay) {
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED")", uid));
  backend.AddTime(3 * 86400);
  for (const std::int64_t aid : {kReed, kMoon}) {
    const Json members = RequestAs(uid, "POST /alliances/details", fmt::format(R"("aid": {})", aid))["members"];
    ASSERT_GT(members.Size(), 10u);
    for (const Json& member : members.Items()) {
      if (member["uid"].Integer() == uid) continue;
      EXPECT_GT(member["time_last_active"].Integer(), backend.Now() - 86400) << member["name"].Text();
    }
  }
}

TEST_F(AlliancesTest, MembersSeeAtOnceWhoIsOnline) {
  for (const std::int64_t each : {uid, other}) {
    RequestAs(each, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED")", each));
  }
  Connect();
  TakePushes(uid);
  RequestAs(other, "GET /account/data");
  EXPECT_THAT(TakePushes(uid), HasSubstr("member-updated"));
  backend.AddTime(150);
  const Json seen = RequestAs(other, "POST /alliances_nox/ping")[KeyOf(uid)];
  EXPECT_GT(seen["time_last_active"].Integer(), backend.Now() - 100) << "a player with a session must count as active";
}

TEST_F(AlliancesTest, MembersAskANewMemberForHelpWithoutAnotherLogin) {
  Connect();
  RequestAs(uid, "POST /alliances/join", fmt::format(R"("aid": "{}")", kReed));
  backend.AddTime(900);
  EXPECT_GT(RequestAs(uid, "POST /invites/refresh")["invites"].Size(), 0u);
}

TEST_F(AlliancesTest, ComputerPlayersRestWhileNobodyIsOnline) {
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "REED")", uid));
  const auto planned = [&](const char* event = "people") {
    std::size_t count = 0;
    backend.Transact([&](Call& call) {
      for (const std::string& due : call.state.Names("due-"))
        count += call.state[due]["event"].Text().starts_with(event);
    });
    return count;
  };
  EXPECT_EQ(planned(), 0u);
  backend.SetState(uid, "lang", "de");
  const Json login = RequestAs(uid, "GET /account/data");
  EXPECT_EQ(login["alliance"]["members"].Size(), 15u);
  EXPECT_EQ(login["alliance"]["msg"].Text(), "Neue willkommen. Suppe bei Sonnenuntergang.");
  EXPECT_TRUE(login["alliance"]["config"]["ranks"].Has("officer"));
  const std::size_t deeds = planned();
  EXPECT_GT(deeds, 0u);
  RequestAs(uid, "GET /account/data");
  EXPECT_EQ(planned(), deeds);
  backend.AddTime(3600);
  EXPECT_EQ(planned(), 0u);
  EXPECT_EQ(planned("chat-talk"), 0u);
  RequestAs(uid, "SOCKET portal/register");  // the client sends this when it reconnects
  EXPECT_EQ(planned(), deeds);
  EXPECT_EQ(planned("chat-talk"), 1u);
}

TEST_F(AlliancesTest, MembersSeeTheMarksOfTheirAlliance) {
  FoundAlliance();
  RequestAs(uid, "SCRIPT alliance", fmt::format(R"("uid": {}, "tag": "DRY")", other));
  TakePushes(other);
  const std::string bookmark = fmt::format(R"("uid": {}, "id": 10, "name": "Here", "q": 3, "r": 4)", ownAid);
  const Json guid = RequestAs(uid, "POST /bookmarks/create", bookmark);
  EXPECT_EQ(TakePushes(other), "bookmark-added");
  const std::string ofAll = fmt::format("\"uid\": {}", ownAid);
  EXPECT_EQ(RequestAs(other, "POST /bookmarks/fetch", ofAll)[0]["guid"], guid);
  RequestAs(uid, "POST /bookmarks/delete", ofAll + ", \"guid\": " + guid.ToText());
  EXPECT_EQ(RequestAs(other, "POST /bookmarks/fetch", ofAll).Size(), 0u);
}

TEST(ComputerPlayersTest, StayInTheirAlliancesAfterARestart) {
  const engine::TemporaryFolder folder;
  for (int start = 0; start < 2; ++start) {
    Backend backend({.state = folder.Path()});
    backend.Transact([](Call& call) {
      EXPECT_EQ(MembersOf(call, kReed).size(), 14u);
      EXPECT_EQ(MembersOf(call, kMoon).size(), 20u);
      EXPECT_EQ(World::Of(call).FindEntity("B-4")->aid, kReed);
      EXPECT_EQ(FindOrCreatePlayer(call, 4)["user"]["name"].Text(), "Reed Sila");  // creates the account
    });
  }
}

}  // namespace
}  // namespace standins
