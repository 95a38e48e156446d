/*
 * Builds the warning for leaving a harvest early: it finds the type harvested at the army's
 * position and puts the localized word for it into the message.
 */
#include "client/army/select/ArmyLeaveSoloISDP.h"

#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/text/Localizer.h"

std::string ArmyLeaveSoloISDP::GetLeaveEarlyString(const WorldShared::ContinentContext& context,
                                                   const WorldShared::EntityData& army) {
  using Hux::Localizer;
  const std::string type =
      WorldShared::HarvestUtils::GetHarvestableTypeAtPos(context, army.pos.next, LocalPlayerUtils::EntityFaction());
  // The upper-cased type completes the text key; the word found is lowered for use inside the
  // message.
  const std::string done = Localizer::GetString("ID_UI_HARVESTTYPE_PP_" + Localizer::ToUpper(type));
  return Localizer::Substitute("ID_UI_HARVEST_WARN_LEAVE_EARLY", "harvestPP", Localizer::ToLower(done));
}
