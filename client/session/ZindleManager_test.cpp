/*
 * These tests run commands through the manager for a logged-in player and check the requests and
 * replies that result. A trial command has an effect that each test can swap, and writes its
 * replies to a list in the fixture. Requests go out while the world's frames run, so a test queues
 * first, then waits, then compares.
 */
#include <gmock/gmock.h>

#include "client/session/PlayerTest.h"

// Commands for these tests, in a namespace like the real ones.
namespace Zindle::Trial {

struct Ring : ZindleCommand {
  std::string bell;
  // Succeeds unless a test replaces it, so tests only set the effects that should fail or queue
  // more.
  std::function<bool()> effect = [] { return true; };
  std::vector<std::string>* heard = nullptr;

  Ring(std::string bell) : bell(std::move(bell)) {}
  bool ExecuteClient() override { return effect(); }
  // Joins error and data without a space: a refusal with null data gives "failed refusednull".
  void HandleResponse(const std::string& err, const engine::Json& data) override {
    if (heard) heard->push_back(bell + " " + err + data.ToText());
  }
  // Only `bell` is described, so `effect` and `heard` stay out of the request.
  static void describe(auto& type) { Fields<&Ring::bell>(type); }
};
REGISTER_CLASS(Ring, ZindleCommand);

struct Unknown : ZindleCommand {  // not registered, so it can't be sent
  // A runtime_error is no logic_error, so the test for unsendable commands fails if the command is
  // applied before it is checked.
  bool ExecuteClient() override { throw std::runtime_error("The command was applied"); }
};

}  // namespace Zindle::Trial

namespace {

using testing::ElementsAre;
using Zindle::Trial::Ring;

struct ZindleTest : PlayerTest {
  std::shared_ptr<Ring> Make(const char* bell) {
    auto ring = std::make_shared<Ring>(bell);
    ring->heard = &heard;
    return ring;
  }
  std::vector<std::string> Sent(std::size_t count) {  // waits for `count` commands, then briefly for more
    std::vector<std::string> bells;
    // Adds to `bells` on every poll, so commands that arrive in different frames are counted
    // together.
    const auto take = [&] {
      for (const Call& call : TakeCalls()) {
        if (call.path != "/world/zindleCommand/Trial/Ring") continue;
        // The command travels as JSON text inside the JSON body, and so needs a second parse.
        const Json command = Hux::JSON::Parse(call.body["cmd"].Text());
        EXPECT_EQ(command["uid"].Integer(), uid);
        EXPECT_EQ(command["tid"].Text().size(), 36u);
        EXPECT_EQ(command.Size(), 4u) << command.ToText();
        bells.emplace_back(command["bell"].Text());
      }
      return bells.size() >= count;
    };
    EXPECT_TRUE(Until(world, take));
    // Without these frames a surplus command would go unnoticed, because the wait ends as soon as
    // `count` is reached.
    world.RunFrames(20);
    take();
    return bells;
  }
  std::vector<std::string> heard;
};

TEST_F(ZindleTest, OnlyCommandsThatTookEffectAreSent) {
  // Before the first login the call throws; after a logout, as tested further down, it does
  // nothing.
  EXPECT_THROW(ZindleManager::QueueCommand(Make("early")), std::exception);
  Login();
  TakeCalls();
  const auto refused = Make("refused");
  const auto broken = Make("broken");
  const auto outer = Make("outer");
  refused->effect = [] { return false; };
  // "within" takes effect by itself, so it is sent although the command around it fails.
  broken->effect = [&]() -> bool {
    ZindleManager::QueueCommand(Make("within"));
    throw std::runtime_error("The command failed");
  };
  outer->effect = [&] {
    ZindleManager::QueueCommand(Make("inner"));
    return true;
  };
  ZindleManager::QueueCommand(refused);
  EXPECT_THROW(ZindleManager::QueueCommand(broken), std::runtime_error);
  ZindleManager::QueueCommand(outer);
  // From here on each command would succeed if applied again, so one that was wrongly kept would
  // show up below.
  refused->effect = broken->effect = outer->effect = [] { return true; };
  EXPECT_THAT(Sent(3), ElementsAre("within", "outer", "inner"));
}

// False has three causes here: no effect, an exception, and no session.
TEST_F(ZindleTest, TryCommandTellsWhetherItTookEffect) {
  Login();
  const auto idle = Make("idle");
  const auto broken = Make("broken");
  idle->effect = [] { return false; };
  broken->effect = []() -> bool { throw std::runtime_error("The command failed"); };
  EXPECT_TRUE(ZindleManager::TryCommand(Make("whole")));
  EXPECT_FALSE(ZindleManager::TryCommand(idle));
  EXPECT_FALSE(ZindleManager::TryCommand(broken));
  Hub::Instance()->Logout();
  world.RunFrames(2);
  EXPECT_FALSE(ZindleManager::TryCommand(Make("late")));
}

TEST_F(ZindleTest, RepliesReachTheirCommandsById) {
  Login();
  const auto known = Make("known");
  const auto unknown = Make("unknown");
  const auto failed = Make("failed");
  // One reply serves both requests, keyed by command id. The entry for `unknown` is a bare 7
  // instead of a table, and reaches the command as null.
  Reply("/world/zindleCommand/Trial/Ring", Json::Table({{known->tid, Json::Table({{"tone", 5}})}, {unknown->tid, 7}}));
  ZindleManager::QueueCommand(known);
  ZindleManager::QueueCommand(unknown);
  // Both replies must be in before the next line changes what the server answers.
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 2; }));
  ReplyWithError("/world/zindleCommand/Trial/Ring", "refused");
  ZindleManager::QueueCommand(failed);
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 3; }));
  EXPECT_THAT(heard, ElementsAre(R"(known {"tone":5})", "unknown null", "failed refusednull"));
}

TEST_F(ZindleTest, SeveralCommandsCanShareARequest) {
  Login();
  TakeCalls();
  Reply("/world/zindleCommands", Json::Table({{"t", 5}}));
  ZindleAPI api(*Hub::Instance()->ApiEndPoint());
  // Stays null until the callback runs, which also tells the wait below when to stop.
  Json answer;
  api.ExecuteCommands({Make("one"), Make("two")}, [&](const std::string& error, const CommandResponse& response) {
    EXPECT_EQ(error, "");
    answer = response.result;
  });
  EXPECT_TRUE(Until(world, [&] { return !answer.IsNull(); }));
  EXPECT_EQ(answer["t"].Integer(), 5);
  const std::vector<Call> calls = TakeCalls();
  const auto call = std::ranges::find(calls, "/world/zindleCommands", &Call::path);
  ASSERT_NE(call, calls.end());
  const Json commands = call->body["cmds"];
  ASSERT_EQ(commands.Size(), 2u);
  // The type is the namespace below Zindle plus the struct's name.
  EXPECT_EQ(commands[1]["type"].Text(), "Trial/Ring");
  EXPECT_EQ(Hux::JSON::Parse(commands[1]["cmd"].Text())["bell"].Text(), "two");
}

TEST_F(ZindleTest, CommandsThatCannotBeSentHaveNoEffect) {
  Login();
  EXPECT_THROW(ZindleManager::QueueCommand(std::make_shared<Zindle::Trial::Unknown>()), std::logic_error);
  Hub::Instance()->Logout();
  world.RunFrames(3);
  TakeCalls();
  int effects = 0;
  const auto late = Make("late");
  const auto next = Make("next");
  // Always true, but counts how often either command is applied.
  late->effect = next->effect = [&] { return ++effects > 0; };
  ZindleManager::QueueCommand(late);
  EXPECT_EQ(effects, 0);
  Login();
  ZindleManager::QueueCommand(next);
  // "late" is missing, so it was dropped at the logout and not saved for the next session.
  EXPECT_THAT(Sent(1), ElementsAre("next"));
}

TEST_F(ZindleTest, CommandWithoutAPlayerDoesNotBlockOthers) {
  Login();
  TakeCalls();
  const auto nobody = Make("nobody");
  nobody->uid = 0;
  EXPECT_THROW(ZindleManager::QueueCommand(nobody), std::logic_error);
  // Would never go out if the refused command were still in the queue ahead of it.
  ZindleManager::QueueCommand(Make("next"));
  EXPECT_THAT(Sent(1), ElementsAre("next"));
}

}  // namespace
