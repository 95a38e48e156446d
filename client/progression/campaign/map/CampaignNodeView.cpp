/*
 * Binds a battle's config to a node object on the map and shows its portrait, painting, stars,
 * rewards and button. The object can be bound again to another battle, so init first lets go of
 * the old binding and then sets each part anew. State is a cached copy of the campaign's answer:
 * updateState refreshes it, and updateVisualState and its helpers draw from it. Selecting a node
 * redraws it, fills in its rewards and sets up its button. Changes in the campaign arrive through
 * OnCampaignChanged until Dispose unsubscribes.
 */
#include "client/progression/campaign/map/CampaignNodeView.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AnimationUtils.h"
#include "client/fx/AudioManager.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/kernel/StringUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/progression/CampaignMap.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/kit/UIUtils.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using engine::Vector3;
using Hux::Util::GetObjectExactMatch;

static constexpr int kSelectedDepthOffset = 50;  // lifts a selected node's controls above other nodes

// Can be called repeatedly, and before the first init, when there is no node yet. It must run
// before the view goes away, because the campaign and the buttons hold callbacks into it.
void CampaignNodeView::Dispose() {
  if (auto* campaign = CampaignManager::Instance()) {
    campaign->OnChanged -= {this, &CampaignNodeView::OnCampaignChanged};
  }
  if (!CampaignNode) return;  // the object is destroyed, and its buttons with it
  toolkit::Listener::Get(*CampaignNode->InfoButton).onClick = {};
  CampaignNode->CTAButton->SetOnClickCallback({});
}

bool CampaignNodeView::IsSpecial() const { return Config->special > 0; }

// ---- Binding a battle to an object

void CampaignNodeView::init(::CampaignNode& node, const CampaignConfig& config, bool loadPortrait) {
  // Without this, a view that is bound again would leave its callbacks on the previous object's
  // buttons.
  Dispose();
  CampaignNode = &node;
  Config = &config;
  // The arguments are swapped compared with the next line, so this picks the look of the other
  // faction and hides it.
  BySide(node.Kovant, node.Tehlani)->ToggleIsRendering(false);
  m_nodeState = BySide(node.Tehlani, node.Kovant);
  m_nodeState->ToggleIsRendering(true);
  // Has to follow the choice of m_nodeState and the switch to rendering, because it turns off
  // either the Regular or the Boss part of that look.
  ApplyBossLayout();
  LoadPortrait(loadPortrait);
  ShowPainting();
  const auto next = CampaignMap::NextNodeIds(config);
  Next.assign(next.begin(), next.end());
  toolkit::Listener::Get(*node.InfoButton).onClick = {this, &CampaignNodeView::OnOpenInfo};
  node.NodeName->SetText(CampaignManager::Instance()->getTitle(config.id));
  // The state comes first, since the stars, the lock, the portrait and the tint all depend on it.
  updateState();
  updateVisualState(false);
  CampaignManager::Instance()->OnChanged += {this, &CampaignNodeView::OnCampaignChanged};
  node.Rewards->SetActive(false);
}

// Enlarges and raises the parts that both factions share if this is a boss. Otherwise resets them, because the object
// may have shown a boss before.
void CampaignNodeView::ApplyBossLayout() {
  constexpr float kStarsOffsetFactor = 4;
  const ClientConfig::Info& clientConfig = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  const bool isSpecial = IsSpecial();
  // The object itself carries the memory of its last layout: a scale other than 1 means boss. This
  // relies on a configured boss scale that is not 1.
  const bool wasSpecial = CampaignNode->FactionShared->LocalScale().x != 1;
  (isSpecial ? m_nodeState->Regular : m_nodeState->Boss)->SetRendering(false);
  // The offset is added to the current position, so it may be applied only when the kind changes.
  // With an offset of 10, a boss raises the shared parts by 10 and the stars by 40, and the next
  // regular battle lowers them by the same amounts. Two bosses in a row move nothing.
  if (isSpecial != wasSpecial) {
    const Vector3 offset(
        0, isSpecial ? clientConfig.CampaignSpecialNodeOffset : -clientConfig.CampaignSpecialNodeOffset, 0);
    SceneObject &shared = *CampaignNode->FactionShared, &stars = *CampaignNode->StarsRoot;
    shared.SetLocalPosition(shared.LocalPosition() + offset);
    stars.SetLocalPosition(stars.LocalPosition() + offset * kStarsOffsetFactor);
  }
  const Vector3 scale(isSpecial ? clientConfig.CampaignSpecialNodeScale : 1);
  CampaignNode->FactionShared->SetLocalScale(scale);
  m_nodeState->Shared->Owner().SetLocalScale(scale);
  if (isSpecial) m_nodeState->Boss->Owner().SetLocalScale(scale);
}

// Needs a node that init has bound. What remains visible of the shared parts gets the boss scale
// for regular battles too.
void CampaignNodeView::initForInfo() {
  const ClientConfig::Info& clientConfig = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  CampaignNode->StarsRoot->SetActive(false);
  CampaignNode->WallPainting->SetRendering(false);
  m_nodeState->ToggleIsRendering(false);
  CampaignNode->FactionShared->SetLocalScale(Vector3(clientConfig.CampaignSpecialNodeScale));
}

// ---- Enemy

void CampaignNodeView::LoadPortrait(bool loadPortrait) {
  constexpr float kCommanderScale = 0.38f, kOverrideScale = 0.45f;
  const bool hasOverride = !Config->overrideIcon.empty();
  const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(Config->commanderId);
  std::string icon = Config->overrideIcon;
  // An icon named in the battle's config wins over the commander's sprite, and has its own scale.
  if (!hasOverride && commander) icon = commander->spriteName;
  const std::string path = UIUtils::GetUITexturePath(icon);
  const float scale = hasOverride ? kOverrideScale : kCommanderScale;
  // Both textures get the same picture and size, because ShowPortrait switches between them when
  // the state changes.
  for (const auto& texture : {CampaignNode->CommanderIconTexture, CampaignNode->CommanderIconDesaturatedTexture}) {
    texture->Owner().SetLocalScale({scale, scale, 1});
    texture->SetBaseTexturePath(loadPortrait ? path : std::string());
  }
}

void CampaignNodeView::ShowPortrait() {
  for (const auto& icon : {CampaignNode->CommanderIconTexture, CampaignNode->CommanderIconDesaturatedTexture}) {
    // Override icons are drawn without the mask. The material is updated afterwards so that it
    // picks up the change.
    icon->maskingTexture = Config->overrideIcon.empty() ? CampaignNode->CommanderMaskTexture : nullptr;
    icon->UpdateMaterial();
    icon->MarkAsChanged();
  }
  // Exactly one of the two is rendered: the desaturated one for a disabled battle, the coloured
  // one otherwise.
  CampaignNode->CommanderIconTexture->SetRendering(!IsDisabled());
  CampaignNode->CommanderIconDesaturatedTexture->SetRendering(IsDisabled());
}

void CampaignNodeView::ShowPainting() {
  toolkit::Sprite& painting = *CampaignNode->WallPainting;
  // Set in both directions, because the object may still show the painting of another battle.
  painting.SetRendering(!Config->wallPainting2D.empty());
  if (Config->wallPainting2D.empty()) return;
  const Vector3 size = StringUtils::GetVectorFromConfigString(Config->wallPaintingSize);
  painting.SetSpriteName(Config->wallPainting2D);
  // Fractions in the configured size are cut off, so 120.7 becomes 120.
  painting.SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
  painting.Owner().SetLocalPosition(StringUtils::GetVectorFromConfigString(Config->wallPaintingOffset));
}

// ---- Progress

int CampaignNodeView::calcStars() const { return CampaignManager::Instance()->GetNodeValue(Config->id); }
void CampaignNodeView::updateState() { State = CampaignManager::Instance()->GetNodeState(Config->id); }

// Refreshes the cached state and any open rewards. Stars, tint and lock are redrawn only by the
// next updateVisualState.
void CampaignNodeView::OnCampaignChanged() {
  if (!CampaignNode) return;
  updateState();
  if (CampaignNode->Rewards->IsActive()) InitRewards();  // other nodes get their rewards when they are selected
}

void CampaignNodeView::updateVisualState(bool isSelected) {
  ::CampaignNode& node = *CampaignNode;
  if (isSelected) {
    InitRewards();
    // Restarts the animations, so that they play from the beginning each time the node is
    // selected.
    for (const auto& tween : node.UIAnimations) {
      tween->SetEnabled(true);
      tween->ResetToBeginning();
    }
  }
  ShowStars();
  m_nodeState->ToggleLocked(IsDisabled());
  ShowPortrait();
  const bool isMastered = State == NodeState::Completed && calcStars() == CampaignRules::kAllStars;
  // Later lines override earlier ones: selected beats disabled, and disabled beats mastered. A
  // battle won with two of three stars keeps ColorEnabled.
  engine::Color tint = isMastered ? node.ColorCompleted : node.ColorEnabled;
  if (IsDisabled()) tint = node.ColorDisabled;
  if (isSelected) tint = node.ColorActive;
  m_nodeState->SetTint(tint, /*preserveAlpha=*/false);
  m_nodeState->ToggleSelected(isSelected);
  node.SelectedRoot->Owner().SetActive(isSelected);
  node.Rewards->SetActive(isSelected);
  // Comes last, when the rewards are filled in and both fading parts are active.
  if (isSelected) FadeInParts();
}

static void ShowPart(SceneObject& object, std::string_view part, bool isShown) {
  // Objects without a part of that name are left as they are.
  if (SceneObject* partObject = GetObjectExactMatch(&object, part)) partObject->SetActive(isShown);
}

void CampaignNodeView::ShowStars() {
  const int wonStars = calcStars();
  int starNumber = 0;
  for (const auto& star : CampaignNode->Stars) {
    ++starNumber;
    // Stars count from 1. With two won, stars 1 and 2 show "Active" and star 3 shows "NotActive".
    // A disabled battle hides all of them.
    const bool isWon = starNumber <= wonStars;
    star->SetActive(!IsDisabled());
    ShowPart(*star, "Active", isWon);
    ShowPart(*star, "NotActive", !isWon);
  }
}

// ---- Rewards

void CampaignNodeView::InitRewards() {
  // This runs at each selection and again when the campaign changes while rewards are open, so old
  // items must go first or they would pile up.
  Hux::UIUtils::ClearGrid(&CampaignNode->RewardsGrid->Owner());
  CampaignManager::Goods firstTime, mastery;
  // Asks for the range from 0 to all stars, not from the player's present stars, so that rewards
  // already claimed can be listed too.
  CampaignManager::Instance()->GetRewards(Config->id, /*currentScore=*/0, CampaignRules::kAllStars, firstTime, mastery,
                                          /*displayableOnly=*/true);
  // The two groups are claimed at different times. After a win with two stars, the first-time
  // rewards show as claimed and those for mastery do not.
  AddRewards(firstTime, State == NodeState::Completed);
  AddRewards(mastery, State == NodeState::Completed && calcStars() == CampaignRules::kAllStars);
  CampaignNode->RewardsGrid->Reposition();
}

void CampaignNodeView::AddRewards(const std::vector<RedeemerObject>& rewards, bool isClaimed) {
  for (const RedeemerObject& reward : rewards) {
    CostButton::InitData data(reward, isClaimed ? CostButton::LabelStyle::Custom : CostButton::LabelStyle::Reward);
    data.customLabelOverride = "ID_CLAIMED";
    data.showAsClaimed = isClaimed;
    auto* item = CostItemFactory::AddCostItem(CampaignNode->RewardsGrid->Owner(), std::move(data), /*useGoTo=*/true,
                                              /*hideCTA=*/true);
    // Items are created anew each time, so each needs its own offset. The button below is kept and
    // gets it only once.
    UIHelper::AddDepthOffsetToWidgets(&item->Owner(), kSelectedDepthOffset);
  }
}

// ---- Selection

void CampaignNodeView::selected(bool active) {
  updateVisualState(active);
  if (!active) return;
  CTAButton& button = *CampaignNode->CTAButton;
  // The offset adds to the present depth, so repeating it at each selection would lift the
  // controls further and further.
  if (!std::exchange(m_adjustedDepth, true)) {
    UIHelper::AddDepthOffsetToWidgets(&button.Owner(), kSelectedDepthOffset);
    UIHelper::AddDepthOffsetToWidgets(CampaignNode->InfoButton, kSelectedDepthOffset);
  }
  const auto* buttonWidget = button.Owner().Get<toolkit::Widget>();
  button.SetDimensions(buttonWidget->Width(), buttonWidget->Height());
  button.SetMode(CTAButton::Mode::OneLine);
  // Dispose removes this callback again.
  button.SetOnClickCallback({this, &CampaignNodeView::OnCTAClicked});
  button.SetState("ID_CAMPAIGN_BATTLE", {}, {}, IsDisabled() ? CTAButton::Style::Disabled : CTAButton::Style::Active);
}

static void FadeIn(int milliseconds, toolkit::Widget& widget, const Vector3& start, const Vector3& end) {
  // Converts to float before dividing, because whole numbers would turn 250 ms into 0 instead of
  // 0.25 seconds.
  AnimationUtils::FadeIn(static_cast<float>(milliseconds) / 1000, widget, start, end);
}

// Uses the separate times and positions for bosses or regular battles. The fade of the button
// covers the whole of SelectedRoot.
void CampaignNodeView::FadeInParts() const {
  const ::CampaignNode& node = *CampaignNode;
  toolkit::Widget& button = *node.SelectedRoot;
  toolkit::Widget& rewards = *node.Rewards->Get<toolkit::Widget>();
  if (IsSpecial()) {
    FadeIn(node.ButtonFadeInTimeMSBoss, button, node.ButtonFadeInStartBoss, node.ButtonFadeInEndBoss);
    FadeIn(node.RewardsFadeInTimeMSBoss, rewards, node.RewardsFadeInStartBoss, node.RewardsFadeInEndBoss);
  } else {
    FadeIn(node.ButtonFadeInTimeMSRegular, button, node.ButtonFadeInStartRegular, node.ButtonFadeInEndRegular);
    FadeIn(node.RewardsFadeInTimeMSRegular, rewards, node.RewardsFadeInStartRegular, node.RewardsFadeInEndRegular);
  }
}

// ---- New stars

void CampaignNodeView::AnimateStar(int starIndex) {
  constexpr float kSeconds = 0.33f;
  const auto& stars = CampaignNode->Stars;
  // The index counts from 0, and one without a star is ignored.
  if (starIndex < 0 || static_cast<std::size_t>(starIndex) >= stars.size()) return;
  SceneObject& star = *stars[starIndex];
  SceneObject& wonStar = *GetObjectExactMatch(&star, "Active");
  star.SetActive(true);
  wonStar.SetActive(true);
  // Sets the start of the flight before the tweens begin: half a turn, double size and
  // transparent. In a third of a second the star turns upright, shrinks to normal size and becomes
  // opaque.
  wonStar.SetLocalRotation(engine::FromEuler({0, 0, -180}));
  wonStar.SetLocalScale(Vector3(2));
  wonStar.Get<toolkit::Widget>()->SetAlpha(0);
  toolkit::ScaleTween::Begin(wonStar, kSeconds, Vector3(1));
  toolkit::RotationTween::Begin(wonStar, kSeconds, Vector3(0));
  toolkit::AlphaTween::Begin(wonStar, kSeconds, 1);
  Hux::Coroutines::Run(Sparkle(&star, IsSpecial()));
}

// Takes what it needs as parameters and touches no member of the view, because it goes on after a
// wait in which the view may be bound to another battle.
engine::Routine CampaignNodeView::Sparkle(engine::Ref<SceneObject> star, bool isSpecial) {
  // Equals the length of the tweens in AnimateStar, so that the sparks start when the star lands.
  // Change both together.
  constexpr float kStarFlightSeconds = 0.33f, kScale = 0.65f, kScaleOfBoss = 1.15f;
  co_await engine::Seconds(kStarFlightSeconds);
  // The star can be destroyed or hidden during the wait, and then neither sparks nor sound should
  // follow.
  if (!star || !star->IsActive()) co_return;
  SceneObject* sparks = VFXUI_SparkleBlast::Play(*star, "UI/SharedComponents/VFXUI_SparkleBlast4");
  // Silences the effect's own audio, so that only the star sound played next is heard.
  WylGameplay::AudioManager::DisableVFXAudio(*sparks);
  WylGameplay::AudioManager::Play("ui_campaign_star_award");
  sparks->SetLocalScale(Vector3(isSpecial ? kScaleOfBoss : kScale));
}
