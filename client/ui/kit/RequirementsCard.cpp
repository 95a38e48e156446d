/*
 * Fills a card with an item's icon and counts, and fades between two marks as the requirement
 * becomes met or pending. Refresh shows the filled side and rewrites the contents only if the data
 * changed, while RefreshAsBlank shows the blank side. The state decides whether a fade is needed
 * and whether a click reaches the listeners.
 */
#include "client/ui/kit/RequirementsCard.h"

#include "client/kernel/WylLogger.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(RequirementsCard, engine::Component);

static constexpr float kCardFadeSeconds = 0.3f;

RequirementsCardData RequirementsCardData::CreateFromItem(const std::string& itemId, std::int32_t requiredCount) {
  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(itemId, {});
  return {good->IconPath(LocalPlayerUtils::Faction()), LocalItemUtils::GetItemCount(itemId), requiredCount, itemId};
}

void RequirementsCard::OnCreate() {
  // Both marks are active but transparent, so FadeTo can switch between them through alpha alone.
  for (const auto& mark : {RequirementsMetIcon, RequirementsPendingIcon}) {
    mark->Owner().SetActive(true);
    mark->SetAlpha(0);
  }
  toolkit::AlphaTween::Begin(IconTexture->Owner(), kCardFadeSeconds, 1);
  toolkit::Listener::Get(Owner()).onClick += {this, &RequirementsCard::OnClick};
}

void RequirementsCard::Refresh(const RequirementsCardData& shown) {
  ShowBlank(false);
  FadeTo(shown.RequirementsMet() ? State::RequirementsMet : State::RequirementsPending);
  // Comes after the fade, because a card that was blank must get its state back even if the data
  // are the same. The flag matters on first use, when data for 0 of 0 could equal the default.
  if (m_isFilled && data == shown) return;
  m_isFilled = true;
  data = shown;
  HaveCount->SetText(std::to_string(data.haveCount));
  RequiredCount->SetText(fmt::format("/{}", data.requiredCount));
  IconTexture->SetBaseTexturePath(data.iconPath);
  // Runs after both labels have changed, since their widths may differ: 3 of 5 is shown as "3" and
  // "/5".
  CountAligner->Reposition();
}

void RequirementsCard::FadeTo(State state) {
  // A refresh that keeps the state does not start the fades again.
  if (!engine::SetIfChanged(m_state, state)) return;
  const bool isMet = state == State::RequirementsMet;
  toolkit::AlphaTween::Begin(RequirementsMetIcon->Owner(), kCardFadeSeconds, isMet ? 1 : 0);
  toolkit::AlphaTween::Begin(RequirementsPendingIcon->Owner(), kCardFadeSeconds, isMet ? 0 : 1);
  toolkit::ColorTween::Begin(HaveCount->Owner(), kCardFadeSeconds,
                             isMet ? RequirementsMetLabelColor : RequirementsPendingLabelColor);
}

void RequirementsCard::RefreshAsBlank() {
  ShowBlank(true);
  // Set directly, without a fade, as the marks are left as they are. The next Refresh then sees a
  // changed state and fades to the right mark.
  m_state = State::Blank;
}

void RequirementsCard::ShowBlank(bool isBlank) {
  ActiveCard->Owner().SetActive(!isBlank);
  BlankCard->Owner().SetActive(isBlank);
}

void RequirementsCard::OnClick(engine::SceneObject*) {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<RequirementsCard>();
  if (m_state == State::Blank) return log.Info("Blank Card Clicked");
  log.Info("Non Blank Card Clicked. State: " + std::string(engine::EnumName(m_state)));
  if (OnClickCard) log.Info("OnClickCard != null");
  engine::NotifyAll("RequirementsCard.OnClickCard", OnClickCard, this);
}
