/*
 * Checks UITransition with its tracks, and the manager of window parts, by running frames of fixed
 * length and reading back positions, sizes, alphas and a call counter. TransitionTest provides a
 * sprite, its UITransition and helpers that build tracks and callbacks; WindowPartsTest adds a
 * manager and windows made of parts. Ten frames are one second, so frame counts can be read as
 * times. Where a callback is awaited, the tests run some frames more than the animation lasts,
 * because a UITransition calls back in a later frame than its last update.
 */
#include "client/ui/window/transitions/HuxUI_TransitionManager.h"
#include "client/ui/window/transitions/Transition.h"
#include "engine/assets/Resources.h"
#include "engine/core/Time.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/sprites/Sprite.h"

namespace Hux {
namespace {

using engine::SceneObject;
using engine::Vector3;
using Track = UITransition::Track;
using Transition = UITransition::Transition;

// Frames last a tenth of a second. `card` is the object to animate.
struct TransitionTest : toolkit::WidgetTest {
  TransitionTest() { game.RunFrames(1); }
  // The time scale is global, and a test that sets it to 0 would otherwise stop game time for the
  // tests after it.
  ~TransitionTest() override { engine::time::SetScale(1); }

  // Relies on the defaults of Track, which make this a linear FromTo move. Other tests take the
  // result and change its type, mode or trigger.
  Track Move(Vector3 from, Vector3 to, float start, float duration) {
    Track track;
    track.Target = card;
    track.StartVector3 = from;
    track.EndVector3 = to;
    track.StartTime = start;
    track.Duration = duration;
    return track;
  }
  float X() const { return card->LocalPosition().x; }
  Action<> Count() {
    return [this] { ++calls; };
  }

  // The order of these members matters: each of the next three is initialized from the one before
  // it.
  toolkit::Widget* widget = Make<toolkit::Sprite>("Card", {0, 0}, {100, 50});
  SceneObject* card = &widget->Owner();
  UITransition* transitions = card->Add<UITransition>();
  Transition& in = transitions->In();
  int calls = 0;
  const engine::time::FixedStep step{0.1f};
};

TEST_F(TransitionTest, TracksRunOnTimeAndCallBackOnce) {
  in.Tracks = {Move({10, 0, 0}, {20, 0, 0}, 0.2f, 1), Move({100, 0, 0}, {200, 0, 0}, 1.5f, 0.5f)};
  engine::time::SetScale(0);  // pauses the game, but not its screens
  transitions->TransitionIn(Count());
  EXPECT_EQ(X(), 10) << "the first track must set where the card begins";
  game.RunFrames(7);
  // After 0.7 seconds the first move, which starts at 0.2, is half done.
  EXPECT_NEAR(X(), 15, 0.01);
  game.RunFrames(11);
  // After 1.8 seconds the second move is 0.3 into its 0.5 seconds: 100 + 0.6 * 100 = 160.
  EXPECT_NEAR(X(), 160, 0.1);
  EXPECT_EQ(calls, 0);
  // Goes past the end at 2 seconds, as a track completes when its end is exceeded and the callback
  // follows a frame later.
  game.RunFrames(5);
  EXPECT_EQ(X(), 200);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(transitions->IsPlaying());

  in.Play(Count(), /*useTimeScale=*/true);
  // The scale is still 0, so the clock of this play doesn't advance and the card stays at its
  // start.
  game.RunFrames(10);
  EXPECT_EQ(X(), 10) << "a transition in game time must pause with the game";
  in.JumpToEnd(true);
  EXPECT_EQ(X(), 200);
  // JumpToEnd has already called back; these frames show that it doesn't happen twice.
  game.RunFrames(3);
  EXPECT_EQ(calls, 2);
}

TEST_F(TransitionTest, TransitionInRestoresWhatOutHasMoved) {
  // IN gets no tracks here, so the 0 expected below is the start of the OUT move and not a value
  // that IN applies.
  transitions->Out().Tracks = {Move({0, 0, 0}, {100, 0, 0}, 0, 0.2f)};
  // The move takes two frames: after 5 it has ended, after 1 it is halfway, and after 0 it has
  // just been started.
  for (const int frames : {5, 1, 0}) {  // after 1 or 0 frames it is still moving
    transitions->TransitionOut({});
    game.RunFrames(frames);
    transitions->TransitionIn(Count());
    EXPECT_EQ(X(), 0);
    game.RunFrames(5);
    EXPECT_EQ(X(), 0) << frames;
  }
  EXPECT_EQ(calls, 3);
}

TEST_F(TransitionTest, CallsBackWhenThereIsNothingToPlay) {
  // Without a target the track completes at its first update, so its 100 seconds don't count and a
  // few frames are enough.
  Track lost = Move({}, {}, 0, 100);
  lost.Target = nullptr;
  in.Tracks = {lost};
  transitions->TransitionIn(Count());
  transitions->TransitionOut(Count());  // OUT has no tracks
  game.RunFrames(3);
  EXPECT_EQ(calls, 2);
  // No transition has this name. The count is checked without running a frame, so the callback
  // must come at once.
  transitions->PlayTransitionByName("Dance", Count());
  EXPECT_EQ(calls, 3);
}

TEST_F(TransitionTest, CallbackMayReplayTheTransitionOrThrow) {
  in.Tracks = {Move({}, {1, 0, 0}, 0, 0.1f)};
  // The inner Play sets a new callback while the old one is running. It survives because the old
  // one was removed before it was called.
  in.Play([this] { in.Play(Count()); });
  game.RunFrames(10);
  EXPECT_EQ(calls, 1);

  in.Play([] { throw std::runtime_error("no data"); });
  // The callback is called before the tracks jump, so X() can reach 1 only if the exception is
  // stopped on the way.
  in.JumpToEnd(true);
  EXPECT_EQ(X(), 1) << "a failing callback must not keep the transition from jumping to its end";
}

TEST_F(TransitionTest, ReversesHalfway) {
  Transition& out = transitions->Out();
  in.Tracks = {Move({0, 0, 0}, {100, 0, 0}, 0, 1)};
  out.Tracks = {Move({100, 0, 0}, {0, 0, 0}, 0, 1)};
  in.JumpToProgress(0, /*playAfterJump=*/true, Count());
  game.RunFrames(3);
  EXPECT_NEAR(X(), 30, 0.1);
  // The IN move is at 0.3, so OUT begins at 0.7, which is 100 - 70 = 30: the card turns around
  // without a visible jump.
  out.JumpToProgress(1 - in.CurrentProgress(), /*playAfterJump=*/true, Count());
  // A paused IN doesn't reach its end, so its callback stays pending and the one call counted
  // below comes from OUT.
  in.Pause();
  EXPECT_NEAR(X(), 30, 0.1);
  game.RunFrames(2);
  EXPECT_NEAR(X(), 10, 0.1);
  // OUT had 0.3 seconds left, and six frames have now passed.
  game.RunFrames(4);
  EXPECT_EQ(X(), 0);
  EXPECT_EQ(calls, 1);
}

TEST_F(TransitionTest, PlaySafeWaitsForThePendingCallback) {
  in.Tracks = {Move({}, {10, 0, 0}, 0, 0.5f)};
  std::string order;
  in.Play([&] { order += 'a'; });
  in.PlaySafe([&] { order += 'b'; });
  // Long enough for two plays of half a second, one after the other.
  game.RunFrames(20);
  EXPECT_EQ(order, "ab");

  in.IsLooping = true;  // never calls back by itself
  in.Play([&] { order += 'c'; });
  in.PlaySafe([&] { order += 'd'; });
  // One frame short of NumFramesToWait, so the pending callback must not have been forced yet.
  game.RunFrames(59);
  EXPECT_EQ(order, "ab");
  game.RunFrames(3);
  EXPECT_EQ(order, "abc");
  // The forced callback was followed by the waiting Play. As the transition loops, 'd' stays
  // pending for the next check.
  EXPECT_TRUE(in.IsPlaying());

  in.config.ForceCallbackExecution = false;
  in.PlaySafe([&] { order += 'e'; });
  game.RunFrames(62);
  EXPECT_EQ(order, "abc") << "without ForceCallbackExecution, no callback may be called early";
}

TEST_F(TransitionTest, SlowDevicesSkipToTheEnd) {
  in.Tracks = {Move({}, {10, 0, 0}, 0, 0.5f)};
  // Looping is switched on as well, to show that a skipped transition ends all the same.
  // LimitFEAnimation is shared by all transitions and is switched off again before the checks.
  in.FastDeviceOnly = in.IsLooping = UITransition::LimitFEAnimation = true;
  in.Play(Count());
  // One frame to skip to the end, one for the callback.
  game.RunFrames(2);
  UITransition::LimitFEAnimation = false;
  EXPECT_EQ(X(), 10);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(in.IsPlaying());
}

TEST_F(TransitionTest, EachTrackTypeChangesItsProperty) {
  // Uses the same numbers for every type: vectors go from 2, 4, 6 to 4, 8, 12, and numbers from 0
  // to 0.5. Play comes before the jump because it captures the values from which To and By start.
  const auto play = [&](Track::TYPE type, auto&& set) {
    Track track = Move({2, 4, 6}, {4, 8, 12}, 0, 1);
    track.Type = type;
    track.EndFloat = 0.5f;
    track.EndColor = {1, 0.5f, 0, 1};
    set(track);
    in.Tracks = {track};
    in.Play({});
    in.JumpToProgress(0.5f, /*playAfterJump=*/false);
  };
  const auto nothing = [](Track&) {};
  const auto fadeWidget = [](Track& track) { track.AlphaType = Track::AlphaTrackType::WIDGET; };
  const auto by = [](Track& track) { track.AnimMode = Track::AnimationMode::By; };
  const auto to = [](Track& track) { track.AnimMode = Track::AnimationMode::To; };

  play(Track::TYPE::POSITION, nothing);
  EXPECT_EQ(card->LocalPosition(), Vector3(3, 6, 9));
  // Starts at 3, 6, 9, where the previous step left the card, so the order of these steps matters.
  // The end is 7, 14, 21, and halfway is 5, 10, 15.
  play(Track::TYPE::POSITION, by);
  EXPECT_EQ(card->LocalPosition(), Vector3(5, 10, 15));
  // To ignores the start vector: from a scale of 1 to 4, 8, 12, halfway is 2.5, 4.5, 6.5.
  play(Track::TYPE::SCALE, to);
  EXPECT_EQ(card->LocalScale(), Vector3(2.5f, 4.5f, 6.5f));
  play(Track::TYPE::ROTATION, nothing);
  EXPECT_TRUE(engine::Near(card->LocalRotation(), engine::FromEuler({3, 6, 9})));
  // The size grows from 100 by 50 to 104 by 58, which is 102 by 54 halfway.
  play(Track::TYPE::WIDGET_SIZE, by);
  EXPECT_EQ(widget->Width(), 102);
  EXPECT_EQ(widget->Height(), 54);
  // From a full sprite to a fill of 0.5, halfway is 0.75.
  play(Track::TYPE::SPRITE_FILL, to);
  EXPECT_FLOAT_EQ(dynamic_cast<toolkit::Sprite*>(widget)->FillAmount(), 0.75f);
  play(Track::TYPE::COLOR, fadeWidget);
  EXPECT_EQ(widget->GetColor(), (engine::Color{0.5f, 0.25f, 0, 0.5f}));
  play(Track::TYPE::ALPHA, fadeWidget);
  EXPECT_FLOAT_EQ(widget->Alpha(), 0.25f);
  toolkit::Widget* part = Make("Part", {0, 0}, {10, 10}, card);
  play(Track::TYPE::ALPHA, [](Track& track) { track.AlphaType = Track::AlphaTrackType::CHILDREN; });
  EXPECT_FLOAT_EQ(part->Alpha(), 0.25f);
  EXPECT_FLOAT_EQ(widget->Alpha(), 0.25f) << "fading the children must not fade the widget itself";

  // Halfway through its time, BackOut is already beyond the end value, so the clamped progress is
  // 1.
  play(Track::TYPE::POSITION, [](Track& track) { track.EasingType = engine::Easing::BackOut; });
  EXPECT_EQ(card->LocalPosition(), Vector3(4, 8, 12)) << "easing must not overshoot the end of the move";
}

TEST_F(TransitionTest, TracksCanWaitForOtherTracks) {
  Track first = Move({}, {}, 1, 2);
  Track second = Move({}, {}, 0.2f, 1);
  Track third = second;
  first.id = 1, second.id = 2, third.id = 3;
  in.id = 7;
  in.Tracks = {first, second, third};
  // Triggers are set on the tracks inside the transition, since the search for cycles compares
  // addresses and the local variables are copies.
  in.Tracks[1].SetTriggerTrack(transitions, 7, 1);
  EXPECT_FLOAT_EQ(in.Tracks[1].ActualStartTime(), 3.2f);
  in.Tracks[1].TriggerMode = Track::TriggerType::START;
  EXPECT_FLOAT_EQ(in.Tracks[1].ActualStartTime(), 1.2f);
  in.Tracks[2].SetTriggerTrack(transitions, 7, 2);
  // The second track now runs from 1.2 to 2.2. The third begins 0.2 after that and ends at 3.4,
  // later than the first, which ends at 3.
  EXPECT_FLOAT_EQ(in.Duration(), 3.4f);

  in.Tracks[0].SetTriggerTrack(transitions, 7, 3);
  EXPECT_EQ(in.Tracks[0].TriggerTrack(), nullptr) << "a track must not wait for itself";
  // Writing the fields directly bypasses the check in SetTriggerTrack. What matters is that
  // Duration returns at all; the sum itself has no meaning.
  in.Tracks[0].TriggerUITransition = transitions;
  in.Tracks[0].TriggerTransitionID = 7;
  in.Tracks[0].TriggerTrackID = 3;  // a cycle, as in a faulty template
  EXPECT_GT(in.Duration(), 0);
}

// Counts the messages of an event track. The method is registered by name, which must match the
// track's Function.
struct Receiver : engine::Component {
  int cheers = 0;
  void OnCheer() { ++cheers; }
  static void describe(auto& type) { type.method("OnCheer", &Receiver::OnCheer); }
};
REGISTER_CLASS(Receiver, engine::Component);

TEST_F(TransitionTest, EventsAreSentOnceUnlessJumpedOver) {
  auto* receiver = card->Add<Receiver>();
  Track event = Move({}, {}, 0.3f, 0);
  event.Type = Track::TYPE::EVENT;
  event.Function = "OnCheer";
  // The second track keeps the transition playing after the event at 0.3, so later frames could
  // reveal a repeated message.
  in.Tracks = {event, Move({}, {}, 0, 1)};
  in.Play({});
  game.RunFrames(2);
  EXPECT_EQ(receiver->cheers, 0);
  game.RunFrames(5);
  EXPECT_EQ(receiver->cheers, 1);
  // Makes the event pending again and passes it in the same step, so the count must stay at 1.
  in.JumpToTime(0.5f, /*playAfterJump=*/true);
  game.RunFrames(10);
  EXPECT_EQ(receiver->cheers, 1);
}

TEST_F(TransitionTest, ParticlesStopAfterTheDurationOfTheirTrack) {
  auto* sparks = card->Add<engine::ParticleSystem>();
  // Looping particles don't end by themselves, so it takes the track to stop them. They are
  // stopped first, so that it also takes the track to play them.
  sparks->loop = true;
  sparks->Stop();
  Track track = Move({}, {}, 0, 0.3f);
  track.Type = Track::TYPE::PARTICLE;
  in.Tracks = {track};
  in.Play({});
  game.RunFrames(2);
  EXPECT_TRUE(sparks->IsPlaying());
  game.RunFrames(10);
  EXPECT_FALSE(sparks->IsPlaying());

  in.Tracks[0].StartTime = 0.5f;  // greater than its duration: nothing stops the particles
  in.Play({});
  // One second is past 0.5 + 0.3, where the particles would have stopped if the track had an end.
  game.RunFrames(10);
  EXPECT_TRUE(sparks->IsPlaying());
}

// ---- Transitions of window parts

struct WindowPartsTest : TransitionTest {
  using Types = HuxUI_Transition::TransitionTypes;

  // Adds one child for each entry, in the same order, so Child(0) belongs to the first intro.
  SceneObject* MakeWindow(std::vector<HuxUI_Transition::TransitionPropertyInfo> intros) {
    SceneObject* window = SceneObject::Create("Window", &panel->Owner());
    for (const auto& intro : intros) {
      Make("Part", {0, 0}, {10, 10}, window)->Owner().Add<HuxUI_TransitionInfo>()->transition_intro = intro;
    }
    return window;
  }

  HuxUI_TransitionManager* manager = SceneObject::Create("Manager")->Add<HuxUI_TransitionManager>();
};

TEST_F(WindowPartsTest, CallsBackAfterTheLastPart) {
  // The slide ends after 0.7 seconds and the fade after 1. The last part has no type and finishes
  // while the others are being started.
  SceneObject* window = MakeWindow({{Types::SlideIn_FromLeft, 0.5f, 0.2f}, {Types::Intro_AlphaFromZero, 1}, {}});
  manager->RunIntroTransitions(*window, Count());
  EXPECT_EQ(window->Child(0)->LocalPosition(), Vector3(-kWidth, 0, 0)) << "a delayed part must start out of sight";
  EXPECT_EQ(window->Child(1)->Get<toolkit::Widget>()->Alpha(), 0);
  // The slide is over by now, but the fade still holds back the callback.
  game.RunFrames(8);
  EXPECT_EQ(window->Child(0)->LocalPosition(), Vector3(0));
  EXPECT_EQ(calls, 0);
  EXPECT_TRUE(manager->IsAnimating());
  game.RunFrames(4);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(manager->IsAnimating());
  EXPECT_EQ(window->Child(0)->Get<HuxUI_Transition>(), nullptr);
}

TEST_F(WindowPartsTest, CallsBackImmediatelyIfNothingMoves) {
  manager->RunIntroTransitions(*MakeWindow({}), Count());
  // Three ways to have nothing to animate: no type, no duration and a value outside the enum.
  manager->RunIntroTransitions(*MakeWindow({{}, {Types::SlideIn_FromTop, 0}, {static_cast<Types>(99)}}), Count());
  EXPECT_EQ(calls, 2);
  // The callback may start the outro.
  SceneObject* window = MakeWindow({});
  // The outro files its record under the same window while the intro is calling back, so the
  // intro's record must be gone by then.
  manager->RunIntroTransitions(*window, [&] { manager->RunOutroTransitions(*window, Count()); });
  EXPECT_EQ(calls, 3);
  EXPECT_FALSE(manager->IsAnimating());
}

// Both windows are called "Window", and their records must stay apart, as they are kept by object
// and not by name.
TEST_F(WindowPartsTest, WindowsWithTheSameNameEachCallBack) {
  manager->RunIntroTransitions(*MakeWindow({{Types::SlideIn_FromLeft, 0.5f}}), Count());
  manager->RunIntroTransitions(*MakeWindow({{Types::SlideIn_FromLeft, 0.2f}}), Count());
  game.RunFrames(10);
  EXPECT_EQ(calls, 2);
}

}  // namespace
}  // namespace Hux
