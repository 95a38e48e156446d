/*
 * Gathers what a handler wants to send or schedule, without sending anything itself. Pushes for
 * the player who waits for the reply collect in `replyPushes_`; those for others become entries of
 * `messages_`, next to the notices. The state, the schedule and the services belong to the backend
 * and are only referenced here, so a call must not outlive it.
 */
#include "standins/backend/Call.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/JSON.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"

namespace standins {

using engine::Json;

Call::Call(Backend& backend, std::int64_t nowMS)
    : url(backend.Url()),
      players(backend.state_, *backend.package_, backend.options_.town, nowMS),
      state(backend.state_),
      package(*backend.package_),
      backend(backend),
      nowMS_(nowMS),
      schedule_(backend.schedule_),
      services_(backend.services_) {}

void Call::Refuse(std::string_view reason, Json details) {
  // `fatal` is written last, so that it overrides a value in `details`.
  error = reason;
  refusal_ = std::move(details);
  refusal_.Set("fatal", /*value=*/false);
}

void Call::Push(std::string_view component, std::string_view message, Json payload) {
  Push(Uid(), component, message, std::move(payload));
}

void Call::Push(std::int64_t uid, std::string_view component, std::string_view message, Json payload) {
  Json push = Json::Table({{"component", component}, {"message", message}, {"payload", std::move(payload)}});
  // During a sign-in `replyTo_` is 0 and the player becomes known only while the handler runs, so
  // the current Uid() is compared instead.
  if (replyTo_ && uid == (*replyTo_ != 0 ? *replyTo_ : Uid())) {
    replyPushes_.Append(std::move(push));
  } else {
    Send(uid, std::move(push));
  }
}

void Call::Send(std::int64_t uid, Json push) {
  if (!push.Has("id")) push.Set("id", std::to_string(state.NewId()));
  // A push whose id is an empty text skips AddPush and goes straight to the messages.
  const bool isKept = !push["id"].Text().empty();
  for (const Json& to : uid == kEverybody ? players.All() : std::vector{players.Find(uid)}) {
    if (isKept && !players.AddPush(to, push, backend.IsConnected(standins::Uid(to)))) continue;
    messages_.push_back({standins::Uid(to), "push", Hux::JSON::Stringify(push)});
  }
}

void Call::Notify(std::int64_t uid, std::string_view type, const Json& payload) {
  messages_.push_back({uid, fmt::format("portal\nmessageType={}", type), Hux::JSON::Stringify(payload), true});
}

std::int64_t Call::Later(double seconds, Handler event, const Json& data) {
  return AtMS(nowMS_ + static_cast<std::int64_t>(seconds * 1000), event, data);
}

std::int64_t Call::LaterFromNow(double seconds, Handler event, const Json& data) {
  // An event due at 0:00 that runs at 0:10 with 60 seconds continues at 0:11, not at 0:01.
  const std::int64_t start = IsLate() ? backend.NowMS() : nowMS_;
  return AtMS(start + static_cast<std::int64_t>(seconds * 1000), event, data);
}

bool Call::IsLate() const {
  constexpr std::int64_t kMinuteMS = 60'000;
  return backend.NowMS() - nowMS_ > kMinuteMS;
}

std::int64_t Call::AtMS(std::int64_t timeMS, Handler event, const Json& data) {
  // At least a millisecond later. Otherwise, two handlers that schedule each other would take turns forever, without
  // any time passing.
  return schedule_.Add(std::max(timeMS, nowMS_ + 1), Routes::NameOf(event), Uid(), data);
}

Service& Call::LoadService(ServiceEntry& entry) {
  // Noted before loading, so that the service is listed even if Load throws. `isLoaded` is still
  // false during Load, which therefore must not Get its own service.
  usedServices_.push_back(&entry);
  if (!entry.isLoaded) entry.service->Load(*this);
  entry.isLoaded = true;
  return *entry.service;
}

}  // namespace standins
