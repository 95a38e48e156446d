/*
 * Helpers that look up parts of a screen by name or type and then wait for them, fill them,
 * measure them or move them, plus filters for typed text. Most are independent and keep no state
 * between calls. The exception is waiting: GetUIDependencies collects what a screen needs, and
 * WaitForUIDependencies subscribes to it with handlers that share one list, which shrinks until
 * the callback can run.
 */
#include "client/ui/widgets/UIUtils.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <memory>

#include "client/core/runtime/Debug.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

namespace Hux::UIUtils {

using engine::Bounds;
using engine::Vector3;
using engine::Vector4;
using toolkit::Label;
using toolkit::Widget;

// ---- Waiting for dependencies

std::vector<UIDependency*> GetUIDependencies(const Ref<Component>& container) {
  std::vector<UIDependency*> dependencies;
  if (!container) return dependencies;
  Util::FindAllComponents<UIDependency>(&container->Owner(), dependencies);
  // The search also returns inactive objects, which would hold up the screen, and the container,
  // which would then wait for itself. A dependency that is not a component has no object to check
  // and stays in.
  std::erase_if(dependencies, [&](UIDependency* dependency) {
    const auto* component = dynamic_cast<Component*>(dependency);
    return component == container.Get() || (component && !component->Owner().IsActiveInHierarchy());
  });
  return dependencies;
}

namespace {

// The state of one wait, owned jointly by its handlers. The list holds handlers that in turn hold
// this object, so removing the entries is also what lets it be freed.
struct PendingDependencies {
  struct Pending {
    UIDependency* dependency;
    Action<> handler;
  };
  std::vector<Pending> list;
  Action<> dependenciesReadyCb;

  // Called when a dependency is ready or gone.
  void Remove(UIDependency* dependency) {
    const auto found = std::ranges::find(list, dependency, &Pending::dependency);
    if (found == list.end()) return;
    // Keeps a handler, and through it this object, alive until the end of the function: erasing
    // the entry and unsubscribing below may drop the other owners.
    const Action<> handler = std::move(found->handler);
    list.erase(found);
    dependency->onReadyCallback -= handler;
    dependency->onDeactivateCallback -= handler;
    // Comes after the erase and the unsubscribing, so the callback runs once, and a new wait
    // started inside it finds no leftovers of this one.
    if (list.empty()) dependenciesReadyCb();
  }
};

// GetUIDependencies filters by active objects, so a disabled component on an active object gets
// this far and is skipped here.
bool MustBeAwaited(UIDependency* dependency) {
  const auto* component = dynamic_cast<Component*>(dependency);
  return !dependency->IsReady() && (!component || component->IsActiveAndEnabled());
}

}  // namespace

void WaitForUIDependencies(const Action<>& dependenciesReadyCb, const std::vector<UIDependency*>& dependencies) {
  const auto pending = std::make_shared<PendingDependencies>();
  pending->dependenciesReadyCb = dependenciesReadyCb;
  for (UIDependency* dependency : dependencies) {
    if (!MustBeAwaited(dependency)) continue;
    const Action<> handler = [pending, dependency] { pending->Remove(dependency); };
    pending->list.push_back({dependency, handler});
    dependency->onReadyCallback += handler;
    // The same handler serves both events, so whichever comes first ends the wait for this
    // dependency.
    dependency->onDeactivateCallback += handler;
  }
  // Remove reports only after taking out an entry, so a wait that starts with nothing pending must
  // report here.
  if (pending->list.empty()) dependenciesReadyCb();
}

// ---- Finding

std::string GetFullName(const Ref<SceneObject>& obj) { return obj ? obj->Path() : "<null>"; }

// ---- Texts and pictures

void SetLabelContents(const Ref<SceneObject>& container, std::string_view labelName, std::string_view labelText,
                      bool localize) {
  auto* label = Util::FindComponentUnder<Label>(container, labelName);
  if (!label) return;
  // Other texts leave the label's setting as it is. The setting comes first so that it already
  // applies when the text is set.
  if (labelText.starts_with("ID_")) label->mEnableLocalization = localize;
  label->SetText(labelText);
}

std::string GetLabelContents(const Ref<SceneObject>& container, std::string_view labelName) {
  const auto* label = Util::FindComponentUnder<Label>(container, labelName);
  return label ? label->Text() : std::string();
}

void SetTextureRef(const Ref<SceneObject>& container, const std::string& texturePath) {
  // An empty path keeps the current picture.
  auto* texture = texturePath.empty() ? nullptr : Util::FindComponent<UITextureRef>(container);
  if (texture) texture->SetBaseTexturePath(texturePath);
}

void SetTexture(const Ref<SceneObject>& container, engine::Texture* texture, bool resizeContainerToFit) {
  if (!texture || !container) return;
  auto* widget = Util::FindComponent<toolkit::TextureWidget>(container);
  if (!widget) {
    Debug::LogWarning("SetTexture: Nowhere to put texture!");
    return;
  }
  widget->SetMainTexture(texture);
  if (resizeContainerToFit) widget->SetDimensions(texture->Width(), texture->Height());
}

// ---- Colors

void ApplyTints(const Ref<SceneObject>& container, std::string_view /*identifier*/, const engine::Color& tint) {
  for (Widget* widget : Util::FindAllComponents<Widget>(container)) widget->SetColor(tint);
}

void SetAllAlphaValues(const Ref<SceneObject>& container, float alpha) {
  for (Widget* widget : Util::FindAllComponents<Widget>(container)) widget->SetAlpha(alpha);
}

// ---- Positions and bounds

void CenterSpriteAndLabel(const Ref<SceneObject>& button, std::string_view iconName, std::string_view labelName) {
  auto* icon = Util::FindComponentUnder<Widget>(button, iconName);
  auto* label = Util::FindComponentUnder<Widget>(button, labelName);
  if (!icon || !label) return;
  SceneObject& iconObject = icon->Owner();
  SceneObject& labelObject = label->Owner();
  // Works on local positions, so both objects need the same parent. With the icon at 7 and a label
  // of width 50 at 37, the offset is 30 and the pair is 80 wide; the icon moves to -40 and the
  // label to -10, ending at 40.
  const float labelOffset = labelObject.LocalPosition().x - iconObject.LocalPosition().x;
  const float start = -(labelOffset + static_cast<float>(label->Width())) / 2;
  iconObject.SetLocalPosition({start, iconObject.LocalPosition().y, iconObject.LocalPosition().z});
  labelObject.SetLocalPosition({start + labelOffset, labelObject.LocalPosition().y, labelObject.LocalPosition().z});
}

Bounds GetWidgetBounds(Widget& widget, const SceneObject* space, bool labelUsesWidgetCorners) {
  auto* label = labelUsesWidgetCorners ? nullptr : dynamic_cast<Label*>(&widget);
  const Vector4 sides = label ? label->PrintedSides() : widget.Sides();
  // Starts as a point on one corner, not at the origin, so that the box covers nothing outside the
  // widget. The opposite corner then stretches it.
  Bounds bounds{{sides.x, sides.y, 0}, Vector3(0)};
  bounds.Include(Vector3(sides.z, sides.w, 0));
  return bounds.Transformed(widget.Owner().MatrixTo(space));
}

Bounds GetWidgetWorldBounds(const Ref<Widget>& widget) {
  if (!widget) {
    Debug::LogError("Null widget passed into GetWidgetWorldBounds");
    return {};
  }
  return GetWidgetBounds(*widget, nullptr);
}

std::array<Vector3, 4> GetLabelWorldCorners(Label& label) {
  // The sides are left, bottom, right and top in x, y, z and w, so (x, w) is the top left corner.
  const Vector4 sides = label.PrintedSides();
  const auto toWorld = [&](float x, float y) { return label.Owner().ToWorld({x, y, 0}); };
  return {toWorld(sides.x, sides.w), toWorld(sides.x, sides.y), toWorld(sides.z, sides.y), toWorld(sides.z, sides.w)};
}

// ---- Validators

static bool IsRegular(char32_t character) {
  // The range check must come before the cast, which would cut U+0141 down to 0x41 and let it pass
  // as 'A'.
  return character < 0x80 && validRegularTextChars.find(static_cast<char>(character)) != std::string_view::npos;
}

// `length` is in UTF-16 units, like all limits of text lengths.
static bool IsLongerThan(std::string_view text, std::size_t length) { return engine::ToUtf16(text).size() > length; }

char32_t TextValidatorForTeamName(std::string_view prevStr, char32_t nextChar) {
  // The limit applies to the text before the new character, so 21 units still accept one more and
  // a name can reach 22. Double spaces are refused, but a single leading space passes.
  if (IsLongerThan(prevStr, 21) || (nextChar == ' ' && prevStr.ends_with(' '))) return 0;
  return IsRegular(nextChar) ? nextChar : 0;
}

char32_t TextValidatorForEmail(std::string_view prevStr, char32_t nextChar) {
  if (IsLongerThan(prevStr, 44)) return 0;
  return nextChar >= ' ' && nextChar <= '~' ? nextChar : 0;  // all printable ASCII characters
}

char32_t TextValidatorForPassword(std::string_view prevStr, char32_t nextChar) {
  if (IsLongerThan(prevStr, 24)) return 0;
  const auto character = static_cast<UChar32>(nextChar);
  // ICU's classes cover all scripts, so 'ö' and '界' pass. Its punctuation class leaves out symbols
  // such as $, +, < and ~, which are therefore rejected.
  const bool isAllowed =
      u_isalpha(character) || u_isdigit(character) || u_ispunct(character) || u_isUWhiteSpace(character);
  return isAllowed ? nextChar : 0;
}

}  // namespace Hux::UIUtils
