/*
 * Shows a squad's progress: defeated bosses, army power or status text, a boss grid and a
 * countdown. Render builds the panel from the state in the properties but leaves the countdown
 * label without text. Tick writes that text directly into the label, so the passing time needs no
 * new render. Presses on a boss or on the info button are turned into a camera move or a modal.
 */
#include "client/modes-extra/ave/hud/AvEHUDProgressView.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/hud/AvEBossGridView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEInfoTextModalView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraActions.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

ElementPtr AvEHUDProgressView::Render() {
  // The state pointer itself must not be null. Only the instance inside it may be missing, which
  // leaves the panel out.
  const AvEState& state = *props->aveState;
  const AvEUIConfig& config = AvEUIConfig::Instance();
  auto root = GetComponentRoot();
  if (!state.InstanceData) return root;
  const AvE::InstanceData& instance = *state.InstanceData;
  auto panel = root->Add(
      Prefab("AvEHUDProgressWidget", "UI/SharedComponents/AvE/AvEHUDProgressWidget",
             GOP().SetActive(props->isRendering).SetLocalPosition({screen->LeftWithSafeZone(), screen->Top(), 0})));
  panel->Add(Bind("BossesDefeatedLabel",
                  GOP().SetLabelText(Localizer::Substitute("ID_AVE_HUD_BOSSES_DEFEATED")
                                         .Param("cleared", std::to_string(AvEUtils::GetClearedBossCount(instance)))
                                         .Param("total", std::to_string(AvEUtils::GetInstanceBossCount(instance)))
                                         .Build())));
  panel->Add(Bind("TimeLabel"));

  using enum AvEViewState;
  const AvEViewState view = state.ViewState();
  // Power is calculated only in the Default view, because the calculation is slow. In other views
  // the label gets 0, but its parent is inactive.
  const bool showsPower = view == Default;
  panel->Add(Bind("Power", GOP().SetActive(showsPower)))
      ->Add(Bind("PowerLabel", GOP().SetLabelText(Localizer::FormatInteger(
                                   showsPower ? AvEUtils::CalcPotentionalArmyPower(instance) : 0))));
  // Default and TeamSelect are not listed, so they show no status. The title and subtitle are
  // looked up only when the block is visible.
  const bool showsStatus = view == Locked || view == TeamComplete || view == OtherSquad || view == Ended;
  auto status = panel->Add(Bind("Status", GOP().SetActive(showsStatus)));
  if (showsStatus) {
    status->Add(Bind("Title", GOP().SetLabelText(AvEUtils::GetViewStateTitle(state))));
    status->Add(Bind("Subtitle", GOP().SetLabelText(AvEUtils::GetViewStateSubtitle(state))));
  }
  panel->Add(Bind("Grid"))
      ->Add(Element<AvEBossGridView>("BossGridView", {.spacing = config.HUDBossGridSpacing,
                                                      .scale = config.HUDBossScale,
                                                      .instanceId = instance._id,
                                                      .aveData = state.AvEData,
                                                      .style = AvE::UIDisplayStyle::TeamProgress,
                                                      .onPressed = {this, &AvEHUDProgressView::OnBossPressed}}));
  panel->Add(Bind("InfoButton", GOP().SetOnClick(this, &AvEHUDProgressView::OnInfoPressed)));
  return root;
}

// The first Tick is called directly, so the label has its text at once and not only after the next
// timer event.
void AvEHUDProgressView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &AvEHUDProgressView::Tick);
  Tick();
}

void AvEHUDProgressView::Tick() {
  const auto& run = props->aveState->AvEData;
  // The timer can fire while no run is loaded or while the panel, and with it the label, does not
  // exist.
  if (!run || !timeLabel) return;
  const std::int32_t remaining = run->endTS - Hux::Time::Now();
  // A run counts as ended when its time is up or its status is no longer Active, whichever comes
  // first. With endTS 1000, time 999 still shows 1 second, and time 1000 shows the ended text.
  const bool hasEnded = remaining < 1 || run->status != AvE::AvEStatus::Active;
  timeLabel->SetText(
      hasEnded ? Localizer::GetString("ID_AVE_HUD_ENDED")
               : Localizer::Substitute("ID_AVE_HUD_ENDS_IN", "time", TimeUtils::GameFormatSeconds(remaining)));
}

// Moves the camera to the boss, unless it has not been discovered yet.
void AvEHUDProgressView::OnBossPressed(const std::string& commanderId) {
  const auto& instance = props->aveState->InstanceData;
  const AvE::NodeData* boss = instance ? AvEUtils::FindBossNode(*instance, commanderId) : nullptr;
  if (boss) ReactiveViewLayer::Dispatcher::Dispatch(CenterOnAvEHex{boss->pos});
}

void AvEHUDProgressView::OnInfoPressed() {
  AudioClick::Play();
  AvEInfoTextModalView::Open();
}
