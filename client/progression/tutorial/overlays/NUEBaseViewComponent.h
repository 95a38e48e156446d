#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Util.h"
#include "client/rules/data/TutorialRows.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/core/Widget.h"

struct NUEStepProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nueStepId;
};

// Base of the tutorial's speech box and pointers. The template is placed beside a named part of a screen, or over
// something in the scene. The view finds the objects that the step's row names, and passes taps on to the real button.
// A type in the row can combine several: "StaticBox", "TapGOOrAnywhere".
//
// In the template, "ClickRegion" takes the taps, and "Blocker" keeps them from the rest of the screen. Both may be
// missing.
class NUEBaseViewComponent : public ReactiveViewLayer::View<NUEStepProperties> {
 public:
  static constexpr float s_FindDelay = 0.1f;  // seconds between two searches
  static constexpr int s_MaxFindTries = 25;   // failed searches before an error is shown, while nothing is loading

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override;

  static engine::Vector2 GetDirectionVector(std::string_view direction);  // (-1, 1) for "topLeft"; (0, 0) if unknown

 protected:
  using SceneObject = engine::SceneObject;
  using Offset = std::vector<std::int32_t>;  // x and y in units, or empty

  // ---- For derived views to override
  virtual std::string GetUIPrefab() const { return Step().uiPrefab; }
  virtual std::string GetUIPrefabRoot() const { return "UI/SharedComponents/"; }
  virtual std::string GetAnchorGO() const { return Step().anchorGO; }
  virtual const Offset& GetAnchorOffset() const { return Step().anchorOffset; }
  virtual std::string_view GetAnchorDirection() const { return Step().anchorDirection; }
  virtual bool WantsClickAndBlock() const { return true; }
  virtual bool WantsFollowAnchor() const { return true; }
  virtual void UpdateFromProps();
  virtual void OnStepIDChanged();
  virtual void UpdateClickRegion();
  virtual void HandleClick(SceneObject*);
  virtual void HandleBlockerClick(SceneObject*);
  virtual void UpdatePlacement() {}  // called when the anchor may have moved

  const NUEStepsConfig& Step() const;  // returns an empty step if the rules no longer have the current one
  // Places `obj` beside the anchor, on the side given by the direction, moved by the offset.
  void UpdateObjectPosition(toolkit::Widget& obj, bool ignoreObjDimensions) const;
  SceneObject* AnchorObj() const { return anchor_.object.Get(); }
  // Returns null if the template has no object with this name.
  template <class T>
  T* Find(std::string_view name) const {
    return Hux::Util::FindComponentUnder<T>(gameObject, name);
  }

  ReactiveViewLayer::Child<SceneObject> gameObject{this, "MainFrame"};

 private:
  // An object in the scene, which may appear later than the step.
  struct Target {
    engine::Ref<SceneObject> object;
    bool isWanted = false, wasFound = false;
    bool wasReported = false;  // whether the log says that it is missing
    bool IsMissing() const { return isWanted && (!object || !object->IsActiveInHierarchy()); }
  };

  std::string NameOf(const Target& target) const;
  bool FindMissing();
  bool IsBehindWindow() const;
  void OnUpdate();
  void GiveUp();
  static void SetUIReady();

  void ListenToButton(bool isListening);
  void ListenToClickRegion();
  bool WantsTapAnywhere() const { return !button_.object && !click_.object; }
  void HandlePress(SceneObject*, bool isDown);
  void HandleButtonClick(SceneObject*);

  void UpdateFollowAnchor();
  std::optional<engine::Vector3> FindWorldAnchor();
  void OnUpdatePosition();  // called in each frame, for views over something in the scene
  void OnLateUpdate();

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  std::string stepId_;  // the step to which the targets below belong
  // The object beside which the template is placed, the one that "ClickRegion" covers, and the button to be tapped.
  Target anchor_, click_, button_;
  float findDelay_ = 0;
  int findTries_ = 0;
  std::uint32_t lastPlacementVersion_ = 0;         // sum of the targets' placement versions at the last update
  std::optional<engine::Vector3> anchorWorldPos_;  // the template follows this position
  std::optional<UIPositionHelper> uiHelper_;
};
