/*
 * Holds the player's prizes and boxes, and sends the claims for them. OnData replaces both lists,
 * and Async later marks entries as claimed or appends new ones. The claim methods meet in Claim,
 * which posts the request and turns the reply into a list of paid prizes for the caller's
 * callback. That reply leaves the lists alone: `ClaimTime` changes when an "update" message
 * arrives, so an entry can still look unclaimed after its claim succeeded.
 */
#include "client/sdk/goods/PrizesManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

// The result points into the vector, so it must not be kept across OnData, Disconnect or an "add"
// message.
template <class T>
const T* FindById(const std::vector<T>& all, std::string_view id) {
  return engine::Find(all, id, &PrizeBase::Id);
}

template <class T>
std::int32_t CountEndingSoon(const std::vector<T>& all) {
  return static_cast<std::int32_t>(std::ranges::count_if(all, &PrizeBase::IsExpiringSoon));
}

// Skips ids that are not in the list, and leaves them out of what the callback gets. With b known
// and x unknown, it gets b alone, and with no known id it is not called.
template <class T>
void MarkClaimed(std::vector<T>& all, const PrizesManager::Claims& claims,
                 const Action<const PrizesManager::Claims&>& onClaimed) {
  PrizesManager::Claims knownClaims;
  for (const PrizeClaimUpdate& claim : claims) {
    T* prize = engine::Find(all, claim.Id, &PrizeBase::Id);
    if (!prize) continue;
    prize->ClaimTime = claim.ClaimTime;
    knownClaims.push_back(claim);
  }
  if (!knownClaims.empty() && onClaimed) onClaimed(knownClaims);
}

}  // namespace

// An absent time becomes -1, which the other methods read as none. An entry without its own "soon"
// takes the value that the manager passes in.
PrizeBase::PrizeBase(std::int32_t expiringSoon, const engine::Json& table)
    : Id(Dot::String("_id", table)),
      Received(Dot::Integer("ts", table, -1)),
      Expiry(Dot::Integer("expiry", table, -1)),
      SoonTime(Dot::Integer("soon", table, expiringSoon)),
      ClaimTime(Dot::Integer("claimed", table, -1)),
      Source(Dot::String("s", table)),
      From(Dot::String("f", table)),
      Reason(Dot::String("r", table)) {}

// An expiry one second ago also gives -1, so a caller has to look at `Expiry` to tell the two
// cases apart, as IsExpiringSoon does.
std::int32_t PrizeBase::SecondsRemainingUntilExpiry() const { return Expiry >= 1 ? Expiry - Time::Now() : -1; }

// With 1000 seconds left, a `SoonTime` of 3600 gives true and one of 600 gives false. An expired
// but unclaimed entry also gives true, because its remaining time is negative.
bool PrizeBase::IsExpiringSoon() const {
  return Expiry > 0 && !Claimed() && SecondsRemainingUntilExpiry() <= (SoonTime >= 1 ? SoonTime : Time::kSecondsPerDay);
}

std::string PrizeBase::ToString() const {
  return engine::Format("Claimed:{0}, Id:{1}, Expiry:{2}, Source:{3}, From:{4}, Reason:{5}", Claimed(), Id, Expiry,
                        Source, From, Reason);
}

Prize::Prize(std::int32_t expiringSoon, const engine::Json& table)
    : PrizeBase(expiringSoon, table), BoxId(Dot::String("bid", table)), Item(Dot::Object("item", table)) {}

std::string Prize::ToString() const { return fmt::format("{} {}", Item.ToString(), PrizeBase::ToString()); }

PrizeBox::PrizeBox(std::int32_t expiringSoon, const engine::Json& table)
    : PrizeBase(expiringSoon, table), Items(Dot::List<RedeemerItem>("items", table)) {}

std::string PrizeBox::ToString() const {
  std::string items;
  for (const RedeemerItem& item : Items) items += (items.empty() ? "" : ", ") + item.ToString();
  return fmt::format("{} {}", items, PrizeBase::ToString());
}

// Without a claim time the value is -1, which Claimed() reads as not claimed.
PrizeClaimUpdate::PrizeClaimUpdate(const engine::Json& table)
    : Id(Dot::String("id", table)), ClaimTime(Dot::Integer("c", table, -1)) {}

// ---- Pending prizes

std::int32_t PrizesManager::NumPrizesExpiryingSoon() const { return CountEndingSoon(Prizes); }
std::int32_t PrizesManager::NumBoxesExpiryingSoon() const { return CountEndingSoon(Boxes); }
const PrizeBox* PrizesManager::GetBox(std::string_view boxId) const { return FindById(Boxes, boxId); }

std::vector<PrizeBox> PrizesManager::UnclaimedBoxes() const {
  std::vector<PrizeBox> boxes;
  std::ranges::copy_if(Boxes, std::back_inserter(boxes), [](const PrizeBox& box) { return !box.Claimed(); });
  return boxes;
}

std::vector<PrizeBox> PrizesManager::GetBoxesFromSource(std::string_view source, bool unclaimed) const {
  std::vector<PrizeBox> boxes = unclaimed ? UnclaimedBoxes() : Boxes;
  std::erase_if(boxes, [source](const PrizeBox& box) { return box.Source != source; });
  return boxes;
}

// The line for prizes is left out if there are none, while the one for boxes is written even for
// 0.
std::string PrizesManager::ToString() const {
  std::string text = Prizes.empty() ? "" : fmt::format("\n\tPrizes: {}", Prizes.size());
  for (const Prize& prize : Prizes) text += "\n\t\t" + prize.ToString();
  text += fmt::format("\n\tBoxes: {}", Boxes.size());
  for (const PrizeBox& box : Boxes) text += "\n\t\t" + box.ToString();
  return text;
}

// ---- Claiming

void PrizesManager::Claim(const std::string& path, Json data, const Action<const std::string&, const Paid&>& cb) {
  data.Set("api", PrizesAPIVersion);
  Hub().ApiEndPoint()->Post(path, data, InSession([this, cb](const std::string& error, const Json& result) {
                              // On an error the callback gets an empty list, so those who ignore
                              // the error text see that nothing was paid out.
                              cb(error, error.empty() ? Dot::List<Prize>("claimed", result, ExpiringSoon) : Paid());
                            }));
}

void PrizesManager::ClaimPrize(std::string_view pid, const Action<bool>& cb) {
  const Prize* prize = FindById(Prizes, pid);
  // An unknown id is answered before this method returns, without a request.
  if (!prize) return cb(false);
  ClaimPrize(*prize, cb);
}

void PrizesManager::ClaimPrize(const Prize& prize, const Action<bool>& cb) {
  // Success needs exactly one paid prize, so a reply without an error that pays out nothing counts
  // as a failure.
  Claim("/prizes/claim", Json::Table({{"id", prize.Id}}),
        [cb](const std::string& error, const Paid& paid) { cb(error.empty() && paid.size() == 1); });
}

void PrizesManager::ClaimBox(std::string_view bid, const Action<const Paid&>& cb) {
  const PrizeBox* box = GetBox(bid);
  if (!box) return cb({});
  ClaimBox(*box, cb);
}

void PrizesManager::ClaimBox(const PrizeBox& box, const Action<const Paid&>& cb) {
  // Drops the error, so a failed claim and a box that paid out nothing both give an empty list.
  Claim("/prizes/claimbox/" + box.Id, Json::Table(), [cb](const std::string&, const Paid& paid) { cb(paid); });
}

void PrizesManager::ClaimAll(const Action<std::int32_t>& cb) {
  Claim("/prizes/claimall", Json::Table(), [cb](const std::string& error, const Paid& paid) {
    // Keeps a failure, -1, apart from a claim that worked but paid out nothing, 0.
    cb(error.empty() ? static_cast<std::int32_t>(paid.size()) : -1);
  });
}

void PrizesManager::ClaimSome(const std::vector<std::string>& ids, PrizeClaimType type,
                              const Action<std::int32_t>& cb) {
  // Refuses too many ids at once, without a request. With a limit of 50, 50 ids pass and 51 do
  // not. Before Connect the limit is 0.
  if (std::ssize(ids) > ClaimAllMax) return cb(-1);
  Json list = Json::List();
  for (const std::string& id : ids) list.Append(id);
  const bool isBox = type == PrizeClaimType::BOX;
  // The type decides which of the two fields carries the ids, and the other one stays empty.
  Claim("/prizes/claimsome", Json::Table({{"prizes", isBox ? Json() : list}, {"boxes", isBox ? list : Json()}}),
        [cb](const std::string& error, const Paid& paid) {
          cb(error.empty() ? static_cast<std::int32_t>(paid.size()) : -1);
        });
}

// ---- For the hub

void PrizesManager::Connect() {
  // The limit is read again for each connection, and is 50 if the login data has none.
  ClaimAllMax = Dot::Integer("prize_claimall_max", Hub().LoginManager->LoginData(), 50);
  AutoRefreshingManager::Connect();
}

void PrizesManager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  Prizes.clear();
  Boxes.clear();
  SetState(SubSystemState::Disconnected);
}

void PrizesManager::OnData(const Json& data, Action<bool> callback) {
  // Has to come before the lists, because their entries take it as the default for `SoonTime`.
  ExpiringSoon = Dot::Integer("soon", data, ExpiringSoonDefault);
  Prizes = Dot::List<Prize>("prizes", data, ExpiringSoon);
  Boxes = Dot::List<PrizeBox>("boxes", data, ExpiringSoon);
  callback(true);
}

void PrizesManager::Async(const std::string& message, const Json& payload) {
  AutoRefreshingManager::Async(message, payload);
  if (!payload.IsTable()) return;
  const std::string action = engine::ToLower(message);
  if (action == "update") {
    // Boxes go first, so BoxesClaimed runs before the prizes of the same message are marked.
    MarkClaimed(Boxes, Dot::List<PrizeClaimUpdate>("bclaims", payload), BoxesClaimed);
    MarkClaimed(Prizes, Dot::List<PrizeClaimUpdate>("pclaims", payload), PrizesClaimed);
  }
  if (action == "add") {
    // Appending can move the vector's storage, which makes pointers from GetBox invalid.
    std::ranges::move(Dot::List<PrizeBox>("badds", payload, ExpiringSoon), std::back_inserter(Boxes));
    std::ranges::move(Dot::List<Prize>("padds", payload, ExpiringSoon), std::back_inserter(Prizes));
  }
}

}  // namespace Hux::Zentro
