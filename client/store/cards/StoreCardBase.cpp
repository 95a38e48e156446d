/*
 * Drives the widgets of a store card: creates it for a style, passes taps on to its owner's
 * callbacks, and fills in the button, texts, rewards and picture. CreateCardPrefabInstance runs
 * Initialize, which has to come before the setters because it adds the button, remembers the
 * default texture and hides the optional parts. Styles may lack some widgets, so the setters skip
 * what isn't there. Loading a picture begins with ClearBackground, which puts the default texture
 * back.
 */
#include "client/store/cards/StoreCardBase.h"

#include <algorithm>
#include <array>

#include "client/army/commanders/KeyArtManager.h"
#include "client/army/commanders/KeyArtTexture.h"
#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"

using Hux::Zentro::RedeemerItem;

REGISTER_CLASS(StoreCardBase, engine::Component);

static WylCommon::WylLogger& StoreCardLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<StoreCardBase>();
  return log;
}

// ---- Creation

StoreCardBase* StoreCardBase::CreateCardPrefabInstance(Style style, engine::SceneObject& container) {
  // The name of the style becomes part of the asset address: Style::Large loads
  // "UI/SharedComponents/StoreCardLarge". Renaming a style therefore means renaming its prefab.
  const std::string_view name = engine::EnumName(style);
  if (name.empty()) {
    StoreCardLog().Error("CreateCard: Unrecognized style: {0}", static_cast<int>(style));
    return nullptr;
  }
  const std::string address = "UI/SharedComponents/StoreCard" + std::string(name);
  auto* card = Hux::Util::AddChild(&container, BundleManager::Load(address))->Get<StoreCardBase>();
  card->Initialize();
  return card;
}

std::optional<StoreCardBase::Style> StoreCardBase::GetStyle(std::string_view name) {
  const auto style = engine::ParseEnum<Style>(name);
  // An empty name counts as "not given" and isn't logged. The result is empty in both cases, so
  // the caller has to choose a style.
  if (!style && !name.empty()) StoreCardLog().Error("Unknown style of a card: {0}", name);
  return style;
}

StoreCardBase::Size StoreCardBase::GetDimensions(Style style) {
  switch (style) {
    // With a gap of 16 the cards line up: 204 + 16 + 204 = 424, so two small cards are as wide as
    // a medium one, and 424 + 16 + 314 = 754 makes a medium and a tall card as wide as a large
    // one.
    case Style::Large: return {754, 424};
    case Style::Medium: return {424, 424};
    case Style::Wide: return {424, 204};
    case Style::Small: return {204, 204};
    case Style::Tall: return {314, 424};
  }
  return {};
}

void StoreCardBase::Initialize() {
  // Must be read before a picture is loaded, because ClearBackground goes back to this texture.
  m_defaultTexture = m_keyart ? m_keyart->MainTexture() : nullptr;
  toolkit::Listener::Get(Owner()).onClick += {this, &StoreCardBase::OnTapCard};
  if (m_ctaButtonContainer) AddCta();
  for (toolkit::Widget* part :
       std::initializer_list<toolkit::Widget*>{m_title.Get(), m_subtitle.Get(), m_desciption.Get(), m_timer.Get(),
                                               m_purchasesLeft.Get(), m_discountContainer.Get()}) {
    // Parts stay hidden until their setter gets a text, so a card never shows the placeholder of a
    // part it doesn't use.
    if (part) part->Owner().SetActive(false);
  }
  if (m_tokenAligner) m_tokenAligner->Owner().SetActive(false);
}

void StoreCardBase::AddCta() {
  if (auto* marker = m_ctaButtonContainer->Owner().Find("Sprite")) marker->SetActive(false);
  m_ctaButton = StyleGuide::AddCtaButton(*m_ctaButtonContainer);
  m_ctaButton->SetMode(CTAButton::Mode::OneLineWithIcon);
  m_ctaButton->SetDisableAudio(true);  // a purchase has its own sound
  // The button calls OnClickCta and not the owner's callback, so that callback can change at any
  // time without touching the button.
  m_ctaButton->SetOnClickCallback({this, &StoreCardBase::OnClickCta});
}

// ---- Taps

void StoreCardBase::OnClickCta() {
  if (onClickCTA) onClickCTA();
}
void StoreCardBase::OnClickCard() {
  // A card without a callback stays silent when tapped.
  if (!onClickCardBG) return;
  AudioClick::Play();
  onClickCardBG();
}

void StoreCardBase::SetCTAClickCallback(const Hux::Action<>& callback) {
  onClickCTA = callback;
  if (!m_ctaButton) return;
  // A button that does nothing shows no badge. The delegate is asked at this moment, so it has to
  // be set before the callback for the badge to appear.
  if (!callback) {
    m_ctaButton->EnableNotificationBadge(false);
  } else if (EnableNotificationBadgeDelegate) {
    m_ctaButton->EnableNotificationBadge(EnableNotificationBadgeDelegate());
  }
}

// ---- The button

void StoreCardBase::RemoveCtaButtonCallback() {
  // Disconnects the button but keeps `onClickCTA`, so ResetCtaCallback can restore it without the
  // owner's help.
  if (m_ctaButton) m_ctaButton->SetOnClickCallback({});
}
void StoreCardBase::ResetCtaCallback() {
  if (m_ctaButton) m_ctaButton->SetOnClickCallback({this, &StoreCardBase::OnClickCta});
}

void StoreCardBase::HideCtaButton() {
  if (m_ctaButton) m_ctaButton->Owner().SetActive(false);
}
void StoreCardBase::ShowCtaButton() {
  if (m_ctaButton) m_ctaButton->Owner().SetActive(true);
}

void StoreCardBase::SetCtaButtonNoCost(std::string_view label) {
  if (!m_ctaButton) return;
  m_ctaButton->SetMode(CTAButton::Mode::OneLine);
  m_ctaButton->SetState(label);
}

void StoreCardBase::SetCost(std::string_view iconPath, std::string_view cost, bool canApplySpend) {
  if (!m_ctaButton) return;
  // Set on each call, because SetCtaButtonNoCost may have switched the button to the mode without
  // an icon.
  m_ctaButton->SetMode(CTAButton::Mode::OneLineWithIcon);
  m_ctaButton->SetStateForPurchase(cost, {}, iconPath, /*canBuyThrough=*/true, canApplySpend);
}

void StoreCardBase::SetCost(std::string_view iconPath, std::string_view slashedCost, std::string_view saleCost,
                            bool canApplySpend) {
  if (!m_ctaButton) return;
  m_ctaButton->SetMode(CTAButton::Mode::OneLineWithIcon);
  // An empty old price must not be formatted, or the button would get the markup of a slashed text
  // around nothing.
  m_ctaButton->SetStateForPurchase(saleCost, {}, iconPath, /*canBuyThrough=*/true, canApplySpend,
                                   /*showAsDisabled=*/false,
                                   slashedCost.empty() ? "" : StyleGuide::FormatSlashed(slashedCost));
}

void StoreCardBase::SetCostString(std::string_view slashedCost, std::string_view saleCost) {
  // The prices are finished texts that name no good, so there is no icon to find and nothing to
  // compare with the player's goods; the price counts as affordable.
  SetCost({}, slashedCost, saleCost, /*canApplySpend=*/true);
}

std::string StoreCardBase::IconOf(std::string_view goodId) {
  return RulesFacade::Instance().GetDisplayableGoodById(goodId, {})->IconPath(LocalPlayerUtils::Faction());
}

void StoreCardBase::SetCost(const RedeemerObject& item) {
  // Whether the player can afford it is worked out once, here. Callers have to set the cost again
  // when the player's goods change.
  SetCost(IconOf(item.data), StyleGuide::FormatInt(engine::Saturate<std::int32_t>(item.quantity)),
          LocalPlayerUtils::CanAffordCost(item));
}
void StoreCardBase::SetCost(const RedeemerItem& item) { SetCost(ClientRedeemerUtils::ToRedeemerObject(item)); }

void StoreCardBase::SetCost(const RedeemerItem& slashedCost, const RedeemerItem& saleCost) {
  // One icon serves both prices, so they have to be in the same good. Only the sale price decides
  // whether the player can pay: with 500 slashed to 300, having 400 is enough.
  SetCost(IconOf(slashedCost.Data), StyleGuide::FormatInt(slashedCost.Quantity),
          StyleGuide::FormatInt(saleCost.Quantity),
          LocalPlayerUtils::CanAffordCost(ClientRedeemerUtils::ToRedeemerObject(saleCost)));
}

// ---- Texts

static void ShowText(toolkit::Label* label, std::string_view text) {
  if (!label) return;
  label->Owner().SetActive(true);
  label->SetText(text);
}

void StoreCardBase::SetTitle(std::string_view title) {
  // An empty title leaves the previous text in place and does not hide the label.
  if (!title.empty()) ShowText(m_title.Get(), title);
}
void StoreCardBase::SetSubtitle(std::string_view subtitle) {
  if (!subtitle.empty()) ShowText(m_subtitle.Get(), subtitle);
}
void StoreCardBase::SetSubtitle(std::string_view subtitle, const engine::Color& color) {
  SetSubtitle(subtitle);
  if (m_subtitle) m_subtitle->SetColor(color);
}
void StoreCardBase::SetDescription(std::string_view description) {
  if (!description.empty()) ShowText(m_desciption.Get(), description);
}

void StoreCardBase::SetTimer(std::string_view timerText) {
  if (!m_timer) return;
  // Unlike the title, an empty timer does replace the old text, and the clock next to it
  // disappears as well.
  ShowText(m_timer.Get(), timerText);
  if (auto* clock = m_timer->Owner().Find("Icon")) clock->SetActive(!timerText.empty());
}
void StoreCardBase::SetPurchasesLeft(std::string_view msg) { ShowText(m_purchasesLeft.Get(), msg); }

void StoreCardBase::SetDiscount(std::string_view percent) {
  if (!m_discountContainer) return;
  m_discountContainer->Owner().SetActive(!percent.empty());
  m_discountLabel->SetText(Hux::Localizer::Substitute("ID_PERCENT_OFF", "percent", percent));
}

// ---- Rewards

void StoreCardBase::ShowInTokenRow(std::string_view iconPath, std::string_view text) {
  // This check stands for the icon and the label too: a card with the row must have both.
  if (!m_tokenAligner) return;
  m_tokenAligner->Owner().SetActive(true);
  m_tokenIcon->Owner().SetActive(!iconPath.empty());
  m_tokenIcon->SetBaseTexturePath(std::string(iconPath));
  m_tokenLabel->SetText(text);
}

void StoreCardBase::SetProgress(std::int32_t have, std::int32_t need, std::string_view iconPath) {
  // Nothing to collect means no row, so a need of 0 also hides what SetReward put there. Both
  // share the row, and the last call wins.
  if (need < 1) {
    if (m_tokenAligner) m_tokenAligner->Owner().SetActive(false);
    return;
  }
  ShowInTokenRow(iconPath, StyleGuide::FormatProgressString(have, need, /*abbreviate=*/true));
}

void StoreCardBase::SetReward(const std::string& itemId, std::int32_t count) {
  ShowInTokenRow(IconOf(itemId), std::to_string(count));
}

void StoreCardBase::SetRewards(const Rewards& rewards) {
  if (rewards.empty() || !CanShowFixedRewards()) return;
  // Emptying the list while destroying the views makes a repeated call replace the rewards instead
  // of stacking them.
  for (const auto& view : std::exchange(m_rewardViews, {})) Hux::Util::Destroy(view);
  // The set at index i is the layout for i + 1 rewards, so the order of this array matters.
  const Slots* const slotSets[] = {&One, &Twos, &Threes, &Fours, &Fives, &Sixes};
  // Counting works as a limit only if a card fills its layouts from One upwards without a gap, and
  // at least One.
  const auto maxSlots =
      static_cast<std::size_t>(std::ranges::count_if(slotSets, [](const Slots* slots) { return !slots->empty(); }));
  // Picks the layout for the number of rewards, or the largest there is. With 8 rewards and Sixes
  // as the largest, 6 slots are used: 5 show rewards and the last says that 3 more follow. With 3
  // rewards, Threes shows them all.
  const Slots& slots = *slotSets[std::min(rewards.size(), maxSlots) - 1];
  const bool isOverflowing = rewards.size() > slots.size();
  // A layout must not have more slots than its name says, since the loop below reads one reward
  // for each slot it fills.
  const std::size_t shownCount = isOverflowing ? slots.size() - 1 : slots.size();
  for (std::size_t i = 0; i < shownCount; ++i) MakeReward(*slots[i], rewards[i]);
  if (!isOverflowing) return;
  auto* overflowItem =
      Hux::Util::AddChild(&slots.back()->Owner(), BundleManager::Load("UI/SharedComponents/CostItemOverflow"));
  overflowItem->Get<CostItemOverflow>()->Initialize(static_cast<int>(rewards.size() - shownCount));
  // The overflow item is listed as well, so that the next call removes it along with the rewards.
  m_rewardViews.push_back(overflowItem);
}

void StoreCardBase::MakeReward(toolkit::Widget& container, const RedeemerItem& redeemer) {
  CostButton::InitData data(
      DisplayableGoodObject{RulesFacade::Instance().GetDisplayableGoodById(redeemer.Data, {}), redeemer.Quantity},
      CostButton::LabelStyle::Reward);
  data.useFinderInRedeemerCollections = false;
  m_rewardViews.push_back(&CostItemFactory::AddCostItem(container.Owner(), std::move(data))->Owner());
}

// ---- Picture

void StoreCardBase::SetBackgroundS3(const std::string& path) {
  if (!m_keyart) return;  // a small card shows its good instead
  // Tags are tried before addresses. A path that is neither is logged, and the current picture
  // stays.
  if (KeyArtManager::Instance().IsValidTag(path)) return SetBackgroundByKeyArt(path);
  if (engine::ContainsText(path, "://")) return SetBackgroundURL(path);
  StoreCardLog().Error("Path: {0} is not a valid URL or KeyArt tag. Try importing keyart metadata?", path);
}

void StoreCardBase::SetBackgroundByKeyArt(const std::string& backgroundTag) {
  if (!m_keyart) return;
  ClearBackground();
  // Loading may finish after the card is gone: the error is still logged, but the card is touched
  // only if it exists.
  KeyArtTexture::Show(*m_keyart, backgroundTag, [card = Ref<StoreCardBase>(this), backgroundTag](bool isLoaded) {
    if (!isLoaded) StoreCardLog().Error("Failed to load store card image backgroundTag={0}", backgroundTag);
    if (card) card->OnKeyArt(isLoaded);
  });
}

void StoreCardBase::SetBackgroundURL(const std::string& bgPath, const std::string& url) {
  if (!m_keyart || url.empty()) return;
  ClearBackground();
  KeyArtTexture::ShowFromWeb(*m_keyart, bgPath, url, {this, &StoreCardBase::OnKeyArt});
}

void StoreCardBase::SetBackground(const std::string& imgPath) {
  auto* pool = Hux::TexturePoolManager::Instance();
  if (!m_keyart || !pool) return;
  ClearBackground();
  // Comes after ClearBackground, which resets this reference, and before LoadTexture, whose
  // callback compares the name.
  m_pooledTexture = Hux::TextureReference(imgPath);
  pool->LoadTexture(imgPath, this, [this, imgPath](engine::Texture* texture) {
    // A texture that arrives late is dropped: if B is requested while A is loading, A no longer
    // matches the name and can't replace B.
    if (texture && m_pooledTexture.Name() == imgPath) m_keyart->SetMainTexture(texture);
  });
}

void StoreCardBase::OnKeyArt(bool isLoaded) {
  // Without a DefaultKeyArt, a failed load leaves the texture that ClearBackground restored.
  if (!isLoaded && DefaultKeyArt) m_keyart->SetMainTexture(DefaultKeyArt);
}

void StoreCardBase::ClearBackground() {
  if (!m_keyart) return;
  KeyArtTexture::Clear(*m_keyart);
  m_keyart->SetMainTexture(m_defaultTexture);
  // Dropping the reference also keeps a pooled texture that is still loading from appearing on the
  // cleared card.
  m_pooledTexture = {};
}
