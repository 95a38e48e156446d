#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/Util.h"
#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// Explains what a widget stands for. Either a tap on it opens a window, or a hint appears next to it while it is held.
// Subclasses fill the hint.
class HintOverlay : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;
  enum class Placement { Top, Bottom };

  Hux::Action<const engine::Value&> OnSwipe;  // leads the player to what is explained; receives `m_data`
  Hux::Action<> OnClickOverride;              // replaces the window that a tap opens
  Hux::Action<> OnClickNotify;                // called for each tap, before the window opens
  Placement placement = Placement::Top;       // the side of the widget where the hint appears

  // `useTooltip`: shows a hint from the template while the widget is held, instead of opening a window after a tap.
  // `hideCTA`, `hideIcon`: the window has no buttons, or no icon.
  void init(toolkit::Widget& target, std::string_view templatePath, bool useTooltip, bool hideCTA, bool hideIcon);
  void ForcePress(SceneObject* pressed, bool isPressed);  // simulates a press or a release of the widget
  void OpenModal();                                       // opens the window, as a tap does

 protected:
  virtual void SetHint() {}  // called each time that the hint is shown
  void OnDestroy() override;

  // Returns the overlay that the widget already has, with unchanged settings, or a new one. Makes sure that the widget
  // receives touches.
  template <class T>
  static T& AddTo(toolkit::Widget& target, std::string_view templatePath, bool useTooltip, bool hideCTA,
                  bool hideIcon) {
    if (T* existing = target.Owner().GetInChildren<T>(engine::Inactive::Included)) return *existing;
    T* overlay = MakeHolder(target).template Add<T>();
    overlay->init(target, templatePath, useTooltip, hideCTA, hideIcon);
    return *overlay;
  }
  static void RemoveFrom(toolkit::Widget& target);

  // Shows or hides the part of the hint with this name. If it is shown, `fill` is called with its component.
  template <class T>
  void ShowPart(std::string_view name, bool isShown, auto&& fill) {
    SceneObject* part = Hux::Util::GetObjectExactMatch(m_hint, name);
    if (!part) return;
    part->SetActive(isShown);
    T* content = isShown ? part->Get<T>() : nullptr;
    if (content) fill(*content);
  }

  engine::Value m_data;               // what is explained
  std::int32_t m_requiredAmount = 0;  // how much of the good is needed
  std::string m_overrideIcon;
  bool m_wantsFinder = true;        // the window may open the finder itself
  engine::Ref<SceneObject> m_hint;  // null while hidden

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

// A hint with a text only.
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
