#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/data/Table.h"

struct Item;

// What members of an alliance may ask each other for, and how often they may give it.
struct DonationUtils {
  static bool CanBeRequested(const Item& item, std::string_view faction, std::int32_t commonsLevel);
  static std::int32_t GetDefault(const Table<std::int32_t>& valueMap);
  static std::int32_t GetPersonalDonationCap(const Item& item, const Table<std::int32_t>& valueMap);
  static std::int32_t GetPersonalDonationSendCap(std::string_view itemId);     // limit per sender and request
  static std::int32_t GetPersonalDonationRequestCap(std::string_view itemId);  // limit per request
};
