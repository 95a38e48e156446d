#include "client/ui/items/CraftDeficitPopup.h"

using Hux::WindowInfoPtr;

WindowInfoPtr CraftDeficitPopup::Open(const Spends&, const CostButtonDelegate&, const CraftDeficitGemRushDelegate&,
                                      const CraftDeficitGemRushDelegate&) {
  return {};
}

WindowInfoPtr CraftDeficitPopup::Open(const Buffs&, const Spends&, const CostButtonDelegate&,
                                      const CraftDeficitGemRushDelegate&, const CraftDeficitGemRushDelegate&) {
  return {};
}

WindowInfoPtr CraftDeficitPopup::OpenWithBuildingReqs(const Spends&, const CostButtonDelegate&,
                                                      const RequirementsConfig&) {
  return {};
}

WindowInfoPtr CraftDeficitPopup::OpenWithBuildingReqs(const Buffs&, const Spends&, const CostButtonDelegate&,
                                                      const RequirementsConfig&, const std::string&) {
  return {};
}

WindowInfoPtr CraftDeficitPopup::OpenWithBuildingReqs(const Spends&, const CostButtonDelegate&, const std::string&,
                                                      const std::string&, std::int32_t) {
  return {};
}

CraftDeficitPopup* CraftDeficitPopup::Instance() { return nullptr; }

void CraftDeficitPopup::Close() {}
