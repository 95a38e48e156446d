/*
 * Turns the status of a milestone or rank range into one State and draws a whole offer from it:
 * prize slots, button, glow and note. Initialize stores the offer, rebuilds the slots when the
 * rewards differ, and lets ShowButton derive everything else from `m_offer`; ShowButton in turn
 * tells ShowNote whether there is a button. SetClaimed changes just the state of the stored offer,
 * so Initialize must have run before it, as it also creates the button. Taps are passed on through
 * `onCta`.
 */
#include "client/progression/events/ChallengeRewardsWidget.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/progression/events/PrizeSlot.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(ChallengeRewardsWidget, engine::Component);

using Hux::Zentro::EventsEvent;
using Hux::Zentro::Milestone;
using Hux::Zentro::RankedRange;

// ---- State

auto ChallengeRewardsWidget::RewardState(Milestone::MilestoneStatus status, EventsEvent::EventState event,
                                         std::int32_t minContribution) -> State {
  // Awarded rewards stay locked while a minimum is open: with minContribution 5 the state is
  // NeedsContribution, with 0 it is Claimable. NotAwarded leaves the switch and depends on the
  // event; an ended event also gives Running here, so the offer's `expired` must tell the two
  // apart.
  switch (status) {
    case Milestone::MilestoneStatus::Claimed: return State::Claimed;
    case Milestone::MilestoneStatus::Awarded: return minContribution < 1 ? State::Claimable : State::NeedsContribution;
    case Milestone::MilestoneStatus::NeedsContribution: return State::NeedsContribution;
    case Milestone::MilestoneStatus::NotQualified: return State::Inactive;
    case Milestone::MilestoneStatus::NotAwarded: break;
  }
  return event == EventsEvent::EventState::Pending ? State::Pending : State::Running;
}

auto ChallengeRewardsWidget::RewardState(RankedRange::RankedRangeStatus status, EventsEvent::EventState event,
                                         std::int32_t minContribution) -> State {
  using enum Milestone::MilestoneStatus;
  // Translates to the milestone status so that both kinds share one set of rules. A status other
  // than Claimed or Awarded counts as NotAwarded.
  return RewardState(status == RankedRange::RankedRangeStatus::Claimed   ? Claimed
                     : status == RankedRange::RankedRangeStatus::Awarded ? Awarded
                                                                         : NotAwarded,
                     event, minContribution);
}

// ---- Rendering

void ChallengeRewardsWidget::Initialize(Offer offer) {
  if (!m_button) {
    m_button = StyleGuide::AddCtaButton(*CtaContainer);
    m_button->Owner().SetName("ClaimButton");
    m_button->SetMode(CTAButton::Mode::OneLine);
    m_button->SetOnClickCallback({this, &ChallengeRewardsWidget::OnClick});
  }
  // Must compare before `m_offer` is overwritten. Equal rewards keep their slots, so a mere change
  // of state doesn't rebuild them.
  if (offer.rewards != m_offer.rewards) SetRewards(offer.rewards);
  m_offer = std::move(offer);
  ShowButton();
}

void ChallengeRewardsWidget::SetClaimed() {
  m_offer.state = State::Claimed;
  ShowButton();
}

void ChallengeRewardsWidget::SetRewards(const Rewards& rewards) {
  constexpr auto kStyle = CostButton::LabelStyle::Reward;
  // Fills the group that has as many slots as there are rewards and empties the others, so two
  // rewards appear in Twos alone. Five match no group of up to four and go into the scroll list
  // below.
  for (const Slots* slots : {&One, &Twos, &Threes, &Fours}) {
    for (std::size_t i = 0; i < slots->size(); ++i) {
      engine::SceneObject& slot = (*slots)[i]->Owner();
      UIHelper::DestroyChildren(&slot);
      if (slots->size() == rewards.size()) PrizeSlot::Add(slot, rewards[i], kStyle);
    }
  }
  UIHelper::DestroyChildren(ScrollContent);
  if (rewards.size() <= Fours.size()) return;
  for (const RedeemerObject& reward : rewards) PrizeSlot::Add(*ScrollContent, reward, kStyle);
  ScrollView->ResetPosition();
}

void ChallengeRewardsWidget::ShowButton() {
  using enum CTAButton::StyleColor;
  const State state = m_offer.state;
  const bool isClaimable = state == State::Claimable, needsMore = state == State::NeedsContribution;
  // Claimed and Inactive offers have no button. An offer that needs contribution loses it on
  // expiry, because the player can no longer contribute.
  const bool hasButton = state == State::Pending || isClaimable || (state == State::Running && m_offer.hasGoto) ||
                         (needsMore && !m_offer.expired);
  m_button->SetVisible(hasButton);
  if (hasButton) {
    m_button->SetState(isClaimable ? "ID_CLAIM" : m_offer.goThereLoc, {}, {},
                       state == State::Pending ? CTAButton::Style::Disabled : CTAButton::Style::Active,
                       state == State::Running || needsMore ? Secondary : Primary);
  }
  Glow->SetRendering(isClaimable);
  if (NeedsContributionSprite) {
    NeedsContributionSprite->SetRendering(needsMore);
    NeedsContributionLabel->SetText(
        m_offer.minContribution > 1
            ? Hux::Localizer::Substitute("ID_CHALLENGE_NOT_CONTRIBUTED", "number", m_offer.minContribution)
            : "");
  }
  ShowNote(hasButton);

  // A long list ends above the note about missing contributions.
  toolkit::Panel& list = *ScrollView->GetPanel();
  list.clipSoftness = {0, needsMore ? 4 : 15};
  const engine::Vector4 region = needsMore ? engine::Vector4(0, 60, 280, 254) : engine::Vector4(0, 39, 280, 296);
  // Scrolls back just when the region changes; otherwise each refresh would throw the player back
  // to the start of the list.
  if (engine::SetIfChanged(list.baseClipRegion, region)) ScrollView->ResetPosition();
}

void ChallengeRewardsWidget::ShowNote(bool hasButton) {
  constexpr float kFadeInSeconds = 0.33f, kDelaySeconds = 0.1f;
  const bool isClaimed = m_offer.state == State::Claimed;
  const bool isShown =
      (m_offer.pendingRewards && !hasButton) || isClaimed || (m_offer.expired && m_offer.state != State::Claimable);
  // Starts the fade while the label is still hidden. A refresh of a visible note must not make it
  // blink.
  if (isShown && !ClaimedLabel->IsRendering()) {
    ClaimedLabel->SetAlpha(0);
    toolkit::AlphaTween::Begin(ClaimedLabel->Owner(), kFadeInSeconds, 1)->delay = kDelaySeconds;
  }
  ClaimedLabel->SetRendering(isShown);
  ClaimedLabel->SetText(isClaimed                ? "ID_CLAIMED"
                        : m_offer.pendingRewards ? std::string_view(m_offer.pendingLocKey)
                                                 : "ID_TIME_EXPIRED");
}

void ChallengeRewardsWidget::OnClick() {
  // A pending offer shows its button disabled, and a tap on it has no effect here either.
  if (m_offer.state != State::Pending && onCta) onCta();
}
