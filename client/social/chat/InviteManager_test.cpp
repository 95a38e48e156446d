/*
 * Checks which requests InviteManager offers, answers and looks up, starting from one fixed login
 * document. The fixture sets up the alliance and invite managers, parses the document and logs in,
 * so each test begins with the same requests. The tests then call static functions of
 * InviteManager and compare the ids they get back.
 */
#include "client/social/chat/InviteManager.h"

#include <gmock/gmock.h>

#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/social/InvitesManager.h"

namespace {

using Hux::Zentro::InvitesManager;
using testing::ElementsAre;
using testing::IsEmpty;

// The local player is 7 and belongs to alliance 20, like most players who ask for help here. Request "x" allows an
// absurd number of helpers.
constexpr const char* kLogin = R"({
  "alliance": {"uid": "20", "tag": "MARSH", "name": "Friends", "members": [{"uid": 7, "rank": "recruit"}]},
  "invitesDB": {"timer_help": {"req": {}}, "alliance_join": {"req": {}, "inv": {}}},
  "invites": [
    {"_id": "a", "c": "timer_help", "t": "req", "s_uid": 9, "o_id": 20, "t_uids": [7], "a": [8, 10],
     "d": {"data": {"maxHelps": 3}}},
    {"_id": "has enough", "c": "timer_help", "t": "req", "s_uid": 9, "o_id": 20, "t_uids": [7], "a": [8, 10],
     "d": {"data": {"maxHelps": 2}}},
    {"_id": "has their help", "c": "timer_help", "t": "req", "s_uid": 9, "o_id": 20, "a": [7],
     "d": {"data": {"maxHelps": 3}}},
    {"_id": "elsewhere", "c": "timer_help", "t": "req", "s_uid": 9, "o_id": 21, "t_uids": [7], "d": {"data": {}}},
    {"_id": "too late", "c": "timer_help", "t": "req", "s_uid": 9, "o_id": 20, "t_uids": [7], "e": 1, "d": {"data": {}}},
    {"_id": "x", "c": "timer_help", "t": "req", "s_uid": 9, "o_id": 20, "t_uids": [7],
     "d": {"data": {"maxHelps": 2000000000}}},
    {"_id": "wants in", "c": "alliance_join", "t": "req", "s_uid": 11, "o_id": 20, "t_uids": [7]}],
  "sentInvites": [{"_id": "own", "c": "timer_help", "t": "req", "s_uid": 7, "o_id": 20, "t_uids": [9],
                   "d": {"data": {"entityId": "e3"}}}]})";

struct InviteManagerTest : Hux::Zentro::FixedRepliesTest {
  InviteManagerTest() {
    config.GameComponents = {Hux::Zentro::CreateManager<Hux::Zentro::AlliancesManager>,
                             Hux::Zentro::CreateManager<InvitesManager>};
    loginData = Hux::JSON::Parse(kLogin);
    Login();
  }
  // Keeps the order of the list, so ElementsAre checks the order as well as the selection.
  static std::vector<std::string> Helped() {
    std::vector<std::string> ids;
    for (const auto& request : InviteManager::GetTimerHelpRequestList()) ids.push_back(request->id);
    return ids;
  }
};

TEST_F(InviteManagerTest, HelpsWithAllOpenRequestsAtOnce) {
  // "a" has two of its three helpers, so it is open. The others drop out for a full count (2 of
  // 2), player 7 among the helpers, alliance 21, "e": 1 and another category.
  EXPECT_THAT(Helped(), ElementsAre("a", "x"));
  InviteManager::FulfillAllTimerHelpRequests();
  EXPECT_THAT(Helped(), IsEmpty());
  // The request asks for 2000000000 helpers but ends with 1000, so the number is capped before the
  // player's help is added.
  EXPECT_EQ(Hux::Zentro::Hub::Find<InvitesManager>()->GetInvite("x")->acceptedTargets.size(), 1000u);
}

TEST_F(InviteManagerTest, FindsRequestsByAllianceOrBuilding) {
  // The timer_help requests with "o_id" 20 must not be returned here. Alliance 21 has nothing but
  // such a request, hence null below.
  EXPECT_EQ(InviteManager::GetRequestFromAlliance(20)->id, "wants in");
  EXPECT_FALSE(InviteManager::GetRequestFromAlliance(21));
  EXPECT_EQ(InviteManager::GetTimerHelpSentForBuilding("e3")->id, "own");
  EXPECT_THAT(InviteManager::GetTimerHelpRequestsSentList(), ElementsAre("own"));
  // No sent request has the entityId "e4", so the callback must not run.
  InviteManager::RemoveTimerHelp("e4", [](const std::string&, const std::string&) { FAIL(); });
}

}  // namespace
