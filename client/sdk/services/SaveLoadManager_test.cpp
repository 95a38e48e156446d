/*
 * Runs the SaveLoadManager with a real DataManager against fixed replies, and checks the documents
 * that reach the backend. Two diaries are registered before the login, whose data already holds a
 * document with pages 4 and 5. The tests change a page, request a save, let frames pass and
 * compare the written text, so the order of keys matters. Keys that equal the known document are
 * not sent, which is why "version" is missing from most expectations.
 */
#include "client/sdk/services/SaveLoadManager.h"

#include <gmock/gmock.h>

#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/services/DataManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

struct Diary : ISaveLoadInterface {
  explicit Diary(std::string key) : key(std::move(key)) {}
  std::string_view Key() const override { return key; }
  Coroutines::Routine Save(Id, engine::Json data) override {
    // Takes a frame by default, so that a test can act in the middle of a save. A save at logout
    // includes only objects that finish at once, hence isQuick.
    if (!isQuick) co_await engine::NextFrame();
    data.Set("page", page);
  }
  Coroutines::Routine Load(Id, engine::Json data) override {
    ++loads;
    if (isBroken) throw std::runtime_error("the data cannot be read");
    // An empty table gives page 0, which is how the tests recognise a reset diary.
    page = static_cast<int>(data["page"].Integer());
    co_return;
  }
  std::string key;
  int page = 0, loads = 0;
  bool isBroken = false, isQuick = false;
};

struct SaveLoadTest : FixedRepliesTest {
  SaveLoadTest() {
    config.GameComponents = {CreateManager<DataManager>, CreateManager<SaveLoadManager>};
    loginData = JSON::Parse(R"({"ds": {"version": "1", "red": {"page": 4}, "blue": {"page": 5}}})");
    Hub& hub = Hub::Create(config);
    hub.DataManager = hub.GetManager<DataManager>();
    saves = hub.GetManager<SaveLoadManager>();
    saves->Register(red);
    saves->Register(blue);
  }
  std::vector<std::string> Written() {  // documents written since the last call
    std::vector<std::string> written;
    // Taking the calls removes them, so a second call of Written returns only later documents.
    for (const Call& call : TakeCalls()) {
      if (call.path == "/ds/7") written.push_back(call.body["data"].ToText());
    }
    return written;
  }
  void WaitFor(const Coroutines::RoutineHandle& save) {
    EXPECT_TRUE(Until(world, [&] { return !save.IsRunning(); }));
  }

  Diary red{"red"}, blue{"blue"};
  SaveLoadManager* saves = nullptr;
};

TEST_F(SaveLoadTest, FailedLoadAffectsNoOthers) {
  red.isBroken = true;
  Login();
  EXPECT_EQ(red.loads, 1);
  EXPECT_EQ(blue.page, 5) << "a failed load must not keep the others from loading";
}

TEST_F(SaveLoadTest, WritesChangesTogether) {
  Login();
  blue.page = 6;
  const auto first = saves->Save({&red});
  const auto second = saves->Save({&blue});
  WaitFor(first);
  EXPECT_FALSE(second.IsRunning());
  // Both requests joined one save. Red is left out although it was saved too, because its page is
  // still 4.
  EXPECT_THAT(Written(), ElementsAre(R"({"blue":{"page":6},"platform":"Android"})"));
  WaitFor(saves->Save({}));
  EXPECT_TRUE(Written().empty()) << "unchanged data must not be saved again";
}

TEST_F(SaveLoadTest, RetriesRefusedData) {
  Login();
  ReplyWithError("/ds/7", "^Full.");
  red.page = 9;
  // Ignoring the error keeps the session alive. The refused data must not count as stored, so the
  // second save sends page 9 again, and "platform" with it.
  WaitFor(saves->Save(/*ignoreSaveError=*/true, {&red}));
  EXPECT_EQ(Written().size(), 1u);
  Reply("/ds/7", Json::Table());
  WaitFor(saves->Save({&red}));
  EXPECT_THAT(Written(), ElementsAre(R"({"red":{"page":9},"platform":"Android"})"));
}

TEST_F(SaveLoadTest, LateAnswerDoesNotAffectTheNextSession) {
  Login();
  HoldReplies("/ds/7");
  red.page = 9;
  saves->Save({&red});
  // Logging out only after the request was sent leaves an unanswered write from the old session,
  // whose answer must not end the new one.
  EXPECT_TRUE(Until(world, [&] { return !Calls("/ds/7").empty(); }));
  Hub::Instance()->Logout();
  world.RunFrames(2);
  Hub::Instance()->Login();
  world.RunFrames(2);
  HoldReplies("");
  EXPECT_TRUE(Until(world, [] { return Hub::Instance()->IsConnected(); }));
}

TEST_F(SaveLoadTest, LogoutSavesPendingChanges) {
  Login();
  red.isQuick = true;
  red.page = 9;
  saves->Save({&red});
  Hub::Instance()->Logout();
  Login();
  EXPECT_THAT(Written(), ElementsAre(R"({"red":{"page":9},"platform":"Android"})"));
}

TEST_F(SaveLoadTest, ClearingTheDocumentResetsAllObjects) {
  Login();
  red.page = 9;
  saves->Save({&red});
  WaitFor(saves->ResetAndReload());
  EXPECT_EQ(Written().back(), R"({"version":0,"red":{},"blue":{}})") << "pending changes must be written before";
  // The reload starts in a later Update, after the routine of ResetAndReload has ended, so the
  // pages need further frames.
  EXPECT_TRUE(Until(world, [&] { return red.page == 0 && blue.page == 0; }));
}

TEST_F(SaveLoadTest, SkipsUnregisteredObjects) {
  Login();
  auto unregistered = std::make_unique<Diary>("gone");
  auto next = std::make_unique<Diary>("next");
  saves->Register(*unregistered);
  saves->Register(*next);
  red.page = 9;
  const auto save = saves->Save({unregistered.get(), &red, next.get()});
  // Covers both lists: this object leaves the pending save, and the next one leaves the running
  // save while red is still taking its frame.
  saves->Unregister(*unregistered);
  unregistered.reset();
  Until(world, [&] { return saves->IsSaving(); });
  saves->Unregister(*next);
  next.reset();
  WaitFor(save);
  EXPECT_THAT(Written(), ElementsAre(R"({"red":{"page":9},"platform":"Android"})"));
}

TEST_F(SaveLoadTest, IgnoresOtherVersions) {
  loginData = JSON::Parse(R"({"ds": {"version": "2", "red": {"page": 4}}})");
  Login();
  // Load is still called, but with an empty table: the page is 0 instead of 4.
  EXPECT_EQ(red.loads, 1);
  EXPECT_EQ(red.page, 0);
}

}  // namespace
}  // namespace Hux::Zentro
