#pragma once

#include <string_view>

#include "client/ui/view/ViewComponent.h"

enum class HomeButtonType { World, Region, Campaign, AvE };  // where the button between base and map leads

struct SectorHUDButtonsProps : ReactiveViewLayer::GameObjectProperties {
  bool InitFromWorld = false;  // whether the player is on the map
  ::HomeButtonType HomeButtonType = ::HomeButtonType::World;
};

// The buttons along the edges of the screen. A button is visible if the current screen includes it, the tutorial allows
// it and the backend has not hidden its feature.
class SectorHUDButtons : public ReactiveViewLayer::View<SectorHUDButtonsProps> {
 public:
  static SectorHUDButtons* Instance();  // null when there is none

  // Returns the button with this name, or null.
  engine::SceneObject* Button(std::string_view name) const;

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void OnAllianceChanged() { MarkDirty(); }
  void AttachJewels() const;
  void PlaceAnchors();
  void UpdateFromProps();
  void OnBaseToggle(engine::SceneObject*);  // switches between base and map, or leaves a battle

  engine::Ref<engine::SceneObject> Find(const char* path) const { return refGameObject->Find(path); }
};
