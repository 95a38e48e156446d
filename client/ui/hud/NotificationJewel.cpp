#include "client/ui/hud/NotificationJewel.h"

#include "client/core/runtime/Util.h"
#include "client/session/NoxTimeManager.h"
#include "engine/assets/Resources.h"

REGISTER_CLASS(NotificationJewel, engine::Component);

NotificationJewel* NotificationJewel::CreateAndAttachTo(engine::SceneObject& parent, DisplayValue dv, int depthOffset,
                                                        int x, int y, int size) {
  const JewelCount* entry = JewelCount::Find(engine::EnumName(dv));
  const auto* around = parent.GetInChildren<toolkit::Widget>(true);
  const auto* source = entry && around ? engine::resources::Load<engine::SceneObject>("UI/SharedComponents/NotificationJewel")
                                       : nullptr;
  if (!source) return nullptr;
  engine::SceneObject* badge = source->Instantiate(&parent);
  Hux::Util::SetLayerRecursive(badge, parent.Layer());
  badge->SetLocalPosition({x, y, 0});
  auto* jewel = badge->Get<NotificationJewel>();
  jewel->Initialize(depthOffset + around->Depth(), size, entry->count);
  return jewel;
}

void NotificationJewel::Initialize(int depth, int size, Count count) {
  count_ = count;
  Background->SetDimensions(size, size);
  Background->SetDepth(depth + 2);
  CountLabel->SetDepth(depth + 8);
  CountLabel->SetFontSize(size * 2 / 3);
  NoxTimeManager::Instance().OnHuxTick += {this, &NotificationJewel::OncePerSecond};
  OncePerSecond();
}

void NotificationJewel::OnDestroy() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &NotificationJewel::OncePerSecond};
}

void NotificationJewel::OncePerSecond() {
  const int count = count_();
  Background->SetRendering(count > 0);
  CountLabel->SetRendering(count > 0);
  if (count > 0) CountLabel->SetText(std::to_string(count));
}
