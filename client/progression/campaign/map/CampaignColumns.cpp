/*
 * Fills a recycled row of columns with the campaign's nodes and keeps lines and alliance portraits
 * in step with them. Begin creates the node objects and their views once; after that, the
 * WrapContent calls OnInitializeItem whenever a column gets a new index. That call rebinds the
 * column's two views, updates m_visibleNodeViews, and then drops or adds lines and portraits
 * according to which nodes are in that list. Lines return to a pool, since they come and go while
 * the map is dragged.
 */
#include "client/progression/campaign/map/CampaignColumns.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "client/core/runtime/Util.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/progression/campaign/CampaignUtils.h"
#include "client/progression/campaign/map/CampaignAllianceMembers.h"
#include "client/progression/campaign/map/CampaignLineView.h"
#include "client/progression/campaign/map/CampaignNodeView.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/assets/Resources.h"
#include "engine/core/Find.h"
#include "toolkit/input/Listener.h"
#include "toolkit/scroll/WrapContent.h"

REGISTER_CLASS(CampaignColumns, engine::Component);

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

static constexpr std::size_t kNodesPerColumn = 2;

// Defined here and not in the header, where the view types are only declared: destroying a
// unique_ptr needs the complete type.
CampaignColumns::CampaignColumns() = default;
CampaignColumns::~CampaignColumns() = default;

void CampaignColumns::Begin(CampaignPopup& window, const CampaignNodeLocations& nodeLocations) {
  m_window = &window;
  // Only a pointer is kept, so the locations must outlive this component. It is set before Refresh
  // because OnInitializeItem reads it.
  m_nodeLocations = &nodeLocations;
  m_prefabPool = window.Owner().Add<ReactiveViewLayer::PrefabPool>();  // not on this object, whose children are columns
  SceneObject* node = engine::resources::LoadTemplate("UI/SharedComponents/Campaign/CampaignNode");
  for (const auto& column : Owner().Children()) {
    for (std::size_t i = 0; i < kNodesPerColumn; ++i) {
      toolkit::Listener::Get(*Hux::Util::AddChild(column.get(), node)).onClick = {&window,
                                                                                  &CampaignPopup::OnNodeClicked};
      // The views are stored in the order of the columns, two for each, and OnInitializeItem
      // relies on this to find them by index.
      m_nodeViews.push_back(
          std::make_unique<CampaignNodeView>(CampaignNodeView::OpenInfo(&window, &CampaignPopup::OpenInfo),
                                             CampaignNodeView::Begin(&window, &CampaignPopup::NodeCTAClicked)));
    }
  }
  auto* list = Owner().Get<toolkit::WrapContent>();
  list->itemSize = CampaignUtils::kNodeUIWidth;
  // Indices start at 0, so 20 columns of locations give a maximum of 19.
  list->maxIndex = static_cast<int>(nodeLocations.NodeLocations().size()) - 1;
  list->onInitializeItem = {this, &CampaignColumns::OnInitializeItem};
  list->Refresh();
}

// ---- Nodes

CampaignNodeView* CampaignColumns::getCampaignNode(std::string_view nid) const {
  return engine::Find(m_visibleNodeViews, nid, [](const auto* view) { return view->Config->id; });
}

void CampaignColumns::OnInitializeItem(SceneObject* column, int childIndex, int index) {
  const auto& locations = m_nodeLocations->NodeLocations()[index].Locations;
  for (std::size_t i = 0; i < kNodesPerColumn; ++i) {
    SceneObject& node = *column->Child(i);
    // For example, the second node of the column with child index 3 uses view 3 * 2 + 1 = 7.
    CampaignNodeView* view = m_nodeViews[static_cast<std::size_t>(childIndex) * kNodesPerColumn + i].get();
    // The view may still be listed for the node it showed before. Removing it first avoids a
    // duplicate entry, and keeps it out of the list if this place is now empty.
    std::erase(m_visibleNodeViews, view);
    node.SetActive(locations[i].has_value());
    if (!locations[i]) continue;
    const CampaignConfig& config = *locations[i]->config;
    node.SetName(config.id);
    node.SetLocalPosition({locations[i]->position, 0});
    view->init(*node.Get<CampaignNode>(), config, shouldLoadNodePortrait(config.id));
    // Listed only after init, because getCampaignNode reads the Config of the views in this list.
    m_visibleNodeViews.push_back(view);
    // The selected node may have been out of view and come back in a different view, which doesn't
    // know about the selection.
    if (config.id == m_window->SelectedNid()) view->selected(true);
  }
  // Lines and portraits look up their nodes in m_visibleNodeViews, so both places of the column
  // must be up to date by now.
  addVisibleLines();
  addVisibleAllianceMembers();
}

// Whether to load the node's portrait. It is not needed if the map only passes the node on the way to another one.
bool CampaignColumns::shouldLoadNodePortrait(std::string_view nid) const {
  constexpr float kMaxPortraitDistance = 7 * CampaignUtils::kNodeUIWidth;
  const std::string& destination = m_window->PanDestination();
  // No destination means that the map is not passing through, so the portraits in view are needed.
  // Otherwise a node 7 widths from the destination still gets its portrait, and one 8 widths away
  // does not.
  if (destination.empty()) return true;
  return std::abs(m_nodeLocations->GetNodePosition(destination).x - m_nodeLocations->GetNodePosition(nid).x) <=
         kMaxPortraitDistance;
}

void CampaignColumns::ShowSelected(std::string_view nid) const {
  for (CampaignNodeView* view : m_visibleNodeViews) view->selected(view->Config->id == nid);
}

// `instant` matters only to the lines: it shows an available line full instead of letting it fill
// up.
void CampaignColumns::UpdateStates(bool instant) const {
  for (CampaignNodeView* view : m_visibleNodeViews) {
    view->updateState();
    view->updateVisualState(false);
  }
  for (const auto& line : m_lineViews) line->updateState(instant);
}

// ---- Lines

void CampaignColumns::OnUpdate() {
  for (const auto& line : m_lineViews) line->updateAnimation();
}

bool CampaignColumns::hasLine(std::string_view source, std::string_view destination) const {
  return std::ranges::any_of(
      m_lineViews, [&](const auto& line) { return line->SourceNid() == source && line->DestNid() == destination; });
}

void CampaignColumns::addVisibleLines() {
  // A line is attached to its source node's object, so it goes when that node leaves the view. Its
  // object must be handed back to the pool before the view that refers to it is erased.
  std::erase_if(m_lineViews, [this](const auto& line) {
    if (hasNode(line->SourceNid())) return false;
    line->release(*m_prefabPool);
    return true;
  });
  // Goes through all visible nodes and not just those of the new column, because a source further
  // back may have been waiting for its destination to appear.
  for (const CampaignNodeView* source : m_visibleNodeViews) AddLinesFrom(*source);
}

void CampaignColumns::AddLinesFrom(const CampaignNodeView& source) {
  static const std::string kLine = "UI/SharedComponents/Campaign/CampaignLine";
  const std::string& from = source.Config->id;
  for (const std::string& to : source.Next) {
    // This runs again for each column that is initialized, so most lines can exist already.
    if (hasLine(from, to)) continue;
    if (!hasNode(to)) return;  // the next column is not in view yet
    // The first node of a chapter gets no line from the previous chapter.
    if (CampaignManager::Instance()->IsChapterStart(to)) continue;
    SceneObject* line = m_prefabPool->Acquire(BySide(kLine, kLine + "Kovant"), Vector3(0),
                                              &source.CampaignNode->Owner(), /*isUI=*/true);
    if (!line) continue;
    // The line starts at the source and is turned and sized to reach the destination: an offset of
    // (300, -400) gives an angle of about -53 degrees and a width of 500.
    const Vector2 offset = m_nodeLocations->GetNodePosition(to) - m_nodeLocations->GetNodePosition(from);
    // A line from the pool may have been used between other nodes, so its whole transform and its
    // layer are set again.
    line->SetLocalPosition(CampaignUtils::kNodeLineOffset);
    line->SetLocalRotation(engine::AngleAxis(glm::degrees(std::atan2(offset.y, offset.x)), {0, 0, 1}));
    line->SetLocalScale(Vector3(1));
    Hux::Util::SetLayerRecursive(line, source.CampaignNode->Owner().Layer());
    m_lineViews.push_back(std::make_unique<CampaignLineView>(
        *line, from, to, static_cast<int>(std::lround(glm::length(offset))), m_window->ComesFromBattle()));
  }
}

// ---- The alliance

void CampaignColumns::addVisibleAllianceMembers() {
  // A portrait stands between two nodes and is dropped as soon as either of them is out of view.
  std::erase_if(m_allianceMembers,
                [this](const auto& marker) { return !hasNode(marker->Nid()) || !hasNode(marker->NextNid()); });
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return;
  const int maxMembers = BalanceDataFacade::Instance().Section(&BalanceData::client_config).CampaignMaxMembersPerNode;
  std::map<std::string, int> memberCounts;
  for (const auto& member : alliance->members()) {
    if (member->IsLocal()) continue;
    const std::string nid = CampaignAllianceMembers::GetNid(*member);
    if (nid.empty() || !hasNode(nid)) continue;
    // Counted anew on each call, and also for members whose portrait exists already. Thus a member
    // keeps the same index, and with it the same place and color, as long as the order of the
    // members doesn't change.
    int& count = memberCounts[nid];
    if (count >= maxMembers) continue;
    addAllianceMember(*member, nid, count);
    ++count;
  }
}

void CampaignColumns::addAllianceMember(const Hux::Zentro::AllianceMember& member, const std::string& nid, int index) {
  constexpr Vector3 kFirstOffset{-100, 0, 0}, kOffsetPerMember{5, 5, 0};
  constexpr int kFirstDepth = 20, kDepthPerMember = 10, kDepthPerWidget = 5;
  const std::int64_t uid = member.uid.Value();
  const std::string nextNid = CampaignManager::GetNext(nid);
  const CampaignNodeView* node = getCampaignNode(nextNid);
  // One portrait for each member: those that survived the cleanup are not created again.
  if (!node || std::ranges::any_of(m_allianceMembers, [uid](const auto& marker) { return marker->Uid() == uid; }))
    return;
  SceneObject* marker =
      Hux::Util::AddChild(&node->CampaignNode->Owner(),
                          engine::resources::LoadTemplate("UI/SharedComponents/Campaign/CampaignAllianceMember"));
  marker->SetName(member.uid.ToString());
  // The portrait is a child of the next node, so the negative x puts it to the left, toward the
  // member's own node. Further members are shifted slightly so that all stay visible: index 2 is
  // at (-90, 10) before the line's offset is added.
  marker->SetLocalPosition(kFirstOffset + static_cast<float>(index) * kOffsetPerMember +
                           CampaignUtils::kNodeLineOffset);
  // Index 0 starts at depth 20 and index 1 at 30. With widgets 5 apart, a portrait has room for
  // two of them before it reaches the depths of the next one.
  int depth = kFirstDepth + kDepthPerMember * index;
  for (toolkit::Widget* widget : Hux::Util::FindAllComponents<toolkit::Widget>(marker)) {
    widget->SetDepth(depth);
    depth += kDepthPerWidget;
  }
  // Colors repeat if there are more members than colors: with three colors, index 4 uses the
  // second one. The list must not be empty.
  const engine::Color& color = AllyColors.at(static_cast<std::size_t>(index) % AllyColors.size());
  m_allianceMembers.push_back(std::make_unique<CampaignAllianceMemberView>(nid, nextNid, uid, *marker, color));
}
