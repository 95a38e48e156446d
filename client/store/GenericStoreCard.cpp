#include "client/store/GenericStoreCard.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/GameData.h"

void GenericStoreCard::NotEnoughItems(std::string_view itemId) {
  AudioError::Play();
  const DisplayableGood* good = WorldRulesFacade::Instance().GetItemConfig(itemId);
  if (!good) good = RulesFacade::Instance().GetDisplayableGoodById(itemId, {});
  FloatingTextManager::SpawnTextUI(Hux::Localizer::Substitute("ID_NOT_ENOUGH_ITEM", "item", good->FlavorName()));
}
