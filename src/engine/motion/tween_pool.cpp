#include "engine/motion/tween_pool.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {

namespace {
constexpr std::size_t ChunkSize = 256;
}  // namespace

Ticks ToTicks(double seconds) {
  if (!(seconds > 0)) return 0;
  return seconds < 1e9 ? static_cast<Ticks>(seconds * 1e6 + 0.5) : Forever;
}

void TweenState::EndWhenDestroyed(const base::Tracked& linkedObject) {
  if (std::find(linkedObjects.begin(), linkedObjects.begin() + linkCount, &linkedObject) !=
      linkedObjects.begin() + linkCount)
    return;
  if (linkCount == linkedObjects.size()) throw std::logic_error("a tween is linked to too many objects");
  linkedObjects[linkCount++] = linkedObject;
}

TweenState& Tweens::Impl::GetSlot(std::uint32_t index) const {
  return _chunks[index / ChunkSize][index % ChunkSize];
}

void Tweens::Impl::AddChunk() {
  const std::size_t firstIndex = _chunks.size() * ChunkSize;
  _chunks.push_back(std::make_unique<TweenState[]>(ChunkSize));
  for (std::size_t i = ChunkSize; i-- > 0;) {
    const auto index = static_cast<std::uint32_t>(firstIndex + i);
    GetSlot(index).id = {.index = index, .generation = 1};
    _freeIndices.push_back(index);
  }
}

TweenState& Tweens::Impl::CreateTween(Ticks duration) {
  if (_freeIndices.empty()) AddChunk();
  const std::uint32_t index = _freeIndices.back();
  _freeIndices.pop_back();
  TweenState& tween = GetSlot(index);
  tween.isAlive = true;
  tween.duration = duration;
  _topLevelCandidates.push_back(tween.id);
  return tween;
}

TweenState* Tweens::Impl::Find(TweenId id) {
  TweenState& tween = GetSlot(id.index);
  if (tween.id.generation != id.generation) return nullptr;
  if (!tween.HasLostLink()) return &tween;
  End(tween, Ending::Silent);
  return nullptr;
}

void Tweens::Impl::DeleteEnded() {
  // Deleting a tween destroys its callbacks and the objects they own. This may end or start other tweens.
  while (!_endedIndices.empty()) {
    const std::uint32_t index = _endedIndices.back();
    _endedIndices.pop_back();
    TweenState& slot = GetSlot(index);
    const TweenId idWithNewGeneration = slot.id;
    // Move the old tween out of its slot, and destroy it only after the slot has been marked as free. The
    // destructors of its callbacks may start a new tween, which can then use the slot.
    const TweenState destroyedAtEndOfBlock = std::exchange(slot, TweenState{.id = idWithNewGeneration});
    _freeIndices.push_back(index);
  }
}

void Tweens::Impl::Step(float scaledSeconds, float unscaledSeconds) {
  const BusyScope busyScope(*this);
  const auto isObsolete = [](const TweenState* tween) { return !tween || tween->parent; };
  bool hasObsoleteIds = false;
  // Leave out tweens that callbacks create during this step. They start in the next step.
  const std::size_t count = _topLevelCandidates.size();
  for (std::size_t i = 0; i < count; ++i) {
    TweenState* tween = Find(_topLevelCandidates[i]);
    if (isObsolete(tween)) {
      hasObsoleteIds = true;
      continue;
    }
    if (tween->isPaused) continue;
    const bool isFirstStep = tween->clock < 0;
    const float elapsedSeconds = tween->isUnscaled ? unscaledSeconds : scaledSeconds;
    tween->clock = isFirstStep ? 0 : tween->clock + elapsedSeconds;
    Play(*tween, ToTicks(tween->clock));
  }
  if (hasObsoleteIds) std::erase_if(_topLevelCandidates, [&](TweenId id) { return isObsolete(Find(id)); });
}

// Adds the tween to `tweens`. If it is a sequence, adds the tweens inside it first.
void Tweens::Impl::CollectWithChildren(TweenState& tween, std::vector<TweenState*>& tweens) const {
  if (tween.children)
    for (const ChildTweens::Child& child : tween.children->all) {
      TweenState& childTween = GetSlot(child.id.index);
      const bool exists = childTween.id.generation == child.id.generation;
      if (exists) CollectWithChildren(childTween, tweens);
    }
  tweens.push_back(&tween);
}

void Tweens::Impl::End(TweenState& tween, Ending ending) {
  if (!tween.isAlive) return;
  const BusyScope busyScope(*this);
  std::vector<TweenState*> endedTweens;
  CollectWithChildren(tween, endedTweens);
  for (TweenState* endedTween : endedTweens) {
    endedTween->isAlive = false;
    ++endedTween->id.generation;
    _endedIndices.push_back(endedTween->id.index);
  }
  if (ending == Ending::Completed) Notify(tween, &TweenCallbacks::complete, "TweenComplete");
  if (ending == Ending::Silent) return;
  for (TweenState* endedTween : endedTweens) Notify(*endedTween, &TweenCallbacks::kill, "TweenKill");
}

// Logs the current exception together with the tween's target. A tween inside a sequence often has no target
// of its own. In that case, logs the target of the sequence.
static void LogExceptionWithTarget(const TweenState& tween, const char* callbackName) {
  const bool hasTarget = tween.componentInErrors || tween.nodeInErrors;
  if (!hasTarget && tween.parent) return LogExceptionWithTarget(*tween.parent, callbackName);
  if (tween.componentInErrors) return LogCurrentException(*tween.componentInErrors, callbackName);
  const std::string path = tween.nodeInErrors ? tween.nodeInErrors->Path() : "";
  LogCurrentException("Node." + std::string(callbackName) + " () (at " + path + ":0)");
}

void Tweens::Impl::EndAfterException(TweenState& tween, const char* callbackName) {
  LogExceptionWithTarget(tween, callbackName);
  TweenState* outermost = &tween;
  while (outermost->parent) outermost = outermost->parent;
  End(*outermost, Ending::Killed);
}

void Tweens::Impl::Notify(TweenState& tween, std::function<void()> TweenCallbacks::*callback,
                          const char* callbackName) {
  if (!tween.callbacks) return;
  std::function<void()>& storedCallback = (*tween.callbacks).*callback;
  if (!storedCallback) return;
  // Remove the stored callback while it runs. This way, it can't call itself, but can set a new callback.
  std::function<void()> runningCallback = std::exchange(storedCallback, nullptr);
  RunCallback(tween, callbackName, runningCallback);
  const bool hasNewCallback = storedCallback != nullptr;
  if (!hasNewCallback) storedCallback = std::move(runningCallback);
}

std::vector<TweenId> Tweens::Impl::FindMatching(const std::function<bool(const TweenState&)>& matches) {
  const BusyScope busyScope(*this);
  std::vector<TweenId> found;
  for (const TweenId id : _topLevelCandidates) {
    const TweenState* tween = Find(id);
    const bool hasJoinedSequence = tween && tween->parent;
    if (!hasJoinedSequence) CollectMatching(id, matches, found);
  }
  return found;
}

// Adds the tween to `found` if it matches. Otherwise, adds the matching tweens inside it.
void Tweens::Impl::CollectMatching(TweenId id, const std::function<bool(const TweenState&)>& matches,
                                   std::vector<TweenId>& found) {
  const TweenState* tween = Find(id);
  if (!tween) return;
  if (matches(*tween)) return found.push_back(id);
  if (!tween->children) return;
  for (const ChildTweens::Child& child : tween->children->all) CollectMatching(child.id, matches, found);
}

std::vector<TweenId> Tweens::Impl::FindByTarget(const base::Tracked& target) {
  return FindMatching([&](const TweenState& tween) { return tween.target == &target; });
}

std::size_t Tweens::Impl::CountRunning() {
  return FindMatching([](const TweenState&) { return true; }).size();
}

}  // namespace engine
