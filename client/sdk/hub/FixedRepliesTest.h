#pragma once

#include <gmock/gmock.h>

#include <condition_variable>
#include <map>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/JSON.h"
#include "client/core/data/QueryString.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/AutoRefreshingController.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Manager.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/hub/PushManager.h"
#include "client/sdk/login/DeepLinkingManager.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/UserManager.h"
#include "engine/core/Await.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "standins/backend/HttpServer.h"

namespace Hux::Zentro {

// A hub for tests, with the managers that every login needs, the push managers if enabled, and the test's own
// GameComponents.
class HubForTest : public Hub {
  void InitializeComponents() override {
    AutoRefreshingController = AddManager<Zentro::AutoRefreshingController>();
    UserManager = AddManager<Zentro::UserManager>();
    LoginManager = AddManager<Zentro::LoginManager>();
    FacebookManager = AddManager<Zentro::FacebookManager>();
    DeepLinkingManager = AddManager<Zentro::DeepLinkingManager>();
    if (Config().UsePush) {
      ProdderManager = AddManager<Zentro::ProdderManager>();
      PushManager = AddManager<Zentro::PushManager>();
    }
    for (const ManagerType make : Config().GameComponents) AddManager(make());
  }
};

// Logs in to a test backend that has a fixed reply for each path. Each frame takes a tenth of a second of the game's
// time, but almost no real time.
class FixedRepliesTest : public testing::Test {
 protected:
  using Json = engine::Json;

  FixedRepliesTest() {
    static const engine::Registration<HubForTest, Hub> registration;
    config.ApiEndpoint = backend_.Url();
    config.HubType = engine::Class::Of<HubForTest>();
    config.UsePush = false;
  }
  ~FixedRepliesTest() override { Time::SetNow(Time::ToPosixTime(engine::UtcNow())); }

  void Login() {
    if (!Hub::Instance()) Hub::Create(config);
    Reply("/auth/login", Json::Table({{"stoken", "s"}, {"user", Json::Table({{"uid", uid}})}}));
    Reply("/account/data", loginData);
    Hub::Instance()->Login();
    ASSERT_TRUE(Until(world, [] { return Hub::Instance()->IsConnected(); }));
  }

  void Reply(const std::string& path, const Json& result, const Json& pushes = Json::List()) {
    ReplyText(path, JSON::Stringify(Json::Table({{"result", result}, {"async", pushes}})));
  }
  // The error must be one that does not end the session.
  void ReplyWithError(const std::string& path, const std::string& error) {
    ReplyText(path, JSON::Stringify(Json::Table({{"err", error}, {"result", Json::Table({{"fatal", false}})}})));
  }
  void ReplyText(const std::string& path, std::string reply) {  // sets a reply that is sent unchanged
    const std::lock_guard lock(mutex_);
    replies_[path] = std::move(reply);
  }
  // Delays replies for this path until the next call with another path, or "".
  void HoldReplies(const std::string& path) {
    const std::lock_guard lock(mutex_);
    heldPath_ = path;
    released_.notify_all();
  }

  struct Call {
    std::string path;
    Json query, body;  // the query as a flat table
  };
  std::vector<Call> TakeCalls() {  // returns the requests since the last TakeCalls, in order
    const std::lock_guard lock(mutex_);
    std::vector<Call> calls;
    for (const RawCall& call : std::exchange(calls_, {})) calls.push_back(Read(call));
    return calls;
  }
  std::vector<Json> Calls(const std::string& path) {  // returns the queries of the requests for this path
    const std::lock_guard lock(mutex_);
    std::vector<Json> calls;
    for (const RawCall& call : calls_) {
      if (call.path == path) calls.push_back(Read(call).query);
    }
    return calls;
  }

  engine::LogForTest log;
  engine::World world;
  Zentro::Config config;
  Json loginData = Json::Table();
  int uid = 7;
  const engine::time::FixedStep step{0.1f};

 private:
  struct RawCall {
    std::string path, query, body;
  };
  static Call Read(const RawCall& call) { return {call.path, QueryString::Parse(call.query), JSON::Parse(call.body)}; }

  void Answer(const standins::HttpRequest& request, standins::HttpResponse& answer) {
    std::string reply = "{\"result\":{}}";
    {
      std::unique_lock lock(mutex_);
      calls_.push_back({request.path, request.query, {request.body.begin(), request.body.end()}});
      released_.wait(lock, [&] { return heldPath_ != request.path; });
      if (const auto found = replies_.find(request.path); found != replies_.end()) reply = found->second;
    }
    answer.Send(200, reply);
  }

  std::mutex mutex_;
  std::condition_variable released_;
  std::string heldPath_;
  std::map<std::string, std::string> replies_;
  std::vector<RawCall> calls_;
  standins::HttpServer backend_{[this](const auto& request, auto& answer) { Answer(request, answer); }};
};

}  // namespace Hux::Zentro
