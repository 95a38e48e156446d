/*
 * Tests the settings pages by logging in to a local backend, opening real popups and tapping their
 * buttons. Faked backend replies and substitute services supply the cases that are hard to reach,
 * such as refused requests and logins that never answer. The fixture finds the top window of a
 * layer, closes it and waits for the interface to settle. Tests that install a substitute service
 * put a plain one back at the end, because the installed service outlives the test body.
 */
#include <gtest/gtest.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/login/User.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LoginListener.h"
#include "client/session/settings/AccountPopup.h"
#include "client/session/settings/LegalPopup.h"
#include "client/session/settings/LocalizationModal.h"
#include "client/session/settings/SettingsPopup.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/ui/kit/CheckboxWithText.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/text/FontLocalizer.h"
#include "engine/assets/Resources.h"
#include "engine/platform/Platform.h"

namespace {

using engine::SceneObject;
using Hux::Zentro::User;

struct SettingsTest : LocalBackendTest {
  // Needs an open window on the layer. Peek returns null for an empty one, which is what HasModal
  // tests.
  SceneObject& Top(std::string_view layer) { return *windows->Peek(Layer(layer))->screenObject; }
  void Close(std::string_view layer) {
    Top(layer).Get<Hux::Window>()->CloseWindow();
    Settle();
  }
  bool HasModal() { return windows->Peek(Layer("Modal")) != nullptr; }
};

TEST_F(SettingsTest, ChangesTakeEffectWhenThePageCloses) {
  LogIn();
  const std::string rows = "Panel/Rows/List/Rows/";
  const auto open = [&] {
    // The sound group has a header and two members, and 60_FPS is a header on its own. The second
    // argument of each item is the default used while nothing is stored.
    SettingsPopup::Open("ID_SETTINGS_GENERAL", {{"SOUND", true, "sound", true},
                                                {"SOUND_MUSIC", true, "sound"},
                                                {"SOUND_FX", true, "sound"},
                                                {"60_FPS", false, "picture", true}});
    Settle();
  };
  int changes = 0;
  // Kept in a variable because the same action is needed again to unregister the handler, which
  // refers to the local counter.
  const engine::Action<const SettingsUtils::SettingsChanged&> count = [&](const auto&) { ++changes; };
  ReactiveViewLayer::Dispatcher::RegisterHandler<SettingsUtils::SettingsChanged>(this, count);
  open();
  const SceneObject* music = Top("Popup").Find(rows + "SOUND_MUSIC");
  EXPECT_FALSE(music->IsActive()) << "groups must start collapsed";
  EXPECT_FALSE(Top("Popup").Find(rows + "60_FPS/TreeButton")->IsActive())
      << "a row without a group must have no button to expand it";
  Tap("Popup", rows + "SOUND/TreeButton");
  EXPECT_TRUE(music->IsActive());
  // After the first tap effects are still on, so the header stays on. The second tap leaves no
  // member on and turns the header off as well.
  Tap("Popup", rows + "SOUND_MUSIC/Radio");
  Tap("Popup", rows + "SOUND_FX/Radio");
  EXPECT_TRUE(StopsAllocating());
  // The switch already shows off, but the stored preference must not change before the page
  // closes.
  EXPECT_TRUE(SettingsUtils::IsMusicEnabled());
  Close("Popup");
  EXPECT_FALSE(SettingsUtils::IsMusicEnabled());
  EXPECT_FALSE(PlayerProfileManager::GetPreference("SOUND", true))
      << "turning off all settings of a group must turn off the group, too";
  // Three preferences changed, the header and both members, yet they are reported together as one
  // change.
  EXPECT_EQ(changes, 1);

  open();
  // Tapping the header, which is off now, turns on both members with it.
  Tap("Popup", rows + "SOUND/Radio");
  Close("Popup");
  EXPECT_TRUE(SettingsUtils::IsMusicEnabled());
  EXPECT_TRUE(SettingsUtils::IsSoundFXEnabled());
  open();
  Close("Popup");
  EXPECT_EQ(changes, 2) << "closing an untouched page must not report a change";
  ReactiveViewLayer::Dispatcher::UnregisterHandler<SettingsUtils::SettingsChanged>(this, count);
}

TEST_F(SettingsTest, SupportReceivesFactsAboutThePlayer) {
  struct Desk : Hux::Zentro::SupportService {
    bool ShowFAQs(const engine::Json& settings) override {
      tags = settings["hs-custom-metadata"]["hs-tags"].ToText();
      return true;
    }
    std::string tags;
  };
  // Ownership passes to Install on the next line. The raw pointer is kept to read the recorded
  // tags, and must not be used after the plain service is installed at the end.
  Desk* desk = new Desk;
  Hux::Zentro::SupportService::Install(std::unique_ptr<Desk>(desk));
  LogIn();
  User& user = *hub().LoginManager->LocalUser();
  const struct {
    int revenue, age;
    bool isRegular;
    // The revenues sit on the limits: 30100 is still a customer, 300100 is still a vip, and one
    // more makes platinum. Ages are in days, with 1 inside the seven days of a new player and 8
    // outside.
    const char* tags;
  } cases[] = {{0, 1, false, R"(["unpaid","new_player"])"},
               {30100, 8, true, R"(["customer","regulars"])"},
               {300100, 8, false, R"(["vip"])"},
               {300101, 8, false, R"(["platinum_vip"])"}};
  for (const auto& [revenue, age, isRegular, tags] : cases) {
    user.Revenue = revenue;
    user.JoinDate = Hux::Time::Now() - age * Hux::Localizer::SecondsInDay;
    user.CurrentRegular = isRegular;
    SettingsUtils::ShowSupport();
    EXPECT_EQ(desk->tags, tags);
  }
  Hux::Zentro::SupportService::Install(std::make_unique<Hux::Zentro::SupportService>());
}

TEST_F(SettingsTest, AccountIsDeactivatedAfterTwoConfirmations) {
  LogIn();
  AccountPopup::Open();
  Settle();
  const auto answer = [&](int button) {
    // ASSERT macros return from the enclosing function without a value, so this lambda must return
    // void, and a failure here ends the lambda but not the test.
    ASSERT_TRUE(Until([&] { return HasModal(); }));
    Settle();
    SceneObject& grid = *Top("Modal").Find("ContentFrame/CtaGrid");
    grid.Child(button)->Get<CTAButton>()->TriggerOnClick();
    Settle();
  };
  const auto begin = [&] {
    Top("Popup").Find("Panel/Column/ThanosButtonContainer")->GetInChildren<CTAButton>()->TriggerOnClick();
  };
  // Button 0 confirms and button 1 declines. The first round declines at once, the second confirms
  // and then declines, and neither may reach the backend. Only the third, with two confirmations,
  // sends the request.
  begin();
  answer(1);
  EXPECT_FALSE(HasModal());
  begin();
  answer(0);
  answer(1);
  EXPECT_TRUE(CallsOf("/account/deactivateUid").empty());
  const std::int64_t before = hub().LocalUserId();
  begin();
  answer(0);
  answer(0);
  EXPECT_TRUE(Until([&] { return !cog().IsConnected(); }));
  EXPECT_EQ(CallsOf("/account/deactivateUid").size(), 1);
  LogIn();
  // Logging in after the deactivation must give a new player, not the old account.
  EXPECT_NE(hub().LocalUserId(), before);
}

TEST_F(SettingsTest, RefusedChangeOfFactionIsReportedAndCanBeTriedAgain) {
  LogIn();
  AccountPopup::Open();
  Settle();
  // The fault covers two requests, one for each round of the loop. The call count must rise from 1
  // to 2, which shows that a refusal does not block the next attempt.
  backend.AddFault({.route = "/player/switch_faction",
                    .times = 2,
                    .reply = Hux::JSON::Parse(R"({"err": "^Not possible now.", "result": {"fatal": false}})")});
  for (const std::size_t times : {1, 2}) {
    Tap("Popup", "SwitchUser");
    ASSERT_TRUE(Until([&] { return HasModal(); }));
    EXPECT_EQ(CallsOf("/player/switch_faction").size(), times);
    GenericModal::Close(true);
    Settle();
  }
}

TEST_F(SettingsTest, FailedLinkIsReportedUnlessThePlayerCanceledIt) {
  using Hux::Zentro::FacebookService;
  using Hux::Zentro::GooglePlayGamesService;
  struct Facebook : FacebookService {
    Facebook() { settings.appIds = {"game"}; }
    void Login(const std::vector<std::string>&, Hux::Action<const std::string&>) override {}  // never replies
  };
  struct Google : GooglePlayGamesService {
    bool IsAvailable() const override { return true; }
    void Authenticate(bool, Hux::Action<bool> done) override {
      // exchange returns the old value, so the first call sees false and answers, while later ones
      // see true and leave the button waiting.
      if (!std::exchange(isAsked, true)) done(false);  // replies only to the silent login
    }
    bool isAsked = false;
  };
  FacebookService::Install(std::make_unique<Facebook>());
  GooglePlayGamesService::Install(std::make_unique<Google>());
  backend.AddFault(
      {.route = "/auth/init", .reply = Hux::JSON::Parse(R"({"result": {"facebook": {"appId": "game"}}})")});
  LogIn();
  AccountPopup::Open();
  Settle();
  const auto choose = [&](const std::string& service) {
    const std::string container = service == "google" ? "GooglePlayContainer" : "FacebookContainer";
    const auto& button = *Top("Popup").Find("Panel/Column/Services/" + container)->GetInChildren<SocialButton>();
    // Also checks the round before: when the same service is chosen again, its button must have
    // been enabled by the reported failure.
    ASSERT_TRUE(button.buttonEnabled());
    button.Button->onClick();
    ASSERT_FALSE(button.buttonEnabled()) << "the service has not answered yet";
  };
  const struct {
    // An empty title means that no modal is expected. An empty error counts as a cancellation for
    // Facebook, but still brings up a message for Google.
    const char *service, *error = "", *title = "";
  } cases[] = {
      {.service = "facebook"},
      {.service = "facebook", .error = "^No.", .title = "Something went wrong"},
      {.service = "google", .title = "Something went wrong"},
      {.service = "google", .error = "ID_ZENTRO_ERROR_LINK_ALREADY_LINKED", .title = "Another village?"},
  };
  for (const auto& [service, error, title] : cases) {
    SCOPED_TRACE(error);
    choose(service);
    // Reported by hand, since the substitute services leave the player's request unanswered.
    LoginListener::Instance()->OnLinkFailed(service, error);
    Settle();
    ASSERT_EQ(HasModal(), *title != 0);
    if (!HasModal()) continue;
    EXPECT_EQ(Top("Modal").Find("ContentFrame/Title")->Get<toolkit::Label>()->Text(), title);
    Close("Modal");
  }
  // The popup closes while the request is pending, so the late failure has no page to report to.
  choose("google");
  Close("Popup");
  LoginListener::Instance()->OnLinkFailed("google", "^No.");
  Settle();
  EXPECT_FALSE(HasModal() || windows->Peek(Layer("Critical"))) << "nobody waits for the result any more";
  FacebookService::Install(std::make_unique<FacebookService>());
  GooglePlayGamesService::Install(std::make_unique<GooglePlayGamesService>());
}

TEST_F(SettingsTest, FacebookHearsThatThePlayerWantsNoMail) {
  using Hux::Zentro::FacebookManager;
  LogIn();
  // Starts from true, because a flag that was already false would satisfy the final check without
  // the checkbox doing anything.
  FacebookManager::BrazeLinked.Set(true);
  AccountPopup::Open();
  Settle();
  auto* consent = Hux::Util::FindComponent<CheckboxWithText>(&Top("Popup"), "NonGDPR");
  consent->SetState(true);
  consent->OnToggle();
  EXPECT_TRUE(Until([] { return !FacebookManager::BrazeLinked(); }));
}

TEST_F(SettingsTest, ExtraLegalPagesAreShownForSomeCountries) {
  LogIn();
  const struct {
    const char *links, *text;
    // With both links the button carries the do-not-sell text but opens two pages, the further
    // notice first, in the order of the calls in OnOptional.
    std::vector<std::string> opened;
  } cases[] = {{"{}", "", {}},
               {R"({"furtherNoticeLink": "https://a"})", "Further notices", {"https://a"}},
               {R"({"furtherNoticeLink": "https://a", "dontSellInfoLink": "https://b"})",
                "Do not sell my data",
                {"https://a", "https://b"}}};
  for (const auto& [links, text, opened] : cases) {
    SCOPED_TRACE(links);
    backend.AddFault(
        {.route = "/tos/email_optin", .reply = engine::Json::Table({{"result", Hux::JSON::Parse(links)}})});
    bool isThere = false;
    // The links arrive with the reply to this request, so the test waits for the callback before
    // it opens the popup, which reads them during setup.
    hub().TosManager->UpdateEmailOptin(/*opt=*/false, /*opt3p=*/false, [&](bool) { isThere = true; });
    ASSERT_TRUE(Until([&] { return isThere; }));
    LegalPopup::Open();
    Settle();
    const SceneObject* button = Top("Popup").Find("Panel/Buttons/OptionalButton");
    ASSERT_EQ(button->IsActive(), *text != 0);
    // The list of opened addresses also holds those of earlier rounds, so only the entries after
    // this position are compared.
    const std::size_t before = engine::platform::OpenedUrls().size();
    if (button->IsActive()) {
      EXPECT_EQ(button->GetInChildren<toolkit::Label>()->Text(), text);
      Tap("Popup", "Panel/Buttons/OptionalButton");
    }
    const auto& urls = engine::platform::OpenedUrls();
    EXPECT_EQ(std::vector<std::string>(urls.begin() + static_cast<std::ptrdiff_t>(before), urls.end()), opened);
    Close("Popup");
  }
}

TEST_F(SettingsTest, LanguagesAreShownInEachFont) {
  auto* font = engine::resources::LoadTemplate("UI/Fonts/Text")->Get<Hux::FontLocalizer>();
  // The same font is passed twice, which is enough to check that each entry gets its own label.
  LocalizationModal::Open({"en", "ja"}, {font, font});
  Settle();
  const auto seen = [&] { return Top("Modal").Find("Body/Title")->Get<toolkit::Label>()->Text(); };
  const auto choose = [&](int button) {
    Top("Modal").Find("Body/CtaGrid")->Child(button)->Get<CTAButton>()->TriggerOnClick();
    return seen();
  };
  // Start leads to the first language, which has a head text. The next one has none and gets the
  // UNICODE_ title, and a third tap wraps round to the menu.
  EXPECT_EQ(choose(1), "EN");
  EXPECT_EQ(choose(1), "UNICODE_JA");
  EXPECT_EQ(Top("Modal").Find("Body/Texts/List/Rows")->ChildCount(), 2);
  EXPECT_EQ(choose(1), "Localization");
  // Does not use choose, which would go on to read the title of a modal that this tap closes.
  Top("Modal").Find("Body/CtaGrid")->Child(0)->Get<CTAButton>()->TriggerOnClick();
  Settle();
  EXPECT_FALSE(HasModal());
}

}  // namespace
