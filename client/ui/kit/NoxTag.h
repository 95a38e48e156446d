#pragma once

#include <string>
#include <vector>

#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A short word on a colored background that characterizes a unit or commander.
class NoxTag : public engine::Component {
 public:
  static constexpr const char* prefabPath = "UI/SharedComponents/UI01/NoxTag";

  // Adds the tags to the container as one centered row.
  static void CreateTags(engine::SceneObject& container, const std::vector<std::string>& tags, float gap);
  // Adds the tags to the container as left-aligned rows, as many as its width requires.
  static void CreateTagsLeftAligned(toolkit::Widget& containerWidget, const std::vector<std::string>& tags, float gap);

  void Initialize(const std::string& tagId, float margin);
  void Reposition();  // fits the size to the text
  int width() const { return Container->Width(); }
  int height() const { return Container->Height(); }

  static void describe(auto& type) { Fields<&NoxTag::Container, &NoxTag::Label, &NoxTag::Background>(type); }

 private:
  static std::vector<NoxTag*> Make(engine::SceneObject& container, const std::vector<std::string>& tags);

  engine::Ref<toolkit::Widget> Container;
  engine::Ref<toolkit::Label> Label;
  engine::Ref<toolkit::Sprite> Background;
  std::string Tag;  // name in the player's language
  float Margin = 0;
};

// A tag with a description.
class NoxTagRow : public engine::Component {
 public:
  static constexpr const char* prefabPath = "UI/SharedComponents/UI01/NoxTagRow";

  void Initialize(const std::string& tagId);
  void Reposition();  // fits the height to the text
  int width() const { return Container->Width(); }
  int height() const { return Container->Height(); }

  static void describe(auto& type) {
    Fields<&NoxTagRow::Container, &NoxTagRow::TagNameLabel, &NoxTagRow::InfoLabel, &NoxTagRow::Background,
           &NoxTagRow::TagBackground>(type);
  }

 private:
  engine::Ref<toolkit::Widget> Container;
  engine::Ref<toolkit::Label> TagNameLabel, InfoLabel;
  engine::Ref<toolkit::Sprite> Background, TagBackground;
  std::string m_tagName, m_tagInfo;
};
