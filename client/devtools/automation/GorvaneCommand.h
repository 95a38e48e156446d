#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/devtools/automation/HierarchyPath.h"
#include "engine/core/Math.h"
#include "engine/scene/Routine.h"

namespace Vardel::Gorvane {

enum class GorvaneCommandStatus { Waiting, Running, Success, Failure };

enum class GorvaneCommandType {
  Invalid,
  AwaitSceneObjectActive,
  AwaitSceneObjectInactive,
  ClickElement,
  ClickTextElement,
  PopulateInputField,
  Wait,
  AwaitSceneObjectStationary,
  ExecuteTest,
  BeginDrag,
  Drop,
  CheatCommand,
  ClickNativeTextElement,
  ClickNativeCloseOverlay,
  DragSlider,
  ClickWidget,
  ClickTextWidget,
  PopulateWidgetInputField,
  CustomSceneObjectCommand,
  CustomMethodCommand
};

float RoundToTenths(float seconds);  // ties round to the even tenth

// Conditions for routines to wait for. Seconds are real time, so they do not depend on the game's speed.
engine::Wait WaitUntilWithTimeout(std::function<bool()> predicate, float maxSeconds);
engine::Wait WaitForUnscaledSeconds(float seconds);

// The stored data of a command. Each type of command uses only some of it.
struct GorvaneCommandData {
  std::string _targetPath;  // path of the target object
  std::string _targetText;  // text that the target object shows
  HierarchyPath _targetHierarchyPath;
  float _timeout = 30;  // seconds, rounded to tenths
  GorvaneCommandType _commandType = GorvaneCommandType::Invalid;
  std::string _commandData;  // text to type, a cheat, or a method and its arguments, separated by ;
  std::string _targetAutomationId;
  std::int32_t _targetIndex = 0;  // position in a collection, starting at 1
  std::string _targetNamedTag;
  bool _awaitTargetStationary = false, _awaitTargetVisible = true;
  bool _isRequired = true;  // the test fails if this command fails
  std::string _imageId, _testIdToExecute, _testNameToExecute;
  float _localPositionX = 0, _localPositionY = 0, _localPositionZ = 0;  // position of a touch, in screen pixels
  std::string _originalTargetName;
  bool _strictTargeting = false;
  std::string _cameraName;
  bool _restartAppBeforeThisCommand = false, _suppressFpsCollection = false, _autoCloseNativePopups = true;

  static void describe(auto& type) {
    using Data = GorvaneCommandData;
    Fields<&Data::_targetPath, &Data::_targetText, &Data::_targetHierarchyPath, &Data::_timeout, &Data::_commandType,
           &Data::_commandData, &Data::_targetAutomationId, &Data::_targetIndex, &Data::_targetNamedTag,
           &Data::_awaitTargetStationary, &Data::_awaitTargetVisible, &Data::_isRequired, &Data::_imageId,
           &Data::_testIdToExecute, &Data::_testNameToExecute>(type);
    Fields<&Data::_localPositionX, &Data::_localPositionY, &Data::_localPositionZ, &Data::_originalTargetName,
           &Data::_strictTargeting, &Data::_cameraName, &Data::_restartAppBeforeThisCommand,
           &Data::_suppressFpsCollection, &Data::_autoCloseNativePopups>(type);
  }
};

// A step of a test. It is played as lines of a script, which engine::Driver explains.
class GorvaneCommand : public GorvaneCommandData {
 public:
  using Ptr = std::shared_ptr<GorvaneCommand>;
  // Plays a line of a script. Returns an error message; empty on success.
  using PlayLine = std::function<std::string(std::string_view line)>;

  virtual ~GorvaneCommand() = default;
  virtual std::string CommandName() const { return {}; }
  virtual std::string TargetDisplayName() const;
  // Runs frames until the command is done. Returns an error message; empty on success.
  std::string Execute(const PlayLine& playLine);
  virtual bool IsUserInteraction() const { return true; }
  std::string ToScript() const;  // may be several lines

  float Timeout() const { return _timeout; }
  void SetTimeout(float seconds) { _timeout = RoundToTenths(seconds); }
  engine::Vector3 LocalPosition() const { return {_localPositionX, _localPositionY, _localPositionZ}; }
  void SetLocalPosition(const engine::Vector3& position);
  GorvaneCommandType CommandType() const { return _commandType; }

  Hux::Action<GorvaneCommand&, GorvaneCommandStatus> OnStatusChanged;
  Hux::Action<const std::string&, engine::SceneObject*> OnProgressChanged;
  GorvaneCommandStatus Status() const { return _status; }
  void SetStatus(GorvaneCommandStatus status);
  const std::string& ProgressMessage() const { return _progressMessage; }
  void SetProgressMessage(const std::string& message, engine::SceneObject* target);
  void SetVerboseProgressMessage(const std::string& message, engine::SceneObject* target) {
    SetProgressMessage(message, target);
  }
  void PrepareToExecute();
  float ElapsedRunDuration() const;
  static inline float TimeOfLastClick = 0;

  GorvaneCommandData ToSerializableBase() const { return *this; }
  // Creates a command of the stored type: with the custom creator for the type, or from the built-in class if there is
  // no creator or it returns null. Returns null if there is no built-in class either.
  static Ptr Instantiate(const GorvaneCommandData& stored);
  static void Clone(const GorvaneCommandData& from, GorvaneCommand& to);
  using Creator = std::function<Ptr()>;
  static void RegisterCustomCommandCreator(GorvaneCommandType type, Creator creator);

 private:
  float _startRunTime = 0;
  std::string _progressMessage;
  GorvaneCommandStatus _status = GorvaneCommandStatus::Waiting;
};

// ---- Command types that only add a name

struct AwaitSceneObjectActiveCommand : GorvaneCommand {
  std::string CommandName() const override { return "Await Enabled"; }
};
struct AwaitSceneObjectInactiveCommand : GorvaneCommand {
  std::string CommandName() const override { return "Await Disabled"; }
};
struct ClickElementCommand : GorvaneCommand {
  std::string CommandName() const override { return "Click"; }
};
struct PopulateInputFieldCommand : GorvaneCommand {
  std::string CommandName() const override { return "Type " + _commandData; }
};
struct WaitCommand : GorvaneCommand {
  std::string CommandName() const override { return "Wait"; }
};
struct AwaitSceneObjectStationaryCommand : GorvaneCommand {
  std::string CommandName() const override { return "Await Stationary"; }
};
struct BeginDragElementCommand : GorvaneCommand {
  std::string CommandName() const override { return "Drag"; }
};
struct DropCommand : GorvaneCommand {
  std::string CommandName() const override { return "Drop"; }
};
struct CheatCommand : GorvaneCommand {
  std::string CommandName() const override { return "Cheat \"" + _commandData + "\""; }
};
struct ClickNativeTextElementCommand : GorvaneCommand {
  std::string CommandName() const override { return "Click Native Text \"" + _targetText + "\""; }
};
struct ClickNativeCloseOverlayCommand : GorvaneCommand {
  std::string CommandName() const override { return "Click Native Close Overlay"; }
};
struct DragSliderCommand : GorvaneCommand {
  std::string CommandName() const override { return "Slider"; }
};
struct ClickWidgetCommand : GorvaneCommand {
  std::string CommandName() const override { return "Click Widget"; }
};

// ---- Command types that do more

struct ExecuteTestCommand : GorvaneCommand {
  std::string ParentName;  // name of the test that contains this command
  std::string CommandName() const override { return "Execute Test " + _testNameToExecute; }
};

struct CustomMethodCommand : GorvaneCommand {  // any other line of a script: "key;Escape"
  std::string MethodName() const;
  std::string CommandName() const override { return "Invoke " + MethodName(); }
  using MethodHandler = std::function<void(const std::string& arguments)>;
  static void RegisterCustomMethodHandler(const std::string& /*name*/, const MethodHandler& /*handler*/) {}  // not used
};

struct CustomSceneObjectCommand : GorvaneCommand {
  static inline std::map<std::string, bool> executions;  // methods that have been executed, by name
  static void NotifyCommandExecuted(const std::string& methodName) { executions[methodName] = true; }
  std::string CommandName() const override { return "Custom SceneObject"; }
};

struct ClickTextElementCommand : GorvaneCommand {
  std::string CommandName() const override { return "Click Labeled Object"; }
  std::string TargetDisplayName() const override;
};

struct ClickTextWidgetCommand : ClickTextElementCommand {
  std::string CommandName() const override { return "Click Label Widget"; }
};

struct PopulateWidgetInputFieldCommand : GorvaneCommand {
  std::string CommandName() const override { return "Type in Widget Input " + _commandData; }
  std::string GetTextToPopulate() const;  // replaces each "{Random:3}" with the same three random letters
  static std::string GetRandomCharString();
};

}  // namespace Vardel::Gorvane
