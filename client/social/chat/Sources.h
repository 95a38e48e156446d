#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/sdk/social/AlliancesManager.h"
#include "client/social/chat/Source.h"
#include "client/world/data/ClientContinentContext.h"

namespace SocialActivity {

// Invitations, and requests to join an alliance or for help.
class InviteSource : public Source {
 public:
  struct Settings {
    std::set<std::string, std::less<>> categories;
    bool includeRequests = false, includeSentRequests = false;
    bool includeInvites = false, includeSentInvites = false;
    bool actionableUntilMaxAccepts = false;  // one player may fulfill a request several times
  };

  explicit InviteSource(Settings settings) : m_settings(std::move(settings)) { BuildMessageList(); }
  void OnBecomeVisible() override;
  void OnInviteUpdated(const std::shared_ptr<Hux::Zentro::Invite>& invite);  // null: any may have changed

 private:
  using Invite = std::shared_ptr<Hux::Zentro::Invite>;
  void BuildMessageList();
  void Add(const std::vector<Invite>& invites);
  void Add(const Invite& invite, bool isAnswered);
  bool IsActionable(const Hux::Zentro::Invite& invite) const;

  const Settings m_settings;
  std::vector<Invite> m_cachedInvites;  // keeps answered requests in the list until the channel is opened again
};

// The player's log entries of certain types.
class LogSource : public Source {
 public:
  LogSource(std::shared_ptr<ClientContinentContext> context, std::set<std::string, std::less<>> types)
      : continentContext(std::move(context)), entryTypes(std::move(types)) {
    BuildMessageList();
  }
  void BuildMessageList();
  bool HasAnyActionable() const;

 private:
  const std::shared_ptr<ClientContinentContext> continentContext;
  const std::set<std::string, std::less<>> entryTypes;
};

// The player's mail.
class SystemSource : public Source {
 public:
  SystemSource() { OnMessagesUpdate(); }
  void OnMessagesUpdate();
};

// Results of the player's search for alliances. An empty query finds recommended ones, the best one last.
class AllianceSearchResultsSource : public Source,
                                    public ITextInputAccepter,
                                    public std::enable_shared_from_this<AllianceSearchResultsSource> {
 public:
  bool AcceptEmptyInput() const override { return true; }
  void SubmitInput(const std::string& query, const engine::Json& attributes) override;
  void SaveInput(const std::string& text) override { m_savedInput = text; }
  std::string SavedInput() const override { return m_savedInput; }

 private:
  using Alliance = Hux::Zentro::Alliance;
  void OnFound(const std::string& error, const Hux::Zentro::AlliancesDB& db);
  void OnRecommended(const std::string& error, const Hux::Zentro::AlliancesDB& db);
  static bool HandleSearchErrors(const std::string& error);
  static std::int32_t RecommendationScore(const Alliance& alliance);

  std::int32_t m_lastRecommendFindTS = 0;
  std::string m_savedInput;
};

}  // namespace SocialActivity
