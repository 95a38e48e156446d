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

static std::vector<engine::Ref<Layout>> waitingLayouts;

void Layout::AskForTurn() {
  if (!std::exchange(isWaiting_, true)) waitingLayouts.emplace_back(this);
}

bool Layout::TakeTurns() {
  if (waitingLayouts.empty()) return false;
  auto turns = std::exchange(waitingLayouts, {});
  const auto generation = [](const auto& layout) { return layout ? Generation(layout->Owner()) : 0; };
  std::ranges::stable_sort(turns, std::greater(), generation);
  for (const engine::Ref<Layout>& turn : turns) {
    Layout* layout = turn.Get();
    if (!layout) continue;
    layout->isWaiting_ = false;
    if (layout->IsActiveAndEnabled()) engine::Guarded("Layout.LayOut", [&] { layout->LayOut(); });
  }
  return true;
}

void Layout::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Add([this] { AskForTurn(); });
}

void Layout::FollowTree() {
  const std::uint32_t version = Owner().TreeVersion();
  if (engine::SetIfChanged(treeVersion_, version)) AskForTurn();
}

}  // namespace toolkit
