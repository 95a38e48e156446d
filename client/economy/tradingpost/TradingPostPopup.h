#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/economy/tradingpost/TradingPostActions.h"
#include "client/region/data/BaseData.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/layout/Grid.h"

// Shows the boats of a building side by side, each with all its orders. The camera stays close to the building while
// the popup is open.
class TradingPostPopup : public NoxPopup {
 public:
  using Building = std::shared_ptr<BuildingData>;
  struct InitInfo {
    Building buildingData;
  };

  static Hux::WindowInfoPtr Open(const Building& building) { return Open(building, "TradingPostPopup"); }
  // `window`: the popup's template. Its class must be TradingPostPopup or derived from it.
  static Hux::WindowInfoPtr Open(const Building& building, const std::string& window);
  void TradingPostPopupRefresh() { m_isStale = true; }  // refreshes the popup in the next frame

  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) { Fields<&TradingPostPopup::CaravanGrid>(type); }

 protected:
  void OnUpdate() override;

 private:
  void PopulateCaravans();
  void OnHCDeficit();
  void OnRushed(const CaravanRushed&) { TradingPostPopupRefresh(); }
  void OnBaseUpdated(const std::shared_ptr<BaseData>&) { TradingPostPopupRefresh(); }
  void OnBuildingFinalized(const Building&) { TradingPostPopupRefresh(); }
  void OnInventoryChange(std::string_view, std::int32_t) { TradingPostPopupRefresh(); }

  engine::Ref<toolkit::Grid> CaravanGrid;  // its first panel is the template for the others
  std::string m_post;                      // the building's id
  bool m_isStale = false;
};
