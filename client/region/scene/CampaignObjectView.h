#pragma once

#include "client/progression/campaign/CampaignActions.h"
#include "client/region/scene/RegionObjectView.h"
#include "engine/render/Renderer.h"

// The ship that takes the player to the campaign. As soon as he may board it, it looks different.
class CampaignObjectView : public RegionObjectView {
 public:
  explicit CampaignObjectView(const RegionObjectProps& properties);

  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 protected:
  std::string TemplateOf(const RegionObjects& row) const override;

 private:
  void HandleUnlockCampaignObject(const UnlockCampaignObject&);

  const bool unlocked;  // when he came to his town
  engine::Ref<engine::MeshRenderer> lockedScreen, unlockedScreen;
};
