/*
 * Forwards static telemetry calls to one installed manager and silently drops them when there is
 * none. SetUserLevel and Event need just the manager; the other recording calls go through
 * WithHub, which also requires a hub at the moment of the call. Nothing is queued here, so a call
 * made too early is lost.
 */
#include "client/core/runtime/Telemetry.h"

#include "client/core/runtime/HubLink.h"

namespace {
// Not owned: nothing here deletes it, so a manager must stay alive until Install replaces it.
Telemetry::Manager* installed = nullptr;

// Runs `record` before returning, which is why the callers' lambdas may capture their arguments by
// reference.
void WithHub(auto&& record) {
  if (installed && Hux::HubLink::Instance()) record(*installed);
}
}  // namespace

void Telemetry::Install(Manager* manager) { installed = manager; }

void Telemetry::SetUserLevel(int level) {
  if (installed) installed->SetUserLevel(level);
}
void Telemetry::Event(const std::string& name, int value, const engine::Json& eventData) {
  if (installed) installed->Event(name, value, eventData);
}

void Telemetry::Flush() {
  WithHub([](Manager& manager) { manager.Flush(); });
}
void Telemetry::AppOpen(AppOpenType type) {
  WithHub([&](Manager& manager) { manager.AppOpen(type); });
}
void Telemetry::TrackTutorialComplete(const std::string& tutorialId) {
  WithHub([&](Manager& manager) { manager.TutorialComplete(tutorialId); });
}
void Telemetry::TrackLevelUp(int level) {
  WithHub([&](Manager& manager) { manager.LevelUp(level); });
}
void Telemetry::TrackAchievementClaimed(const std::string& achievementId) {
  WithHub([&](Manager& manager) { manager.AchievementClaimed(achievementId); });
}
void Telemetry::TrackPayment(const Hux::IAP::Item& item, const Hux::IAP::Transaction& transaction) {
  WithHub([&](Manager& manager) { manager.Payment(item, transaction); });
}
void Telemetry::TrackLogin() {
  WithHub([](Manager& manager) { manager.Login(); });
}
void Telemetry::TrackOfferView(const std::string& offerId) {
  WithHub([&](Manager& manager) { manager.OfferView(offerId); });
}
