/*
 * Keeps a UI mark over a target in the world. Mounting creates the position helper, hooks Tick
 * into the late update and starts the fade. An update of the properties sets the sprite's name,
 * color and depth and forgets the last view, so that Tick places the mark anew. After that, Tick
 * runs in each late update and moves the mark only if a camera, the screen or the target changed.
 */
#include "client/world/map/strategy/StrategyPipOverlay.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "client/kernel/WylLogger.h"
#include "client/ui/view/Updaters.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/PathUtils.h"
#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "toolkit/sprites/Sprite.h"

using engine::Vector3;

void FadeIn::Begin(float delay, float duration) {
  duration_ = duration;
  // revealAt_ is both the start time and the flag for a running fade, where 0 means over. With a
  // delay of 0.5 and a duration of 2 begun at time 10, it is 10.5; alpha is 0.5 at 11.5 and 1 at
  // 12.5, when Update resets it to 0.
  revealAt_ = delay > 0 || duration > 0 ? engine::time::Scene() + delay : 0;
}

void FadeIn::Update(toolkit::Widget& widget) {
  if (IsOver()) return;
  const float secondsVisible = engine::time::Scene() - revealAt_;
  // A duration of 0 makes the widget jump from hidden to opaque after the delay, without a
  // division by zero.
  const float alpha = secondsVisible <= 0 ? 0 : duration_ > 0 ? std::min(secondsVisible / duration_, 1.0f) : 1;
  widget.SetAlpha(alpha);
  if (alpha >= 1) revealAt_ = 0;
}

ReactiveViewLayer::ElementPtr StrategyPipOverlay::CreateElement(std::string id, Properties props) {
  const std::string prefab = props.pipInfo.prefab.empty() ? kDefaultPip : props.pipInfo.prefab;
  return Element<StrategyPipOverlay>(std::move(id), prefab, std::move(props), Flags::PooledUI);
}

engine::Color StrategyPipOverlay::ColorOf(const GlobalValues::StrategyPipInfo& info,
                                          const WorldShared::EntityData* owner) {
  // Marks without an owner, such as those of objects, keep the default color.
  return info.color && owner ? WorldViewUtils::GetColorForEntity(*owner) : engine::Color{};
}

void StrategyPipOverlay::ComponentDidMount() {
  uiHelper.emplace(*worldCamera, *uiCamera, Hux::Function<Vector3>([] { return Vector3(0); }), refGameObject->Parent());
  refGameObject->GetOrAdd<ReactiveViewLayer::GenericUpdater>().onLateUpdate = {this, &StrategyPipOverlay::Tick};
  fade_.Begin(props->delay, props->revealTime);
  // Sets the first sprite and position. uiHelper must exist by now, because Tick returns without
  // it.
  ComponentDidUpdate();
}

void StrategyPipOverlay::ComponentDidUpdate() {
  // The offset isn't part of View, so without this a change of the offset alone wouldn't move the
  // mark.
  shownView_ = {};
  const GlobalValues::StrategyPipInfo& info = props->pipInfo;
  if (auto* sprite = refGameObject->Get<toolkit::Sprite>()) {
    const std::string* name = SpriteName();
    if (!name) return;
    sprite->SetSpriteName(*name);
    sprite->SetColor(ColorOf(info, props->entityData.get()));
    sprite->SetDepth(info.local ? 20 : 15);
  }
  Tick();
}

const std::string* StrategyPipOverlay::SpriteName() const {
  const auto& sprites = props->pipInfo.sprites;
  const auto index = static_cast<std::size_t>(props->spriteIdx);
  // Any negative index selects the single sprite, before `index`, which would be huge then, is
  // used.
  if (props->spriteIdx < 0) return &props->pipInfo.sprite;
  if (index < sprites.size()) return &sprites[index];
  WylCommon::WylLogger::GetLogger<StrategyPipOverlay>().Error("Index out of range. spriteIdx={0}, sprites length={1}",
                                                              props->spriteIdx, sprites.size());
  return nullptr;
}

Vector3 StrategyPipOverlay::GetWorldPosition() const {
  if (props->entityData) return PathUtils::CalcCurrentWorldPosition(**continentContext, *props->entityData);
  return props->objectData ? HexGrid::HexToWorld(props->objectData->pos) : props->worldPos;
}

void StrategyPipOverlay::Tick() {
  const auto& [world, ui] = std::tie(*worldCamera, *uiCamera);
  if (!uiHelper || !refGameObject || !world || !ui) return;
  if (auto* sprite = fade_.IsOver() ? nullptr : refGameObject->Get<toolkit::Sprite>()) fade_.Update(*sprite);
  const View view{world->Owner().PlacementVersion(), ui->Owner().PlacementVersion(), world->fieldOfView,
                  engine::screen::Width(),           engine::screen::Height(),       GetWorldPosition()};
  if (engine::SetIfChanged(shownView_, view)) {
    uiHelper->SetPosition(*refGameObject, view.worldPosition + Vector3(0, 0, props->offset));
  }
  // The scale is outside the comparison of views, because getDynamicScale can return a new value
  // while cameras and target stand still.
  const Vector3 scale(props->pipInfo.scale * (props->getDynamicScale ? props->getDynamicScale() : 1));
  if (scale != refGameObject->LocalScale()) refGameObject->SetLocalScale(scale);
}
