#pragma once

#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/core/Widget.h"

// The character who tells the story of the campaign, as a model or as a picture.
class CampaignGuide : public engine::Component {
 public:
  void Show();

  static void describe(auto& type) {
    Fields<&CampaignGuide::Background, &CampaignGuide::TextureCharacter, &CampaignGuide::Character>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  void ShowPicture();

  engine::Ref<toolkit::Widget> Background;          // behind the character
  engine::Ref<Hux::UITextureRef> TextureCharacter;  // picture, shown if there is no model
  engine::Ref<engine::SceneObject> Character;       // parent of the model
  int queue_ = -1;                                  // render queue of the model; -1: not set yet
};
