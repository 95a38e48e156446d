/*
 * Shows on the campaign's map how far the other alliance members have come. GetNid turns a
 * member's statistics into a node, and a CampaignAllianceMemberView ties a portrait to that node
 * and keeps its picture current through UserProfileStore. A tap looks up the members at the node
 * and opens either one player's menu or the list, whose rows lead to the same menu.
 */
#include "client/progression/campaign/map/CampaignAllianceMembers.h"

#include "client/core/runtime/Util.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"

using Hux::Zentro::AllianceMember;
using ReactiveViewLayer::ElementPtr;

// ---- Members by node

std::string CampaignAllianceMembers::GetNid(const AllianceMember& member) {
  // The "camp" statistic holds a hash of the node's ID, which the campaign has to translate back.
  // A member without it gives an empty string.
  return member.stats.Has("camp") ? CampaignManager::Instance()->GetNidForHash(member.stats["camp"].intValue()) : "";
}

static void ShowMember(std::int64_t uid) {
  PromptUtils::ShowPlayerContextMenu(uid, PromptUtils::Properties{.showFindOnMap = false});
}

// ---- Portraits on the map

CampaignAllianceMemberView::CampaignAllianceMemberView(std::string nid, std::string nextNid, std::int64_t uid,
                                                       engine::SceneObject& marker, const engine::Color& color)
    : m_nid(std::move(nid)), m_nextNid(std::move(nextNid)), m_uid(uid), m_gameObject(&marker) {
  // From here on the view owns the marker and destroys it in its destructor; the caller must not
  // reuse it for another member.
  toolkit::Listener::Get(marker).onClick = {this, &CampaignAllianceMemberView::OnClicked};
  if (auto* background = Hux::Util::FindComponent<toolkit::Sprite>(&marker, "Background")) background->SetColor(color);
  // Subscribes and then updates once by hand, since the portrait needs a picture before the first
  // change is reported.
  UserProfileStore::Instance().onChanged += {this, &CampaignAllianceMemberView::updateMember};
  updateMember();
}

CampaignAllianceMemberView::~CampaignAllianceMemberView() {
  // Must name the same object and method as the subscription, or the store would go on calling a
  // destroyed view.
  UserProfileStore::Instance().onChanged -= {this, &CampaignAllianceMemberView::updateMember};
  Hux::Util::Destroy(m_gameObject);
}

// The notification does not say whose profile has changed, so the view reads its own member's
// picture again each time.
void CampaignAllianceMemberView::updateMember() {
  auto* icon = Hux::Util::FindComponent<Hux::UITextureRef>(m_gameObject, "Icon");
  auto& players = UserProfileStore::Instance();
  if (icon) icon->SetBaseTexturePath(players.GetPicturePath(players.GetUserPicture(m_uid)));
}

void CampaignAllianceMemberView::OnClicked(engine::SceneObject*) {
  // Asks for m_nid, the last node won, although the portrait stands beside m_nextNid. The members
  // are looked up at the tap, so the choice follows their current progress: exactly one opens that
  // player's menu, any other number opens the list.
  const auto members = AllianceUtils::GetOtherMembersWithTrialsProgressAt(m_nid);
  if (members.size() == 1) return ShowMember(members.front()->uid.Value());
  CampaignAllianceMembersControllerView::Open(m_nid);
}

// ---- List of the members at a node

void CampaignAllianceMembersControllerView::Open(const std::string& nid) {
  ReactPopup::Open<CampaignAllianceMembersControllerView>("", "", HUDVisibilityFlags::None, HUDCurrencyFlags::None,
                                                          {.nid = nid});
}

ElementPtr CampaignAllianceMembersControllerView::Render() {
  // The visible height is six rows of 69, which makes 414; further members are reached by
  // scrolling.
  constexpr int kWidth = 600, kRowHeight = 69, kHeight = 414;
  auto root = GetComponentRoot();
  auto layout = root->Add(Prefab("Layout", "UI/SharedComponents/Campaign/CampaignAllianceMembersLayoutWidget"));
  layout->Add(Bind("SubTitle", GOP().SetLabelText(CampaignManager::Instance()->getTitle(props->nid))));
  layout->Add(Bind("Background", GOP().SetOnClick([](engine::SceneObject*) {
    ReactPopup::Close<CampaignAllianceMembersControllerView>();
  })));
  auto list = SimpleScrollViewComponent::AddVerticalScrollingGrid(layout->Add(Bind("ScrollContainer")), kWidth, kHeight,
                                                                  kRowHeight, props->nid, toolkit::Pivot::Top);
  auto& players = UserProfileStore::Instance();
  std::size_t index = 0;
  for (const auto& member : AllianceUtils::GetOtherMembersWithTrialsProgressAt(props->nid)) {
    // Copied out for the click handler, which runs long after this loop has ended.
    const std::int64_t uid = member->uid.Value();
    // The running index gives each row a distinct name: MemberRow0, MemberRow1 and so on.
    auto row = list->Add(Prefab("MemberRow" + std::to_string(index++), "UI/SharedComponents/Leaderboards/LBEntryWidget",
                                GOP(), Flags::PooledUI));
    // The row is borrowed from the leaderboards, so its rank and score parts are hidden here.
    for (const char* unused : {"RibbonBg", "Rank", "ContainerR", "ScoreContainer"}) {
      row->Add(Bind(unused, GOP().SetActive(false)));
    }
    // Narrows the background to 35% of its width, as only the left part of the row is in use.
    row->Add(Bind("Bg", GOP().SetLocalScale({0.35f, 1, 1})));
    auto left = row->Add(Bind(
        "ContainerL", GOP().SetLocalPosition({4, 6, 0}).SetOnClick([uid](engine::SceneObject*) { ShowMember(uid); })));
    left->Add(Bind("IconL", GOP().SetTexturePath(players.GetPicturePath(players.GetUserPicture(uid)))));
    left->Add(Bind("LabelL", GOP().SetLabelText(member->name)));
  }
  return root;
}
