#include "client/ui/view/PrefabPool.h"

#include <algorithm>
#include <tuple>

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/ui/widgets/PooledTexture.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "toolkit/controls/Button.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/controls/Toggle.h"
#include "toolkit/core/Panel.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

namespace ReactiveViewLayer {

using engine::SceneObject;
using Hux::Util::FindAllComponents;
using toolkit::Button;
using toolkit::Image;
using toolkit::Label;
using toolkit::Listener;
using toolkit::ProgressBar;
using toolkit::Sprite;
using toolkit::TextInput;
using toolkit::Toggle;
using toolkit::Widget;

static auto Events(Listener& it) {
  return std::tie(it.onClick, it.onPress, it.onHover, it.onDragStart, it.onDrag, it.onDragEnd, it.onScroll);
}

engine::SceneObject* PrefabPool::Acquire(const std::string& prefabPath, const engine::Vector3& position,
                                         const Object& parent, bool isUI) {
  SceneObject* home = parent ? parent.Get() : &Owner();
  std::vector<Copy>& available = available_[prefabPath];
  while (!available.empty() && !available.back().object) available.pop_back();  // destroyed with something above it
  if (available.empty()) {
    const SceneObject* source = Hux::Assets::Load<SceneObject>(prefabPath);
    if (!source) {
      engine::log::Error("Couldn't load prefab: {}", prefabPath);
      return nullptr;
    }
    SceneObject* made = source->Instantiate(position, engine::kNoRotation, home);
    used_.push_back(Make(prefabPath, made, isUI));
    return made;
  }
  used_.push_back(std::move(available.back()));
  available.pop_back();
  SceneObject* taken = used_.back().object.Get();
  taken->SetParent(home);
  taken->SetPosition(position);
  for (const auto& giveBack : used_.back().looks) giveBack();
  Switch(used_.back(), true);
  return taken;
}

PrefabPool::Copy PrefabPool::Make(const std::string& prefabPath, SceneObject* object, bool isUI) {
  Copy copy{.object = object, .prefabPath = prefabPath};
  const auto collect = [object](auto& parts, auto isOn) {
    std::vector<std::remove_reference_t<decltype(*parts.front().part)>*> found;
    object->GetAllInChildren(found, true);
    for (auto* part : found) parts.push_back({part, isOn(*part)});
  };
  Remember(copy);
  if (isUI) {
    collect(copy.widgets, [](const Widget& widget) { return widget.IsRendering(); });
  } else {
    collect(copy.renderers, [](const engine::Renderer& renderer) { return renderer.IsEnabled(); });
  }
  collect(copy.colliders, [](const engine::Collider& collider) { return collider.IsEnabled(); });
  return copy;
}

// All that GameObjectProperties can change, but for sizes and places: others have a say in these.
void PrefabPool::Remember(Copy& copy) {
  const auto keep = [](Changes& changes, auto* part, auto value, auto set) {
    changes.push_back([part = engine::Ref(part), value = std::move(value), set] {
      if (part) std::invoke(set, *part, value);
    });
  };
  for (Listener* listener : FindAllComponents<Listener>(copy.object)) {
    const auto heard = std::apply([](const auto&... event) { return std::tuple(event...); }, Events(*listener));
    keep(copy.listeners, listener, heard, [](Listener& it, const auto& value) { Events(it) = value; });
  }
  for (SceneObject* part : Hux::Util::GetObjects(copy.object)) {
    keep(copy.looks, part, part->IsActive(), &SceneObject::SetActive);
    keep(copy.looks, part, part->Layer(), &SceneObject::SetLayer);
  }
  std::vector<std::pair<Button*, bool>> buttons;  // one that is off shows other things than its own
  for (Button* button : FindAllComponents<Button>(copy.object)) {
    keep(copy.listeners, button, button->onClick, [](Button& it, const auto& value) { it.onClick = value; });
    buttons.emplace_back(button, button->IsEnabled());
    button->SetEnabled(true);
    keep(copy.looks, button, true, &Button::SetEnabled);
  }
  for (toolkit::Panel* panel : FindAllComponents<toolkit::Panel>(copy.object)) {
    keep(copy.looks, panel, panel->depth, [](toolkit::Panel& it, int depth) { it.depth = depth; });
  }
  for (ProgressBar* bar : FindAllComponents<ProgressBar>(copy.object)) {
    keep(copy.looks, bar, bar->Value(), &ProgressBar::SetValue);
  }
  for (Widget* widget : FindAllComponents<Widget>(copy.object)) {
    if (auto* label = dynamic_cast<Label*>(widget)) {
      keep(copy.looks, label, label->Text(), &Label::SetText);  // before its start, which translates it
      keep(copy.looks, label, label->GetAlignment(), &Label::SetAlignment);
    }
    if (auto* image = dynamic_cast<Image*>(widget)) {
      keep(copy.looks, image, image->OwnShader(), &Image::SetShader);
      keep(copy.looks, image, image->FillAmount(), &Image::SetFillAmount);
    }
    if (auto* sprite = dynamic_cast<Sprite*>(widget)) {
      keep(copy.looks, sprite, sprite->SpriteName(), &Sprite::SetSpriteName);
      keep(copy.looks, sprite, sprite->GetType(), &Sprite::SetType);
    }
    if (auto* texture = dynamic_cast<Hux::PooledTexture*>(widget)) {
      keep(copy.looks, texture, texture->baseTexturePath(), &Hux::PooledTexture::SetBaseTexturePath);
    }
    widget->Start();
    keep(copy.looks, widget, widget->GetColor(), &Widget::SetColor);
  }
  for (Toggle* toggle : FindAllComponents<Toggle>(copy.object)) {
    keep(copy.listeners, toggle, toggle->onChange, [](Toggle& it, const auto& value) { it.onChange = value; });
    keep(copy.looks, toggle, toggle->Value(), &Toggle::SetValue);
  }
  for (TextInput* input : FindAllComponents<TextInput>(copy.object)) {
    keep(copy.listeners, input, input->onChange, [](TextInput& it, const auto& value) { it.onChange = value; });
    keep(copy.listeners, input, input->onSubmit, [](TextInput& it, const auto& value) { it.onSubmit = value; });
    keep(copy.looks, input, input->Value(), &TextInput::SetValue);
  }
  for (const auto& [button, wasOn] : buttons) {
    button->SetEnabled(wasOn);
    keep(copy.looks, button, wasOn, &Button::SetEnabled);
  }
}

void PrefabPool::Switch(const Copy& copy, bool on) {
  for (const auto& [widget, wasOn] : copy.widgets) {
    if (widget) widget->SetRendering(on && wasOn);
  }
  for (const auto& [renderer, wasOn] : copy.renderers) {
    if (renderer) renderer->SetEnabled(on && wasOn);
  }
  for (const auto& [collider, wasOn] : copy.colliders) {
    if (collider) collider->SetEnabled(on && wasOn);
  }
}

bool PrefabPool::TryToRelease(Object& go) {
  if (!go) return true;
  const auto found = std::ranges::find(used_, go, &Copy::object);
  if (found == used_.end()) return false;
  Copy copy = std::move(*found);
  used_.erase(found);
  for (Listener* listener : FindAllComponents<Listener>(go)) {
    std::apply([](auto&... event) { ((event = {}), ...); }, Events(*listener));
  }
  for (const auto& giveBack : copy.listeners) giveBack();
  go->SetParent(&Owner());
  Switch(copy, false);
  available_[copy.prefabPath].push_back(std::move(copy));
  go = nullptr;
  return true;
}

void PrefabPool::Release(Object& go) {
  if (!TryToRelease(go)) engine::log::Error("GameObject {} isn't from a pool! Can't Release", go->Name());
}

}  // namespace ReactiveViewLayer
