/*
 * Creates tags, sizes them to their text and arranges them in rows. Make adds one object per tag
 * to the container and initializes it, which also measures it; only then can CreateTags or
 * CreateTagsLeftAligned compute positions from the widths. NoxTagRow shows a single tag with its
 * description and adapts its height instead.
 */
#include "client/ui/kit/NoxTag.h"

#include "client/army/select/ArmySelectConfig.h"
#include "client/core/runtime/Util.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/assets/Resources.h"

REGISTER_CLASS(NoxTag, engine::Component);
REGISTER_CLASS(NoxTagRow, engine::Component);

// ---- Tags

void NoxTag::Initialize(const std::string& tagId, float margin) {
  Tag = StyleGuide::GetTagName(tagId);
  Margin = margin;
  Background->SetColor(ArmySelectConfig::GetTagColor(tagId));
  Reposition();
}

// The text is set first because the size is taken from it. A text of 50 by 20 with a margin of 4
// gives a tag of 58 by 28, with the label starting 4 from the left.
void NoxTag::Reposition() {
  Label->SetText(Tag);
  const engine::Vector2 size = Label->PrintedSize() + 2 * Margin;
  Background->Owner().SetLocalPosition(engine::Vector3(0));
  Container->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
  Background->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
  Label->Owner().SetLocalPosition({Margin, 0, 0});
}

std::vector<NoxTag*> NoxTag::Make(engine::SceneObject& container, const std::vector<std::string>& tags) {
  engine::SceneObject* prefab = engine::resources::LoadTemplate(prefabPath);
  std::vector<NoxTag*> made;
  for (const std::string& tag : tags) {
    made.push_back(Hux::Util::AddChild(&container, prefab)->Get<NoxTag>());
    made.back()->Initialize(tag, 4);
  }
  return made;
}

void NoxTag::CreateTags(engine::SceneObject& container, const std::vector<std::string>& tags, float gap) {
  const std::vector<NoxTag*> noxTags = Make(container, tags);
  // Starts at minus one gap because n tags have only n - 1 gaps between them. Widths of 40 and 60
  // with a gap of 10 make 110, so the tags start at x = -55 and -5, and the last one ends at 55.
  float totalWidth = -gap;
  for (const NoxTag* tag : noxTags) totalWidth += static_cast<float>(tag->width()) + gap;
  float x = -totalWidth / 2;
  for (const NoxTag* tag : noxTags) {
    tag->Owner().SetLocalPosition({x, 0, 0});
    x += static_cast<float>(tag->width()) + gap;
  }
}

void NoxTag::CreateTagsLeftAligned(toolkit::Widget& containerWidget, const std::vector<std::string>& tags, float gap) {
  const std::vector<NoxTag*> noxTags = Make(containerWidget.Owner(), tags);
  // Without this, front() would be called on an empty list. The first tag's height serves for all
  // rows.
  if (noxTags.empty()) return;
  const auto height = static_cast<float>(noxTags.front()->height());
  float x = 0, y = -height / 2;
  for (const NoxTag* tag : noxTags) {
    const float step = static_cast<float>(tag->width()) + gap;
    // The test for x > 0 keeps a tag that is wider than the container from leaving an empty row
    // before it. The step includes the gap after the tag: in a width of 100, two tags of 40 with a
    // gap of 10 just fit, and a third wraps. With a height of 20, y then goes from -10 to -40.
    if (x > 0 && x + step > static_cast<float>(containerWidget.Width())) {
      x = 0;
      y -= height + gap;
    }
    tag->Owner().SetLocalPosition({x, y, 0});
    x += step;
  }
}

// ---- Tags with descriptions

void NoxTagRow::Initialize(const std::string& tagId) {
  m_tagName = StyleGuide::GetTagName(tagId);
  m_tagInfo = StyleGuide::GetTagDescription(tagId);
  TagBackground->SetColor(ArmySelectConfig::GetTagColor(tagId));
  Reposition();
}

void NoxTagRow::Reposition() {
  TagNameLabel->SetText(m_tagName);
  InfoLabel->SetText(m_tagInfo);
  // Only the description makes the row grow: a text 30 high gives a row of 90.
  const int height = static_cast<int>(InfoLabel->PrintedSize().y) + 60;
  Background->Owner().SetLocalPosition(engine::Vector3(0));
  Container->SetHeight(height);
  Background->SetDimensions(width(), height);
}
