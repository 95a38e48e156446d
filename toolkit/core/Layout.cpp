/*
 * Collects layout requests in one shared list and carries them out, deepest objects first. The
 * flag in each layout keeps it from being listed twice.
 */
#include "toolkit/core/Layout.h"

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/TreeOrder.h"

namespace toolkit {

REGISTER_CLASS(Layout, engine::Component);

static std::vector<engine::Ref<Layout>> requestedLayouts;

void Layout::RequestLayout() {
  if (!std::exchange(isRequested_, true)) requestedLayouts.emplace_back(this);
}

bool Layout::LayOutRequested() {
  if (requestedLayouts.empty()) return false;
  // Takes the list away before the loop, so requests made by a running LayOut go to a fresh list
  // and wait for the next call.
  auto layouts = std::exchange(requestedLayouts, {});
  const auto depth = [](const auto& layout) { return layout ? TreeDepth(layout->Owner()) : 0; };
  std::ranges::stable_sort(layouts, std::greater(), depth);
  for (const engine::Ref<Layout>& reference : layouts) {
    Layout* layout = reference.Get();
    if (!layout) continue;
    // Cleared before LayOut runs, so that a layout can request itself again.
    layout->isRequested_ = false;
    if (layout->IsActiveAndEnabled()) engine::Guarded("Layout.LayOut", [&] { layout->LayOut(); });
  }
  return true;
}

void Layout::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Add([this] { RequestLayout(); });
}

void Layout::RequestIfTreeChanged() {
  const std::uint32_t version = Owner().TreeVersion();
  // The stored version is empty at first, so the first check requests a layout.
  if (engine::SetIfChanged(treeVersion_, version)) RequestLayout();
}

}  // namespace toolkit
