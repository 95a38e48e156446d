#pragma once

#include <cstdint>
#include <string>

namespace WylGameplay {

enum class enCombatErrorCodes : std::int64_t {
  None = 0,
  NETWORKERR_IndexRebaseNetwork = 65792,
  NETWORKERR_ClientSocket,
  COMBATERR_IndexRebaseClientCombat = 262400,
  COMBATERR_PrepReplyEmpty,
  COMBATERR_PrepMissingEntry,
  COMBATERR_PrepResponseNull,
  COMBATERR_ClientCombatRedirect,
  COMBATERR_ClientCombatRedirectExhaustion,
  COMBATERR_ClientProdderConnect,
  COMBATERR_ProdderFlatOutFailed,
  COMBATERR_ProdderCombatFinished,
  COMBATERR_InitialStateTimeout,
  COMBATERR_InitialStateReRequest,
  COMBATERR_FirstSnapTimeout,
  COMBATERR_ClientProdderUnresponsive,
  COMBATERR_NoServerResponse,
  COMBATERR_MissingRepeaters,
};

// Why a battle cannot begin or go on, and what the player reads about it.
struct CombatErrorEvent {
  enCombatErrorCodes combatErrorCode = enCombatErrorCodes::None;
  std::string strModalErrorMessage;
};

}  // namespace WylGameplay
