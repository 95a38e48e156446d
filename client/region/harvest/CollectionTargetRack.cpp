/*
 * Counts incoming goods on a fixed set of counters that appear on demand and fade when idle.
 * QueueDelta picks a counter, wakes it and stores the amount with its arrival time. OnUpdate then
 * adds amounts as they fall due, plays the hit effects and retires the counter once nothing is
 * pending and its time has run out. Game time drives both arrival and expiry. The rack as a whole
 * fades separately, as the menu state changes.
 */
#include "client/region/harvest/CollectionTargetRack.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <span>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/FromScreen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(CollectionTargetRack, engine::Component);

using toolkit::AlphaTween;
using toolkit::ScaleTween;
using toolkit::Tween;
using WylGameplay::AudioManager;

static constexpr float kRackFadeSeconds = 0.2f;
static constexpr const char* kGenericGoodIcon = "ui_01_icn_supply_01";
static engine::Ref<CollectionTargetRack> targetRack;

CollectionTargetRack* CollectionTargetRack::Instance() { return targetRack.Get(); }

void CollectionTargetRack::CreateInstance(SceneObject& container) {
  // The new rack's OnCreate has to run inside AddChild, because it sets the reference that
  // Instance() returns on the next line.
  Hux::Util::AddChild(&container, BundleManager::Load("UI/SharedComponents/CollectionTargetRack"));
  Instance()->UpdatePosition();
}

void CollectionTargetRack::UpdatePosition() {
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  Owner().SetLocalPosition({screen.LeftWithSafeZone() + 325, screen.Top() - 40, 0});
}

void CollectionTargetRack::OnCreate() {
  targetRack = this;
  for (const auto& object : ResourceWidgets) {
    const auto find = [&]<class T>(engine::Ref<T>& part, const char* name) { part = object->Find(name)->Get<T>(); };
    CollectionTotal& slot = m_slots.emplace_back();
    slot.widget = object->Get<toolkit::Widget>();
    find(slot.bloom, "Bloom");
    find(slot.icon, "Icon");
    slot.animator = object->Find("Label")->Add<ValueLabelAnimator>();
    slot.animator->LocFormatter = "ID_GENERIC_APPLY";
    slot.bloom->SetAlpha(0);
    slot.widget->SetAlpha(0);
    slot.widget->SetRendering(false);
  }
  MenuStore::Instance().onChanged += {this, &CollectionTargetRack::UpdateVisibility};
  FromScreen::OnResize() += {this, &CollectionTargetRack::UpdatePosition};
}

void CollectionTargetRack::OnDestroy() {
  MenuStore::Instance().onChanged -= {this, &CollectionTargetRack::UpdateVisibility};
  FromScreen::OnResize() -= {this, &CollectionTargetRack::UpdatePosition};
}

void CollectionTargetRack::UpdateVisibility() {
  if (MenuStore::Instance().GetState()->IsFlagSet(HUDVisibilityFlags::WindowHeader)) {
    Hide();
  } else {
    Show();
  }
}

void CollectionTargetRack::Show() {
  // Fades only if the flag changes, so repeated menu updates don't restart the tween.
  if (engine::SetIfChanged(m_visible, /*value=*/true)) AlphaTween::Begin(Owner(), kRackFadeSeconds, 1);
}

void CollectionTargetRack::Hide() {
  if (engine::SetIfChanged(m_visible, /*value=*/false)) AlphaTween::Begin(Owner(), kRackFadeSeconds, 0);
}

// ---- Incoming goods

engine::Vector3 CollectionTargetRack::QueueDelta(const std::string& id, std::int32_t delta, float delay) {
  CollectionTotal& slot = ChooseSlot(id);
  StartRoutine(CollectionSoundVfx());
  // OnUpdate turns rendering off for an idle counter that has faded out, so it has to come back on
  // here. Each call also renews the expiry time, so a steady stream keeps the counter up.
  slot.widget->SetRendering(true);
  if (!slot.active) Activate(slot, id);
  slot.expireTime = engine::time::Game() + ExpireTime;
  slot.pendingDeltas.push_back({engine::time::Game() + delay, delta});
  return slot.widget->Owner().Position();
}

CollectionTargetRack::CollectionTotal& CollectionTargetRack::ChooseSlot(const std::string& id) {
  // Searches from the last counter down to the second, first for one that already shows this good,
  // then for a free one. If both fail, the first counter takes it, so different goods may share
  // its total.
  const auto goodsSlots = std::views::reverse(std::span(m_slots).subspan(1));
  auto slot = std::ranges::find(goodsSlots, id, &CollectionTotal::id);
  if (slot == goodsSlots.end()) slot = std::ranges::find(goodsSlots, false, &CollectionTotal::active);
  return slot == goodsSlots.end() ? m_slots.front() : *slot;
}

void CollectionTargetRack::Activate(CollectionTotal& slot, const std::string& id) {
  slot.active = true;
  slot.animator->SetCurrent(0, ValueLabelAnimator::Format::Integer);
  slot.animator->Owner().Get<toolkit::Label>()->SetText("");
  // The shared counter keeps an empty id and the generic icon, since its total can mix goods.
  const bool isShared = &slot == &m_slots.front();
  if (!isShared) slot.id = id;
  slot.icon->SetSpriteName(!isShared && DooberManager::HasSprite(id) ? id : kGenericGoodIcon);
  engine::SceneObject& object = slot.widget->Owner();
  AlphaTween::Begin(object, kRackFadeSeconds, 1);
  object.SetLocalScale(engine::Vector3(0));
  ScaleTween::Begin(object, kRackFadeSeconds, engine::Vector3(1))->method = Tween::Method::EaseOut;
}

engine::Routine CollectionTargetRack::CollectionSoundVfx() {
  AudioManager::Play("ui_softcurrency_appear");
  co_await engine::Seconds(0.2f);
  AudioManager::Play("ui_softcurrency_travel");
}

// ---- Counting and expiry

void CollectionTargetRack::OnUpdate() {
  for (CollectionTotal& slot : m_slots) {
    // Pending amounts keep a counter up past its expiry: with a delay of 3 seconds and an
    // ExpireTime of 2, it still waits for the amount.
    if (slot.active && slot.pendingDeltas.empty() && engine::time::Game() > slot.expireTime) {
      Deactivate(slot);
    } else if (slot.active) {
      CollectAllPending(slot);
    } else if (slot.widget->IsRendering() && slot.widget->Alpha() == 0) {
      // An active counter that is just fading in can have alpha 0 too, but the branches above
      // catch it first.
      slot.widget->SetRendering(false);
    }
  }
}

void CollectionTargetRack::CollectAllPending(CollectionTotal& slot) {
  constexpr float kGlowSeconds = 0.5f, kPulseSeconds = 0.65f, kPulseScale = 1.5f;
  const auto isDue = [](const CollectionDelta& delta) { return delta.time < engine::time::Game(); };
  // Takes amounts in queue order, up to the first that isn't due. Those taken in the same frame
  // share one sound, glow and pulse.
  const auto end = std::ranges::find_if_not(slot.pendingDeltas, isDue);
  if (end == slot.pendingDeltas.begin()) return;
  std::for_each(slot.pendingDeltas.begin(), end, [&](const CollectionDelta& delta) { slot.total += delta.delta; });
  slot.pendingDeltas.erase(slot.pendingDeltas.begin(), end);

  slot.bloom->SetAlpha(0);
  AlphaTween::Begin(slot.bloom->Owner(), kGlowSeconds, 1)->curve = BloomCurve;
  AudioManager::Play("ui_softcurrency_hit");
  AudioManager::Play("ui_counter_ticks");
  // Starts from the whole number reached so far, which may lag behind the total: at 6.4 on the way
  // to 10, with 5 more arriving, it counts from 6 to 15.
  slot.animator->Animate(std::trunc(slot.animator->GetCurrent()), slot.total, TickUpDuration, TickUpDelay,
                         ValueLabelAnimator::Format::LocFormatterInt);
  engine::SceneObject& object = slot.widget->Owner();
  object.SetLocalScale(engine::Vector3(kPulseScale));
  ScaleTween::Begin(object, kPulseSeconds, engine::Vector3(1))->method = Tween::Method::BounceIn;
}

// Frees the counter while it is still fading, so another good can claim it at once. Rendering
// stays on until OnUpdate sees alpha 0. The total is zeroed here because Activate leaves it alone,
// and the next good would otherwise start from the old sum.
void CollectionTargetRack::Deactivate(CollectionTotal& slot) {
  engine::SceneObject& object = slot.widget->Owner();
  AlphaTween::Begin(object, kRackFadeSeconds, 0);
  ScaleTween::Begin(object, kRackFadeSeconds, engine::Vector3(0.5f))->method = Tween::Method::EaseOut;
  slot.id.clear();
  slot.active = false;
  slot.total = 0;
}
