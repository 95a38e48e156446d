/*
 * Keeps the backend's consent record and answers questions about it. Connect takes the "tos" table
 * out of the login's data and passes it to SetData, which stores the record for the getters of
 * single values and parses messages and steps into lists. Of the requests to the backend, only
 * UpdateEmailOptin puts its reply into the record.
 */
#include "client/sdk/login/TosManager.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"

namespace Hux::Zentro {

TosManager::TOSMessage::TOSMessage(const Json& table)
    : Ack(Dot::Bool("ack", table)),
      Token(Dot::String("token", table, std::nullopt)),
      CPLink(Dot::Bool("cplink", table)),
      TOSLink(Dot::Bool("toslink", table)),
      PPLink(Dot::Bool("pplink", table)) {}

TosManager::TOSSequence::TOSSequence(const Json& table) : Messages(Dot::List<TOSMessage>("messages", table)) {}

void TosManager::Connect() {
  SetData(Dot::Object("tos", Hub().LoginManager->LoginData()));
  SetState(SubSystemState::Connected);
}

void TosManager::SetData(Json data) {
  _data = std::move(data);
  // Both lists are rebuilt with each record, so they always match `_data`. References obtained
  // from GetToSMessages or GetToSSequence must not be kept across this.
  m_messages = Dot::List<TOSMessage>("messages", _data);
  m_sequence = Dot::List<TOSSequence>("sequence", _data);
}

int TosManager::GetTosSequenceMessageCount() const {
  std::size_t count = 0;
  // Steps without messages add nothing: two steps with 0 and 2 messages give 2.
  for (const TOSSequence& step : m_sequence) count += step.Messages.size();
  return static_cast<int>(count);
}

std::string TosManager::Text(std::string_view key) const { return Dot::String(key, _data); }
bool TosManager::GetAccepted() const { return Dot::Bool("accepted", _data); }
int TosManager::GetAgeGate() const { return Dot::Integer("ageGate", _data); }
int TosManager::GetRetries() const { return Dot::Integer("retries", _data, -1); }
int TosManager::GetToSVersion() const { return Dot::Integer("version", _data); }
bool TosManager::GetEmailOptin() const { return Dot::Bool("email_optin", _data); }
bool TosManager::GetEmailOptin3P() const { return Dot::Bool("email_optin_3p", _data); }
bool TosManager::GetOptout3P() const { return Dot::Bool("optout_3p", _data); }

std::string TosManager::GetMarketingConsentToken(std::string_view tokenKey) const {
  return Dot::String(tokenKey, _data["marketingConsentToken"]);
}

void TosManager::Accept() { Hub().ApiEndPoint()->Post("/tos/accept", {}); }

void TosManager::UpdateEmailOptin(bool opt, bool opt3p, Action<bool> callback) {
  const auto onReply = [this, session = Hub().Session(), callback = std::move(callback)](const std::string& error,
                                                                                         const Json& record) {
    if (record.IsTable() && session == Hub().Session()) SetData(record);  // another player may have logged in since
    // Runs even if the session has changed and the record was ignored, so the caller always learns
    // the outcome of a reply; only the error decides it.
    if (callback) callback(error.empty());
  };
  Hub().ApiEndPoint()->Post("/tos/email_optin", {{"opt", opt}, {"opt3p", opt3p}}, onReply);
}

void TosManager::GetToS(Action<const std::string&, const Json&> callback) {
  Hub().ApiEndPoint()->Get("/tos", {}, std::move(callback));
}

}  // namespace Hux::Zentro
