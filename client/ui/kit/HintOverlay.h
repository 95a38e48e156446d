#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/Util.h"
#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// Explains what a widget stands for: by a tap, in a window of its own; or by a hint beside it for as long as a finger
// holds it, which a subclass fills.
class HintOverlay : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;
  enum class Placement { Top, Bottom };

  Hux::Action<const engine::Value&> OnSwipe;  // the player wants to get there; hears of what the hint is about
  Hux::Action<> OnClickOverride;              // takes the place of what a tap does
  Hux::Action<> OnClickNotify;                // comes before that
  Placement placement = Placement::Top;       // the side of the widget where the hint appears

  // `useTooltip`: a hint while it is held, made from the template. The window can do without ways to get more, or without
  // a picture.
  void init(toolkit::Widget& target, std::string_view templatePath, bool useTooltip, bool hideCTA, bool hideIcon);
  void ForcePress(SceneObject* pressed, bool isPressed);  // as if the widget were
  void OpenModal();                                       // as a tap does

 protected:
  virtual void SetHint() {}  // each time that the hint is shown
  void OnDestroy() override;

  // The overlay that a widget has already, which keeps its ways; or a new one. It makes sure that touches reach the
  // widget.
  template <class T>
  static T& AddTo(toolkit::Widget& target, std::string_view templatePath, bool useTooltip, bool hideCTA, bool hideIcon) {
    if (T* known = target.Owner().GetInChildren<T>(true)) return *known;
    T* overlay = MakeHolder(target).template Add<T>();
    overlay->init(target, templatePath, useTooltip, hideCTA, hideIcon);
    return *overlay;
  }
  static void RemoveFrom(toolkit::Widget& target);

  // A part of the hint that is shown, by the name of its object; `fill` is called with it.
  template <class T>
  void ShowPart(std::string_view name, bool isShown, auto&& fill) {
    SceneObject* part = Hux::Util::GetObjectExactMatch(m_hint, name);
    if (!part) return;
    part->SetActive(isShown);
    T* content = isShown ? part->Get<T>() : nullptr;
    if (content) fill(*content);
  }

  engine::Value m_data;               // what it is about
  std::int32_t m_requiredAmount = 0;  // so many of it are needed
  std::string m_overrideIcon;
  bool m_wantsFinder = true;          // the window may lead to where there is more
  engine::Ref<SceneObject> m_hint;    // null while there is none

 private:
  static SceneObject& MakeHolder(toolkit::Widget& target);
  void OnPress(SceneObject* pressed, bool isPressed);
  void OnClick(SceneObject* clicked);
  void ShowHint();
  float HintOffset() const;

  engine::Ref<toolkit::Widget> m_target;
  engine::Held<SceneObject> m_prefab;
  engine::Vector2 m_pressPosition{0};
  bool m_useTooltip = true, m_hideCTA = false, m_hideIcon = false;
};

// A hint that says a text.
class TextHintOverlay : public HintOverlay {
 public:
  bool ShowDesc = true;

  static TextHintOverlay& Add(toolkit::Widget& target, std::string_view templatePath);
  static TextHintOverlay& AddTextHint(toolkit::Widget& target, std::string_view text);
  static void Remove(toolkit::Widget& target) { RemoveFrom(target); }
  void populate(std::string_view text) { m_desc = text; }

 protected:
  void SetHint() override;

 private:
  std::string m_desc;
};
