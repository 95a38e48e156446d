#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "client/ui/kit/GuitarPickState.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"

struct QuestGiverOverlayProps : ReactiveViewLayer::GameObjectProperties {
  std::string giverId;  // or the id of the herald or the campaign ship
};

struct QuestGiverOverlayState {
  GuitarPickState guitarPickState = GuitarPickState::None;
  std::string questId;  // the giver's active quest; empty for the herald and the ship

  bool operator==(const QuestGiverOverlayState&) const = default;
};

// The bubble over a quest giver, the herald or the campaign ship, which shows what they have for the player. A tap on
// the bubble counts as a tap on them.
class QuestGiverOverlay : public ReactiveViewLayer::View<QuestGiverOverlayProps, QuestGiverOverlayState> {
 public:
  explicit QuestGiverOverlay(const Properties& props);

  static GuitarPickState GetGuitarPickState(std::string_view giverId);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Refresh(); }

 private:
  static State ComputeState(std::string_view giverId);
  void Refresh();
  void ListenToQuests();
  void OnQuestProgress(const std::string& questId, const std::string&, std::int32_t, std::int32_t) { OnQuest(questId); }
  void OnQuest(const std::string& questId);
  void OnInventoryChange(std::string_view, std::int32_t) { UpdateState(); }
  void UpdateState();  // also called once a second
  void Tick();         // called in each frame
  void UpdateBubblePosition();
  engine::Vector3 WorldPos();
  void OnGuitarPickChanged(engine::SceneObject* pick);
  void OnTap(engine::SceneObject*);
  void OnDragStart(engine::SceneObject*);

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<engine::SceneObject> pick_{this, "Overlay", &QuestGiverOverlay::OnGuitarPickChanged};
  std::optional<UIPositionHelper> uiHelper;
  std::map<std::string, engine::Vector3> GiverWorldPositions;  // bubble positions by giver, if the model defines none
};
