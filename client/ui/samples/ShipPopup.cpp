/*
 * Shows one ship and lets the player hire, dismiss and rename. The popup passes the ship's id to
 * ShipView, which looks the ship up in FleetStore at each render. Buttons don't change the ship
 * themselves: hiring and dismissing dispatch an action, and renaming opens a modal that does.
 */
#include "client/ui/samples/FleetStore.h"
#include "client/ui/samples/ShipInitInfo.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/WindowManager.h"

namespace Hux::Samples {

using namespace ReactiveViewLayer;

struct ShipProps : GameObjectProperties {
  int id = 0;
};

// Lets the player hire and dismiss the crew of a ship.
struct ShipView : View<ShipProps> {
  FromStore<FleetStore> fleet{this};

  ElementPtr Render() override {
    const Ship* ship = fleet->Find(props->id);
    // An id without a ship renders nothing.
    if (!ship) return nullptr;
    // The same limits that the store clamps to, so a button is off when its tap would change
    // nothing.
    const bool hasCrew = ship->crew > 0, hasRoom = ship->crew < ship->berths;
    auto root = GetComponentRoot();
    root->Add(Bind("Title", GOP().SetLabelText(ship->name)));
    root->Add(Bind("Icon", GOP().SetSpriteName(ship->cargoIcon)));
    root->Add(Bind("Crew", GOP().SetLabelText(fmt::format("Crew {} of {}", ship->crew, ship->berths))));
    // Without the casts, 12 / 20 would be a division of integers and give 0, not 0.6.
    root->Add(Bind("Berths", GOP().SetProgressBar(static_cast<float>(ship->crew) / static_cast<float>(ship->berths))));
    root->Add(Bind("Buttons/Dismiss", GOP().SetButtonEnabled(hasCrew).SetOnClick(this, &ShipView::OnDismiss)));
    root->Add(Bind("Buttons/Hire", GOP().SetButtonEnabled(hasRoom).SetOnClick(this, &ShipView::OnHire)));
    root->Add(Bind("Buttons/Rename", GOP().SetOnClick(this, &ShipView::OnRename)));
    return root;
  }
  void OnDismiss() { Dispatcher::Dispatch(CrewHired{props->id, -1}); }
  void OnHire() { Dispatcher::Dispatch(CrewHired{props->id, 1}); }
  void OnRename() {
    WindowManager::Instance()->Open("Modal", "RenameShipModal", std::make_shared<ShipInitInfo>(props->id));
  }
};

class ShipPopup : public Window {
  void SetupWindow() override {
    Window::SetupWindow();
    const auto info = InitInfo<ShipInitInfo>();
    // Without a ShipInitInfo the id is 0, which no ship in the fleet has, so Render returns null.
    ViewContext::RenderHierarchy(ViewContext::Bind<ShipView>("Body", {.id = info ? info->ship : 0}), &Owner());
  }
};
REGISTER_CLASS(ShipPopup, Window);

}  // namespace Hux::Samples
