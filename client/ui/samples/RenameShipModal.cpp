/*
 * Asks for a ship's new name and dispatches ShipRenamed to the store, which the other windows
 * read.
 */
#include "client/ui/samples/FleetStore.h"
#include "client/ui/samples/ShipInitInfo.h"
#include "client/ui/window/Window.h"
#include "toolkit/controls/TextInput.h"

namespace Hux::Samples {

class RenameShipModal : public Window {
 public:
  void SetupWindow() override {
    Window::SetupWindow();
    // The submit key runs the same method that describe offers by name.
    nameInput->onSubmit += Action<>(this, &RenameShipModal::OnRename);
  }
  void OnRename() {
    const auto info = InitInfo<ShipInitInfo>();
    // An empty name or a missing ship changes nothing, but the window still closes.
    if (info && !nameInput->Value().empty()) {
      ReactiveViewLayer::Dispatcher::Dispatch(ShipRenamed{info->ship, nameInput->Value()});
    }
    CloseWindow();
  }

  static void describe(auto& type) {
    Fields<&RenameShipModal::nameInput>(type);
    type.method("OnRename", &RenameShipModal::OnRename);
  }

 private:
  engine::Ref<toolkit::TextInput> nameInput;
};
REGISTER_CLASS(RenameShipModal, Window);

}  // namespace Hux::Samples
