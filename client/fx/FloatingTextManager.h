#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/ui/window/Window.h"
#include "engine/anim/Curve.h"
#include "engine/core/Math.h"

namespace engine {
class Camera;
}
namespace toolkit {
class Widget;
}
class FloatingItem;

// Shows short messages that rise, stay for a moment and fade: notices on the screen, texts over a point in the world,
// and small panels. A text may be given by its id. Screen positions go from 0, 0 at the bottom left to 1, 1. Texts at
// the same position overlap.
//
//   FloatingTextManager::SpawnTextUI("ID_MISSING_REQUIREMENTS");
//
// Shows nothing while the window is closed. Texts over the world also need a camera.
class FloatingTextManager : public Hux::Window {
 public:
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;
  using Tint = std::optional<engine::Color>;  // none: white

  enum class Appearance { WorldEntity, UI, QuestComplete };
  struct AppearanceDesc {
    float FadeInStartTime, FadeInDuration;  // in seconds; start times count from the item's appearance
    float FadeDistance;                     // distance it rises, as a fraction of the screen's height
    float FadeOutStartTime, FadeOutDuration;
    bool AboveUI;  // argument for GetContainer()
  };
  static const AppearanceDesc* GetFadeParamsForMotion(Appearance appearance);

  engine::Curve MotionCurve = engine::Curve::Linear(0, 0, 1, 1);  // for the position and the opacity

  static void Initialize();                // opens the window if it is not open yet
  static FloatingTextManager* Instance();  // null while the window is not open
  // Returns the container of all texts, which covers the screen. Other effects use it, too. `aboveUI` has no effect.
  SceneObject* GetContainer(bool /*aboveUI*/ = true) const { return &Owner(); }

  static void SpawnTextUI(const std::string& message, Tint color = {}, float viewPortX = 0.5f, float viewPortY = 0.5f,
                          int fontSize = 40, Appearance appearance = Appearance::UI);
  static void SpawnText2D(Appearance appearance, const Vector3& viewPortPos, const std::string& text, Tint color = {},
                          int fontSize = 40, bool keepOnScreen = true);
  // Shows a text over the center of a widget, raised by `viewPortYOffset`.
  static void SpawnTextUICenter(const toolkit::Widget& widget, const std::string& message, float viewPortYOffset = 0,
                                int fontSize = 24, Tint color = {}, Appearance appearance = Appearance::UI,
                                bool keepOnScreen = true);
  static void SpawnText(Appearance appearance, const std::string& text, const Vector3& worldPos, int fontSize = 30,
                        Tint color = {});
  static void SpawnText(const HexPos& hex, const std::string& text, Tint color = {});
  // Takes ownership of the object, and destroys it at the end.
  static void SpawnPrefab(SceneObject& object, float viewPortX, float viewPortY, Appearance appearance);

  void SetupWindow() override;

  static void describe(auto& type) { Fields<&FloatingTextManager::MotionCurve>(type); }

 private:
  using Item = std::shared_ptr<FloatingItem>;
  struct Text {
    const std::string& text;
    Tint color;
    int fontSize;
  };

  void ShowText(Appearance appearance, const Text& text, const auto& begin);
  Item TakeTextItem();
  engine::Routine AnimateItem(Item item, AppearanceDesc fadeParams);
  void End(const Item& item);
  void MoveAndFade(FloatingItem& item, float t, bool fadeIn, const AppearanceDesc& fadeParams) const;

  engine::Held<SceneObject> m_textPrefab;
  std::vector<Item> m_floatingTextPool;
};

// Swings its object back and forth.
class FloatingAnimator : public engine::Component {
 public:
  engine::Vector3 from{0, 0, 135}, to{0, 0, 225};
  float speed = 1;  // cycles per second

  static void describe(auto& type) {
    Fields<&FloatingAnimator::from, &FloatingAnimator::to, &FloatingAnimator::speed>(type);
  }

 private:
  void OnUpdate() override;
};
