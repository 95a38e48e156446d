/*
 * Replaces the device bridge to check both outcomes of a folder query: a reported folder is used
 * silently, while a failing query is logged and answered with the engine's persistent folder.
 */
#include "client/kernel/WylPlatformUtils.h"

#include <gmock/gmock.h>

#include "client/core/runtime/DeviceBridge.h"
#include "engine/core/LogForTest.h"
#include "engine/platform/Directories.h"

namespace WylCommon {
namespace {

TEST(WylPlatformUtils, FallsBackToTheEnginesFolder) {
  struct WithoutCard : Hux::DeviceBridge {
    std::string GetFilesDir() override { return "/data/game"; }
    std::string GetExternalFilesDir() override { throw std::runtime_error("no card"); }
  };
  const std::string& persistentFolder = engine::directories::Persistent();
  // The bridge present by default reports no folder, so the fallback applies here too.
  EXPECT_EQ(WylPlatformUtils::GetGameRulesConfigDir(), persistentFolder + "/Config");

  Hux::DeviceBridge::Install(std::make_unique<WithoutCard>());
  engine::LogForTest log;
  EXPECT_EQ(WylPlatformUtils::GetWritableFilesDir(), "/data/game");
  EXPECT_THAT(log.Take(), testing::IsEmpty());
  EXPECT_EQ(WylPlatformUtils::GetPerisistentSaveDir_Public(), persistentFolder);
  EXPECT_THAT(log.Take(), testing::ElementsAre(testing::HasSubstr("Badness during public path query")));
  // The bridge is global, so later tests need a plain one back.
  Hux::DeviceBridge::Install(std::make_unique<Hux::DeviceBridge>());
}

}  // namespace
}  // namespace WylCommon
