/*
 * Logs in against fixed replies with two extra managers on the hub, then drives several services
 * directly. Some tests hand parsed JSON to a manager's OnData, and one sets a reply and runs the
 * world until its callback has fired.
 */
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/services/AnnouncementManager.h"
#include "client/sdk/services/CrashManager.h"
#include "client/sdk/services/OTAManager.h"
#include "client/sdk/services/SodaAPI.h"

namespace Hux::Zentro {
namespace {

// Services that this game's hub does not use.
struct DormantServicesTest : FixedRepliesTest {
  DormantServicesTest() {
    // Filled before Login, so that the hub has both managers by the time a test calls Get.
    config.GameComponents = {CreateManager<OTAManager>, CreateManager<AnnouncementManager>};
    Login();
  }
  template <class T>
  static T& Get() {
    return *Hub::Instance()->GetManager<T>();
  }
  static Json Read(const char* text) { return engine::ReadJson(text).value; }
};

TEST_F(DormantServicesTest, PacksNeedASecureUrl) {
  int answers = 0;
  // The callback adds its bool, so only an answer of true is counted. The final 1 means one such
  // answer, although the file's address is plain http.
  Get<OTAManager>().OnData(Read(R"({"files": [{"name": "Harbor", "url": "http://127.0.0.1:9/a.zip"}]})"),
                           [&](bool isValid) { answers += isValid; });
  Until(world, [&] { return answers > 0; });
  EXPECT_EQ(answers, 1);
}

TEST_F(DormantServicesTest, NewAnnouncementsReplaceOldOnes) {
  auto& announcements = Get<AnnouncementManager>();
  announcements.OnData(Read(R"({"msgs": [{"id": "a", "header": "New", "time": 5}]})"), [](bool) {});
  EXPECT_EQ(announcements.Messages().at(0).header, "New");
  // A table without "msgs" must empty the list, not keep the earlier message.
  announcements.OnData(Read("{}"), [](bool) {});
  EXPECT_TRUE(announcements.Messages().empty());
}

TEST_F(DormantServicesTest, UnknownWaysToCrashDoNothing) {
  EXPECT_FALSE(CrashManager::ProcessForceCrash("in no known way"));
}

TEST_F(DormantServicesTest, RequestsACertificate) {
  Reply("/wske/cert", "-----BEGIN");
  std::string heard;
  SodaAPI(*Hub::Instance()->ApiEndPoint()).GenerateCertificate([&](const std::string&, const std::string& certificate) {
    heard = certificate;
  });
  EXPECT_TRUE(Until(world, [&] { return heard == "-----BEGIN"; }));
}

}  // namespace
}  // namespace Hux::Zentro
