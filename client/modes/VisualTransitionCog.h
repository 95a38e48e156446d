#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/kernel/Cog.h"
#include "client/modes/TransitionType.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "engine/anim/Animation.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/sprites/TextureWidget.h"

namespace WylGameplay {

// Hides a change of the view behind the loading screen, clouds, or a page that turns between the base and the campaign.
// Callers start the transition, which covers the screen, and wait while it plays. Then they change the view, continue
// the transition to uncover the screen, wait again and stop it. The game ignores touches during all of this.
class VisualTransitionCog : public WylCommon::Cog<VisualTransitionCog> {
 public:
  static constexpr float kFadeDuration = 0.3f;                       // in seconds
  static constexpr const char* kLoadingReason = "VisualTransition";  // the reason given to the loading screen

  VisualTransitionCog();
  ~VisualTransitionCog() override;

  void StartTransition(TransitionType type);
  void ContinueTransition();  // plays the second half of the transition
  void StopTransition();
  bool IsTransitionPlaying() const;
  void SetTransitioningOverride(bool active);  // true: counts as playing until reset
  void UpdateTransitionPlayingStatus() { m_isPlaying = IsTransitionPlaying(); }

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  // A turning page with a picture of the old view or the new one, for one faction.
  struct CampaignTransition {
    engine::Ref<engine::SceneObject> _root;
    engine::Ref<toolkit::TextureWidget> _renderer;
    engine::Ref<engine::Animation> _animation;
  };

  void SetupCampaignTransition(const std::string& faction, const std::string& path);
  void ShowClouds(std::string_view clip, std::string_view sound);
  void ShowPage(std::string_view clip, std::string_view sound);
  void Play(std::string_view clip) const;
  void SetCampaignTransitionScreenshot(const engine::Held<engine::Texture>& picture);
  engine::Routine TurnPageToCampaign();
  engine::Routine TurnPageToRegion();
  void OnCampaignBackgroundReady(const CampaignPopup::OnReady& ready);
  void RequestCapture() const;
  void HandleBackgroundSet(const OnBackgroundSet&);

  engine::Ref<engine::Animation> m_animation;  // animation of the current transition
  TransitionType m_transitionType = TransitionType::None;
  bool m_transitionActiveOverride = false;
  bool m_isPlaying = false, m_wasPlaying = false;
  bool m_isUncovering = false;  // in the second half of the transition
  engine::RoutineHandle m_page;
  bool m_animationDelay = false;                 // the page waits until there is something to show
  engine::Ref<engine::Camera> m_capturedCamera;  // the camera whose picture the page waits for; null: none

  engine::Ref<engine::SceneObject> transitionRoot;  // the clouds
  engine::Ref<engine::Animation> m_rootAnimation;
  std::map<std::string, CampaignTransition, std::less<>> _campaignTransitions;  // by faction
};

}  // namespace WylGameplay
