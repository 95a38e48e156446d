#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/ui/kit/GuitarPickState.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"

struct QuestGiverOverlayProps : ReactiveViewLayer::GameObjectProperties {
  std::string giverId;  // the id of what stands in the home base
};

struct QuestGiverOverlayState {
  GuitarPickState guitarPickState = GuitarPickState::None;
  bool isNew = false;  // the player has never been there

  bool operator==(const QuestGiverOverlayState&) const = default;
};

// The bubble over the herald and over the ship to the campaign, which tells what they have for the player. A tap on it is
// one on them. As long as he has never been aboard, that of the ship bobs, and waits at the edge while the ship is out of
// sight.
class QuestGiverOverlay : public ReactiveViewLayer::View<QuestGiverOverlayProps, QuestGiverOverlayState> {
 public:
  explicit QuestGiverOverlay(const Properties& props);

  static GuitarPickState GetGuitarPickState(std::string_view giverId);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Refresh(); }

 private:
  static State StateOf(std::string_view giverId);
  void Refresh();
  void UpdateState();  // once a second
  void Tick();         // each frame
  void Place();
  void PointThere();
  engine::Vector3 WorldPos() const;
  void OnGuitarPickChanged(engine::SceneObject* pick);
  void OnTap(engine::SceneObject*);
  void OnDragStart(engine::SceneObject*);

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<engine::SceneObject> pick_{this, "Overlay", &QuestGiverOverlay::OnGuitarPickChanged};
  ReactiveViewLayer::Child<engine::SceneObject> pointer_{this, "Pointer"};  // from the edge to the ship
  std::optional<UIPositionHelper> uiHelper;
};
