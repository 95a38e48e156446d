/*
 * Tests sequences from the stored graph to its effects in a running world. A typical test builds
 * nodes and links with Graph, lets SequenceTest run some frames of a quarter of a second, and
 * compares the words that the Say nodes have appended with the expected text. This shows which
 * triggers fired, how often and in which order. Nodes are referred to by the ids that Graph::Add
 * returns; their runtime counterparts are looked up with the same ids once frames have run.
 */
#include <gtest/gtest.h>

#include "client/sequences/BooleanEvaluator.h"
#include "client/sequences/Component.h"
#include "client/sequences/Events.h"
#include "client/sequences/Utils.h"
#include "client/sequences/VariableManager.h"
#include "engine/assets/Resources.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "engine/platform/Directories.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using Hux::Sequence::Utils;
using Hux::Sequence::Value;
using Hux::Sequence::Runtime::Action;
using Hux::Sequence::Runtime::Variable;
using Hux::Sequence::Serialization::Property;
using Hux::Sequence::Serialization::PropertyType;
using Hux::Sequence::Serialization::PropertyValue;

// Appends its word to `said` when it is called.
struct SequenceAction_Say : Action {
  std::string word;
  // Static, because the sequence creates the nodes itself and a graph may hold several of them:
  // they all write to this one text, in the order of the calls.
  static inline std::string said;

  void Say() { said += word + " "; }
  // Lets a test see what an exception inside a chain of triggers does to the other nodes.
  void Fail() { throw std::runtime_error("on purpose"); }
  static void describe(auto& type) {
    Menu(type, "Actions/Say");
    Properties<&SequenceAction_Say::word>(type);
    Entries<&SequenceAction_Say::Say, &SequenceAction_Say::Fail>(type);
  }
};
REGISTER_CLASS(SequenceAction_Say, Action);

namespace {

// Builds a stored graph on a new object. Nodes and links go in as serialized data before the first
// frame; after it, Running gives access to the live variables.
struct Graph {
  explicit Graph(const std::string& name = "Play")
      : object(SceneObject::Create(name)), sequence(*object->Add<Sequence>()) {
    sequence._dontDestroyOnLoad = false;
  }
  // Returns the new node's id. The values go to the last stored node, which is the one just added.
  // Each must hold exactly the type of its property, such as 5.0f for a Float, because
  // Property::SetValue reads it with std::get, which converts nothing.
  int Add(std::string_view type, const std::vector<std::pair<std::string_view, PropertyValue>>& values = {}) {
    const int id = sequence.AddNode(*Utils::GetTypeFromName(type)).id;
    for (const auto& [name, value] : values) Utils::SetProperyValue(sequence.Nodes.back(), name, value);
    return id;
  }
  // Works on the node added last, so the call must directly follow the Add of the node that owns
  // the list. An AddNumber or AddSay in between would make another node the last one.
  void AddTexts(std::string_view list, const std::vector<std::string>& texts) {
    auto& array = *sequence.Nodes.back().GetPropertyArray(list);
    array.Resize(static_cast<int>(texts.size()));
    for (std::size_t i = 0; i < texts.size(); ++i) array.items[i].SetValue(texts[i]);
  }
  int AddNumber(float value) { return Add("SequenceVariable_Number", {{"IntialValue", value}}); }
  int AddLocator(const std::string& name) { return Add("SequenceVariable_Locator", {{"LocatorName", name}}); }
  // Both ids must exist, because the results of FindById are dereferenced. A refused link marks
  // the test as failed but lets it go on.
  void Link(int from, const std::string& output, int to, const std::string& entry) {
    EXPECT_TRUE(sequence.AddLink(*sequence.FindById(from), output, *sequence.FindById(to), entry))
        << output << " > " << entry;
  }
  // The link starts at the variable, although it is the reader that uses the value.
  void Read(int variable, int reader, const std::string& field) { Link(variable, "Value", reader, field); }
  void AddSay(int from, const std::string& output, const std::string& word) {
    Link(from, output, Add("SequenceAction_Say", {{"word", word}}), "Say");
  }
  // Needs the id of a variable in a sequence that has run; for another kind of node the cast gives
  // null.
  Variable& Running(int id) const { return *dynamic_cast<Variable*>(sequence.GetNode(id)); }

  // Must stay before `sequence`, whose initializer uses it.
  engine::Ref<SceneObject> object;
  Sequence& sequence;
};

struct SequenceTest : testing::Test {
  // The text is static, so it could still hold words from an earlier test.
  SequenceTest() { SequenceAction_Say::said.clear(); }

  // Returns the words said since the last call and empties the text, so that each run in a test
  // can be checked on its own.
  std::string Run(int frames = 3) {
    world.RunFrames(frames);
    return std::exchange(SequenceAction_Say::said, {});
  }

  engine::World world;
  // 0.25 has an exact binary form, so two frames add up to an interval of 0.5 without rounding.
  const engine::time::FixedStep step{0.25f};
};

// ---- The stored graph

TEST_F(SequenceTest, EditedGraphStaysConsistent) {
  Graph graph;
  Sequence& sequence = graph.sequence;
  const int timer = graph.Add("SequenceAction_Timer");
  const int number = graph.AddNumber(2);
  const int say = graph.Add("SequenceAction_Say");
  graph.Read(number, timer, "Interval");
  graph.Link(timer, "OnTimer", say, "Say");
  EXPECT_FALSE(sequence.AddLink(timer, "OnTimer", say, "Say"));  // already exists
  // Also removes the link to Interval, which leaves only the one from OnTimer to Say.
  sequence.RemoveNode(number);
  EXPECT_EQ(sequence.Links.size(), 1u);
  EXPECT_EQ(graph.AddNumber(1), 4);  // ids are not reused
  // No node has the id 9, so the group is invalid.
  sequence.Groups.push_back({"All", "Yellow", {9}});
  EXPECT_TRUE(Utils::InvalidGroup(sequence, sequence.Groups[0]));
  // Restarts the ids at 1, but keeps the groups.
  sequence.Clear();
  EXPECT_EQ(graph.AddNumber(1), 1);
  EXPECT_EQ(sequence.Groups.size(), 1u);
}

TEST_F(SequenceTest, StoredNodesAreUpdatedToMatchTheirTypes) {
  auto node = Utils::CreateSerializationNode(*Utils::GetTypeFromName("SequenceVariable_Locator"), 1);
  EXPECT_EQ(node.FindByHint("Locator")->name, "LocatorName");
  node.GetOrAddProperty("gone");
  node.properties.erase(node.properties.begin());
  // Must drop "gone", which is no field of the type, and must leave the node with "targetScene"
  // although its first property was erased.
  Utils::UpdateSerializationNode(node);
  EXPECT_FALSE(node.GetProperty("gone"));
  EXPECT_TRUE(node.GetProperty("targetScene"));

  Property property;
  property.type = PropertyType::Color;
  property.SetValue(engine::Color{1, 0.5f, 0, 1});
  // Only the type changes, not the stored components: red and green of the color become x and y.
  property.type = PropertyType::Vector2;
  EXPECT_EQ(property.GetValue(), PropertyValue(engine::Vector2(1, 0.5f)));
}

TEST_F(SequenceTest, OnlyMatchingEndsCanBeLinked) {
  using Result = Utils::ValidateLinkResult;
  // InvalidType means that a variable of the wrong kind is linked to a variable field. InvalidLink
  // means that the two ends do not form a pair at all, such as an output linked to a variable
  // field.
  const std::tuple<const char*, const char*, const char*, const char*, Result> cases[] = {
      {"SequenceAction_Lerp", "Finished", "SequenceAction_Timer", "Start", Result::Ok},
      {"SequenceAction_Random", "Triggers[2]", "SequenceAction_Timer", "Start", Result::Ok},
      {"SequenceVariable_Number", "Value", "SequenceAction_Timer", "Interval", Result::Ok},
      {"SequenceVariable_Number", "", "SequenceAction_SendMessage", "arg", Result::Ok},
      {"SequenceVariable_Number", "Value", "SequenceAction_Lerp", "Target", Result::InvalidType},
      {"SequenceVariable_Number", "Value", "SequenceVariable_GameObject", "Value", Result::InvalidLink},
      {"SequenceAction_Lerp", "Finished", "SequenceAction_Lerp", "Target", Result::InvalidLink},
      {"SequenceAction_Lerp", "Finished", "SequenceAction_Lerp", "Stop", Result::InvalidLink},
      {"SequenceAction_Lerp", "Target", "SequenceAction_Timer", "Interval", Result::InvalidLink}};
  for (const auto& [from, output, to, entry, result] : cases) {
    const auto out = Utils::CreateSerializationNode(*Utils::GetTypeFromName(from), 1);
    const auto in = Utils::CreateSerializationNode(*Utils::GetTypeFromName(to), 2);
    EXPECT_EQ(Utils::ValidateLink(out, output, in, entry), result)
        << from << "." << output << " > " << to << "." << entry;
  }
  EXPECT_EQ(Utils::EditorName("Check2", *Utils::GetTypeFromName("SequenceCondition_Equality")), "A > B");
  EXPECT_EQ(Utils::NiceName("_onlyRotateAroundX"), "only Rotate Around X");
}

// ---- Running

// Calls every entry of every type of node.
TEST_F(SequenceTest, AllNodeTypesWorkWithoutLinks) {
  const engine::LogForTest log;
  for (const engine::Class* type : Utils::GetAllTypes()) {
    Graph graph(type->Name());
    const int node = graph.Add(type->Name());
    for (const engine::Method& entry : type->Methods()) {
      // Each entry gets a start event of its own, because an exception ends the whole chain of its
      // event and would keep entries linked later from being called.
      graph.sequence.AddLink(graph.Add("SequenceEvent_SequenceStarted"), "Out", node, entry.name);
    }
    Run();
    EXPECT_TRUE(graph.object) << type->Name();
  }
}

TEST_F(SequenceTest, TriggersCallTheirEntriesInOrder) {
  Graph graph;
  const int started = graph.Add("SequenceEvent_SequenceStarted");
  const int seconds = graph.AddNumber(0.5f);
  const int left = graph.AddNumber(0);
  const int timer = graph.Add("SequenceAction_Timer");
  graph.AddSay(started, "Out", "one");
  graph.AddSay(started, "Out", "two");
  graph.Link(started, "Out", timer, "Start");
  graph.Read(seconds, timer, "Interval");
  graph.Read(left, timer, "RemainingTime");
  graph.AddSay(timer, "OnTimer", "tick");
  EXPECT_EQ(Run(1), "one two ");
  // With the frame that starts the timer, five frames make 1.25 seconds: it ticks at 0.5 and 1.0,
  // and 0.25 seconds remain until 1.5.
  EXPECT_EQ(Run(4), "tick tick ");
  EXPECT_FLOAT_EQ(graph.Running(left).GetValue().Number(), 0.25f);
}

TEST_F(SequenceTest, TimerCanBeStoppedByItsOwnTrigger) {
  Graph graph;
  const int started = graph.Add("SequenceEvent_SequenceStarted");
  const int timer = graph.Add("SequenceAction_Timer");
  graph.Link(started, "Out", timer, "Start");
  graph.AddSay(timer, "OnTimer", "tick");
  // Linked after Say, so the word is still said once before the timer stops.
  graph.Link(timer, "OnTimer", timer, "Stop");
  EXPECT_EQ(Run(5), "tick ");
}

TEST_F(SequenceTest, ExceptionStopsOnlyTheNodeThatThrows) {
  Graph graph;
  const int started = graph.Add("SequenceEvent_SequenceStarted");
  graph.Link(started, "Out", graph.Add("SequenceAction_Say"), "Fail");
  const int timer = graph.Add("SequenceAction_Timer");
  // A separate event, because the exception leaves the first event's Out.Invoke and would skip the
  // links that follow.
  const int other = graph.Add("SequenceEvent_SequenceStarted");
  graph.Link(other, "Out", timer, "Start");
  graph.AddSay(other, "Out", "on");
  const engine::LogForTest log;
  EXPECT_EQ(Run(5), "on ");
}

TEST_F(SequenceTest, CycleStopsOnlyItsOwnChain) {
  Graph graph;
  const int set = graph.Add("SequenceAction_SetValue");
  const int add = graph.Add("SequenceAction_SetValueToNumber");
  graph.Read(graph.AddNumber(1), add, "ToThisNumber");
  graph.Link(graph.Add("SequenceEvent_SequenceStarted"), "Out", set, "Set");
  for (const int next : {set, add}) graph.Link(set, "Finished", next, "Set");  // each call leads to two more
  // Closes the circle through `add` as well. The number of calls grows with each level, so merely
  // returning at the depth limit would leave far too many branches to finish; the exception ends
  // them all at once.
  graph.Link(add, "Finished", set, "Set");
  graph.AddSay(graph.Add("SequenceEvent_SequenceStarted"), "Out", "on");
  const engine::LogForTest log;
  EXPECT_EQ(Run(), "on ");
}

TEST_F(SequenceTest, SecondStartDoesNotDoubleTheLinks) {
  Graph graph;
  graph.AddSay(graph.Add("SequenceEvent_SequenceStarted"), "Out", "started");
  EXPECT_EQ(Run(), "started ");
  // Trigger::Bind only appends, so binding the links of the same nodes again would say the word
  // twice.
  graph.sequence.StartSequence();
  EXPECT_EQ(Run(), "started ");
}

TEST_F(SequenceTest, NewRandomPicksADifferentOutcome) {
  // The number starts at 1 and a pick must differ from it, so it may still be 1 only if there is
  // nothing to pick from.
  for (const int outcomes : {0, 1, 3}) {
    Graph graph;
    const int random = graph.Add("SequenceAction_NewRandom");
    graph.sequence.Nodes.back().GetPropertyArray("PossibleOutcomes")->Resize(outcomes);
    const int number = graph.AddNumber(1);
    graph.Read(number, random, "Number");
    graph.Link(graph.Add("SequenceEvent_SequenceStarted"), "Out", random, "PickANewOne");
    Run();
    EXPECT_EQ(graph.Running(number).GetValue().Number() == 1, outcomes == 0) << outcomes;
  }
}

TEST_F(SequenceTest, ConditionsCallMatchingTriggers) {
  Graph graph;
  SceneObject::Create("Here");
  // The difference in height alone exceeds the Distance of 5 used below, yet "near" is expected:
  // only the 3 units to the side count.
  SceneObject::Create("There")->SetPosition({3, 10, 0});
  const int two = graph.AddNumber(2);
  const int three = graph.AddNumber(3);
  const int here = graph.AddLocator("Here");
  const int there = graph.AddLocator("There");

  const int equality = graph.Add("SequenceCondition_Equality");
  graph.Read(two, equality, "A");
  graph.Read(three, equality, "B");
  // For A = 2 and B = 3, checks 3, 5 and 6 hold. Once A is 3 as well, checks 1, 4 and 5 do.
  // Check2, which is A > B, stays silent both times.
  for (int i = 1; i <= 6; ++i) graph.AddSay(equality, fmt::format("Check{}", i), std::to_string(i));
  const int range = graph.Add("SequenceCondition_InRange", {{"Distance", 5.0f}});
  graph.Read(here, range, "A");
  graph.Read(there, range, "B");
  graph.AddSay(range, "InRange", "near");
  const int choice = graph.Add("SequenceCondition_Switch");
  // The value 2 matches the second text, so the trigger with index 1 fires.
  graph.AddTexts("TestValues", {"1", "2"});
  graph.Read(two, choice, "Value");
  graph.AddSay(choice, "Triggers[1]", "second");
  const int formula = graph.Add("SequenceCondition_BooleanEvaluation");
  // Input[0] is A = 1 and Input[1] is B = 0. "B" is therefore false and "A && !B" true, which
  // fires the trigger with index 1.
  graph.AddTexts("Evaluations", {"B", "A && !B"});
  graph.Read(graph.AddNumber(1), formula, "Input[0]");
  graph.Read(graph.AddNumber(0), formula, "Input[1]");
  graph.AddSay(formula, "Triggers[1]", "formula");
  EXPECT_EQ(Run(), "3 5 6 near second formula ");

  // Notifies only the readers of this variable, so the range and the formula do not check again.
  // The switch does, but 3 is none of its texts and it says nothing.
  graph.Running(two).SetValue(3.0f);
  EXPECT_EQ(Run(), "1 4 5 ");
}

TEST(BooleanEvaluatorTest, ReadsExpressions) {
  using Hux::Sequence::BooleanEvaluator;
  // && binds more tightly than ||: "1 || 0 && (0 || 0)" is 1 || 0, thus true, while reading from
  // left to right would give false.
  for (const char* text : {"1 && 0 || 1", "!0", "((1))", "true or false", "!(1 && 0)", "1 || 0 && (0 || 0)", "!(0)"}) {
    EXPECT_TRUE(BooleanEvaluator::Evaluate(text)) << text;
  }
  for (const char* text : {"0 || 1 && 0", "!(1 && 1)", "FALSE", "!!0"})
    EXPECT_FALSE(BooleanEvaluator::Evaluate(text)) << text;
  // Numbers other than 0 and 1 are refused, as are incomplete expressions and unmatched
  // parentheses.
  for (const char* text : {"", "10", "0.5", "true and not", "(1", "1 &&", "1)", "!!1"}) {
    EXPECT_THROW(BooleanEvaluator::Evaluate(text), std::invalid_argument) << text;
  }
}

static void SayOnMarket(Graph& graph, int priority, bool allowsPropagation, const char* word) {
  const int event = graph.Add(
      "SequenceEvent_GameEvent",
      {{"eventName", std::string("Market")}, {"Priority", priority}, {"AllowPropagation", allowsPropagation}});
  graph.AddSay(event, "Out", word);
}

TEST_F(SequenceTest, EventsReachAllSequencesByPriority) {
  Graph first("First"), second("Second");
  SayOnMarket(first, 1, /*allowsPropagation=*/true, "low");
  SayOnMarket(second, 5, /*allowsPropagation=*/false, "high");
  SayOnMarket(second, 9, /*allowsPropagation=*/true, "highest");
  // Starts both sequences, because event nodes enter the list of their type in Init. An event
  // raised earlier would reach none of them.
  Run();
  const auto raise = [](const char* name) {
    Hux::Sequence::Component::Activate(nullptr, std::string(name), typeid(SequenceEvent_GameEvent));
  };
  raise("Market");
  raise("Flood");
  // Priority 9 comes first and passes the event on, 5 accepts it and stops it, so 1 is not
  // notified. "Flood" matches no eventName.
  EXPECT_EQ(Run(), "highest high ");
  engine::Destroy(second.object);
  Run();
  raise("Market");
  EXPECT_EQ(Run(), "low ");
}

TEST_F(SequenceTest, KillingTwiceEndsOnceAndDestroysTheObject) {
  Graph graph;
  graph.AddSay(graph.Add("SequenceEvent_SequenceKilled"), "Out", "killed");
  const int started = graph.Add("SequenceEvent_SequenceStarted");
  // "Play" is the default name of a Graph's object, so the messages go to the sequence that sends
  // them.
  const int itself = graph.AddLocator("Play");
  for (int i = 0; i < 2; ++i) {
    const int message = graph.Add("SequenceAction_SendMessage", {{"functionName", std::string("KillSequence")}});
    graph.Read(itself, message, "target");
    graph.Link(started, "Out", message, "Fire");
  }
  // Both messages are sent in this frame. From here on `graph.sequence` refers to a destroyed
  // component and must not be used.
  EXPECT_EQ(Run(1), "killed ");
  EXPECT_FALSE(graph.object);
}

TEST_F(SequenceTest, NamedNumbersAreShared) {
  SceneObject::Create("Values")->Add<SequenceVariableManager>();
  Graph first("First"), second("Second");
  const auto addShared = [](Graph& graph) {
    return graph.Add("SequenceVariable_Number", {{"Name", std::string("Boats")}, {"IntialValue", 4.0f}});
  };
  const int written = addShared(first);
  const int read = addShared(second);
  const int equality = second.Add("SequenceCondition_Equality");
  second.Read(read, equality, "A");
  second.Read(second.AddNumber(5), equality, "B");
  second.AddSay(equality, "Check1", "five");
  // Both sequences start with the shared value 4, which does not equal 5.
  EXPECT_EQ(Run(), "");
  // Written through the first sequence, but the condition that must notice it belongs to the
  // second.
  first.Running(written).SetValue(5.0f);
  EXPECT_EQ(Run(), "five ");
  EXPECT_EQ(Hux::Sequence::VariableManager::Instance()->GetNumber("Boats", 0), 5);
}

// Runs the shipped sequence for 15 minutes of game time.
TEST_F(SequenceTest, FerryIsMooredOnlyWhileTheMarketIsOpen) {
  const std::string packageData = engine::directories::PackageData();
  engine::directories::SetPackageData("content");
  engine::resources::Reload();
  engine::resources::LoadTemplate("Prefab_Sequences/Ferry")->Instantiate();
  Graph listener;
  listener.AddSay(listener.Add("SequenceEvent_GameEvent", {{"eventName", std::string("Market")}}), "Out", "+");
  listener.AddSay(listener.Add("SequenceEvent_GameEvent", {{"eventName", std::string("MarketEnds")}}), "Out", "-");
  const SceneObject& boat = *world.Find("Round/Boat");
  const SceneObject& berth = *world.Find("Way/Berth");
  // `wasMoored` starts as true, so that a boat that begins at the berth does not count as a visit.
  bool isOpen = true, wasMoored = true;
  int visits = 0;
  for (int i = 0; i < 3600; ++i) {
    const std::string said = Run(1);
    // Frames without an event leave the state of the market as it was.
    if (!said.empty()) isOpen = said == "+ ";
    const bool isMoored = glm::distance(boat.Position(), berth.Position()) < 0.1f;
    // For bools, <= means "implies": a moored boat needs an open market, unless it arrived in this
    // very frame. If the market is closed and the boat was already moored a frame ago, 1 <= 0
    // fails.
    EXPECT_LE(isMoored, isOpen || !wasMoored) << "after " << i / 4 << " seconds";
    if (isMoored && !wasMoored) ++visits;
    // The rings must be absent until the first counted arrival, and from then on exist exactly
    // while the boat is moored.
    EXPECT_EQ(isMoored && visits > 0, world.Find("FerryRings(Clone)") != nullptr) << "after " << i / 4 << " seconds";
    wasMoored = isMoored;
  }
  EXPECT_GE(visits, 3);
  // Later tests need the previous folder back. The EXPECT checks above let a failing test get
  // here, while an ASSERT would return first.
  engine::directories::SetPackageData(packageData);
  engine::resources::Reload();
}

}  // namespace
