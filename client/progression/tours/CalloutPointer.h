#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/UIFollowTarget.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/core/Widget.h"
#include "toolkit/motion/Tweens.h"

// Directions of an arrow, in degrees counterclockwise from straight down.
struct CalloutAngles {
  static constexpr float POINT_DOWN = 0, POINT_DOWN_RIGHT = 45, POINT_RIGHT = 90, POINT_UP_RIGHT = 135, POINT_UP = 180,
                         POINT_UP_LEFT = 225, POINT_LEFT = 270, POINT_DOWN_LEFT = 315;
  static constexpr float W = 100, HW = 50;
};

// An arrow that points at a widget, an object in the world or a position, optionally with the icon of a good. CalloutUI
// lends the arrows, and takes them back when their time is up.
class CalloutPointer : public engine::Component, public CalloutAngles {
 public:
  using Vector3 = engine::Vector3;
  using Target = engine::Ref<engine::SceneObject>;
  enum class TargetType : std::int32_t { None, UIElement, SceneObject, UISpace, WorldSpace };
  static constexpr float ITEM_DISTANCE = 150;

  // Shows the pointer and returns a key for it. `position` is only used for targets of type WorldSpace.
  std::string PointTo(const Target& target, const Vector3& position, TargetType targetType, const Vector3& offset,
                      float rotation, float duration, std::string_view iconPath);
  std::string PointToUISpace(const Vector3& pos, float rotation, float duration, std::string_view iconPath);
  std::string PointToWorldSpace(const Vector3& pos, float rotation, float duration, std::string_view iconPath);

  void HidePointer() { Complete(); }
  void Complete();
  void Cleanup();  // hides the pointer, and resets it for its next use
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
  bool FollowElement();  // false: the element is gone
  void FollowWorld(TargetType targetType, const Vector3& position);
  void UpdateItemPosition();
  engine::Routine Expire();

  Ref<Hux::UITextureRef> Icon;
  Ref<toolkit::Widget> ItemContainer, CalloutContainer, PointerContainer, PointerSprite;
  float D1 = 75;     // distance of the icon from the target
  float D2 = 0.25f;  // fraction of the arrow's jumps that the icon follows
  float D3 = 0;      // how much the icon changes its size with the jumps; 0: not at all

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
  static inline std::int32_t callCount = 0;  // number of pointers shown so far; makes keys unique
};
