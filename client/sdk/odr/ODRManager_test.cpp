/*
 * Checks which manifest the on-demand content manager accepts from the backend's data, how it
 * reports low disk space, and how the default listener keeps track of downloads. The manager tests
 * log in first and then feed build lists as JSON text straight into OnData through Take. The
 * manager keeps its selected manifest between such calls, so the order of the steps within a test
 * matters. The listener test needs no login, as it calls the listener directly.
 */
#include "client/sdk/odr/ODRManager.h"

#include "client/assets/download/DriveInfo.h"
#include "client/core/runtime/Version.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/odr/ODRListener.h"
#include "engine/core/RecordReader.h"

namespace Hux::Zentro {
namespace {

struct ODRManagerTest : FixedRepliesTest {
  ODRManagerTest() {
    config.GameComponents = {CreateManager<ODRManager>};
    Login();
  }

  // Returns what OnData reports to its callback, or false if the callback isn't called. The
  // callback refers to a local variable, so it has to run before OnData returns.
  static bool Take(const char* builds) {
    bool isUsed = false;
    ODRManager::Instance()->OnData(Json::Table({{"build", engine::ReadJson(builds).value}}),
                                   [&](bool isValid) { isUsed = isValid; });
    return isUsed;
  }
  // Needs a selected manifest, since the pointer is used without a check.
  static std::string Selected() { return ODRManager::Instance()->SelectedOdrManifest()->BuildConfig; }
};

TEST_F(ODRManagerTest, KeepsTheFirstMatchingManifest) {
  // An empty list gives no manifest but still counts as an answer from the server.
  EXPECT_FALSE(Take("[]"));
  EXPECT_TRUE(ODRManager::Instance()->ReceivedDataFromServer());
  // In the first text, the second build is well formed, yet the number in "tocs" of the first
  // makes the whole call throw. Nothing may be selected from partly valid data.
  for (const char* invalid : {R"([{"manifest": [{"name": "a", "url": "u", "tocs": [1]}]}, {"manifest": []}])", "[5]"}) {
    EXPECT_THROW(Take(invalid), engine::RecordError);
    EXPECT_FALSE(ODRManager::Instance()->SelectedOdrManifest());
  }
  // The first build has another change list than the running game and must be passed over for the
  // second.
  const std::string builds = R"([{"build_config": "older", "cl": 7, "manifest": []},
                                 {"build_config": "own", "cl": )" +
                             Version::GetChangeList() + R"(, "manifest": []}])";
  EXPECT_TRUE(Take(builds.c_str()));
  EXPECT_EQ(Selected(), "own");
  // The data is accepted, but a manifest that has been selected is not replaced.
  EXPECT_TRUE(Take(R"([{"build_config": "later", "manifest": []}])"));
  EXPECT_EQ(Selected(), "own");
}

TEST_F(ODRManagerTest, ReportsLowDiskSpaceButContinues) {
  constexpr std::int64_t kMargin = 5 * 1024 * 1024;
  std::vector<std::int64_t> heard;
  const Action<const ODRErrorDetails&> listener = [&](const ODRErrorDetails& error) {
    // The cast to a reference throws if another kind of error is reported, so the test also fixes
    // the type.
    heard.push_back(dynamic_cast<const ODRAllWadsError&>(error)._allWadsSpace);
  };
  ODRManager::ErrorHandlerEvent += listener;
  // The two WADs need 400 + 600 = 1000 bytes besides the margin of 5 MiB, and the drive has one
  // byte less than that.
  DriveInfo::SetSpaceForTest(1000 + kMargin - 1);
  EXPECT_TRUE(
      Take(R"([{"manifest": [{"name": "a", "url": "u", "size": 400}, {"name": "b", "url": "u", "size": 600}]}])"));
  // The simulated space and the static event outlast this test, so both are reset before the
  // check.
  DriveInfo::SetSpaceForTest({});
  ODRManager::ErrorHandlerEvent -= listener;
  EXPECT_THAT(heard, testing::ElementsAre(1000));
}

// The name is the part of the file name before the first dot, as in "base", but ".hidden" begins
// with one and keeps its whole name.
TEST(ODRListenerTest, TracksDownloads) {
  DefaultODRListener listener;
  std::vector<std::string> ended;
  listener.ODRDownloadFinished = [&](const DefaultODRListener::ODRInfo& info) { ended.push_back(info.ToString()); };
  listener.OnODRDownloadStarted("http://host/odr/base.1.zip", 10, /*required=*/true, /*background=*/true,
                                /*requestTag=*/false);
  listener.OnODRDownloadStarted("http://host/odr/.hidden", 10, /*required=*/false, /*background=*/true,
                                /*requestTag=*/false);
  listener.OnODRDownloadProgress("http://host/odr/base.1.zip", "", 0.5f);
  // Progress for a URL that was never started must not create an entry, so the list below has two.
  listener.OnODRDownloadProgress("http://host/unknown", "", 0.9f);
  DefaultODRListener::ODRInfos coming;
  listener.GetDownloadingODRs(coming);
  ASSERT_EQ(coming.size(), 2u);
  // ".hidden" comes first in the list although it was started second.
  EXPECT_EQ(coming[0]->Name, ".hidden");
  EXPECT_EQ(coming[1]->Progress, 0.5f);

  // The second call finds no such download any more and must not send another event.
  for (int i = 0; i < 2; ++i) listener.OnODRDownloadFinished("http://host/odr/base.1.zip");
  // The finished download is shown with progress 1.00, although the last report was 0.5.
  EXPECT_THAT(ended, testing::ElementsAre("[ODRInfo] 'base' 1.00 DLR:True"));
  listener.GetDownloadingODRs(coming);
  EXPECT_EQ(coming.size(), 1u);
}

}  // namespace
}  // namespace Hux::Zentro
