/*
 * Renders a view below the window's own object and provides the context values "continentContext"
 * and "window" that views can look up by name.
 */
#include "client/ui/kit/ReactHost.h"

#include "client/world/data/WorldManager.h"

void ReactHost::Render(Hux::Window& window, const ReactiveViewLayer::ElementPtr& view,
                       const Hux::Action<>& onComplete) {
  using ReactiveViewLayer::ViewContext;
  const ViewContext::Parameters context = {{"continentContext", WorldManager::PrimaryContinentContext()},
                                           {"window", engine::Ref<Hux::Window>(&window)}};
  ViewContext::RenderHierarchy(view, &window.Owner(), context, onComplete);
}
