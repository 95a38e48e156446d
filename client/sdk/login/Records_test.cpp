/*
 * Checks how the records of players and of their consent are read, changed and kept. The user
 * tests work on objects of their own, while the consent tests use the login fixture: they fix the
 * backend's reply, log in so that TosManager takes over the record, and then query it. Within a
 * test the order matters, as later checks build on the state that earlier steps left.
 */
#include "client/core/data/JSON.h"
#include "client/sdk/login/LoginTest.h"
#include "client/sdk/login/TosManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(UserManagerTest, KeepsOneRecordOfEachPlayer) {
  UserManager users;
  // Values are converted to the type of their field: "3" is read as 3, -3600.9 is cut to -3600,
  // the number 55 becomes "55", and "x" is dropped from the list.
  User* user = users.GetUser(
      JSON::Parse(R"({"uid":"7","name":"Ada","level":"3","tz":-3600.9,"isRegular":1,"aids":[12,"x",34],"puid":55})"));
  ASSERT_TRUE(user);
  EXPECT_EQ(user->Name, "Ada");
  EXPECT_EQ(user->Level, 3);
  EXPECT_EQ(user->Timezone, -3600);
  EXPECT_TRUE(user->Regular);
  EXPECT_EQ(user->Puid, "55");
  EXPECT_THAT(user->Aids, ElementsAre(12, 34));

  // The number 7 finds the record that was created with "7". The missing name leaves Ada's in
  // place, but the missing aids empty that list.
  users.Async("update", JSON::Parse(R"({"uid":7,"email":"a@b","isRegular":"false"})"));
  users.Async("update", "nothing");
  users.Async("other", JSON::Parse(R"({"uid":7,"name":"Eve"})"));
  EXPECT_EQ(users[Id(7)], user);
  EXPECT_EQ(user->Name, "Ada");
  EXPECT_FALSE(user->IsGuest());
  EXPECT_FALSE(user->Regular);
  EXPECT_THAT(user->Aids, IsEmpty());

  for (const char* none : {R"({"uid":0})", R"({"uid":"seven"})", R"({"name":"Ada"})", "[]"}) {
    EXPECT_EQ(users.GetUser(JSON::Parse(none)), nullptr) << none;
  }
}

TEST(UserManagerTest, NobodyLosesTheirFaction) {
  UserManager users;
  const User* user = users.GetUser(JSON::Parse(R"({"uid":7})"));
  ASSERT_TRUE(user);
  users.Async("update", JSON::Parse(R"({"uid":7,"faction":"Tehlani"})"));
  const engine::LogForTest log;
  users.Async("update", JSON::Parse(R"({"uid":7,"faction":""})"));
  EXPECT_EQ(user->Faction, "Tehlani") << "nobody may lose their faction";
}

TEST(UserTest, IsRestoredInTheNextRun) {
  User ada(7), later(7);
  ada.Name = "Ada";
  ada.Save("player");
  // Set here but not on `ada`, so a Level that is still 3 at the end shows that loading didn't
  // overwrite it with hers.
  later.Level = 3;
  later.Load("player");
  later.Load("nobody");
  EXPECT_EQ(later.Name, "Ada");
  EXPECT_EQ(later.Level, 3);
}

TEST_F(LoginTest, AsksOnlyForMissingConsent) {
  TosManager& terms = *hub->GetManager<TosManager>();
  struct Case {
    std::string record;
    bool ageGate, dialog;
  };
  // Steps count only through their messages: the fourth case has two steps but no message, so no
  // dialog is due.
  const Case cases[] = {
      {R"({})", false, false},
      {R"({"tos":{"ageGate":1,"messages":[{"token":"ID_A"}]}})", true, true},
      {R"({"tos":{"ageGate":1,"messages":[{"token":"ID_A"}],"accepted":true}})", false, false},
      {R"({"tos":{"ageGate":0,"sequence":[{"messages":[]},{}]}})", false, false},
      {R"({"tos":{"sequence":[{"messages":[]},{"messages":[{"ack":true,"pplink":true}, 3]}],"tosLink":"https://t"}})",
       false, true},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.record);
    ReplyJson("/account/data", each.record);
    ASSERT_TRUE(Login());
    EXPECT_EQ(terms.ShouldPresentAgeGate(), each.ageGate);
    EXPECT_EQ(terms.ShouldPresentToS(), each.dialog);
    hub->Disconnect(false);
  }
  // Disconnecting keeps the record, so these checks still see the last case, which has no
  // "retries".
  EXPECT_EQ(terms.GetRetries(), -1);
  EXPECT_EQ(terms.GetToSLink(), "https://t");
  const TosManager::TOSMessage& links = terms.GetToSSequence()[1].Messages.front();
  EXPECT_TRUE(links.Ack && links.PPLink && !links.TOSLink && !links.Token);
}

TEST_F(LoginTest, EmailConsentChangesOnlyIfTheBackendAgrees) {
  TosManager& terms = *hub->GetManager<TosManager>();
  ReplyJson("/account/data", R"({"tos":{"messages":[{"token":"ID_A"}]}})");

  ASSERT_TRUE(Login());
  std::vector<bool> taken;
  ReplyJson("/tos/email_optin", R"({"email_optin":true})");
  terms.UpdateEmailOptin(/*opt=*/true, /*opt3p=*/false, [&](bool isTaken) { taken.push_back(isTaken); });
  ASSERT_TRUE(Until(world, [&] { return taken.size() == 1; }));
  ReplyText("/tos/email_optin", R"({"err":"^No"})");  // also ends the session
  terms.UpdateEmailOptin(/*opt=*/false, /*opt3p=*/false, [&](bool isTaken) { taken.push_back(isTaken); });
  ASSERT_TRUE(Until(world, [&] { return taken.size() == 2; }));
  EXPECT_THAT(taken, ElementsAre(true, false));
  EXPECT_TRUE(terms.GetEmailOptin());
  // The first reply replaced the whole record, so the message ID_A is gone and nothing is left to
  // present.
  EXPECT_FALSE(terms.ShouldPresentToS());
}

}  // namespace
}  // namespace Hux::Zentro
