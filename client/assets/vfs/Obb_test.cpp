/*
 * Runs Obb::Mount against a simulated device and a set amount of free space, one case for each way
 * the routine can end. Shop replaces the DeviceBridge and, if told to, writes the expansion file
 * when it is requested. Each case then compares the reported result, the number of requests and
 * whether the archive can be searched.
 */
#include "client/assets/vfs/Obb.h"

#include <gtest/gtest.h>

#include "client/assets/download/DriveInfo.h"
#include "client/core/runtime/DeviceBridge.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/Zip.h"
#include "engine/core/Await.h"

namespace Hux::FileSystem {
namespace {

struct Shop : DeviceBridge {
  explicit Shop(engine::OwnContentForTest& storage) : storage(storage) {}
  std::string GetExternalStorageState() override { return state; }
  std::string GetExternalStorageDirectory() override { return storage.content.Path(); }
  std::string GetPackageName() override { return "a.game"; }
  std::int32_t GetVersionCode() override { return 7; }
  void FetchExpansionFiles() override {
    ++fetched;
    if (delivers) Deliver();
  }
  // The path must match what Obb derives from the folder, the package name and version 7. The
  // single entry is called `name`, so that a test can recognise this archive by its content.
  void Deliver() { storage.Write("Android/obb/a.game/main.7.a.game.obb", engine::AsText(engine::Zip({{name, ""}}))); }

  engine::OwnContentForTest& storage;
  std::string state = "mounted", name;
  bool delivers = false;
  int fetched = 0;
};

TEST(Obb, FetchesAndMountsExpansionFileIfThereIsSpace) {
  struct Case {
    const char* name;
    bool isThere, delivers;
    std::int64_t space;
    Error result;
    int fetched;
    const char* state = "mounted";
  };
  // The sizes are 100 to download and 30 to unpack. An existing file needs 30, so 29 fails; a
  // missing one needs more than 130.
  const Case cases[] = {
      {"there", true, false, 30, Error::None, 0},
      {"no room to unpack", true, false, 29, Error::NoSpace, 0},
      {"delivered", false, true, 131, Error::None, 1},
      {"not delivered", false, false, 131, Error::DataDownloadFailed, 1},
      {"no room to download", false, true, 130, Error::NoSpace, 0},
      {"no storage", true, true, 1000, Error::PathFailed, 0, "removed"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    engine::OwnContentForTest content;
    engine::World world;
    auto installed = std::make_unique<Shop>(content);
    // Install takes over ownership, so this reference is what allows the case to configure the
    // device.
    Shop& shop = *installed;
    DeviceBridge::Install(std::move(installed));
    DriveInfo::SetSpaceForTest(c.space);
    shop.state = c.state;
    shop.name = c.name;
    shop.delivers = c.delivers;
    if (c.isThere) shop.Deliver();

    std::vector<Error> results;
    const auto mount = Obb::Mount(100, 30, [&](Error error) { results.push_back(error); });
    EXPECT_TRUE(Until(world, [&] { return !mount.IsRunning(); }));
    // Comparing the whole list also proves that the callback ran exactly once.
    EXPECT_EQ(results, std::vector{c.result});
    EXPECT_EQ(shop.fetched, c.fetched);
    EXPECT_EQ(!Manager::Instance().GetUrl(c.name).empty(), c.result == Error::None);
  }
  // Both settings outlive the test, so they are reset for the tests that follow.
  DriveInfo::SetSpaceForTest({});
  DeviceBridge::Install(std::make_unique<DeviceBridge>());
}

}  // namespace
}  // namespace Hux::FileSystem
