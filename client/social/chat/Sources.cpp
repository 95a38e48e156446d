/*
 * Fills the chat's lists with invites, log entries, mail and found alliances. The first three
 * kinds rebuild `messages` from a manager found through the Hub and then call Notify(); without
 * the manager the list is empty, but listeners are still told. The alliance search is asynchronous
 * instead: SubmitInput() sends a query, and OnFound() or OnRecommended() replaces the list when
 * the reply arrives.
 */
#include "client/social/chat/Sources.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/logs/LogManager.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using Hux::Dot;
using Hux::Localizer;
using Hux::Time;
using Hux::Zentro::AlliancesDB;
using Hux::Zentro::AlliancesManager;
using Hux::Zentro::Hub;
using Hux::Zentro::InvitesManager;

namespace SocialActivity {

// ---- Invitations and requests

void InviteSource::OnBecomeVisible() {
  // Clearing must come before the rebuild, which would otherwise list the answered requests again.
  m_cachedInvites.clear();
  BuildMessageList();
}

void InviteSource::OnInviteUpdated(const Invite& invite) {
  const auto isListed = [&] {
    if (!m_settings.categories.contains(invite->category)) return false;
    const bool isRequest = invite->type == invite->kRequest;
    return isRequest ? m_settings.includeRequests || m_settings.includeSentRequests
                     : m_settings.includeInvites || m_settings.includeSentInvites;
  };
  // The null test must stay first, because isListed() dereferences the invite.
  if (!invite || isListed()) BuildMessageList();
}

void InviteSource::BuildMessageList() {
  messages.clear();
  if (const auto* service = Hub::Find<InvitesManager>()) {
    if (m_settings.includeInvites) Add(service->invites());
    if (m_settings.includeSentInvites) Add(service->sentInvites());
    if (m_settings.includeRequests) {
      for (const Invite& request : service->requests()) {
        // Matches by id, since an update may bring a new object for the same request. The newer
        // object takes the old one's place, so the request keeps its position. A request that is
        // already fulfilled when first seen is not added.
        const auto cached =
            std::ranges::find(m_cachedInvites, request->id, [](const Invite& each) { return each->id; });
        if (cached != m_cachedInvites.end()) {
          *cached = request;
        } else if (!request->IsFulfilled()) {
          m_cachedInvites.push_back(request);
        }
      }
      for (const Invite& request : m_cachedInvites) {
        // A cached request that the service no longer has counts as answered. If A and B were
        // listed and the service now has only B, both stay in the list, but A is no longer
        // actionable. The comparison works on pointers, so the cache must have been refreshed
        // above.
        Add(request, !engine::Contains(service->requests(), request));
      }
    }
    if (m_settings.includeSentRequests) Add(service->sentRequests());
  }
  // Entries with the same time keep the order in which the blocks above added them.
  std::ranges::stable_sort(messages, {}, [](const Entry& entry) { return entry->TS(); });
  Notify();
}

void InviteSource::Add(const std::vector<Invite>& invites) {
  for (const Invite& invite : invites) Add(invite, /*isAnswered=*/false);
}

void InviteSource::Add(const Invite& invite, bool isAnswered) {
  if (!invite->IsValid() || !m_settings.categories.contains(invite->category)) return;
  messages.push_back(std::make_shared<Message>(invite, !isAnswered && IsActionable(*invite)));
}

bool InviteSource::IsActionable(const Hux::Zentro::Invite& invite) const {
  constexpr std::int32_t kMaxHelps = 1000;  // limits `maxHelps`, which comes from another player's client
  const Hux::Zentro::Id me = LocalPlayerUtils::uid();
  // Without `maxHelps`, the invite's own maximum counts, but at least 1. An explicit 0 stays 0,
  // and then nobody can act on the request.
  const std::int32_t limit =
      std::min(Dot::Integer("data.maxHelps", invite.data, std::max(invite.GetMaxAccepts(), 1)), kMaxHelps);
  if (invite.sender == me || std::ssize(invite.acceptedTargets) >= limit) return false;
  return m_settings.actionableUntilMaxAccepts || !engine::Contains(invite.acceptedTargets, me);
}

// ---- The log

void LogSource::BuildMessageList() {
  messages.clear();
  if (const auto* log = Hub::Find<LogManager>()) {
    for (const auto& entry : log->Data().logEntries) {
      // An empty set of types lists nothing, rather than everything.
      if (!entryTypes.contains(entry->logType)) continue;
      messages.push_back(std::make_shared<Message>(entry, entry->CanClaim(continentContext.get())));
    }
  }
  Notify();
}

// Asks the entries anew instead of reading `isActionable`, which was fixed when the list was
// built.
bool LogSource::HasAnyActionable() const {
  return std::ranges::any_of(messages,
                             [this](const Entry& entry) { return entry->logEntry->CanClaim(continentContext.get()); });
}

// ---- Mail

void SystemSource::OnMessagesUpdate() {
  messages.clear();
  if (const auto* inbox = Hub::Find<Hux::Zentro::MessageManager>()) {
    for (const auto& mail : inbox->Messages) messages.push_back(std::make_shared<Message>(mail));
  }
  // The arguments are swapped, so the list runs in the reverse of the order given by IsBefore().
  std::ranges::stable_sort(
      messages, [](const Entry& a, const Entry& b) { return b->systemMessage->IsBefore(*a->systemMessage); });
  Notify();
}

// ---- Searching for alliances

void AllianceSearchResultsSource::SubmitInput(const std::string& query, const engine::Json&) {
  constexpr std::int32_t RECOMMEND_TIMEOUT_SEC = 5;
  const std::string words(engine::Trim(query));
  // Wraps a handler for a reply that may come after the source is gone; the weak pointer then
  // makes the reply do nothing. weak_from_this() works only once a shared_ptr owns the source, so
  // a constructor can't submit a query.
  const auto whileAlive = [this](void (AllianceSearchResultsSource::*handler)(const std::string&, const AlliancesDB&)) {
    return [source = weak_from_this(), handler](const std::string& error, const AlliancesDB& db) {
      if (const auto alive = source.lock()) (alive.get()->*handler)(error, db);
    };
  };
  // Saved before anything can return early, so the trimmed query is kept even when no search is
  // sent.
  SaveInput(words);
  auto* alliances = Hub::Find<AlliancesManager>();
  if (!alliances) return;
  const std::string faction = LocalPlayerUtils::Faction();
  if (words.empty()) {
    // The time is stored even if no request is sent, so each empty query restarts the wait. With
    // empty queries at 100, 104 and 108, only the first is sent, and the next can go out at 114.
    const std::int32_t lastSearch = std::exchange(m_lastRecommendFindTS, Time::Now());
    if (lastSearch + RECOMMEND_TIMEOUT_SEC < Time::Now()) {
      alliances->FindRecommendedAlliances(faction, Hub::Find<WorldManager>()->CID,
                                          whileAlive(&AllianceSearchResultsSource::OnRecommended));
    }
  } else {
    alliances->FindAlliances(/*name=*/words, /*tag=*/words, faction, /*pubType=*/"", /*exactMatch=*/false,
                             /*maxResults=*/10, whileAlive(&AllianceSearchResultsSource::OnFound));
  }
}

// Returns true if it has shown an error. A lost connection gives false without a message, which is
// why OnRecommended() also tests for an empty error and so keeps its old list.
bool AllianceSearchResultsSource::HandleSearchErrors(const std::string& error) {
  if (error.empty() || error == "ID_ZENTRO_ERROR_NOT_CONNECTED") return false;
  AllianceStore::ShowError(error, "ID_ALLIANCE_FIND_ERR_");
  return true;
}

void AllianceSearchResultsSource::OnFound(const std::string& error, const AlliancesDB& db) {
  if (HandleSearchErrors(error)) return;
  messages.clear();
  for (const auto& alliance : db.searchResults) {
    if (alliance->faction != LocalPlayerUtils::Faction()) continue;
    messages.push_back(std::make_shared<Message>(alliance, MessageContext::SearchedAlliance));
  }
  if (db.searchResults.empty()) {
    // Only the constructor for alliances takes a MessageContext, so the null pointer becomes an
    // empty `alliance`.
    messages.push_back(std::make_shared<Message>(nullptr, MessageContext::NoSearchResults));
  }
  Notify();
}

void AllianceSearchResultsSource::OnRecommended(const std::string& error, const AlliancesDB& db) {
  if (HandleSearchErrors(error) || !error.empty()) return;
  // A copy, because the database is const and the list is filtered and sorted.
  AlliancesDB::Alliances alliances = db.recommendedResults;
  std::erase_if(alliances, [](const auto& alliance) { return alliance->faction != LocalPlayerUtils::Faction(); });
  std::ranges::stable_sort(alliances, {}, [](const auto& alliance) { return RecommendationScore(*alliance); });
  messages.clear();
  for (const auto& alliance : alliances) {
    messages.push_back(std::make_shared<Message>(alliance, MessageContext::RecommendedAlliance));
  }
  Notify();
}

// The bonuses rank met requirements above a shared language, and that above activity, while fewer
// than 1000 members are active. Three active members with requirements met give 10003; 50 with the
// same language give 1050.
std::int32_t AllianceSearchResultsSource::RecommendationScore(const Alliance& alliance) {
  constexpr std::int32_t kMemberConsideredInactiveLoginThreshold = Time::kSecondsPerDay, kSameLanguageBonus = 1000,
                         kRequirementsMetBonus = 10000;
  std::int32_t score = alliance.GetMembersThatLoggedInWithin(kMemberConsideredInactiveLoginThreshold);
  if (alliance.language == Localizer::GetZentroLanguageCode(Localizer::Current())) score += kSameLanguageBonus;
  if (alliance.CheckMemberJoinRequirementsGTE("gamestats.pcs", LocalPlayerUtils::GetStat("pcs"))) {
    score += kRequirementsMetBonus;
  }
  return score;
}

}  // namespace SocialActivity
