/*
 * Pays for a donation to a sacred site with the two items of a recipe. The constructor records
 * where the donation goes and for which alliance, and execution looks up the recipe and takes the
 * payment.
 */
#include "client/session/commands/SacredSiteCommands.h"

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GameData.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"

namespace Zindle::SacredSite {

REGISTER_CLASS(DonateItems, ZindleCommand);

DonateItems::DonateItems(std::string recipeId, std::int32_t q, std::int32_t r, bool needsBuy)
    : recipeId(std::move(recipeId)), needsBuy(needsBuy), pos(q, r), aid(AllianceUtils::LocalAID()) {
  // Without a primary continent, cid stays empty.
  if (const auto continent = WorldManager::PrimaryContinentContext()) cid = continent->continent().CID();
}

bool DonateItems::ExecuteClient() {
  tz = LocalPlayerUtils::Timezone();
  // Each side has its own table of recipes, so recipeId must come from the table of the player's
  // side.
  const auto& recipes = BalanceDataFacade::Instance().Section(&BalanceData::sacred_sites).RecipeData;
  const auto& recipe = BySide(recipes.TehlaniRecipes, recipes.KovantRecipes).At(recipeId);
  const std::string type(RedeemerUtil::INVENTORY_REDEEMER);
  // Missing items are bought whatever needsBuy says; that flag only travels with the request.
  PayCosts(*this, {{type, recipe.Item1ID, recipe.Item1Quantity}, {type, recipe.Item2ID, recipe.Item2Quantity}},
           /*buyMissing=*/true);
  return true;
}

}  // namespace Zindle::SacredSite
