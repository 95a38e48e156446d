/*
 * Checks the automatic login by what reaches the backend and what the listeners hear. The first
 * two tests prepare replies and fake services, log in through the hub and compare the recorded
 * calls and events. Taking either record empties it, so a comparison covers just what came since
 * the last one. The third test calls a listener directly, without hub or backend.
 */
#include "client/sdk/login/DefaultLoginListener.h"

#include "client/core/data/SecurePrefs.h"
#include "client/sdk/login/LoginTest.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

TEST_F(LoginTest, PrefersLastServiceThenDeviceThenLatestAccount) {
  const std::string device = R"("device":{"id":"d"})", facebook = R"("facebook":{"id":"f"})",
                    google = R"("google":{"id":"g"})";
  const auto account = [](int uid, int lastLogin, const std::string& identities) {
    return R"({"user":{"uid":)" + std::to_string(uid) + R"(,"time_last":)" + std::to_string(lastLogin) +
           R"(},"auth":{)" + identities + "}}";
  };
  struct Case {
    std::string accounts = {}, preferred = {}, known = {};  // `known`: service that the player is already signed in to
    // The service that the login request must name. Empty if no such request may be sent.
    std::string choice = {};
  };
  // Fields that a row leaves out stay empty. With google last used at 5 and facebook at 9,
  // facebook wins as the later one; if both say 5, the account listed first wins. One account
  // without a usable service ends the login, but two of them lead to a new login with the device.
  const Case cases[] = {
      {.choice = "device"},
      {.known = "google", .choice = "google"},
      {.accounts = account(1, 0, device), .choice = "device"},
      {.accounts = account(1, 0, device + "," + facebook), .choice = "facebook"},
      // The first of two services that are equally good is chosen.
      {.accounts = account(1, 0, google + "," + facebook), .choice = "google"},
      {.accounts = account(1, 0, R"("apple":{})")},  // cannot be used on this platform
      {.accounts = account(1, 5, device) + "," + account(2, 9, facebook), .choice = "device"},
      {.accounts = account(1, 5, device) + "," + account(2, 9, facebook),
       .preferred = "facebook",
       .choice = "facebook"},
      {.accounts = account(1, 5, google) + "," + account(2, 9, facebook), .preferred = "device", .choice = "facebook"},
      {.accounts = account(1, 5, google) + "," + account(2, 5, facebook), .choice = "google"},
      {.accounts = account(1, 5, R"("apple":{})") + "," + account(2, 1, R"("apple":{})"), .choice = "device"},
  };
  // Refuses the logins with a known error, so that a case ends right after the request that it
  // examines.
  ReplyText("/account/data", R"({"err":"^Enough","result":{"fatal":false}})");
  for (const Case& each : cases) {
    SCOPED_TRACE(each.accounts + " " + each.preferred + " " + each.known);
    // Sets both services in each case, because a sign-in left over from the case before would
    // change the choice.
    for (const char* name : {kFacebook, kGoogle}) FakeService::Of(name).isLoggedIn = each.known == name;
    SecurePrefs::SetString("last-auth", each.preferred);
    ReplyJson("/auth/enumerate", "[" + each.accounts + "]");
    hub->Login();
    ASSERT_TRUE(RunUntilHeard(1));
    std::string choice;
    for (const Call& call : TakeCalls()) {
      if (call.path == "/auth/login") choice = call.body["authenticator"].Text();
    }
    EXPECT_EQ(choice, each.choice);
    EXPECT_THAT(TakeHeard(), ElementsAre(each.choice.empty() ? "failed ID_ZENTRO_ERROR_UNKNOWN" : "failed Enough"));
    hub->Disconnect(false);
    // Drops what the disconnection caused, since the next case expects exactly one event.
    TakeHeard();
  }
}

// If the player is signed in to the platform, the account of this device is linked to it.
TEST_F(LoginTest, LinksAccountToPlatform) {
  FakeService::Of("google").isLoggedIn = true;
  ReplyJson("/auth/enumerate", R"([{"user":{"uid":1001},"auth":{"device":{"id":"d"}}}])");
  ReplyJson("/account/link", R"({"user":{"uid":1001,"googleId":"g"},"auth_data":{"id":"g"}})");
  hub->Login();
  ASSERT_TRUE(RunUntilHeard(2));
  EXPECT_THAT(TakeHeard(), ElementsAre("logged in", "linked google"));
  EXPECT_EQ(SecurePrefs::GetString("last-auth"), "device");

  hub->Disconnect(false);
  ASSERT_TRUE(Login());  // already linked, as the account's record says
  // Leaves time for a second link to show up; without these frames, the exact list below could be
  // compared too early.
  world.RunFrames(10);
  EXPECT_THAT(TakeHeard(), ElementsAre("disconnected ID_ZENTRO_ERROR_ZENTRO_DISCONNECTED", "logged in"));
}

struct LoginEar : engine::Component {
  std::vector<std::string> heard;
  void OnLinkFailed(const std::string& error) { heard.push_back("scene " + error); }
  // The scene's message carries the error alone, so this method has one parameter where the
  // listener's has two.
  static void describe(auto& type) { type.method("OnLinkFailed", &LoginEar::OnLinkFailed); }
};
REGISTER_CLASS(LoginEar, engine::Component);

TEST(DefaultLoginListenerTest, NotifiesSceneAndSublisteners) {
  engine::World world;
  auto* ear = engine::SceneObject::Create("ear")->Add<LoginEar>();
  struct Sub : DefaultLoginListener {
    DefaultLoginListener* parent;
    std::vector<std::string>* heard;
    std::string name;
    Sub(DefaultLoginListener& parent, std::vector<std::string>& heard, std::string name)
        : parent(&parent), heard(&heard), name(std::move(name)) {}
    void OnLinkFailed(const std::string& authenticatorName, const std::string& error) override {
      heard->push_back(name + " " + authenticatorName + " " + error);
      parent->RemoveSublistener(*this);  // must not keep others from getting the event
    }
  };
  DefaultLoginListener listener;
  Sub first(listener, ear->heard, "first"), second(listener, ear->heard, "second");
  // Adding `first` twice must not make it hear an event twice. It hears "No" once, after `second`;
  // then both have removed themselves, and "Again" reaches just the scene.
  for (Sub* sub : {&first, &second, &first}) listener.AddSublistener(*sub);
  listener.OnLinkFailed("google", "No");
  listener.OnLinkFailed("google", "Again");
  EXPECT_THAT(ear->heard, ElementsAre("scene No", "second google No", "first google No", "scene Again"));
}

}  // namespace
}  // namespace Hux::Zentro
