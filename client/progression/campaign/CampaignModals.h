#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/progression/campaign/CampaignArmyViews.h"
#include "client/progression/campaign/CampaignGuide.h"
#include "client/ui/window/WindowInfo.h"

class CampaignNodeView;

// The dialogs of the campaign.

struct CampaignInfoProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nid;
  std::string body;  // description of the node
};

// Shows a node's rewards, and the enemy with their army.
class CampaignInfoModalContent : public ReactiveViewLayer::View<CampaignInfoProperties> {
 public:
  static void Open(const std::string& title, Properties properties);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { ShowCommander(); }

 private:
  void ShowCommander();

  ReactiveViewLayer::Child<engine::SceneObject> commander{this, "CampaignNode"};
  std::shared_ptr<CampaignNodeView> m_node;
};

struct CampaignFixedDeckProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nid;
  std::string body;  // empty: the usual explanation
  std::vector<UnitIconProperties> units;
};

// Explains that the node prescribes the player's army.
class CampaignFixedDeckModalContent : public ReactiveViewLayer::View<CampaignFixedDeckProperties> {
 public:
  static void Open(const std::string& title, Properties properties);  // empty title: the node's title

  ReactiveViewLayer::ElementPtr Render() override;
};

struct CampaignChapterEndProperties : ReactiveViewLayer::GameObjectProperties {
  std::string cid;
};

// Celebrates the end of a chapter, and shows its rewards.
class CampaignChapterEndModalContent : public ReactiveViewLayer::View<CampaignChapterEndProperties> {
 public:
  static Hux::WindowInfoPtr Open(const std::string& cid);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { guide->Show(); }

 private:
  void OnClose();

  ReactiveViewLayer::Child<CampaignGuide> guide{this, "ChapterEnd"};
};
