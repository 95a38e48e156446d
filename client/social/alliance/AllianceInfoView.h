/*
 * Declares the view that fills the alliance popup. Its props hold only the id; the alliance itself
 * is looked up on each render and kept in alliance_. Event handlers change no alliance data
 * themselves but mark the view dirty, so that Render stays the one place that reads the new state.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/sdk/social/AlliancesDB.h"
#include "client/social/alliance/AllianceInfoPopup.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/controls/TextInput.h"

namespace Hux::Zentro {
// A forward declaration is enough, because OnInviteChange only takes a reference to a shared_ptr.
struct Invite;
}

struct AllianceInfoViewProps : ReactiveViewLayer::GameObjectProperties {
  Hux::Zentro::Id aid;
};

// The content of an AllianceInfoPopup. It updates whenever the alliance changes.
class AllianceInfoView : public ReactiveViewLayer::View<AllianceInfoViewProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override;

 private:
  using Alliance = Hux::Zentro::Alliance;
  using AlliancePtr = std::shared_ptr<Alliance>;

  // ---- Alliance data
  bool IsOwn() const;
  bool CanEditAllianceInfo() const;
  void OnDetails(const std::string& error, const Hux::Zentro::AlliancesDB& db);
  // The arguments of these four handlers are ignored on purpose: Render reads the current state
  // from the manager, so an event for another alliance costs just a redraw.
  void OnAllianceChange(const AlliancePtr&) { MarkDirty(); }
  void OnMemberChange(const Alliance::Member&, const AlliancePtr&) { MarkDirty(); }
  void OnInviteChange(const std::shared_ptr<Hux::Zentro::Invite>&) { MarkDirty(); }
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { MarkDirty(); }
  void OnLeft(const AlliancePtr& alliance);
  void OnAllianceQuit(const AllianceActions::AllianceQuit&);

  // ---- Rendering
  void AddLevel(const ReactiveViewLayer::ElementPtr& page, const Alliance& alliance) const;
  void AddBuffs(const ReactiveViewLayer::ElementPtr& page) const;
  void AddButtons(ReactiveViewLayer::ViewElement& row, const Alliance& alliance);
  CTAButtonProperties JoinButton(const Alliance& alliance);

  // ---- Player actions
  void OpenMemberList();
  void OnShop();
  void OnBenefits();
  void ShowManageMenu();
  void OnJoinAlliance();
  void OnRequestJoin();
  void OnAcceptInvite();
  void SubmitAnnouncement();
  void ResetAnnouncement();

  // Null until loaded. Keeps the last known state, so that a player who is kicked out sees no empty window.
  AlliancePtr alliance_;
  // Filled by the buff reply in OnDetails, separately from alliance_, so they may still be empty
  // when the rest is already shown.
  std::vector<std::string> seasonBuffs_, otherBuffs_;  // as lines of text
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};
  ReactiveViewLayer::Child<toolkit::TextInput> announcement{this, "Announcement"};
  // The window around this view, needed to close it when loading fails or the player leaves.
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
};
