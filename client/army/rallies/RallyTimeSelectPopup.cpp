/*
 * Offers up to four waiting times for a rally and passes the chosen one to the march builder.
 * SetupWindow takes the target from the window's data, labels the buttons and listens to the tick
 * that keeps the number of online members current. A click dispatches the index of the duration,
 * opens the march builder for the same target and closes this window.
 */
#include "client/army/rallies/RallyTimeSelectPopup.h"

#include <stdexcept>

#include "client/army/march/MarchBuilderStore.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/EntityUtils.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/PlayerOnlineHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/SetIfChanged.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;

REGISTER_CLASS(RallyTimeSelectPopup, NoxPopup);

void RallyTimeSelectPopup::Open(const Target& targetInfo) { Show<RallyTimeSelectPopup>(targetInfo, ""); }

// A target with an entity gets the durations for that entity; otherwise the global list applies.
static const std::vector<int>& DurationsFor(const ArmySelect::TargetInfo& target) {
  if (target.entity) return WorldShared::EntityUtils::GetRallyDurationsForTarget(*target.entity);
  return BalanceDataFacade::Instance().global_values().RallyDurations;
}

void RallyTimeSelectPopup::SetupWindow() {
  const Hux::WindowInitInfoPtr info = InitInfo();
  const Target* target = info ? info->data.GetIf<Target>() : nullptr;
  // Missing info, data of another type and a null target all end here, so target_ can be
  // dereferenced afterwards.
  if (!target || !*target) throw std::invalid_argument("a rally needs a target");
  target_ = *target;
  const std::vector<int>& seconds = DurationsFor(*target_);
  const std::pair<engine::SceneObject*, toolkit::Label*> choices[] = {{button1.Get(), label1.Get()},
                                                                      {button2.Get(), label2.Get()},
                                                                      {button3.Get(), label3.Get()},
                                                                      {button4.Get(), label4.Get()}};
  for (std::size_t i = 0; i < std::size(choices); ++i) {
    const auto& [button, label] = choices[i];
    // Buttons without a duration are hidden: a list of 300 and 900 shows 5 and 15 minutes on the
    // first two. Durations past the fourth get no button, and the integer division drops odd
    // seconds, so 90 reads as 1.
    button->SetActive(i < seconds.size());
    if (i < seconds.size()) label->SetText(Localizer::Substitute("ID_UI_MINUTES", "t", seconds[i] / 60));
  }
  SetHudState(HUDVisibilityFlags::Minimal, MarchBuilder::MarchBuilderStore::GetHUDCurrencyFlags(*target_),
              "ID_UI_RALLY_TIME_TITLE");
  Listen(NoxTimeManager::Instance().OnHuxTick, &RallyTimeSelectPopup::OncePerSecond);
  NoxPopup::SetupWindow();
  // Fills in the count at once instead of at the next tick. prevCount starts at -1, which no real
  // count equals, so this first call does set the label.
  OncePerSecond();
}

void RallyTimeSelectPopup::OncePerSecond() {
  const int count = PlayerOnlineHelper::GetAllianceMemberOnlineCount();
  if (!engine::SetIfChanged(prevCount, count)) return;
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const AllianceConfig* config = alliance ? AllianceUtils::GetAllianceConfig(*alliance) : nullptr;
  // Without an alliance or its config the limit reads 0.
  const std::string limit = std::to_string(config ? config->maxMembers : 0);
  labelMembersOnline->SetText(
      Localizer::Substitute("ID_BASIC_RATIO", {{"number1", std::to_string(count)}, {"number2", limit}}));
}

void RallyTimeSelectPopup::OpenWarPartyPopup(int index) {
  AudioClick::Play();
  // The duration goes first, so that it is already chosen when the march builder opens. The index
  // is a place in the list of durations, not a time.
  Dispatcher::Dispatch(MarchBuilder::SetRallyDuration{index});
  Dispatcher::Dispatch(MarchBuilder::ShowMarchBuilder{target_, {}, {"0"}});
  CloseWindow();
}
