/*
 * Builds the animations of three characters as sequences of overlapping moves, turns and scalings
 * of their named parts. CreateEmotionTween makes an empty sequence and lets the subclass fill it.
 * Targets are computed from the parts' state at that moment, so RestoreInitialState should run
 * before a sequence is built again for a character that has moved.
 */
#include "features/countdown/screens/emotion_animators.h"

#include "engine/motion/animate.h"

namespace countdown {

namespace {
// The offset and rotation of a part, relative to its state when the sequence is created.
struct Pose {
  std::string_view part;
  base::Vec2 offset{};
  float degrees = 0;
};

// Offsets don't add up over several calls, because the parts haven't moved yet while the sequence
// is being built. A hand sent to {-2, -4} and then to {5, 4} ends 5 and 4 from its initial
// position, not 3 and 0. Every named part must exist, since the result of Find is dereferenced.
void MoveParts(engine::Sequence& sequence, const engine::Node& character, float startTime, float duration,
               std::initializer_list<Pose> poses, engine::Ease ease = engine::Ease::OutQuad) {
  for (const Pose& pose : poses) {
    engine::Node& part = *character.Find(pose.part);
    const float angle = part.Rotation() + pose.degrees;
    sequence.Insert(startTime, engine::MoveTo(part, part.Position() + pose.offset, duration).SetEase(ease))
        .Insert(startTime, engine::RotateTo(part, angle, duration, engine::Turn::ShortWay).SetEase(ease));
  }
}

void MovePartsBack(engine::Sequence& sequence, const engine::Node& character, float startTime, float duration,
                   std::initializer_list<std::string_view> parts, engine::Ease ease = engine::Ease::OutQuad) {
  // A pose with only a name has no offset or rotation, so its target is the state the part had
  // when the sequence was created.
  for (const std::string_view part : parts)
    MoveParts(sequence, character, startTime, duration, {{.part = part}}, ease);
}
}  // namespace

void BaseEmotionAnimator::RestoreInitialState() {
  // The states are recorded only by the first call, which must therefore come before any part has
  // moved. Later calls return the parts to that record. Visibility isn't part of it.
  if (_elementStates.empty())
    for (engine::Node* part : node().Children())
      _elementStates.push_back({part, part->Position(), part->Scale(), part->Rotation()});
  for (const auto& [part, position, scale, rotation] : _elementStates) {
    part->SetPosition(position);
    part->SetScale(scale);
    part->SetRotation(rotation);
  }
}

engine::Sequence BaseEmotionAnimator::CreateEmotionTween(std::function<void()> onAnimationComplete) {
  engine::Sequence sequence = engine::MakeSequence(*this);
  FillSequence(sequence);
  // An empty callback is allowed and simply isn't attached.
  if (onAnimationComplete) sequence.OnComplete(std::move(onAnimationComplete));
  return sequence;
}

engine::Node& BaseEmotionAnimator::GetPart(std::string_view name) const {
  return *node().Find(name);
}

void Emotion3Animator::FillSequence(engine::Sequence& sequence) {
  constexpr float Step = 0.25f;
  MoveParts(sequence, node(), 0, Step, {{.part = "hand", .offset = {-2, -4}, .degrees = -4}});
  MoveParts(sequence, node(), Step, Step, {{.part = "hand", .offset = {5, 4}, .degrees = 45}});
  // The glasses move from 0.375 to 0.5 seconds, during the second half of the hand's upward turn,
  // so both arrive together.
  MoveParts(sequence, node(), 1.5f * Step, Step / 2, {{.part = "glasses", .offset = {0, 3}, .degrees = 22}});
  MoveParts(sequence, node(), 2 * Step, Step, {{.part = "mouth", .offset = {6, 0}, .degrees = 16}});
  MovePartsBack(sequence, node(), 3 * Step, Step, {"mouth"});
  MovePartsBack(sequence, node(), 4 * Step, Step, {"hand", "glasses"});
  engine::Node& eye = GetPart("eye");
  // Scaling y to 0 flattens the eye. Unlike the offsets, these scales are absolute, so the eye is
  // expected to have a normal scale of 1.
  const base::Vec2 closedEye{1, 0};
  const base::Vec2 openEye{1, 1};
  sequence.Insert(2 * Step, engine::ScaleTo(eye, closedEye, Step))
      .Insert(3 * Step, engine::ScaleTo(eye, openEye, Step));
}

void Emotion4Animator::FillSequence(engine::Sequence& sequence) {
  // The parts arrive at 0.55 seconds, rest for 0.1, start back at 0.65 and are in place again at
  // 1.2.
  constexpr float Step = 0.55f, Hold = 0.1f, ReturnTime = Step + Hold;
  constexpr float OpenMouthScale = 1.4f;
  constexpr engine::Ease SoftEase = engine::Ease::OutSine;
  MoveParts(sequence, node(), 0, Step,
            {{.part = "hand_left", .degrees = -35},
             {.part = "hand_right", .degrees = -35},
             {.part = "eye_left", .offset = {0, 7}},
             {.part = "eye_right", .offset = {0, 7}}},
            SoftEase);
  MovePartsBack(sequence, node(), ReturnTime, Step, {"hand_left", "hand_right", "eye_left", "eye_right"},
                SoftEase);
  sequence.Insert(0, engine::ScaleTo(GetPart("mouth"), OpenMouthScale, Step).SetEase(SoftEase))
      .Insert(ReturnTime, engine::ScaleTo(GetPart("mouth"), 1.0f, Step).SetEase(SoftEase))
      .SetEase(SoftEase);
}

void Emotion5Animator::FillSequence(engine::Sequence& sequence) {
  constexpr float Step = 0.25f;
  // Exactly one of the two hand nodes is active after each call.
  const auto showOkHand = [this](bool isShown) {
    GetPart("ok_hand").SetActive(isShown);
    GetPart("hand").SetActive(!isShown);
  };
  // This runs while the sequence is being built, not when it plays. It is needed when the
  // animation is repeated, because the previous run ended with "ok_hand" visible.
  showOkHand(false);
  for (const char* facePart : {"brow_left", "brow_right", "eye_left", "eye_right", "mouth"}) {
    MoveParts(sequence, node(), 0, Step, {{.part = facePart, .offset = {0, -5}}});
    MovePartsBack(sequence, node(), Step, Step, {facePart});
  }
  MoveParts(sequence, node(), 0, Step, {{.part = "hand", .offset = {12, 12}, .degrees = 75}});
  // The hat starts at 0.125 seconds, halfway through the hand's movement, and takes about 0.17
  // seconds.
  MoveParts(sequence, node(), Step / 2, Step / 1.5f, {{.part = "hat", .offset = {12, 0}, .degrees = -25}});
  // With no offset, the hand returns to its initial position. The -4 degrees also count from its
  // initial rotation, not from the 75 reached before.
  MoveParts(sequence, node(), Step, Step, {{.part = "hand", .degrees = -4}});
  // The hands are exchanged at 0.5 seconds, just when the first one has finished and the second
  // begins to move. The hat and "ok_hand" aren't moved back, so the sequence ends in this pose.
  sequence.InsertCallback(2 * Step, [showOkHand] { showOkHand(true); });
  MoveParts(sequence, node(), 2 * Step, Step, {{.part = "ok_hand", .offset = {-12, -6}, .degrees = 15}});
}

}  // namespace countdown
