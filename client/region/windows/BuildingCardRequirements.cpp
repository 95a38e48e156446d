// What a building of the build menu needs: goods, other buildings, and a level of the player.
#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/windows/BuildingCard.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Saturate.h"
#include "engine/core/SetIfChanged.h"

using Type = BuildingRequirementData::Type;

static BuildingRequirementData MakeRequirement(Type type, std::int32_t have, std::int32_t need) {
  BuildingRequirementData data;
  data.type = type;
  data.have = have;
  data.need = need;
  return data;
}

// Appends rows in a fixed order: costs, then missing buildings, then the player's level. Nothing
// is cleared first, so a second call on a filled card would double the rows and the text in
// `requirementsString`.
void BuildingCard::MakeRequirementCards() {
  const RulesFacade& rules = RulesFacade::Instance();
  for (const RedeemerObject& cost : buildingConfig->spends) {
    const auto need = engine::Saturate<std::int32_t>(cost.quantity);
    Requirement data = MakeRequirement(Type::Cost, LocalItemUtils::GetItemCount(cost.data), need);
    data.spend = cost;
    // The "sc" cost goes to the build button and gets no row. The refresh methods below walk only
    // the rows, so they neither update it nor count it.
    if (cost.data == "sc") {
      sc_requirement = data;
    } else {
      MakeCostItemCard(data);
    }
  }
  std::vector<std::string> types;
  std::vector<std::int32_t> levels;
  // Fills two parallel lists: the building of type `types[i]` is needed at level `levels[i]`.
  LocalPlayerUtils::GetMissingBuildingReqs(LocalPlayerUtils::HomeBase()->baseId, *buildingConfig, types, levels);
  for (std::size_t i = 0; i < types.size(); ++i) {
    const BuildingConfig* required = rules.GetBuildingConfigForType(types[i], levels[i], /*allowFail=*/false);
    Requirement data = MakeRequirement(Type::Building, LocalBuildingUtils::GetLevelOfType(types[i]), levels[i]);
    // The id lets RefreshRequirementsState find the building's type again later.
    data.itemId = required->id;
    MakeCostItemCard(data, required);
  }
  const std::int32_t level = LocalPlayerUtils::Level();
  // At level 7 with 10 required, the row gets 7 of 10. At level 10 no row is made.
  if (level < buildingConfig->RequiredPlayerLevel) {
    MakeCostItemCard(MakeRequirement(Type::PlayerLevel, level, buildingConfig->RequiredPlayerLevel));
  }
}

// The three kinds of row differ in `initData`: a cost fills in its amounts, a building its config,
// and a player level leaves it empty. The level row is therefore set up by a separate call, once
// its button exists.
void BuildingCard::MakeCostItemCard(const Requirement& data, const BuildingConfig* required) {
  std::optional<CostButton::InitData> initData;
  if (data.type == Type::Cost) {
    initData.emplace(data.spend, CostButton::LabelStyle::Requirement);
    initData->number = data.have;
    initData->denominator = data.need;
  } else if (required) {
    initData.emplace();
    initData->buildingConfig = required;
    requirementsString +=
        Hux::Localizer::Substitute("ID_BUILDING_LVL_TYPE_REQUIRED")
            .Param("number", std::to_string(data.need))
            .Param("type", RulesFacade::Instance().GetFlavorNameFromBuildingType(required->BuildingType))
            .Build();
  }
  CostButton* button = CostItemFactory::AddCostItem(*requirementsContainer, initData, /*useGoTo=*/true);
  button->OnGotoButton += {this, &BuildingCard::OnGoTo};
  if (data.type == Type::PlayerLevel) button->InitializePlayerLevelRequirement(data.need);
  if (required) button->SetLevelIndicator(data.have, data.need);
  // The row keeps its own copy of the data, which later refreshes update in place.
  requirements.push_back({data, button});
}

// The button carries its own target, so one handler serves rows of different types.
void BuildingCard::OnGoTo(CostButton* button) {
  HomeMapController::RegionFindItem(button->m_gotoItem, button->m_gotoType, /*needDelay=*/false, button->m_gotoCount,
                                    1);
}

// Updates what the player has, while `need` stays as it was when the row was made.
// RefreshLockedState judges the rows by this data, so run this first.
void BuildingCard::RefreshRequirementsState() {
  for (auto& [data, button] : requirements) {
    switch (data.type) {
      case Type::Cost:
        data.have = LocalItemUtils::GetItemCount(data.spend.data);
        button->SetLabel(data.have, data.need);
        break;
      case Type::Building:
        // The stored id belongs to the config of the required level, so only its type is used to
        // look up the level that the player has.
        data.have = LocalBuildingUtils::GetLevelOfType(
            RulesFacade::Instance().GetBuildingConfig(data.itemId, /*allowInvalid=*/false)->BuildingType);
        button->SetLevelIndicator(data.have, data.need);
        break;
      default: data.have = LocalPlayerUtils::Level(); button->InitializePlayerLevelRequirement(data.need);
    }
  }
}

// Missing goods never lock the card, because they can be bought.
void BuildingCard::RefreshLockedState() {
  // True for a card without rows. One building row that is not met, such as level 3 of 5, is
  // enough to keep the card locked.
  unlocked = std::ranges::all_of(
      requirements, [](const Row& row) { return row.data.type == Type::Cost || row.data.meetsRequirement(); });
}

void BuildingCard::RefreshRequirementsVisibility() {
  requirementVisCount = 0;
  for (const auto& [data, button] : requirements) {
    // An unlocked card shows its costs, and a locked one shows its other rows, including those
    // already met. With two costs and one missing building, the count is 1 while locked and 2 once
    // unlocked.
    const bool isShown = (data.type == Type::Cost) == unlocked;
    button->Owner().SetActive(isShown);
    requirementVisCount += isShown;
  }
}

void BuildingCard::RefreshRowIcons() {
  const CardLockState newState = unlocked ? CardLockState::Unlocked : CardLockState::Locked;
  // Rows are redrawn only when the state changes. `Unset` differs from both real states, so the
  // first call always draws.
  if (!engine::SetIfChanged(m_cardLockState, newState)) return;
  for (const auto& [data, button] : requirements) {
    if (unlocked) {
      button->SetIconColored();
    } else {
      button->SetIconGrey();
    }
    if (data.type != Type::Building) continue;
    if (unlocked) {
      button->SetLevelIndicator(data.have, data.need);
    } else {
      button->DesaturateLevelIndicator();
    }
  }
}
