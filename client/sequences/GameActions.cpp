// Actions that reach beyond the sequence: messages, events, bundles, other sequences.
#include "client/assets/Assets.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/SafeAction.h"
#include "client/sequences/Component.h"
#include "client/sequences/Events.h"

using engine::Ref;
using engine::SceneObject;
using Hux::Debug;
using Hux::Sequence::ValueType;
using Hux::Sequence::Runtime::Action;
using Hux::Sequence::Runtime::Trigger;
using Hux::Sequence::Runtime::Variable;

struct SequenceAction_DebugMessage : Action {
  enum class LOG_TYPE { LOG, WARNING, ERROR };
  // Kept as an integer so that the property can map it to the names of LOG_TYPE. Stored graphs
  // hold the number, so reordering the enum would change what they mean.
  int _logType = static_cast<int>(LOG_TYPE::WARNING);
  std::string Text;
  Trigger Finished;

  void Fire() {
    // A number outside the enum logs nothing, but `Finished` is still called.
    switch (static_cast<LOG_TYPE>(_logType)) {
      case LOG_TYPE::LOG: Debug::Log(Text); break;
      case LOG_TYPE::WARNING: Debug::LogWarning(Text); break;
      case LOG_TYPE::ERROR: Debug::LogError(Text); break;
    }
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_DebugMessage;
    Menu(type, "Actions/Print Debug Message");
    Properties<&T::_logType>(type, {.MapTo = engine::EnumMembers<LOG_TYPE>()});
    Properties<&T::Text>(type);
    Outputs<&T::Finished>(type);
    Entries<&T::Fire>(type);
  }
};
REGISTER_CLASS(SequenceAction_DebugMessage, Action);

struct SequenceAction_Print : Action {
  std::string Message;
  int Test = 1;
  Ref<Variable> V = Variable::Null();
  Trigger Finished;

  void Test2() { Activate(); }
  // Does its work and finishes within the call, without Activate, so it needs no updates.
  void Print() {
    Debug::Log(Message);
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_Print;
    Menu(type, "Actions/Print");
    Properties<&T::Message, &T::Test>(type);
    Variables<&T::V>(type, {ValueType::Number});
    Outputs<&T::Finished>(type);
    Entries<&T::Test2, &T::Print>(type);
  }
};
REGISTER_CLASS(SequenceAction_Print, Action);

struct SequenceAction_FireGameEvent : Action {
  std::string GameEventName;
  Trigger Out;

  // The name travels as the target value, which SequenceEvent_GameEvent compares with its own
  // `eventName`. The event reaches all sequences, not just this one, and `Out` is called whether
  // or not any node accepted it.
  void FireGameEvent() {
    Hux::Sequence::Component::Activate(nullptr, GameEventName, typeid(SequenceEvent_GameEvent));
    Out.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_FireGameEvent;
    Menu(type, "Actions/Fire Game Event");
    Properties<&T::GameEventName>(type);
    Outputs<&T::Out>(type, {"Out"});
    Entries<&T::FireGameEvent>(type);
  }
};
REGISTER_CLASS(SequenceAction_FireGameEvent, Action);

struct SequenceAction_SendMessage : Action {
  std::string functionName;
  Ref<Variable> target = Variable::Null();
  Ref<Variable> arg = Variable::Null();
  Trigger Finished;

  // Problems are only logged: `Finished` is called even if the receiver is missing or has no such
  // method, so the nodes behind it still run.
  void Fire() {
    SceneObject* receiver = target->GetValue().Object();
    if (!receiver) {
      Debug::LogWarning("GameObject is null at: SequenceAction_SendMessage");
    } else if (!receiver->Send(functionName, arg->GetValue().AsArgument())) {
      engine::log::Error("{}: nothing on {} has a method {}", Parent->ObjectName(), receiver->Name(), functionName);
    }
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_SendMessage;
    Menu(type, "Actions/Send Message");
    Properties<&T::functionName>(type);
    Variables<&T::target>(type, {ValueType::Object});
    Variables<&T::arg>(type);
    Outputs<&T::Finished>(type);
    Entries<&T::Fire>(type);
  }
};
REGISTER_CLASS(SequenceAction_SendMessage, Action);

struct SequenceAction_LoadBundle : Action {
  std::string BundleName;
  Trigger Finished;

  // Starts the load and then activates the node, so that Update can poll for the result. The load
  // itself does not call back.
  void Load() {
    Hux::AssetBundleManager::Instance().LoadBundle(BundleName);
    Activate();
  }
  // Stays active while the bundle is not loaded. There is no time limit, so `Finished` waits as
  // long as the load takes.
  bool Update() override {
    if (!Hux::AssetBundleManager::Instance().IsBundleLoaded(BundleName)) return true;
    Finished.Invoke();
    return false;
  }
  static void describe(auto& type) {
    using T = SequenceAction_LoadBundle;
    Menu(type, "Actions/Load Bundle");
    Properties<&T::BundleName>(type);
    Outputs<&T::Finished>(type);
    Entries<&T::Load>(type);
  }
};
REGISTER_CLASS(SequenceAction_LoadBundle, Action);

// Runs a sequence from a template, and finishes once that sequence has destroyed itself.
struct SequenceAction_RunSequence : Action {
  // The two parts are joined without a separator, so `path` must end with a slash:
  // "Prefab_Sequences/" and "Intro" give "Prefab_Sequences/Intro".
  std::string path = "Prefab_Sequences/", sequenceName;
  Ref<Variable> Sequence = Variable::Null();
  Trigger Finished, Started;

  // The template arrives later, in Run. Until then the node is active but has nothing to watch,
  // which Update recognizes by `isStarted_`.
  void RunSequence() {
    Hux::Assets::LoadAsync<SceneObject>(path + sequenceName,
                                        Hux::SafeAction::Wrap(this, [this](SceneObject* loaded) { Run(loaded); }));
    Activate();
  }
  bool Update() override {
    // Waits in two phases: first for Run to create the sequence, then for that object to be
    // destroyed, when `running_` becomes null. `running_` alone could not tell the phases apart,
    // since it is also null before the first start.
    if (!isStarted_ || running_) return true;
    // Cleared before `Finished` is called, so that the node is ready for another run, even one
    // that `Finished` itself triggers.
    isStarted_ = false;
    Finished.Invoke();
    return false;
  }
  static void describe(auto& type) {
    using T = SequenceAction_RunSequence;
    Menu(type, "Actions/Run Sequence");
    Properties<&T::path>(type);
    Properties<&T::sequenceName>(type, {.Hint = "Sequence", .NonEditable = true});
    Variables<&T::Sequence>(type, {ValueType::Object});
    Outputs<&T::Finished, &T::Started>(type);
    Entries<&T::RunSequence>(type);
  }

 private:
  void Run(SceneObject* loaded) {
    if (!loaded) return Debug::LogError("Unable to find sequence ", sequenceName, " in ", path);
    // Sequences started this way share one parent object, which is created when the first of them
    // needs it.
    SceneObject* sequences = engine::World::Instance().Find("Sequences");
    if (!sequences) sequences = SceneObject::Create("Sequences");
    running_ = loaded->Instantiate({0, 0, 0}, engine::kNoRotation, sequences);
    // Gives the copy exactly the template's name, so it can be found under that name.
    running_->SetName(loaded->Name());
    isStarted_ = true;
    Started.Invoke();
    Sequence->SetValue(running_);
  }

  // Null before the first start and again once the started sequence is gone.
  Ref<SceneObject> running_;
  bool isStarted_ = false;
};
REGISTER_CLASS(SequenceAction_RunSequence, Action);
