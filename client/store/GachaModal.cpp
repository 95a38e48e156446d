/*
 * Shows what the player has won as cards that fly out, from a chest if there is one, and are then
 * turned over. The Open functions pack their arguments into an InitInfo, which SetupWindow reads
 * to build the window. Rewards that are known go straight to Play; tokens are first exchanged for
 * their contents, and OnGachaComplete calls Play after the last one. Play sorts the rewards,
 * builds the cards and starts the routine Animate. The flag `skip` links input to that routine,
 * and m_accumulatedRewards collects the rewards over several rounds in the same window.
 */
#include "client/store/GachaModal.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <tuple>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/store/GachaItemReveal.h"
#include "client/store/OfferItemModalWindow.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(GachaUIConfig, engine::Asset);
REGISTER_CLASS(GachaModal, NoxModal);

using engine::SceneObject;
using Hux::Zentro::GachaManager;
using Hux::Zentro::GachaPickResult;
using toolkit::AlphaTween;

// ---- Opening

Hux::WindowInfoPtr GachaModal::Open(InitInfo info, const Hux::Action<>& onClose) {
  static int openCount = 0;
  const auto initInfo = std::make_shared<Hux::WindowInitInfo>();
  initInfo->sourceName = fmt::format("GachaModal.Open {}", ++openCount);  // unique, so that each chest gets a window
  initInfo->data = std::move(info);
  // Without an onClose the window gets a null callback, not a wrapper that would call an empty
  // action.
  const auto closed =
      onClose ? Hux::Action<Hux::WindowInfoPtr>([onClose](const Hux::WindowInfoPtr&) { onClose(); }) : nullptr;
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "GachaModal", initInfo, closed);
}

Hux::WindowInfoPtr GachaModal::Open(const Rewards& rewards, const std::string& titleText, const std::string& flavorText,
                                    const Hux::Action<>& onClose, BoxSize boxSize, const std::string& boxIconPath) {
  return Open({.rewardList = rewards,
               .boxSize = boxSize,
               .title = titleText,
               .subtitle = flavorText,
               .boxIconPath = boxIconPath,
               .tokens = {},
               .additionalDisplayItems = {}},
              onClose);
}

Hux::WindowInfoPtr GachaModal::Open(const Items& rewards, const std::string& titleText, const std::string& flavorText,
                                    const Hux::Action<>& onClose, BoxSize boxSize, const std::string& boxIconPath) {
  return Open(ClientRedeemerUtils::ToRedeemerObjects(rewards), titleText, flavorText, onClose, boxSize, boxIconPath);
}

Hux::WindowInfoPtr GachaModal::OpenTokens(const std::vector<std::string>& tokens, const std::string& titleText,
                                          const std::string& flavorText, const Hux::Action<>& onClose,
                                          const Quantities& additionalDisplayItems, BoxSize boxSize,
                                          const std::string& boxIconPath) {
  // The reward list stays empty, because SetupWindow opens the chests first when there are tokens.
  // The additional items join the rewards in OnGachaComplete.
  return Open({.rewardList = {},
               .boxSize = boxSize,
               .title = titleText,
               .subtitle = flavorText,
               .boxIconPath = boxIconPath,
               .tokens = tokens,
               .additionalDisplayItems = additionalDisplayItems},
              onClose);
}

Hux::WindowInfoPtr GachaModal::OpenFake() {
  InitInfo info;
  info.title = "ID_RECEIVED_REWARDS";
  info.subtitle = "Lucky You!";
  // Makes SetupWindow take the chest size and sample rewards from the debug values of the config.
  info.useFakeData = true;
  return Open(std::move(info), {});
}

// Returns sample shards for a preview, different ones at each call.
static GachaModal::Rewards SampleRewards(int count) {
  constexpr int kMaxQuantity = 100;
  // Lives on between calls, so that each call goes on where the last one stopped. With 5 kinds of
  // shards and a count of 3, the first call takes numbers 0, 1, 2 and the second 3, 4, 0.
  static std::size_t debugRewardIndex = 0;
  GachaModal::Rewards shards, sample;
  for (const auto& [id, item] : WorldRulesFacade::Instance().worldRules->Items) {
    const bool isShard = StyleGuide::IsUnitShard(&item) || StyleGuide::IsCommanderShard(&item);
    if (isShard) shards.push_back({"inv", std::string(id), engine::random::Range(1, kMaxQuantity)});
  }
  while (!shards.empty() && std::ssize(sample) < count) sample.push_back(shards[debugRewardIndex++ % shards.size()]);
  return sample;
}

// Throws for an unknown name, since AddBox builds the path of the prefab from the size.
GachaModal::BoxSize GachaModal::GetBoxSize(std::string_view name) {
  if (const auto size = engine::ParseEnum<BoxSize>(name)) return *size;
  throw std::invalid_argument("unknown chest size " + std::string(name));
}

// ---- Layout

void GachaModal::SetupWindow() {
  NoxModal::SetupWindow();
  m_initInfo = Window::InitData<InitInfo>();
  if (m_initInfo.useFakeData) {
    m_initInfo.boxSize = GetBoxSize(config->DebugBoxSize);
    m_initInfo.rewardList = SampleRewards(config->DebugItemCount);
  }
  RewardsTitle->SetText(m_initInfo.title);
  RewardsSubtitle->SetText(m_initInfo.subtitle);
  // Without a reveal there is no chest and `basket` stays null, which the methods below check
  // before they use it. The chest has to be added before PrepAnimState, which hides it.
  if (!SkipReveal()) AddBox();
  AddButtons();
  PrepAnimState();
  if (m_initInfo.tokens.empty()) {
    Play(m_initInfo.rewardList);
  } else {
    InitForTokens();
  }
}

void GachaModal::AddBox() {
  // The name ends in the size and, for one of the sides, "_Kovant", so a size needs a prefab for
  // either side.
  const std::string path = fmt::format("UI/SharedComponents/GachaUI/GachaBoxAnim{}{}",
                                       engine::EnumName(m_initInfo.boxSize), BySide("", "_Kovant"));
  SceneObject* box = Hux::Util::AddChild(&Owner(), BundleManager::Load(path));
  // Searches inactive objects too, so that the animator is found even if the prefab has it
  // switched off.
  basket = box->GetInChildren<engine::Animator>(engine::Inactive::Included);
  if (SceneObject* icon = basket->Owner().Find("Icon")) {
    icon->Get<Hux::UITextureRef>()->SetBaseTexturePath(m_initInfo.boxIconPath);
    // Without a path the icon is hidden, so that no empty picture shows on the chest.
    icon->SetActive(!m_initInfo.boxIconPath.empty());
  }
}

void GachaModal::AddButtons() {
  const auto addButton = [](toolkit::Widget& container, const char* text, CTAButton::StyleColor color,
                            const Hux::Action<>& onClick) {
    CTAButton* button = StyleGuide::AddCtaButton(container);
    button->SetMode(CTAButton::Mode::OneLine);
    button->SetState(text, {}, {}, CTAButton::Style::Active, color);
    button->SetOnClickCallback(onClick);
  };
  addButton(*SkipButtonContainer, "ID_SKIP", CTAButton::StyleColor::Secondary, {this, &GachaModal::OnSkipAnimation});
  addButton(*CollectButtonContainer, "ID_COLLECT", CTAButton::StyleColor::Primary, {this, &GachaModal::OnCollect});
}

// Creates the button at the first request, so a window that is never asked for it has none.
// Animate therefore checks for null.
CTAButton& GachaModal::GetBuyButton() {
  if (!buyAgainButton) {
    buyAgainButton = StyleGuide::AddCtaButton(*BuyAgainButtonContainer);
    buyAgainButton->SetMode(CTAButton::Mode::TwoLinesWithIcon);
  }
  return *buyAgainButton;
}

// Does not show the button itself: Animate does so at the end of a round. DeactivateBuyButton, in
// contrast, hides it immediately.
void GachaModal::ActivateBuyButton() {
  buyAgainButtonActive = true;
  HC->SetActive(true);
}

void GachaModal::DeactivateBuyButton() {
  buyAgainButtonActive = false;
  BuyAgainButtonContainer->Owner().SetActive(false);
}

// Has no effect until GetBuyButton has created the button.
void GachaModal::setBuyButtonEnabled(bool enabled) {
  if (buyAgainButton) buyAgainButton->SetButtonEnabled(enabled);
}

// ---- Opening chests with tokens

void GachaModal::InitForTokens() {
  auto* chests = Hux::Zentro::Hub::Find<GachaManager>();
  std::vector<Hux::Zentro::GachaBoxPtr> boxes;
  for (std::size_t i = 0; i < m_initInfo.tokens.size(); ++i) {
    const std::string& token = m_initInfo.tokens[i];
    // A token without a chest is logged and left out, so that the others are still opened.
    if (auto box = chests ? chests->GetBoxForToken(token) : nullptr) {
      boxes.push_back(std::move(box));
    } else {
      engine::log::Error(
          "gachaInitInfo.tokens[{}]: {} returns a null GachaBox. This may not be a valid gacha token. "
          "Check gacha config.",
          i, token);
    }
  }
  // Set before the first pick, as OnGachaComplete counts it down and may be called while the loop
  // below is still running. Tokens without a chest are not counted, because no callback will come
  // for them.
  m_expectedBoxes = boxes.size();
  // Leads to the error text in Play, which then closes the window.
  if (boxes.empty()) return Play({});
  for (const auto& box : boxes) {
    chests->PickFromBox(box.get(), "token", 1, {this, &GachaModal::OnGachaComplete});
  }
}

// Called for each chest. After the last one, shows what was in all of them, even if some could not be opened.
void GachaModal::OnGachaComplete(const std::string&, const GachaPickResult* result) {
  if (result) {
    const Rewards won = ClientRedeemerUtils::ToRedeemerObjects(result->Items);
    gachaTokenItems.insert(gachaTokenItems.end(), won.begin(), won.end());
  } else {
    engine::log::Error("OpenGachaCoroutine received null GachaPickResult");
  }
  // A failed chest counts as well, otherwise the window would wait forever. With 3 chests the
  // count goes to 2 and 1, which return here, and then to 0, which goes on to show everything.
  if (--m_expectedBoxes > 0) return;
  Rewards allRewards = RedeemerObject::Flatten(gachaTokenItems);
  for (const auto& [id, quantity] : m_initInfo.additionalDisplayItems) allRewards.push_back({"inv", id, quantity});
  Play(std::move(allRewards));
}

// ---- Rewards

// Returns a key that sorts currencies first and shards of commanders last; within a kind, the least rare first.
static auto SortKeyOf(const RedeemerObject& reward) {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(reward.data);
  // Currencies keep kind 0 and rarity -1 even if they have an item config, so they come first and
  // are ordered among themselves by quantity.
  const bool isCurrency = reward.data == "sc" || RedeemerUtil::IsResource(reward.data);
  int kind = 0;
  if (item && !isCurrency) {
    using enum Item::ItemType;
    // Later matches override earlier ones, so a shard ends up as 3 or 4 whatever its item type is.
    // For example, 10 unit shards of rarity 2 get the key (3, 2, 10), which follows a currency's
    // (0, -1, 500).
    if (item->type == RawMaterial) kind = 1;
    if (item->type == Consumable || item->type == Processed) kind = 2;
    if (StyleGuide::IsUnitShard(item)) kind = 3;
    if (StyleGuide::IsCommanderShard(item)) kind = 4;
  }
  const int rarity = item && !isCurrency ? static_cast<int>(item->rarity) : -1;
  return std::tuple(kind, rarity, reward.quantity);
}

// Plays another round in a window that is already open. The chest, the buttons and the accumulated
// rewards stay.
void GachaModal::InitAndPlay(const Items& overrideRewardList) {
  Play(ClientRedeemerUtils::ToRedeemerObjects(overrideRewardList));
}

void GachaModal::Play(Rewards rewards) {
  // The routine of the previous round goes through m_gachaItems by index, so it must end before
  // the cards are replaced.
  StopRoutine(animation);
  PrepAnimState();
  // Needed before BuildItemsFromRewards, which works out the positions of the cards from it.
  animConfig = ConfigFor(rewards.size());
  rewards = RedeemerObject::Flatten(rewards);
  std::ranges::stable_sort(rewards, {}, SortKeyOf);
  // Recorded before the filter below, so the list of collected rewards also has the types that get
  // no card.
  m_accumulatedRewards.insert(m_accumulatedRewards.end(), rewards.begin(), rewards.end());
  m_accumulatedRewards = RedeemerObject::Flatten(m_accumulatedRewards);
  std::erase_if(rewards, [](const RedeemerObject& reward) { return !RedeemerUtil::IsDisplayable(reward.type); });
  if (rewards.empty() && !m_initInfo.tokens.empty()) {  // no chest could be opened
    FloatingTextManager::SpawnTextUI("ID_ZENTRO_ERROR_UNKNOWN");
    // CloseWindow would close another chest that has opened above this one.
    return Hux::WindowManager::Instance()->Close(Info()->layer, Info()->name, Info()->initData->sourceName);
  }
  BuildItemsFromRewards(rewards);
  animation = Hux::Coroutines::Run(this, Animate());  // pauses while another window covers this one
}

// Returns the window to its state before the animation. SetupWindow calls it as well as Play, so
// that nothing shows too early while chests are still being opened.
void GachaModal::PrepAnimState() {
  skip = false;
  // Taps are blocked until Animate shows the skip button.
  InputBlocker->SetActive(true);
  if (basket) basket->Owner().SetActive(false);
  for (toolkit::Widget* widget : {static_cast<toolkit::Widget*>(RewardsTitle.Get()),
                                  static_cast<toolkit::Widget*>(RewardsSubtitle.Get()), Glow.Get()}) {
    // A duration of 0 makes the widget transparent at once.
    AlphaTween::Begin(widget->Owner(), 0, 0);
  }
  for (const auto& container : {BuyAgainButtonContainer, SkipButtonContainer, CollectButtonContainer}) {
    container->Owner().SetActive(false);
  }
  HC->SetActive(buyAgainButtonActive);
}

// Takes the first entry whose threshold is at least `count`, so the entries must be in ascending
// order and there must be at least one. With thresholds 1, 5 and 10, 3 rewards get the entry for 5
// and 12 get the last one. A count of 0 also gets the last.
const GachaUIAnimConfig& GachaModal::ConfigFor(std::size_t count) const {
  const auto& configs = SkipReveal() ? config->thresholdsNonGacha : config->thresholds;
  const auto fits = [count](const GachaUIAnimConfig& each) {
    return count > 0 && count <= static_cast<std::size_t>(each.Threshold);
  };
  const auto fittingConfig = std::ranges::find_if(configs, fits);
  return fittingConfig == configs.end() ? configs.back() : *fittingConfig;
}

void GachaModal::BuildItemsFromRewards(const Rewards& rewards) {
  m_gachaItems.clear();
  UIHelper::DestroyChildren(GachaItems);
  SceneObject* prefab = BundleManager::Load("UI/SharedComponents/GachaUI/GachaItemReveal");
  for (const RedeemerObject& reward : rewards) {
    SceneObject* item = Hux::Util::AddChild(GachaItems.Get(), prefab);
    m_gachaItems.push_back(item->Get<GachaItemReveal>());
    m_gachaItems.back()->LoadItem({reward.type, reward.data, reward.quantity});
    // Hidden until Fly sends the card on its way.
    item->SetActive(false);
  }
  // Scrolls only if there are more items than fit.
  const toolkit::Panel& panel = *ScrollView->GetPanel();
  // The last card is the lowest, so its position decides. With a visible height of 600 the lower
  // edge is at -300, and a last card at -320 turns scrolling on. This has to follow the loop
  // above, because EndPositionOf reads the number of cards. The check for empty keeps size() - 1
  // from wrapping around.
  const bool isLong = !rewards.empty() && EndPositionOf(rewards.size() - 1).y < -panel.FinalClipRegion().w / 2;
  if (isLong) {
    for (const auto& item : m_gachaItems) item->DisableGlare();
  }
  ScrollView->SetEnabled(isLong);
}

// Returns where the card with this index comes to rest. Rows are filled from the top, and each is centered.
engine::Vector3 GachaModal::EndPositionOf(std::size_t index) const {
  // Needs at least one card: if ItemsPerRow is 0 or less, all cards share one row and `count` is
  // the divisor below.
  const std::size_t count = m_gachaItems.size();
  const std::size_t perRow = animConfig.ItemsPerRow > 0 ? static_cast<std::size_t>(animConfig.ItemsPerRow) : count;
  const std::size_t row = index / perRow, column = index % perRow;
  // The last row may be shorter. With 7 cards, 5 to a row and a spacing of 100, row 1 holds 2
  // cards: index 5 comes to x = 100 * (0 + 0.5 - 1) = -50 and index 6 to 50.
  const float itemsInRow = static_cast<float>(std::min(count - row * perRow, perRow));
  const float spacing = animConfig.ItemScale * animConfig.ItemSpacing;
  return {spacing * (static_cast<float>(column) + 0.5f - itemsInRow / 2),
          animConfig.EndPosOffsetY - animConfig.ItemScale * animConfig.ItemSpacingY * static_cast<float>(row), 0};
}

// ---- Animation

engine::Routine GachaModal::Animate() {
  // With a chest, 0.8 seconds pass in all before the title appears, most of them for the entry
  // animation. Without one it is 0.35 seconds.
  if (basket) {
    co_await engine::Seconds(0.15f);
    basket->Owner().SetActive(true);
    basket->SetEnabled(true);
    basket->Play("Entry");
    co_await engine::Seconds(0.65f);
  } else {
    co_await engine::Seconds(0.35f);
  }
  AlphaTween::Begin(Glow->Owner(), 0.33f, 0.3f);
  AlphaTween::Begin(RewardsTitle->Owner(), 0.1f, 1);
  AlphaTween::Begin(RewardsSubtitle->Owner(), 0.1f, 1);
  // Input is released together with the skip button, because OnClickBackground would take a tap
  // without that button as collecting.
  InputBlocker->SetActive(false);
  SkipButtonContainer->Owner().SetActive(true);
  SkipButtonContainer->SetAlpha(0);
  AlphaTween::Begin(SkipButtonContainer->Owner(), 0.1f, 1);
  CollectedRewardsButton->SetActive(true);

  for (std::size_t index = 0; index < m_gachaItems.size(); ++index) {
    Fly(index);
    // `skip` is read anew for each card. A wait that has already begun runs to its end, and from
    // then on the remaining cards follow without pauses.
    if (!skip) co_await engine::Seconds(animConfig.ItemMoveDelay);
  }
  if (!skip) co_await engine::Seconds(animConfig.ItemRevealStartDelay);
  // Without a reveal this loop does not run, since Fly has already shown the faces.
  for (std::size_t index = 0; !SkipReveal() && index < m_gachaItems.size(); ++index) {
    Reveal(index);
    if (!skip) co_await engine::Seconds(animConfig.ItemRevealDelay);
  }
  SkipButtonContainer->Owner().SetActive(false);
  co_await engine::Seconds(0.5f);
  if (basket) basket->SetEnabled(false);
  // The button may exist from an earlier round and have been deactivated since, so both are
  // checked.
  const bool isSoldAgain = buyAgainButton && buyAgainButtonActive;
  BuyAgainButtonContainer->Owner().SetActive(isSoldAgain);
  CollectButtonContainer->Owner().SetActive(true);
  // Centered if it is the only button, otherwise opposite the other one.
  const float buttonX = isSoldAgain ? -BuyAgainButtonContainer->Owner().LocalPosition().x : 0;
  // With the buy button at x = 150, this one goes to -150. Set in each round, as the buy button
  // can come or go between rounds.
  CollectButtonContainer->Owner().SetLocalPosition({buttonX, 0, 0});
}

void GachaModal::Fly(std::size_t index) {
  GachaItemReveal& item = *m_gachaItems[index];
  // After a skip the card appears at its place in full size, with no flight.
  const float seconds = skip ? 0 : animConfig.ItemMoveDur;
  item.Owner().SetActive(true);
  item.Owner().SetLocalPosition(ItemStartPos->LocalPosition());
  item.Owner().SetLocalScale(engine::Vector3(0));
  // From a chest the card flies with its back up and waits for Reveal. Otherwise the face shows
  // from the start, and the label follows when the flight is over.
  if (basket) {
    item.AnimateIntro();
  } else {
    item.InstantReveal(seconds);
  }
  toolkit::ScaleTween::Begin(item.Owner(), seconds, engine::Vector3(animConfig.ItemScale));
  toolkit::PositionTween::Begin(item.Owner(), seconds, EndPositionOf(index))->curve = animConfig.ItemMotionCurve;
}

void GachaModal::Reveal(std::size_t index) {
  GachaItemReveal& item = *m_gachaItems[index];
  item.AnimateReveal(animConfig.ItemRevealStartScaleMult);
  // One effect serves all the cards and is moved to each in turn. World positions are used, so it
  // does not need the same parent as the cards.
  Burst->Owner().SetPosition(item.Owner().Position());
  Burst->Play();
}

// ---- Input

void GachaModal::OnClickBackground(SceneObject*) {
  // An active skip button means that cards are still on their way. The first tap skips and hides
  // the button, so the next one collects.
  if (SkipButtonContainer->Owner().IsActive()) return OnSkipAnimation();
  OnCollect();
}

void GachaModal::OnSkipAnimation() {
  // Ignores repeated calls, which would play the click again.
  if (skip) return;
  // Does not stop the routine. Animate reads the flag, runs through its remaining steps without
  // the pauses between cards, and still brings up the final buttons.
  skip = true;
  SkipButtonContainer->Owner().SetActive(false);
  AudioClick::Play();
}

void GachaModal::OnCollect() {
  // The tutorial can keep the window open. This also holds for taps on the background, which end
  // up here.
  if (!NUEUtils::CanCollectGacha()) return;
  AudioCollect::Play();
  // The list that OnShowCollected opens may still lie above this window, so it is closed first.
  Hux::WindowManager::Instance()->Close(QueltWindowLayer::Modal(), "OfferItemModalWindow");
  CloseWindow();
}

void GachaModal::OnShowCollected() {
  // Shows the rewards of every round played in this window so far, not just those of the current
  // one.
  OfferItemModalWindow::Open("ID_COLLECTED_REWARDS", m_accumulatedRewards, /*useFinder=*/true,
                             "ID_TAP_THUMBNAILS_FOR_DETAILS");
}
