#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RequirementsConfig.h"
#include "client/sdk/rewards/Buff.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxModal.h"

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
  using CostButtonDelegate = Hux::Action<CostButton*>;
  using CraftDeficitGemRushDelegate = Hux::Action<>;

  // One that is open closes first, and its opener does not hear of it. `spends` is the whole cost; `findCallback` leads to
  // more of a good, `purchaseCallback` pays for what is missing and closes this.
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

  static CraftDeficitPopup* Instance();  // the open one, or null
  static bool IsOpen() { return Instance() != nullptr; }
  static void Close();  // its opener does not hear of it
};
