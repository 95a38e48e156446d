#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RequirementsConfig.h"
#include "client/sdk/rewards/Buff.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/view/ViewState.h"

namespace Hux::Zentro {
class ResourcesStatus;
}

// Action: the player is offered a button that opens an owned pack with a missing good.
struct DeficitPackOffering {};

// Lists what the player lacks for something, such as goods, buffs or buildings, and offers ways to get it: premium
// currency, an owned pack, or a source of the missing good.
//
//   if (!LocalPlayerUtils::CanApplySpends(cost)) {
//     CraftDeficitPopup::Open(cost, onFind, [this] { CraftDeficitPopup::Close(); Build(); });
//   }
class CraftDeficitPopup : public NoxModal {
 public:
  using Spends = std::vector<RedeemerObject>;
  using Buffs = std::vector<const Hux::Zentro::Buff*>;  // from the buff catalog
  using CostButtonDelegate = CostButton::CostButtonDelegate;
  using CraftDeficitGemRushDelegate = Hux::Action<>;

  // Required buildings. The level at index i belongs to the type at index i or, if there are no types, to the class.
  struct DeficitBuildingRequirements {
    std::vector<std::string> RequiredBuildingType, RequiredBuildingClass;
    std::vector<std::int32_t> RequiredBuildingLevel;

    explicit DeficitBuildingRequirements(const RequirementsConfig& config);
    DeficitBuildingRequirements(const std::string& buildingClass, const std::string& buildingType, std::int32_t level);
  };
  struct InitInfo {
    Buffs buffs = {};  // buffs that must be active
    Spends spends = {};
    CostButtonDelegate findCallback = {};
    CraftDeficitGemRushDelegate purchaseCallback = {}, closeButtonCallback = {};
    std::optional<DeficitBuildingRequirements> requirements = {};
    std::string modalBody = {};  // message of the popup; empty: the default message
  };

  // Closes an open popup first, without calling its `closeButtonCallback`. `spends` is the whole cost, and
  // `findCallback` leads the player to a source of a good. `purchaseCallback` pays for the missing goods, and closes
  // the popup unless the player can buy the same again.
  static Hux::WindowInfoPtr Open(const Spends& spends, const CostButtonDelegate& findCallback,
                                 const CraftDeficitGemRushDelegate& purchaseCallback,
                                 const CraftDeficitGemRushDelegate& closeButtonCallback = {});
  static Hux::WindowInfoPtr Open(const Buffs& buffs, const Spends& spends, const CostButtonDelegate& findCallback,
                                 const CraftDeficitGemRushDelegate& purchaseCallback,
                                 const CraftDeficitGemRushDelegate& closeButtonCallback = {});
  // Like `Open`, but also lists buildings below their required level, and does not offer to buy anything.
  static Hux::WindowInfoPtr OpenWithBuildingReqs(const Spends& spends, const CostButtonDelegate& findCallback,
                                                 const RequirementsConfig& requirementsConfig);
  static Hux::WindowInfoPtr OpenWithBuildingReqs(const Buffs& buffs, const Spends& spends,
                                                 const CostButtonDelegate& findCallback,
                                                 const RequirementsConfig& requirementsConfig,
                                                 const std::string& modalBody);
  static Hux::WindowInfoPtr OpenWithBuildingReqs(const Spends& spends, const CostButtonDelegate& findCallback,
                                                 const std::string& buildingClass, const std::string& buildingType,
                                                 std::int32_t buildingLevel);

  static CraftDeficitPopup* Instance() { return instance.Get(); }  // the open popup, or null
  static bool IsOpen() { return Instance() != nullptr; }
  static void Close();  // does not call `closeButtonCallback`

  using NoxModal::CloseWindow;
  void CloseWindow() override;
  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    type.field("m_contentFrame", &CraftDeficitPopup::m_contentFrame).ref("ModalContentFrame");
    type.field("m_introInputBlocker", &CraftDeficitPopup::m_introInputBlocker).ref("IntroInputBlocker");
    type.field("m_titleLabel", &CraftDeficitPopup::m_titleLabel).ref("HeadlineLabel");
    type.field("m_contentLabel", &CraftDeficitPopup::m_contentLabel).ref("SubheadingLabel");
    type.field("m_grid", &CraftDeficitPopup::m_grid).ref("Grid");
  }

 private:
  static Hux::WindowInfoPtr Open(InitInfo info);

  engine::Routine PlayIntro();
  void SetTexts();

  // ---- Missing goods and buildings
  CostButton& AddGood(CostButton::InitData good);  // adds a card, which can lead the player to a source of the good
  void AddBuff(const Hux::Zentro::Buff& buff);
  void SortSpends();  // moves goods that cannot be bought to the front
  void MakeSpendCards();
  bool InitSpends();                // shows the missing goods; returns whether all of them can be bought
  bool InitBuildingRequirements();  // adds cards for buildings below their required level; false: none are required
  void AddBuildingReq(std::int32_t currentLevel, const BuildingConfig& required);
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { Refresh(); }
  void OnInventoryChange(std::string_view, std::int32_t) { Refresh(); }
  void Refresh();

  // ---- Buttons
  struct ResourcePack {
    const Item* item = nullptr;  // null: no pack helps
    std::int32_t requiredAmount = 0;
  };
  ResourcePack GetApplicableResourcePack() const;
  bool CanAtLeastOneBeFound() const;
  void AddButtons(bool canBuy, bool canFind, bool hasPack);
  CTAButton* AddButton(std::string_view container, std::string_view text, const Hux::Action<>& onClick);
  void updateState();
  void OnPurchaseButton();
  void OnFindButton();
  void OnPacksButton();

  static inline engine::Ref<CraftDeficitPopup> instance;
  static constexpr float introDuration = 0.33f;

  engine::Ref<toolkit::Widget> m_contentFrame, m_introInputBlocker;
  engine::Ref<toolkit::Label> m_titleLabel, m_contentLabel;
  engine::Ref<toolkit::Grid> m_grid;
  engine::Ref<CTAButton> ctaBuy, ctaPacks, ctaFind;     // null: not offered
  engine::Ref<CostButton> findTarget;                   // card of the good that `ctaFind` leads to
  std::vector<engine::Ref<CostButton>> spendCostItems;  // cards of all goods; only missing ones are visible

  InitInfo m_initInfo;
  Spends spends;               // costs that the player cannot pay now
  std::int32_t m_gemCost = 0;  // price of all missing goods, or kNoPrice
  std::shared_ptr<const ReactiveViewLayer::ViewState> m_viewState;
};
