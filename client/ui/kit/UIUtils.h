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

namespace SocialActivity {
struct Message;
}

// Helpers for the screens of this game. General ones are in client/ui/widgets/UIUtils.h. Main thread.
namespace Hux {

class UITextureRef;

namespace UIUtils {

using engine::Color;
using engine::Vector2;
using engine::Vector3;
using toolkit::Widget;

// ---- Widgets from templates, with the position, size and depth of another widget, the anchor
enum class InstantiateWidgetFlags : unsigned {
  None = 0,
  SkipResize = 1,    // keeps the size of the template
  SkipSetDepth = 2,  // keeps the depths of the template
};
// Throws if the anchor has no parent, or the template no widget.
SceneObject* InstantiateWidget(SceneObject* prefab, Widget* anchor, InstantiateWidgetFlags flags);
template <class T>
T* InstantiateWidget(T* prefab, Widget* anchor, InstantiateWidgetFlags flags = InstantiateWidgetFlags::None) {
  return InstantiateWidget(prefab ? &prefab->Owner() : nullptr, anchor, flags)->template Get<T>();
}
void SetSizeAndAnchors(Widget& widget, const Widget& anchor, InstantiateWidgetFlags flags);
void ResetAndUpdateAnchorsInChildren(toolkit::Area& area);  // updates `area` first, then its children

// ---- Depths of overlapping copies of a template, such as flying rewards
// Puts a copy above all copies that were raised before. `layerId` identifies the template.
void RaiseDepthLayer(const std::string& layerId, const Ref<SceneObject>& object);
// Puts a copy at a fixed depth, above copies with a lower `factor`.
void SetDepthLayer(const std::string& layerId, const Ref<SceneObject>& object, int factor);
void LowerDepthLayer(std::string_view layerId);
void ResetDepthLayer(std::string_view layerId);  // call this when all copies have gone

// ---- Trees
std::string GetFullGameObjectPath(const SceneObject& object);  // "Root.Panel.Label"
void ClearGrid(const Ref<SceneObject>& grid);                  // destroys all children
// Shows or hides the objects on and below `object` that have the tag.
void SetChildrenWithTagActive(const Ref<SceneObject>& object, std::string_view tag, bool active);
// Shows or hides the objects on and below `object` that have one of the tags.
void SetChildrenWithTagsActive(const Ref<SceneObject>& object, const std::vector<std::string>& tags, bool active);

// ---- Positions
// Scrolls horizontally, so that the target is centered.
void MoveScrollToTarget(const SceneObject& target, toolkit::ScrollView& scrollView);
Vector3 GetWorldToScreenPos(const engine::Camera& camera, const Vector3& worldPoint, const Vector3& worldOffset,
                            const Vector3& screenOffset);                      // the result's z is 0
Vector3 GetPointOnCircle(const Vector3& center, float radius, float radians);  // `radians`: clockwise from the top
// Returns the distance between `current` and the center, divided by the distance between `initial` and the center; 1 if
// `initial` is the center.
float GetClosenessValue(Vector2 center, Vector2 initial, Vector2 current);

// ---- Fades
// Starts to fade out the object, if `wantsFadeOut`, so that it has disappeared at `fadeOutEndTime` in game time. An end
// time of 0 makes it fully visible again.
void UpdateFadeOutTween(SceneObject& object, bool wantsFadeOut, float fadeOutEndTime);
void FadeInPanels(std::vector<Ref<toolkit::Panel>> panels, int frameDelay);

// ---- Open windows
bool ArePopupsOpen();
bool AreModalsOpen();
bool AreWindowsOpen();  // popups, modals, or screens that wait in UISurfaceQueueManager
void AddBlocker();      // marks the game as busy while it waits for a response from the server
void RemoveBlocker();   // undoes AddBlocker

// ---- State of the game
inline std::string GetUITexturePath(std::string_view iconName) { return "Bundles/UITextures/" + std::string(iconName); }
// Returns whether to show the dot for a player's online status, and sets its color.
bool CanShowOnlineIndicator(const Zentro::Id& uid, bool alwaysShow, Color& color);
// Does the same for the sender of a message. Without a sender, the dot is only shown if `alwaysShow` is set.
bool CanShowOnlineIndicator(const SocialActivity::Message& message, bool alwaysShow, Color& color);
GuitarPickState GetGuitarPickState(std::string_view unlockId);
// Shows the portrait and level of a commander. If there is no such commander, the texture shows "undefended", and the
// label is hidden.
void SetCommanderPortrait(std::string_view commanderId, int level, UITextureRef& texture, toolkit::Label& label);

// Implemented in UIUtils.cpp, UIUtilsGameState.cpp and UIModels.cpp.

}  // namespace UIUtils
}  // namespace Hux

namespace UIUtils = Hux::UIUtils;
