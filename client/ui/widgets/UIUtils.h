#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Util.h"
#include "client/ui/widgets/UIDependency.h"
#include "engine/core/Text.h"

namespace engine {
class Texture;
}
namespace toolkit {
class Widget;
}

// Operations on the parts of a screen. "Below" an object means on itself or anywhere below it, inactive objects
// included. Every function takes absent objects, and then does nothing or finds nothing. Main thread.
namespace Hux::UIUtils {

using engine::Component;
using engine::Ref;
using engine::SceneObject;

// ---- Waiting until a screen is complete
// What `container` has to wait for: all dependencies below its object, on active objects, but not itself.
std::vector<UIDependency*> GetUIDependencies(const Ref<Component>& container);
// Calls once, when each of them is ready, or has been switched off; at once when they all are. Wrap a callback into a
// SafeAction if its object may go first.
void WaitForUIDependencies(const Action<>& dependenciesReadyCb, const std::vector<UIDependency*>& dependencies);

// ---- Finding
// Those on objects whose name contains `name`, in alphabetical order of these names.
template <class T>
std::vector<T*> GetComponentsFromContainer(const Ref<SceneObject>& container, std::string_view name = {}) {
  auto objects = name.empty() ? Util::GetObjects(container) : Util::GetObjects(container, name);
  std::ranges::sort(objects, engine::IsAlphabetical, &SceneObject::Name);
  std::vector<T*> found;
  for (const SceneObject* object : objects) {
    if (T* component = object->Get<T>()) found.push_back(component);
  }
  return found;
}
// What `result` refers to. If that is nothing, it first gets the component below the child of that name, or below the
// container itself when the name is empty.
template <class T>
T* GetOrAssign(Ref<T>& result, const Ref<SceneObject>& container, std::string_view childName) {
  if (result) return result.Get();
  result = childName.empty() ? Util::FindComponent<T>(container) : Util::FindComponentUnder<T>(container, childName);
  return result.Get();
}
std::string GetFullName(const Ref<SceneObject>& obj);  // "Root/Panel/Label"

// ---- Texts and pictures
// Of the first label on or below the object of that name. Its text replaces an identifier only where `localize` is set.
void SetLabelContents(const Ref<SceneObject>& container, std::string_view labelName, std::string_view labelText,
                      bool localize = true);
std::string GetLabelContents(const Ref<SceneObject>& container, std::string_view labelName);
// Of the first texture in the container.
void SetTextureRef(const Ref<SceneObject>& container, const std::string& texturePath);
void SetTexture(const Ref<SceneObject>& container, engine::Texture* texture, bool resizeContainerToFit = false);
// Of all widgets.
void ApplyTints(const Ref<SceneObject>& container, std::string_view identifier, const engine::Color& tint);
void SetAllAlphaValues(const Ref<SceneObject>& container, float alpha);

// Clips the models below the object to the scrolled list that they are in. Whoever has the shaders for that provides it.
inline Action<SceneObject&, bool /*inactiveToo*/> SetChildrenShadersToUIMode;

// ---- Places
// Moves an icon and the label to its right, both with their pivots at the left, around the middle. Their gap stays.
void CenterSpriteAndLabel(const Ref<SceneObject>& button, std::string_view iconName, std::string_view labelName);
// The box around a widget in the space of another object; null: in the world. A label counts as its printed text,
// unless said otherwise.
engine::Bounds GetWidgetBounds(toolkit::Widget& widget, const SceneObject* space, bool labelUsesWidgetCorners = false);
engine::Bounds GetWidgetWorldBounds(const Ref<toolkit::Widget>& widget);

// ---- Validators for text inputs: what becomes of the next character; 0 rejects it.
inline constexpr std::string_view validRegularTextChars =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz1234567890 ";
char32_t TextValidatorForTeamName(std::string_view prevStr, char32_t nextChar);
char32_t TextValidatorForEmail(std::string_view prevStr, char32_t nextChar);
char32_t TextValidatorForPassword(std::string_view prevStr, char32_t nextChar);

}  // namespace Hux::UIUtils
