#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/scene/Component.h"

struct BuildingConfig;
struct ConsumableConfigData;
struct Item;

namespace Hux::Zentro {
struct Buff;
}

// Shows one good: a cost, a reward, a requirement.
class CostButton : public engine::Component {
 public:
  enum class LabelStyle {
    None,
    Requirement,
    Reward,
    Reward_Buffed,
    Reward_Debuffed,
    Percent,
    PlainNumber,
    Gain_Capped,
    Gain_Uncapped,
    Loss_Capped,
    Loss_Uncapped,
    YouHave,
    YouHave_Capped,
    Buff,
    SS_Overview_Buff,
    SS_Overview_Reward,
    Missing,
    Alliance_Has,
    Custom,
  };
  // How the good looks, which the factory finds out.
  enum class ResourceType {
    None,
    Material,
    Currency,
    Processed,
    Consumable,
    ConsumableTroop,
    Building,
    UnitShard,
    CommanderShard,
    Buff,
    BuyThrough,
    Other,
  };

  // The good is one of the first five; rows are those of the rules.
  struct InitData {
    InitData() = default;
    InitData(const RedeemerObject& line, LabelStyle labelStyle);
    InitData(const DisplayableGoodObject& good, LabelStyle labelStyle);

    const DisplayableGood* displayableGood = nullptr;
    const BuildingConfig* buildingConfig = nullptr;
    const Item* item = nullptr;
    const ConsumableConfigData* consumableConfigData = nullptr;
    std::optional<RedeemerObject> redeemerObject;
    const Hux::Zentro::Buff* buff = nullptr;  // of the catalogue
    std::string customSpriteOverride;         // an icon in place of the good's own
    bool useFinderInRedeemerCollections = true;
    bool showAsClaimed = false;
    LabelStyle labelStyle = LabelStyle::None;
    ResourceType resourceType = ResourceType::None;
    std::int32_t number = -1, denominator = -1;  // what there is or comes, and what is needed or fits
    std::string customLabelOverride;             // for the style Custom
    engine::Color customColorOverride = StyleGuide::textLight();
  };
};
