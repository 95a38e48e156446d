#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/ui/kit/GuitarPickState.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/render/Camera.h"
#include "toolkit/core/Widget.h"

namespace toolkit {
class Label;
class Panel;
class ScrollView;
}  // namespace toolkit

// What the game does with the parts of its screens; client/ui/widgets/UIUtils.h has what any screen needs. Main thread.
namespace Hux {

class UITextureRef;

namespace UIUtils {

using engine::Color;
using engine::Vector2;
using engine::Vector3;
using toolkit::Widget;

// ---- A widget from a template in the place of another one, its anchor
enum class InstantiateWidgetFlags : unsigned {
  None = 0,
  SkipResize = 1,    // it keeps the size that its template has
  SkipSetDepth = 2,  // and the depths
};
// Throws when the anchor has no parent, or the template no widget.
SceneObject* InstantiateWidget(SceneObject* prefab, Widget* anchor, InstantiateWidgetFlags flags);
template <class T>
T* InstantiateWidget(T* prefab, Widget* anchor, InstantiateWidgetFlags flags = InstantiateWidgetFlags::None) {
  return InstantiateWidget(prefab ? &prefab->Owner() : nullptr, anchor, flags)->template Get<T>();
}
void SetSizeAndAnchors(Widget& widget, const Widget& anchor, InstantiateWidgetFlags flags);
void ResetAndUpdateAnchorsInChildren(toolkit::Area& area);  // its own first

// ---- Copies of one template that lie on top of each other, such as rewards that fly: each later one above the others.
// A layer has a name, and belongs to one template.
// Above those that were raised before.
void RaiseDepthLayer(const std::string& layerId, const Ref<SceneObject>& object);
void SetDepthLayer(const std::string& layerId, const Ref<SceneObject>& object, int factor);
void LowerDepthLayer(std::string_view layerId);
void ResetDepthLayer(std::string_view layerId);  // all copies have gone

// ---- Trees
std::string GetFullGameObjectPath(const SceneObject& object);  // "Root.Panel.Label"
void ClearGrid(const Ref<SceneObject>& grid);                  // nothing is left below it
// Those on and below the object that have the tag, or one of them.
void SetChildrenWithTagActive(const Ref<SceneObject>& object, std::string_view tag, bool active);
void SetChildrenWithTagsActive(const Ref<SceneObject>& object, const std::vector<std::string>& tags, bool active);

// ---- Places
// So that the target is in the middle, from left to right.
void MoveScrollToTarget(const SceneObject& target, toolkit::ScrollView& scrollView);
Vector3 GetWorldToScreenPos(const engine::Camera& camera, const Vector3& worldPoint, const Vector3& worldOffset,
                            const Vector3& screenOffset);                      // z is 0
Vector3 GetPointOnCircle(const Vector3& center, float radius, float radians);  // from the top on, clockwise
// How far away `current` is from the center, as a share of how far away it began. 1 when it began there.
float GetClosenessValue(Vector2 center, Vector2 initial, Vector2 current);

// ---- Fades
// So that the object is gone at `fadeOutEndTime`, in game time; 0: it is fully seen.
void UpdateFadeOutTween(SceneObject& object, bool wantsFadeOut, float fadeOutEndTime);
void FadeInPanels(std::vector<Ref<toolkit::Panel>> panels, int frameDelay);

// ---- What is open
bool ArePopupsOpen();
bool AreModalsOpen();
bool AreWindowsOpen();  // popups, modals, or surfaces that wait for their turn
// The game waits for an answer of the server.
void AddBlocker();
void RemoveBlocker();

// ---- Facts of the game
inline std::string GetUITexturePath(std::string_view iconName) { return "Bundles/UITextures/" + std::string(iconName); }
// Whether a dot beside a player's name tells that he is online, and its color.
bool CanShowOnlineIndicator(const Zentro::Id& uid, bool alwaysShow, Color& color);
GuitarPickState GetGuitarPickState(std::string_view unlockId);
// The label shows the level. Without such a commander it is hidden, and the picture is that of an undefended place.
void SetCommanderPortrait(std::string_view commanderId, int level, UITextureRef& texture, toolkit::Label& label);

// The bodies are in UIUtils.cpp, UIFacts.cpp and UIModels.cpp.

}  // namespace UIUtils
}  // namespace Hux

namespace UIUtils = Hux::UIUtils;
