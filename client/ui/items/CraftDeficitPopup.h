#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/rules/data/RequirementsConfig.h"
#include "client/sdk/rewards/Buff.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/view/ViewState.h"

namespace Hux::Zentro {
class ResourcesStatus;
}

// An action: the player is offered to open a pack that he has, since he lacks what is in it.
struct DeficitPackOffering {};

// Tells the player what he lacks for something, and offers the ways to it: premium currency, a pack that he has, or the
// place where there is more.
//
//   if (!LocalPlayerUtils::CanApplySpends(cost)) {
//     CraftDeficitPopup::Open(cost, onFind, [this] { CraftDeficitPopup::Close(); Build(); });
//   }
class CraftDeficitPopup : public NoxModal {
 public:
  using Spends = std::vector<RedeemerObject>;
  using Buffs = std::vector<const Hux::Zentro::Buff*>;  // of the catalogue
  using CostButtonDelegate = CostButton::CostButtonDelegate;
  using CraftDeficitGemRushDelegate = Hux::Action<>;

  // Each of the types, or else of the classes, must stand at the level of the same place in the last list.
  struct DeficitBuildingRequirements {
    std::vector<std::string> RequiredBuildingType, RequiredBuildingClass;
    std::vector<std::int32_t> RequiredBuildingLevel;

    explicit DeficitBuildingRequirements(const RequirementsConfig& config);
    DeficitBuildingRequirements(const std::string& buildingClass, const std::string& buildingType, std::int32_t level);
  };
  struct InitInfo {
    Buffs buffs = {};  // that must run
    Spends spends = {};
    CostButtonDelegate findCallback = {};
    CraftDeficitGemRushDelegate purchaseCallback = {}, closeButtonCallback = {};
    std::optional<DeficitBuildingRequirements> requirements = {};
    std::string modalBody = {};  // in place of the usual text
  };

  // One that is open closes first, and its opener does not hear of it. `spends` is the whole cost; `findCallback` leads
  // to more of a good, `purchaseCallback` pays for what is missing and closes this.
  static Hux::WindowInfoPtr Open(const Spends& spends, const CostButtonDelegate& findCallback,
                                 const CraftDeficitGemRushDelegate& purchaseCallback,
                                 const CraftDeficitGemRushDelegate& closeButtonCallback = {});
  static Hux::WindowInfoPtr Open(const Buffs& buffs, const Spends& spends, const CostButtonDelegate& findCallback,
                                 const CraftDeficitGemRushDelegate& purchaseCallback,
                                 const CraftDeficitGemRushDelegate& closeButtonCallback = {});
  // Buildings have to reach a level besides.
  static Hux::WindowInfoPtr OpenWithBuildingReqs(const Spends& spends, const CostButtonDelegate& findCallback,
                                                 const RequirementsConfig& requirementsConfig);
  static Hux::WindowInfoPtr OpenWithBuildingReqs(const Buffs& buffs, const Spends& spends,
                                                 const CostButtonDelegate& findCallback,
                                                 const RequirementsConfig& requirementsConfig,
                                                 const std::string& modalBody);
  static Hux::WindowInfoPtr OpenWithBuildingReqs(const Spends& spends, const CostButtonDelegate& findCallback,
                                                 const std::string& buildingClass, const std::string& buildingType,
                                                 std::int32_t buildingLevel);

  static CraftDeficitPopup* Instance() { return instance.Get(); }  // the open one, or null
  static bool IsOpen() { return Instance() != nullptr; }
  static void Close();  // its opener does not hear of it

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

  // ---- What is missing
  CostButton& AddGood(CostButton::InitData good);  // the player can ask where to find it
  void AddBuff(const Hux::Zentro::Buff& buff);
  void SortSpends();  // what cannot be bought comes first
  void MakeSpendCards();
  bool InitSpends();                // false: a part of it cannot be bought
  bool InitBuildingRequirements();  // false: there are none
  void AddBuildingReq(std::int32_t currentLevel, const BuildingConfig& required);
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { Refresh(); }
  void OnInventoryChange(std::string_view, std::int32_t) { Refresh(); }
  void Refresh();

  // ---- The ways out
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
  engine::Ref<CTAButton> ctaBuy, ctaPacks, ctaFind;     // null: it is not offered
  engine::Ref<CostButton> findTarget;                   // the good that the button finds
  std::vector<engine::Ref<CostButton>> spendCostItems;  // of the whole cost; only what is missing is seen

  InitInfo m_initInfo;
  Spends spends;               // those that he cannot pay now
  std::int32_t m_gemCost = 0;  // of what is missing
  std::shared_ptr<const ReactiveViewLayer::ViewState> m_viewState;
};
