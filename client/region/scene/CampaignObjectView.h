#pragma once

#include <string>

#include "client/progression/campaign/CampaignActions.h"
#include "client/region/scene/RegionObjectView.h"
#include "engine/render/Renderer.h"

// The ship that takes the player to the campaign. It looks different once the campaign is unlocked.
class CampaignObjectView : public RegionObjectView {
 public:
  explicit CampaignObjectView(const RegionObjectProps& properties);

  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 protected:
  std::string TemplateOf(const RegionObjects& row) const override;

 private:
  void HandleUnlockCampaignObject(const UnlockCampaignObject&);

  const bool unlocked;  // whether the campaign was unlocked when the player entered the home base
  engine::Ref<engine::MeshRenderer> lockedScreen, unlockedScreen;
};
