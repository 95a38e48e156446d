/*
 * Opens the chat window at a chosen mode and channel, and ties the chat's shared state to the
 * window's lifetime. The static openers dispatch selections and go through Open, which shows
 * nothing unless the chat element is enabled. Setup dispatches the opening and then builds the
 * views; teardown dispatches the closing and drops the translation choices.
 */
#include "client/social/chat/ChatPopup.h"

#include "client/session/FeatureBlockerManager.h"
#include "client/social/chat/ChatActions.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/Utils.h"
#include "client/social/chat/views/ChatPopupControllerView.h"
#include "client/ui/kit/StyleGuide.h"
#include "toolkit/core/Panel.h"
#include "toolkit/motion/Tweens.h"

using namespace SocialActivity;
using ReactiveViewLayer::Dispatcher;

REGISTER_CLASS(ChatPopup, NoxPopup);

void ChatPopup::Open() {
  if (FeatureBlockerManager::Instance().IsElementEnabled(GameElement::CHAT)) Show<ChatPopup>();
}

void ChatPopup::OpenAtAllianceSearch() {
  Dispatcher::Dispatch(SelectModeAction{ModeType::CONTINENT});
  Dispatcher::Dispatch(SelectChannelAction{std::string(Utils::JoinAllianceChannelID)});
  Open();
}

// Selects the mode before opening and the channel after it, whereas OpenAtAllianceSearch selects
// both first. The selections are dispatched even if Open shows nothing.
static void OpenAtAlliance(std::string_view channelId) {
  Dispatcher::Dispatch(SelectModeAction{ModeType::ALLIANCE});
  ChatPopup::Open();
  Dispatcher::Dispatch(SelectChannelAction{std::string(channelId)});
}

void ChatPopup::OpenAtAllianceDefault() { OpenAtAlliance(Utils::DefaultAllianceChannelID); }
void ChatPopup::OpenAtAllianceDonate() { OpenAtAlliance(Utils::AllianceDonationsChannelID); }
void ChatPopup::OpenAtAllianceRallies() { OpenAtAlliance(Utils::AllianceRalliesID); }
void ChatPopup::OpenAtAllianceHelp() { OpenAtAlliance(Utils::AllianceHelpChannelID); }

void ChatPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::WindowHeader | HUDVisibilityFlags::BlurBackground, HUDCurrencyFlags::None, "", "",
              WindowHeaderMode::ChatModeTabs);
  // Precedes Render, so that the opening is dispatched before the views are built.
  Dispatcher::Dispatch(ChatPopupOpened());
  Render();
  NoxPopup::SetupWindow();
}

void ChatPopup::WindowReEntry() {
  NoxPopup::WindowReEntry();
  Render();
}

void ChatPopup::Render() {
  // Starts from transparent, so that the tween to 1 is a visible fade-in. WindowReEntry comes
  // through here too and repeats the fade.
  if (auto* panel = Owner().Get<toolkit::Panel>()) panel->alpha = 0;
  toolkit::AlphaTween::Begin(Owner(), StyleGuide::QUICK_FADE_DURATION, 1);
  using ReactiveViewLayer::ViewContext;
  ViewContext::RenderHierarchy(ViewContext::Element<ChatPopupControllerView>("ChatPopupControllerView",
                                                                             "UI/SharedComponents/Chat/ChatPopupWidget",
                                                                             {}, ViewContext::Flags::LoadPrefabSync),
                               &Owner());
}

void ChatPopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  Dispatcher::Dispatch(ChatPopupClosed());
  // Choices made with AlwaysTranslateForUid end with the window.
  ChatPersistanceUtils::Instance().FlushTranslateForUid();
}
