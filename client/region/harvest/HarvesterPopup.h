#pragma once

#include <cstdint>
#include <memory>

#include "client/region/data/BaseData.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/text/Label.h"

// Action: the window of a harvester has closed.
struct HarvesterPopupClose {};

// Shows how much a harvester holds and produces per hour, with a button to collect it. The camera stays close to the
// building while the popup is open.
class HarvesterPopup : public NoxPopup {
 public:
  using Building = std::shared_ptr<BuildingData>;

  static void Open(const Building& building);
  static HarvesterPopup* Instance() { return instance_.Get(); }  // null while it is not open
  static bool IsOpen() { return Instance() != nullptr; }

  void SetupWindow() override;
  void TeardownWindow() override;

  void OnCollect();
  void OnBoost();  // not available yet

  static void describe(auto& type) {
    Fields<&HarvesterPopup::capacityLbl, &HarvesterPopup::rateLbl>(type);
    type.method("OnCollect", &HarvesterPopup::OnCollect);
    type.method("OnBoost", &HarvesterPopup::OnBoost);
  }

 protected:
  void OnUpdate() override;

 private:
  void InitHarvester();
  void OnBaseUpdated(const std::shared_ptr<BaseData>& base);

  static inline engine::Ref<HarvesterPopup> instance_;

  engine::Ref<toolkit::Label> capacityLbl, rateLbl;
  Building buildingData;
  std::int32_t prevYield = -1, prevMax = -1;  // values currently shown
};
