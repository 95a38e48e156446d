#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/progression/tours/CalloutPointer.h"
#include "client/ui/window/Window.h"
#include "engine/anim/Curve.h"

// The arrows that point at what the player should tap or look at next. The window is open as long as the game runs,
// above everything else, and takes no touches. Each call that shows an arrow returns a key to hide it. Arrows disappear
// after `duration` seconds, except during the tutorial. Offsets are in the target's space. Without the window nothing
// is shown, and keys are empty.
class CalloutUI : public Hux::Window, public CalloutAngles {
 public:
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;

  static void Initialize();      // opens the window unless it is open
  static CalloutUI* Instance();  // null while the window is closed

  static std::string PointToUI(SceneObject& target, const Vector3& offset, float rotation, float duration,
                               std::string_view iconPath = {});
  static std::string PointToSceneObject(SceneObject& target, const Vector3& offset, float rotation, float duration,
                                        std::string_view iconPath = {});
  static std::string PointToWorldPos(const Vector3& pos, float rotation, float duration, const Vector3& offset,
                                     std::string_view iconPath = {});
  // `pos` is in the space of this window. If the player's last touch was far from `pos`, another arrow flies from the
  // touch to `pos`.
  static std::string PointToUIPosition(const Vector3& pos, float rotation, float duration,
                                       std::string_view iconPath = {});

  static void HidePointer(std::string_view key);  // an unknown key is harmless
  void HideAllPointers();                         // hides only the oldest one
  static void HidePointers();                     // calls HideAllPointers if the window is open

  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    Fields<&CalloutUI::PointerTemplate, &CalloutUI::CircleCalloutTemplate, &CalloutUI::Curve,
           &CalloutUI::CircleCalloutAlphaCurve>(type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  CalloutPointer& GetPointer();
  void CreateCircle();
  void Recycle(CalloutPointer* pointer);
  engine::Routine MakeReady();
  void RecordPress();
  engine::Routine FlyCircle();

  engine::Held<SceneObject> PointerTemplate, CircleCalloutTemplate;
  engine::Curve Curve, CircleCalloutAlphaCurve;

  // Each pointer is in exactly one of the following lists.
  std::vector<Ref<CalloutPointer>> m_inactivePointers, m_activePointers;
  std::vector<Ref<CalloutPointer>> m_pendingReady;  // hidden in this frame, reusable after it
  engine::RoutineHandle m_pending, m_circle;

  Ref<SceneObject> CircleCallout, CircleCalloutArrow;
  Ref<toolkit::Widget> CircleCalloutArrowWidget;
  Vector3 m_press{0};
  Ref<CalloutPointer> m_lastPointer;  // target of the flying arrow
  Vector3 m_cocStartPos{0}, m_cocEndPos{0};
};
