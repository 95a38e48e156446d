#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "client/store/GachaModal.h"

// Opens chests whose tokens the backend gives for something that the player does, as soon as he has them.
struct GachaSpinManager {
  using Tokens = std::vector<std::string>;
  using TokenCounts = std::map<std::string, std::int32_t>;

  // Tokens that take longer than 4 seconds open nothing, and the callback does not come.
  static void OpenGachaSpinWithToken(const std::string& token, const std::string& titleText,
                                     const std::string& flavorText, const Hux::Action<>& closeCallback,
                                     const GachaModal::Quantities& additionalDisplayItems = {}) {
    Open({token}, titleText, flavorText, closeCallback, additionalDisplayItems);
  }
  static void OpenGachaSpinWithTokens(const Tokens& requiredTokens, const std::string& titleText,
                                      const std::string& flavorText, const Hux::Action<>& closeCallback) {
    Open(requiredTokens, titleText, flavorText, closeCallback, {});
  }

  // Chests of boats that a session has ended before. The store has no card for them.
  static void OpenLeftovers();

  static TokenCounts GetTokenCounts(const Tokens& tokens);
  static bool HasAllRequiredTokens(const TokenCounts& requiredTokens);

 private:
  static void Open(const Tokens& tokens, const std::string& titleText, const std::string& flavorText,
                   const Hux::Action<>& closeCallback, const GachaModal::Quantities& additionalDisplayItems);
};
