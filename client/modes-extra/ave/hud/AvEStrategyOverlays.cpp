/*
 * Draws the lines between islands and the markers of players over the strategy map. Both views
 * give their position helper a zero origin and pass the real world position as the offset on each
 * call. A line is laid out again on every late update, as its length and angle on screen depend on
 * the camera, while a player's marker moves only with the camera or after an update of its
 * properties.
 */
#include "client/modes-extra/ave/hud/AvEStrategyOverlays.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/Updaters.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/core/Text.h"

using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::GenericUpdater;

// ---- Connections

static Vector3 IslandPosition(HexPos pos) {
  // An island may stand away from the computed position of its hex, so the store's position is
  // preferred and the hex is the fallback.
  const auto* island = AvEStore::Instance().GetState()->VariationAt(pos);
  return island ? island->pos : AvEUtils::HexToWorld(pos);
}

ElementPtr AvEStrategyNodeConnectionOverlay::Element(const AvE::NodeData& start, HexPos endPos,
                                                     AvE::NodeStatus endStatus, float delay, float revealTime) {
  static constexpr std::array kLinePrefabs{
      "UI/SharedComponents/Widgets/ui_ave_line_hidden_pre", "UI/SharedComponents/Widgets/ui_ave_line_revealed_pre",
      "UI/SharedComponents/Widgets/ui_ave_line_actionable_pre", "UI/SharedComponents/Widgets/ui_ave_line_cleared_pre"};
  // Relies on NodeStatus rising in the order of the prefabs: a Cleared start and a Revealed end
  // give the revealed line.
  const auto status = static_cast<std::size_t>(std::min(AvEUtils::GetNodeStatus(start), endStatus));
  Properties props;
  props.start = IslandPosition(start.pos);
  props.end = IslandPosition(endPos);
  props.delay = delay;
  props.revealTime = revealTime;
  // The name contains both hexes in order, which keeps the lines of one island apart. A status
  // beyond the table uses its last prefab.
  return ViewContext::Element<AvEStrategyNodeConnectionOverlay>(start.pos.ToString() + "->" + endPos.ToString(),
                                                                kLinePrefabs[std::min(status, kLinePrefabs.size() - 1)],
                                                                std::move(props), Flags::PooledUI);
}

void AvEStrategyNodeConnectionOverlay::ComponentDidMount() {
  uiHelper.emplace(*worldCamera, *uiCamera, Hux::Function<Vector3>([] { return Vector3(0); }), refGameObject->Parent());
  refGameObject->GetOrAdd<GenericUpdater>().onLateUpdate = {this, &AvEStrategyNodeConnectionOverlay::Tick};
  // The fade has to begin before the first Tick, which already applies it to the sprite. That
  // direct call lays out the line at once instead of at the next late update.
  fade_.Begin(props->delay, props->revealTime);
  Tick();
}

void AvEStrategyNodeConnectionOverlay::Tick() {
  auto* sprite = refGameObject ? refGameObject->Get<toolkit::Sprite>() : nullptr;
  if (!uiHelper || !sprite) return;
  // Both ends are converted to UI space first, because angle and length are needed as seen on
  // screen. An offset of (30, 40) gives a length of 50 and an angle of about 53 degrees.
  const Vector2 offset = uiHelper->GetLocalUIPos(props->end) - uiHelper->GetLocalUIPos(props->start);
  const auto rotation = engine::AngleAxis(glm::degrees(std::atan2(offset.y, offset.x)), {0, 0, 1});
  // Rotation and size are set only if they differ, so a resting camera causes no needless changes
  // to the sprite.
  if (rotation != refGameObject->LocalRotation()) refGameObject->SetLocalRotation(rotation);
  const int length = static_cast<int>(glm::length(offset));
  if (length != sprite->Width()) sprite->SetDimensions(length, sprite->Height());
  // The line is placed by its midpoint, with half of its length towards each island.
  uiHelper->SetPosition(*refGameObject, GetWorldPosition());
  fade_.Update(*sprite);
}

// ---- Players

ElementPtr AvEStrategyParticipantIcon::Render() {
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("ParticipantWidget",
                                 props->isLocal ? "UI/SharedComponents/AvE/AvEStratLocalParticipantWidget"
                                                : "UI/SharedComponents/AvE/AvEStratAllyParticipantWidget",
                                 GOP(), Flags::PooledUI));
  widget->Add(Bind("PlayerIcon", GOP().SetTexturePath(AvEUtils::GetSquarePlayerProfilePicture(props->icon))));
  widget->Add(Bind("NameLabel", GOP().SetLabelText(GetNameText())));
  return root;
}

std::string AvEStrategyParticipantIcon::GetNameText() const {
  constexpr std::size_t kMaxCharacters = 4;
  // Counts UTF-16 units instead of bytes, so "José" has four and stays whole although it takes
  // five bytes in UTF-8. "Alexander" becomes "Alex...".
  const std::u16string characters = engine::ToUtf16(props->name);
  return characters.size() <= kMaxCharacters ? props->name
                                             : engine::ToUtf8(characters.substr(0, kMaxCharacters)) + "...";
}

void AvEStrategyParticipantIcon::ComponentDidMount() {
  uiHelper.emplace(*worldCamera, *uiCamera, Hux::Function<Vector3>([] { return Vector3(0); }), refGameObject->Parent());
  cameraDirector = WorldCameraStore::Instance().CameraDirector();
  refGameObject->GetOrAdd<GenericUpdater>().onLateUpdate = {this, &AvEStrategyParticipantIcon::Tick};
  // Needed because Tick does nothing while the camera rests, and the icon would otherwise stay
  // unplaced until it moves.
  UpdatePosition();
}

void AvEStrategyParticipantIcon::UpdatePosition() {
  // The function is called anew each time, so the icon follows a moving player; if none is set,
  // the icon stays where it is.
  if (uiHelper && refGameObject && props->getWorldPos) uiHelper->SetPosition(*refGameObject, props->getWorldPos());
}

void AvEStrategyParticipantIcon::Tick() {
  // The director is checked on each call, since it may have been missing at mounting or may be
  // gone by now.
  if (cameraDirector && cameraDirector->IsMoving()) UpdatePosition();
}
