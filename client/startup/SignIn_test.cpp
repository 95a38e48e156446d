#include "client/startup/SignIn.h"

#include "client/core/data/JSON.h"
#include "client/kernel/WylApparatus.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/ui/text/Localizer.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/Time.h"
#include "standins/backend/Backend.h"

namespace Hux {
namespace {

struct SignInNoticeTest : WindowTest {
  SignInNoticeTest() {
    engine::time::SetFixedStep(0.5f);  // so that what comes after seconds comes soon
    SetUpTexts(Language::English);
    Settle();
    engine::SceneObject::Create("WylAppCogs");
    engine::SceneObject::Create("Root")->Add<WylApp::WylApparatus>();
  }
  // The step is set for the whole engine, so it would otherwise stay in force after this test.
  ~SignInNoticeTest() override { engine::time::SetFixedStep(0); }

  WindowInfoPtr Notice() const { return windows->Peek(Layer("Critical")); }
  std::string Body() const { return UIUtils::GetLabelContents(Notice()->screenObject, "LabelBody"); }
  void Retry(const WindowInfoPtr& notice) const {
    Util::GetObjectExactMatch(notice->screenObject, "Button1")->Send("OnClick");
  }

  standins::Backend backend;
};

TEST_F(SignInNoticeTest, ThePlayerSeesWhyThereIsNoSessionAndCanTryAgain) {
  // Two failures are needed: one for the first login and one for the login that the button starts.
  backend.Fail({.route = "/auth/login", .times = 2, .reply = JSON::Parse(R"({"err":"ID_ZENTRO_ERROR_MAINTENANCE"})")});
  SignIn::Begin({.Name = "test", .Url = backend.Url()});
  ASSERT_TRUE(Until([&] { return Notice() && IsOpen(Notice()); }));
  const WindowInfoPtr first = Notice();
  EXPECT_EQ(Body(), Localizer::GetString("ID_ZENTRO_ERROR_MAINTENANCE"));
  Retry(first);
  // Pressing the button closes the first notice, so the second refusal opens a new one even though
  // the text is the same. Comparing with `first` keeps the old window from passing for it.
  ASSERT_TRUE(Until([&] { return Notice() && Notice() != first && IsOpen(Notice()); }));

  // The game tries again by itself. The player, who does not see that, may do so in the middle.
  const Zentro::Hub& hub = *Zentro::Hub::Instance();
  // The delay keeps the login that SignIn's own timer starts under way long enough for the press
  // to fall into it.
  backend.Fail({.route = "/auth/login", .delay = 200});
  ASSERT_TRUE(Until([&] { return hub.LoginManager->LoginState() == Zentro::LoginState::LoggingIn; }));
  // This press ends the running login and starts another. The ended one must leave behind neither
  // a notice nor a further login that disturbs the new session.
  Retry(Notice());
  EXPECT_TRUE(Until([&] { return hub.IsConnected() && !Notice(); }));
}

}  // namespace
}  // namespace Hux
