/*
 * Shows the campaign's character as a 3D model, or as a picture if the device is set to Low or the
 * model does not load. Show picks the form, and OnUpdate keeps the model in front of its
 * background.
 */
#include "client/progression/campaign/CampaignGuide.h"

#include "client/progression/campaign/CampaignUtils.h"
#include "client/progression/campaign/CharacterBox.h"
#include "client/ui/kit/UIModels.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Log.h"

REGISTER_CLASS(CampaignGuide, engine::Component);

void CampaignGuide::Show() {
  const bool isFlat = PerformanceManager::Instance().EnvironmentInfo().campaignQuestGiver == eCAMPAIGN_QUEST_GIVER::Low;
  if (isFlat) return ShowPicture();
  CampaignUtils::Add3DCharacter(
      Character, engine::Vector3(0), engine::Quaternion(1, 0, 0, 0), 1,
      [guide = engine::Ref<CampaignGuide>(this)](const engine::Ref<engine::SceneObject>& character) {
        // The guide may be gone by the time the model arrives.
        if (!guide) return;
        if (!character) {
          if (guide->Owner().Get<CharacterBox>()) engine::log::Warning("showBox charObj == null");
          return guide->ShowPicture();
        }
        Hux::UIUtils::SetChildrenShadersToUIMode(*character, true);
        // OnUpdate may have run while Character was still empty, so the queue returns to its unset
        // value.
        guide->queue_ = -1;
      });
}

void CampaignGuide::OnUpdate() { Hux::UIUtils::DrawInFrontOf(*Character, *Background, queue_); }

void CampaignGuide::ShowPicture() {
  TextureCharacter->SetBaseTexturePath(std::string(CampaignUtils::CharacterURL()));
  TextureCharacter->SetRendering(true);
}
