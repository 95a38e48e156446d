#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/sdk/social/Alliance.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/view/ViewComponent.h"

// Who of the player's alliance has come how far in the campaign.
struct CampaignAllianceMembers {
  using Members = std::vector<std::shared_ptr<Hux::Zentro::AllianceMember>>;

  // The last node that he has won; empty: none that this player has on his way.
  static std::string GetNid(const Hux::Zentro::AllianceMember& member);
  // All others who stand there, in the order of the alliance.
  static Members GetOtherMembersWithTrialsProgressAt(const std::string& nid);
};

// A member's portrait on the map. A tap tells who stands there. It goes with its view.
class CampaignAllianceMemberView {
 public:
  // `nid` is the last node that he has won. The portrait stands beside the one behind it, `place`.
  CampaignAllianceMemberView(std::string nid, std::string place, std::int64_t uid, engine::SceneObject& marker,
                             const engine::Color& color);
  ~CampaignAllianceMemberView();
  CampaignAllianceMemberView(const CampaignAllianceMemberView&) = delete;

  const std::string& Nid() const { return m_nid; }
  const std::string& Place() const { return m_place; }
  std::int64_t Uid() const { return m_uid; }

 private:
  void updateMember();
  void OnClicked(engine::SceneObject*);

  std::string m_nid, m_place;
  std::int64_t m_uid;
  engine::Ref<engine::SceneObject> m_gameObject;
};

struct CampaignAllianceMembersProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nid;
};

// Lists those who stand at one node.
class CampaignAllianceMembersControllerView : public ReactiveViewLayer::View<CampaignAllianceMembersProperties> {
 public:
  static void Open(const std::string& nid);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<UserProfileStore> profiles{this};
};
