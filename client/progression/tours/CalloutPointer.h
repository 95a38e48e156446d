#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/UIFollowTarget.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/core/Widget.h"
#include "toolkit/motion/Tweens.h"

// Where an arrow points, in degrees against the clock from straight down.
struct CalloutAngles {
  static constexpr float POINT_DOWN = 0, POINT_DOWN_RIGHT = 45, POINT_RIGHT = 90, POINT_UP_RIGHT = 135, POINT_UP = 180,
                         POINT_UP_LEFT = 225, POINT_LEFT = 270, POINT_DOWN_LEFT = 315;
  static constexpr float W = 100, HW = 50;
};

// An arrow over a widget, over something in the world or over a place, with the picture of a good if that is what it is
// about. CalloutUI lends them, and takes them back when they have been seen for long enough.
class CalloutPointer : public engine::Component, public CalloutAngles {
 public:
  using Vector3 = engine::Vector3;
  using Target = engine::Ref<engine::SceneObject>;
  enum class TargetType : std::int32_t { None, UIElement, SceneObject, UISpace, WorldSpace };
  static constexpr float ITEM_DISTANCE = 150;

  // `position` is that of a target of the kind WorldSpace. These return the key of this showing.
  std::string PointTo(const Target& target, const Vector3& position, TargetType targetType, const Vector3& offset,
                      float rotation, float duration, std::string_view iconPath);
  std::string PointToUISpace(const Vector3& pos, float rotation, float duration, std::string_view iconPath);
  std::string PointToWorldSpace(const Vector3& pos, float rotation, float duration, std::string_view iconPath);

  void HidePointer() { Complete(); }
  void Complete();
  void Cleanup();  // it can be lent again
  void HideItem();
  void SetDepth(int depth);
  const std::string& CurrentKey() const { return m_currentKey; }
  bool IsInUse() const { return active; }

  Hux::Action<CalloutPointer*> OnComplete;

  static void describe(auto& type) {
    Fields<&CalloutPointer::Icon, &CalloutPointer::ItemContainer, &CalloutPointer::CalloutContainer,
           &CalloutPointer::PointerContainer, &CalloutPointer::PointerSprite, &CalloutPointer::D1, &CalloutPointer::D2,
           &CalloutPointer::D3>(type);
  }

 protected:
  void OnCreate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void OnLateUpdate() override;
  bool FollowElement();  // false: it has gone
  void FollowWorld(TargetType targetType, const Vector3& position);
  void PlaceItem();
  engine::Routine Expire();

  Ref<Hux::UITextureRef> Icon;
  Ref<toolkit::Widget> ItemContainer, CalloutContainer, PointerContainer, PointerSprite;
  float D1 = 75, D2 = 0.25f, D3 = 0;  // how far away the icon is, and how it grows with the arrow's jumps

  bool active = false;
  bool m_playing = false;
  TargetType m_targetType = TargetType::None;
  Target m_target;
  Vector3 m_offset{0};
  float m_rotation = 0, m_duration = 0;
  std::string m_currentKey;
  Ref<toolkit::AlphaTween> m_ta;
  Ref<UIFollowWorldTarget> m_ft;
  engine::RoutineHandle m_expiry;
  static inline std::int32_t callCount = 0;  // how many were shown so far, which makes the keys
};
