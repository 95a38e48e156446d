/*
 * Plays through the age gate and the terms with real windows and taps, against a backend of its
 * own that asks for consent. A test alternates between Passes, which polls the fragment, and
 * answers given in the open window. Restart replaces the fragment as a restart of the startup
 * would.
 */
#include "client/startup/fragments/StartFrag_ShowAgeGateTOS.h"

#include "client/core/data/JSON.h"
#include "client/sdk/login/TosManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/ui/kit/CheckboxWithText.h"
#include "toolkit/controls/Slider.h"

namespace WylApp {
namespace {

struct TermsTest : LocalBackendTest {
  // The members are built before this body runs, so the backend already has its address. It must
  // be set before a test logs in.
  TermsTest() { cog().SetServerEndpoint(asking.Url()); }

  void Restart() {
    auto next = std::make_unique<StartFrag_ShowAgeGateTOS>();  // created first, so that its address differs
    step->StartFrag_Abort(*StartupSequencer::GetInstance());
    step = std::move(next);
  }
  // Whether the startup goes on.
  bool Passes() {
    // Three updates are enough to pass if nothing is asked. After that only an answer can help, so
    // five tell whether the fragment is waiting.
    for (int i = 0; i < 5; ++i) {
      if (step->StartFrag_UpdateUntilDone(*StartupSequencer::GetInstance(), 0)) return true;
    }
    Settle();
    return false;
  }
  engine::SceneObject& Window() { return *windows->Peek(Layer("Modal"))->screenObject; }
  void Confirm() {
    // Taps the first button at its position on the screen, so the input has to reach it as a
    // player's would.
    game.RunFrames(2);
    const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
    game.Tap(engine::Vector2(eye->WorldToScreen(Window().Find("Body/CtaGrid")->Child(0)->Position())));
    Settle();
  }
  void ChooseAge(float sliderValue) {  // 0.3 is an age of 30
    Window().Find("Body/SliderBar")->Get<toolkit::Slider>()->SetValue(sliderValue);
  }
  void Tick(int row) { Window().Find("Body/Messages/List/Rows")->Child(row)->Get<CheckboxWithText>()->OnToggle(); }
  int Acceptances() {
    int count = 0;
    // Kept in a variable, because a temporary could be gone while the loop still runs over its
    // items.
    const engine::Json calls = asking.Calls();
    for (const engine::Json& call : calls.Items()) count += call["path"].Text() == "/tos/accept";
    return count;
  }

  standins::Backend asking{{.hasTerms = true}};
  std::unique_ptr<StartFrag_ShowAgeGateTOS> step = std::make_unique<StartFrag_ShowAgeGateTOS>();
};

TEST_F(TermsTest, AgeAndConsentAreRequired) {
  LogIn();
  EXPECT_FALSE(Passes());
  ChooseAge(0.11f);
  Confirm();
  // Escape must not get the player past the age gate either.
  game.Tap(engine::Key::Escape);
  EXPECT_FALSE(Passes()) << "a player who is too young must not pass";
  ChooseAge(0.3f);
  Confirm();
  EXPECT_FALSE(Passes()) << "a player who was too young must not get a second try";

  // Only the new fragment asks for the age afresh. This time 0.13 is given first and is old
  // enough.
  Restart();
  EXPECT_FALSE(Passes());
  ChooseAge(0.13f);
  Confirm();
  EXPECT_FALSE(Passes()) << "the terms follow";
  Tick(1);
  Confirm();
  EXPECT_FALSE(Passes()) << "both boxes must be ticked";
  EXPECT_EQ(Acceptances(), 0);
  Tick(2);
  Confirm();
  EXPECT_TRUE(Passes());
  // The fragment passes without waiting for the request, so its arrival has to be awaited.
  EXPECT_TRUE(Until([&] { return Acceptances() == 1; }));

  LogIn();
  Restart();
  EXPECT_TRUE(Passes()) << "a player who has agreed must not be asked again";
}

TEST_F(TermsTest, AgeIsRequiredWithoutTermsToo) {
  LogIn();
  // This reply carries an age gate but no terms, which is why the test ends without ticking a box.
  asking.AddFault({.route = "/tos/email_optin", .reply = Hux::JSON::Parse(R"({"result": {"ageGate": 13}})")});
  bool isThere = false;
  hub().TosManager->UpdateEmailOptin(/*opt=*/false, /*opt3p=*/false, [&](bool) { isThere = true; });
  // Everything below depends on the reply, so the test stops here if it never comes.
  ASSERT_TRUE(Until([&] { return isThere; }));
  EXPECT_FALSE(Passes());
  Confirm();
  EXPECT_TRUE(Window().Find("Body/SliderBar")->IsActive())
      << "a player who has not answered yet must not count as too young";
  ChooseAge(0.3f);
  Confirm();
  EXPECT_TRUE(Passes());
}

}  // namespace
}  // namespace WylApp
