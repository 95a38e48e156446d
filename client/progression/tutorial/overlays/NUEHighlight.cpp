/*
 * Lays a frame prefab over a scene object found by name, after each mount and each update. A
 * target with a widget lends the frame its pivot and size, while one without only gives its
 * position. The glowing border is optional, and its colour tween starts anew each time.
 */
#include "client/progression/tutorial/overlays/NUEHighlight.h"

#include "client/core/runtime/Util.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

using toolkit::Widget;

ReactiveViewLayer::ElementPtr NUEHighlight::Render() {
  auto root = GetComponentRoot();
  root->Add(Prefab("Highlight", "UI/SharedComponents/nue_highlight_01_pre"));
  return root;
}

void NUEHighlight::FrameTarget() {
  auto* frame = highlight ? highlight->Get<Widget>() : nullptr;
  if (!frame || props->gameObjectName.empty()) return;
  const engine::SceneObject* target = engine::World::Instance().Find(props->gameObjectName);
  if (!target) return engine::log::Error("Failed to find nue highlightedObj {}", props->gameObjectName);
  if (const auto* around = target->Get<Widget>()) {
    frame->SetPivot(around->GetPivot());
    frame->SetDimensions(around->Width(), around->Height());
  }
  highlight->SetPosition(target->Position());
  auto* glow = Hux::Util::FindComponentUnder<Widget>(highlight, "GlowBorderVfx");
  if (!glow) return;
  // The frame may just have changed its size, so the border's anchors are updated before its tween
  // begins.
  glow->UpdateAnchors();
  glow->SetColor({0, 0, 0, 1});
  toolkit::ColorTween::Begin(glow->Owner(), 0.33f, engine::Color{});
}
