/*
 * Chooses the status text for an army from its march or harvest, looking up what it needs in the
 * continent's data.
 */
#include "client/army/map/ArmyStatusText.h"

#include "client/core/text/Localizer.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/core/Text.h"

// Returns a text id, not display text. The way home is tested first, so an army bound for its base
// counts as returning whatever its intent.
std::string ArmyStatusText::Moving(const ClientContinentContext& context, const WorldShared::EntityData& army) {
  const auto home = context.GetHomeBaseEntity();
  if (home && army.pos.next == home->pos.next) return "ID_ARMYSIDEBAR_RETURNING";
  if (army.moveIntent == WorldShared::EntityEnteredHexOutcome::JoinGroup) return "ID_ARMYSIDEBAR_RALLY_JOINING";
  return WorldShared::HexRules::IsCombatOutcome(army.moveIntent) ? "ID_ARMYSIDEBAR_ATTACKING" : "ID_ARMYSIDEBAR_MOVING";
}

// Returns display text in the player's language. A type "food" would look up
// ID_UI_HARVESTTYPE_PP_FOOD.
std::string ArmyStatusText::Harvesting(const ClientContinentContext& context, const WorldShared::EntityData& army) {
  const std::string type = WorldShared::HarvestUtils::GetHarvestableTypeAtEntity(context, army);
  return Hux::Localizer::ToUpper(Hux::Localizer::GetString("ID_UI_HARVESTTYPE_PP_" + engine::ToUpper(type)));
}
