/*
 * Copies a room's texts from the settings and evaluates bans against the current time.
 */
#include "client/sdk/chat/ChatRoom.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"

namespace Hux::Zentro {

void ChatRoom::Update(const engine::Json& entry) {
  welcome = Dot::String("welcome", entry);
  title = Dot::String("title", entry);
}

bool ChatRoomBan::IsBanActive() const { return IsBanPermanent() || (expiry != 0 && expiry >= Time::Now()); }

// With expiry 1000, time 940 gives 60; at 1000 it gives 0 though the ban is still active.
std::int32_t ChatRoomBan::GetExpiryCountdown() const { return expiry == 0 ? 0 : std::max(expiry - Time::Now(), 0); }

}  // namespace Hux::Zentro
