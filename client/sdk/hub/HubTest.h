/*
 * Gives each test its own HTTP backend and a world whose frames the test runs itself. The
 * constructor points the config at the backend; a test may change it further before it creates the
 * hub, which the fixture does not do. Requests then reach the backend's handler, which records
 * them and takes the next reply from a queue. The mutex guards both, as the handler and the test
 * share them.
 */
#pragma once

#include <gmock/gmock.h>

#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/DefaultLoginListener.h"
#include "engine/core/Await.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "standins/backend/HttpServer.h"

namespace Hux::Zentro {

// Fixture for tests of the hub and its endpoint. The backend sends the replies set by SetReplies, then empty ones.
// `heard` records the listener's notifications, and tests can add their own entries. Only AdvanceClock advances the
// clock.
class HubTest : public testing::Test {
 protected:
  struct Reply {
    int status = 200;
    std::string text = R"({"result":{}})";
    // The default text has 13 bytes; when cut off, it is announced as 14.
    bool isCutOff = false;
  };
  struct Sent {
    std::string method, path, query, body;
  };
  struct Listener : DefaultLoginListener {
    explicit Listener(std::vector<std::string>& heard) : heard(heard) {}
    void OnLoggedIn() override { heard.push_back("logged in"); }
    void OnLoginFailed(const std::string& error) override { heard.push_back("failed " + error); }
    void OnDisconnected(const std::string& error) override { heard.push_back("disconnected " + error); }
    void OnBannedUser(const std::string& error) override { heard.push_back("banned " + error); }
    void OnSoftMaintenance(bool active) override { heard.push_back(active ? "maintenance" : "no maintenance"); }
    std::vector<std::string>& heard;
  };

  HubTest() {
    config.ApiEndpoint = backend.Url();
    config.LoginConfig.Listener = std::make_shared<Listener>(heard);
  }
  // SetNow is static, so a time changed by one test would carry over to the next.
  ~HubTest() override { Time::SetNow(Time::ToPosixTime(engine::UtcNow())); }

  // Needs a hub, as Instance is null before Hub::Create.
  static HttpEndPoint& EndPoint() { return static_cast<HttpEndPoint&>(*Hub::Instance()->ApiEndPoint()); }
  std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }

  void AdvanceClock(float seconds) {
    const engine::time::FixedStep step{seconds};
    world.RunFrame();
  }

  void SetReplies(std::vector<Reply> next) {
    const std::lock_guard lock(mutex_);
    replies_.assign(next.begin(), next.end());
  }
  std::vector<Sent> Requests() {
    const std::lock_guard lock(mutex_);
    return sent_;
  }

  engine::LogForTest log;
  std::vector<std::string> heard;
  Zentro::Config config;

 private:
  // Even 10,000 such frames add up to only 0.1 seconds.
  static constexpr float kFrameSeconds = 1e-5f;  // a normal frame, too short for any timeout

  std::mutex mutex_;
  std::deque<Reply> replies_;
  std::vector<Sent> sent_;

 protected:
  // Declared after the mutex, the queue and the record, so that it is destroyed before them: its
  // handler uses all three.
  standins::HttpServer backend{[this](const standins::HttpRequest& request, standins::HttpResponse& answer) {
    Reply reply;
    {
      // The request is recorded before it is answered, so a test that has seen the reply also
      // finds the request.
      const std::lock_guard lock(mutex_);
      sent_.push_back({request.method, request.path, request.query, {request.body.begin(), request.body.end()}});
      if (!replies_.empty()) {
        reply = replies_.front();
        replies_.pop_front();
      }
    }
    answer.Begin(reply.status, reply.text.size() + (reply.isCutOff ? 1 : 0));  // announces a byte that never comes
    answer.Write(engine::AsBytes(reply.text));
  }};
  engine::World world;
  const engine::time::FixedStep step{kFrameSeconds};
};

}  // namespace Hux::Zentro
