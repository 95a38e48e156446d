#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/progression/campaign/map/CampaignNodeLocations.h"
#include "client/progression/campaign/map/ScrollContainer.h"
#include "toolkit/scroll/ScrollView.h"

// The painted landscape behind the battles of the campaign. It follows the scroll view in which they stand, with a layer
// as far away as they are and one that is nearer. What somebody has built there is seen once its battle is won.
class CampaignBackground : public engine::Component {
 public:
  engine::Ref<toolkit::ScrollView> ScrollView;
  engine::Ref<engine::SceneObject> BackgroundContainer, ForegroundContainer;  // 0, 0 is where the first column stands

  void Setup(const CampaignNodeLocations& locations);  // once
  // What was built there appears, now or as soon as it is in sight. False: nothing was.
  bool StartRevealFor(const std::string& nid, float seconds);
  void ToggleSelected(bool isNodeSelected);  // what is near makes room for the player's choice
  bool IsCurrentVisibleContentLoadedAndReady() const;

  static void describe(auto& type) {
    Fields<&CampaignBackground::ScrollView, &CampaignBackground::BackgroundContainer,
           &CampaignBackground::ForegroundContainer>(type);
  }

 protected:
  void OnLateUpdate() override;

 private:
  enum Layer : std::size_t { kBackground, kForeground };
  enum class Loads { AtOnce, Later };

  float AddStrips(const CampaignNodeLocations& locations, std::size_t chapter);
  void Add3DWallpaintings(const CampaignNodeLocations& locations);
  void AddChapterSeparators(float end);
  Content Make(std::string id, std::string path, Loads loads);
  void Execute(float xPos, float delta);
  const Content* GetContentFor(std::string_view id) const;
  void OnInstantiated(const Content& content, engine::SceneObject* instance);
  engine::Routine AnimateReveal(engine::Ref<engine::SceneObject> instance, float seconds);

  engine::Vector3 m_originalParentPosition{0};
  GameObjectCache m_cache;
  std::vector<ScrollContainer> m_scrollers;                 // by layer; none before it was set up
  std::map<std::string, float, std::less<>> m_revealQueue;  // seconds, for nodes whose painting is not there yet
  float m_lastXPos = 0;
};

// Something that was built in the landscape, and appears.
class CampaignWallpainting : public engine::Component {
 public:
  enum class RevealTypes { ShaderValueReveal, ColorTintAlpha };
  RevealTypes RevealType = RevealTypes::ShaderValueReveal;
  std::vector<engine::Ref<engine::MeshRenderer>> MeshRenderer;

  float Reveal() const { return m_reveal; }  // how much of it is seen, from 0 to 1
  void SetReveal(float reveal);

  static void describe(auto& type) {
    Fields<&CampaignWallpainting::RevealType, &CampaignWallpainting::MeshRenderer>(type);
  }

 private:
  float m_reveal = 0;
};
