#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// Objects that come and go with others.

// Shows one of them at a time.
class ToggleCharacterSets : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> objects;
  std::string groundCoverGOString;  // an object of the scene that is hidden from the first time on

  void Toggle();  // the next one

  static void describe(auto& type) {
    Fields<&ToggleCharacterSets::objects, &ToggleCharacterSets::groundCoverGOString>(type);
    type.method("Toggle", &ToggleCharacterSets::Toggle);
  }

 private:
  std::size_t currentIndex = 0;
  bool startToggle = true;
};

// Shows and hides things that a figure holds, for the events of its clips.
class HelperObjectToggler : public engine::Component {
 public:
  struct HelperObjectTogglerInfo {
    std::string Label;
    engine::Ref<engine::SceneObject> HelperObject;
    bool StartsActive = false, OnlyWhileCrafting = false;

    void SetObjActive(bool active);
    bool IsActive() const { return m_active; }

    static void describe(auto& type) {
      Fields<&HelperObjectTogglerInfo::Label, &HelperObjectTogglerInfo::HelperObject,
             &HelperObjectTogglerInfo::StartsActive, &HelperObjectTogglerInfo::OnlyWhileCrafting>(type);
    }

   private:
    bool m_active = false;
  };
  std::vector<HelperObjectTogglerInfo> Togglers;

  void OnToggleHelperObject(const std::string& label);  // "Hammer" shows it, "!Hammer" hides it
  void SetCraftingEnabled(bool enabled);

  static void describe(auto& type) {
    Fields<&HelperObjectToggler::Togglers>(type);
    type.method("OnToggleHelperObject", &HelperObjectToggler::OnToggleHelperObject);
  }

 protected:
  void OnStart() override;

 private:
  bool m_isCrafting = false;
};

// Makes copies of templates below its object, turned as that is.
class ObjectInstance : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> m_ObjectPrefabs;

  const std::vector<engine::Ref<engine::SceneObject>>& Instances() const { return m_ObjectInstances; }

  static void describe(auto& type) { Fields<&ObjectInstance::m_ObjectPrefabs>(type); }

 protected:
  void OnCreate() override;

 private:
  std::vector<engine::Ref<engine::SceneObject>>
      m_ObjectInstances;  // in the same order; null where there is no template
};

// Names what is to fade for who does it.
class FadeInOutPrefabs : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> fadeOutPrefabs, fadeInPrefabs;

  static void describe(auto& type) {
    Fields<&FadeInOutPrefabs::fadeOutPrefabs, &FadeInOutPrefabs::fadeInPrefabs>(type);
  }
};

// Ends its object after so many seconds, or when it is switched off before.
class SelfDestruct : public engine::Component {
 public:
  int Duration = 1;

  static void describe(auto& type) { Fields<&SelfDestruct::Duration>(type); }

 protected:
  void OnStart() override;
  void OnDisable() override;
};

// Ends its object after so many seconds.
class TimedDestroy : public engine::Component {
 public:
  float Duration = 0;

  static void describe(auto& type) { Fields<&TimedDestroy::Duration>(type); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  float StartTime = 0;
};
