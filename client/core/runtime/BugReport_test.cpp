#include "client/core/runtime/BugReport.h"

#include <gtest/gtest.h>

#include "client/core/data/Encoding.h"
#include "client/core/runtime/DeviceBridge.h"
#include "engine/app/Driver.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"

namespace Hux {
namespace {

struct Handler : CrashHandler {
  std::string crash;
  std::string GetLastCrash() override { return crash; }
  std::string GetDataDirectory() override { return "/tmp"; }
  void ThrowException() override {}
  void ThrowExceptionOnThread() override {}
};

struct ReportingDevice : DeviceBridge {
  Handler handler;
  CrashHandler* GetCrashHandler() override { return &handler; }
};

struct BugReportTest : testing::Test {
  engine::Headless game{{.width = 96, .height = 48}};  // without the client, which quits after an exception
  std::vector<std::string> prepared;                   // data of each report, just before it is sent
  int failures = 0;
  engine::log::Subscription listening = engine::log::Listen(
      [this](const auto& line) { failures += line.text.starts_with("Error sending bug report attempt #1: "); });

  BugReportTest() {
    engine::Json(BugReport::GetData()).Remove("uid");  // nobody has signed in
    engine::SceneObject* camera = engine::SceneObject::Create("Camera");
    camera->Add<engine::Camera>();
    camera->tag = "MainCamera";
    BugReport::OnBugReport += [this] {
      engine::Json data = engine::Json::Table();
      for (const char* key : {"type", "condition", "stack", "log"}) data.Set(key, BugReport::GetData()[key]);
      prepared.push_back(data.ToText());
    };
  }
  ~BugReportTest() override {
    BugReport::OnBugReport = nullptr;
    DeviceBridge::Install(std::make_unique<DeviceBridge>());
  }
  void AwaitReports(int count) {
    while (failures < count) game.RunFrames(1);  // sending fails, because nothing listens at the address
  }
};

constexpr const char* kNowhere = "http://127.0.0.1:9/";

TEST_F(BugReportTest, PreviousCrashIsSentOnceThePlayerIsKnown) {
  auto owned = std::make_unique<ReportingDevice>();
  owned->handler.crash = R"({"type": "native", "name": "SIGSEGV", "callstack": ["a", "b"], "log": "x\n\ny"})";
  DeviceBridge::Install(std::move(owned));
  BugReport::Init(kNowhere);
  game.RunFrames(3);
  EXPECT_TRUE(prepared.empty());
  BugReport::AddData("uid", "77");
  BugReport::AddData("uid", "77");
  AwaitReports(1);
  EXPECT_EQ(prepared,
            std::vector<std::string>{R"({"type":"native","condition":"SIGSEGV","stack":"a\nb\n","log":["x","y"]})"});
  EXPECT_EQ(BugReport::GetData("condition"), "");
  EXPECT_EQ(BugReport::GetData("uid"), "77");
  EXPECT_EQ(BugReport::GetData("sl"), std::nullopt);
}

TEST_F(BugReportTest, OnlyTheFirstExceptionOfARunIsReported) {
  BugReport::Init(kNowhere);
  BugReport::RegisterLogger();
  std::thread([] {
    for (int i = 0; i < 2; ++i) engine::log::Write(engine::log::Level::Exception, "error " + std::to_string(i), "here");
  }).join();
  EXPECT_TRUE(BugReport::DidCrash());
  AwaitReports(1);
  game.RunFrames(3);
  EXPECT_EQ(prepared,
            std::vector<std::string>{R"({"type":"exception","condition":"error 0","stack":"here","log":null})"});
  BugReport::UnRegisterLogger();
  const engine::Picture screen = engine::DecodePicture(Encoding::FromBase64String(*BugReport::GetData("screen")));
  EXPECT_EQ(screen.width, 360);
  EXPECT_EQ(screen.height, 180);
}

TEST_F(BugReportTest, ForcedCrashThrowsWithoutTheNativeLibrary) {
  EXPECT_THROW(BugReport::ForceHardCrash(), std::runtime_error);
}

}  // namespace
}  // namespace Hux
