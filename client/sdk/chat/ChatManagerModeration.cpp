/*
 * Sends the players' reports, translation corrections and votes to the chat server as RPCs with
 * positional arguments. Requests pass through CallServer, and those that answer with a record go
 * through CallServerForRecord, which turns the reply into either a typed record or an error text.
 * Work is fetched in pages: the caller hands back the previous result, whose cursor tells the
 * server where to go on.
 */
#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

// Returns the cursor of the next page, reduced to the fields that the server reads.
Json Cursor(const Json* resume) {
  // Without a previous page the server gets an empty table, not null, so the argument keeps its
  // position and type.
  if (!resume) return Json::Table();
  Json cursor = Json::Table({{"urlsafe_cursor", (*resume)["urlsafe_cursor"]},
                             {"query_num", Dot::Integer("query_num", *resume)},
                             {"userid", Dot::String("userid", *resume)}});
  for (const char* name : {"source_languages", "languages", "dest_languages"}) cursor.Set(name, (*resume)[name]);
  return cursor;
}

}  // namespace

// The reply is queued in `_deffered`, so `cb` runs on the main thread during Update.
void ChatManager::CallServer(const std::string& method, Json args, Action<const std::string&, const Json&> cb) {
  if (_socket.State() == Net::WebSocketState::Open) _socket.RPC(method, std::move(args), std::move(cb), _deffered);
}

// A reply can fail in two ways: the call itself reports an error, or it arrives without a true
// "success" and carries the reason as a string in "result". Both reach `cb` as an error with a
// null record. An empty `cb` is allowed; the request is still sent.
template <class Record>
void ChatManager::CallServerForRecord(const std::string& method, Json args, OnRecord<Record> cb) {
  CallServer(method, std::move(args), [method, cb = std::move(cb)](const std::string& error, const Json& reply) {
    if (!cb) return;
    if (!error.empty()) return cb(error, nullptr);
    if (Dot::Bool("success", reply)) {
      // The record lives on this stack frame, so `cb` must copy what it wants to keep after
      // returning.
      const auto record = engine::ReadRecord<Record>(Dot::Object("result", reply, Json::Table()), method);
      return cb("", &record);
    }
    const std::string reason = Dot::String("result", reply);
    Debug::Log("{0}: {1}", method, reason);
    cb(reason, nullptr);
  });
}

void ChatManager::Report(const ChatItem& item) {
  const User* user = Hub().LoginManager->LocalUser();
  if (!user) return;  // the session ended while the player was being asked
  CallServer("report", Json::List({item.ToJson(), user->Puid}), {});
}

// The callback gets only the call's error and the success flag. A refusal by the server therefore
// arrives as an empty error with false, without its reason.
void ChatManager::ReportBadTranslation(const ChatItem& item, std::string_view badTransLangCode,
                                       Action<const std::string&, bool> cb) {
  CallServer("report_bad_translation", Json::List({item.ToJson(), badTransLangCode}),
             [cb = std::move(cb)](const std::string& error, const Json& reply) {
               if (cb) cb(error, Dot::Bool("success", reply));
             });
}

void ChatManager::GetCorrectionWork(const std::vector<std::string>& languageCodes, std::int32_t count,
                                    const TranslationCorrections* previous, OnRecord<TranslationCorrections> cb) {
  CallServerForRecord("get_correction_work",
                      Json::List({languageCodes, count, Cursor(previous ? &previous->resume : nullptr)}),
                      std::move(cb));
}

void ChatManager::SubmitCorrection(const TranslationCorrectionItem& item, std::string_view correctedText,
                                   std::string_view rule, OnRecord<TranslationCorrectionResult> cb) {
  CallServerForRecord("submit_correction", Json::List({engine::WriteRecord(item), correctedText, rule}), std::move(cb));
}

void ChatManager::GetTranslationToVoteOn(const std::vector<std::string>& languageCodes, std::int32_t count,
                                         const TranslationCorrection* previous, OnRecord<TranslationCorrection> cb) {
  CallServerForRecord("get_translation_to_vote_on",
                      Json::List({languageCodes, count, Cursor(previous ? &previous->resume : nullptr)}),
                      std::move(cb));
}

void ChatManager::VoteForTranslation(const ReportedTranslation& translation, std::string_view correctedText,
                                     OnRecord<TranslationVoteResult> cb) {
  // The corrected text travels inside the translation's own object, so the server receives one
  // argument here, unlike in SubmitCorrection.
  Json vote = engine::WriteRecord(translation);
  vote.Set("corrected_text", correctedText);
  CallServerForRecord("vote_for_translation", Json::List({vote}), std::move(cb));
}

}  // namespace Hux::Zentro
