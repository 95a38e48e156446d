#pragma once

#include <string_view>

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

// What a view wants of the scene object behind an element: where it is, and what its widgets show. Written as a chain:
//
//   GOP().SetLocalPosition({0, 20, 0}).SetLabelText("ID_OK")
//
// A component's own properties derive from this, so that every component can be placed. What needs a widget, a label or
// the like does nothing on an object without one.
struct GameObjectProperties {
  using OnClick = engine::Action<SceneObject*>;

  // ---- Where it is. What is not set stays as the object has it.
  GameObjectProperties& SetLocalPosition(const Vector3& position);
  GameObjectProperties& SetGlobalPosition(const Vector3& position);
  GameObjectProperties& SetLocalRotation(const Quaternion& rotation);
  GameObjectProperties& SetGlobalRotation(const Quaternion& rotation);
  GameObjectProperties& SetLocalScale(const Vector3& scale);
  GameObjectProperties& SetYOffset(float offset);  // to 0, offset, 0, whatever was said above

  // ---- What it shows, in the order in which it was said
  GameObjectProperties& SetLayer(int layer);  // and all below it
  GameObjectProperties& SetChildrenShadersToUIMode();  // for a model in a scrolled list: it ends where that does
  GameObjectProperties& SetActive(bool active);
  GameObjectProperties& SetButtonEnabled(bool enabled);
  GameObjectProperties& SetColliderEnabled(bool enabled);
  GameObjectProperties& SetIsRendering(bool isRendering);
  GameObjectProperties& SetWidgetColor(const Color& color);
  GameObjectProperties& SetWidgetAlpha(float alpha);
  GameObjectProperties& SetWidgetSize(int width, int height);  // a negative one stays
  GameObjectProperties& SetWidgetWidth(int width) { return SetWidgetSize(width, -1); }
  GameObjectProperties& SetWidgetHeight(int height) { return SetWidgetSize(-1, height); }
  GameObjectProperties& SizeToParent();
  GameObjectProperties& SetDimensionsToParent() { return SizeToParent(); }
  GameObjectProperties& SetLabelText(std::string_view text);
  GameObjectProperties& SetLabelTextAlignment(toolkit::Label::Alignment align);
  // A method of the component, and what it is to know of the click: SetOnClick(this, &LetterList::OnDelete, letter.id).
  // A click takes the place of the one before, and ends with the element.
  template <class T, class Owner, class... Parameters, class... Args>
    requires std::is_base_of_v<Owner, T> && std::is_invocable_v<void (Owner::*)(Parameters...), T&, const Args&...>
  GameObjectProperties& SetOnClick(T* component, void (Owner::*method)(Parameters...), Args... args) {
    static_assert(((!std::is_pointer_v<Args> && !std::is_same_v<Args, std::string_view>) && ...),
                  "what it points to may have gone when the click comes: hand over an id, or a copy");
    return SetOnClick([component = Ref<T>(component), method, ... args = std::move(args)] {
      if (T* alive = component.Get()) (alive->*method)(args...);
    });
  }
  template <class F>
    requires std::is_invocable_v<F&>
  GameObjectProperties& SetOnClick(F onClick) {
    return SetOnClick(OnClick([onClick = std::move(onClick)](SceneObject*) { onClick(); }));
  }
  GameObjectProperties& SetOnClick(OnClick onClick);  // for who wants to know which object it was
  GameObjectProperties& SetTexturePath(std::string_view path);
  GameObjectProperties& SetTextureShader(const Ref<engine::Shader>& shader);
  GameObjectProperties& SetSpriteShader(const Ref<engine::Shader>& shader);
  GameObjectProperties& SetSpriteName(std::string_view spriteName);
  GameObjectProperties& SetSpriteType(toolkit::Sprite::Type spriteType);
  GameObjectProperties& SetSpriteTint(const Color& spriteTint);
  GameObjectProperties& SetSpriteFillAmount(float fillAmount);
  GameObjectProperties& SetProgressBar(float value);

  void Apply(SceneObject& object) const;
  void TakeOffClick(SceneObject& object) const;  // unless another one has taken its place
  // With any command two are unequal: nobody can tell what it would change.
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
