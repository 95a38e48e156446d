#include "client/session/NoxCriticalError.h"

#include "client/ui/kit/KitTest.h"

namespace {

using WylApp::NoxCriticalError;

struct NoxCriticalErrorTest : KitTest {
  ~NoxCriticalErrorTest() override { NoxCriticalError::Close(); }
  engine::SceneObject* Part(const char* name) {
    EXPECT_TRUE(Until(NoxCriticalError::Instance));
    return Hux::Util::GetObjectExactMatch(&NoxCriticalError::Instance()->Owner(), name);
  }
  std::string TextOf(const char* part) { return Part(part)->GetInChildren<toolkit::Label>()->Text(); }
  void TapOnPart(const char* name) {
    Settle();
    TapOn(*Part(name));
  }
};

TEST_F(NoxCriticalErrorTest, TheLatestMessageShows) {
  NoxCriticalError::Close();
  NoxCriticalError::ShowError("no text that anybody wrote");
  NoxCriticalError::ShowError("^Water in the hold");
  EXPECT_EQ(TextOf("MessageText"), "Water in the hold");
  EXPECT_FALSE(Part("RightButton")->IsActive());
  NoxCriticalError::ShowQuitApp();
  EXPECT_TRUE(Part("RightButton")->IsActive());
  EXPECT_EQ(windows->GetStack(Layer("Critical")).size(), 1u);
  TapOnPart("RightButton");
  Settle();
  EXPECT_FALSE(NoxCriticalError::Instance());
  EXPECT_TRUE(windows->GetStack(Layer("Critical")).empty());
}

TEST_F(NoxCriticalErrorTest, AnAnswerThatLeadsToAnotherMessageLeavesThatOpen) {
  int tries = 0;
  std::function<void()> ask = [&] {
    NoxCriticalError::ShowLoginRetry([&] {
      if (++tries < 2) ask();
    });
  };
  ask();
  TapOnPart("LeftButton");
  EXPECT_TRUE(NoxCriticalError::Instance());
  TapOnPart("LeftButton");
  EXPECT_EQ(tries, 2);
  EXPECT_FALSE(NoxCriticalError::Instance());
}

}  // namespace
