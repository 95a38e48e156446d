/*
 * Blocks and unblocks players in the chat, with a confirmation before blocking. Open hands the
 * player's ID and name to a modal as props, Render shows the name with two buttons, and a click on
 * yes closes the modal before the block is applied, announced and saved. Unblock takes the last
 * three steps directly. Open does not call CanBlock, so callers have to ask it first.
 */
#include "client/social/chat/views/BlockUserView.h"

#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/window/WindowManager.h"

void BlockUserView::Open(std::int64_t uid, const std::string& playerName) {
  ReactModal::Open<BlockUserView>("ID_BLOCK_USER_PROMPT_TITLE", "", "UI/SharedComponents/BlockUserPrompt",
                                  {.uid = uid, .name = playerName});
}

bool BlockUserView::CanBlock(std::int64_t uid) {
  // Tests for hidden, whereas OnYesClicked tests for disabled. A feature that is disabled but
  // still visible thus lets the prompt open, and the player is told after confirming.
  return uid != LocalPlayerUtils::uid() && !FeatureKillManager::IsFeatureHidden(FeatureKillManager::BLOCK_CHAT_USER) &&
         !ChatPersistanceUtils::Instance().IsBlocked(uid);
}

ReactiveViewLayer::ElementPtr BlockUserView::Render() {
  const auto button = [](const char* id, const char* text, Hux::Action<> onClick) {
    return CTAButtonView::OneLineContainerSized(
        id, {.label1 = text, .color = CTAButton::StyleColor::Secondary, .onClick = std::move(onClick)});
  };
  auto root = GetComponentRoot();
  root->Add(Bind("PlayerName", GOP().SetLabelText(PlayerNameUtils::UIFormat(props->name))));
  root->Add(Bind("NoButtonContainer"))->Add(button("CancelBlockButton", "ID_NO", {this, &BlockUserView::OnNoClicked}));
  root->Add(Bind("YesButtonContainer"))->Add(button("BlockUserButton", "ID_YES", {this, &BlockUserView::OnYesClicked}));
  return root;
}

void BlockUserView::OnNoClicked() { Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal()); }

static void ShowFloatingText(const char* text, const std::string& name) {
  FloatingTextManager::SpawnTextUI(Hux::Localizer::Substitute(text, "name", PlayerNameUtils::UIFormat(name)));
}

void BlockUserView::OnYesClicked() {
  // Copies both values before the modal closes, since the props may go away with the view. Nothing
  // after the next line may use `props`.
  const auto [uid, name] = std::pair(props->uid, props->name);
  // Closes whatever is on top of the modal layer, so it has to run before anything else could open
  // there.
  OnNoClicked();
  if (FeatureKillManager::IsFeatureDisabled(FeatureKillManager::BLOCK_CHAT_USER)) {
    return FeatureKillManager::DisabledUI();
  }
  auto& players = ChatPersistanceUtils::Instance();
  players.Block(uid, name);
  ShowFloatingText("ID_CHAT_BLOCK_SINGULAR", name);
  players.UpdateBlockedUsersToDB();
}

void BlockUserView::Unblock(std::int64_t uid, const std::string& playerName) {
  auto& players = ChatPersistanceUtils::Instance();
  players.Unblock(uid);
  ShowFloatingText("ID_CHAT_UNBLOCK_SINGULAR", playerName);
  players.UpdateBlockedUsersToDB();
}
