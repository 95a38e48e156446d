/*
 * Shows an item's icon for the player's faction; the ID must belong to a displayable good.
 */
#include "client/army/loot/LootTexture.h"

#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"

REGISTER_CLASS(LootTexture, engine::Component);

void LootTexture::InitializeWithItemId(std::string_view itemID) {
  const DisplayableGood& good = *RulesFacade::Instance().GetDisplayableGoodById(itemID, {});
  InitializeWithIconPath(good.IconPath(LocalPlayerUtils::Faction()));
}
