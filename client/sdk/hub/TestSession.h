#pragma once

#include <gmock/gmock.h>

#include <chrono>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "client/core/data/JSON.h"
#include "client/core/data/QueryString.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/AutoRefreshingController.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Manager.h"
#include "client/sdk/login/DeepLinkingManager.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/UserManager.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "standins/backend/HttpServer.h"

namespace Hux::Zentro {

// For tests: a hub with the managers that every login needs, and those that the test names.
class TestHub : public Hub {
  void InitializeComponents() override {
    AutoRefreshingController = AddManager<Zentro::AutoRefreshingController>();
    UserManager = AddManager<Zentro::UserManager>();
    LoginManager = AddManager<Zentro::LoginManager>();
    FacebookManager = AddManager<Zentro::FacebookManager>();
    DeepLinkingManager = AddManager<Zentro::DeepLinkingManager>();
    for (const ManagerType make : Config().GameComponents) AddManager(make());
  }
};

// For tests: the way into a session at a backend that has a fixed reply for each path. A frame moves the game's time by
// a tenth of a second, and takes next to nothing.
class TestSession : public testing::Test {
 protected:
  using Json = engine::Json;

  TestSession() {
    static const engine::Registration<TestHub, Hub> registration;
    engine::time::SetFixedStep(0.1f);
    config.ApiEndpoint = backend_.Url();
    config.HubType = engine::Class::Of<TestHub>();
  }
  ~TestSession() override {
    engine::time::SetFixedStep(0);
    Time::SetNow(Time::ToPosixTime(engine::UtcNow()));
  }

  void Login() {
    if (!Hub::Instance()) Hub::Create(config);
    Reply("/auth/login", Json::Table({{"stoken", "s"}, {"user", Json::Table({{"uid", uid}})}}));
    Reply("/account/data", loginData);
    Hub::Instance()->Login();
    ASSERT_TRUE(RunUntil([] { return Hub::Instance()->IsConnected(); }));
  }
  void RunFrames(int count) {
    for (; count > 0; --count) world.RunFrame();
  }
  bool RunUntil(const std::function<bool()>& isSo) {  // false when it takes too long
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!isSo()) {
      if (std::chrono::steady_clock::now() > deadline) return false;
      world.RunFrame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
  }

  void Reply(const std::string& path, const Json& result) {
    const std::lock_guard lock(mutex_);
    replies_[path] = JSON::Stringify(Json::Table({{"result", result}}));
  }
  void Refuse(const std::string& path, const std::string& error) {  // which leaves the session as it is
    const std::lock_guard lock(mutex_);
    replies_[path] = JSON::Stringify(Json::Table({{"err", error}, {"result", Json::Table({{"fatal", false}})}}));
  }
  std::vector<Json> Calls(const std::string& path) {  // the queries that came there, as flat tables
    const std::lock_guard lock(mutex_);
    std::vector<Json> calls;
    for (auto [call, end] = calls_.equal_range(path); call != end; ++call) {
      calls.push_back(QueryString::Parse(call->second));
    }
    return calls;
  }

  engine::World world;
  Zentro::Config config;
  Json loginData = Json::Table();
  int uid = 7;

 private:
  void Answer(const standins::HttpRequest& request, standins::HttpAnswer& answer) {
    std::string reply = "{\"result\":{}}";
    {
      const std::lock_guard lock(mutex_);
      calls_.emplace(request.path, request.query);
      if (const auto found = replies_.find(request.path); found != replies_.end()) reply = found->second;
    }
    answer.Send(200, reply);
  }

  std::mutex mutex_;
  std::map<std::string, std::string> replies_;
  std::multimap<std::string, std::string> calls_;
  standins::HttpServer backend_{[this](const auto& request, auto& answer) { Answer(request, answer); }};
};

}  // namespace Hux::Zentro
