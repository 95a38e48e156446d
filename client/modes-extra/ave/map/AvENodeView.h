#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "client/rules/ave/AvEData.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/anim/Animator.h"

class AvEMaterialPicker;

struct AvENodeProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvE::InstanceData> instanceData;
  std::shared_ptr<const AvE::NodeData> node;                      // one of instanceData's nodes
  const AvE::InstanceParticipantData* participantData = nullptr;  // the participant on this island; may be null
  bool isVisible = false;                                         // the camera is near enough to show islands
  bool inAttackRange = false;                                     // the player can attack it now
  int layer = 0;                                                  // only used while a picture of the map is captured
  float revealDelay = 0;                                          // seconds before a new island fades in
  float revealTime = 0;                                           // duration of the fade, in seconds
};

// An island with the models on it and the vines to its neighbors. It bobs up and down by itself.
class AvENodeView : public ReactiveViewLayer::View<AvENodeProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  // A vine and where it leads.
  struct Vine {
    engine::Ref<engine::SceneObject> object;  // null: no vine in this direction
    engine::Vector3 target{0};
    float temporalOffset = 0;
    bool bobs = false;  // true if it leads to an island, false for a gap of the map
    bool isTower = false;
  };

  int GetLayer() const;
  void AddAttackTarget(ReactiveViewLayer::ViewElement& root) const;
  void AddVines(ReactiveViewLayer::ViewElement& root) const;
  ReactiveViewLayer::ElementPtr Model(const char* id, bool isActive) const;
  void AddMiniBossUnits(ReactiveViewLayer::ViewElement& model) const;

  void UpdateFromProps();
  void ShowCleared();
  void UpdateVineEnds();
  void UpdateVineMats();
  void UpdateMats(const engine::Ref<engine::SceneObject>& object);
  void UpdateAnims();
  void UpdateAudio();
  void OnUpdate();

  void OnModel(engine::SceneObject* object);
  void OnIslandOutline(engine::SceneObject* object);
  void OnModelOutline(engine::SceneObject* object);
  void MarkAsNode(const engine::Ref<engine::SceneObject>& object) const;

  ReactiveViewLayer::Child<engine::SceneObject> modelGO{this, "Model", &AvENodeView::OnModel};
  ReactiveViewLayer::Child<engine::SceneObject> islandGO{this, "Island"};
  ReactiveViewLayer::Child<engine::SceneObject> islandOutline{this, "IslandOutline", &AvENodeView::OnIslandOutline};
  ReactiveViewLayer::Child<engine::SceneObject> modelOutline{this, "ModelOutline", &AvENodeView::OnModelOutline};
  engine::Ref<engine::Animator> anim;

  AvE::VariationData variation_;
  std::array<Vine, 6> vines_;  // by HexDir

  // What the last render showed. The store changes islands in place, so the previous record cannot tell what is new.
  std::string shownInstance_;
  std::int32_t shownNode_ = -1;
  AvE::NodeStatus shownStatus_ = AvE::NodeStatus::Hidden;
};

struct AvEMiniBossChildProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvE::NodeData> node;
  float revealDelay = 0, revealTime = 0;
  bool isVisible = true;
  bool defeated = false;
};

// One of the three armies that stand together on an island.
class AvEMiniBossChildView : public ReactiveViewLayer::View<AvEMiniBossChildProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  const char* GetPrefab() const;
  void UpdateFromProps();

  ReactiveViewLayer::Child<engine::SceneObject> modelGO{this, "Model"};
};
