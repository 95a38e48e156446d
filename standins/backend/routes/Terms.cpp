// The terms of service, and players' consent.

#include "standins/backend/routes/Terms.h"

#include "client/core/data/Dot.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Pages.h"
#include "standins/backend/Routes.h"

namespace standins {

using engine::Json;
using Hux::Dot;

namespace {

// Returns the key for a person's answers, which count for all of their players.
std::string_view PersonOf(const Call& call) {
  // The id of the first entry decides. Players whose first entries have the same id therefore
  // share their answers.
  const auto identities = call.player["auth"].Members();
  return identities.empty() ? "" : identities[0].value["id"].Text();
}

// Copies of a `Json` table refer to the same table, so what is set through `people` ends up in the
// backend's state.
void SaveAnswer(const Call& call, std::string_view question, const Json& answer) {
  Json people = call.state["terms"];
  const std::string_view person = PersonOf(call);
  // A person's first answer needs a table to go into. Later answers are added to it and replace
  // only those to the same question.
  if (!people[person].IsTable()) people.Set(person, Json::Table());
  Json(people[person]).Set(question, answer);
}

void SendTerms(Call& call) { call.result = TermsOf(call); }
void AcceptTerms(Call& call) { SaveAnswer(call, "accepted", /*answer=*/true); }

// `Dot::Bool` turns whatever the client sent into yes or no before it is stored. The reply
// contains the updated terms.
void SetMailConsent(Call& call) {
  SaveAnswer(call, "email_optin", Dot::Bool("opt", call.data));
  SaveAnswer(call, "email_optin_3p", Dot::Bool("opt3p", call.data));
  SendTerms(call);
}

const Routes routes({{"GET /tos", SendTerms},
                     {"POST /tos/accept", AcceptTerms},
                     {"POST /tos/email_optin", SetMailConsent}});

}  // namespace

// Builds the result in layers, of which later ones win: the file, full links to pages, the default
// consent, and the saved answers.
Json TermsOf(const Call& call) {
  Json terms = ReadTable(call.package, "text/standins/terms.json");
  // The loop goes through a copy because it changes `terms` itself.
  for (const auto& [name, value] : terms.DeepCopy().Members()) {
    if (!value.Text().starts_with(kPages)) continue;
    terms.Set(name, call.url + TranslatedPagePath(call.player["lang"].Text(), value.Text(), call.package));
  }
  if (!call.backend.Settings().hasTerms) terms.Set("accepted", /*value=*/true);
  for (const auto& [name, value] : call.state["terms"][PersonOf(call)].Members()) terms.Set(name, value);
  return terms;
}

}  // namespace standins
