/*
 * Checks the links in the terms, the pages behind them, and how answers are saved and shared.
 * Answers are given by requests, while `Read` runs the handler of `GET /tos` directly for the
 * player in `uid`. A test can thus change `uid` to see the terms as another player.
 */
#include "engine/assets/WebStream.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct TermsTest : RoutesTest {
  Json Read() {
    Json terms;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      Routes::Find("GET /tos")->handler(call);
      terms = call.result;
    });
    return terms;
  }
};

TEST_F(TermsTest, HavePagesInThePlayersLanguage) {
  // `xx` stands for a language without a translation, for which the English page must appear.
  for (const char* language : {"de", "xx"}) {
    backend.SetState(uid, "lang", language);
    engine::WebStream page({.url = std::string(Read()["tosLink"].Text())});
    std::array<std::uint8_t, 4096> text;
    const std::size_t size = page.Read(text);
    EXPECT_EQ(page.Code(), 200);
    const char* title = language == std::string("de") ? "<h1>Nutzungsbedingungen</h1>" : "<h1>Terms of use</h1>";
    EXPECT_NE(engine::AsText({text.data(), size}).find(title), std::string_view::npos);
  }
}

TEST_F(TermsTest, PagesGiveNoAccessToOtherFiles) {
  // `%2e%2e` is an encoded `..`, which would lead out of the folder of pages. The other two paths
  // name a page that doesn't exist and no page at all.
  for (const char* other : {"/pages/%2e%2e/town", "/pages/none", "/pages/"}) {
    EXPECT_EQ(engine::WebStream({.url = backend.Url() + other}).Code(), 404) << other;
  }
}

TEST_F(TermsTest, AreAcceptedByDefault) {
  EXPECT_TRUE(Read()["accepted"].Bool()) << "by default the terms must count as accepted";
}

TEST_F(TermsTest, AnswersHoldForAllPlayersOfAPerson) {
  ASSERT_TRUE(SendRequest("POST /tos/email_optin", Json::Table({{"opt", true}, {"opt3p", true}})));
  // From here on, `Read` is about the new player, who has answered nothing. The answers appear
  // only if `PersonOf` finds the same key for both players.
  backend.Transact([&](Call& call) { uid = Uid(call.players.Create("device", "d")); });
  EXPECT_TRUE(Read()["email_optin"].Bool());
  EXPECT_TRUE(Read()["email_optin_3p"].Bool());
}

TEST_F(TermsTest, AnswersAreStoredOnlyAsYesOrNo) {
  ASSERT_TRUE(SendRequest("POST /tos/email_optin", Json::Table({{"opt", true}, {"opt3p", "a long story"}})));
  // The comparison is with the stored value itself, since `Bool()` could hide that the text had
  // been kept.
  EXPECT_EQ(Read()["email_optin_3p"], Json(false));
}

}  // namespace
}  // namespace standins
