/*
 * Feeds JSON straight to the two readers, as the service's callbacks would, and checks the claim
 * that reaches the backend. Replies are fixed in advance, so a refusal can be followed by a
 * success.
 */
#include "client/startup/PyxAttributionManager.h"

#include "client/sdk/hub/FixedRepliesTest.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

using WylApp::PyxAttributionManager;

struct AttributionTest : FixedRepliesTest {
  // Claimed campaigns are remembered in the preferences, so a key left by an earlier test would
  // suppress the claim.
  AttributionTest() { engine::preferences::DeleteAll(); }

  // Returns the request that the backend gets after `callback` has received `text`; null if there is none.
  Json CallAndTakeClaim(void (*callback)(bool, const std::string&), const std::string& text) {
    // Drops earlier calls, such as those of the login, so that the last one afterwards can only
    // stem from `callback`.
    TakeCalls();
    callback(false, text);
    Until(world, [] { return Hub::Instance()->ApiEndPoint()->IsIdle(); });
    const auto calls = TakeCalls();
    return calls.empty() ? Json() : calls.back().body;
  }
};

TEST_F(AttributionTest, CampaignIsClaimedOncePerDevice) {
  Login();
  const auto installed = &PyxAttributionManager::AppsFlyerOnConversionData;
  EXPECT_TRUE(CallAndTakeClaim(installed, R"({"af_status": "Organic", "campaign": "fair"})").IsNull());
  const std::string paid = R"({"af_status": "Non-organic", "campaign": "fair", "media_source": "m"})";
  // The refusal must not mark "fair" as claimed. The accepted claim after it must, so the last
  // call sends nothing.
  ReplyWithError("/attribution/appsflyer", "^Not now.");
  EXPECT_EQ(CallAndTakeClaim(installed, paid)["media_source"].Text(), "m");
  Reply("/attribution/appsflyer", Json::Table());
  EXPECT_EQ(CallAndTakeClaim(installed, paid)["campaign"].Text(), "fair")
      << "a claim that was refused must be sent again";
  EXPECT_TRUE(CallAndTakeClaim(installed, paid).IsNull());
}

TEST_F(AttributionTest, ReadsTheCampaignFromALink) {
  Login();
  const Json claim = CallAndTakeClaim(&PyxAttributionManager::AppsFlyerOnAttributionData,
                                      R"({"link": "https://play.test/to/town?x=1&c=spring&c=late"})");
  EXPECT_EQ(claim["campaign"].Text(), "spring");
  EXPECT_EQ(claim["path"].Text(), "totown");
  EXPECT_EQ(claim["query"].Text(), "?x=1&c=spring&c=late");
}

}  // namespace
}  // namespace Hux::Zentro
