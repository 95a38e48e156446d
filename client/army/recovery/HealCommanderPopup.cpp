/*
 * Runs the popup that heals one commander at once in exchange for items, with a card for each
 * healing option. Open hands over the commander and a callback, and Initialize reads the health
 * and scales the option amounts to it. A tap on a card goes through UseOption to Heal, by way of
 * the deficit popup if items are short. Once the command is accepted, AnimateHealAndClose sets
 * m_healingActivated, which blocks further taps and later makes TeardownWindow report the healing.
 */
#include "client/army/recovery/HealCommanderPopup.h"

#include <cmath>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/fx/UIVFX_GlowmoteCelebration.h"
#include "client/fx/VFXManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/goods/RedeemerManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "engine/render/ParticleSystem.h"
#include "toolkit/input/Touch.h"

REGISTER_CLASS(HealItemWidget, engine::Component);
REGISTER_CLASS(HealCommanderPopup, NoxPopup);

using Hux::Localizer;
using WylGameplay::AudioManager;

// ---- A card

void HealItemWidget::Initialize(std::int32_t index) {
  // Has to come first, because GetStencilRef derives its value from cardIndex: card 0 gets 1 and
  // card 2 gets 3, so cards never share a value.
  cardIndex = index;
  // The card writes to its own copy of the material; with a shared one, the last card's stencil
  // value would apply to the others too.
  auto mask = engine::MakeAsset<engine::Material>(*StencilMask->GetMaterial());
  mask->SetInt("_StencilReference", GetStencilRef());
  StencilMask->SetMaterial(mask);
  ctaButton = StyleGuide::AddCtaButton(*HealButtonContainer);
  ctaButton->SetMode(CTAButton::Mode::OneLine);
  ctaButton->Owner().SetName("HealButton");
  ctaButton->SetStateForPurchase(Localizer::GetString("ID_HEAL"), {}, {}, /*canBuyThrough=*/true,
                                 /*enoughCurrency=*/false);
  ctaButton->SetOnClickCallback({this, &HealItemWidget::OnHeal});
  WYL::NoxInventoryListener::OnInventoryChange += {this, &HealItemWidget::OnInventoryChange};
}

// The inventory event is static and outlives the card, so a handler left behind would be called on
// a destroyed object. The pair must match the one added in Initialize.
void HealItemWidget::OnDestroy() {
  WYL::NoxInventoryListener::OnInventoryChange -= {this, &HealItemWidget::OnInventoryChange};
}

// onGoTo must be assigned before this call, since its present value is what the hint overlay
// receives as its swipe handler.
void HealItemWidget::Set(const std::string& id, std::int32_t amount) {
  itemId = id;
  amountNeeded = amount;
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(id);
  if (!item) return;
  UpdateLabel();
  Hux::UIUtils::SetLabelContents(&Owner(), "NameLabel", item->FlavorName());
  IconTexture->SetBaseTexturePath(item->IconPath(LocalPlayerUtils::Faction()));
  ItemHintOverlay::Add(*IconTexture, *item, amount).OnSwipe = onGoTo;
}

// The count is read afresh in UpdateLabel, so the changed amount passed here is not needed.
void HealItemWidget::OnInventoryChange(std::string_view item, std::int32_t) {
  if (item == itemId) UpdateLabel();
}

void HealItemWidget::UpdateLabel() {
  const std::int32_t have = LocalItemUtils::GetItemCount(itemId);
  const bool isEnough = have >= amountNeeded;
  // With 3 owned and 5 needed, the coloured text is used with red, 3 and 5; owning exactly 5
  // already counts as enough.
  Label->SetText(Localizer::Substitute(isEnough ? "ID_BASIC_RATIO" : "ID_COLORED_RATIO",
                                       {{"color", StyleGuide::ColorToHex(StyleGuide::red())},
                                        {"number1", std::to_string(have)},
                                        {"number2", std::to_string(amountNeeded)}}));
}

void HealItemWidget::AddTapVFX() {
  const auto& touch = toolkit::CurrentTouch();
  // Without a current touch, as when code triggers the button, the effect plays wherever TapVfx
  // already is.
  if (touch && TapVfx->Parent()) TapVfx->SetLocalPosition({touch->PositionIn(*TapVfx->Parent()), 0});
  const engine::Ref<engine::SceneObject> effect = VFXManager::CreateFX(
      "ui_buildMenuCTAVFX", TapVfx->Position(), engine::kNoRotation, engine::Vector3(1), {}, /*max=*/1000);
  if (auto* wave = Hux::Util::FindComponentUnder<engine::ParticleSystem>(effect, "shockWave")) {
    // Must be the same value that Initialize wrote to this card's mask, or the wave would be
    // clipped against the wrong card.
    wave->OwnMaterial()->SetInt("_StencilReference", GetStencilRef());
  }
}

// ---- Opening and closing

Hux::WindowInfoPtr HealCommanderPopup::Open(std::string_view commanderId, const Hux::Action<>& onHealed) {
  // Callers get null if the player does not have the commander; Initialize would throw in that
  // case.
  if (!CommanderUtils::GetCommanderData(commanderId)) return nullptr;
  return Show<HealCommanderPopup>(InitInfo{std::string(commanderId), onHealed});
}

// The init data has to be read before Initialize, which looks up the commander by the id in it.
void HealCommanderPopup::SetupWindow() {
  m_initInfo = Window::InitData<InitInfo>();
  InputBlocker->Owner().SetActive(false);
  Initialize();
  NoxPopup::SetupWindow();
}

void HealCommanderPopup::Initialize() {
  const auto commander = CommanderUtils::GetCommanderData(m_initInfo.commanderId);
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(m_initInfo.commanderId);
  if (!commander || !config) throw std::runtime_error("The player does not have " + m_initInfo.commanderId);
  // This snapshot sets the item amounts, goes into the heal command and is where the health
  // animation starts.
  m_health = ClientCommanderUtils::GetHealth(*commander);
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal,
              Localizer::Substitute("ID_HEAL_COMMANDER_TITLE", "commanderName", config->FlavorName()),
              StyleGuide::GetRarityString(config->rarity, /*colorize=*/true));
  commanderWidget = UIHelper::AddChild(&CommanderAnchor->Owner(), CommanderWidgetPrefab.Get())->Get<CommanderWidget>();
  UIHelper::AddDepthOffsetToWidgets(&commanderWidget->Owner(), 10);
  commanderWidget->SetCommander(commander->commanderId, commander->level, CommanderWidget::DetailMode::ShowHealth,
                                /*isEnabled=*/true);
  commanderWidget->SetHealth(m_health);
  AddCards(commander->level);
}

void HealCommanderPopup::AddCards(std::int32_t level) {
  options = RulesFacade::Instance().GetCommanderHealingConfigOptions(level, LocalPlayerUtils::Faction());
  // Cutting from the end keeps the first option at index 0, so the index sent with the command
  // still fits.
  if (NUEStore::Instance().GetState()->NUEActive() && options.size() > 1) options.resize(1);
  constexpr int kWidthWithoutCards = 358, kCardWidth = 244;
  auto* panel = Hux::Util::FindComponent<toolkit::Widget>(&Owner(), "Panel");
  // One card gives a width of 602, and three give 1090. The children's anchors are updated next,
  // because they depend on this width.
  panel->SetWidth(kWidthWithoutCards + kCardWidth * static_cast<int>(options.size()));
  UIUtils::ResetAndUpdateAnchorsInChildren(*panel);
  for (std::int32_t i = 0; i < std::ssize(options); ++i) {
    RedeemerObject& option = options[i];
    // Scales the cost to the missing health and rounds up: at health 0.75, a quantity of 10
    // becomes 2.5 and then 3. The reference writes the result back into options, so the card, the
    // spending check and the command use the same amount.
    option.quantity = static_cast<std::int64_t>(std::ceil((1 - m_health) * static_cast<float>(option.quantity)));
    auto* card = UIHelper::AddChild(&CardGrid->Owner(), HealItemPrefab.Get())->Get<HealItemWidget>();
    card->Initialize(i);
    card->onClick = [this, i](HealItemWidget* used) { UseOption(*used, i); };
    card->onGoTo = [this, item = option.data](const engine::Value&) { OnFindItem(item); };
    card->Set(option.data, static_cast<std::int32_t>(option.quantity));
  }
  CardGrid->Reposition();
}

// The callback runs after the base class has torn the window down, and only if healing began. The
// exchange empties the stored callback before the call, so it cannot run twice.
void HealCommanderPopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  if (m_healingActivated && m_initInfo.onHealed) std::exchange(m_initInfo.onHealed, {})();
}

// ---- Healing

void HealCommanderPopup::UseOption(HealItemWidget& card, std::int32_t index) {
  // The popup stays open during the animation, and another tap in that time would send a second
  // command.
  if (m_healingActivated) return;
  const RedeemerObject& option = options[index];
  const auto* redeemers = Hux::Zentro::Hub::Find<Hux::Zentro::RedeemerManager>();
  const int maxHealth = BalanceDataFacade::Instance().Section(&BalanceData::army).DefaultCommanderHealth;
  // Health is looked up again because m_health dates from when the popup opened.
  const bool isHurt = ClientCommanderUtils::GetHealth(m_initInfo.commanderId) < static_cast<float>(maxHealth);
  if (!isHurt) return AnimateHealAndClose(card);  // the last session may have healed them, but not saved the step
  // Without a redeemer manager the spending check counts as failed, and the deficit popup opens.
  if (redeemers && redeemers->VerifySpend(ClientRedeemerUtils::ToRedeemerItem(option))) {
    return Heal(card, index, /*buyMissingItems=*/false);
  }
  CraftDeficitPopup::Open(
      {option},
      [popup = engine::Ref<HealCommanderPopup>(this), item = option.data](CostButton*) {
        if (popup) popup->OnFindItem(item);
      },
      [popup = engine::Ref<HealCommanderPopup>(this), used = engine::Ref<HealItemWidget>(&card), index] {
        // Closed before healing starts, since the healing routine pauses while another window
        // covers this popup.
        CraftDeficitPopup::Close();
        if (popup && used) popup->Heal(*used, index, /*buyMissingItems=*/true);
      });
}

void HealCommanderPopup::Heal(HealItemWidget& card, std::int32_t index, bool buyMissingItems) {
  const auto commander = CommanderUtils::GetCommanderData(m_initInfo.commanderId);  // pushes may replace the record
  if (!commander) return;
  const auto heal = std::make_shared<Zindle::Commander::HealCommander>(commander, index, m_health,
                                                                       options[index].quantity, buyMissingItems);
  // If the command is not accepted, nothing changes on screen and the player can tap again.
  if (ZindleManager::TryCommand(heal)) AnimateHealAndClose(card);
}

void HealCommanderPopup::OnFindItem(std::string_view itemId) {
  // On false the whole popup layer is closed, including this window; on true this method leaves
  // the windows alone.
  if (!HomeMapController::RegionFindItem(itemId, "Collect", /*needDelay=*/true)) {
    Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  }
}

void HealCommanderPopup::AnimateHealAndClose(HealItemWidget& used) {
  AudioManager::Play("ui_commander_heal");
  commanderWidget->DisableZentroEvent();
  // Set before the animation begins, so onHealed is still called if the window closes before the
  // routine ends.
  m_healingActivated = true;
  InputBlocker->Owner().SetActive(true);
  used.AddTapVFX();
  for (engine::SceneObject* card : CardGrid->GetChildList()) card->SetActive(card == &used.Owner());
  Hux::Coroutines::Run(this, PlayHealing());  // pauses while another window covers this one
}

engine::Routine HealCommanderPopup::PlayHealing() {
  constexpr float kHealSeconds = 0.4f, kEffectDelaySeconds = 0.15f, kEffectSeconds = 1.5f;
  const float before = m_health;
  co_await engine::Seconds(kHealSeconds);
  commanderWidget->AnimateHealthDelta(before, 1, kHealSeconds);
  co_await engine::Seconds(kHealSeconds + kEffectDelaySeconds);
  UIVFX_GlowmoteCelebration::Play(commanderWidget->Owner(), "ui_heal");
  co_await engine::Seconds(kEffectSeconds);
  CloseWindow();
}
