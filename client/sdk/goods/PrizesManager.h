#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

// What prizes and boxes of prizes have in common. Times below 1 mean none.
struct PrizeBase {
  std::string Id;
  std::int32_t Received, Expiry;
  std::int32_t SoonTime;  // maximum remaining seconds for IsExpiringSoon; below 1: a day
  std::int32_t ClaimTime;
  std::string Source, From, Reason;

  PrizeBase(std::int32_t expiringSoon, const engine::Json& table);
  bool IsValid() const { return !Id.empty() && !Source.empty(); }
  bool Claimed() const { return ClaimTime > 0; }
  std::int32_t SecondsRemainingUntilExpiry() const;  // -1: never expires
  bool IsExpiringSoon() const;
  std::string ToString() const;
};

struct Prize : PrizeBase {
  std::string BoxId;  // box that contains it
  RedeemerItem Item;

  Prize(std::int32_t expiringSoon, const engine::Json& table);
  bool IsValid() const { return PrizeBase::IsValid() && Item.IsValid() && !BoxId.empty(); }
  std::string ToString() const;
};

struct PrizeBox : PrizeBase {
  std::vector<RedeemerItem> Items;

  PrizeBox(std::int32_t expiringSoon, const engine::Json& table);
  bool IsValid() const { return PrizeBase::IsValid() && !Items.empty(); }
  std::string ToString() const;
};

struct PrizeClaimUpdate {
  std::string Id;
  std::int32_t ClaimTime;

  explicit PrizeClaimUpdate(const engine::Json& table);
  bool IsValid() const { return !Id.empty(); }
};

// Holds the prizes that the player can claim. Claiming changes nothing here until the backend pushes the update.
class PrizesManager : public AutoRefreshingManager {
 public:
  static constexpr int PrizesAPIVersion = 3;
  enum class PrizeClaimType { PRIZE, BOX };
  using Claims = std::vector<PrizeClaimUpdate>;
  using Paid = std::vector<Prize>;

  PrizesManager() : AutoRefreshingManager("prizes", PrizesAPIVersion) {}

  std::vector<Prize> Prizes;
  std::vector<PrizeBox> Boxes;
  std::string Error;                                // stays empty, because the data is never refused
  std::int32_t ExpiringSoon = ExpiringSoonDefault;  // default of `SoonTime`, in seconds
  std::int32_t ClaimAllMax = 0;                     // maximum number of ids for ClaimSome
  Action<const Claims&> BoxesClaimed, PrizesClaimed;

  std::int32_t NumPrizesExpiryingSoon() const;
  std::int32_t NumBoxesExpiryingSoon() const;
  std::vector<PrizeBox> UnclaimedBoxes() const;
  std::vector<PrizeBox> GetBoxesFromSource(std::string_view source, bool unclaimed) const;
  const PrizeBox* GetBox(std::string_view boxId) const;  // null if unknown
  std::string ToString() const override;                 // lists all prizes and boxes

  // ---- Claiming
  void ClaimPrize(std::string_view pid, const Action<bool>& cb);  // the callback gets whether it succeeded
  void ClaimPrize(const Prize& prize, const Action<bool>& cb);
  void ClaimBox(std::string_view bid, const Action<const Paid&>& cb);  // the callback gets the prizes paid out
  void ClaimBox(const PrizeBox& box, const Action<const Paid&>& cb);
  void ClaimAll(const Action<std::int32_t>& cb);  // the callback gets the number of prizes paid out; -1: failed
  // Claims several prizes or boxes. The callback gets the number of prizes paid out; -1: failed.
  void ClaimSome(const std::vector<std::string>& ids, PrizeClaimType type, const Action<std::int32_t>& cb);

  // ---- For the hub
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnData(const Json& data, Action<bool> callback) override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  static constexpr std::int32_t ExpiringSoonDefault = 86400;
  void Claim(const std::string& path, Json data, const Action<const std::string&, const Paid&>& cb);
};

}  // namespace Hux::Zentro
