/*
 * Shows a prompt with one button to found an alliance and one to join one, and a text saying why
 * when neither is possible. Both buttons close the prompt first and then hand over: founding goes
 * through a dispatched action, joining opens the alliance search in the chat.
 */
#include "client/social/alliance/AllianceCreateOrJoinView.h"

#include <string>

#include "client/session/FeatureKillManager.h"
#include "client/social/alliance/AllianceActions.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactModal.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

void AllianceCreateOrJoinView::Open(bool disableButtons) {
  // While joining is switched off, the player gets the notice for disabled features and the prompt
  // never opens.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::ALLIANCE_JOIN)) return FeatureKillManager::DisabledUI();
  ReactModal::Open<AllianceCreateOrJoinView>("ID_ALLIANCE_CREATE_OR_JOIN_PROMPT_TITLE", "",
                                             "UI/SharedComponents/AllianceCreateOrJoinPrompt",
                                             {.disabledButtons = disableButtons});
}

ElementPtr AllianceCreateOrJoinView::Render() {
  auto root = GetComponentRoot();
  std::string obstacle;  // if empty, the buttons work
  // The island's text comes first: AllianceUtils is asked for a reason only if the caller has not
  // disabled the buttons.
  if (props->disabledButtons) {
    obstacle = "ID_ALLIANCE_CREATE_OR_JOIN_PROMPT_ISLAND";
  } else if (!AllianceUtils::CanJoinAlliance()) {
    obstacle = AllianceUtils::WhyCantJoinAlliance();
  }
  const bool canAct = obstacle.empty();
  if (!canAct) root->Add(Bind("Text", GOP().SetLabelText(obstacle)));
  const auto addButton = [&](const char* container, const char* id, const char* label, Hux::Action<> onClick) {
    CTAButtonProperties button;
    button.label1 = label;
    button.color = CTAButton::StyleColor::Secondary;
    button.style = canAct ? CTAButton::Style::Active : CTAButton::Style::Disabled;
    button.onClick = std::move(onClick);
    root->Add(Bind(container))->Add(CTAButtonView::OneLineContainerSized(id, std::move(button)));
  };
  addButton("CreateButtonContainer", "CreateButton", "ID_CREATE", {this, &AllianceCreateOrJoinView::OnCreate});
  addButton("JoinButtonContainer", "JoinButton", "ID_JOIN", {this, &AllianceCreateOrJoinView::OnJoin});
  return root;
}

void AllianceCreateOrJoinView::OnCreate() {
  // The handler checks only the prop. An obstacle found by AllianceUtils changes the button's
  // style, but does not stop the code here.
  if (props->disabledButtons) return;
  Close();
  Dispatcher::Dispatch(AllianceActions::ShowCreateDetails());  // tells the player if it isn't possible
}

void AllianceCreateOrJoinView::OnJoin() {
  if (props->disabledButtons) return;
  Close();
  ChatPopup::OpenAtAllianceSearch();
}

void AllianceCreateOrJoinView::Close() {
  // The window comes from the view's context and may be gone or not set, in which case there is
  // nothing to close.
  if (*window) (*window)->CloseWindow();
}
