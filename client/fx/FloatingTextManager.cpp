/*
 * Spawns floating texts and panels and animates them with one routine per item. Texts go through
 * ShowText(), which reuses a pooled item or creates one, while SpawnPrefab() wraps the object it
 * is given. AnimateItem() then calls MoveAndFade() frame by frame until the fade-out time is over,
 * and End() returns a text to the pool or destroys a panel. Spawning needs the window, which
 * registers itself in SetupWindow(); without it texts are dropped.
 */
#include "client/fx/FloatingTextManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "client/core/runtime/Util.h"
#include "client/fx/FloatingItem.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/data/HexGrid.h"
#include "engine/assets/Resources.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "toolkit/core/Widget.h"

REGISTER_CLASS(FloatingTextManager, Hux::Window);
REGISTER_CLASS(FloatingAnimator, engine::Component);

const FloatingTextManager::AppearanceDesc* FloatingTextManager::GetFadeParamsForMotion(Appearance appearance) {
  // Rows are indexed by the enum's value, so both must keep the same order. The UI row fades in
  // over 0.3 s, rests until 2.5 s and is gone at 2.5 + 0.3 = 2.8 s.
  static constexpr std::array<AppearanceDesc, 3> kAppearances = {{
      {0, 2.5f, 0.3f, 3.25f, 0.5f, false},  // WorldEntity
      {0, 0.3f, 0.05f, 2.5f, 0.3f, true},   // UI
      {0, 0.3f, 0.05f, 2, 0.5f, true},      // QuestComplete
  }};
  const auto index = static_cast<std::size_t>(appearance);
  return index < kAppearances.size() ? &kAppearances[index] : nullptr;
}

// ---- The window

static engine::Ref<FloatingTextManager> floatingTextManager;

void FloatingTextManager::Initialize() {
  if (!floatingTextManager)
    Hux::WindowManager::Instance()->Open("FloatingText", "FloatingTextManager", {}, {}, /*forceSyncLoad=*/true);
}

FloatingTextManager* FloatingTextManager::Instance() { return floatingTextManager.Get(); }

void FloatingTextManager::SetupWindow() {
  Window::SetupWindow();
  m_textPrefab = engine::resources::LoadTemplate("UI/SharedComponents/Widgets/ui_floatingText_01_pre");
  // Set last, so that Instance() does not return this window before the template load has run.
  floatingTextManager = this;
}

// ---- Texts and panels

void FloatingTextManager::SpawnTextUI(const std::string& message, Tint color, float viewPortX, float viewPortY,
                                      int fontSize, Appearance appearance) {
  SpawnText2D(appearance, {viewPortX, viewPortY, 0}, message, color, fontSize, /*keepOnScreen=*/true);
}

void FloatingTextManager::SpawnText2D(Appearance appearance, const Vector3& viewPortPos, const std::string& text,
                                      Tint color, int fontSize, bool keepOnScreen) {
  constexpr Vector3 k3DModelDepthOffset{0, 0, -400};
  if (!Instance()) return;
  const Vector3 position = CameraUtils::UICamera()->ViewportToScreen(viewPortPos) + k3DModelDepthOffset;
  Instance()->ShowText(appearance, {text, color, fontSize}, [&](FloatingItem& item) {
    item.Initialize2D(position, FloatingItem::STANDARD_WIDTH);
    if (keepOnScreen) item.KeepOnScreen();
  });
}

void FloatingTextManager::SpawnTextUICenter(const toolkit::Widget& widget, const std::string& message,
                                            float viewPortYOffset, int fontSize, Tint color, Appearance appearance,
                                            bool keepOnScreen) {
  if (!Instance()) return;
  const Vector3 center = widget.Owner().ToWorld({widget.Center(), 0});
  // Going through viewport units makes the offset a fraction of the screen's height: 0.1 raises
  // the text by a tenth of it.
  const Vector3 position = CameraUtils::UICamera()->WorldToViewport(center) + Vector3(0, viewPortYOffset, 0);
  Instance()->ShowText(appearance, {message, color, fontSize}, [&](FloatingItem& item) {
    item.Initialize2D(CameraUtils::UICamera()->ViewportToScreen(position), widget.Width());
    if (keepOnScreen) item.KeepOnScreen();
  });
}

void FloatingTextManager::SpawnText(Appearance appearance, const std::string& text, const Vector3& worldPos,
                                    int fontSize, Tint color) {
  if (!Instance() || !engine::Camera::Main()) return;
  Instance()->ShowText(appearance, {text, color, fontSize},
                       [&](FloatingItem& item) { item.Initialize(worldPos, FloatingItem::STANDARD_WIDTH); });
}

void FloatingTextManager::SpawnText(const HexPos& hex, const std::string& text, Tint color) {
  SpawnText(Appearance::WorldEntity, text, HexGrid::HexToWorld(hex), /*fontSize=*/30, color);
}

void FloatingTextManager::SpawnPrefab(SceneObject& object, float viewPortX, float viewPortY, Appearance appearance) {
  const AppearanceDesc* fadeParams = GetFadeParamsForMotion(appearance);
  // The object belongs to this function from the call on, so it is destroyed even when it cannot
  // be shown.
  if (!Instance() || !fadeParams) return engine::Destroy(&object);
  SceneObject& container = *Instance()->GetContainer(fadeParams->AboveUI);
  object.SetParent(&container);
  object.SetLocalPosition(Vector3(0));
  object.SetLocalRotation(engine::kNoRotation);
  object.SetLocalScale(Vector3(1));
  Hux::Util::SetLayerRecursive(&object, container.Layer());
  // The item looks up its sprites and labels here; parts added to the object afterwards do not
  // fade with it.
  const auto item = std::make_shared<FloatingItem>(object, FloatingItem::Kind::Prefab);
  item->Initialize2D(CameraUtils::UICamera()->ViewportToScreen({viewPortX, viewPortY, 0}),
                     FloatingItem::STANDARD_WIDTH);
  item->KeepOnScreen();
  Instance()->StartRoutine(Instance()->AnimateItem(item, *fadeParams));
}

// Text refers to the caller's string, which has to live only until this returns: the routine gets
// just the item and the timings. SetText() makes the label opaque, so `begin`, which hides it, has
// to follow.
void FloatingTextManager::ShowText(Appearance appearance, const Text& text, const auto& begin) {
  const AppearanceDesc* fadeParams = GetFadeParamsForMotion(appearance);
  const Item item = fadeParams ? TakeTextItem() : nullptr;
  if (!item) return;
  item->SetText(text.text, text.color.value_or(engine::Color()), text.fontSize);
  begin(*item);
  StartRoutine(AnimateItem(item, *fadeParams));
}

// Takes the most recently returned item whose object still exists and discards the dead ones it
// meets on the way. An item leaves the pool while in use, so two texts cannot share one.
FloatingTextManager::Item FloatingTextManager::TakeTextItem() {
  while (!m_floatingTextPool.empty()) {
    Item item = std::move(m_floatingTextPool.back());
    m_floatingTextPool.pop_back();
    if (!item->object) continue;
    item->object->SetActive(true);
    return item;
  }
  SceneObject* textObject = Hux::Util::AddChild(&Owner(), m_textPrefab);
  return textObject ? std::make_shared<FloatingItem>(*textObject, FloatingItem::Kind::Text) : nullptr;
}

// ---- Animation

engine::Routine FloatingTextManager::AnimateItem(Item item, AppearanceDesc fadeParams) {
  const float start = engine::time::Game();
  const float end = fadeParams.FadeOutStartTime + fadeParams.FadeOutDuration;
  for (float age = 0; item->object && age < end; age = engine::time::Game() - start) {
    if (age >= fadeParams.FadeOutStartTime) {
      MoveAndFade(*item, (age - fadeParams.FadeOutStartTime) / fadeParams.FadeOutDuration, /*fadeIn=*/false,
                  fadeParams);
    } else if (age >= fadeParams.FadeInStartTime) {
      // The cap of 1 holds the item at its resting place between the fades, while a text over the
      // world is still repositioned as the camera moves.
      MoveAndFade(*item, std::min((age - fadeParams.FadeInStartTime) / fadeParams.FadeInDuration, 1.0f),
                  /*fadeIn=*/true, fadeParams);
    }
    co_await engine::NextFrame();
  }
  End(item);
}

void FloatingTextManager::End(const Item& item) {
  if (!item->object) return;
  if (item->kind == FloatingItem::Kind::Prefab) return engine::Destroy(item->object);
  item->object->SetActive(false);
  m_floatingTextPool.push_back(item);
}

// The item rises to its position while it fades in, and rises further while it fades out.
void FloatingTextManager::MoveAndFade(FloatingItem& item, float t, bool fadeIn,
                                      const AppearanceDesc& fadeParams) const {
  const float progress = MotionCurve.At(t);
  item.SetAlpha(fadeIn ? progress : 1 - progress);
  Vector3 position;
  if (!item.FindScreenPosition(position)) return item.SetAlpha(0);
  const engine::Camera& camera = *CameraUtils::UICamera();
  const Vector3 rise = camera.ViewportToScreen({0, fadeParams.FadeDistance, 0});
  // A distance of 0.05 on a screen 1000 pixels high is 50 pixels: fading in goes from 50 below the
  // position up to it, fading out from there to 50 above.
  const Vector3 startPosition = fadeIn ? position - rise : position;
  SceneObject& object = *item.object;
  object.SetPosition(
      engine::Lerp(camera.ScreenToWorld(startPosition), camera.ScreenToWorld(startPosition + rise), progress));
  object.SetLocalPosition({object.LocalPosition().x, object.LocalPosition().y, startPosition.z});
}

void FloatingAnimator::OnUpdate() {
  // A triangle wave between 0 and 1: at speed 1 it is 0 at 0 s, 0.5 at 0.25 s, 1 at 0.5 s and back
  // to 0 at 1 s. With the default angles, 0.25 s gives 180.
  const float swing = std::abs(std::fmod(engine::time::Game() * speed * 2 + 1, 2.0f) - 1);
  Owner().SetLocalRotation(engine::FromEuler(engine::Lerp(from, to, swing)));
}
