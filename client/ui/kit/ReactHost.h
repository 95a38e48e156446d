#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <utility>

#include "client/ui/view/ViewContext.h"
#include "client/ui/window/Window.h"
#include "engine/core/TypeName.h"

// Shared by windows that show a view and have no class of their own. The view can access its window by
//
//   Context<engine::Ref<Hux::Window>> window{this, "window"};
namespace ReactHost {

// Most layers allow only one window per source name, so the same view does not open twice.
template <class T>
std::string SourceName() {
  const std::string& name = engine::TypeName<T>();
  return name.substr(name.rfind('.') + 1);
}

// The view with its properties. `id` is the name of its object.
template <class T>
ReactiveViewLayer::ElementPtr Element(std::string id, std::string prefab, typename T::Properties props) {
  using ReactiveViewLayer::ViewContext;
  return ViewContext::Element<T>(std::move(id), std::move(prefab), std::move(props),
                                 ViewContext::Flags::LoadPrefabSync);
}

// Returns what the window was opened with. Throws if that has another type, which closes the window.
template <class T>
std::shared_ptr<T> InitInfo(const Hux::Window& window) {
  const auto info = window.InitInfo<T>();
  if (!info) throw std::invalid_argument(window.ObjectName() + " was opened without a view to show");
  return info;
}

// Renders `view` into the window. Later calls update what has changed.
void Render(Hux::Window& window, const ReactiveViewLayer::ElementPtr& view, const Hux::Action<>& onComplete = {});

}  // namespace ReactHost
