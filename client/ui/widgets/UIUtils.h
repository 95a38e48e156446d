#pragma once

#include <algorithm>
#include <array>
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
class Label;
class Widget;
}  // namespace toolkit

// Functions for the parts of a screen. "Below" an object includes the object itself and inactive objects. All functions
// accept null objects, and then do or find nothing. Main thread.
namespace Hux::UIUtils {

using engine::Component;
using engine::Ref;
using engine::SceneObject;

// ---- Waiting for dependencies
// Returns what `container` has to wait for: all dependencies on its object and on active objects below, except
// `container` itself.
std::vector<UIDependency*> GetUIDependencies(const Ref<Component>& container);
// Calls back once, when all dependencies are ready or disabled; immediately if they already are. Wrap the callback in a
// SafeAction if its object may be destroyed first.
void WaitForUIDependencies(const Action<>& dependenciesReadyCb, const std::vector<UIDependency*>& dependencies);

// ---- Finding
// Returns the components on objects whose name contains `name`, sorted by the names of the objects.
template <class T>
std::vector<T*> GetComponentsFromContainer(const Ref<SceneObject>& container, std::string_view name = {}) {
  auto objects = name.empty() ? Util::GetObjects(container) : Util::GetObjects(container, name);
  std::ranges::sort(objects, engine::IsAlphabeticallyBefore, &SceneObject::Name);
  std::vector<T*> found;
  for (const SceneObject* object : objects) {
    if (T* component = object->Get<T>()) found.push_back(component);
  }
  return found;
}
// Returns `result`. If it is null, first sets it to the component at or below the child `childName`, or at or below the
// container if `childName` is empty.
template <class T>
T* GetOrAssign(Ref<T>& result, const Ref<SceneObject>& container, std::string_view childName) {
  if (result) return result.Get();
  result = childName.empty() ? Util::FindComponent<T>(container) : Util::FindComponentUnder<T>(container, childName);
  return result.Get();
}
std::string GetFullName(const Ref<SceneObject>& obj);  // "Root/Panel/Label"

// ---- Texts and pictures
// Sets the text of the first label below the object with the name `labelName`. A text id is localized only if
// `localize` is set.
void SetLabelContents(const Ref<SceneObject>& container, std::string_view labelName, std::string_view labelText,
                      bool localize = true);
// Returns the text of the first label below the object with the name `labelName`.
std::string GetLabelContents(const Ref<SceneObject>& container, std::string_view labelName);
// Shows the texture with this path in the first UITextureRef of the container.
void SetTextureRef(const Ref<SceneObject>& container, const std::string& texturePath);
// Shows a texture in the first texture widget of the container.
void SetTexture(const Ref<SceneObject>& container, engine::Texture* texture, bool resizeContainerToFit = false);
// Sets the color of all widgets in the container. `identifier` has no effect.
void ApplyTints(const Ref<SceneObject>& container, std::string_view identifier, const engine::Color& tint);
void SetAllAlphaValues(const Ref<SceneObject>& container, float alpha);  // changes all widgets in the container

// Clips the models below the object to the scrolled list that they are in. Set by client/ui/kit/UIModels.cpp.
inline Action<SceneObject&, bool /*inactiveToo*/> SetChildrenShadersToUIMode;

// ---- Positions and bounds
// Centers an icon and the label to its right, keeping the gap between them. Both must have their pivots at the left.
void CenterSpriteAndLabel(const Ref<SceneObject>& button, std::string_view iconName, std::string_view labelName);
// Returns the bounds of a widget in the local space of another object, or in world space if `space` is null. For a
// label, returns the bounds of its printed text, unless `labelUsesWidgetCorners` is set.
engine::Bounds GetWidgetBounds(toolkit::Widget& widget, const SceneObject* space, bool labelUsesWidgetCorners = false);
engine::Bounds GetWidgetWorldBounds(const Ref<toolkit::Widget>& widget);
// Returns the corners of the printed text in world space, counterclockwise from the top left.
std::array<engine::Vector3, 4> GetLabelWorldCorners(toolkit::Label& label);

// ---- Validators for text inputs
inline constexpr std::string_view validRegularTextChars =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz1234567890 ";
char32_t TextValidatorForTeamName(std::string_view prevStr, char32_t nextChar);  // returns 0 to reject `nextChar`
char32_t TextValidatorForEmail(std::string_view prevStr, char32_t nextChar);     // returns 0 to reject `nextChar`
char32_t TextValidatorForPassword(std::string_view prevStr, char32_t nextChar);  // returns 0 to reject `nextChar`

}  // namespace Hux::UIUtils
