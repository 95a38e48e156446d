/*
 * Declares the component for one entry in the list of builders. The index given to Init, the state
 * and the building under upgrade together determine what is visible, and the private methods
 * derive the one from the other. The scene objects they write to are held as references.
 */
#pragma once

#include <memory>
#include <string_view>

#include "client/region/data/BuildingData.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

class BuildQueueModal;

// Shows what one builder is doing, and offers the next action.
class BuildQueueCard : public engine::Component {
 public:
  // The two upgrading states go with a building in m_buildingData, and the other three go without
  // one.
  enum class State {
    Empty,  // no builder yet, but one can be rented
    IdlePermanent,
    IdleRented,
    Upgrading,
    Free,  // upgrading, and can be finished for free now
  };

  // Gives the card its builder and starts its updates. The card calls back into the parent when a
  // tap should close the window.
  void Init(int buildQueueIndex, BuildQueueModal& parent);

  // Lists the references to scene objects by name. The m_ fields are left out, as Init and
  // updateState set them in code.
  static void describe(auto& type) {
    Fields<&BuildQueueCard::ActiveContainer, &BuildQueueCard::IdleContainer, &BuildQueueCard::IdleTempContainer,
           &BuildQueueCard::ActiveState, &BuildQueueCard::ActiveTime, &BuildQueueCard::IdleTempTime,
           &BuildQueueCard::ActiveProgress, &BuildQueueCard::Icon, &BuildQueueCard::Texture, &BuildQueueCard::Button,
           &BuildQueueCard::ButtonLabel, &BuildQueueCard::ButtonActive, &BuildQueueCard::ButtonActiveLabel,
           &BuildQueueCard::ButtonActiveTarget>(type);
  }

 protected:
  void OnDestroy() override;

 private:
  using SceneObject = engine::SceneObject;
  template <class T>
  using Ref = engine::Ref<T>;

  void updateState();
  void Show(State state, const SceneObject* container, std::string_view buttonText);
  void OnOncePerSecond();
  void ShowProgress();
  void OnClicked(SceneObject*);
  void RentBuilder();

  Ref<BuildQueueModal> m_parent;
  // Counts from 0 and also identifies the builder's rental buff and the items that extend it.
  int m_buildQueueIndex = 0;
  State m_state = State::Empty;
  std::shared_ptr<BuildingData> m_buildingData;  // the building that is being upgraded, or null

  Ref<SceneObject> ActiveContainer, IdleContainer, IdleTempContainer, Button, ButtonActive;
  Ref<toolkit::Label> ActiveState, ActiveTime, IdleTempTime, ButtonLabel, ButtonActiveLabel, ButtonActiveTarget;
  Ref<toolkit::ProgressBar> ActiveProgress;
  Ref<toolkit::Sprite> Icon;
  Ref<Hux::UITextureRef> Texture;
};
