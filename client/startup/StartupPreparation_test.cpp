#include <gtest/gtest.h>

#include "client/assets/download/Cache.h"
#include "client/core/runtime/DeviceBridge.h"
#include "client/core/runtime/Version.h"
#include "client/startup/fragments/StartFrag_CheckClientVersion.h"
#include "client/startup/fragments/StartFrag_CheckNetwork.h"
#include "client/startup/fragments/StartFrags_Permissions.h"
#include "client/startup/ODRCRCStore.h"
#include "client/startup/StartupSequencer.h"
#include "engine/app/Driver.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/LogForTest.h"
#include "standins/backend/Backend.h"

namespace WylApp {
namespace {

struct PreparationTest : testing::Test {
  // Whether the fragment finishes within `seconds`. Each update counts as half a second.
  bool Ends(IStartFrag& fragment, float seconds) {
    // Counted time runs ahead of real time: a limit of 10 allows 20 updates, with about 100 ms of
    // sleep in total. The sleep and the frame give work outside the fragment a chance to get done
    // between two updates.
    for (float time = 0; time < seconds; time += 0.5f) {
      if (fragment.StartFrag_UpdateUntilDone(sequencer, 0.5f)) return true;
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      game.RunFrames(1);
    }
    return false;
  }

  const engine::LogForTest log;
  engine::Headless game;
  StartupSequencer sequencer{[](StartupSequencer&) {}};
};

TEST_F(PreparationTest, AnyAnswerShowsThatTheDeviceIsOnline) {
  standins::Backend backend;
  // A 404 is still an answer, so the check has to finish.
  backend.AddFault({.route = "/check", .status = 404});
  StartFrag_CheckNetwork check(backend.Url() + "/check");
  EXPECT_TRUE(Ends(check, 1000));
}

TEST(CompatVersionInfoTest, TellsWhichClientsTheBackendAccepts) {
  // Maintenance wins even over a matching version. One match among several dev_version lines is
  // enough, with or without a space after the colon, and a page that names no version accepts the
  // client.
  const struct {
    const char* page;
    int client;
    enClientCompat compatibility;
  } cases[] = {{"dev_version: 121\nmode: maintenance", 121, COMPAT_ServerMaint},
               {"dev_version: 120\ndev_version:121", 121, COMPAT_ClientOkay},
               {"dev_version: 120", 121, COMPAT_ClientOutdated},
               {"dev_version: none", 0, COMPAT_ClientOkay},
               {"tag: LOCAL", 121, COMPAT_ClientOkay}};
  for (const auto& each : cases) {
    EXPECT_EQ(CompatVersionInfo::ParseForSingle(each.page, each.client).CheckVersionReasonable(), each.compatibility)
        << each.page;
  }
}

TEST_F(PreparationTest, ReadsTheAdvertisingIdUnlessThereIsAnError) {
  struct Device : Hux::DeviceBridge {
    std::string answer;
    void FetchAdvertisingId(const std::string& receiver, const std::string& message) override {
      engine::World::Instance().PostMessage(receiver, message, answer);
    }
  };
  auto device = std::make_unique<Device>();
  // Moving the unique_ptr leaves the device at its address, so later writes through this reference
  // reach the installed one.
  std::string& answer = device->answer;
  Hux::DeviceBridge::Install(std::move(device));
  const auto fetch = [&](const char* reply) {
    answer = reply;
    StartFrag_AosRetrieveAdvertId fragment;
    fragment.StartFrag_Enter(sequencer);
    EXPECT_TRUE(Ends(fragment, 10)) << reply;
    return fmt::format("{} {}", Hux::Version::AndroidAdvertisingId, Hux::Version::AndroidAdvertisingAllowTracking);
  };
  // The good reply comes first, so that the two bad ones must clear the stored id and permission
  // to give " 0".
  EXPECT_EQ(fetch(R"({"advertId": "a1", "advertAllowTrack": true, "err": "OKAY"})"), "a1 1");
  EXPECT_EQ(fetch(R"({"advertId": "a1", "advertAllowTrack": true, "err": "denied"})"), " 0");
  EXPECT_EQ(fetch("no JSON"), " 0");
  // The bridge is shared by the whole process, so a plain one is put back for later tests.
  Hux::DeviceBridge::Install(std::make_unique<Hux::DeviceBridge>());
}

TEST_F(PreparationTest, ChecksumIsStoredUntilTheFileChanges) {
  ODRCRCStore store;
  // Starts at 7 to show that a failed lookup sets the result to 0.
  std::int64_t crc = 7;
  EXPECT_FALSE(store.GetCRC("never/stored", crc));
  EXPECT_EQ(crc, 0);
  const std::filesystem::path file = Hux::Cache::CacheFolder() + "/a/b.pack";
  engine::WriteFile(file, {});
  // Needs more than 32 bits; cut to 32, it would come back as 1.
  store.SetCRC("a/b.pack", 0x1'0000'0001);
  // A new store finds the value too, so it isn't kept in the object alone.
  EXPECT_TRUE(ODRCRCStore().GetCRC("a/b.pack", crc));
  EXPECT_EQ(crc, 0x1'0000'0001);
  std::filesystem::last_write_time(file, std::filesystem::last_write_time(file) + std::chrono::seconds(1));
  EXPECT_FALSE(store.GetCRC("a/b.pack", crc)) << "the checksum of a file that has changed must not be used";
}

}  // namespace
}  // namespace WylApp
