#pragma once

#include <map>
#include <string>

#include "client/kernel/Cog.h"
#include "client/modes/TransitionType.h"
#include "engine/anim/Animation.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/sprites/TextureWidget.h"

namespace WylGameplay {

// Hides a change of what is seen: by the loading screen, by clouds, or by a page that turns between the base and the
// campaign. Who uses it starts the half that covers the screen, waits while it plays, changes what lies behind,
// continues with the half that uncovers it, waits again and stops it. Meanwhile the game hears no touches.
class VisualTransitionCog : public WylCommon::Cog<VisualTransitionCog> {
 public:
  static constexpr float kFadeDuration = 0.3f;                        // in seconds
  static constexpr const char* kWhyCovered = "VisualTransition";  // what the loading screen is told

  void StartTransition(TransitionType type);
  void ContinueTransition();  // the second half of what was started last
  void StopTransition();
  bool IsTransitionPlaying() const;
  void SetTransitioningOverride(bool active);  // counts as playing until this is taken back
  void UpdateTransitionPlayingStatus() { m_isPlaying = IsTransitionPlaying(); }

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  // A page that shows the screen as it was, for one faction.
  struct CampaignTransition {
    engine::Ref<engine::SceneObject> _root;
    engine::Ref<toolkit::TextureWidget> _renderer;
    engine::Ref<engine::Animation> _animation;
  };

  void SetupCampaignTransition(const std::string& faction, const std::string& path);
  void ShowClouds(std::string_view clip, std::string_view sound);
  void ShowPage(std::string_view clip, std::string_view sound);
  void Play(std::string_view clip) const;
  engine::Routine TurnPage(std::string_view clip);

  engine::Ref<engine::Animation> m_animation;  // the one that counts
  TransitionType m_transitionType = TransitionType::None;
  bool m_transitionActiveOverride = false;
  bool m_isPlaying = false, m_wasPlaying = false;
  bool m_isUncovering = false;  // in the second half
  engine::RoutineHandle m_page;
  bool m_animationDelay = false;  // the page waits until there is something behind it

  engine::Ref<engine::SceneObject> transitionRoot;  // the clouds
  engine::Ref<engine::Animation> m_rootAnimation;
  std::map<std::string, CampaignTransition, std::less<>> _campaignTransitions;  // by faction
};

}  // namespace WylGameplay
