/*
 * Shows the fleet in a popup, one row for each ship in FleetStore. Render builds the rows from the
 * store's ships, and tapping a row's action opens ShipPopup on the same layer, with the ship's id
 * as its only data. Nothing here changes the fleet; the list follows the store through FromStore.
 */
#include "client/ui/samples/FleetStore.h"
#include "client/ui/samples/ShipInitInfo.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/WindowManager.h"

namespace Hux::Samples {

using namespace ReactiveViewLayer;

// A row for each ship.
struct ShipList : View<> {
  FromStore<FleetStore> fleet{this};

  ElementPtr Render() override {
    auto rows = GetComponentRoot();
    for (const Ship& ship : fleet->ships) {
      // Named after the id, not the position, so Heron's row is Ship1 wherever it stands in the
      // list.
      auto row = rows->Add(Prefab(fmt::format("Ship{}", ship.id), "Kit/ListRow", GOP(), Flags::PooledUI));
      row->Add(Bind("Icon", GOP().SetSpriteName(ship.cargoIcon)));
      row->Add(Bind("Title", GOP().SetLabelText(ship.name)));
      row->Add(Bind("Note", GOP().SetLabelText(fmt::format("{}, crew of {}", ship.cargo, ship.crew))));
      row->Add(Bind("Action/Text", GOP().SetLabelText("Manage")));
      // Binds the id, not the Ship, because the store replaces its ships on each change.
      row->Add(Bind("Action", GOP().SetOnClick(this, &ShipList::OnManage, ship.id)));
    }
    return rows;
  }
  void OnManage(int ship) {
    WindowManager::Instance()->Open("Popup", "ShipPopup", std::make_shared<ShipInitInfo>(ship));
  }
};

class FleetPopup : public Window {
  void SetupWindow() override {
    Window::SetupWindow();
    ViewContext::RenderHierarchy(ViewContext::Bind<ShipList>("Body/Ships/List/Rows"), &Owner());
  }
};
REGISTER_CLASS(FleetPopup, Window);

}  // namespace Hux::Samples
