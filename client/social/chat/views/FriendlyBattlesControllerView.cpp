/*
 * Opens the defense builder as a popup in which the player picks a commander and a deck, then
 * offers a friendly battle or accepts one. The optional data given to Open decides which: OnSave
 * shares a new challenge if it is empty, and otherwise starts the combat with a completed copy of
 * the offer. On either path, an empty error string in the reply leads to Finish.
 */
#include "client/social/chat/views/FriendlyBattlesControllerView.h"

#include "client/combat/reports/defense/DefenseBuilder.h"
#include "client/fx/FloatingTextManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/window/WindowManager.h"

void FriendlyBattlesControllerView::Open(std::optional<FBData> fbData) {
  DefenseBuilder::Prepare();
  DefenseBuilder::Open<FriendlyBattlesControllerView>({.fbData = std::move(fbData)});
}

ReactiveViewLayer::ElementPtr FriendlyBattlesControllerView::Render() {
  auto root = GetComponentRoot();
  root->Add(DefenseBuilder::Layout("ID_UI_DEFENSE_BUILDER_STATS", "ID_UI_SAVE_DEFENSE",
                                   {this, &FriendlyBattlesControllerView::OnSave}));
  return root;
}

void FriendlyBattlesControllerView::OnSave() {
  auto* battles = Hux::Zentro::Hub::Find<FriendlyBattlesManager>();
  if (!battles || !DefenseBuilder::IsCommanderAvailable()) return;
  if (!props->fbData) {
    // The callback captures nothing and Finish is static, so a reply doesn't depend on this view
    // still existing.
    return battles->ShareFriendlyBattleChallenge(armySelect->selectedCommanderId, armySelect->selectedDeckId,
                                                 [](const std::string& error) {
                                                   if (!error.empty()) return FloatingTextManager::SpawnTextUI(error);
                                                   Finish("ID_FB_OFFERED");
                                                 });
  }
  // Fills in a copy, so the offer in the props stays as it was if the start fails and the player
  // saves again.
  FBData accepted = *props->fbData;
  accepted.chalSelectedCommanderId = armySelect->selectedCommanderId;
  accepted.chalSelectedDeckId = armySelect->selectedDeckId;
  battles->StartFriendlyBattlesCombat(accepted, [](const std::string& error) {
    if (error.empty()) Finish("ID_FB_BEGINS");  // after an error, the player can try again
  });
}

// Closes all popups, then shows the floating text with the id `text`.
void FriendlyBattlesControllerView::Finish(const char* text) {
  constexpr float kDelaySeconds = 0.15f, kTimeoutSeconds = 1.5f;
  Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  // The lambda runs after the delay and holds only the pointer, so `text` must outlive this call.
  // The string literals passed by OnSave do.
  UISurfaceQueueManager::Instance()->Add(
      [text](const engine::Value&, const auto&) { FloatingTextManager::SpawnTextUI(text); }, kDelaySeconds,
      kTimeoutSeconds);
}
