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

// What of the campaign's map is in view: its nodes, the lines between them, and who of the player's alliance stands there.
// It goes beside a WrapContent, whose children are columns with room for two nodes each. As the map is dragged they show
// others: a node is visible while a column has it.
class CampaignColumns : public engine::Component {
 public:
  std::vector<engine::Color> AllyColors{engine::Color(1)};  // of those who stand at one node

  CampaignColumns();
  ~CampaignColumns() override;
  // Fills the columns. The window hears what the player does with a node, and says what else is to be seen.
  void Begin(CampaignPopup& window, const CampaignNodeLocations& places);

  // ---- Visible nodes, in no order that counts. Their views show other nodes later: keep ids.
  const std::vector<CampaignNodeView*>& VisibleNodes() const { return m_visibleNodeViews; }
  CampaignNodeView* getCampaignNode(std::string_view nid) const;  // null: it is not visible
  bool hasNode(std::string_view nid) const { return getCampaignNode(nid) != nullptr; }

  void ShowSelected(std::string_view nid) const;  // that one alone looks selected; none when there is no such node
  void UpdateStates(bool instant) const;          // the player has won stars: nodes and lines show it, none is selected

  static void describe(auto& type) { Fields<&CampaignColumns::AllyColors>(type); }

 protected:
  void OnUpdate() override;

 private:
  void OnInitializeItem(engine::SceneObject* column, int place, int index);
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
  engine::Ref<ReactiveViewLayer::PrefabPool> m_prefabPool;  // of lines
};
