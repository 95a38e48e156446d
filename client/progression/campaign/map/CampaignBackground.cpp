/*
 * Builds the campaign's landscape from two scroll layers and keeps it in step with the map. Setup
 * fills the layers with strips chapter by chapter, then adds wall paintings and separators to the
 * chapters' slots; from then on OnLateUpdate hands the scroll view's movements to Execute. Wall
 * paintings may load after their reveal is requested, so such a request waits in m_revealQueue
 * until OnInstantiated picks it up. CampaignWallpainting turns the reveal fraction into material
 * values.
 */
#include "client/progression/campaign/map/CampaignBackground.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "client/core/runtime/Util.h"
#include "client/kernel/StringUtils.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/CampaignUtils.h"
#include "engine/core/Time.h"

using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(CampaignBackground, engine::Component);
REGISTER_CLASS(CampaignWallpainting, engine::Component);

static constexpr float kChapterDepth = 500;  // each chapter is this much nearer than the previous one

static const std::vector<CampaignMap::Chapter>& AllChapters() { return CampaignManager::Instance()->Map().Chapters(); }

// ---- The landscape

void CampaignBackground::Setup(const CampaignNodeLocations& locations) {
  constexpr float kSpeed = 1, kSpeedOfForeground = 2;
  // Read before Execute first moves this object. Later on, the position would already include the
  // depth of a chapter.
  m_originalParentPosition = Owner().LocalPosition();
  m_scrollers.clear();
  // The order must match Layer, whose values are used as indices into m_scrollers.
  m_scrollers.emplace_back(kSpeed, BackgroundContainer);
  m_scrollers.emplace_back(kSpeedOfForeground, ForegroundContainer);
  float endX = 0;
  // Strips come first because AddSlot creates the chapters' slots, to which paintings and
  // separators are then added by chapter id. Only the result for the last chapter is kept, as the
  // end of the campaign.
  for (std::size_t i = 0; i < AllChapters().size(); ++i) endX = AddStrips(locations, i);
  Add3DWallpaintings(locations);
  AddChapterSeparators(endX);
  // Starts from scroll position 0. The first late update then applies the scroll view's real
  // position as one movement.
  Execute(0, 0);
}

Content CampaignBackground::MakeContent(std::string id, std::string path, LoadTiming timing) {
  Content content(std::move(id), m_cache, timing == LoadTiming::Later);
  content.PrefabPath = std::move(path);
  return content;
}

// Fills a chapter with pieces of equal width, from before its first node to after its last one. Returns where the
// campaign ends if this is the last of several chapters, otherwise 0.
float CampaignBackground::AddStrips(const CampaignNodeLocations& locations, std::size_t chapter) {
  constexpr float kOuterMargin = 5000, kMargin = 450, kStripWidth = 6000, kFirstStripOffset = 2900;
  const auto& [cid, config, nodes] = AllChapters()[chapter];
  // Starts as an inverted range, which the first located node replaces at both ends. If none of
  // the chapter's nodes has a location, the width below stays negative and no strips are made.
  float minX = std::numeric_limits<float>::max();
  float maxX = -minX;
  float endX = 0;
  for (const CampaignConfig* node : nodes) {
    const engine::Vector2* location = locations.Find(node->id);
    if (!location) continue;
    minX = std::min(minX, location->x);
    maxX = std::max(maxX, location->x);
  }
  minX -= chapter == 0 ? kOuterMargin : kMargin;
  if (chapter > 0 && chapter + 1 == AllChapters().size()) {
    // Taken before the margin is added, so that the closing separator stands near the last node
    // and not at the far edge of the landscape.
    endX = maxX;
    maxX += kOuterMargin;
  }
  for (const Layer layer : {kBackground, kForeground}) {
    const std::string& prefab = layer == kForeground ? config->ForegroundPrefab : config->BackgroundPrefab;
    const float speed = m_scrollers[layer].Config().Speed;
    // A faster layer covers more distance for the same scrolling, so the chapter's range is
    // stretched by the speed. If the first of several chapters has nodes from x 0 to 12000, its
    // range is -5000 to 12000. The background then needs 17450 units, which gives three strips at
    // -2100, 3900 and 9900; the foreground needs 34450 units, which gives six strips from -7100
    // on.
    float x = minX * speed + kFirstStripOffset;
    for (float remainingWidth = (maxX - minX) * speed + kMargin; remainingWidth > 0;
         remainingWidth -= kStripWidth, x += kStripWidth) {
      const Vector3 start(x, 0, -kChapterDepth * static_cast<float>(chapter));
      Content strip = MakeContent(layer == kForeground ? "Foregroundmain" : "Backgroundmain",
                                  CampaignUtils::GetBackgroundPath(prefab), LoadTiming::AtOnce);
      strip.CustomData = RenderCriticalContentData();
      m_scrollers[layer]
          .AddSlot(std::string(cid), start, {this, &CampaignBackground::OnInstantiated})
          .Add(std::move(strip));
    }
  }
  return endX;
}

// A painting's content id is its node's id, which is how GetContentFor and OnInstantiated match it
// to a reveal. Paintings belong to the background because that layer moves with the nodes. Only x
// is taken from the node's location; the other coordinates come from the configured offset.
void CampaignBackground::Add3DWallpaintings(const CampaignNodeLocations& locations) {
  for (const CampaignMap::Chapter& chapter : AllChapters()) {
    for (const CampaignConfig* node : chapter.nodes) {
      const engine::Vector2* location = locations.Find(node->id);
      if (!location || node->wallPainting3D.empty()) continue;
      Content painting =
          MakeContent(node->id, CampaignUtils::GetWallpaintingPath(node->wallPainting3D), LoadTiming::Later);
      painting.IsWorldPosition = true;
      painting.Position = StringUtils::GetVectorFromConfigString(node->wallPaintingOffset) + Vector3(location->x, 0, 0);
      painting.Scale = StringUtils::GetVectorFromConfigString(node->wallPaintingSize);
      m_scrollers[kBackground].Add(chapter.id, std::move(painting));
    }
  }
}

// Adds a separator at the start of each chapter, and one at each end of the campaign.
void CampaignBackground::AddChapterSeparators(float endX) {
  constexpr float kOffsetInSlot = -2687, kStartX = 300, kDistanceAfterEnd = 1000;
  const auto addSeparator = [this](const CampaignMap::Chapter& chapter, float x, bool isWorldPosition) {
    if (chapter.config->SeparatorPrefab.empty()) return;
    Content separator =
        MakeContent(std::string(chapter.id) + "Seperator",
                    CampaignUtils::GetChapterSeparatorPath(chapter.config->SeparatorPrefab), LoadTiming::Later);
    separator.IsWorldPosition = isWorldPosition;
    separator.Position.x = x;
    m_scrollers[kBackground].Add(chapter.id, std::move(separator));
  };
  const auto& chapters = AllChapters();
  // A position inside a slot is relative, so one offset fits all chapters. The two separators at
  // the campaign's ends use world positions instead: with the last of several chapters ending at x
  // 24000, the closing one stands at 25000.
  for (const CampaignMap::Chapter& chapter : chapters) addSeparator(chapter, kOffsetInSlot, /*isWorldPosition=*/false);
  if (chapters.empty()) return;
  addSeparator(chapters.back(), endX + kDistanceAfterEnd, /*isWorldPosition=*/true);
  addSeparator(chapters.front(), kStartX, /*isWorldPosition=*/true);
}

// ---- Scrolling

void CampaignBackground::OnLateUpdate() {
  constexpr float kMinMovement = 0.1f;
  if (m_scrollers.empty()) return;
  const float x = ScrollView->Owner().LocalPosition().x;
  // Smaller movements are not lost: m_lastXPos changes only in Execute, so steps of 0.04 add up
  // until the third one passes the limit.
  const bool hasMoved = std::abs(m_lastXPos - x) >= kMinMovement;
  // While visible pieces are still loading, the layers are updated even if the map stands still.
  if (hasMoved || !IsCurrentVisibleContentLoadedAndReady()) Execute(x, m_lastXPos - x);
}

// Moves the layers after the scroll view has moved left by `delta`, to `xPos`. Each chapter is nearer than the previous
// one, so this also moves the whole landscape back until the last visible chapter is at the usual distance.
void CampaignBackground::Execute(float xPos, float delta) {
  m_lastXPos = xPos;
  std::set<std::string_view> visible;
  for (ScrollContainer& scroller : m_scrollers) {
    scroller.Move(-delta);
    scroller.AddVisibleCids(visible);
  }
  int lastChapter = 0;
  for (const std::string_view cid : visible) lastChapter = std::max(lastChapter, CampaignUtils::GetChapterIndex(cid));
  // With chapters 1 and 2 in view, the landscape moves by 1000. Chapter 2, built at depth -1000,
  // ends up at 0, and chapter 1 lies 500 behind it.
  Owner().SetLocalPosition(m_originalParentPosition + Vector3(0, 0, kChapterDepth * static_cast<float>(lastChapter)));
}

void CampaignBackground::ToggleSelected(bool isNodeSelected) {
  for (ScrollContainer& scroller : m_scrollers) scroller.ToggleUISelected(isNodeSelected);
}

// False before Setup. Slots out of view don't count, so a distant chapter that is not loaded
// doesn't hold this up.
bool CampaignBackground::IsCurrentVisibleContentLoadedAndReady() const {
  const auto isReady = [](const auto& slot) { return !slot->IsVisible() || slot->IsAllContentLoaded(); };
  return !m_scrollers.empty() && std::ranges::all_of(m_scrollers, [&](const ScrollContainer& scroller) {
    return std::ranges::all_of(scroller.Config().Slots, isReady);
  });
}

// ---- Wall paintings

const Content* CampaignBackground::GetContentFor(std::string_view id) const {
  for (const ScrollContainer& scroller : m_scrollers) {
    for (const auto& slot : scroller.Config().Slots) {
      if (const Content* content = slot->Get(id)) return content;
    }
  }
  return nullptr;
}

bool CampaignBackground::StartRevealFor(const std::string& nid, float seconds) {
  const CampaignMap::Node* node = CampaignManager::Instance()->Map().Find(nid);
  if (!node || node->config->wallPainting3D.empty()) return false;
  const Content* painting = GetContentFor(nid);
  if (painting && painting->IsLoaded()) {
    StartRoutine(AnimateReveal(painting->Instance(), seconds));
  } else {
    // A second request while the first one is waiting changes nothing: the first duration is kept.
    m_revealQueue.try_emplace(nid, seconds);
  }
  return true;
}

engine::Routine CampaignBackground::AnimateReveal(engine::Ref<SceneObject> instance, float seconds) {
  auto* painting = instance->Get<CampaignWallpainting>();
  if (!painting) {
    engine::log::Error("{} is missing CampaignWallpainting component", ObjectName());
    co_return;
  }
  // Time is subtracted first, so the first frame already shows a part: 2 seconds with frames of
  // 0.5 give 0.25, 0.5, 0.75 and 1. A duration of 0 skips the loop, and with it the division, and
  // shows the painting at once.
  for (float secondsLeft = seconds; secondsLeft > 0;) {
    secondsLeft -= engine::time::FrameTime();
    painting->SetReveal(engine::Clamp01(1 - secondsLeft / seconds));
    co_await engine::EndOfFrame();
    // The object may be destroyed during the wait, and `painting` would then point to nothing.
    if (!instance) co_return;
  }
  painting->SetReveal(1);
}

void CampaignBackground::OnInstantiated(const Content& content, SceneObject* instance) {
  Hux::Util::SetLayerRecursive(instance, Owner().Layer());
  auto* painting = instance->Get<CampaignWallpainting>();
  if (!painting) return;
  // The queue takes precedence over the node's state. A node that waits for its reveal may already
  // be completed, and its painting would then appear at once instead of gradually.
  const auto queued = m_revealQueue.find(content.Id);
  if (queued == m_revealQueue.end()) {
    const auto state = CampaignManager::Instance()->GetNodeState(content.Id);
    return painting->SetReveal(state == CampaignManager::NodeState::Completed ? 1 : 0);
  }
  painting->SetReveal(0);
  // The routine runs on this component and not on the painting, whose object is inactive while its
  // reveal is 0.
  StartRoutine(AnimateReveal(instance, queued->second));
  // Without this, the painting would repeat its reveal whenever it is instantiated again.
  m_revealQueue.erase(queued);
}

void CampaignWallpainting::SetReveal(float reveal) {
  constexpr float kMinVisibleReveal = 0.0001f;
  static const engine::Property revealProperty("_reveal"), tintProperty("_ColorTint");
  m_reveal = reveal;
  Owner().SetActive(reveal > kMinVisibleReveal);
  if (MeshRenderer.empty() && Owner().IsActive()) {
    engine::log::Warning("CampaignWallpainting - No renderers assigned. Did you forget to set it in the prefab?");
  }
  for (const auto& renderer : MeshRenderer) {
    engine::Material* material = renderer->OwnMaterial();
    if (RevealType == RevealTypes::ShaderValueReveal) {
      material->SetFloat(revealProperty, engine::Clamp01(reveal));
    } else if (material->Has(tintProperty)) {
      // Only alpha carries the reveal, so the tint keeps its own red, green and blue.
      engine::Color color = material->GetColor(tintProperty);
      color.a = reveal;
      material->SetColor(tintProperty, color);
    }
  }
}
