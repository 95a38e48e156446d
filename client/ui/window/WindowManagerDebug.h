#pragma once

#include <cstddef>
#include <string>

#include "client/ui/window/WindowInfo.h"
#include "engine/scene/Component.h"

namespace Hux {

class WindowManager;

// A debug overlay that lists all layers and their windows.
class WindowManagerDebug : public engine::Component {
 public:
  static constexpr const char* AssetPath = "UI/Framework/WindowManagerDebug";
  // Creates the overlay, which is hidden at first. Returns null if its template is missing.
  static WindowManagerDebug* Create(WindowManager& manager);

  void Show(bool show) { Owner().SetActive(show); }
  bool IsShowing() const { return Owner().IsActive(); }

  static void describe(auto& type) { type.method("OnClose", &WindowManagerDebug::OnClose); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void OnClose() { Show(false); }
  std::string Describe() const;
  std::string Describe(const WindowInfo& entry, std::size_t index) const;

  engine::Ref<WindowManager> windowManager;
  std::string lastTxt;
};

}  // namespace Hux
