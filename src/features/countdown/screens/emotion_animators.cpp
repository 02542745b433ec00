#include "features/countdown/screens/emotion_animators.h"

#include "engine/motion/animate.h"

namespace countdown {

namespace {
// The offset and rotation of a part, relative to its state when the sequence is created.
struct Pose {
  std::string_view part;
  base::Vec2 offset;
  float degrees = 0;
};

void InsertPoses(engine::Sequence& sequence, const engine::Node& character, float startTime, float duration,
                 std::initializer_list<Pose> poses, engine::Ease ease = engine::Ease::OutQuad) {
  for (const Pose& pose : poses) {
    engine::Node& part = *character.Find(pose.part);
    const float angle = part.Rotation() + pose.degrees;
    sequence.Insert(startTime, engine::MoveTo(part, part.Position() + pose.offset, duration).SetEase(ease))
        .Insert(startTime, engine::RotateTo(part, angle, duration, engine::Turn::ShortWay).SetEase(ease));
  }
}
}  // namespace

void BaseEmotionAnimator::RestoreInitialState() {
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
  if (onAnimationComplete) sequence.OnComplete(std::move(onAnimationComplete));
  return sequence;
}

engine::Node& BaseEmotionAnimator::GetPart(std::string_view name) const {
  return *node().Find(name);
}

void Emotion3Animator::FillSequence(engine::Sequence& sequence) {
  constexpr float Step = 0.25f;
  InsertPoses(sequence, node(), 0, Step, {{"hand", {-2, -4}, -4}});
  InsertPoses(sequence, node(), Step, Step, {{"hand", {5, 4}, 45}});
  InsertPoses(sequence, node(), 1.5f * Step, Step / 2, {{"glasses", {0, 3}, 22}});
  InsertPoses(sequence, node(), 2 * Step, Step, {{"mouth", {6, 0}, 16}});
  InsertPoses(sequence, node(), 3 * Step, Step, {{"mouth"}});
  InsertPoses(sequence, node(), 4 * Step, Step, {{"hand"}, {"glasses"}});
  sequence.Insert(2 * Step, engine::ScaleTo(GetPart("eye"), {1, 0}, Step))
      .Insert(3 * Step, engine::ScaleTo(GetPart("eye"), {1, 1}, Step));
}

void Emotion4Animator::FillSequence(engine::Sequence& sequence) {
  constexpr float Step = 0.55f, Hold = 0.1f;
  constexpr engine::Ease SoftEase = engine::Ease::OutSine;
  InsertPoses(sequence, node(), 0, Step,
              {{"hand_left", {}, -35}, {"hand_right", {}, -35}, {"eye_left", {0, 7}}, {"eye_right", {0, 7}}},
              SoftEase);
  InsertPoses(sequence, node(), Step + Hold, Step,
              {{"hand_left"}, {"hand_right"}, {"eye_left"}, {"eye_right"}}, SoftEase);
  sequence.Insert(0, engine::ScaleTo(GetPart("mouth"), 1.4f, Step).SetEase(SoftEase))
      .Insert(Step + Hold, engine::ScaleTo(GetPart("mouth"), 1.0f, Step).SetEase(SoftEase))
      .SetEase(SoftEase);
}

void Emotion5Animator::FillSequence(engine::Sequence& sequence) {
  constexpr float Step = 0.25f;
  const auto showOkHand = [this](bool isShown) {
    GetPart("ok_hand").SetActive(isShown);
    GetPart("hand").SetActive(!isShown);
  };
  showOkHand(false);
  for (const char* feature : {"brow_left", "brow_right", "eye_left", "eye_right", "mouth"}) {
    InsertPoses(sequence, node(), 0, Step, {{feature, {0, -5}}});
    InsertPoses(sequence, node(), Step, Step, {{feature}});
  }
  InsertPoses(sequence, node(), 0, Step, {{"hand", {12, 12}, 75}});
  InsertPoses(sequence, node(), Step / 2, Step / 1.5f, {{"hat", {12, 0}, -25}});
  InsertPoses(sequence, node(), Step, Step, {{"hand", {}, -4}});
  sequence.InsertCallback(2 * Step, [showOkHand] { showOkHand(true); });
  InsertPoses(sequence, node(), 2 * Step, Step, {{"ok_hand", {-12, -6}, 15}});
}

}  // namespace countdown
