/*
 * Tests the path of a link from a fake device through the manager to the recorded backend calls,
 * and to the game's URL handlers. The fake answers the request for the install link at once or
 * stays silent, and each test can send further messages by hand.
 */
#include "client/sdk/login/DeepLinkingManager.h"

#include "client/core/runtime/DeviceBridge.h"
#include "client/sdk/login/LoginTest.h"
#include "client/sdk/services/URLManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Remembers the object name passed with the fetch, since Send addresses its messages to it;
// nothing can be sent before the first fetch.
struct PhoneWithLinks : DeviceBridge {
  void FetchDeferredDeepLink(const std::string& to, const std::string& fakeLink) override {
    receiver = to;
    ++fetches;
    if (answers) Send("OnDeferredDeepLink", fakeLink);
  }
  void Send(const char* message, const std::string& link) const {
    engine::World::Instance().PostMessage(receiver, message, link);
  }
  bool answers = true;
  int fetches = 0;
  std::string receiver;
};

struct DeepLinkTest : LoginTest {
  // The bridge takes ownership of the fake, while the fixture keeps a plain pointer to steer it.
  // The destructor installs a default bridge in its place.
  DeepLinkTest() { DeviceBridge::Install(std::unique_ptr<DeviceBridge>(device)); }
  ~DeepLinkTest() override { DeviceBridge::Install(std::make_unique<DeviceBridge>()); }
  // Returns the referrers that were reported to the backend since the last call.
  std::vector<std::string> TakeReferrers() {
    std::vector<std::string> referrers;
    for (const Call& call : TakeCalls()) {
      for (const Json& record : call.body["referrers"].Items()) {
        referrers.push_back(call.path + " " + JSON::Stringify(record));
      }
    }
    return referrers;
  }
  PhoneWithLinks* device = new PhoneWithLinks;
};

TEST_F(DeepLinkTest, ReportsEachReferrerOnce) {
  ReplyJson("/auth/init",
            R"({"deeplinking":{"enabled":true,"max_setup":20,"deferred_fakelink":"game://x?referrer=ada"}})");
  // The fake answers during setup, before the login request, so "ada" travels with /auth/login
  // instead of a separate report.
  ASSERT_TRUE(Login());
  EXPECT_THAT(TakeReferrers(), ElementsAre(R"(/auth/login {"referrer":"ada","install":true})"));

  // Now connected, so a referrer is reported at once. Only the first of these links has one, yet
  // all three stay pending as redirects.
  device->Send("OnNonDeferredDeepLink", "game://shop?referrer=bob&item=3");
  device->Send("OnNonDeferredDeepLink", "game://shop");
  device->Send("OnNonDeferredDeepLink", "no link at all");
  ASSERT_TRUE(Until(world, [&] { return !Calls("/deeplinking/referrers").empty(); }));
  EXPECT_THAT(TakeReferrers(), ElementsAre(R"(/deeplinking/referrers {"referrer":"bob","install":false})"));
  EXPECT_THAT(hub->DeepLinkingManager->GetPendingDeepLinkRedirects(true),
              ElementsAre("game://x?referrer=ada", "game://shop?referrer=bob&item=3", "game://shop", "no link at all"));
  EXPECT_THAT(hub->DeepLinkingManager->GetPendingDeepLinkRedirects(false), IsEmpty());

  // A second login neither fetches the install link again nor repeats referrers already reported.
  hub->Logout();
  ASSERT_TRUE(Login());
  EXPECT_THAT(TakeReferrers(), IsEmpty());
  EXPECT_EQ(device->fetches, 1);
}

TEST_F(DeepLinkTest, UnresponsiveDeviceDelaysLoginOnlyBriefly) {
  device->answers = false;
  ReplyJson("/auth/init", R"({"deeplinking":{"enabled":true,"max_setup":0.05}})");
  ASSERT_TRUE(Login());
  TakeCalls();
  // The answer comes after the 0.05 second limit has let the login continue; the referrer must
  // still be reported, on its own.
  device->Send("OnDeferredDeepLink", "game://x?referrer=ada");
  ASSERT_TRUE(Until(world, [&] { return !Calls("/deeplinking/referrers").empty(); }));
  EXPECT_THAT(TakeReferrers(), ElementsAre(R"(/deeplinking/referrers {"referrer":"ada","install":true})"));
}

TEST_F(DeepLinkTest, FollowsFirstLinkThatLeadsSomewhere) {
  ASSERT_TRUE(Login());
  URLManager urls;
  std::vector<std::string> followed;
  for (const char* path : {"/b", "/c"}) {
    urls.Register(path, [&](const URLRequest& request) { followed.push_back(request.url); });
  }
  hub->URLManager = &urls;
  // No handler exists for /a, so /b is the first to open. That discards /c, and the second call
  // finds an empty list and reports false.
  for (const char* link : {"game://x/a", "game://x/b", "game://x/c"})
    hub->DeepLinkingManager->OnDeepLink(link, /*deferred=*/false);
  std::vector<bool> told;
  for (int i = 0; i < 2; ++i) hub->DeepLinkingManager->HandleDeepLinks([&](bool handled) { told.push_back(handled); });
  EXPECT_THAT(followed, ElementsAre("game://x/b"));
  EXPECT_THAT(told, ElementsAre(true, false));
  // The hub must not keep a pointer to the local manager after the test.
  hub->URLManager = nullptr;
}

}  // namespace
}  // namespace Hux::Zentro
