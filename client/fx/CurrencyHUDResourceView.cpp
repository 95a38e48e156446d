/*
 * Shows one currency of the HUD as a card and brings its amount up to date. ComponentWillUpdate
 * compares the player's amount with lastValue; for currencies that count, it starts the delay in
 * delayFeedback, and Render leaves the label alone meanwhile. OnFrame runs the delay down and then
 * calls CountToAmount, which animates from the shown amount to the current one and may sparkle.
 * Dispatched actions can change the delay, set the shown amount or ask for a sparkle. Currencies
 * that don't count are polled in OnSecond and written directly by Render.
 */
#include "client/fx/CurrencyHUDResourceView.h"

#include <array>

#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

using ReactiveViewLayer::Dispatcher;

static constexpr float kCountSeconds = 0.5f, kDefaultDelaySeconds = 0.5f;

const CurrencyDisplayInfo& CurrencyDisplayInfo::Of(HUDCurrencyType type) {
  using Player = LocalPlayerUtils;
  static constexpr bool kPlus = true, kCounts = true, kSparkles = true;
  // Indexed by the numeric value of HUDCurrencyType, so the rows must stay in the order of that
  // enum. A value of 10 or higher makes at() throw std::out_of_range.
  static constexpr std::array<CurrencyDisplayInfo, 10> infos = {{
      {"hc", kPlus, false, false, &Player::hc},
      {"sc", false, kCounts, kSparkles, &Player::sc},
      {"ac", false, false, false, &Player::ac},
      {"pvp", false, false, false, &Player::pvp},
      {"cpvp", false, false, false, &Player::cpvp},
      {"rally", false, false, false, &Player::rally},
      {"camp", false, kCounts, false, &Player::camp},
      {"pve", kPlus, false, false, &Player::pve},
      {"aveap", kPlus, false, false, &Player::aveAP},
      {"avec", false, false, false, &AllianceUtils::GetLocalAllianceAVECurrency},
  }};
  return infos.at(static_cast<std::size_t>(type));
}

// ---- Rendering

static std::string AmountText(std::int64_t amount) {
  // The number is limited to 32 bits first: 3,000,000,000 is shown as 2,147,483,647 would be.
  return StyleGuide::FormatInt(engine::Saturate<std::int32_t>(static_cast<double>(amount)), /*abbreviate=*/true);
}

static std::string SpriteOf(std::string_view goodId) {
  const auto& goods = RulesFacade::Instance().rulesIndexer->displayableGoods;
  const auto good = engine::FindByKey(goods, goodId);
  return good ? "currency_" + good->SkinnedSpriteName(LocalPlayerUtils::Faction()) : "";
}

ReactiveViewLayer::ElementPtr CurrencyHUDResourceView::Render() {
  auto root = GetComponentRoot();
  auto card = root->Add(Prefab("ResourceCard", "UI/SharedComponents/UI01/ResourceCard",
                               GOP().SetOnClick(this, &CurrencyHUDResourceView::OnTap), Flags::PooledUI));
  auto text = GOP();
  // While a count is pending or running, the label belongs to labelAnimator. Writing the text here
  // would show the new amount before the count gets there.
  if (!IsCounting()) text.SetLabelText(AmountText(Info().GetValue()));
  card->Add(Bind("Label", text));
  card->Add(Bind("Icon", GOP().SetSpriteName(SpriteOf(Info().displayableGoodId))));
  card->Add(Bind("Plus", GOP().SetIsRendering(Info().showsPlus)));
  return root;
}

void CurrencyHUDResourceView::OnLabel(toolkit::Label* newLabel) {
  engine::Destroy(labelAnimator);  // its label may be reused for another card
  labelAnimator = newLabel && Info().animatesValue ? newLabel->Owner().Add<ValueLabelAnimator>() : nullptr;
  if (!labelAnimator) return;
  labelAnimator->SetCurrent(Info().GetValue(), ValueLabelAnimator::Format::Integer);
}

void CurrencyHUDResourceView::OnTap() {
  AudioClick::Play();
  Dispatcher::Dispatch(HUDCurrencyTapped{props->currencyType, Info().displayableGoodId});
}

// ---- Changes of the amount

void CurrencyHUDResourceView::ComponentDidMount() {
  // Without this, the first ComponentWillUpdate would take the whole amount for a rise from 0 and
  // count to it.
  lastValue = Info().GetValue();
  Listen(NoxTimeManager::Instance().OnUpdate, &CurrencyHUDResourceView::OnFrame);
  Listen(NoxTimeManager::Instance().OnHuxTick, &CurrencyHUDResourceView::OnSecond);
  Dispatcher::RegisterHandler(this, &CurrencyHUDResourceView::OnAnimationDelay);
  Dispatcher::RegisterHandler(this, &CurrencyHUDResourceView::OnValue);
  Dispatcher::RegisterHandler(this, &CurrencyHUDResourceView::OnSparkle);
}

void CurrencyHUDResourceView::ComponentWillUnmount() {
  Dispatcher::UnregisterHandler(this, &CurrencyHUDResourceView::OnAnimationDelay);
  Dispatcher::UnregisterHandler(this, &CurrencyHUDResourceView::OnValue);
  Dispatcher::UnregisterHandler(this, &CurrencyHUDResourceView::OnSparkle);
}

void CurrencyHUDResourceView::ComponentWillUpdate(const Properties&) {
  const std::int64_t amount = Info().GetValue();
  if (amount == lastValue) return;
  const bool hasRisen = amount > lastValue;
  lastValue = amount;
  if (!Info().animatesValue) return;
  // An amount that changes again during the delay overwrites this and restarts the delay: 900 to
  // 1500 to 1000 ends without a sparkle, because the last step went down.
  needBlast = Info().blastValue && hasRisen;
  const float delay = std::exchange(nextDelayFeedback, 0);
  delayFeedback = delay > 0 ? delay : kDefaultDelaySeconds;
}

void CurrencyHUDResourceView::OnFrame() {
  // ComponentDidUpdate clears the flag, so the position is registered again after an update, when
  // the card may have moved.
  if (resourceCard && !isAnchorRegistered) {
    isAnchorRegistered = true;
    RegisterDooberAnchor();
  }
  if (delayFeedback <= 0) return;
  delayFeedback -= engine::time::FrameTime();
  if (delayFeedback <= 0) CountToAmount();
}

void CurrencyHUDResourceView::OnSecond() {
  if (!Info().animatesValue && Info().GetValue() != lastValue) MarkDirty();
}

void CurrencyHUDResourceView::RegisterDooberAnchor() const {
  DooberManager::DooberAnchors.RegisterDooberAnchor(Info().displayableGoodId, resourceCard->Owner().Position());
}

void CurrencyHUDResourceView::CountToAmount() {
  constexpr float kPulseScale = 1.5f;
  if (!labelAnimator || !resourceCard) return;
  const std::int64_t amount = Info().GetValue();
  needBlast = needBlast || (Info().blastValue && amount > lastValue);  // SetHUDCurrencyValue may have lowered lastValue
  lastValue = amount;
  // An interrupted count may stand at a fraction, such as 1043.7. The new one then starts from
  // 1043, and the sound below depends on whether the amount is above that number.
  const double shownAmount = std::trunc(labelAnimator->GetCurrent());
  labelAnimator->Animate(shownAmount, amount, kCountSeconds, 0, ValueLabelAnimator::Format::IntegerAbbreviate);
  engine::SceneObject& card = resourceCard->Owner();
  card.SetLocalScale(engine::Vector3(kPulseScale));
  toolkit::ScaleTween::Begin(card, kCountSeconds, engine::Vector3(1))->method = toolkit::Tween::Method::BounceIn;
  WylGameplay::AudioManager::Play(amount > shownAmount ? "ui_softcurrency_hit" : "ui_token_hit");
  if (std::exchange(needBlast, false)) Sparkle();
}

// ---- Messages from effects that send currency to the HUD

void CurrencyHUDResourceView::OnAnimationDelay(const SetHUDCurrencyAnimationDelay& action) {
  if (!Hux::Flag::IsSet(action.flags, FlagOf(props->currencyType))) return;
  if (action.force) nextDelayFeedback = 0;
  // With force, the delay takes effect at once and starts a countdown even if none is running.
  // Without it, a running countdown is replaced; otherwise the delay waits in nextDelayFeedback
  // for the next change.
  float& delay = action.force || delayFeedback > 0 ? delayFeedback : nextDelayFeedback;
  delay = action.delay;
}

void CurrencyHUDResourceView::OnValue(const SetHUDCurrencyValue& action) {
  if (!labelAnimator) return;
  // Becomes the old amount for the next comparison: if this sets 900 while the player has 1500,
  // the next count runs from 900 and, for "sc", sparkles.
  lastValue = action.value;
  labelAnimator->SetCurrent(action.value, ValueLabelAnimator::Format::Integer);
}

void CurrencyHUDResourceView::OnSparkle(const SparkleHUDCurrencyIcons& action) {
  if (resourceCard && Hux::Flag::IsSet(action.flags, FlagOf(props->currencyType))) Sparkle();
}

void CurrencyHUDResourceView::Sparkle() {
  VFXUI_SparkleBlast::Play(resourceCard->Owner(), "UI/SharedComponents/VFXUI_SparkleBlast2");
  WylGameplay::AudioManager::Play("ui_softcurrency_hit");
}
