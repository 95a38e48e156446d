#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

namespace WylApp {

// A message above all windows, which the player must answer before the game can continue. There is one at a time: a new
// message replaces the current one. Texts may be text ids.
class NoxCriticalError : public engine::Component {
 public:
  struct InitInfo {
    std::string title = {}, msg = {};
    std::string leftButtonText = {};  // without a text there is no button
    Hux::Action<> leftButtonCb = {};
    std::string rightButtonText = {};
    Hux::Action<> rightButtonCb = {};
    bool autoClose = true;  // closes after a tap on a button
  };

  // ---- Messages
  static void ShowDownloadRequired();  // asks whether to download the rest of the game now
  static void ShowGooglePlayGamesUpdateRequired(const std::string& packageId);  // stays open until Close is called
  static void ShowUpdateRequired();                                             // stays open until Close is called
  static void ShowAndroidPermsRetry(const Hux::Action<>& cbRetry);
  static void ShowLoginRetry(const Hux::Action<>& cbRetry);
  static void ShowMaintenanceMode();
  static void ShowNetworkDisconnected(const Hux::Action<>& cb);
  static void CloseNetworkDisconnected();  // closes only the message of ShowNetworkDisconnected
  static void ShowRulesDownloadFailed();
  static void ShowFacebookReauthorization();
  static void ShowQuitApp();
  // Shows `customText` if it is a text id or begins with "^"; otherwise a standard message.
  static void ShowError(const std::string& customText = {});
  static void ShowCustomErrorChoiceDialog(const std::string& title, const std::string& msg,
                                          const std::string& labelPositive, const Hux::Action<>& cbPositive,
                                          const std::string& labelNegative, const Hux::Action<>& cbNegative);

  // ---- The open message
  static NoxCriticalError* Instance() { return instance.Get(); }  // null if no message is open
  static void Close();
  static int MessageCount() { return requests; }  // messages shown so far; a higher number means a new message
  void SetLeftButtonInfo(const std::string& txt, const Hux::Action<>& cb);
  void SetRightButtonInfo(const std::string& txt, const Hux::Action<>& cb);

  // ---- Button actions, which are also used elsewhere
  static void OnUpdateApp();   // opens the game's page in the app store
  static void OnRestartApp();  // runs the startup again
  static void OnUpdateGooglePlay();
  // Returns the address of a newer version of the game: the backend's link, otherwise the game's page in the app store.
  // Empty if both are unknown.
  static std::string URL_APP_STORE();
  static void SetStoreLink(const std::string& link) { storeLink = link; }

  static void describe(auto& type) {
    Fields<&NoxCriticalError::Title, &NoxCriticalError::MessageText, &NoxCriticalError::CtaGrid,
           &NoxCriticalError::LeftButtonLabel, &NoxCriticalError::RightButtonLabel, &NoxCriticalError::leftButton,
           &NoxCriticalError::rightButton>(type);
  }

 protected:
  void OnStart() override;

 private:
  enum class ErrorContext { StandAlone, WindowManager };  // how the window was made

  static void Open(InitInfo request);
  static bool IsWindowComing();
  void UpdateContent();
  void ShowButton(const engine::Ref<engine::SceneObject>& button, toolkit::Label& label, const std::string& text);
  void OnLeftTapped(engine::SceneObject*) { HandleAnswer(info.leftButtonCb); }
  void OnRightTapped(engine::SceneObject*) { HandleAnswer(info.rightButtonCb); }
  void HandleAnswer(Hux::Action<> callback);

  engine::Ref<toolkit::Label> Title, MessageText, LeftButtonLabel, RightButtonLabel;
  engine::Ref<toolkit::Grid> CtaGrid;
  engine::Ref<engine::SceneObject> leftButton, rightButton;

  static InitInfo info;                // the latest request
  static inline int requests = 0;      // number of requests so far
  static inline bool pending = false;  // a window is opening, and will show the latest request
  static inline ErrorContext context = ErrorContext::WindowManager;
  static inline engine::Ref<engine::SceneObject> standAlone;
  static inline engine::Ref<NoxCriticalError> instance;
  static inline std::string storeLink, s_googlePackageId;
};

// Adds a copy of `Widget` below its object, for messages during startup, which have no window to do so.
class CriticalErrorWidgetLoader : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Widget;

  static void describe(auto& type) { Fields<&CriticalErrorWidgetLoader::Widget>(type); }

 protected:
  void OnStart() override;
};

}  // namespace WylApp
