#include "client/social/PromptUtils.h"

#include "client/fx/FloatingTextManager.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/BuildingData.h"
#include "client/region/windows/PlayerStorageView.h"
#include "client/rules/data/BuildingRows.h"
#include "client/ui/kit/ReactPopup.h"

static const BuildingWindow storage(BuildingConfig::STORAGE, GameElement::STORAGE, &PromptUtils::ShowInventoryPopup);

void PromptUtils::ShowInventoryPopup(const std::shared_ptr<BuildingData>& building) {
  ReactPopup::Open<PlayerStorageView>("PlayerStoragePopup", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal,
                                      {}, building);
}

void PromptUtils::ShowPlayerContextMenu(std::int64_t) { FloatingTextManager::SpawnTextUI("ID_UI_AVAILABLE_SOON"); }
