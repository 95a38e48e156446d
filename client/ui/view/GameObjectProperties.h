#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "client/ui/view/ViewMemory.h"
#include "engine/core/Callback.h"
#include "engine/render/Shader.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

namespace ReactiveViewLayer {

using engine::Color;
using engine::Quaternion;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

// What a view sets on the scene object of an element: its transform, and the contents of its widgets. Written as a
// chain:
//
//   GOP().SetLocalPosition({0, 20, 0}).SetLabelText("ID_OK")
//
// The properties of components derive from this, so that every component can be positioned. Whatever is not set stays
// as it is. Setters that need a widget, a label or the like do nothing on an object without one.
struct GameObjectProperties {
  using OnClick = engine::Action<SceneObject*>;

  // ---- Transform
  GameObjectProperties& SetLocalPosition(const Vector3& position);
  GameObjectProperties& SetGlobalPosition(const Vector3& position);
  GameObjectProperties& SetLocalRotation(const Quaternion& rotation);
  GameObjectProperties& SetGlobalRotation(const Quaternion& rotation);
  GameObjectProperties& SetLocalScale(const Vector3& scale);
  // Sets the local position to (0, offset, 0), even if another position is set.
  GameObjectProperties& SetYOffset(float offset);

  // ---- Commands, applied in the order of the calls
  GameObjectProperties& SetLayer(int layer);           // changes the object and all objects below it
  GameObjectProperties& SetChildrenShadersToUIMode();  // clips a model to the scrolled list that it is in
  GameObjectProperties& SetActive(bool active);
  GameObjectProperties& SetButtonEnabled(bool enabled);
  GameObjectProperties& SetColliderEnabled(bool enabled);
  GameObjectProperties& SetIsRendering(bool isRendering);
  GameObjectProperties& SetWidgetColor(const Color& color);
  GameObjectProperties& SetWidgetAlpha(float alpha);
  GameObjectProperties& SetWidgetSize(int width, int height);  // negative: unchanged
  GameObjectProperties& SetWidgetWidth(int width) { return SetWidgetSize(width, -1); }
  GameObjectProperties& SetWidgetHeight(int height) { return SetWidgetSize(-1, height); }
  GameObjectProperties& SizeToParent();
  GameObjectProperties& SetDimensionsToParent() { return SizeToParent(); }
  GameObjectProperties& SetLabelText(std::string_view text);
  GameObjectProperties& SetLabelTextAlignment(toolkit::Label::Alignment align);
  // On a click, calls a method of the component with these arguments: SetOnClick(this, &LetterList::OnDelete, id).
  // Replaces the previous click handler, and is removed with the element.
  template <class T, class Owner, class... Parameters, class... Args>
  requires std::is_base_of_v<Owner, T> && std::is_invocable_v<void (Owner::*)(Parameters...), T&, const Args&...>
      GameObjectProperties& SetOnClick(T* component, void (Owner::*method)(Parameters...), Args... args) {
    static_assert(((!std::is_pointer_v<Args> && !std::is_same_v<Args, std::string_view>)&&...),
                  "the object may no longer exist when the player clicks: pass an id or a copy");
    return SetOnClick([component = Ref<T>(component), method, ... args = std::move(args)] {
      if (T* alive = component.Get()) (alive->*method)(args...);
    });
  }
  template <class F>
  requires std::is_invocable_v<F&> GameObjectProperties& SetOnClick(F onClick) {
    return SetOnClick(OnClick([onClick = std::move(onClick)](SceneObject*) { onClick(); }));
  }
  GameObjectProperties& SetOnClick(OnClick onClick);  // `onClick` receives the clicked object
  GameObjectProperties& SetTexturePath(std::string_view path);
  GameObjectProperties& SetTextureShader(const Ref<engine::Shader>& shader);
  GameObjectProperties& SetSpriteShader(const Ref<engine::Shader>& shader);
  GameObjectProperties& SetSpriteName(std::string_view spriteName);
  GameObjectProperties& SetSpriteType(toolkit::Sprite::Type spriteType);
  GameObjectProperties& SetSpriteTint(const Color& spriteTint);
  GameObjectProperties& SetSpriteFillAmount(float fillAmount);
  GameObjectProperties& SetProgressBar(float value);

  void Apply(SceneObject& object) const;
  void RemoveOnClick(SceneObject& object) const;  // removes the click handler, unless another one has replaced it
  // Returns false if there are any commands, because their effects can't be compared.
  bool operator==(const GameObjectProperties& other) const;

  // ---- For properties that add commands of their own
  struct Command {
    void (*apply)(SceneObject& object, const Command& command);
    engine::Vector4 numbers{0};
    PooledText text = {};
    OnClick onClick = {};
    Ref<engine::Shader> shader = {};
  };
  GameObjectProperties& AddCommand(Command command);

  enum class PropertyType { Default, Global, Local };
  Vector3 position{0};
  Quaternion rotation = engine::kNoRotation;
  Vector3 scale{1};
  PropertyType positionType = PropertyType::Default;
  PropertyType rotationType = PropertyType::Default;
  PropertyType scaleType = PropertyType::Default;
  PooledList<Command> commands;
};

}  // namespace ReactiveViewLayer
