#include "features/croco/screens/scene/animation.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/motion/animate.h"
#include "ui/effects/picture_sequence.h"

namespace croco {

base::Curve CreateCurve(base::Curve points) {
  if (points.x1 == 0 && points.y1 == 0) points.x1 = 1.f / 3;
  if (points.x2 == 1 && points.y2 == 1) points.x2 = 2.f / 3;
  return points;
}

// --- clips

void AnimationClip::Track::Describe(engine::Fields& fields) {
  fields("node", Node);
  fields("moves", Moves);
  fields("to", To);
  fields("at", At);
  fields("time", Time);
  fields("ease", Ease);
}

void AnimationClip::Cue::Describe(engine::Fields& fields) {
  fields("at", At);
  fields("key", Key);
}

void AnimationClip::Describe(engine::Fields& fields) {
  fields("name", Name);
  fields("loops", Loops);
  fields("track", Tracks);
  fields("cue", Cues);
}

void CrocoQuestAnimationRunner::Describe(engine::Fields& fields) {
  fields("clip", _clips);
}

void CrocoQuestAnimationRunner::PlayByClipIndex(std::size_t index) {
  if (index < _clips.size()) PlayByClipName(_clips[index].Name);
}

void CrocoQuestAnimationRunner::PlayAnimationClip(const AnimationClip& clip) {
  if (std::ranges::count(_clips, clip.Name, &AnimationClip::Name) == 0) _clips.push_back(clip);
  PlayByClipName(clip.Name);
}

void CrocoQuestAnimationRunner::PlayByClipName(std::string_view name, Manner manner) {
  _playing.Kill();
  const auto clip = std::ranges::find(_clips, name, &AnimationClip::Name);
  if (clip == _clips.end()) return;
  _playing = engine::MakeSequence(*this);
  for (const AnimationClip::Track& track : clip->Tracks)
    _playing.Insert(track.At, Move(track, manner.IsMirrored).SetEase(track.Ease));
  for (const AnimationClip::Cue& cue : clip->Cues)
    _playing.InsertCallback(cue.At, [this, key = cue.Key] { Cued.Invoke(key); });
  _playing.SetDelay(manner.Delay).SetLoops(clip->Loops ? -1 : 1);
}

engine::Tween CrocoQuestAnimationRunner::Move(const AnimationClip::Track& track, bool isMirrored) {
  engine::Node& node = *track.Node;
  const float sideways = isMirrored ? -track.To : track.To;
  const auto stretch = [&](float base::Vec2::*axis) {
    const auto set = [target = track.Node, axis](float value) {
      base::Vec2 scale = target->Scale();
      scale.*axis = value;
      target->SetScale(scale);
    };
    return engine::Animate(
        *this, [target = track.Node, axis] { return target->Scale().*axis; }, track.To, track.Time, set);
  };
  switch (track.Moves) {
    case Moves::X:
      return engine::MoveXTo(node, sideways, track.Time);
    case Moves::Y:
      return engine::MoveYTo(node, track.To, track.Time);
    case Moves::Scale:
      return engine::ScaleTo(node, track.To, track.Time);
    case Moves::ScaleX:
      return stretch(&base::Vec2::x);
    case Moves::ScaleY:
      return stretch(&base::Vec2::y);
    case Moves::Rotation:
      return engine::RotateTo(node, sideways, track.Time);
    case Moves::Alpha:
      break;
  }
  auto* group = node.Get<engine::OpacityGroup>();
  return engine::FadeTo(group ? *group : node.Add<engine::OpacityGroup>(), track.To, track.Time);
}

// --- variants

void CrocoQuestRectTransformSetter::Variant::Describe(engine::Fields& fields) {
  fields("key", Key);
  fields("setsSize", SetSize);
  fields("size", SizeDelta);
  fields("setsPosition", SetPosition);
  fields("position", AnchoredPosition);
  fields("setsScale", SetScale);
  fields("scale", Scale);
}

void CrocoQuestRectTransformSetter::Describe(engine::Fields& fields) {
  fields("variant", _variants);
}

void CrocoQuestRectTransformSetter::SetVariant(std::string_view key) {
  const auto variant = std::ranges::find(_variants, key, &Variant::Key);
  if (variant == _variants.end()) return;
  if (variant->SetSize) node().SetSizeDelta(variant->SizeDelta);
  if (variant->SetPosition) node().SetPosition(variant->AnchoredPosition);
  if (variant->SetScale) node().SetScale(variant->Scale);
}

// --- events

void CrocoQuestEngineEventsInvoker::Call::Describe(engine::Fields& fields) {
  fields.Optional("show", Show);
  fields.Optional("hide", Hide);
  fields.Optional("runner", Runner);
  fields("clip", Clip);
  fields.Optional("setter", Setter);
  fields("variant", Variant);
  fields.Optional("pictures", Pictures);
}

void CrocoQuestEngineEventsInvoker::Event::Describe(engine::Fields& fields) {
  fields("key", Key);
  fields("call", Calls);
}

void CrocoQuestEngineEventsInvoker::Describe(engine::Fields& fields) {
  fields("event", _events);
}

void CrocoQuestEngineEventsInvoker::InvokeEventByIndex(std::size_t index, Manner manner) {
  if (index >= _events.size()) return;
  for (const Call& call : _events[index].Calls) {
    if (call.Hide) call.Hide->SetActive(false);
    if (call.Show) call.Show->SetActive(true);
    if (call.Runner) call.Runner->PlayByClipName(call.Clip, manner);
    if (call.Setter) call.Setter->SetVariant(call.Variant);
    if (call.Pictures) call.Pictures->PlaySequence();
  }
}

bool CrocoQuestEngineEventsInvoker::InvokeEventByKey(std::string_view key, Manner manner) {
  const auto index = static_cast<std::size_t>(std::ranges::find(_events, key, &Event::Key) - _events.begin());
  InvokeEventByIndex(index, manner);
  return index < _events.size();
}

// --- AnimatedPiece

void AnimatedPiece::OnCreate() {
  for (auto* runner : node().GetAllInChildren<CrocoQuestAnimationRunner>())
    Listen(runner->Cued, [this](const std::string& key) {
      if (!OnCue(key) && !Raise(key)) PlaySoundId(key);
    });
}

bool AnimatedPiece::Raise(std::string_view event, Manner manner) {
  auto* events = node().Get<CrocoQuestEngineEventsInvoker>();
  return events && events->InvokeEventByKey(event, manner);
}

void AnimatedPiece::PlaySoundId(std::string_view id) const {
  if (_sounds) _sounds(id);
}

}  // namespace croco
