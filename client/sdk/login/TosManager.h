#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// The terms of service, and what the player has agreed to. The backend's record comes with each login.
class TosManager : public SubSystem {
 public:
  // A text that the player must see.
  struct TOSMessage {
    explicit TOSMessage(const Json& table);
    static bool IsValid() { return true; }

    bool Ack;                          // the player must tick it
    std::optional<std::string> Token;  // the text's id; none: a row of links
    bool CPLink, TOSLink, PPLink;      // whether it links to the cookie policy, the terms and the privacy policy
  };
  // A step of the dialog.
  struct TOSSequence {
    explicit TOSSequence(const Json& table);
    static bool IsValid() { return true; }
    std::vector<TOSMessage> Messages;
  };

  bool ShouldPresentToS() const { return HasToSMessageData() && !GetAccepted(); }
  bool ShouldPresentAgeGate() const { return GetAgeGate() >= 1 && !GetAccepted(); }
  bool HasToSMessageData() const { return !GetToSMessages().empty() || GetTosSequenceMessageCount() > 0; }
  const std::vector<TOSMessage>& GetToSMessages() const { return m_messages; }
  const std::vector<TOSSequence>& GetToSSequence() const { return m_sequence; }
  int GetTosSequenceMessageCount() const;

  bool GetAccepted() const;
  int GetAgeGate() const;
  int GetRetries() const;  // -1: unlimited
  int GetToSVersion() const;
  std::string GetRegion() const { return Text("region"); }
  std::string GetToSLink() const { return Text("tosLink"); }
  std::string GetGenericToSLink() const { return Text("genericToS"); }
  std::string GetPrivacyPolicyLink() const { return Text("privacyLink"); }
  std::string GetGenericPrivacyPolicyLink() const { return Text("genericPP"); }
  std::string GetCookiePolicyLink() const { return Text("cookieLink"); }
  std::string GetGachaOddsLink() const { return Text("gachaOddsLink"); }
  std::string GetAdChoiceLink() const { return Text("adChoiceLink"); }
  std::string GetAttributionsLink() const { return Text("attributionsLink"); }
  std::string GetFurtherNoticeLink() const { return Text("furtherNoticeLink"); }
  std::string GetDontSellInfoLink() const { return Text("dontSellInfoLink"); }
  std::string GetSupportCSEmail() const { return Text("supportCSEmail"); }

  bool GetEmailOptin() const;    // the player wants mail from us
  bool GetEmailOptin3P() const;  // the player wants mail from third parties
  bool GetOptout3P() const;      // the player's data must not be shared with third parties
  std::string GetMarketingConsentToken(std::string_view tokenKey) const;
  std::string GetMarketingConsentTokenPBG() const { return GetMarketingConsentToken("pbg"); }
  std::string GetMarketingConsentTokenAffiliates() const { return GetMarketingConsentToken("affiliates"); }

  void Accept();  // GetAccepted() returns true from the next login on
  void UpdateEmailOptin(bool opt, bool opt3p, Action<bool> callback = {});  // receives whether the backend accepted it
  void GetToS(Action<const std::string&, const Json&> callback);  // receives an error or "", and the backend's record

  void SetData(Json data);  // replaces the record

  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }

 private:
  std::string Text(std::string_view key) const;

  Json _data;
  std::vector<TOSSequence> m_sequence;
  std::vector<TOSMessage> m_messages;
};

}  // namespace Hux::Zentro
