/*
 * Fills a grid with a button for each account that the login manager lists, and lets the user
 * switch to one, add one or change continent. SetupWindow starts LoadData, which makes two
 * requests in turn: the accounts go to LoginListener, then their profiles are fetched, and
 * RefreshUI builds the buttons from both. The account actions look up the login manager again and
 * do nothing unless it is connected. Switching and adding both end in the callback from
 * MakeCloseCallback.
 */
#include "client/startup/MultiUidsScreen.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/devtools/debug/NewUserPopup.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/session/LoginListener.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/startup/MovieCog.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/ContinentSelectPopup.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"
#include "toolkit/scroll/CenterOnChild.h"

REGISTER_CLASS(MultiUidsScreen, Hux::Window);

using Hux::WindowManager;
using Hux::Zentro::Hub;
using Hux::Zentro::Id;
using Hux::Zentro::UserProfileManager;

// The mode travels in the window's InitData, from which GoBack reads it.
void MultiUidsScreen::Show(const std::string& prevMode) {
  Window::Show(QueltWindowLayer::Popup(), "MultiUidsScreen", InitData{prevMode});
}

// Names no window, so call it only while this screen is on top of the popup layer.
void MultiUidsScreen::Hide() { WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup()); }

// Returns null unless somebody is signed in.
static Hux::Zentro::LoginManager* ConnectedLoginManager() {
  const Hub* hub = Hub::Instance();
  auto* loginManager = hub ? hub->LoginManager : nullptr;
  // A login manager that exists but is not connected counts as null too, so callers need just one
  // check.
  return loginManager && loginManager->State() == Hux::Zentro::SubSystemState::Connected ? loginManager : nullptr;
}

void MultiUidsScreen::SetupWindow() {
  Window::SetupWindow();
  buttonGrid = Hux::Util::FindComponentUnder<toolkit::Grid>(&Owner(), "ButtonGridContainer");
  buttonScrollView = Hux::Util::FindComponentUnder<toolkit::ScrollView>(&Owner(), "ButtonGridContainer");
  // The names are user ids, set by CreateMenuItem. They are compared as numbers, because as text
  // "9" would rank above "10".
  buttonGrid->onCustomSort = [](const SceneObject& a, const SceneObject& b) {  // the newest first
    return engine::TextToInteger<std::int64_t>(a.Name()) > engine::TextToInteger<std::int64_t>(b.Name());
  };
  LoadData();
}

// ---- List of accounts

void MultiUidsScreen::LoadData() {
  if (!ConnectedLoginManager()) return;
  ConnectedLoginManager()->ListUids(
      Hux::SafeAction::Wrap(this, [this](const std::string& error, const std::vector<Hux::Zentro::Account>& accounts) {
        // After an error the grid keeps what it showed before.
        if (!error.empty()) return;
        // Must come before RefreshUI, which reads the accounts back from LoginListener and not
        // from this reply.
        LoginListener::Instance()->UpdateAccounts(accounts);
        std::vector<Id> uids;
        for (const auto& account : accounts) uids.push_back(account.User->Id);
        Hub::Find<UserProfileManager>()->GetProfilesBulk(
            uids, /*forceRefresh=*/false,
            Hux::SafeAction::Wrap(this, [this](const std::string&, const auto&) { RefreshUI(); }));
      }));
}

void MultiUidsScreen::RefreshUI() {
  for (SceneObject* button : buttonGrid->GetChildList()) Hux::Util::Destroy(button);
  SceneObject* localButton = nullptr;
  const auto& accounts = LoginListener::Instance()->Accounts();
  for (const auto& account : accounts) {
    SceneObject* item = CreateMenuItem(*account.User);
    if (ConnectedLoginManager() && account.User->Id == ConnectedLoginManager()->LocalUserId()) localButton = item;
  }
  // The new buttons need their final places before the list can be centered on one of them.
  buttonGrid->Reposition();
  buttonScrollView->ResetPosition();
  constexpr std::size_t kMaxVisible = 7;
  // Up to 7 accounts the list stays at its start. From 8 on it scrolls to the account that is
  // signed in, unless that account is not in the list.
  if (localButton && accounts.size() > kMaxVisible) {
    buttonGrid->Owner().GetOrAdd<toolkit::CenterOnChild>().CenterOn(localButton);
  }
}

engine::SceneObject* MultiUidsScreen::CreateMenuItem(const Hux::Zentro::User& user) {
  SceneObject* item = Hux::Util::AddChild(&buttonGrid->Owner(), buttonPrefab);
  // The name is also the sort key of onCustomSort, so it must stay a plain number.
  item->SetName(user.Id.ToString());
  const auto profile = Hub::Find<UserProfileManager>()->GetCachedProfile(user.Id);
  const std::string tag = profile && !profile->tag.empty() ? fmt::format("[{}]", profile->tag) : "";
  const std::string level = profile ? fmt::format("lvl {}", profile->GetIntStat("lvl")) : "";
  // `faction` in the profile is either the faction's id or an object with an `id`.
  const std::string faction = profile ? Hux::Dot::String("faction.id", profile->gameData, "*No Faction*") : "???";
  Hux::UIUtils::SetLabelContents(
      item, "Label", fmt::format("{}{} {} ({})", tag, user.HasName() ? user.Name : user.Id.ToString(), level, faction),
      /*localize=*/false);
  // The account that is signed in is tinted and gets no click handler, so the user cannot switch
  // to the current account.
  if (ConnectedLoginManager() && user.Id == ConnectedLoginManager()->LocalUserId()) {
    Hux::Util::FindComponentUnder<toolkit::Widget>(item, "SpriteBackground")->SetColor({90 / 255.f, 208 / 255.f, 1, 1});
  } else {
    // The id is copied into the callback, since `user` is a reference that may be gone by the time
    // of the click.
    toolkit::Listener::Get(*item).onClick +=
        Hux::SafeAction::Wrap(this, [this, uid = user.Id](SceneObject*) { SwitchToUser(uid); });
  }
  return item;
}

// ---- Actions

// Returns a callback that closes the screen. After an error it also returns to the previous mode; otherwise the game
// signs in again.
Hux::Action<const std::string&> MultiUidsScreen::MakeCloseCallback() {
  return Hux::BlockingUiAction::Wrap(this, QueltBlockerFlag::BlockingCommunication(),
                                     Hux::Action<const std::string&>([this](const std::string& error) {
                                       if (error.empty()) {
                                         CloseWindow();
                                       } else {
                                         GoBack();
                                       }
                                     }));
}

void MultiUidsScreen::SwitchToUser(Id uid) {
  if (ConnectedLoginManager()) ConnectedLoginManager()->SwitchUid(uid, MakeCloseCallback());
}

void MultiUidsScreen::OnAddUid() {
  if (ConnectedLoginManager()) {
    // Creates nothing yet: the popup hands its values to CreateNewUser. The default name passed
    // here is the one that CreateNewUser recognizes as unchanged.
    NewUserPopup::Show("New User", kDefaultPlayerNameText, {this, &MultiUidsScreen::CreateNewUser});
  }
}

void MultiUidsScreen::CreateNewUser(const std::string& name, const std::string& faction,
                                    const std::string& startTemplate, const std::string& continentId, bool nueEnabled) {
  // Checked again, because the connection may have ended while the popup was open.
  if (!ConnectedLoginManager()) return;
  // Has to be set before AddUid below starts the request. Note the reversed flag: nueEnabled =
  // true gives disableNUE = false.
  ConnectedLoginManager()->loginDataRequestAppendData = engine::Json::Table({{"desiredFactionHack", faction},
                                                                             {"desiredContinentHack", continentId},
                                                                             {"desiredTemplateHack", startTemplate},
                                                                             {"disableNUE", !nueEnabled}});
  // An empty name or the untouched default means that no name is requested.
  if (!name.empty() && name != kDefaultPlayerNameText) {
    WylApp::NetZentroFusionCog::GetInstance()->SetDesiredUserName(name);
  }
  // Clears the mark that the intro was played, so that StartIntro plays it again for the new
  // account within the same run.
  WylApp::MovieCog::GetInstance()->NewUser();
  ConnectedLoginManager()->AddUid(MakeCloseCallback());
}

void MultiUidsScreen::OnChangeCid() {
  if (!ConnectedLoginManager()) return;
  // The callback captures nothing of this screen and looks up the WorldManager when a continent is
  // chosen, so it does not depend on the screen still being open.
  ContinentSelectPopup::Show([](const std::string& continentId) {
    engine::log::Info("Continent selected: {}", continentId);
    if (auto* world = Hub::Find<WorldManager>()) world->ChangeContinent(continentId, /*joinAlliance=*/true, {});
  });
}

void MultiUidsScreen::GoBack() {
  const auto initInfo = InitInfo();
  const auto* data = initInfo ? initInfo->data.GetIf<InitData>() : nullptr;
  // Copied before CloseWindow, so that the transition below needs nothing from the closed window.
  // Without InitData the mode is empty and the screen just closes.
  const std::string prevMode = data ? data->prevMode : "";
  CloseWindow();
  using WylGameplay::GameModeCog;
  if (!prevMode.empty()) GameModeCog::GetInstance()->TransitionTo(prevMode, {}, WylGameplay::TransitionType::None);
}
