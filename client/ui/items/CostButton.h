#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

struct BuildingConfig;
struct ConsumableConfigData;
struct Item;

namespace Hux::Zentro {
struct Buff;
}

// Shows one good: a cost, a reward, a requirement. A tap explains the good, unless the card was created without
// `useGoTo`. Settings for parts that the template lacks are ignored. CostItemFactory creates one:
//
//   CostItemFactory::AddCostItem(*container, CostButton::InitData(reward, CostButton::LabelStyle::Reward), true);
class CostButton : public engine::Component {
 public:
  using CostButtonDelegate = Hux::Action<CostButton*>;
  static constexpr const char* SUFFICIENT_LEVEL_ICON = "ui_01_level_01";
  static constexpr const char* INSUFFICIENT_LEVEL_ICON = "ui_01_levelDisabled_01";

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
  // Decides how the good is drawn. The factory derives it from the data.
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

  // One of the members from `displayableGood` to `buff` is enough to tell what the good is. Pointers refer to rows of
  // the rules.
  struct InitData {
    InitData() = default;
    // If the context of `line` has a "denominator", the label style becomes Gain_Capped.
    InitData(const RedeemerObject& line, LabelStyle labelStyle);
    InitData(const DisplayableGoodObject& good, LabelStyle labelStyle);

    const DisplayableGood* displayableGood = nullptr;
    const BuildingConfig* buildingConfig = nullptr;
    const Item* item = nullptr;
    const ConsumableConfigData* consumableConfigData = nullptr;
    std::optional<RedeemerObject> redeemerObject;
    std::shared_ptr<const Hux::Zentro::Buff> buff;  // a copy, because the catalog is destroyed with the session
    std::string customSpriteOverride;               // an icon in place of the good's own
    bool useFinderInRedeemerCollections = true;
    bool showAsClaimed = false;
    LabelStyle labelStyle = LabelStyle::None;
    ResourceType resourceType = ResourceType::None;
    std::int32_t number = -1;         // amount owned or gained
    std::int32_t denominator = -1;    // amount required, or capacity
    std::string customLabelOverride;  // text for LabelStyle::Custom
    std::optional<engine::Color> customColorOverride;
  };

  static engine::Color GoodColor() { return StyleGuide::green(); }
  static engine::Color BadColor() { return StyleGuide::red(); }
  static engine::Color NormalColor() { return StyleGuide::textLight(); }

  // ---- Content
  // Called by the factory. Without data, the card stays empty for now. `usingHeavyPrefab`: the template has a child for
  // each family of types.
  void Factory_Initialize(ResourceType type, std::optional<InitData> data, bool useGoTo, bool hideCTA,
                          bool usingHeavyPrefab);
  void InitializeSpecial(std::string_view icon);
  // Shows a player level, in green if the player has reached it, otherwise in red. Does nothing for levels below 1.
  void InitializePlayerLevelRequirement(std::int32_t requiredLevel);
  // Shows an amount of renown, green if the player has reached it, otherwise red. Does nothing for amounts below 1.
  void InitializeChaseScoreRequirement(std::int32_t requiredScore);
  const InitData& initData() const { return m_initData; }

  // ---- Label
  void SetLabel(std::int64_t number, LabelStyle style);
  void SetLabel(std::string_view message);
  void SetLabel(std::int32_t numerator, std::int32_t denominator);  // shows a requirement: owned and required amount
  void UpdateLabel(InitData initData);
  void SetLabelScale(float scale);
  void SetLabelWidth(int width);
  void SetLabelAlignment(toolkit::Label::Alignment alignment);
  void SetLabelPivot(toolkit::Pivot pivot);
  void SetLabelPosition(const engine::Vector3& position);

  // ---- Appearance
  void SetIconDepth(int depth);
  void SetIconScale(float scale);
  // `have`: 0 hides the indicator, a negative number shows as "-". `need` is ignored.
  void SetLevelIndicator(std::int32_t have, std::int32_t need = 0, std::optional<engine::Color> color = {},
                         std::string_view prefix = {});
  void SetLevelIndicatorDepth(int depth);
  void SetLevelIndicatorScale(float scale);
  void DesaturateLevelIndicator();
  void SetRarityBorder(std::string_view spriteName);
  void SetBackgroundAndRarityVisibility(bool isVisible);
  bool IsRarityBorderVisible() const;
  void ShowGlare();
  void HideGlare();
  void ToggleNotificationJewel(bool isVisible);
  void SetIconGrey();
  void SetIconColored();
  void SetCheckMark();
  std::string iconPath() const;  // empty without an icon

  // ---- Taps
  engine::Ref<ItemHintOverlay> itemHintOverlay;  // null: the card cannot be tapped
  CostButtonDelegate OnGotoButton;               // the player wants more of the good; null: the card leads to a source
  CostButtonDelegate OnAllianceItemHelpButtonTapped;
  std::string m_gotoType, m_gotoItem;  // arguments for HomeMapController::RegionFindItem
  std::int32_t m_gotoCount = 0;        // an amount, or the level of a building

  toolkit::Widget* HintTarget() const { return m_hintTarget.Get(); }
  const std::optional<RedeemerObject>& RedeemData() const { return m_initData.redeemerObject; }
  void OpenModal();
  const Hux::Action<>& OnClickOverride() const;
  void SetOnClickOverride(const Hux::Action<>& action);
  const Hux::Action<>& OnClickNotify() const;
  void SetOnClickNotify(const Hux::Action<>& action);
  void DisableFinderButton();
  void SetHandleFind(bool canFind);
  bool CanBeFound(std::string_view id) const;
  void OnAllianceHelpClick(engine::SceneObject* go);  // asks the alliance for the good

  // Compares goods that can be stolen, to sort them for display: -1 if `lhs` comes first, otherwise 1.
  static int StealableGoodSort(const RedeemerObject& lhs, const RedeemerObject& rhs);

  void Remember(engine::InitialState& initialState) override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void FindParts();
  engine::SceneObject& ChooseContainer();
  void SetupGoTo(bool useGoTo, bool hideCTA);
  void OpenContentsOnTap(std::string title, const std::vector<RedeemerObject>& contents);
  void GoTo(const engine::Value&);

  void InitializeFromResourceType();
  void InitializeWithFrame(const char* frameSprite);
  void InitializeConsumable();
  void InitializeBuilding();
  void InitializeBuff();
  void InitializeOther();
  void InitializeRequirement(std::string_view textId, std::int32_t required, std::int32_t reached);
  void SetIconPath(const std::string& path);
  void ShowIcon(bool isGrey);
  void SetupNotificationJewel();

  void SetText(std::string_view text);
  void SetLabel_Internal();
  void SetLabelOfBuilding();
  std::string GetLabelText();
  std::string GetCurrencyText();
  std::string GetAmountText();
  std::string GetBuffText() const;
  std::string GetOwnedText(std::string_view textId, std::int32_t owned) const;
  void ShowOverviewOfBuff();
  void ShowOverviewOfReward();

  InitData m_initData;
  ResourceType m_ResourceType = ResourceType::None;
  bool m_isUsingHeavyPrefab = false;
  bool m_initialized = false;  // FindParts has run

  Ref<toolkit::Widget> m_hintTarget;
  Ref<toolkit::Label> m_countLabel, m_levelLabel, m_dataValueLabel;
  Ref<engine::SceneObject> m_levelIndicator, m_maskedIcon, m_notificationJewel, m_glare;
  Ref<toolkit::Sprite> m_levelSprite, m_background, m_rarityRing, m_checkMark, m_troopVignette, m_typeIcon;
  Ref<Hux::UITextureRef> m_icon, m_iconGrey, m_iconMasked;
};
