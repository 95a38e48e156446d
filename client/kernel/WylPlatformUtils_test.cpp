#include "client/kernel/WylPlatformUtils.h"

#include <gmock/gmock.h>

#include "client/core/runtime/DeviceBridge.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"

namespace WylCommon {
namespace {

TEST(WylPlatformUtils, FallsBackToTheEnginesFolder) {
  struct WithoutCard : Hux::DeviceBridge {
    std::string GetFilesDir() override { return "/data/game"; }
    std::string GetExternalFilesDir() override { throw std::runtime_error("no card"); }
  };
  const std::string& kept = engine::directories::Persistent();
  EXPECT_EQ(WylPlatformUtils::GetGameRulesConfigDir(), kept + "/Config");

  Hux::DeviceBridge::Install(std::make_unique<WithoutCard>());
  std::vector<std::string> heard;
  const auto subscription = engine::log::Listen([&](const engine::log::Line& line) { heard.push_back(line.text); });
  EXPECT_EQ(WylPlatformUtils::GetWritableFilesDir(), "/data/game");
  EXPECT_TRUE(heard.empty());
  EXPECT_EQ(WylPlatformUtils::GetPerisistentSaveDir_Public(), kept);
  EXPECT_THAT(heard, testing::ElementsAre(testing::HasSubstr("Badness during public path query")));
  Hux::DeviceBridge::Install(std::make_unique<Hux::DeviceBridge>());
}

}  // namespace
}  // namespace WylCommon
