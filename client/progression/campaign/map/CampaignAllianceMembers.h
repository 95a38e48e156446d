#pragma once

#include <cstdint>
#include <string>

#include "client/sdk/social/Alliance.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/view/ViewComponent.h"

// How far the members of the player's alliance are in the campaign.
struct CampaignAllianceMembers {
  // Returns the last node that the member has won. Empty if there is none, or if it is not on the local player's map.
  static std::string GetNid(const Hux::Zentro::AllianceMember& member);
};

// A member's portrait on the map. A tap shows who is at that node. Destroying the view removes the portrait.
class CampaignAllianceMemberView {
 public:
  // `nid` is the last node that the member has won. The portrait stands beside the next node, `nextNid`.
  CampaignAllianceMemberView(std::string nid, std::string nextNid, std::int64_t uid, engine::SceneObject& marker,
                             const engine::Color& color);
  ~CampaignAllianceMemberView();
  CampaignAllianceMemberView(const CampaignAllianceMemberView&) = delete;

  const std::string& Nid() const { return m_nid; }
  const std::string& NextNid() const { return m_nextNid; }
  std::int64_t Uid() const { return m_uid; }

 private:
  void updateMember();
  void OnClicked(engine::SceneObject*);

  std::string m_nid, m_nextNid;
  std::int64_t m_uid;
  engine::Ref<engine::SceneObject> m_gameObject;
};

struct CampaignAllianceMembersProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nid;
};

// Lists the members at a node.
class CampaignAllianceMembersControllerView : public ReactiveViewLayer::View<CampaignAllianceMembersProperties> {
 public:
  static void Open(const std::string& nid);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
