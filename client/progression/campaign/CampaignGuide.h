#pragma once

#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/core/Widget.h"

// Who tells the player the story of the campaign, as a model or as a picture.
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

  engine::Ref<toolkit::Widget> Background;          // in front of which he stands
  engine::Ref<Hux::UITextureRef> TextureCharacter;  // for devices that show no model, and where there is none
  engine::Ref<engine::SceneObject> Character;       // the model's place
  int queue_ = -1;                                  // in which it is drawn
};
