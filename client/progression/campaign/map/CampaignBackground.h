#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/progression/campaign/map/CampaignNodeLocations.h"
#include "client/progression/campaign/map/ScrollContainer.h"
#include "toolkit/scroll/ScrollView.h"

// The painted landscape behind the nodes of the campaign's map. It follows their scroll view with two layers: one moves
// with the nodes, the other one is nearer and moves faster. A node's wall painting appears when its battle is won.
class CampaignBackground : public engine::Component {
 public:
  engine::Ref<toolkit::ScrollView> ScrollView;
  engine::Ref<engine::SceneObject> BackgroundContainer, ForegroundContainer;  // their origin is the map's first column

  void Setup(const CampaignNodeLocations& locations);  // call it once
  // Reveals the node's wall painting, now or as soon as it is in view. False: the node has none.
  bool StartRevealFor(const std::string& nid, float seconds);
  void ToggleSelected(bool isNodeSelected);  // moves parts of the landscape out of the way while a node is selected
  bool IsCurrentVisibleContentLoadedAndReady() const;

  static void describe(auto& type) {
    Fields<&CampaignBackground::ScrollView, &CampaignBackground::BackgroundContainer,
           &CampaignBackground::ForegroundContainer>(type);
  }

 protected:
  void OnLateUpdate() override;

 private:
  enum Layer : std::size_t { kBackground, kForeground };
  enum class LoadTiming { AtOnce, Later };

  float AddStrips(const CampaignNodeLocations& locations, std::size_t chapter);
  void Add3DWallpaintings(const CampaignNodeLocations& locations);
  void AddChapterSeparators(float endX);
  Content MakeContent(std::string id, std::string path, LoadTiming timing);
  void Execute(float xPos, float delta);
  const Content* GetContentFor(std::string_view id) const;
  void OnInstantiated(const Content& content, engine::SceneObject* instance);
  engine::Routine AnimateReveal(engine::Ref<engine::SceneObject> instance, float seconds);

  engine::Vector3 m_originalParentPosition{0};
  GameObjectCache m_cache;
  std::vector<ScrollContainer> m_scrollers;                 // by layer; empty until Setup
  std::map<std::string, float, std::less<>> m_revealQueue;  // pending reveals: their duration in seconds, by node
  float m_lastXPos = 0;
};

// A part of the landscape that can appear gradually.
class CampaignWallpainting : public engine::Component {
 public:
  enum class RevealTypes { ShaderValueReveal, ColorTintAlpha };
  RevealTypes RevealType = RevealTypes::ShaderValueReveal;
  std::vector<engine::Ref<engine::MeshRenderer>> MeshRenderer;

  float Reveal() const { return m_reveal; }  // visible fraction, from 0 to 1
  void SetReveal(float reveal);

  static void describe(auto& type) {
    Fields<&CampaignWallpainting::RevealType, &CampaignWallpainting::MeshRenderer>(type);
  }

 private:
  float m_reveal = 0;
};
