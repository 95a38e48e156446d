/*
 * Defines the records that ChatManager exchanges with the chat server about translations. Each
 * describe() pairs members with their JSON keys for engine::ReadRecord and engine::WriteRecord, so
 * a member can be renamed freely, but a key is part of the protocol. Corrections and votes are
 * separate flows, each with a page to fetch and a result for what the player submits.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Json.h"

// Players improve machine translations: they report bad ones, correct them, and vote on corrections.
namespace Hux::Zentro {

// Travels both ways: it arrives inside TranslationCorrections, and SubmitCorrection sends it back
// whole, with the player's text as a separate argument.
struct TranslationCorrectionItem {
  std::int32_t priority = 0;
  std::string destLang, sourceLang, sourceTextSimplified, destText;

  static void describe(auto& type) {
    using Self = TranslationCorrectionItem;
    type.field("priority", &Self::priority);
    type.field("dest_lang", &Self::destLang);
    type.field("source_lang", &Self::sourceLang);
    type.field("source_text_simplified", &Self::sourceTextSimplified);
    type.field("dest_text", &Self::destText);
  }
};

struct TranslationCorrections {
  std::vector<TranslationCorrectionItem> badTranslations;
  // Pass the whole record to the next GetCorrectionWork call to continue from here; a null pointer
  // there starts without a cursor.
  engine::Json resume = engine::Json::Table();  // cursor of the next page

  static void describe(auto& type) {
    type.field("bad_translations", &TranslationCorrections::badTranslations);
    type.field("resume", &TranslationCorrections::resume);
  }
};

struct TranslationCorrectionResult {
  std::string status;
  bool readyToVote = false, correctionAccepted = false;

  static void describe(auto& type) {
    type.field("status", &TranslationCorrectionResult::status);
    type.field("ready_to_vote", &TranslationCorrectionResult::readyToVote);
    type.field("correction_accepted", &TranslationCorrectionResult::correctionAccepted);
  }
};

struct TranslationCorrection {
  // Stays plain JSON, while VoteForTranslation takes a ReportedTranslation, so the caller has to
  // build that record before voting.
  engine::Json reportedTranslation = engine::Json::Table();
  engine::Json correctionsToVoteOn = engine::Json::List();
  engine::Json resume = engine::Json::Table();

  static void describe(auto& type) {
    type.field("reported_translation", &TranslationCorrection::reportedTranslation);
    type.field("corrections_to_vote_on", &TranslationCorrection::correctionsToVoteOn);
    type.field("resume", &TranslationCorrection::resume);
  }
};

// Has the same fields and keys as TranslationCorrectionItem, but is what a vote refers to.
struct ReportedTranslation {
  std::string sourceTextSimplified, sourceLang, destText, destLang;
  std::int32_t priority = 0;

  static void describe(auto& type) {
    using Self = ReportedTranslation;
    type.field("source_text_simplified", &Self::sourceTextSimplified);
    type.field("source_lang", &Self::sourceLang);
    type.field("dest_text", &Self::destText);
    type.field("dest_lang", &Self::destLang);
    type.field("priority", &Self::priority);
  }
};

struct TranslationVoteResult {
  std::string status;

  static void describe(auto& type) { type.field("status", &TranslationVoteResult::status); }
};

}  // namespace Hux::Zentro
