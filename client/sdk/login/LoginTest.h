/*
 * Lets tests sign in through two fake services, with the backend's replies fixed as well. A
 * FakeService holds what one service will answer, and the FakeAuthenticator of the same name reads
 * it by reference at each call, so a test can change the behaviour between calls. The fixture
 * first clears the preferences and resets both services, then fills the config and creates the hub
 * from it. A test starts a login, runs the world until the hub is connected or enough events were
 * heard, and compares what the listener recorded.
 */
#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/DefaultLoginListener.h"
#include "client/sdk/login/DeviceAuthenticator.h"
#include "client/sdk/login/TosManager.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {

// A sign-in service that the test controls.
struct FakeService {
  bool isOpen = true, isLoggedIn = false;
  std::string error;
  engine::Json credentials;
  std::string throwsIn;  // the method that throws
  bool isSlow = false;   // keeps the callback in `pendingCallback`, for the test to call
  Action<const std::string&, const engine::Json&> pendingCallback;
  int logouts = 0;

  // Creates the service at its first use and returns the same one from then on. The map outlives
  // each test and never moves its elements, so the references that authenticators hold stay valid
  // when another name is added.
  static FakeService& Of(std::string_view name) {
    static std::map<std::string, FakeService, std::less<>> services;
    return services.try_emplace(std::string(name)).first->second;
  }
};

// The name is a template argument, so it must be an array with static storage, such as kFacebook
// below.
template <const char* name, AuthenticatorQuality quality>
class FakeAuthenticator : public Authenticator {
  struct Identity : AuthData {
    using AuthData::AuthData;
    std::string Name() const override { return "somebody"; }
    std::string Email() const override { return {}; }
  };
  FakeService& service_ = FakeService::Of(name);

 public:
  std::string Name() const override { return name; }
  AuthenticatorQuality Quality() const override { return quality; }
  bool IsLoggedIn() const override { return service_.isLoggedIn; }
  void Init(const Json&, Action<const std::string&, bool> callback) override {
    if (service_.throwsIn == "Init") throw std::runtime_error("no service");
    callback("", service_.isOpen);
  }
  void Authenticate(bool silent, Action<const std::string&, const Json&> callback) override {
    // The two modes fail separately: "Authenticate silently" makes only the silent attempt throw,
    // "Authenticate" only the other one.
    if (service_.throwsIn == (silent ? "Authenticate silently" : "Authenticate"))
      throw std::runtime_error("no service");
    // A silent attempt is answered at once even if the service is slow. A second slow attempt
    // replaces the callback kept from the first.
    if (service_.isSlow && !silent) {
      service_.pendingCallback = callback;
    } else {
      // A silent attempt never reports an error: if nobody is logged in, it gets "" and an empty
      // Json(). Otherwise `error` is passed on together with the credentials, even when it isn't
      // empty.
      callback(silent ? "" : service_.error, silent && !service_.isLoggedIn ? Json() : service_.credentials);
    }
  }
  void Logout() override { ++service_.logouts; }
  std::shared_ptr<AuthData> GetAuthData(const Json& record) override {
    return std::make_shared<Identity>(record, *this);
  }
};

// A hub with two sign-in services besides the device, and a listener that records each event, then calls `then`.
class LoginTest : public FixedRepliesTest {
 protected:
  struct Listener : DefaultLoginListener {
    std::vector<std::string> heard;
    std::function<void(const std::string&)> then;

    void Record(const std::string& what) {
      // Recorded before `then` runs, so `then` already finds this event at the end of `heard`.
      heard.push_back(what);
      if (then) then(what);
    }
    void OnLoginFailed(const std::string& error) override { Record("failed " + error); }
    void OnBannedUser(const std::string& error) override { Record("banned " + error); }
    void OnDisconnected(const std::string& error) override { Record("disconnected " + error); }
    void OnUpdateRequired(const std::string& link) override { Record("update " + link); }
    void OnLoginSupportUrl(const std::string& error, const std::string& link) override {
      Record("support " + error + " " + link);
    }
    void OnLinkFailed(const std::string& name, const std::string& error) override {
      Record("not linked " + name + " " + error);
    }
    void OnLinkAlreadyLinked(const std::string& name) override { Record("already linked " + name); }
    void OnLinkSuccess(const std::string& name) override { Record("linked " + name); }
    void OnSoftMaintenance(bool active) override { Record(active ? "maintenance" : "no maintenance"); }
    void OnLoggedIn() override {
      Record("logged in");
      DefaultLoginListener::OnLoggedIn();
    }
  };
  static constexpr char kFacebook[] = "facebook", kGoogle[] = "google";

  LoginTest() {
    engine::preferences::DeleteAll();
    for (const char* name : {kFacebook, kGoogle}) {
      // Assigning resets the service in place; erasing it from the map would leave dangling
      // references in authenticators that still exist.
      FakeService::Of(name) = {};
      FakeService::Of(name).credentials = Json::Table({{"key", name}});
    }
    ReplyJson("/auth/login", R"({"stoken":"TOKEN-1","auth_data":{"id":"d1"},"user":{"uid":"1001","name":"Tester"}})");

    // The listener already exists here, though it is declared last, because member initializers
    // run before the constructor's body.
    config.LoginConfig.Listener = listener;
    config.LoginConfig.Authenticators = {CreateAuthenticator<DeviceAuthenticator>,
                                         CreateAuthenticator<FakeAuthenticator<kFacebook, AuthenticatorQuality::High>>,
                                         CreateAuthenticator<FakeAuthenticator<kGoogle, AuthenticatorQuality::High>>};
    config.GameComponents = {CreateManager<TosManager>};
    hub = &Hub::Create(config);
    logins = hub->LoginManager;
  }

  void ReplyJson(const std::string& path, const std::string& result) {
    // The result is inserted as raw JSON, so it must be valid by itself: {"a":1} is sent as
    // {"result":{"a":1}}.
    ReplyText(path, R"({"result":)" + result + "}");
  }
  static std::vector<std::string> Paths(const std::vector<Call>& calls) {
    std::vector<std::string> paths;
    for (const Call& call : calls) paths.push_back(call.path);
    return paths;
  }
  bool Login() {
    hub->Login();
    return Until(world, [&] { return hub->IsConnected(); });
  }
  bool RunUntilHeard(std::size_t count) {
    // Counts all events since the last TakeHeard, including those heard before this call.
    return Until(world, [&] { return listener->heard.size() >= count; });
  }
  std::vector<std::string> TakeHeard() { return std::exchange(listener->heard, {}); }

  std::shared_ptr<Listener> listener = std::make_shared<Listener>();
  Hub* hub = nullptr;
  LoginManager* logins = nullptr;
};

}  // namespace Hux::Zentro
