#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "client/store/GachaModal.h"

// Opens chests that the player has earned, as soon as the backend has granted their tokens.
struct GachaSpinManager {
  using Tokens = std::vector<std::string>;
  using TokenCounts = std::map<std::string, std::int32_t>;

  // If the backend takes longer than 4 seconds to grant the tokens, nothing opens and the callback is never called.
  static void OpenGachaSpinWithToken(const std::string& token, const std::string& titleText,
                                     const std::string& flavorText, const Hux::Action<>& closeCallback,
                                     const GachaModal::Quantities& additionalDisplayItems = {}) {
    Open({token}, titleText, flavorText, closeCallback, additionalDisplayItems);
  }
  static void OpenGachaSpinWithTokens(const Tokens& requiredTokens, const std::string& titleText,
                                      const std::string& flavorText, const Hux::Action<>& closeCallback) {
    Open(requiredTokens, titleText, flavorText, closeCallback, {});
  }

  // Opens the chests that the player earned with trading boats and had not opened when an earlier session ended. The
  // store has no card for them.
  static void OpenUnopenedChests();

  static TokenCounts GetTokenCounts(const Tokens& tokens);
  static bool HasAllRequiredTokens(const TokenCounts& requiredTokens);

 private:
  static void Open(const Tokens& tokens, const std::string& titleText, const std::string& flavorText,
                   const Hux::Action<>& closeCallback, const GachaModal::Quantities& additionalDisplayItems);
};
