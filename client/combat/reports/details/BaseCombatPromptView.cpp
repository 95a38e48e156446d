#include "client/combat/reports/details/BaseCombatPromptView.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderSmallViews.h"
#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/reports/details/BattleDetailsConfig.h"
#include "client/combat/session/CombatManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactModal.h"
#include "client/world/data/EntityStore.h"
#include "client/world/map/objects/WorldTargetView.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Find.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

Hux::WindowInfoPtr BaseCombatPromptView::Open(const std::shared_ptr<const CombatInstanceData>& instanceData) {
  constexpr float kPauseSeconds = 1;  // the player may be tapping something else when it opens
  // The prompt for the previous round may still be loading, and only one can be open.
  ReactModal::Close<BaseCombatPromptView>();
  return ReactModal::Open<BaseCombatPromptView>("ID_UI_BASE_COMBAT_PROMPT_TITLE", "",
                                                "UI/SharedComponents/BaseCombatPrompt", {.instanceData = instanceData},
                                                /*onCancel=*/{}, kPauseSeconds);
}

BaseCombatPromptView::BaseCombatPromptView() {
  Listen<CombatManager>(&CombatManager::OnCombatRemoved, &BaseCombatPromptView::OnCombatRemoved);
  Listen(EntityStore::Instance().onChanged, &BaseCombatPromptView::MarkDirty);
}

void BaseCombatPromptView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &BaseCombatPromptView::OncePerSecond);
  OncePerSecond();
}

void BaseCombatPromptView::OncePerSecond() {
  const std::string& battle = props->instanceData->BattleKnobId;
  const auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
  // The battle may have ended while this dialog was opening, or while there was no connection. During a rally, the
  // player enters the next battle without a tap.
  const bool isObsolete = battles && (battles->GetCombatIndex(battle) < 0 || battles->ActiveBattleKnobId() == battle);
  if (isObsolete) return OnCombatRemoved(battle);
  if (statusLabel) statusLabel->SetText(WorldViewUtils::GetCombatStatus(battle));
  if (timerLabel) timerLabel->SetText(WorldViewUtils::GetCombatTimerText(battle));
}

// ---- Rendering

ElementPtr BaseCombatPromptView::Render() {
  auto root = GetComponentRoot();
  root->Add(Bind("StatusLabel"));
  root->Add(Bind("TimerLabel"));
  CTAButtonProperties join;
  join.label1 = "ID_UI_BASE_COMBAT_PROMPT_JOIN_BUTTON";
  join.useContainerBounds = true;
  join.onClick = {this, &BaseCombatPromptView::OnJoinClicked};
  root->Add(Bind("JoinButtonContainer"))->Add(CTAButtonView::Element("JoinButton", join));
  AddLocalSide(*root);
  AddOtherSide(*root);
  return root;
}

static ElementPtr Hero(const CombatInstanceData::Player& player) {
  return HeroIconView::Element(
      "HeroIcon", player.CommanderId, player.CommanderLevel,
      ClientCommanderUtils::CalculateCommanderHealth(player.CommanderId, player.CommanderLevel, player.BuildingHealth));
}

void BaseCombatPromptView::AddLocalSide(ViewElement& root) const {
  auto container = root.Add(Bind("LocalTargetContainer"));
  const auto* player = props->instanceData->GetPlayerByUid(LocalPlayerUtils::uid());
  const auto& context = *continentContext;
  const auto base = context ? context->GetHomeBaseEntity() : nullptr;
  if (!player || !base) return;
  root.Add(Bind("LocalPlayerNameLabel", GOP().SetLabelText(WorldViewUtils::GetColoredDisplayName(*base))));
  root.Add(Bind("LocalHeroIconContainer"))->Add(Hero(*player));
  container->Add(WorldTargetView::Element(
      "TargetView", base, BattleDetailsConfig::Instance().BaseCombatPromptTargetScale, /*isRendering=*/true));
}

void BaseCombatPromptView::AddOtherSide(ViewElement& root) const {
  const auto* opponent = props->instanceData->GetOpponent(LocalPlayerUtils::uid());
  const Entity entity = opponent ? GetOpponentEntity() : nullptr;
  if (!entity) return;
  root.Add(Bind("OtherPlayerNameLabel",
                GOP().SetLabelText(WorldViewUtils::GetDisplayName(opponent->Name, entity->allianceTag))));
  root.Add(Bind("OtherHeroIconContainer"))->Add(Hero(*opponent));
}

// Returns null until the store has the opponent's entity.
BaseCombatPromptView::Entity BaseCombatPromptView::GetOpponentEntity() const {
  const auto& world = props->instanceData->WorldData;
  if (!world) return nullptr;
  const auto* found = engine::FindIf(world->participants, [](const WorldCombatParticipantData& participant) {
    return participant.uid != LocalPlayerUtils::uid();
  });
  return found ? EntityStore::Instance().GetEntity(found->eid) : nullptr;
}

// ---- Closing, even if another dialog is on top

void BaseCombatPromptView::OnCombatRemoved(const std::string& battleKnobId) {
  if (battleKnobId != props->instanceData->BattleKnobId) return;
  StopListening();  // otherwise, while fading out, it could close the next round's prompt
  ReactModal::Close<BaseCombatPromptView>();
}

void BaseCombatPromptView::OnJoinClicked() {
  const std::string battle = props->instanceData->BattleKnobId;
  ReactModal::Close<BaseCombatPromptView>();
  // The player may be in another battle, such as one of the campaign.
  CombatUIWindow::ConfirmLeaving([battle] {
    auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
    if (battles) battles->JoinCombat(battle, /*observer=*/false, WorldViewUtils::GetLookAtPositionHash());
  });
}
