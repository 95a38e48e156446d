/*
 * Creates badges and keeps their numbers current. CreateAndAttachTo finds the JewelCount by the
 * name of its value and passes it to Initialize, which subscribes to events and counts once. From
 * then on, OnUpdate recounts when nextUpdate_ has passed; an event sets that time to 0, so several
 * events before an update cause a single recount.
 */
#include "client/ui/hud/NotificationJewel.h"

#include "client/core/runtime/Util.h"
#include "engine/assets/Resources.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"

REGISTER_CLASS(NotificationJewel, engine::Component);

NotificationJewel* NotificationJewel::CreateAndAttachTo(engine::SceneObject& parent, DisplayValue dv, int depthOffset,
                                                        int x, int y, int size) {
  const JewelCount* entry = JewelCount::Find(engine::EnumName(dv));
  const auto* widget = parent.GetInChildren<toolkit::Widget>(engine::Inactive::Included);
  const auto* source =
      entry && widget ? engine::resources::Load<engine::SceneObject>("UI/SharedComponents/NotificationJewel") : nullptr;
  if (!source) return nullptr;
  engine::SceneObject* badge = source->Instantiate(&parent);
  Hux::Util::SetLayerRecursive(badge, parent.Layer());
  badge->SetLocalPosition({x, y, 0});
  auto* jewel = badge->Get<NotificationJewel>();
  jewel->Initialize(depthOffset + widget->Depth(), size, *entry);
  return jewel;
}

void NotificationJewel::Initialize(int depth, int size, const JewelCount& entry) {
  constexpr int kFontDepth = 30;  // in front of most other widgets
  count_ = entry.count;
  if (entry.changes) entry.changes(*this);
  Background->SetDimensions(size, size);
  Background->SetDepth(depth + 2);
  // For a depth of 21, the label gets 30; for 29, it gets 37, which is six in front of the
  // background.
  CountLabel->SetDepth(depth + 2 <= kFontDepth ? kFontDepth : depth + 8);
  CountLabel->SetFontSize(size * 66 / 100);
  Refresh();
}

void NotificationJewel::OnUpdate() {
  if (count_ && engine::time::Game() > nextUpdate_) Refresh();
}

void NotificationJewel::Refresh() {
  constexpr float kUpdateIntervalSeconds = 3;
  nextUpdate_ = engine::time::Game() + kUpdateIntervalSeconds;
  const int count = count_();
  // shown_ starts at -1, so even a first count of 0 gets through and hides the badge.
  if (!engine::SetIfChanged(shown_, count)) return;
  Background->SetRendering(count > 0);
  CountLabel->SetRendering(count > 0);
  if (count > 0) CountLabel->SetText(std::to_string(count));
}
