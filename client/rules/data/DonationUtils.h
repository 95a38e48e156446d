#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/data/Table.h"

struct Item;

// How often an item may be given to members of an alliance.
struct DonationUtils {
  static std::int32_t GetDefault(const Table<std::int32_t>& valueMap);
  static std::int32_t GetPersonalDonationCap(const Item& item, const Table<std::int32_t>& valueMap);
  static std::int32_t GetPersonalDonationSendCap(std::string_view itemId);     // by one player for one request
  static std::int32_t GetPersonalDonationRequestCap(std::string_view itemId);  // for one request
};
