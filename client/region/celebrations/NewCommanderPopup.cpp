#include "client/region/celebrations/NewCommanderPopup.h"

#include "client/army/commanders/CommanderUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"

REGISTER_CLASS(NewCommanderPopup, CelebrationScreen);

void NewCommanderPopup::SetupWindow() {
  CelebrationScreen::SetupWindow();
  const auto id = InitData<std::string>();
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(id);
  if (!config) throw std::invalid_argument("Unknown commander " + id);
  Picture->Show(config->portraitFull, config->faction, [tag = config->portraitFull](bool isLoaded) {
    if (!isLoaded) engine::log::Error("Failed to load CommanderIcon backgroundTag={}", tag);
  });
  CommanderNameLabel->SetText(config->FlavorName());
  CommanderInfoLabel->SetText(CommanderUtils::GetCommanderStory(id));
}
