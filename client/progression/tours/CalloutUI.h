#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/progression/tours/CalloutPointer.h"
#include "client/ui/window/Window.h"
#include "engine/anim/Curve.h"

// The arrows that point at what the player should tap next or look at. It is open for as long as the game runs, over
// everything, and takes no touches. Each call that shows one returns its key, by which it can be hidden; it goes by
// itself after so many seconds, unless the tutorial runs. Offsets are those of the target's space. While there is no
// such window nothing is shown, and keys are empty.
class CalloutUI : public Hux::Window, public CalloutAngles {
 public:
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;

  static void Initialize();     // opens it, unless it is open
  static CalloutUI* Instance();  // null while it is not

  static std::string PointToUI(SceneObject& target, const Vector3& offset, float rotation, float duration,
                               std::string_view iconPath = {});
  static std::string PointToSceneObject(SceneObject& target, const Vector3& offset, float rotation,
                                        float duration, std::string_view iconPath = {});
  static std::string PointToWorldPos(const Vector3& pos, float rotation, float duration, const Vector3& offset,
                                     std::string_view iconPath = {});
  // In the space of this window. From where the player last touched the screen an arrow flies there, if that is far.
  static std::string PointToUIPosition(const Vector3& pos, float rotation, float duration,
                                       std::string_view iconPath = {});

  static void HidePointer(std::string_view key);  // an unknown key is harmless
  void HideAllPointers();      // that is, the one that was shown first
  static void HidePointers();  // the same, so that none stays over a screen that opens
  static const SceneObject* FirstPointer();  // its tip is where it stands; null: none is shown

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

  // Each arrow is in one of them.
  std::vector<Ref<CalloutPointer>> m_inactivePointers, m_activePointers;
  std::vector<Ref<CalloutPointer>> m_pendingReady;  // not lent again in the frame in which they were hidden
  engine::RoutineHandle m_pending, m_circle;

  Ref<SceneObject> CircleCallout, CircleCalloutArrow;
  Ref<toolkit::Widget> CircleCalloutArrowWidget;
  Vector3 m_press{0};
  Ref<CalloutPointer> m_lastPointer;  // to which the circle flies
  Vector3 m_cocStartPos{0}, m_cocEndPos{0};
};
