/*
 * Pings the world server from OnUpdate and turns the reply into a coloured grade. The send time
 * travels with the ping and comes back to OnReply, so the component keeps no record of pending
 * pings.
 */
#include "client/session/settings/SettingsConnectionItem.h"

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/hub/Hub.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"

REGISTER_CLASS(SettingsConnectionItem, engine::Component);

void SettingsConnectionItem::OnCreate() {
  m_sprite->SetColor({0.5f, 0.5f, 0.5f, 1});
  m_label->SetText("-");
}

void SettingsConnectionItem::OnUpdate() {
  m_updateTimeout -= engine::time::FrameTime();
  if (m_updateTimeout > 0) return;
  m_updateTimeout = PING_TIMEOUT_SECONDS;
  if (auto* world = Hux::Zentro::Hub::Find<WorldManager>()) {
    world->DebugTiming(world->CID, engine::time::Real(), /*withWorld=*/false, {this, &SettingsConnectionItem::OnReply});
  }
}

// Shows how good the response time is.
void SettingsConnectionItem::OnReply(float sentAt) {
  const float seconds = engine::time::Real() - sentAt;
  const auto& grades = BalanceDataFacade::Instance().Section(&BalanceData::client_config).PingGrades;
  // Takes the first grade whose limit is above the measured time, so the grades must be sorted
  // from the lowest limit up. With limits of 0.1 and 0.3, a time of 0.2 gets the second grade,
  // while 0.3 matches none and the previous display stays.
  const auto* grade = engine::FindIf(grades, [&](const auto& next) { return next.Value > seconds; });
  if (!grade) return;
  m_sprite->SetColor(grade->Color);
  m_label->SetText(grade->Grade);
}
