/*
 * Compares the player's stock of an item with a required amount and shows the result as text, bar
 * and color. Refresh also stores the item and the amount, which OnHintSwipe later uses to search
 * for that item.
 */
#include "client/army/commanders/CommanderTokenProgressMeter.h"

#include "client/core/text/Localizer.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/GameData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Text.h"

REGISTER_CLASS(CommanderTokenProgressMeter, engine::Component);

void CommanderTokenProgressMeter::Refresh(std::string_view item, std::int32_t needed) {
  itemId = item;
  itemCount = needed;
  const std::int32_t tokenCount = LocalItemUtils::GetItemCount(itemId);
  CountLabel->SetText(fmt::format("{}/{}", tokenCount, needed));
  if (const Item* config = WorldRulesFacade::Instance().GetItemConfig(itemId)) {
    if (TextLabel) TextLabel->SetText(config->FlavorName());
    Icon->SetBaseTexturePath(config->IconPath(LocalPlayerUtils::Faction()));
    ItemHintOverlay::Add(*Icon, *config, needed);
  }
  // Both numbers are cast because an integer division would give 0 for any partial stock: 5 of 20
  // must give 0.25. `needed` is the divisor, so it must not be 0.
  ProgressBar->SetValue(static_cast<float>(tokenCount) / static_cast<float>(needed));
  if (Foreground) {
    // Both cases set a color, so a reused meter loses its green when the next item falls short.
    Foreground->SetColor(tokenCount >= needed ? engine::Color(0.388f, 0.761f, 0.408f, 1) : engine::Color(1));
  }
}

void CommanderTokenProgressMeter::SetRequirementCost(const RedeemerObject& cost, std::int32_t level) {
  Refresh(cost.data, engine::Saturate<std::int32_t>(cost.quantity));
  if (level > 0 && RequirementLabel) {
    RequirementLabel->SetText(Hux::Localizer::Substitute("ID_REQUIREMENTS_FOR_LEVEL", "number", level));
  }
}

void CommanderTokenProgressMeter::OnHintSwipe() {
  // Passes the whole required amount, not just what is still missing.
  HomeMapController::RegionFindItem(itemId, "Collect", 0, itemCount, 1);
}
