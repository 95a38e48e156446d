#include "client/social/PromptUtils.h"

#include "client/fx/FloatingTextManager.h"
#include "client/region/data/BuildingData.h"
#include "client/region/windows/PlayerStorageView.h"
#include "client/ui/kit/ReactPopup.h"

void PromptUtils::ShowInventoryPopup(const std::shared_ptr<BuildingData>& building) {
  ReactPopup::Open<PlayerStorageView>("PlayerStoragePopup", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal,
                                      {}, building);
}

void PromptUtils::ShowPlayerContextMenu(std::int64_t) { FloatingTextManager::SpawnTextUI("ID_UI_AVAILABLE_SOON"); }
