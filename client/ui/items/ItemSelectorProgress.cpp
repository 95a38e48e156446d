/*
 * Drives a progress header from a callback and offers to finish the work for premium currency.
 * InitProgress stores the callbacks and draws once; after that OnUpdate draws again in each frame,
 * so the callback's answers reach the bar without any event. A true result from the callback, or a
 * purchase, sets m_wantsWindowClose, which is exposed through WantsWindowClose and stays set until
 * the next InitProgress.
 */
#include "client/ui/items/ItemSelectorProgress.h"

#include "client/assets/BundleManager.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/store/GenericStoreCard.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"

REGISTER_CLASS(ItemSelectorProgress, engine::Component);

static constexpr float kColorLerpSeconds = 0.5f;

engine::SceneObject* ItemSelectorProgress::GetPrefab() {
  return BundleManager::Load("UI/StackablePopups/ItemSelectorProgress");
}

void ItemSelectorProgress::InitProgress(const OnProgress& onProgress, const Hux::Action<>& onBuyThrough,
                                        bool showBuyThrough, const engine::Value& data, toolkit::ProgressBar* bar) {
  m_onProgress = onProgress;
  m_onBuyThrough = onBuyThrough;
  m_showBuyThrough = showBuyThrough;
  m_data = data;
  ProgressBar = bar;
  m_spriteColor = {0, 1, 0, 1};
  progress = {};
  m_wantsWindowClose = false;
  Buy->SetActive(false);
  // Comes last because Draw calls the new callback with the new data and writes to the new bar.
  Draw(false);
}

void ItemSelectorProgress::Draw(bool isByPlayer) {
  if (!m_onProgress) return engine::log::Info("progress delegate null???");
  constexpr engine::Color kClear{0, 0, 0, 0};
  // Cleared before each call, so a callback that sets no color leaves the bar as it is instead of
  // repeating an earlier one.
  progress.Color = kClear;
  // Once the flag is set, the short circuit stops further callback calls and the last values stay
  // on display.
  m_wantsWindowClose = m_wantsWindowClose || m_onProgress(m_data, progress);
  if (m_wantsWindowClose) return;
  if (isByPlayer) m_lerp = kColorLerpSeconds;
  ProgressBar->SetValue(progress.Percent);
  // Compares the title before localization, so the lookup runs only when the title changes.
  if (m_shownTitle != progress.Title) {
    m_shownTitle = progress.Title;
    const bool isFinal = progress.Title.empty() || progress.IsTitleLocalized;
    Title->SetText(isFinal ? progress.Title : Hux::Localizer::GetString(progress.Title));
  }
  Value->SetText(progress.Value);
  if (progress.Color != kClear && progress.Color != m_spriteColor) {
    m_spriteColor = progress.Color;
    Sprite->SetColor(m_spriteColor);
  }
  DrawBuyPart();
}

void ItemSelectorProgress::DrawBuyPart() {
  const bool canBuy = m_showBuyThrough && progress.BuyCost != 0;
  Buy->SetActive(canBuy);
  if (!canBuy) return;
  if (engine::SetIfChanged(m_shownCost, progress.BuyCost)) BuyValue->SetText(std::to_string(m_shownCost));
  const bool isAffordable = LocalPlayerUtils::CanAffordHardCurrency(progress.BuyCost);
  BuyValue->SetColor(isAffordable ? engine::Color(1) : engine::Color{1, 0, 0, 1});
}

// Refreshes the header. After a flash, also fades the bar from white back to its color.
void ItemSelectorProgress::OnUpdate() {
  if (m_lerp > 0) {
    m_lerp = std::max(m_lerp - engine::time::FrameTime(), 0.0f);
    // Moves each channel toward 1 by the fraction of the flash that is left: with 0.25 of 0.5
    // seconds to go, a channel of 0 becomes 0.5.
    const auto whiten = [fraction = m_lerp / kColorLerpSeconds](float part) { return glm::mix(part, 1.0f, fraction); };
    const engine::Color& spriteColor = m_spriteColor;
    Sprite->SetColor({whiten(spriteColor.r), whiten(spriteColor.g), whiten(spriteColor.b), whiten(spriteColor.a)});
  }
  Draw(false);
}

// Checks the price last drawn. If it is too high, or there is no callback, the header stays open.
void ItemSelectorProgress::OnBuyThrough() {
  if (!LocalPlayerUtils::CanAffordHardCurrency(progress.BuyCost)) return GenericStoreCard::NotEnoughItems("hc");
  if (!m_onBuyThrough) return;
  AudioSpend::Play();
  m_onBuyThrough();
  m_wantsWindowClose = true;
}
