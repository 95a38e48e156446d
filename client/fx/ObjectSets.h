#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// Components that show, create and destroy objects.

// Shows one object of a list at a time.
class ToggleCharacterSets : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> objects;
  std::string groundCoverGOString;  // name of an object in the scene that the first Toggle() hides

  void Toggle();  // shows the next object

  static void describe(auto& type) {
    Fields<&ToggleCharacterSets::objects, &ToggleCharacterSets::groundCoverGOString>(type);
    type.method("Toggle", &ToggleCharacterSets::Toggle);
  }

 private:
  std::size_t currentIndex = 0;
  bool startToggle = true;
};

// Shows and hides objects that a figure holds, on events of its animation clips.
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

  void OnToggleHelperObject(const std::string& label);  // "Hammer" shows the object with that label, "!Hammer" hides it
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

// Creates copies of templates as children, with the object's own rotation.
class ObjectInstance : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> m_ObjectPrefabs;

  const std::vector<engine::Ref<engine::SceneObject>>& Instances() const { return m_ObjectInstances; }

  static void describe(auto& type) { Fields<&ObjectInstance::m_ObjectPrefabs>(type); }

 protected:
  void OnCreate() override;

 private:
  std::vector<engine::Ref<engine::SceneObject>>
      m_ObjectInstances;  // in the order of m_ObjectPrefabs; null for missing templates
};

// Lists objects that should fade. Other code does the fading.
class FadeInOutPrefabs : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> fadeOutPrefabs, fadeInPrefabs;

  static void describe(auto& type) {
    Fields<&FadeInOutPrefabs::fadeOutPrefabs, &FadeInOutPrefabs::fadeInPrefabs>(type);
  }
};

// Destroys its object after `Duration` seconds, or earlier if it is disabled.
class SelfDestruct : public engine::Component {
 public:
  int Duration = 1;

  static void describe(auto& type) { Fields<&SelfDestruct::Duration>(type); }

 protected:
  void OnStart() override;
  void OnDisable() override;
};

// Destroys its object after `Duration` seconds.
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
