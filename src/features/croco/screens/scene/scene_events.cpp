#include "features/croco/screens/scene/scene_events.h"

#include <algorithm>

#include "ui/effects/picture_sequence.h"

namespace croco {

void CrocoQuestRectTransformSetter::Variant::Describe(engine::Fields& fields) {
  fields("key", Key);
  fields("setsSize", ChangesSize);
  fields("size", SizeDelta);
  fields("setsPosition", ChangesPosition);
  fields("position", AnchoredPosition);
  fields("setsScale", ChangesScale);
  fields("scale", Scale);
}

void CrocoQuestRectTransformSetter::Describe(engine::Fields& fields) {
  fields("variant", _variants);
}

void CrocoQuestRectTransformSetter::SetVariant(std::string_view key) {
  const auto variant = std::ranges::find(_variants, key, &Variant::Key);
  if (variant == _variants.end()) return;
  if (variant->ChangesSize) node().SetSizeDelta(variant->SizeDelta);
  if (variant->ChangesPosition) node().SetPosition(variant->AnchoredPosition);
  if (variant->ChangesScale) node().SetScale(variant->Scale);
}

void CrocoQuestEngineEventsInvoker::Call::Describe(engine::Fields& fields) {
  fields.Optional("show", NodeToShow);
  fields.Optional("hide", NodeToHide);
  fields.Optional("runner", AnimationRunner);
  fields("clip", ClipName);
  fields.Optional("setter", VariantSetter);
  fields("variant", VariantKey);
  fields.Optional("pictures", PictureSequence);
}

void CrocoQuestEngineEventsInvoker::Event::Describe(engine::Fields& fields) {
  fields("key", Key);
  fields("call", Calls);
}

void CrocoQuestEngineEventsInvoker::Describe(engine::Fields& fields) {
  fields("event", _events);
}

void CrocoQuestEngineEventsInvoker::PerformCalls(const Event& event, ClipVariation variation) {
  for (const Call& call : event.Calls) {
    if (call.NodeToHide) call.NodeToHide->SetActive(false);
    if (call.NodeToShow) call.NodeToShow->SetActive(true);
    if (call.AnimationRunner) call.AnimationRunner->PlayByClipName(call.ClipName, variation);
    if (call.VariantSetter) call.VariantSetter->SetVariant(call.VariantKey);
    if (call.PictureSequence) call.PictureSequence->PlaySequence();
  }
}

void CrocoQuestEngineEventsInvoker::InvokeEventByIndex(std::size_t index, ClipVariation variation) {
  if (index < _events.size()) PerformCalls(_events[index], variation);
}

bool CrocoQuestEngineEventsInvoker::InvokeEventByKey(std::string_view key, ClipVariation variation) {
  const auto event = std::ranges::find(_events, key, &Event::Key);
  if (event == _events.end()) return false;
  PerformCalls(*event, variation);
  return true;
}

// --- AnimatedPiece

void AnimatedPiece::OnCreate() {
  for (auto* runner : node().GetAllInChildren<CrocoQuestAnimationRunner>())
    Listen(runner->CueReached, [this](const std::string& key) {
      if (!OnCue(key) && !RaiseEvent(key)) PlaySoundId(key);
    });
}

bool AnimatedPiece::RaiseEvent(std::string_view eventKey, ClipVariation variation) {
  auto* events = node().Get<CrocoQuestEngineEventsInvoker>();
  return events && events->InvokeEventByKey(eventKey, variation);
}

void AnimatedPiece::PlaySoundId(std::string_view id) const {
  if (_playSound) _playSound(id);
}

}  // namespace croco
