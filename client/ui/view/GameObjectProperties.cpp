/*
 * Records changes to a scene object and makes them later, when Apply is called. Position, rotation
 * and scale are kept in fields, where a later value replaces an earlier one; everything else
 * becomes a Command, and commands run in the order in which they were added. A Command is a plain
 * function pointer with its arguments beside it, so the lambdas here capture nothing and read what
 * they need from the command. Most go through On, so a setter for a component that the object
 * lacks does nothing.
 */
#include "client/ui/view/GameObjectProperties.h"

#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/physics/Collider.h"
#include "toolkit/controls/Button.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/input/Listener.h"

namespace ReactiveViewLayer {
namespace {

using Command = GameObjectProperties::Command;
using toolkit::Label;
using toolkit::Sprite;
using toolkit::Widget;

// Applies a command to a component of the object, if it has one.
template <class T, auto act>
void On(SceneObject& object, const Command& command) {
  // `act` is a template argument, not a captured value, so each pair of component and action gives
  // an ordinary function that fits `Command::apply`.
  if (T* component = object.Get<T>()) act(*component, command);
}

Command Number(void (*apply)(SceneObject&, const Command&), float number) {
  // The value travels in x. Switches use this as well: true becomes 1 and false 0, and the actions
  // test for more than 0.
  return {.apply = apply, .numbers = {number, 0, 0, 0}};
}

Command Text(void (*apply)(SceneObject&, const Command&), std::string_view text) {
  return {.apply = apply, .text = PooledText(text)};
}

Command Tint(void (*apply)(SceneObject&, const Command&), const Color& color) {
  // Red, green, blue and alpha go into x, y, z and w; ColorOf reads them back in the same order.
  return {.apply = apply, .numbers = {color.r, color.g, color.b, color.a}};
}

Color ColorOf(const Command& command) {
  const engine::Vector4& numbers = command.numbers;
  return {numbers.x, numbers.y, numbers.z, numbers.w};
}

// Starts the widget first, because a widget that starts takes the color named in its template.
void SetColor(Widget& widget, const Command& command) {
  widget.Start();
  widget.SetColor(ColorOf(command));
}

std::string TextOf(const Command& command) { return std::string(command.text); }

}  // namespace

// ---- Transform

GameObjectProperties& GameObjectProperties::SetLocalPosition(const Vector3& value) {
  // Local and global positions share one field, so the last call decides both the value and the
  // space it is meant in. Rotation works the same way.
  position = value;
  positionType = PropertyType::Local;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetGlobalPosition(const Vector3& value) {
  position = value;
  positionType = PropertyType::Global;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetLocalRotation(const Quaternion& value) {
  rotation = value;
  rotationType = PropertyType::Local;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetGlobalRotation(const Quaternion& value) {
  rotation = value;
  rotationType = PropertyType::Global;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetLocalScale(const Vector3& value) {
  scale = value;
  scaleType = PropertyType::Local;
  return *this;
}

GameObjectProperties& GameObjectProperties::SetYOffset(float offset) {
  // Sets the whole local position, with x and z at 0, and as a command it runs after the position
  // field is applied. SetLocalPosition({5, 0, 0}) with SetYOffset(3) therefore ends at (0, 3, 0),
  // whichever was called first.
  return AddCommand(
      {.apply = [](SceneObject& object, const Command& command) { object.SetLocalPosition(command.numbers); },
       .numbers = {0, offset, 0, 0}});
}

void GameObjectProperties::Apply(SceneObject& object) const {
  // The transform comes before the commands, so a command sees the object in its new place and can
  // still override it. A type that is neither Local nor Global leaves that part of the object as
  // it is.
  if (positionType == PropertyType::Local) object.SetLocalPosition(position);
  if (positionType == PropertyType::Global) object.SetPosition(position);
  if (rotationType == PropertyType::Local) object.SetLocalRotation(rotation);
  if (rotationType == PropertyType::Global) object.SetRotation(rotation);
  if (scaleType == PropertyType::Local) object.SetLocalScale(scale);
  for (const Command& command : commands) command.apply(object, command);
}

void GameObjectProperties::RemoveOnClick(SceneObject& object) const {
  for (const Command& command : commands) {
    // Looks for a listener only for commands that carry a click handler.
    auto* listener = command.onClick ? object.Get<toolkit::Listener>() : nullptr;
    // Clears the handler only while it is still the one set from here; one that has replaced it
    // since stays.
    if (listener && listener->onClick == command.onClick) listener->onClick = {};
  }
}

bool GameObjectProperties::operator==(const GameObjectProperties& other) const {
  // Commands are not compared: a single one on either side makes the two unequal, even when an
  // object is compared with itself. Equal therefore means that both hold the same transform and
  // nothing else.
  return position == other.position && rotation == other.rotation && scale == other.scale &&
         positionType == other.positionType && rotationType == other.rotationType && scaleType == other.scaleType &&
         commands.empty() && other.commands.empty();
}

// ---- Commands

GameObjectProperties& GameObjectProperties::AddCommand(Command command) {
  commands.push_back(std::move(command));
  return *this;
}

GameObjectProperties& GameObjectProperties::SetLayer(int layer) {
  constexpr auto apply = [](SceneObject& object, const Command& command) {
    // The layer comes back from a float, which holds whole numbers exactly up to 16777216.
    Hux::Util::SetLayerRecursive(&object, static_cast<int>(command.numbers.x));
  };
  return AddCommand(Number(apply, static_cast<float>(layer)));
}

GameObjectProperties& GameObjectProperties::SetChildrenShadersToUIMode() {
  return AddCommand({.apply = [](SceneObject& object, const Command&) {
    // The function is looked up when the command runs, not when it is recorded; if none is set by
    // then, nothing happens.
    if (Hux::UIUtils::SetChildrenShadersToUIMode) Hux::UIUtils::SetChildrenShadersToUIMode(object, false);
  }});
}

GameObjectProperties& GameObjectProperties::SetActive(bool active) {
  // Commands added after this one still run on an object that it has switched off.
  return AddCommand(
      Number([](SceneObject& object, const Command& command) { object.SetActive(command.numbers.x > 0); }, active));
}

GameObjectProperties& GameObjectProperties::SetButtonEnabled(bool enabled) {
  constexpr auto act = [](toolkit::Button& button, const Command& command) {
    button.SetEnabled(command.numbers.x > 0);
  };
  return AddCommand(Number(On<toolkit::Button, act>, enabled));
}

GameObjectProperties& GameObjectProperties::SetColliderEnabled(bool enabled) {
  constexpr auto act = [](engine::Collider& collider, const Command& command) {
    collider.SetEnabled(command.numbers.x > 0);
  };
  return AddCommand(Number(On<engine::Collider, act>, enabled));
}

GameObjectProperties& GameObjectProperties::SetIsRendering(bool isRendering) {
  constexpr auto act = [](Widget& widget, const Command& command) { widget.SetRendering(command.numbers.x > 0); };
  return AddCommand(Number(On<Widget, act>, isRendering));
}

GameObjectProperties& GameObjectProperties::SetWidgetColor(const Color& color) {
  return AddCommand(Tint(On<Widget, SetColor>, color));
}

GameObjectProperties& GameObjectProperties::SetWidgetAlpha(float alpha) {
  constexpr auto act = [](Widget& widget, const Command& command) {
    // Started first for the same reason as in SetColor: the template's color, taken at the start,
    // would otherwise undo the alpha.
    widget.Start();
    widget.SetAlpha(command.numbers.x);
  };
  return AddCommand(Number(On<Widget, act>, alpha));
}

GameObjectProperties& GameObjectProperties::SetWidgetSize(int width, int height) {
  constexpr auto act = [](Widget& widget, const Command& command) {
    const auto width = static_cast<int>(command.numbers.x), height = static_cast<int>(command.numbers.y);
    // A negative size keeps the current one: SetWidgetSize(200, -1) on a widget of 300 by 50 gives
    // 200 by 50. Zero is passed on as a size.
    widget.SetDimensions(width < 0 ? widget.Width() : width, height < 0 ? widget.Height() : height);
  };
  return AddCommand({.apply = On<Widget, act>, .numbers = {width, height, 0, 0}});
}

GameObjectProperties& GameObjectProperties::SizeToParent() {
  constexpr auto act = [](Widget& widget, const Command&) {
    // The parent's size is read when the command runs, so the object must already be attached and
    // the parent sized by then. It is copied once; if the parent changes later, this has to be
    // applied again. Without a parent, or with one that has no widget, the size stays.
    const SceneObject* parent = widget.Owner().Parent();
    const auto* parentWidget = parent ? parent->Get<Widget>() : nullptr;
    if (parentWidget) widget.SetDimensions(parentWidget->Width(), parentWidget->Height());
  };
  return AddCommand({.apply = On<Widget, act>});
}

GameObjectProperties& GameObjectProperties::SetLabelText(std::string_view text) {
  constexpr auto act = [](Label& label, const Command& command) { label.SetText(command.text); };
  return AddCommand(Text(On<Label, act>, text));
}

GameObjectProperties& GameObjectProperties::SetLabelTextAlignment(Label::Alignment align) {
  constexpr auto act = [](Label& label, const Command& command) {
    // The enum was stored as a float by the setter, so it goes back through int to its value.
    label.SetAlignment(static_cast<Label::Alignment>(static_cast<int>(command.numbers.x)));
  };
  return AddCommand(Number(On<Label, act>, static_cast<float>(align)));
}

GameObjectProperties& GameObjectProperties::SetOnClick(OnClick onClick) {
  constexpr auto apply = [](SceneObject& object, const Command& command) {
    // Assigns rather than adds, so the object's previous click handler is lost, and of several
    // SetOnClick calls the last one wins. RemoveOnClick later recognizes the handler by comparing
    // it with the copy in the command.
    toolkit::Listener::Get(object).onClick = command.onClick;
  };
  return AddCommand({.apply = apply, .onClick = std::move(onClick)});
}

GameObjectProperties& GameObjectProperties::SetTexturePath(std::string_view path) {
  constexpr auto act = [](Hux::UITextureRef& texture, const Command& command) {
    texture.SetBaseTexturePath(TextOf(command));
  };
  return AddCommand(Text(On<Hux::UITextureRef, act>, path));
}

GameObjectProperties& GameObjectProperties::SetTextureShader(const Ref<engine::Shader>& shader) {
  constexpr auto act = [](Hux::UITextureRef& texture, const Command& command) { texture.SetShader(command.shader); };
  return AddCommand({.apply = On<Hux::UITextureRef, act>, .shader = shader});
}

GameObjectProperties& GameObjectProperties::SetSpriteShader(const Ref<engine::Shader>& shader) {
  constexpr auto act = [](Sprite& sprite, const Command& command) { sprite.SetShader(command.shader); };
  return AddCommand({.apply = On<Sprite, act>, .shader = shader});
}

GameObjectProperties& GameObjectProperties::SetSpriteName(std::string_view spriteName) {
  constexpr auto act = [](Sprite& sprite, const Command& command) { sprite.SetSpriteName(TextOf(command)); };
  return AddCommand(Text(On<Sprite, act>, spriteName));
}

GameObjectProperties& GameObjectProperties::SetSpriteType(Sprite::Type spriteType) {
  constexpr auto act = [](Sprite& sprite, const Command& command) {
    sprite.SetType(static_cast<Sprite::Type>(static_cast<int>(command.numbers.x)));
  };
  return AddCommand(Number(On<Sprite, act>, static_cast<float>(spriteType)));
}

GameObjectProperties& GameObjectProperties::SetSpriteTint(const Color& spriteTint) {
  // Shares SetColor with SetWidgetColor, including the early start, but looks for a Sprite, so an
  // object with some other kind of widget keeps its color.
  return AddCommand(Tint(On<Sprite, SetColor>, spriteTint));
}

GameObjectProperties& GameObjectProperties::SetSpriteFillAmount(float fillAmount) {
  // The amount is passed on as given; nothing here limits its range. The same holds for
  // SetProgressBar.
  constexpr auto act = [](Sprite& sprite, const Command& command) { sprite.SetFillAmount(command.numbers.x); };
  return AddCommand(Number(On<Sprite, act>, fillAmount));
}

GameObjectProperties& GameObjectProperties::SetProgressBar(float value) {
  constexpr auto act = [](toolkit::ProgressBar& bar, const Command& command) { bar.SetValue(command.numbers.x); };
  return AddCommand(Number(On<toolkit::ProgressBar, act>, value));
}

}  // namespace ReactiveViewLayer
