#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/progression/campaign/map/CampaignNodeLocations.h"
#include "client/ui/view/PrefabPool.h"

class CampaignAllianceMemberView;
class CampaignLineView;
class CampaignNodeView;
class CampaignPopup;
namespace Hux::Zentro {
struct AllianceMember;
}

// The visible part of the campaign's map: its nodes, the lines between them, and the portraits of alliance members. It
// belongs on the object of a WrapContent, whose children are columns with room for two nodes each. While the map is
// dragged, columns and node views are reused for other nodes, so keep node ids instead of views.
class CampaignColumns : public engine::Component {
 public:
  std::vector<engine::Color> AllyColors{engine::Color(1)};  // backgrounds of the portraits at one node, in order

  CampaignColumns();
  ~CampaignColumns() override;
  // Fills the columns. `window` handles taps on nodes, and tracks the selected one.
  void Begin(CampaignPopup& window, const CampaignNodeLocations& nodeLocations);

  // ---- Visible nodes
  const std::vector<CampaignNodeView*>& VisibleNodes() const { return m_visibleNodeViews; }  // in no particular order
  CampaignNodeView* getCampaignNode(std::string_view nid) const;                             // null: it is not visible
  bool hasNode(std::string_view nid) const { return getCampaignNode(nid) != nullptr; }

  void ShowSelected(std::string_view nid) const;  // selects this node and deselects all others
  void UpdateStates(bool instant) const;          // updates nodes and lines after new stars; deselects all nodes

  static void describe(auto& type) { Fields<&CampaignColumns::AllyColors>(type); }

 protected:
  void OnUpdate() override;

 private:
  void OnInitializeItem(engine::SceneObject* column, int childIndex, int index);
  void addVisibleLines();
  void AddLinesFrom(const CampaignNodeView& source);
  bool hasLine(std::string_view source, std::string_view destination) const;
  void addVisibleAllianceMembers();
  void addAllianceMember(const Hux::Zentro::AllianceMember& member, const std::string& nid, int index);
  bool shouldLoadNodePortrait(std::string_view nid) const;

  engine::Ref<CampaignPopup> m_window;
  const CampaignNodeLocations* m_nodeLocations = nullptr;
  std::vector<std::unique_ptr<CampaignNodeView>> m_nodeViews;  // two for each column
  std::vector<CampaignNodeView*> m_visibleNodeViews;
  std::vector<std::unique_ptr<CampaignLineView>> m_lineViews;
  std::vector<std::unique_ptr<CampaignAllianceMemberView>> m_allianceMembers;
  engine::Ref<ReactiveViewLayer::PrefabPool> m_prefabPool;  // pool of lines
};
