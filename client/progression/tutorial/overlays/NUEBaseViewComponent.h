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

// Rows of steps say several things in one word: "StaticBox", "TapGOOrAnywhere".
inline bool HasWord(std::string_view text, std::string_view word) { return text.find(word) != std::string_view::npos; }

struct NUEStepProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nueStepId;
};

// What the tutorial shows in a step to point at something: its template stands beside a named part of a screen, or over
// something in the scene. It finds what the step's row names, hears of taps, and hands them on to the real button.
//
// In the template, "ClickRegion" takes the taps, and "Blocker" keeps them from all else. Without these it takes none.
class NUEBaseViewComponent : public ReactiveViewLayer::View<NUEStepProperties> {
 public:
  static constexpr float s_FindDelay = 0.1f;  // seconds between two searches
  static constexpr int s_MaxFindTries = 25;   // while nothing loads; then the game cannot go on

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override;

  static engine::Vector2 GetDirectionVector(std::string_view direction);  // "topLeft" is -1, 1; none is 0, 0

 protected:
  using SceneObject = engine::SceneObject;
  using Offset = std::vector<std::int32_t>;  // x and y in units, or nothing

  // ---- What the kinds differ in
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
  virtual void UpdatePlace() {}  // of what stands beside a named object, which may have moved
  virtual void OnUpdatePosition();  // in each frame, of what stands over something in the scene

  const NUEStepsConfig& Step() const;  // an empty one when the rules have lost it
  // Beside the anchor, on the side that the direction names, and moved by the offset.
  void UpdateObjectPosition(toolkit::Widget& obj, bool ignoreObjDimensions) const;
  SceneObject* AnchorObj() const { return anchor_.object.Get(); }
  // Null when the template lacks it.
  template <class T>
  T* Find(std::string_view name) const {
    return Hux::Util::FindComponentUnder<T>(gameObject, name);
  }

  ReactiveViewLayer::Child<SceneObject> gameObject{this, "MainFrame"};

 private:
  // An object of the scene, which may come later than the step.
  struct Target {
    engine::Ref<SceneObject> object;
    bool isWanted = false, wasFound = false;
    bool IsMissing() const { return isWanted && (!object || !object->IsActiveInHierarchy()); }
  };

  std::string NameOf(const Target& target) const;
  bool FindMissing();
  bool IsBehindWindow() const;
  void OnUpdate();
  void GiveUp();
  static void SetUIReady();

  void HearTheButton(bool hears);
  void HearTheRegion();
  bool WantsTapAnywhere() const { return !button_.object && !click_.object; }
  void HandlePress(SceneObject*, bool isDown);
  void HandleDrag(SceneObject* touched);
  void HandleButtonClick(SceneObject*);

  void UpdateFollowAnchor();
  std::optional<engine::Vector3> FindWorldAnchor();
  void OnLateUpdate();

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  std::string stepId_;  // whose objects are held
  Target anchor_, click_, button_;
  float findDelay_ = 0;
  int findTries_ = 0;
  std::uint32_t seenPlaces_ = 0;                   // of the targets, when all was last put beside them
  std::optional<engine::Vector3> anchorWorldPos_;  // that the template follows
  std::optional<UIPositionHelper> uiHelper_;
};
