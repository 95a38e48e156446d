#pragma once

#include <memory>
#include <optional>

#include "client/ui/view/ViewComponent.h"

namespace WorldShared {
struct EntityData;
}

struct AllianceHomeProps : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;
};

// An alliance home on the map, or a tree that can become one. Rings run over the territory around a home from time to
// time.
class AllianceHomeComponent : public ReactiveViewLayer::View<AllianceHomeProps> {
 public:
  static constexpr int RING_SPAWN_TIME = 4;  // minimum seconds between two rings

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }
  void CreateRing();  // creates a copy of the territory's outline around the hex (0, 0), and replaces an earlier copy

 private:
  bool IsClaimed() const;
  int Radius() const;  // of its territory, in hexes
  void UpdateFromProps();
  void OnUpdate();

  ReactiveViewLayer::Child<engine::SceneObject> mainModel{this, "Model"};
  engine::Ref<engine::SceneObject> wiggleRing;  // created by CreateRing
  int lastRingTime = 0;
};

// A ring that grows, fades and destroys itself.
class AllianceRing : public engine::Component {
 public:
  void Init(float endScale, float seconds);

 private:
  void OnUpdate() override;

  float endScale_ = 1;
  float duration_ = 1, age_ = 0;       // in seconds
  std::optional<engine::Color> tint_;  // empty until the first frame
};
