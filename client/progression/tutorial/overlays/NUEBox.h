#pragma once

#include <string>

#include "client/progression/tutorial/overlays/NUEBaseViewComponent.h"
#include "engine/core/Text.h"
#include "engine/render/Material.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/TypewriterEffect.h"

// The speech box of a tutorial step. Its text is typed letter by letter; a tap reveals all of it, and only the next tap
// counts. If the template has "sys" in its name, the text is a message from the game itself, and appears immediately.
class NUEBox : public NUEBaseViewComponent {
 public:
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override;

 protected:
  bool WantsFollowAnchor() const override { return !engine::ContainsText(Step().type, "StaticBox"); }
  void OnStepIDChanged() override;
  void UpdateFromProps() override;
  void UpdatePlacement() override { UpdateBoxPosition(); }
  void HandleClick(SceneObject* touched) override;
  void HandleBlockerClick(SceneObject* touched) override;

 private:
  bool IsSystemDialog() const { return engine::ContainsText(GetUIPrefab(), "sys"); }
  std::string Get3DSpeakerPrefabPath() const;
  toolkit::Widget& Box() const;  // throws if the template has none

  void SetUpParts();
  void UpdateSpeaker();
  void Remove3DSpeaker();
  void Add3DSpeaker(const std::string& path);
  void UpdateText();
  void OnTextChange();
  void HandleBoxTap(SceneObject*);
  void UpdateBoxPosition();
  void OnTypingFinished();
  void MaybeShowContinueArrow();
  toolkit::TypewriterEffect* Typing() const { return Find<toolkit::TypewriterEffect>("LabelBody"); }

  bool typingComplete = true;
  bool bDidTypewriter = false;  // the text of this step has started to appear
  std::string curPrefab;        // the template whose parts are cached
  engine::Vector3 boxDefaultPos{0};
  engine::Ref<toolkit::Sprite> scrim, continueArrow;
  engine::Held<engine::Material> glowMat;
  std::string last3DSpeakerAdded;  // template of the speaking figure; empty: none
  engine::Ref<SceneObject> last3DSpeakerRef;
};
