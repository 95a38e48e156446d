#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/items/CostButton.h"
#include "engine/scene/SceneObject.h"

// Creates the widgets that show goods. Derives the type of a good from whatever data the caller has.
struct CostItemFactory {
  using InitData = CostButton::InitData;
  using ResourceType = CostButton::ResourceType;

  static constexpr const char* COST_ITEM_ALL_TYPES = "UI/SharedComponents/CostItemPrefab";  // has a part for each type
  static constexpr const char* COST_ITEM = "UI/SharedComponents/UI01/CostItem/CostItem";
  static constexpr const char* COST_CONSUMABLE = "UI/SharedComponents/UI01/CostItem/CostConsumable";
  static constexpr const char* COST_BUILDING = "UI/SharedComponents/UI01/CostItem/CostBuilding";
  static constexpr const char* COST_UNIT_SHARD = "UI/SharedComponents/UI01/CostItem/CostUnitShard";
  static constexpr const char* COST_COMMANDER_SHARD = "UI/SharedComponents/UI01/CostItem/CostCommanderShard";

  // Without data, the card stays empty for now. `useGoTo`: a tap explains the good and offers ways to get more of it;
  // `hideCTA`: the explanation has no buttons.
  static CostButton* AddCostItem(engine::SceneObject& parent, std::optional<InitData> data, bool useGoTo = false,
                                 bool hideCTA = false, float scaleFactor = 1);
  // Shows the required amount of a good, or level of a building, next to what the player has.
  static CostButton* AddRequirement(engine::SceneObject& parent, RedeemerObject cost);
  static CostButton* AddRequirement(engine::SceneObject& parent, const BuildingConfig& building, std::int32_t have);
  static void PreloadPrefabs();  // avoids a delay before the first card appears
  static const char* PrefabFor(ResourceType type);

  // Returns the type set in `data`; if there is none, derives it.
  static ResourceType GetDisplayType(InitData& data);
  // Derives the type of the good from `data`, and adds the rows to `data` that the widget will need.
  static ResourceType DetermineDisplayType(InitData& data);
  // Derives the type from an id, and adds rows to `data` like DetermineDisplayType. Returns None for an unknown id.
  static ResourceType DetermineDisplayTypeHelper(std::string_view id, InitData& data);
  static ResourceType GetItemType(InitData& data);
  static ResourceType GetConsumableType(const InitData& data);
  static const BuildingConfig* GetBuildingConfigFromString(std::string_view id);  // by row id or type; null if unknown
};

// The "+3 more" at the end of a list that does not fit.
class CostItemOverflow : public engine::Component {
 public:
  using Redeemers = std::vector<RedeemerObject>;

  void Initialize(int count);
  // A tap opens a window that lists `redeemers`.
  void Initialize(int count, const Redeemers& redeemers, const std::string& modalTitle,
                  const std::string& modalDescription);

  static void describe(auto& type) { Fields<&CostItemOverflow::CountLabel, &CostItemOverflow::TextLabel>(type); }

 private:
  void SetTappable(bool isTappable);
  void OnClicked(engine::SceneObject*);

  engine::Ref<toolkit::Label> CountLabel, TextLabel;
  Redeemers redeemers;
  std::string modalTitle, modalDescription;
};
