#pragma once

#include <string>

#include "client/progression/tutorial/overlays/NUEBaseViewComponent.h"
#include "engine/render/Material.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/TypewriterEffect.h"

// The speech box of a tutorial step. Its text is typed letter by letter; a tap reveals all of it, and only the next tap
// counts. If the template has "sys" in its name, the text is a message from the game itself, and appears at once.
// Beside an open window the box is small, and placed where it covers the least of the window.
class NUEBox : public NUEBaseViewComponent {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override;

 protected:
  std::string GetUIPrefab() const override;
  bool WantsFollowAnchor() const override { return !HasWord(Step().type, "StaticBox"); }
  void OnStepIDChanged() override;
  void UpdateFromProps() override;
  void UpdatePlace() override { UpdateBoxPosition(); }
  void OnUpdatePosition() override;
  void HandleClick(SceneObject* touched) override;
  void HandleBlockerClick(SceneObject* touched) override;

 private:
  bool IsSystemDialog() const { return HasWord(GetUIPrefab(), "sys"); }
  std::string Get3DSpeakerPrefabPath() const;
  toolkit::Widget& Box() const;  // throws if the template has none

  void TakeParts();
  void UpdateSpeaker();
  void Remove3DSpeaker();
  void Add3DSpeaker(const std::string& path);
  void UpdateText();
  void OnTextChange();
  void HandleBoxTap(SceneObject*);
  void UpdateBoxPosition();
  engine::Vector3 FindRoom();
  void OnTypingFinished();
  void MaybeShowContinueArrow();
  toolkit::TypewriterEffect* Typing() const { return Find<toolkit::TypewriterEffect>("LabelBody"); }

  bool typingComplete = true;
  bool bDidTypewriter = false;          // the text of this step has started to appear
  std::string shownPrefab_, curPrefab;  // `curPrefab` is the one whose parts are cached
  engine::Vector3 boxDefaultPos{0}, place_{0};
  float untilLook_ = 0;  // seconds until the next search for a better position
  engine::Ref<toolkit::Sprite> scrim, continueArrow;
  engine::Held<engine::Material> glowMat;
  std::string last3DSpeakerAdded;  // template of the speaking figure; empty: none
  engine::Ref<SceneObject> last3DSpeakerRef;
};
