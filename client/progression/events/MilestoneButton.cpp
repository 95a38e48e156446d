/*
 * Shows an event milestone as a button with its prize, a check mark and a tooltip, and claims it
 * on a tap. Initialize stores the milestone, sets the look by status and connects the input
 * handlers. Presses go through OnPress to the hint overlay on the icon, while taps go to
 * OnClaimMilestone if a claim is possible. Initialize has to run before any input, because both
 * handlers rely on what it sets up.
 */
#include "client/progression/events/MilestoneButton.h"

#include "client/core/text/Localizer.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/store/GachaModal.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(MilestoneHintOverlay, HintOverlay);
REGISTER_CLASS(MilestoneButton, engine::Component);

using Hux::Localizer;
using Hux::Zentro::EventsManager;
using Hux::Zentro::Milestone;
using Hux::Zentro::RedeemerItem;
using MilestoneStatus = Milestone::MilestoneStatus;

// Returns null if the rules have no good for the prize's data. Both callers check for this.
static const DisplayableGood* GoodOf(const RedeemerItem& prize) {
  return RulesFacade::Instance().GetDisplayableGoodById(prize.Data, RedeemerUtil::FACTION_SWAP_SOURCE_EVENT);
}

// ---- The hint

MilestoneHintOverlay& MilestoneHintOverlay::Add(toolkit::Widget& target, const RedeemerItem& prize) {
  auto& overlay = AddTo<MilestoneHintOverlay>(target, "UI/SharedComponents/MilestoneTooltip", /*useTooltip=*/true,
                                              /*hideCTA=*/false, /*hideIcon=*/false);
  const DisplayableGood* good = GoodOf(prize);
  overlay.m_title = good ? good->FlavorName() : "";
  overlay.m_desc = good ? good->FlavorInfo() : "";
  overlay.m_count = Localizer::Substitute("ID_GENERIC_AMOUNT", "number", prize.Quantity);
  // AddTo can return an overlay that already exists on the widget, so points from an earlier
  // milestone must be erased.
  overlay.m_points.clear();
  overlay.m_data = prize;
  return overlay;
}

// The milestone needs at least one prize. The points are set after the call to the other overload,
// which clears them.
MilestoneHintOverlay& MilestoneHintOverlay::Add(toolkit::Widget& target, const Milestone& milestone) {
  MilestoneHintOverlay& overlay = Add(target, milestone.Prizes.front());
  overlay.m_points = Localizer::GetString("ID_POINTS") + ": " + std::to_string(milestone.Points);
  return overlay;
}

void MilestoneHintOverlay::SetHint() {
  const auto showText = [this](const char* part, const std::string& text) {
    // A part with empty text is hidden, so a prize without points or without a known good leaves
    // no blank label.
    ShowPart<toolkit::Label>(part, !text.empty(), [&text](auto& label) { label.SetText(text); });
  };
  showText("Name", m_title);
  showText("Description", m_desc);
  showText("Count", m_count);
  showText("Points", m_points);
}

// ---- The button

void MilestoneButton::Initialize(int index, const Milestone& newMilestone, bool canClaim) {
  // A copy, because the claim happens long after the caller's object may be gone.
  milestone = newMilestone;
  // Index 2, for example, selects the child "Check2".
  checkmark = Owner().Find(fmt::format("Check{}", index))->Get<toolkit::Sprite>();
  checkmark->SetRendering(newMilestone.Status == MilestoneStatus::Claimed);
  Owner().SetActive(true);
  const bool isReached =
      newMilestone.Status != MilestoneStatus::NotAwarded && newMilestone.Status != MilestoneStatus::NotQualified;
  Owner().Get<toolkit::Sprite>()->SetColor(isReached ? engine::Color() : engine::Color(0.5f, 0.5f, 0.5f, 1));
  if (const DisplayableGood* good = GoodOf(newMilestone.Prizes.front())) {
    Icon->Owner().Get<Hux::UITextureRef>()->SetBaseTexturePath(good->IconPath(LocalPlayerUtils::Faction()));
    MilestoneHintOverlay::Add(*Icon, newMilestone);
    // The overlay belongs to the icon, so presses on the button itself have to be passed on to it.
    toolkit::Listener::Get(Owner()).onPress = {this, &MilestoneButton::OnPress};
  }
  auto& onClick = toolkit::Listener::Get(Icon->Owner()).onClick;
  // Initialize can run again on the same button. Without this removal, the handler would be added
  // twice and one tap would claim twice.
  onClick -= {this, &MilestoneButton::OnClaimMilestone};
  if (canClaim && newMilestone.Status == MilestoneStatus::Awarded && !newMilestone.ClaimUrl.empty()) {
    onClick += {this, &MilestoneButton::OnClaimMilestone};
  }
}

void MilestoneButton::OnPress(engine::SceneObject* pressed, bool isPressed) {
  // The search includes inactive objects, since a hint that is not showing may be inactive. The
  // handler is connected after the overlay has been added, so there is one to find.
  Icon->Owner().GetInChildren<MilestoneHintOverlay>(engine::Inactive::Included)->ForcePress(pressed, isPressed);
}

void MilestoneButton::OnClaimMilestone(engine::SceneObject*) {
  // Removed before the request is sent, so a second tap during the wait does not claim again.
  toolkit::Listener::Get(Icon->Owner()).onClick -= {this, &MilestoneButton::OnClaimMilestone};
  Hux::Zentro::Hub::Find<EventsManager>()->ClaimMilestone(
      *milestone, [self = engine::Ref(this)](const std::string& error, const Hux::Zentro::EventPrizes& prizes) {
        // The rewards are shown even if the button was destroyed in the meantime. Only the check
        // mark needs the button.
        if (error.empty()) GachaModal::ShowRewards(prizes, "ID_MILESTONE_REWARDS", "");
        if (!self) return;
        self->checkmark->SetRendering(error.empty());
      });
}
