#include "engine/motion/tween_pool.h"

#include <algorithm>
#include <stdexcept>

#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {

namespace {
constexpr std::size_t ChunkSize = 256;
}  // namespace

// While a BusyScope exists, ended tweens aren't deleted, because one of their callbacks may still be running.
struct Tweens::Impl::BusyScope {
  explicit BusyScope(Impl& pool) : pool(pool) { ++pool._busyScopes; }
  ~BusyScope() {
    if (pool._busyScopes == 1) pool.DeleteEnded();
    --pool._busyScopes;
  }
  Impl& pool;
};

Ticks ToTicks(double seconds) {
  if (!(seconds > 0)) return 0;
  return seconds < 1e9 ? static_cast<Ticks>(seconds * 1e6 + 0.5) : Forever;
}

void TweenState::AddLink(const base::Tracked& to) {
  if (std::find(linkedObjects.begin(), linkedObjects.begin() + linkCount, &to) !=
      linkedObjects.begin() + linkCount)
    return;
  if (linkCount == linkedObjects.size()) throw std::logic_error("a tween is linked to too many objects");
  linkedObjects[linkCount++] = to;
}

TweenState& Tweens::Impl::CreateTween(Ticks duration) {
  if (_free.empty()) {
    const std::size_t first = _chunks.size() * ChunkSize;
    _chunks.push_back(std::make_unique<TweenState[]>(ChunkSize));
    for (std::size_t i = ChunkSize; i-- > 0;) {
      _chunks.back()[i].id = {static_cast<std::uint32_t>(first + i), 1};
      _free.push_back(static_cast<std::uint32_t>(first + i));
    }
  }
  const std::uint32_t index = _free.back();
  _free.pop_back();
  TweenState& tween = _chunks[index / ChunkSize][index % ChunkSize];
  tween.isAlive = true;
  tween.duration = duration;
  _topLevel.push_back(tween.id);
  return tween;
}

TweenState* Tweens::Impl::Find(TweenId id) {
  TweenState& tween = _chunks[id.index / ChunkSize][id.index % ChunkSize];
  if (tween.id.generation != id.generation) return nullptr;
  if (!tween.HasLostLink()) return &tween;
  End(tween, Ending::Silent);
  return nullptr;
}

void Tweens::Impl::DeleteEnded() {
  // Deleting a tween destroys its callbacks and the objects they own. This may end or start other tweens.
  while (!_ended.empty()) {
    const std::uint32_t index = _ended.back();
    _ended.pop_back();
    TweenState& tween = _chunks[index / ChunkSize][index % ChunkSize];
    const TweenState old = std::exchange(tween, TweenState{.id = tween.id});
    _free.push_back(index);
  }
}

void Tweens::Impl::Step(float scaled, float unscaled) {
  const BusyScope busyScope(*this);
  bool hasHoles = false;
  // Tweens that callbacks create during this step start in the next one.
  const std::size_t count = _topLevel.size();
  for (std::size_t i = 0; i < count; ++i) {
    TweenState* tween = Find(_topLevel[i]);
    if (!tween || tween->parent) {
      hasHoles = true;
      continue;
    }
    if (tween->isPaused) continue;
    tween->clock = tween->clock < 0 ? 0 : tween->clock + (tween->isUnscaled ? unscaled : scaled);
    Play(*tween, ToTicks(tween->clock));
  }
  if (!hasHoles) return;
  std::erase_if(_topLevel, [this](TweenId id) {
    const TweenState* tween = Find(id);
    return !tween || tween->parent;
  });
}

void Tweens::Impl::End(TweenState& tween, Ending ending) {
  if (!tween.isAlive) return;
  const BusyScope busyScope(*this);
  std::vector<TweenState*> endedTweens;
  const std::function<void(TweenState&)> collect = [&](TweenState& endedTween) {
    for (const TweenState::Child& child : endedTween.children) {
      TweenState& inner = _chunks[child.id.index / ChunkSize][child.id.index % ChunkSize];
      if (inner.id.generation == child.id.generation) collect(inner);
    }
    endedTweens.push_back(&endedTween);
  };
  collect(tween);
  for (TweenState* endedTween : endedTweens) {
    endedTween->isAlive = false;
    ++endedTween->id.generation;
    _ended.push_back(endedTween->id.index);
  }
  if (ending == Ending::Completed) Notify(tween, &TweenCallbacks::complete, "TweenComplete");
  if (ending == Ending::Silent) return;
  for (TweenState* endedTween : endedTweens) Notify(*endedTween, &TweenCallbacks::kill, "TweenKill");
}

void Tweens::Impl::EndAfterException(TweenState& tween, const char* hook) {
  // A tween inside a sequence often has no target of its own. In that case, log the target of the sequence.
  const TweenState* named = &tween;
  while (!named->owner && !named->node && named->parent) named = named->parent;
  if (named->owner)
    LogCurrentException(*named->owner, hook);
  else
    LogCurrentException("Node." + std::string(hook) + " () (at " + (named->node ? named->node->Path() : "") +
                        ":0)");
  TweenState* outermost = &tween;
  while (outermost->parent) outermost = outermost->parent;
  End(*outermost, Ending::Killed);
}

bool Tweens::Impl::Notify(TweenState& tween, std::function<void()> TweenCallbacks::*callback,
                          const char* hook) {
  if (!tween.callbacks) return !tween.IsOver();
  std::function<void()>& callbackSlot = (*tween.callbacks).*callback;
  if (!callbackSlot) return !tween.IsOver();
  // Take the callback out of its slot while it runs. This way, it can't call itself, but can set a new
  // callback.
  std::function<void()> action = std::exchange(callbackSlot, nullptr);
  RunCallback(tween, hook, action);
  if (!callbackSlot) callbackSlot = std::move(action);
  return !tween.IsOver();
}

std::vector<TweenId> Tweens::Impl::Select(const std::function<bool(const TweenState&)>& matches) {
  const BusyScope busyScope(*this);
  std::vector<TweenId> found;
  const std::function<void(TweenId)> visit = [&](TweenId id) {
    TweenState* tween = Find(id);
    if (!tween) return;
    if (matches(*tween)) {
      found.push_back(id);
      return;
    }
    for (std::size_t i = 0; i < tween->children.size(); ++i) visit(tween->children[i].id);
  };
  for (std::size_t i = 0; i < _topLevel.size(); ++i)
    if (const TweenState* tween = Find(_topLevel[i]); tween && !tween->parent) visit(_topLevel[i]);
  return found;
}

std::vector<TweenId> Tweens::Impl::FindByTarget(const base::Tracked& target) {
  return Select([&](const TweenState& tween) { return tween.target == &target; });
}

std::size_t Tweens::Impl::CountRunning() {
  return Select([](const TweenState&) { return true; }).size();
}

}  // namespace engine
