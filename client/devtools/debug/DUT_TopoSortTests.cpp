/*
 * Runs two sorters of dependencies, a plain and a stable one, over small fixed graphs of integers,
 * strings and cog ids, and logs what went in and what came out. Each case builds a list of calls;
 * ReportOf replays it on a fresh sorter and joins a header, a text about the inputs and the sorted
 * result. No case compares the result with an expected order, so whoever reads the log has to
 * judge it. The cases share constant inputs but no sorter, so they don't depend on the order in
 * which they run.
 */
#include "client/devtools/debug/DUT_TopoSortTests.h"

#include <fmt/format.h>

#include <type_traits>
#include <utility>
#include <vector>

#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatStateManager.h"
#include "client/combat/session/DebugManager.h"
#include "client/combat/session/DeployBarManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/session/SimEventDispatcher.h"
#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/sim/FrameFables.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/devtools/debug/DUT_Fabler.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/AppFlowEvents.h"
#include "client/kernel/DrudgeManager.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/kernel/SceneFlowEvents.h"
#include "client/kernel/TopoSort.h"
#include "client/kernel/TopoSortStable.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/startup/StartupSequencer.h"

namespace WylCommon {
namespace {

using Tests = DUT_TopoSortTests;
using Wyl::CCDT::CogId;

// The calls of a sorter: each element with what it depends on.
template <class T>
using SorterCalls = std::vector<std::pair<T, std::vector<T>>>;

// T is deduced from calls, while the caller has to name Sorter. The view in inputs may refer to a
// temporary string, as in GoodReport, because that string lives until the call has returned.
template <class Sorter, class T>
std::string ReportOf(std::string report, const SorterCalls<T>& calls, std::string_view inputs) {
  Sorter sorter;
  for (const auto& [element, dependees] : calls) sorter.AddDepend(element, dependees);
  std::vector<T> sorted;
  sorter.SortDepends(sorted);
  report.append(inputs).append("Results: {");
  for (const T& element : sorted) {
    // The other branch is discarded for CogId, which therefore needs no fmt formatter.
    if constexpr (std::is_same_v<T, CogId>) {
      report += " " + element.ToString();
    } else {
      report += fmt::format(" {}", element);
    }
  }
  return report + " }\n";
}

// ---- Numbers

using PlainInts = TopoSort<int, Tests::AssistTopoSort_EqualInts>;
using StableInts = TopoSortStable<int, Tests::AssistTopoSort_EqualInts>;

// The lists of 6 and 8 are shared by the good, circular, missing and duplicate inputs, so an edit
// changes all of those reports. The text below isn't derived from them and has to be kept in step
// by hand. The list of 10 repeats 1 and 3 on purpose and serves the duplicate case alone.
const std::vector<int> kDependeesOf6{1, 3, 5, 7}, kDependeesOf8{6, 2, 4}, kDependeesOf10{1, 3, 3, 2, 1};
constexpr std::string_view kDependencies =
    "Dependency Inputs:\n"
    "     {6 depends on 1,3,5,7 }\n"
    "     {7 depends on 4 }\n"
    "     {8 depends on 2,4,6 }\n";

// Closes the bracket that the headers leave open after "ascend: ".
std::string Flag(bool ascend) { return ascend ? "True)\n" : "False)\n"; }

// Even the ascending calls aren't a sorted order, since 6 comes before 7 but depends on it. A
// correct result has 4 before 7, 7 before 6 and 6 before 8, for instance 1 2 3 4 5 7 6 8.
SorterCalls<int> GoodInts(bool ascend) {
  SorterCalls<int> calls{{1, {}}, {2, {}}, {3, {}}, {4, {}}, {5, {}}, {6, kDependeesOf6}, {7, {4}}, {8, kDependeesOf8}};
  // Reverses the calls but not the dependee lists, so both directions describe the same graph and
  // differ just in the order of insertion.
  return ascend ? calls : SorterCalls<int>(calls.rbegin(), calls.rend());
}

std::string InputsOf(bool ascend) {
  return fmt::format("Inputs: Order test elements added {{ {} }}\n{}", ascend ? "1 2 3 4 5 6 7 8" : "8 7 6 5 4 3 2 1",
                     kDependencies);
}

template <class Sorter>
std::string GoodReport(const char* header, bool ascend) {
  return ReportOf<Sorter>(header + Flag(ascend), GoodInts(ascend), InputsOf(ascend));
}

template <class Sorter>
std::string CircularReport(const char* header, bool ascend) {
  SorterCalls<int> calls = GoodInts(ascend);
  // The extra calls come last in both directions, so 8 and 5 already have a call when the second
  // one arrives. 5 depending on itself is a cycle of one element, which no order can satisfy.
  calls.push_back({8, {1}});
  calls.push_back({5, {5}});
  return ReportOf<Sorter>(header + Flag(ascend), calls,
                          InputsOf(ascend) +
                              "     {8 depends on 1 } <-- Injects circular dependency\n"
                              "     {5 depends on 5 } <-- Injects circular dependency\n");
}

// 1 to 5 reach the sorter merely as dependees: 1, 3 and 5 through 6, 4 through 7 and 8, and 2
// through 8. The result shows whether the sorter lists them too.
template <class Sorter>
std::string MissingReport(const char* header) {
  const std::string inputs =
      "Inputs: Order test elements added { 8 7 6 }\n"
      " .. these not explicitly added { 5 4 3 2 1 }\n";
  return ReportOf<Sorter>(header, SorterCalls<int>{{8, kDependeesOf8}, {7, {4}}, {6, kDependeesOf6}},
                          inputs + std::string(kDependencies));
}

// ---- Strings

template <class Sorter>
std::string TextReport(const char* header) {
  // The same graph as that of the integers. A name in a dependee list and the element itself are
  // separate strings, equal by content alone. 4Four is the one dependee added too late, after
  // 7Seven, so moving it ahead of 7Seven is enough for a valid order.
  const SorterCalls<std::string> calls{{"3Three", {}},
                                       {"1One", {}},
                                       {"7Seven", {"4Four"}},
                                       {"4Four", {}},
                                       {"2Two", {}},
                                       {"5Five", {}},
                                       {"6Six", {"1One", "3Three", "7Seven", "5Five"}},
                                       {"8Eight", {"6Six", "2Two", "4Four"}}};
  return ReportOf<Sorter>(header, calls,
                          "Inputs: Order test elements added { 3Three 1One 7Seven 4Four 2Two 5Five 6Six 8Eight }\n"
                          "Dependency Inputs:\n"
                          "     {6 depends on 1,3,7,5 }\n"
                          "     {7 depends on 4 }\n"
                          "     {8 depends on 2,4,6 }\n");
}

// ---- Cogs

using CogCalls = SorterCalls<CogId>;
using PlainCogs = TopoSort<CogId, Tests::AssistTopoSort_CogId>;
using StableCogs = TopoSortStable<CogId, Tests::AssistTopoSort_CogId>;
using WylApp::DUT_Fabler;
using WylApp::FrameFables;
using WylApp::SimulacrumAdmin;
using WylApp::StartupSequencer;
using WylCombatSim::SimulacrumDepot;
using WylCombatSim::SimulacrumLogic;
using WylGameplay::AudioManager;
using WylGameplay::CombatLordCog;
using WylGameplay::CombatStateManager;
using WylGameplay::DebugManager;
using WylGameplay::DeployBarManager;
using WylGameplay::GameModeCog;
using WylGameplay::PlayerManager;
using WylGameplay::SimEntityManager;
using WylGameplay::SimEventDispatcher;
using WylGameplay::VisualTransitionCog;

// The tags keep the order of the type arguments. Without arguments the vector is empty, which is
// how Call<T>() states a cog that depends on nothing.
template <class... T>
std::vector<CogId> Ids() {
  return {T::MOD_TAG()...};
}

template <class T, class... Dependees>
CogCalls::value_type Call() {
  return {T::MOD_TAG(), Ids<Dependees...>()};
}

// A fold over + has no value for an empty pack, so at least one type is required.
template <class... T>
std::string Names() {
  return (fmt::format("     {{ {}  CogId: {}", engine::TypeName<T>(), T::MOD_TAG().ToString()) + ...);
}

template <class Sorter>
std::string CogReport(const char* header, const CogCalls& calls) {
  std::string inputs = "Inputs: Order test elements added { ";
  // This part is derived from the calls, so a cog with two calls, such as PlayerManager in
  // LotsOfCogs, is printed twice. The list of names below is fixed and the same for each cog
  // report.
  for (const auto& [cog, dependees] : calls) inputs += cog.ToString() + " ";
  inputs +=
      "}\n"
      "Dependency Inputs:\n"
      "     {lots of MOD_TAGs ... dependencies for some}\n";
  inputs += Names<AppFlowEvents, SceneFlowEvents, GameFlowEvents, DrudgeManager, StartupSequencer, AppFlowEvents,
                  AppFlowEvents, DUT_Fabler, FrameFables, SimulacrumLogic, SimulacrumAdmin, SimulacrumDepot, Tests,
                  VisualTransitionCog, CombatStateManager, DeployBarManager, SimEntityManager, SimEventDispatcher,
                  GameModeCog, CombatLordCog, PlayerManager, AudioManager, QuestManager, DebugManager>();
  return ReportOf<Sorter>(header, calls, inputs);
}

CogCalls GoodCogs(bool hasFables) {
  CogCalls calls{Call<AppFlowEvents>(), Call<SceneFlowEvents>(), Call<GameFlowEvents>(), Call<DrudgeManager>(),
                 Call<StartupSequencer>()};
  // Without this call FrameFables is still named as a dependee of DUT_Fabler, so the sorter meets
  // an element that was not added itself.
  if (hasFables) calls.push_back(Call<FrameFables>());
  // SimulacrumLogic needs SimulacrumAdmin, which needs SimulacrumDepot. They are added in just
  // that order, so a sorter has to turn the three around.
  const CogCalls others{Call<DUT_Fabler, FrameFables>(),
                        Call<SimulacrumLogic, SimulacrumAdmin>(),
                        Call<SimulacrumAdmin, SimulacrumDepot>(),
                        Call<SimulacrumDepot>(),
                        Call<Tests, DrudgeManager>(),
                        Call<VisualTransitionCog>(),
                        Call<CombatStateManager>(),
                        Call<DeployBarManager>(),
                        Call<SimEntityManager>(),
                        Call<SimEventDispatcher>(),
                        Call<GameModeCog>(),
                        Call<CombatLordCog>(),
                        Call<AudioManager>(),
                        Call<PlayerManager>(),
                        Call<QuestManager>(),
                        Call<DebugManager>()};
  calls.insert(calls.end(), others.begin(), others.end());
  return calls;
}

// The first 22 calls add each cog once, and ten more give ten of them a second list. The graph has
// no cycle, so a valid order exists. It has to respect chains such as AppFlowEvents,
// DrudgeManager, VisualTransitionCog, QuestManager, where each is needed by the next.
CogCalls LotsOfCogs() {
  CogCalls calls{Call<AppFlowEvents>(),
                 Call<SceneFlowEvents>(),
                 Call<GameFlowEvents>(),
                 Call<DrudgeManager, AppFlowEvents, SceneFlowEvents, GameFlowEvents>(),
                 Call<StartupSequencer>(),
                 Call<FrameFables>(),
                 Call<DUT_Fabler, FrameFables>(),
                 Call<SimulacrumLogic, SimulacrumAdmin>(),
                 Call<SimulacrumAdmin>(),
                 Call<SimulacrumDepot>(),
                 Call<Tests, DrudgeManager>(),
                 Call<VisualTransitionCog>(),
                 Call<CombatStateManager>(),
                 Call<DeployBarManager>(),
                 Call<SimEntityManager>(),
                 Call<SimEventDispatcher>(),
                 Call<GameModeCog>(),
                 Call<CombatLordCog, GameModeCog>(),
                 Call<AudioManager>(),
                 Call<PlayerManager>(),
                 Call<QuestManager>(),
                 Call<DebugManager>()};
  const auto commonDependees = Ids<SimulacrumLogic, FrameFables, StartupSequencer, DrudgeManager>();
  // Second calls for nine cogs, in the reverse order of their first ones. CombatLordCog thus has
  // dependees from two calls: GameModeCog from the first and the common four from this one.
  for (const CogId cog : Ids<PlayerManager, AudioManager, CombatLordCog, GameModeCog, SimEventDispatcher,
                             SimEntityManager, DeployBarManager, CombatStateManager, VisualTransitionCog>()) {
    calls.emplace_back(cog, commonDependees);
  }
  calls.push_back(
      Call<QuestManager, VisualTransitionCog, SimulacrumLogic, FrameFables, StartupSequencer, DrudgeManager>());
  return calls;
}

}  // namespace

// ---- The cases

void DUT_TopoSortTests::TestTopoSort_Good_Int(bool ascend) {
  log.Info(GoodReport<PlainInts>("TopSort:Good: Good inputs (ascend: ", ascend));
}
void DUT_TopoSortTests::TestTopoSortStable_Good_Int(bool ascend) {
  log.Info(GoodReport<StableInts>("TopoSortStable:Good: Good inputs (ascend: ", ascend));
}

void DUT_TopoSortTests::TestTopoSort_Good_ModTags() {
  // The plain sorter gets the calls without FrameFables and the stable one those with it, so the
  // two reports differ in input as well as in sorter.
  log.Info(CogReport<PlainCogs>("TopSort:Good: Wyl.CCDT.CogId (hypothetical)\n", GoodCogs(false)));
}
void DUT_TopoSortTests::TestTopoSortStable_Good_ModTags() {
  log.Info(CogReport<StableCogs>("TopoSortStable:Good: Wyl.CCDT.CogId (hypothetical)\n", GoodCogs(true)));
}

void DUT_TopoSortTests::TestTopoSort_Evil_Int_Circular(bool ascend) {
  log.Info(CircularReport<PlainInts>("TopSort:Evil: Circular Dependencies (ascend: ", ascend));
}
void DUT_TopoSortTests::TestTopoSortStable_Evil_Int_Circular(bool ascend) {
  log.Info(CircularReport<StableInts>("TopoSortStable:Evil: Circular Dependencies (ascend: ", ascend));
}

void DUT_TopoSortTests::TestTopoSort_Evil_StringLiterals() {
  log.Info(TextReport<TopoSort<std::string, AssistTopoSort_String>>("TopSort:Evil: String Literals\n"));
}
void DUT_TopoSortTests::TestTopoSortStable_Evil_Literals() {
  log.Info(TextReport<TopoSortStable<std::string, AssistTopoSort_String>>("TopSortStable:Evil: String Literals\n"));
}

void DUT_TopoSortTests::TestTopoSort_Evil_MissingDeps() {
  log.Info(MissingReport<PlainInts>("TopSort:Evil: Missing Dependencies\n"));
}
void DUT_TopoSortTests::TestTopoSortStable_Evil_MissingDeps() {
  log.Info(MissingReport<StableInts>("TopSortStable:Evil: Missing Dependencies\n"));
}

void DUT_TopoSortTests::TestTopoSortStable_Evil_DupeDependee() {
  // Each id from 1 to 10 has a call, so nothing is missing and the repeated dependees stand out.
  // 10 names three distinct elements in five entries; a correct result still lists each element
  // once, with 1, 2 and 3 before 10.
  const SorterCalls<int> calls{
      {8, kDependeesOf8},  {5, {}}, {7, {4}}, {4, {}}, {6, kDependeesOf6}, {3, {}}, {2, {}}, {9, {1, 1}}, {1, {}},
      {10, kDependeesOf10}};
  const std::string inputs =
      "Inputs: Order test elements added { 8 5 7 4 6 3 2 9 1 10 }\n"
      " .. these not explicitly added { }\n";
  log.Info(ReportOf<StableInts>("TopSortStable:Evil: Duplicated Dependee\n", calls,
                                inputs + std::string(kDependencies) +
                                    "     {9 depends on 1 1 } <-- Duplicate dependee\n"
                                    "     {10 depends on 1 3 3 2 1 } <-- Duplicate dependee\n"));
}

void DUT_TopoSortTests::TestTopoSortStable_Evil_LotsDeps() {
  log.Info(
      CogReport<StableCogs>("TopoSortStable:Evil: Lots Dependencies Wyl.CCDT.CogId (hypothetical)\n", LotsOfCogs()));
}

}  // namespace WylCommon
