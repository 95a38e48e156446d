/*
 * Fills the popup about a new commander from the rules, using the commander ID that was passed
 * when it was opened. The variant of Open without an ID takes it from the data of the current
 * cinematic.
 */
#include "client/region/celebrations/NewCommanderPopup.h"

#include "client/army/commanders/CommanderUtils.h"
#include "client/region/celebrations/CommanderUnlock.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/startup/cinematics/CinematicManager.h"

REGISTER_CLASS(NewCommanderPopup, CelebrationScreen);

Hux::WindowInfoPtr NewCommanderPopup::Open(const Hux::Action<>& closeCallback) {
  const auto* data = WylApp::CinematicManager::Instance().cinematicData.GetIf<CommanderUnlockData>();
  if (data) return Open(data->commanderId, closeCallback);
  engine::log::Error("NewCommanderPopup cannot open: no cinematic about a new commander is playing");
  // Callers wait for this callback to go on, so it is also called when no popup appears.
  if (closeCallback) closeCallback();
  return nullptr;
}

void NewCommanderPopup::OnCloseClick() {
  // Called for its click sound; CloseWindow does the closing.
  OnTapToClose();
  CloseWindow();
}

void NewCommanderPopup::SetupWindow() {
  CelebrationScreen::SetupWindow();
  const auto id = InitData<std::string>();
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(id);
  if (!config) throw std::invalid_argument("Unknown commander " + id);
  // The lambda holds its own copy of the tag, because loading may end after this method has
  // returned.
  Picture->Show(config->portraitFull, config->faction, [tag = config->portraitFull](bool isLoaded) {
    if (!isLoaded) engine::log::Error("Failed to load CommanderIcon backgroundTag={}", tag);
  });
  CommanderNameLabel->SetText(config->FlavorName());
  CommanderInfoLabel->SetText(CommanderUtils::GetCommanderStory(id));
}
