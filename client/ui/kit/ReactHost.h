#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <utility>

#include "client/ui/view/ViewContext.h"
#include "client/ui/window/Window.h"
#include "engine/core/TypeName.h"

// Helpers for windows that only show a view. The view can access its window with
//
//   Context<engine::Ref<Hux::Window>> window{this, "window"};
namespace ReactHost {

// Returns the name of the view T as the source of a window. Most layers allow only one window per source, so the same
// view does not open twice.
template <class T>
std::string SourceName() {
  return std::string(engine::ShortTypeName<T>());
}

// Returns an element that shows the view T. `id` is the name of its object, `prefab` its template.
template <class T>
ReactiveViewLayer::ElementPtr Element(std::string id, std::string prefab, typename T::Properties props) {
  using ReactiveViewLayer::ViewContext;
  return ViewContext::Element<T>(std::move(id), std::move(prefab), std::move(props),
                                 ViewContext::Flags::LoadPrefabSync);
}

// Returns the data that the window was opened with. Throws if the data has another type, which closes the window.
template <class T>
std::shared_ptr<T> InitInfo(const Hux::Window& window) {
  const auto info = window.InitInfo<T>();
  if (!info) throw std::invalid_argument(window.ObjectName() + " was opened without a view to show");
  return info;
}

// Renders `view` into the window. Later calls update what has changed.
void Render(Hux::Window& window, const ReactiveViewLayer::ElementPtr& view, const Hux::Action<>& onComplete = {});

}  // namespace ReactHost
