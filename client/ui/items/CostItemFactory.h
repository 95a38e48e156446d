#pragma once

#include <optional>
#include <string_view>

#include "client/ui/items/CostButton.h"
#include "engine/scene/SceneObject.h"

// Makes the widgets that show goods. It finds out what kind of good it is given, whatever the caller knows of it.
struct CostItemFactory {
  using InitData = CostButton::InitData;
  using ResourceType = CostButton::ResourceType;

  static constexpr const char* COST_ITEM_ALL_TYPES = "UI/SharedComponents/CostItemPrefab";  // has a part for each type
  static constexpr const char* COST_ITEM = "UI/SharedComponents/UI01/CostItem/CostItem";
  static constexpr const char* COST_CONSUMABLE = "UI/SharedComponents/UI01/CostItem/CostConsumable";
  static constexpr const char* COST_BUILDING = "UI/SharedComponents/UI01/CostItem/CostBuilding";
  static constexpr const char* COST_UNIT_SHARD = "UI/SharedComponents/UI01/CostItem/CostUnitShard";
  static constexpr const char* COST_COMMANDER_SHARD = "UI/SharedComponents/UI01/CostItem/CostCommanderShard";

  // Without data it shows nothing yet. `useGoTo`: a tap explains the good, and can lead to where there is more of it;
  // `hideCTA`: without that.
  static CostButton* AddCostItem(engine::SceneObject& parent, std::optional<InitData> data, bool useGoTo = false,
                                 bool hideCTA = false, float scaleFactor = 1);
  // What the player needs of a good, or which level of a building, beside what he has.
  static CostButton* AddRequirement(engine::SceneObject& parent, RedeemerObject cost);
  static CostButton* AddRequirement(engine::SceneObject& parent, const BuildingConfig& building, std::int32_t have);
  static void PreloadPrefabs();  // so that the first one does not have to wait
  static const char* PrefabFor(ResourceType type);

  // What kind of good the data have. On the way there they get the rows that the widget will need.
  static ResourceType GetDisplayType(InitData& data);  // that it asks for, or else:
  static ResourceType DetermineDisplayType(InitData& data);
  static ResourceType DetermineDisplayTypeHelper(std::string_view id, InitData& data);  // None for an unknown id
  static ResourceType GetItemType(InitData& data);
  static ResourceType GetConsumableType(const InitData& data);
  static const BuildingConfig* GetBuildingConfigFromString(std::string_view id);  // a row's, or a type; or null
};

// Stands behind a list of goods that goes on: "+3 more".
class CostItemOverflow : public engine::Component {
 public:
  using Redeemers = std::vector<RedeemerObject>;

  void Initialize(int count);
  // A tap lists the rest.
  void Initialize(int count, const Redeemers& redeemers, const std::string& modalTitle,
                  const std::string& modalDescription);

  static void describe(auto& type) {
    Fields<&CostItemOverflow::CountLabel, &CostItemOverflow::TextLabel>(type);
  }

 private:
  void SetTappable(bool isTappable);
  void OnClicked(engine::SceneObject*);

  engine::Ref<toolkit::Label> CountLabel, TextLabel;
  Redeemers redeemers;
  std::string modalTitle, modalDescription;
};
